/*
 * Fires rings, spirals, fans and loose bursts, as coroutines that ask for the bullet count once at
 * the start and for the muzzle again at each bullet. Angles are added up in degrees, turned into a
 * direction and launched towards a point next to the gun; the wave pattern hands its angle to the
 * bullet instead. An empty pool breaks off the current loop, yet the shot is still reported as
 * done. Some patterns change their own angle fields, which carries over to the next shot.
 */
#include "combat/weapons/SpiralPatterns.h"

#include "engine/Random.h"
#include "engine/Register.h"

REGISTER(SPCircleShoot)
REGISTER(SPSpiralShoot)
REGISTER(SPSpiralMultiShoot)
REGISTER(SPSpiralMultiNwayShot)
REGISTER(SPNWayShoot)
REGISTER(SPRandomSpiralShoot)
REGISTER(SPSinWaveBulletNwayShot)

namespace {

void Reverse(double& start, double& shift) {
  // Mirrors the next spiral: angles of 30, 40 and 50 become -30, -40 and -50.
  start = -start;
  shift = -shift;
}

}

void SPCircleShoot::ConfigBullet(Bullet& bullet) {
  ShootPattern::ConfigBullet(bullet);
  bullet.FollowCamera(true);
}

Routine SPCircleShoot::ShotCoroutine() {
  constexpr double kTurn = 6; // degrees from ring to ring
  OnStartShoot();
  const int count = GetBulletAmount();
  double start = m_StartAngle;
  for (int ring = 0; ring < std::max(m_TotalWave, 1); ++ring) {
    if (_IsRandomStartAngle) start = RandomInt(0, 360);
    for (int i = 0; i < count; ++i) {
      const Vec2 gun = GetGunPos();
      // With 12 bullets and a start of 0, bullet 3 of ring 2 flies at 0 + 12 + 90 = 102 degrees.
      const double angle = start + kTurn * ring + 360.0 / count * i;
      if (!fire({.from = gun, .at = gun + FireDirection(angle), .scale = _BulletScale})) break;
      OnBulletAppear();
    }
    co_await Seconds(m_FireRate);
  }
  co_await Seconds(_WaitFinishShoot);
  OnShotDone();
}

Routine SPSpiralShoot::ShotCoroutine() {
  OnStartShoot();
  const int count = GetBulletAmount();
  // Taken once, so the spiral does not bend when the gun's aim moves during the shot.
  const double centre = FireAngle(GetFireDirection());
  for (int i = 0; i < count; ++i) {
    if (i > 0 && _BetweenDelay > 0) co_await Seconds(_BetweenDelay);
    const Vec2 gun = GetGunPos();
    const double angle = centre + _StartAngle + _ShiftAngle * i;
    if (!fire({.from = gun, .at = gun + FireDirection(angle), .scale = _BulletScale})) break;
    OnBulletAppear();
  }
  if (_IsReverse) Reverse(_StartAngle, _ShiftAngle);
  co_await Seconds(_WaitFinishShot);
  OnShotDone();
}

Routine SPSpiralMultiShoot::ShotCoroutine() {
  OnStartShoot();
  const int count = GetBulletAmount(), arms = std::max(_SpiralWayNum, 1);
  spiralWayIndex = 0;
  for (int pass = 0; pass < std::max(_totalWay, 1); ++pass) {
    if (_IsRandomStartAngle) _StartAngle = RandomInt(0, 360);
    for (int i = 0; i < count; ++i) {
      if (spiralWayIndex >= arms) {
        spiralWayIndex = 0;
        if (_BetweenDelay > 0) co_await Seconds(_BetweenDelay);
      }
      const Vec2 gun = GetGunPos();
      // i / arms counts the full rounds: with 4 arms and a shift of 10, bullet 5 of the first pass
      // is on arm 1 in round 1, at 90 + 10 = 100 degrees past the start.
      const double angle = _StartAngle + 360.0 / arms * spiralWayIndex + _ShiftAngle * (i / arms);
      if (!fire({.from = gun, .at = gun + FireDirection(angle), .scale = _BulletScale})) break;
      OnBulletAppear();
      ++spiralWayIndex;
    }
    co_await Seconds(m_FireRate);
    // Done after each pass, so the passes of one shot alternate, and an odd number of them leaves
    // the shift reversed for the next shot.
    if (_IsReverse) Reverse(_StartAngle, _ShiftAngle);
  }
  co_await Seconds(_WaitFinishShot);
  OnShotDone();
}

Routine SPSpiralMultiNwayShot::ShotCoroutine() {
  OnStartShoot();
  const int count = GetBulletAmount(), arms = std::max(_SpiralWayNum, 1), ways = std::max(_WayNum, 1);
  for (int i = 0; i < count; ++i) {
    const int fan = i / ways;
    if (i > 0 && i % (ways * arms) == 0 && _NextLineDelay > 0) co_await Seconds(_NextLineDelay);
    const Vec2 gun = GetGunPos();
    // The shift grows from fan to fan, not from round to round: with 2 arms, a shift of 10 and a
    // start of 0 the first three fans centre on 0, 190 and 20.
    const double centre = _StartAngle + 360.0 / arms * (fan % arms) + _ShiftAngle * fan;
    if (!fire({.from = gun, .at = gun + FireDirection(wayAngle(i % ways, ways, centre, _BetweenAngle))})) break;
    OnBulletAppear();
  }
  if (_IsReverse) Reverse(_StartAngle, _ShiftAngle);
  co_await Seconds(_WaitFinishShoot);
  OnShotDone();
}

Routine SPNWayShoot::ShotCoroutine() {
  OnStartShoot();
  const int ways = GetBulletAmount(), count = m_TotalWay * ways;
  double centre = FireAngle(GetFireDirection()) + _Offset;
  for (int i = 0; i < count; ++i) {
    if (i > 0 && i % ways == 0 && _NextLineDelay > 0) co_await Seconds(_NextLineDelay);
    const Vec2 gun = GetGunPos();
    // Aims anew for each bullet and drops _Offset.
    if (_IsLock) centre = FireAngle(PlayerPosition() - gun);
    const Vec2 way = FireDirection(wayAngle(i % ways, ways, centre, m_ShiftAngle));
    // isFixDirect sends the bullet the opposite way.
    if (!fire({.from = gun, .at = isFixDirect ? gun - way : gun + way})) break;
    OnBulletAppear();
  }
  OnShotDone();
}

Routine SPRandomSpiralShoot::ShotCoroutine() {
  const int count = GetBulletAmount();
  const double centre = FireAngle(GetFireDirection());
  OnBulletAppear();
  for (int i = 0; i < count; ++i) {
    if (i > 0) co_await Seconds(RandomFloat(0.01, 0.1));
    const Vec2 gun = GetGunPos();
    if (!fire({.from = gun, .at = gun + FireDirection(centre + RandomFloat(-5, 5))})) break;
  }
  OnShotDone();
}

Routine SPSinWaveBulletNwayShot::ShotCoroutine() {
  OnStartShoot();
  const int count = GetBulletAmount(), ways = std::max(_WayNum, 1);
  for (int i = 0; i < count; ++i) {
    if (i > 0 && i % ways == 0 && _NextLineDelay > 0) co_await Seconds(_NextLineDelay);
    const Vec2 gun = GetGunPos();
    Bullet* bullet = emit(gun);
    if (!bullet) break;
    // Waves turn against the clock.
    if (_IsLock) _CenterAngle = (PlayerPosition() - gun).Angle();
    // Comes later and so overrules the lock. Either one leaves its angle in _CenterAngle for later
    // shots.
    if (_IsFixDirect && _FireDirect) _CenterAngle = (_FireDirect->Position() - gun).Angle();
    OnBulletAppear();
    bullet->ShotWave(wayAngle(i % ways, ways, _CenterAngle, _BetweenAngle), _WaveSpeed, _WaveRangeSize);
  }
  OnShotDone();
}
