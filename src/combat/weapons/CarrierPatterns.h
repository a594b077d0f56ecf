#pragma once

#include "combat/weapons/ShootPattern.h"

// Patterns whose bullets fly by rules of their own: they only bring them into play.
class CarrierShoot : public CountedPattern {
 public:
  FIELDS(CountedPattern)

 protected:
  // A configured bullet of a certain kind. Null when its pool is empty or holds others.
  template <class Kind>
  Kind* emitOf(Vec2 at, const char* pool = nullptr, Vec2 scale = {1, 1});
};

// Mines. Those of the right gun shadow the ship for twice as long.
class SPBullet14 : public CarrierShoot {
 public:
  FIELDS(CarrierShoot, IsGunRight, _DamagePercent)
  void Shoot() override;

 private:
  bool IsGunRight = false;
  double _DamagePercent = 100;
};

class SPBoss15Weapon4 : public SPBullet14 {
 public:
  FIELDS(SPBullet14)
};

class SPBullet19 : public CarrierShoot {
 public:
  FIELDS(CarrierShoot)
  void Shoot() override;
};

// Braking shells from several places.
class SpBullet21 : public CarrierShoot {
 public:
  FIELDS(CarrierShoot, _BulletPosition, _TargetDirect, _BetweenDelay, _BulletScale)
  void Shoot() override { Start(OnStraightShoot()); }

 private:
  Routine OnStraightShoot();
  std::vector<Ref<Object>> _BulletPosition, _TargetDirect;
  double _BetweenDelay = 0;
  Vec2 _BulletScale{1, 1};
};

class SPBullet22 : public CarrierShoot {
 public:
  FIELDS(CarrierShoot)
  void Shoot() override;
};

// Bombs around the gun.
class SPBullet24 : public CarrierShoot {
 public:
  FIELDS(CarrierShoot, _RangeX, _RangeY, _DamagePercent)
  void Shoot() override;

 private:
  double _RangeX = 1.5, _RangeY = 1, _DamagePercent = 100;
};

// Bombs that walk across the screen from one side to the other.
class Enemy272ShotPattern2 : public CarrierShoot {
 public:
  FIELDS(CarrierShoot, _DamagePercent)
  void Shoot() override { Start(BombRain()); }

 private:
  Routine BombRain();
  double _DamagePercent = 100;
};

class SPBullet27 : public CarrierShoot {
 public:
  FIELDS(CarrierShoot, _delayFire)
  void Shoot() override { Start(OnShoot()); }

 private:
  Routine OnShoot();
  double _delayFire = 0;
};

class SpBulletBat : public CarrierShoot {
 public:
  FIELDS(CarrierShoot, _DelayFire)
  void Shoot() override { Start(OnShoot()); }

 private:
  Routine OnShoot();
  double _DelayFire = 0;
};

class Sp2_3Boss26 : public CarrierShoot {
 public:
  FIELDS(CarrierShoot, DirBegin, BulletScale)
  void Shoot() override;

 private:
  Ref<Object> DirBegin;
  Vec2 BulletScale{1, 1};
};

// Big ones, straight ahead.
class SPBoss5BigCenterGunShoot : public CarrierShoot {
 public:
  FIELDS(CarrierShoot)
  void Shoot() override;
};
