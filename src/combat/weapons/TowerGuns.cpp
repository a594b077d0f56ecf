/*
 * Fires volleys straight down from two or three barrels, and lets one gun hurt the player's ship
 * by touch, on entering as well as on staying.
 */
#include "combat/weapons/TowerGuns.h"

#include "engine/Register.h"
#include "engine/Trigger.h"

REGISTER(Tower3ShotPattern)
REGISTER(Tower4ShotPattern)
REGISTER(WeaponEnemy265)
REGISTER(Enemy220Weapon)

void Tower3ShotPattern::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate}, [this](int) {
    for (size_t k = 0; k < 3; ++k) {
      const Vec2 barrel = At(GunPos, k)->Position();
      if (Bullet* bullet = emit(barrel)) bullet->FireTowardTarget(barrel - Vec2::Up());
    }
    return true;
  }));
}

void Tower4ShotPattern::Shoot() {
  Start(singleFile({.count = GetBulletAmount(), .wait = m_FireRate}, [this](int) {
    const Vec2 left = At(GunPos, 0)->Position(), right = At(GunPos, 1)->Position();
    Bullet* first = emit(left);
    // Both bullets are taken before either is fired: when the second can't be had, the first is
    // destroyed, so that no half pair flies.
    Bullet* second = first ? emit(right) : nullptr;
    if (!second) {
      if (first) first->Destroy();
      return false;
    }
    first->FireTowardTarget(left - Vec2::Up());
    second->FireTowardTarget(right - Vec2::Up());
    return true;
  }));
}

void Enemy220Weapon::TriggerStayed(Trigger& other) {
  // The product is cut to a whole number: 50 percent of 25 is 12.5 and hits for 12.
  if (IngameObject* player = PlayerOf(other)) player->OnHit(int(_DamagePercent * damage / 100), other.Position(), "");
}
