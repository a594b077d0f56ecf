#pragma once

#include "combat/weapons/ShootPattern.h"

// Patterns that fire from several muzzles of one gun. They get their muzzles from the gun.

class SPBoss2BigSideShoot : public ShootPattern {
 public:
  FIELDS(ShootPattern)
  void Shoot() override;
  void SetGunPosisitions(const std::vector<Ref<Object>>& muzzles) { m_GunPos = muzzles; }

 private:
  std::vector<Ref<Object>> m_GunPos;
};

// For what is mounted like a gun and never shoots.
class SPBoss2BigCenterShoot : public ShootPattern {
 public:
  FIELDS(ShootPattern)
  void Shoot() override {}
};

// Bullets that curve away from each other, from one pair of muzzles after the other.
class SPEnemy110Shoot : public ShootPattern {
 public:
  FIELDS(ShootPattern)
  void Shoot() override { Start(OnEnemy110Shoot()); }
  void SetLeftSideGunPos(const std::vector<Ref<Object>>& muzzles) { m_LeftSideGunPos = muzzles; }
  void SetRightSideGunPos(const std::vector<Ref<Object>>& muzzles) { m_RightSideGunPos = muzzles; }

 private:
  Routine OnEnemy110Shoot();
  bool FireCurved(Vec2 muzzle, int side);

  std::vector<Ref<Object>> m_LeftSideGunPos, m_RightSideGunPos;
};
