#pragma once

#include "combat/weapons/ShootPattern.h"

// Barrels that fire straight down together, volley after volley.
class Tower3ShotPattern : public ShootPattern {
 public:
  FIELDS(ShootPattern, GunPos)
  void Shoot() override;

 private:
  std::vector<Ref<Object>> GunPos; // the first three are used
};

class Tower4ShotPattern : public ShootPattern {
 public:
  FIELDS(ShootPattern, GunPos)
  void Shoot() override;

 private:
  std::vector<Ref<Object>> GunPos; // the first two are used
};

// Can be aimed at wherever it is.
class WeaponEnemy265 : public MainPart {
 public:
  FIELDS(MainPart)
  bool IsOutCamera() override { return false; }
};

// A gun that hurts the player's ship for as long as they touch.
class Enemy220Weapon : public MainPart {
 public:
  FIELDS(MainPart, _DamagePercent, damage)
  void TriggerEntered(Trigger& other) override { TriggerStayed(other); }
  void TriggerStayed(Trigger& other) override;

 private:
  double _DamagePercent = 100;
  int damage = 0;
};
