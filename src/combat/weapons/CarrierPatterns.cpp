/*
 * Fires bullets that steer themselves once they are set up, so the code here chooses place, number
 * and timing and leaves the flight to the bullet. Most patterns hand singleFile a callback that
 * takes one bullet through emitOf, sets it up and returns false when there was none to fire. Those
 * that pause on their own or fire from several places are written as routines between OnStartShoot
 * and OnShotDone.
 */
#include "combat/weapons/CarrierPatterns.h"

#include "combat/entities/Character.h"
#include "combat/weapons/HazardBullets.h"
#include "data/BulletInfo.h"
#include "engine/Camera.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Register.h"

REGISTER(CarrierShoot)
REGISTER(SPBullet14)
REGISTER(SPBoss15Weapon4)
REGISTER(SPBullet19)
REGISTER(SpBullet21)
REGISTER(SPBullet22)
REGISTER(SPBullet24)
REGISTER(Enemy272ShotPattern2)
REGISTER(SPBullet27)
REGISTER(SpBulletBat)
REGISTER(Sp2_3Boss26)
REGISTER(SPBoss5BigCenterGunShoot)

template <class Kind>
Kind* CarrierShoot::emitOf(Vec2 at, const char* pool, Vec2 scale) {
  // The pool decides what comes out, so the kind is tested afterwards. A bullet of another kind is
  // already in play by then, hence it is destroyed and the caller gets the same null as for an
  // empty pool.
  Bullet* bullet = emit(at, scale, pool);
  Kind* special = bullet ? bullet->As<Kind>() : nullptr;
  if (bullet && !special) {
    Log::Once(Name() + " can't fire " + bullet->Name());
    bullet->Destroy();
  }
  return special;
}

void SPBullet14::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int i) {
    Bullet_14* mine = emitOf<Bullet_14>(GetGunPos());
    if (!mine) return false;
    mine->SetDamageRate(_DamagePercent / 100);
    // The left gun's mines get 1, 2, 3 and so on; the right gun's get 2, 4, 6.
    mine->SetState((i + 1) * (IsGunRight ? 2 : 1));
    return true;
  }));
}

void SPBullet19::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    Bullet_19* mark = emitOf<Bullet_19>(GetGunPos());
    if (mark) mark->InitBullet();
    return mark != nullptr;
  }));
}

Routine SpBullet21::OnStraightShoot() {
  OnStartShoot();
  // Read once before the first wait, so the shells of this shot share one target type.
  const ::IngameType target = GetWeapon()->Owner()->GetEnemyType();
  for (int i = 0; i < _bulletNum; ++i) {
    // Places and targets are paired by index; what the longer list has over is ignored.
    for (size_t j = 0; j < std::min(_BulletPosition.size(), _TargetDirect.size()); ++j) {
      Bullet_21* shell = emitOf<Bullet_21>(_BulletPosition[j]->Position(), nullptr, _BulletScale);
      // This ends the round, not the shot: the outer loop still waits and then tries the next
      // round.
      if (!shell) break;
      shell->InitBullet(*_TargetDirect[j], target);
      OnBulletAppear();
      if (_BetweenDelay > 0) co_await Seconds(_BetweenDelay);
    }
    co_await Seconds(m_FireRate);
  }
  OnShotDone();
}

void SPBullet22::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    Bullet_22* missile = emitOf<Bullet_22>(GetGunPos());
    if (missile) missile->InitBullet();
    return missile != nullptr;
  }));
}

void SPBullet24::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    // Rolled anew for each bomb. By default it lands up to 1.5 to either side and up to 1 above or
    // below the gun.
    const Vec2 aside{RandomFloat(-_RangeX, _RangeX), RandomFloat(-_RangeY, _RangeY)};
    Bullet_24* bomb = emitOf<Bullet_24>(GetGunPos() + aside, "Bullet_24");
    if (!bomb) return false;
    bomb->InitBullet();
    bomb->SetDamageRate(_DamagePercent / 100);
    bomb->FollowCamera(m_BulletInfo->isFollowingCamera);
    return true;
  }));
}

Routine Enemy272ShotPattern2::BombRain() {
  OnStartShoot();
  const double lane = RandomInt(0, 2) == 0 ? -2.8 : 2.8;
  for (int i = 0; i < _bulletNum; ++i) {
    // The walk comes from 1 - i. With a lane of 2.8 the bombs start around 2.8, 0 and -2.8, each
    // off by up to 0.5; a fourth would be at -5.6.
    const Vec2 place{lane * (1 - i) + RandomFloat(-0.5, 0.5), Camera::Position().y + 12};
    Bullet_24* bomb = emitOf<Bullet_24>(place, "Bullet_24");
    if (!bomb) break;
    bomb->SetDamageRate(_DamagePercent / 100);
    bomb->InitBullet();
    bomb->FollowCamera(m_BulletInfo->isFollowingCamera);
    OnBulletAppear();
    co_await Seconds(RandomFloat(0, 1));
  }
  OnShotDone();
}

Routine SPBullet27::OnShoot() {
  OnStartShoot();
  if (_delayFire > 0) co_await Seconds(_delayFire);
  // The start was told before the delay, so singleFile must not tell it again.
  co_await singleFile({.count = _bulletNum, .wait = m_FireRate, .isStartTold = false}, [this](int) {
    Bullet_27* strike = emitOf<Bullet_27>(GetGunPos());
    if (strike) strike->InitBullet();
    return strike != nullptr;
  });
}

Routine SpBulletBat::OnShoot() {
  OnStartShoot();
  if (_DelayFire > 0) co_await Seconds(_DelayFire);
  co_await singleFile({.count = _bulletNum, .wait = m_FireRate, .isStartTold = false}, [this](int) {
    BulletBat* bat = emitOf<BulletBat>(GetGunPos());
    if (bat) bat->InitBullet();
    return bat != nullptr;
  });
}

void Sp2_3Boss26::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    BulletBoss26* shell = emitOf<BulletBoss26>(GetGunPos(), "BulletBoss26", BulletScale);
    if (!shell) return false;
    shell->InitBullet(*DirBegin);
    shell->FollowCamera(m_BulletInfo->isFollowingCamera);
    return true;
  }));
}

void SPBoss5BigCenterGunShoot::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate, .isStartTold = false}, [this](int) {
    const Vec2 gun = GetGunPos();
    Bullet* bullet = emit(gun);
    if (!bullet) return false;
    bullet->FireTowardTarget(gun + GetFireDirection());
    bullet->SetSize(2);
    bullet->SetColliderSize(2);
    return true;
  }));
}
