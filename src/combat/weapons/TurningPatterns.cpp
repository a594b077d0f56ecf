/*
 * Sends out bullets that bend, turn to the player's ship for a while, or follow a drawn path. Each
 * Shoot starts one or two routines, and most of these work out muzzle, way and bend anew for each
 * bullet and pass them to fireTurning, which takes the bullet with emit and sets it up. Markers
 * and muzzles are read at the moment of firing, so they may move during a shot. SPMovePath alone
 * carries state from one shot to the next, the index of its path.
 */
#include "combat/weapons/TurningPatterns.h"

#include "combat/entities/Spline.h"
#include "data/BulletInfo.h"
#include "engine/Random.h"
#include "engine/Register.h"

REGISTER(TurningShoot)
REGISTER(SPShootMoveRotate)
REGISTER(Boss4ShotPattern5)
REGISTER(Boss8ShotPattern3)
REGISTER(Boss9ShotPattern2)
REGISTER(Boss9ShotPattern4)
REGISTER(BossMini1Wp3ShootPattern)
REGISTER(SPBulletTrailMultiPos)
REGISTER(SPBoss17Weapon4)
REGISTER(SPBoss17Weapon5)
REGISTER(Boss12ShotPattern3)
REGISTER(Boos7ShotPatern4)
REGISTER(SPMovePath)

Vec2 TurningShoot::Bent(bool isSideways, bool isUpright, double range) {
  // With neither axis chosen nothing is drawn and the bend is zero. With both, y wins: a draw of
  // 0.2 gives {0, 0.2}.
  const double drawn = isSideways || isUpright ? RandomFloat(-range, range) : 0;
  return isUpright ? Vec2{0, drawn} : Vec2{drawn, 0};
}

bool TurningShoot::fireTurning(const Turn& shot) {
  Bullet* bullet = emit(shot.from, _BulletScale);
  if (!bullet) return false;
  bullet->OnMoveRotate(shot.way, shot.range);
  if (shot.isTurning) bullet->SetFollowMoveRotate(shot.start, shot.end);
  if (shot.followsCamera) bullet->FollowCamera(m_BulletInfo->isFollowingCamera);
  return true;
}

Vec2 SPShootMoveRotate::GetFireDirection() { return _GunDir->Position() - GetGunPos(); }

void SPShootMoveRotate::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate, .finish = _WaitFinishShot}, [this](int) {
    return fireTurning({.from = GetGunPos(),
                        .way = GetFireDirection(),
                        .range = Bent(_IsRangeX, _IsRangeY, _RangeDelta),
                        .start = _TimeStart,
                        .end = _TimeEnd});
  }));
}

void Boss4ShotPattern5::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    // The muzzle is drawn again for each bullet. A _Side of 1 gives the way {1, 1}, halfway
    // between sideways and up.
    const Vec2 muzzle = At(_Pos, size_t(RandomInt(0, int(_Pos.size()))))->Position();
    return fireTurning({.from = muzzle, .way = {double(_Side), 1}, .start = 0.25, .end = 2.5});
  }));
}

void Boss8ShotPattern3::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    const Vec2 gun = GetGunPos();
    return fireTurning({.from = gun,
                        .way = _DirBegin->Position() - gun,
                        .range = Bend(),
                        .start = _TimeStartFollow,
                        .end = _TimeEndFollow});
  }));
}

// Shoot is shared by the subclasses, which change the bend by overriding this and the turning
// times in their constructors.
Vec2 Boss8ShotPattern3::Bend() { return Bent(false, true, 0.3); }
Vec2 Boss9ShotPattern2::Bend() { return Bent(true, false, 0.3); }

void BossMini1Wp3ShootPattern::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate}, [this](int) {
    // Drawn once for each pair, so that both bullets bend alike.
    const Vec2 range{RandomFloat(-0.3, 0.3), 0.4};
    for (const auto& [muzzle, marker] : {std::pair{Pos1, Dir1}, {Pos2, Dir2}}) {
      const Vec2 from = muzzle->Position();
      if (!fireTurning({.from = from,
                        .way = marker->Position() - from,
                        .range = range,
                        .start = 0.3,
                        .end = 1.2,
                        .followsCamera = false}))
        return false;
    }
    return true;
  }));
}

Routine SPBulletTrailMultiPos::OnShoot() {
  OnStartShoot();
  const int count = GetBulletAmount();
  // A muzzle needs a marker with the same index: of three muzzles with two markers, the third
  // doesn't fire.
  const size_t muzzles = std::min(GunPos.size(), GunDir.size());
  for (int i = 0; i < count; ++i) {
    for (size_t j = 0; j < muzzles; ++j) {
      const Vec2 from = GunPos[j]->Position();
      // An empty pool ends this pass only. The wait for m_FireRate still follows, and the next
      // pass tries again.
      if (!fireTurning({.from = from,
                        .way = GunDir[j]->Position() - from,
                        .range = Bent(IsRangeX, IsRangeY, RangeDelta),
                        .start = TimeStart,
                        .end = TimeEnd}))
        break;
      OnBulletAppear();
      // The delay also follows the last muzzle: with three muzzles, a DelayFire of 0.1 and an
      // m_FireRate of 0.5, passes start about 0.8 seconds apart. At 0 the whole pass leaves in one
      // go.
      if (DelayFire > 0) co_await Seconds(DelayFire);
    }
    co_await Seconds(m_FireRate);
  }
  if (WaitFinishShot > 0) co_await Seconds(WaitFinishShot);
  OnShotDone();
}

void Boss12ShotPattern3::Shoot() {
  // The callback copies side, because it still runs after this loop has ended.
  for (const size_t side : {0, 1})
    Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this, side](int) {
      return fire({.from = At(GunPos, side)->Position(),
                   .at = At(GunDir, side)->Position() + Vec2{RandomFloat(-0.13, 0.13), 0},
                   .scale = _BulletScale,
                   .followsCamera = true});
    }));
}

void Boos7ShotPatern4::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate}, [this](int i) {
    return fireTurning(
        {.from = At(_GunPos, size_t(i))->Position(), .way = GetFireDirection(), .range = {RandomFloat(-0.5, 0.5), 0}});
  }));
}

Routine SPMovePath::OnShoot() {
  std::vector<Vec2> points;
  if (const Spline* path = _IndexPath < paths.size() ? paths[_IndexPath].Get() : nullptr) {
    // What the position has beyond the object's local one is added to each point: a path at {5, 3}
    // with the local position {1, 1} shifts its points by {4, 2}.
    const Vec2 place = path->Position() - path->GetObject()->LocalPosition();
    points = path->DrawnPoints(10);
    for (Vec2& point : points) point += place;
  }
  // Moves on before the first bullet, so a shot that is cut short, or whose path is null, still
  // uses up its turn. Three paths go 0, 1, 2, 0. The check avoids a division by zero.
  if (!paths.empty()) _IndexPath = (_IndexPath + 1) % paths.size();
  // The callback may refer to points, since this routine, which owns them, is suspended here until
  // the firing is over.
  co_await singleFile({.count = _bulletNum, .wait = m_FireRate, .finish = _WaitFinishShoot}, [this, &points](int) {
    Bullet* bullet = emit(GetGunPos(), _BulletScale);
    if (bullet) bullet->OnBulletMovePathSetup(points);
    return bullet != nullptr;
  });
}
