/*
 * Gives the patterns their common means to take a bullet from a pool, configure it and send it
 * off. emit takes and configures, fire and fireFollowing add the flight, and the damage is asked
 * of the gun again for each bullet and passes through the bullet description. The weapon interface
 * and the description must therefore be set before the first bullet.
 */
#include "combat/weapons/ShootPattern.h"

#include "core/Utilss.h"
#include "data/BulletInfo.h"
#include "engine/Register.h"

REGISTER(ShootPattern)
REGISTER(CountedPattern)

Vec2 FireDirection(double angle) { return Vec2::FromAngle(-angle); }
double FireAngle(Vec2 direction) { return Utilss::AngleBetweenVectors(Vec2::Up(), direction); }

double wayAngle(int k, int ways, double centre, double step) {
  // With 4 ways, centre 180 and step 10 the middle is 175, and k = 0 to 3 give 175, 185, 165 and
  // 195; with 3 ways they are 180, 190 and 170.
  const double middle = ways % 2 == 0 ? centre - step / 2 : centre;
  return middle + (k % 2 == 0 ? -step * (k / 2) : step * ((k + 1) / 2));
}

void ShootPattern::ClearAllEvent() {
  onShotDoneCallback.Clear();
  onStartShootCallback.Clear();
  onBulletAppearCallback.Clear();
}

void ShootPattern::SetWeaponInterface(IWeaponInterface* weapon) {
  m_WeaponInterface = weapon;
  // Forgets the cached MainPart, so that GetWeapon casts the new interface.
  m_Weapon = nullptr;
}

MainPart* ShootPattern::GetWeapon() {
  if (!m_Weapon) m_Weapon = dynamic_cast<MainPart*>(m_WeaponInterface.Get());
  return m_Weapon.Get();
}

BigNumber ShootPattern::GetDamage() {
  m_BulletInfo->damage = m_WeaponInterface->GetDamage();
  const BigNumber damage = m_BulletInfo->GetDamage();
  // In percent: damage 200 with a bonus of 50 makes 300.
  const double bonus = IsSpecialShoot ? m_WeaponInterface->GetAdditionAbilityDamage() : 0;
  return bonus > 0 ? damage + damage * (bonus / 100) : damage;
}

void ShootPattern::ConfigBullet(Bullet& bullet) {
  // Comes before the description is used below, since GetDamage writes the gun's present damage
  // into it.
  const BigNumber damage = GetDamage();
  const BulletInfo& info = *m_BulletInfo;
  bullet.Load(info, damage, 1 + GetBonusBulletSpeed() / 100);
  bullet.SetBulletInfo(m_BulletInfo);
  bullet.InitUnitDamage(info.creepDamage, info.bossDamage);
  bullet.SetAoeDamage(info.aoeDamage);
  bullet.SetImpactCallback(m_BulletImpactCallback);
  bullet.SetMaxHPDamage(info.maxHPDamage);
}

Bullet* ShootPattern::emit(Vec2 at, Vec2 scale, const char* pool) {
  Bullet* bullet = Bullet::Take(pool ? std::string_view(pool) : m_BulletInfo->bulletName.Text(), at, scale);
  if (bullet) ConfigBullet(*bullet);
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
