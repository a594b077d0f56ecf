/*
 * Launches volleys in which a small function aims and sends the bullets of one step, while
 * singleFile does the waiting and the announcing and ends the volley when that function returns
 * false. Since the function is still called after Shoot has returned, it holds the locals it needs
 * by value. A position read inside it is taken anew at each call, one captured beforehand stays
 * for the whole volley. Two patterns instead loop without waiting and announce start and end
 * themselves.
 */
#include "combat/weapons/SingleFilePatterns.h"

#include "combat/entities/AIController.h"
#include "data/BulletInfo.h"
#include "engine/Animator.h"
#include "engine/Random.h"
#include "engine/Register.h"

REGISTER(SPBoss5MiniGunShoot)
REGISTER(Boos4ShotPatern1)
REGISTER(Boos7ShotPatern2)
REGISTER(Boos7ShotPatern3)
REGISTER(Boos7ShotPatern5)
REGISTER(SPBoss3MissileShoot)
REGISTER(SPBoss5MiniSideGunShoot)
REGISTER(BoosMini2ShotPatern1)
REGISTER(BoosMini2ShotPatern3)
REGISTER(SPEnemy111Shoot)
REGISTER(SPEnemy110Shoot2)
REGISTER(SPStraight)
REGISTER(SPStraight2)
REGISTER(SPStraightShoot2)
REGISTER(SPStraightShoot3)
REGISTER(SPStraightShoot4)
REGISTER(SpLinearLockon)
REGISTER(SPRandomAimingShoot)
REGISTER(Boss14ShootPatern4)
REGISTER(Boss8ShotPattern4)
REGISTER(Boss9ShotPattern4_2)
REGISTER(Boss14ShootPatern1)

namespace {

Vec2 Sideways(double range) { return {RandomFloat(-range, range), 0}; }

// Null when there is no player, which the callers pass on to the bullet.
IngameObject* FindPlayer() {
  Object* player = AIController::Instance()->FindingPlayer();
  return player ? player->Get<IngameObject>() : nullptr;
}

}

void Boos4ShotPatern1::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    return fire({.from = GetGunPos(), .at = _Dir->Position() + Sideways(m_RangeRotate), .followsCamera = true});
  }));
}

void Boos7ShotPatern2::Shoot() {
  // GetFireDirection is overridden to point at the player, so the bullet starts towards the ship
  // and corrects its course during the first half second.
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate}, [this](int) { return fireFollowing(0, 0.5); }));
}

void Boos7ShotPatern3::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate},
                   [this](int) { return fire({.from = GetGunPos(), .at = Dir->Position()}); }));
}

void Boos7ShotPatern5::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate}, [this](int) {
    if (RandomInt(0, 2) == 0) return fire({.from = GetGunPos(), .at = Dir->Position()});
    // Starts towards Dir by the inherited GetFireDirection, and turns to the player only from 0.5
    // to 1.75 seconds.
    return fireFollowing(0.5, 1.75);
  }));
}

void SPBoss3MissileShoot::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    Bullet* bullet = emit(GetGunPos() + Sideways(0.3));
    if (!bullet) return false;
    bullet->OnMoveRotate(-Vec2::Up(), Sideways(m_RangeRotate));
    bullet->FollowCamera(m_BulletInfo->isFollowingCamera);
    return true;
  }));
}

void SPBoss5MiniSideGunShoot::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate, .isStartTold = false}, [this](int) {
    Bullet* bullet = emit(GetGunPos());
    if (!bullet) return false;
    // Points from the object's position out through the muzzle, so a muzzle on the left starts its
    // bullets to the left.
    bullet->SetAngle((GetGunPos() - Position()).Angle());
    bullet->FireHalfChaseTarget(FindPlayer(), m_RotatingHalfChasingSpeed);
    return true;
  }));
}

void BoosMini2ShotPatern1::Shoot() { Start(ShootCoroutine()); }

// The muzzles take turns, one shot each.
Routine BoosMini2ShotPatern1::ShootCoroutine() {
  co_await singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    return fire({.from = At(_GunTransform, _IndexGun)->Position(), .at = PlayerPosition(), .scale = _BulletScale});
  });
  // Moves on only after the volley, so all bullets of a shot leave the same muzzle. Three muzzles
  // are used in the order 0, 1, 2, 0; an empty list must not reach the division by its size.
  _IndexGun = _GunTransform.empty() ? 0 : (_IndexGun + 1) % _GunTransform.size();
}

void BoosMini2ShotPatern3::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    const Vec2 muzzle = At(_GunTransform, size_t(RandomInt(0, int(_GunTransform.size()))))->Position();
    // One unit down and up to 0.6 aside, which keeps the bullet within about 31 degrees of
    // straight down.
    return fire({.from = muzzle, .at = muzzle - Vec2::Up() + Sideways(0.6), .scale = _BulletScale});
  }));
}

void SPEnemy111Shoot::Shoot() {
  IngameObject* player = FindPlayer();
  OnStartShoot();
  for (int i = GetBulletAmount(); i > 0; --i) {
    Bullet* bullet = emit(GetGunPos());
    if (!bullet) break;
    bullet->SetAngle(Angle());
    bullet->FireMix(player ? player->GetObject() : nullptr);
  }
  OnShotDone();
}

void SPEnemy110Shoot2::Shoot() {
  OnStartShoot();
  const int count = GetBulletAmount();
  for (int i = 0; i < count; ++i) {
    // The bullet with index count / 2 is level with the gun: 3 bullets stand at -0.5, 0 and 0.5,
    // and 4 at -1, -0.5, 0 and 0.5.
    Bullet* bullet = emit(GetGunPos() + Vec2{0.5 * (i - count / 2), 0});
    if (!bullet) break;
    bullet->SetAngle(0);
    bullet->SetSide(m_BulletInfo->bulletSide);
    bullet->ChaseToTarget(nullptr, 240, 0.35, -1);
  }
  OnShotDone();
}

void SPEnemy110Shoot2::ConfigBullet(Bullet& bullet) {
  // A whole number: 3 bullets make it 33. The minimum of 1 guards the division when the gun gives
  // no bullets. It must be set before the base class configures the bullet from the same
  // description.
  m_BulletInfo->SetDivideDamage(100 / std::max(GetBulletAmount(), 1));
  ShootPattern::ConfigBullet(bullet);
}

void SPStraight::Shoot() {
  if (!IsShootWithRange && !IsShootWithRangeWay) {
    Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
      return fire({.from = GetGunPos(), .at = _TargetDirect->Position(), .scale = _BulletScale, .followsCamera = true});
    }));
    return;
  }
  // Here the marker may be missing; the player's position at the start of the shot then takes its
  // place.
  Vec2 aim = _TargetDirect ? _TargetDirect->Position() : PlayerPosition();
  // With IsShootWithRange each bullet draws its own shift; with IsShootWithRangeWay alone one
  // shift is drawn here and the whole volley shares it. The first flag wins when both are set.
  const bool isDrawnAnew = IsShootWithRange;
  if (!isDrawnAnew) aim += Sideways(Range);
  Start(
      singleFile({.count = GetBulletAmount(), .wait = m_FireRate, .isStartTold = false}, [this, aim, isDrawnAnew](int) {
        return fire({.from = GetGunPos(),
                     .at = isDrawnAnew ? aim + Sideways(Range) : aim,
                     .scale = _BulletScale,
                     .isPulsing = false});
      }));
}

Routine SPStraight2::OnShoot() {
  if (WpAnimator) WpAnimator->SetTrigger("prefire");
  co_await Seconds(0.5);
  co_await singleFile({.count = GetBulletAmount(), .wait = m_FireRate, .isStartTold = false}, [this](int) {
    return fire({.from = GetGunPos(),
                 .at = _TargetDirect->Position() + Sideways(Range),
                 .scale = _BulletScale,
                 .isPulsing = false});
  });
  // By now singleFile has already reported the shot as done.
  if (WpAnimator) WpAnimator->SetTrigger("stopfire");
}

void SPStraightShoot2::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    const Vec2 gun = GetGunPos();
    return fire({.from = gun, .at = gun + GetFireDirection(), .followsCamera = true});
  }));
}

void SPStraightShoot3::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate}, [this](int) {
    const Vec2 gun = GetGunPos();
    return fire({.from = gun, .at = gun + GetFireDirection()});
  }));
}

void SPStraightShoot4::Shoot() {
  // The muzzle's position is kept from the start of the shot, while the direction is still read
  // for each bullet.
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate}, [this, gun = GetGunPos()](int) {
    return fire({.from = gun, .at = gun + GetFireDirection(), .followsCamera = true});
  }));
}

void SpLinearLockon::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate}, [this](int) {
    return fire({.from = Position(), .at = PlayerPosition(), .scale = _BulletScale, .followsCamera = true});
  }));
}

void SPRandomAimingShoot::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate, .isStartTold = false}, [this](int) {
    const Vec2 gun = GetGunPos(), way = (PlayerPosition() - gun).Rotated(RandomFloat(-40, 40));
    return fire({.from = gun, .at = gun + way, .scale = BulletScale, .isPulsing = false});
  }));
}

void Boss14ShootPatern4::Shoot() {
  // One turn for the whole volley, so its bullets fly parallel even if the gun moves.
  const Vec2 way = (PlayerPosition() - GetGunPos()).Rotated(RandomFloat(-35, 35));
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate, .isStartTold = false}, [this, way](int) {
    const Vec2 gun = GetGunPos();
    return fire({.from = gun, .at = gun + way, .scale = BulletScale, .isPulsing = false});
  }));
}

void Boss9ShotPattern4_2::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    return fire({.from = GetGunPos(), .at = PlayerPosition(), .scale = _BulletScale, .followsCamera = true});
  }));
}

void Boss14ShootPatern1::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate, .isAppearTold = false}, [this](int) {
    for (size_t j = 0; j < _Pos.size(); ++j) {
      const Vec2 aim = At(_TargetDirect, j)->Position();
      if (!fire({.from = _Pos[j]->Position(), .at = aim, .scale = _BulletScale, .followsCamera = true})) break;
      OnBulletAppear();
    }
    // True even after an empty pool: that ends this round, but the next one is still tried.
    return true;
  }));
}
