#include "combat/weapons/ShootPattern.h"

#include "core/AIController.h"
#include "core/SpriteManager.h"
#include "core/Utilss.h"
#include "data/BulletInfo.h"
#include "engine/Register.h"

REGISTER(ShootPattern)
REGISTER(CountedPattern)

Vec2 FireDirection(double angle) { return Vec2::FromAngle(-angle); }
double FireAngle(Vec2 direction) { return Utilss::AngleBetweenVectors(Vec2::Up(), direction); }

double TurnedBy(double from, double to, double share) {
  return from + std::remainder(to - from, 360) * std::clamp(share, 0.0, 1.0);
}

double wayAngle(int k, int ways, double centre, double step) {
  const double middle = ways % 2 == 0 ? centre - step / 2 : centre;
  return middle + (k % 2 == 0 ? -step * (k / 2) : step * ((k + 1) / 2));
}

Vec2 PlayerPosition() { return AIController::Instance()->GetPlayerPosition(); }

void ShootPattern::OnShotDone() { RaiseAll(onShotDoneCallback); }
void ShootPattern::OnStartShoot() { RaiseAll(onStartShootCallback); }
void ShootPattern::OnPreFireDone() { RaiseAll(onPreFireDoneCallback); }
void ShootPattern::OnBulletAppear() { RaiseAll(onBulletAppearCallback); }

void ShootPattern::ClearAllEvent() {
  onShotDoneCallback.clear();
  onStartShootCallback.clear();
  onBulletAppearCallback.clear();
}

void ShootPattern::SetWeaponInterface(IWeaponInterface* weapon) {
  m_WeaponInterface = weapon;
  m_Weapon = nullptr;
}

MainPart* ShootPattern::GetWeapon() {
  if (!m_Weapon) m_Weapon = dynamic_cast<MainPart*>(m_WeaponInterface.Get());
  return m_Weapon.Get();
}

BigNumber ShootPattern::GetDamage() {
  m_BulletInfo->damage = m_WeaponInterface->GetDamage();
  const BigNumber damage = m_BulletInfo->GetDamage();
  const double bonus = IsSpecialShoot ? m_WeaponInterface->GetAdditionAbilityDamage() : 0;
  return bonus > 0 ? damage + damage * (bonus / 100) : damage;
}

void ShootPattern::ConfigBullet(Bullet& bullet) {
  const double faster = 1 + GetBonusBulletSpeed() / 100;
  const BigNumber damage = GetDamage();
  const BulletInfo& info = *m_BulletInfo;
  bullet.SetBulletInfo(m_BulletInfo);
  bullet.InitBullet(damage, info.bulletSpeed * faster, info.bulletMaxSpeed * faster, info.bulletMinSpeed,
                    info.bulletAccel, info.bulletAccelTurn, info.bulletType, info.enemyTarget, info.bulletSpriteName, 0,
                    static_cast<int>(info.criticalChance), 0);
  bullet.InitUnitDamage(info.creepDamage, info.bossDamage);
  bullet.ApplyEffect(info.buffInfo);
  bullet.SetRotate(info.isRotate);
  bullet.SetEndEffect(info.endEffectName);
  bullet.SetExplosionColor(info.explosionColor);
  bullet.SetShakeCamBullet(info.isShakeCam);
  bullet.SetGlowParticleColor(info.glowColor);
  bullet.SetBulletShape(info.bulletShape);
  bullet.SetAoeDamage(info.aoeDamage);
  bullet.SetImpactCallback(m_BulletImpactCallback);
  bullet.SetMaxHPDamage(info.maxHPDamage);
}

Bullet* ShootPattern::emit(Vec2 at, Vec2 scale, const char* pool) {
  Object* object = SpriteManager::SpawnPool(pool ? std::string_view(pool) : m_BulletInfo->bulletName.Text());
  if (!object) return nullptr;
  Bullet* bullet = object->Get<Bullet>();
  if (!bullet) {
    SpriteManager::DespawnPool(object);
    return nullptr;
  }
  object->SetPosition(at);
  object->SetLocalScale(scale);
  bullet->RegisterInScene();
  ConfigBullet(*bullet);
  return bullet;
}

bool ShootPattern::fire(const Straight& shot) {
  Bullet* bullet = emit(shot.from, shot.scale);
  if (!bullet) return false;
  bullet->SetPanting(shot.isPulsing);
  bullet->FireTowardTarget(shot.at);
  if (shot.followsCamera) bullet->FollowCamera(m_BulletInfo->isFollowingCamera);
  return true;
}

bool ShootPattern::fireFollowing(double start, double end) {
  Bullet* bullet = emit(GetGunPos());
  if (!bullet) return false;
  bullet->OnMoveRotate(GetFireDirection(), {});
  bullet->SetFollowMoveRotate(start, end);
  bullet->FollowCamera(m_BulletInfo->isFollowingCamera);
  return true;
}
