/*
 * Fires bullets in crosses, cones, rings, fans and spirals by working out an angle for each one
 * and turning it into a direction with FireDirection. Cones go out in a single call, while the
 * other shapes run as routines that wait between bullets or lines. A loop that gets no bullet
 * breaks off early. The swing of the waving patterns and the index of SPRotatingShoot carry on
 * from one shot to the next.
 */
#include "combat/weapons/FanPatterns.h"

#include "data/BulletInfo.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"

REGISTER(SP4WayShoot)
REGISTER(SPArcShoot)
REGISTER(SPConeShoot1)
REGISTER(SPSatelliteConeShoot)
REGISTER(SPConeShoot2)
REGISTER(SPEnemy116CircleShoot)
REGISTER(SPBoss5BigCenterGunShoot2)
REGISTER(SPEnemy112Shoot)
REGISTER(SPNWayPattern)
REGISTER(SPNWayLockPattern)
REGISTER(SPNWayPattern2)
REGISTER(SPWaving4WayShoot)
REGISTER(Boos7ShotPatern1)
REGISTER(SPRotatingShoot)
REGISTER(SPTurnCircleShoot)
REGISTER(SPMixSpiralMultiShoot)

namespace {

// The swing that every waving pattern shares; it runs on between shots.
double Swing(double range, double speed) { return range * 0.5 * std::sin(double(Time::Step) * speed / 100); }

}

void SP4WayShoot::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = 0.1, .isAppearTold = false}, [this, gun = GetGunPos()](int) {
    const Vec2 centre = Position();
    for (int j = 0; j < 4; ++j) {
      // The four arms are the line from the centre to the gun, turned by 0, -90, -180 and -270
      // degrees. The bullets start one unit out from the centre.
      const Vec2 way = (gun - centre).Rotated(-90.0 * j), step = way.Normalized();
      if (!fire({.from = centre + step, .at = centre + way + step})) break;
      // Told here for each arm, which is why singleFile is asked not to do it.
      OnBulletAppear();
    }
    // True even when the pool ran out within the cross, so the next cross is still tried.
    return true;
  }));
}

Routine SPArcShoot::OnArcFiring() {
  OnStartShoot();
  for (int i = GetBulletAmount(); i > 0; --i) {
    Bullet* bullet = emit(GetGunPos());
    if (!bullet) break;
    bullet->SetAngle(0);
    bullet->FireArcFoward(GetFireDirection(), 0, 20);
    OnBulletAppear();
    // The frame is the only pause, so one bullet leaves per frame whatever the fire rate.
    co_await EndOfFrame();
  }
  OnShotDone();
}

void SPConeShoot1::Shoot() {
  OnStartShoot();
  const int count = GetBulletAmount();
  const double centre = FireAngle(GetFireDirection());
  for (int i = 0; i < count; ++i) {
    // Centres the fan for odd and even counts alike. At 10 degrees apart, three bullets go to -10,
    // 0 and 10, and four to -15, -5, 5 and 15.
    const Vec2 way = FireDirection(centre + m_AngleBetweenFire * (i - (count - 1) / 2.0)), muzzle = GetGunPos() + way;
    if (!fire({.from = muzzle, .at = muzzle + way})) break;
    OnBulletAppear();
  }
  OnShotDone();
}

void SPConeShoot2::Shoot() {
  OnStartShoot();
  const int count = GetBulletAmount();
  // The width is fixed by m_AngleRatio and shared out among the bullets: a ratio of 3 gives 30
  // degrees, so four bullets are 10 apart. A lone bullet gets no width and flies down the middle;
  // the std::max below keeps its step from dividing by zero.
  const double centre = FireAngle(GetFireDirection()), width = count > 1 ? m_AngleRatio * 10.0 : 0;
  for (int i = 0; i < count; ++i) {
    const Vec2 way = FireDirection(centre - width / 2 + width / std::max(count - 1, 1) * i);
    // As if it had been on its way for a moment, which breaks up the line.
    const Vec2 from = GetGunPos() + way * (m_BulletInfo->bulletSpeed * RandomFloat(0.01, 0.05));
    if (!fire({.from = from, .at = from + way})) break;
    OnBulletAppear();
  }
  OnShotDone();
}

Routine SPEnemy116CircleShoot::OnShooting() {
  OnStartShoot();
  const int count = GetBulletAmount();
  const Vec2 gun = GetGunPos(), centre = Position();
  // Two full rings, one m_FireRate apart, which differ only in the range given to the bounce. If
  // the pool runs out in the first, the second is still tried.
  for (const double range : {0.0, 2.0}) {
    for (int i = 0; i < count; ++i) {
      const Vec2 way = FireDirection(m_StartAngle + 360.0 / count * i), from = gun + way * 2;
      Bullet* bullet = emit(from);
      if (!bullet) break;
      bullet->SetDestroyImmediateByWall(false);
      bullet->FireBouncingType(from + way, centre, range);
      bullet->SetAffectByBorder(false);
      OnBulletAppear();
    }
    co_await Seconds(m_FireRate);
  }
  OnShotDone();
}

Routine SPBoss5BigCenterGunShoot2::OnFourWayShoot() {
  OnStartShoot();
  const int count = GetBulletAmount();
  const double start = RandomFloat(0, 360);
  for (int i = 0; i < count; ++i) {
    for (int arm = 0; arm < 4; ++arm) {
      // The count is of rounds, not bullets: 10 means up to 40. The arms stand 90 degrees apart
      // and each round is turned 5 further, so they sweep round from a random start.
      const Vec2 way = FireDirection(start + 90 * arm + 5 * i), from = Position() + way;
      Bullet* bullet = emit(from);
      if (!bullet) break;
      bullet->FireTowardTarget(from + way);
      bullet->FollowCamera(true);
      OnBulletAppear();
      co_await Seconds(0.02);
    }
  }
  OnShotDone();
}

Routine SPEnemy112Shoot::ShotCoroutine() {
  OnStartShoot();
  const int count = GetBulletAmount();
  if (count < 1 || m_BulletInfo->bulletSpeed <= 0 || _WayNum < 1) {
    Log::Warn("Cannot shot because BulletNum or BulletSpeed or WayNum is not set.");
    co_return;
  }
  for (int i = 0, way = 0; i < count; ++i, ++way) {
    // With three ways the slot runs 0, 1, 2 and back to 0. The pause comes before the bullet that
    // opens a new line, so there is none after the last.
    if (way == _WayNum) {
      way = 0;
      if (_NextLineDelay > 0) co_await Seconds(_NextLineDelay);
    }
    Bullet* bullet = emit(GetGunPos());
    if (!bullet) break;
    bullet->ShotWave(wayAngle(way, _WayNum, _CenterAngle, _BetweenAngle), _WaveSpeed, _WaveRangeSize);
  }
  OnShotDone();
}

Routine SPNWayPattern::ShotCoroutine() {
  OnStartShoot();
  const int count = GetBulletAmount(), ways = std::max(_WayNum, 1);
  const Vec2 gun = GetGunPos();
  // Aimed once per shot: later lines keep this angle and the gun position above, even if the
  // player or the gun has moved.
  if (_IsLock) _CenterAngle = FireAngle(PlayerPosition() - gun);
  for (int i = 0; i < count; ++i) {
    if (i > 0 && i % ways == 0 && _NextLineDelay > 0) co_await Seconds(_NextLineDelay);
    if (!fire({.from = gun,
               .at = gun + FireDirection(wayAngle(i % ways, ways, _CenterAngle, _BetweenAngle)),
               .scale = _BulletScale}))
      break;
    OnBulletAppear();
  }
  // Holds back the end of the shot, even when the pool ran out early.
  co_await Seconds(_WaitFinishShoot);
  OnShotDone();
}

void SPNWayLockPattern::Shoot() {
  // Must be set before the base starts, as its routine reads it. With _IsLock on, that routine
  // replaces it by the angle to the player.
  _CenterAngle = FireAngle(GetFireDirection());
  SPNWayPattern::Shoot();
}

void SPNWayPattern2::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate}, [this](int i) {
    const Vec2 gun = GetGunPos();
    Bullet* bullet = emit(gun, _BulletScale);
    if (bullet) bullet->OnBulletState2Setup(gun + FireDirection(wayAngle(i, _WayNum, _CenterAngle, _BetweenAngle)), 1);
    return bullet != nullptr;
  }));
}

Vec2 SPWaving4WayShoot::GetFireDirection() {
  switch (_FireDirection) {
    case FireDirection::Up: return Vec2::Up();
    case FireDirection::Follow: return PlayerPosition() - Position();
    default: return -Vec2::Up();
  }
}

Routine SPWaving4WayShoot::OnWaving4WayShoot() {
  OnStartShoot();
  const int count = GetBulletAmount(), ways = std::max(m_WayNum, 1);
  const double middle = FireAngle(GetFireDirection());
  for (int i = 0; i < count; ++i) {
    if (i > 0 && i % ways == 0 && _NextLineDelay > 0) co_await Seconds(_NextLineDelay);
    const Vec2 gun = GetGunPos();
    // The middle was fixed when the shot began, but the swing is taken anew for each bullet, so
    // the fan sways as it is fired. Swing halves the range: 40 sways 20 degrees to either side.
    const double angle = wayAngle(i % ways, ways, middle + Swing(_WaveRangeSize, _WaveSpeed), _BetweenAngle);
    if (!fire({.from = gun, .at = gun + ::FireDirection(angle), .scale = _BulletScale})) break;
    OnBulletAppear();
    co_await Seconds(m_FireRate);
  }
  co_await Seconds(_WaitFinishShoot);
  OnShotDone();
}

void Boos7ShotPatern1::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate}, [this](int) {
    const Vec2 gun = GetGunPos();
    // Uses slot 0 of the fan for every bullet, which gives a single stream that sways up to 22.5
    // degrees either way.
    return fire({.from = gun, .at = gun + FireDirection(wayAngle(0, m_WayNum, 180 + Swing(45, 5), 20))});
  }));
}

void SPRotatingShoot::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate}, [this](int) {
    // The index outlives the shot and grows only when a bullet was fired. With a shift of 10,
    // three bullets add 0, 10 and 20, and the next shot goes on at 30.
    const double angle = m_StartAngle + m_Angle + m_ShiftAngle * m_CurrentAngleIndex;
    if (!fire({.from = GetGunPos(), .at = Position() + FireDirection(angle)})) return false;
    ++m_CurrentAngleIndex;
    return true;
  }));
}

void SPTurnCircleShoot::ConfigBullet(Bullet& bullet) {
  ShootPattern::ConfigBullet(bullet);
  // Comes after the base's setup so that nothing set there replaces it.
  bullet.FollowCamera(true);
}

void SPMixSpiralMultiShoot::Shoot() {
  OnStartShoot();
  // Drops the sign so that the two spirals turn opposite ways whichever sign was configured. They
  // run side by side and each fires the full bullet amount.
  _ShiftAngle = std::abs(_ShiftAngle);
  Start(Spiral(_ShiftAngle));
  Start(Spiral(-_ShiftAngle));
}

Routine SPMixSpiralMultiShoot::Spiral(double turn) {
  const int count = GetBulletAmount(), arms = std::max(_SpiralWayNum, 1);
  for (int i = 0; i < count; ++i) {
    if (i > 0 && i % arms == 0 && _BetweenDelay > 0) co_await Seconds(_BetweenDelay);
    const Vec2 gun = GetGunPos();
    // The remainder picks the arm and the whole-number division the turn. With three arms and a
    // turn of 10, the first round adds 0, 120 and 240 to the start angle, the second 10, 130 and
    // 250.
    const double angle = _StartAngle + 360.0 / arms * (i % arms) + turn * (i / arms);
    if (!fire({.from = gun, .at = gun + FireDirection(angle), .scale = _BulletScale})) break;
    OnBulletAppear();
  }
  co_await Seconds(m_FireRate);
  OnShotDone();
}
