/*
 * Aims the guns of particular enemies, mostly by giving singleFile a callback that fires one
 * bullet and reports whether it could. The callbacks differ in muzzle, marker and the seconds
 * during which a bullet turns; shells also carry a Burst that says how they break up.
 * FlashingShoot keeps the loop and the muzzle lights to itself and leaves the bullets to FireNext
 * in its subclasses.
 */
#include "combat/weapons/EnemyPatterns.h"

#include "core/Utilss.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Visuals.h"

REGISTER(Enemy126Shoot)
REGISTER(Enemy129ShootPattern1)
REGISTER(Enemy161ShotPattern)
REGISTER(Enemy146ShotPatern)
REGISTER(Enemy150ShotPattern)
REGISTER(Enemy184ShootPartern)
REGISTER(Enemy175ShootPattern)
REGISTER(Enemy176ShootPattern)
REGISTER(Enemy177ShootPattern)
REGISTER(BossMini9ShotPatern1)
REGISTER(Enemy112ShotPattern)
REGISTER(Enemy150ShotPattern1)
REGISTER(Enemy150ShotPattern2)
REGISTER(BossMini2ShotPatern1)
REGISTER(BossMini2ShotPatern2)
REGISTER(BossMini2ShotPatern3)
REGISTER(BossMini5ShotPatern3)
REGISTER(FlashingShoot)
REGISTER(Boss9ShotPattern3)
REGISTER(BossNew1Wp2ShootPattern)
REGISTER(BossNew1Wp4ShootPattern)
REGISTER(BossNew1Wp3ShootPattern)

using enum BulletExplodeType;

void Enemy126Shoot::Shoot() {
  constexpr double kWidth = 1.4;
  const int count = GetBulletAmount();
  std::vector<double> offsets;
  // Four bullets get -0.7, -0.35, 0 and 0.35: the steps start at the left edge and stop one short
  // of the right one.
  for (int i = 0; i < count; ++i) offsets.push_back(kWidth / count * i - kWidth / 2);
  Utilss::Shuffle(offsets);
  const Vec2 gun = GetGunPos(), way = gun - Position();
  // The callback runs on after Shoot has returned, so it holds copies. Gun and way therefore stay
  // as they were at the start, even if the enemy moves during the shot.
  Start(singleFile({.count = count, .wait = m_FireRate}, [this, gun, way, offsets](int i) {
    return fireTurning({.from = gun, .way = way, .range = {offsets[size_t(i)], 0}, .isTurning = false});
  }));
}

void Enemy129ShootPattern1::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    // Despite its name m_RangeRotate is a distance, not an angle: it moves the aim point sideways
    // from the marker, by up to 0.3 for Enemy161ShotPattern.
    return fire({.from = GetGunPos(),
                 .at = _Dir->Position() + Vec2{RandomFloat(-m_RangeRotate, m_RangeRotate), 0},
                 .followsCamera = true});
  }));
}

void Enemy146ShotPatern::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    const Vec2 muzzle = _Pos->Position();
    return fireTurning({.from = muzzle, .way = _Target->Position() - muzzle, .start = 0.3, .end = 2});
  }));
}

void Enemy150ShotPattern::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    return fireTurning({.from = GetGunPos(), .way = -Vec2::Up(), .start = 0.15, .end = 0.7});
  }));
}

void Enemy184ShootPartern::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    const Vec2 gun = GetGunPos();
    return fireTurning({.from = gun,
                        .way = _TargetDirect->Position() - gun,
                        .range = {RandomFloat(-1, 1), 0},
                        .start = 0.5,
                        .end = 1.5});
  }));
}

const Burst& Enemy175ShootPattern::GetBurst() const {
  // Static because a reference to it is returned; it is built on the first call and shared by all
  // guns with this pattern.
  static const Burst burst{.type = RandomExplode, .amount = 10, .pool = "Bullet_5", .fuse = 0.5, .longestFuse = 0.9};
  return burst;
}

const Burst& Enemy176ShootPattern::GetBurst() const {
  static const Burst burst{.amount = 10, .pool = "Bullet_5", .sprite = "bullet_20", .fuse = 0.3, .longestFuse = 0.9};
  return burst;
}

const Burst& BossMini9ShotPatern1::GetBurst() const {
  static const Burst burst{.amount = 5,
                           .sprite = "bullet_20",
                           .fuse = 0.3,
                           .longestFuse = 1,
                           .damageRate = 0.5,
                           .speed = 6,
                           .maxSpeed = 7,
                           .accel = 5};
  return burst;
}

void Enemy175ShootPattern::Shoot() {
  // GetBurst is virtual, so a subclass can change how the shells burst and keep this aim and
  // timing. The shell goes on untested, which means launch has to accept null.
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate},
                   [this](int) { return launch(emitShell(GetGunPos()), _TargetDirect->Position(), GetBurst()); }));
}

void Enemy177ShootPattern::Shoot() {
  // Used in place of GetBurst. Being static, it needs no capture and is still there when the later
  // shells are launched.
  static const Burst burst{.amount = 5,
                           .pool = "Bullet_5",
                           .fuse = 0.3,
                           .longestFuse = 1,
                           .damageRate = 0.5,
                           .speed = 5,
                           .maxSpeed = 6,
                           .accel = 5};
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    const Vec2 gun = GetGunPos();
    return launchTurning(emitShell(gun), _TargetDirect->Position() - gun, 0.2, 1, burst);
  }));
}

Routine Enemy150ShotPattern2::FollowingFans() {
  OnStartShoot();
  const int count = GetBulletAmount(), ways = std::max(_WayNum, 1);
  for (int i = 0; i < count; ++i) {
    // Pauses before each fan but the first: with three ways, before bullets 3, 6 and 9. Within a
    // fan nothing waits, so its bullets leave together.
    if (i > 0 && i % ways == 0 && _NextLineDelay > 0) co_await Seconds(_NextLineDelay);
    const Vec2 gun = GetGunPos();
    // Taken again for each bullet, which replaces the configured centre angle.
    _CenterAngle = FireAngle(PlayerPosition() - Position());
    if (!fire({.from = gun, .at = gun + FireDirection(wayAngle(i % ways, ways, _CenterAngle, _BetweenAngle))})) break;
    OnBulletAppear();
  }
  OnShotDone();
}

void BossMini5ShotPatern3::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate}, [this](int) {
    // One index picks both the muzzle and its marker, so _GunPos and _GunDir must be in the same
    // order.
    const size_t muzzle = size_t(RandomInt(0, int(_GunPos.size())));
    const Vec2 from = At(_GunPos, muzzle)->Position();
    return fireTurning({.from = from,
                        .way = At(_GunDir, muzzle)->Position() - from,
                        .range = Bent(_IsRangeX, _IsRangeY, _RangeDelta),
                        .start = _TimeStart,
                        .end = _TimeEnd});
  }));
}

void FlashingShoot::Reset() {
  if (MainPart* gun = GetWeapon()) gun->AddDestroyEvent([this] { StopEffect(); });
}

Routine FlashingShoot::OnShoot() {
  co_await singleFile({.count = _bulletNum, .wait = m_FireRate, .isAppearTold = false}, [this](int) {
    // Puts out the light of the bullet before, so that only the muzzle about to fire is lit. The
    // last light has no successor and is put out after the loop.
    StopEffect();
    return FireNext();
  });
  StopEffect();
}

void FlashingShoot::StopEffect() {
  for (const Ref<Particles>& effect : _PrefireEffect)
    if (effect) effect->Stop();
}

void FlashingShoot::PlayEffect(size_t muzzle) {
  // The list of effects may be shorter than that of the muzzles or have gaps; such a muzzle fires
  // without a light.
  if (muzzle < _PrefireEffect.size() && _PrefireEffect[muzzle]) _PrefireEffect[muzzle]->Play();
}

size_t FlashingShoot::LightAny() {
  // The index is returned so that the caller fires from the muzzle that was lit.
  const size_t muzzle = size_t(RandomInt(0, int(_GunPos.size())));
  PlayEffect(muzzle);
  return muzzle;
}

bool Boss9ShotPattern3::FireNext() {
  const size_t muzzle = LightAny();
  return fire({.from = At(_GunPos, muzzle)->Position(),
               .at = At(_GunDir, muzzle)->Position(),
               .scale = _BulletScale,
               .followsCamera = true});
}

bool BossNew1Wp2ShootPattern::FireNext() {
  const Vec2 from = At(_GunPos, LightAny())->Position();
  if (!fire({.from = from, .at = from - Vec2::Up()})) return false;
  OnBulletAppear();
  return true;
}

bool BossNew1Wp3ShootPattern::FireNext() {
  // Both lights go on before either bullet is fired, so they show even when the pool runs out at
  // the first.
  for (const size_t side : {0, 1}) PlayEffect(side);
  for (const size_t side : {0, 1}) {
    const Vec2 from = At(_GunPos, side)->Position();
    // Side 0 is pushed 0.3 to the negative side and side 1 as far to the positive one, which opens
    // the pair before the turn begins at 0.25 seconds.
    if (!fireTurning({.from = from,
                      .way = At(_GunDir, side)->Position() - from,
                      .range = {side == 0 ? -0.3 : 0.3, 0.3},
                      .start = 0.25,
                      .end = 1.3,
                      .followsCamera = false}))
      return false;
  }
  // Told once for the pair, and only if both were fired. OnShoot has switched off singleFile's own
  // call.
  OnBulletAppear();
  return true;
}
