/*
 * Fires shells that burst in flight, one after another. Each Shoot starts singleFile with a
 * callback that gets a shell from emitShell, sends it off through launch or launchTurning and
 * reports whether one left. The shell copies the Burst it is given, so a temporary will do and the
 * burst later needs nothing from the gun. The patterns differ in where they aim, whether the aim
 * changes between shells, and what the shells burst into.
 */
#include "combat/weapons/BurstPatterns.h"

#include "combat/entities/AIController.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Register.h"

REGISTER(BurstShoot)
REGISTER(SPExplode)
REGISTER(BoosMini2ShotPatern2)
REGISTER(Boss12ShotPattern1)
REGISTER(SpEnemy203ShootPatern2)
REGISTER(Boss18ShotPatern10_11)
REGISTER(SpStraightExplode)
REGISTER(SPStraightMultiPos)
REGISTER(Boss9ShotPattern3_2)

using enum BulletExplodeType;

// Returns null both when no bullet comes and when the bullet is of a kind that cannot burst. The
// latter is destroyed, since it is already out and nobody would launch it.
BulletExplode* BurstShoot::emitShell(Vec2 at, const char* pool) {
  Bullet* bullet = emit(at, _BulletScale, pool);
  BulletExplode* shell = bullet ? bullet->As<BulletExplode>() : nullptr;
  if (shell) {
    shell->SetColor(_BulletColor);
    shell->FollowCamera(m_BulletInfo->isFollowingCamera);
  } else if (bullet) {
    Log::Once(Name() + " needs bullets that burst, not " + bullet->Name());
    bullet->Destroy();
  }
  return shell;
}

// Takes the result of emitShell unchecked; a null shell only makes the callback report false.
bool BurstShoot::launch(BulletExplode* shell, Vec2 target, const Burst& burst) {
  if (!shell) return false;
  shell->FireTowardTarget(target);
  shell->SetupBulletExplode(burst);
  return true;
}

bool BurstShoot::launchTurning(BulletExplode* shell, Vec2 way, double start, double end, const Burst& burst) {
  if (!shell) return false;
  shell->SetFollowMoveRotate(start, end);
  // The end direction is off by up to 0.3 sideways, so a way of (0, -5) bends to somewhere between
  // (-0.3, -5) and (0.3, -5) until the follow window opens.
  shell->OnMoveRotate(way, {RandomFloat(-0.3, 0.3), 0});
  shell->SetupBulletExplode(burst);
  return true;
}

void SPExplode::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    const Vec2 gun = GetGunPos();
    // The fuse stays at its default of 1 second, which is also when the shell stops following the
    // player. The values for ways, shift and delay count only if _ExplodeType is the spiral.
    return launchTurning(emitShell(gun), _TargetDirect->Position() - gun, 0.5, 1,
                         {.type = _ExplodeType,
                          .amount = _ExplodeAmountClone,
                          .pool = BulletPrefabName,
                          .sprite = BulletCloneSprite,
                          .damageRate = 0.5,
                          .speed = 8,
                          .minSpeed = 4,
                          .maxSpeed = 4,
                          .accel = -8,
                          .ways = 4,
                          .shiftAngle = 12,
                          .delay = 0.2});
  }));
}

void BoosMini2ShotPatern2::Shoot() {
  // Holds constants only, so one object serves all shells. Three fragments of a ring fly 120
  // degrees apart.
  static const Burst burst{
      .amount = 3, .pool = "Bullet_5", .fuse = 0.4, .longestFuse = 1, .damageRate = 0.5, .speed = 4, .maxSpeed = 4};
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    const Vec2 gun = GetGunPos();
    return launch(emitShell(gun), gun - Vec2::Up(), burst);
  }));
}

void Boss12ShotPattern1::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    // Drawn anew for each shell, so one volley can mix both kinds. A spray waits 0.02 seconds
    // after each of its 20 fragments and takes about 0.4 seconds; a ring throws its 17 at once,
    // about 21 degrees apart.
    const bool isSpray = RandomInt(0, 2) == 1;
    return launch(emitShell(GetGunPos()), _TargetDirect->Position(),
                  {.type = isSpray ? RandomExplode : CircleExplode,
                   .amount = isSpray ? 20 : 17,
                   .sprite = "bullet_60",
                   .fuse = isSpray ? 0.4 : 0.45,
                   .longestFuse = isSpray ? 0.6 : 0.7,
                   .damageRate = _damageRate,
                   .speed = _speed,
                   .minSpeed = _minSpeed,
                   .maxSpeed = _maxSpeed,
                   .accel = _accelSpeed});
  }));
}

Vec2 SpEnemy203ShootPatern2::FindAim() const { return _TargetDirect ? _TargetDirect->Position() : PlayerPosition(); }

bool SpEnemy203ShootPatern2::launchStar(Vec2 target) {
  // No damage rate, so the three fragments carry the star's full damage and fly by its numbers.
  static const Burst burst{.amount = 3, .fuse = 3, .longestFuse = 4};
  BulletExplode* star = emitShell(GetGunPos(), nullptr);
  if (!star) return false;
  star->SetScaling(false);
  // Must come after emitShell, which sets the following from the bullet info.
  star->FollowCamera(false);
  return launch(star, target, burst);
}

void SpEnemy203ShootPatern2::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate, .isStartTold = false},
                   [this, aim = FindAim()](int) mutable {
                     aim.x += RandomFloat(-Range, Range);
                     return launchStar(aim);
                   }));
}

void Boss18ShotPatern10_11::Shoot() {
  // Drawn once before the volley, so all its stars share one aim, unlike the wandering aim of
  // SpEnemy203ShootPatern2.
  const Vec2 aim = FindAim() + Vec2{RandomFloat(-Range, Range), 0};
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate, .isStartTold = false},
                   [this, aim](int) { return launchStar(aim); }));
}

void SpStraightExplode::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    // Read for each shell, so a volley follows a moving player. TargetDirect is needed only when
    // IsFollowPlayer is off.
    return launch(emitShell(GetGunPos()), IsFollowPlayer ? PlayerPosition() : TargetDirect->Position(),
                  {.type = ExplodeType,
                   .amount = ExplodeAmountClone,
                   .pool = BulletPrefabName,
                   .sprite = BulletCloneSprite,
                   .fuse = _ExplodeTime,
                   .damageRate = damageRate,
                   .speed = speed,
                   .minSpeed = minSpeed,
                   .maxSpeed = maxSpeed,
                   .accel = accelSpeed,
                   .ways = 4,
                   .shiftAngle = 11,
                   .delay = 0.1});
  }));
}

void SPStraightMultiPos::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    // One index for both lists, so each muzzle fires at the target in the same place of
    // _TargetDirect; the lists must match in length and order.
    const size_t k = size_t(RandomInt(0, int(_Pos.size())));
    const Vec2 muzzle = At(_Pos, k)->Position(), way = At(_TargetDirect, k)->Position() - muzzle;
    return launchTurning(emitShell(muzzle), way, 0.2, 0.7,
                         {.type = _ExplodeType,
                          .amount = _ExplodeAmountClone,
                          .sprite = "bullet_38",
                          .fuse = 0.3,
                          .longestFuse = 0.7,
                          .damageRate = _damageRate,
                          .speed = _speed,
                          .minSpeed = _minSpeed,
                          .maxSpeed = _maxSpeed,
                          .accel = _accelSpeed});
  }));
}

void Boss9ShotPattern3_2::Shoot() {
  static const Burst ring{.amount = 18,
                          .sprite = "bullet_56",
                          .fuse = 0.3,
                          .longestFuse = 1.1,
                          .damageRate = 0.5,
                          .speed = 6,
                          .maxSpeed = 7,
                          .accel = 5};
  // 4 ways and 30 fragments make seven full rounds and one of 2, with seven pauses of 0.24
  // seconds, about 1.7 seconds in all. Fragment 5 is on way 1 of round 1 and flies at 90 + 12 =
  // 102 degrees.
  static const Burst spiral{.type = SpiralMultiExplode,
                            .amount = 30,
                            .pool = "Bullet_5",
                            .fuse = 0.3,
                            .longestFuse = 1,
                            .damageRate = 0.5,
                            .speed = 6,
                            .maxSpeed = 7,
                            .accel = 5,
                            .ways = 4,
                            .shiftAngle = 12,
                            .delay = 0.24};
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    const bool isLaunched = launch(emitShell(GetGunPos()), _GunDir->Position(), _IndexType == 0 ? ring : spiral);
    // Switches between ring and spiral only after a shell has left, so a failed try does not skip
    // a kind. The member keeps its value, so the next volley goes on with the kind that is due.
    if (isLaunched) _IndexType = 1 - _IndexType;
    return isLaunched;
  }));
}
