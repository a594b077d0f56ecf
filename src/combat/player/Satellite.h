#pragma once

#include "combat/entities/Character.h"
#include "combat/weapons/ShootPattern.h"

// One of the satellites of a ship's ultimate: flies to its place beside the ship, stays there and fires, and is thrown
// away in the end.
class Satellite : public Character {
 public:
  FIELDS(Character, m_IsThrownUp)
  Satellite();
  void StartUltimate(Vec2 offsetVector) override;
  void OnUsingUltimate() override;
  void StartThrowingAway(Vec2 target) override;
  void OnStartThrowingAway() override;
  void OnThrowingAway() override;
  void TriggerEntered(Trigger& other) override; // thrown, it takes small enemies with it
  void Face(Vec2 direction);                    // from now on, instead of its target
  Vec2 GetThrowingDirection() const;            // away from the ship, or up

 private:
  bool m_IsThrownUp = false;
  bool m_IsInPlace = false;
  Vec2 m_OffsetVector, m_ThrowingTarget;
  double m_ThrowingTime = 0;
};

// Guns that fire along the line from the satellite through their muzzle.
class WeaponSatellite5 : public MainPart {
 public:
  FIELDS(MainPart)
  Vec2 GetFireDirection() override;
};

class WeaponSatellite6 : public WeaponSatellite5 {
 public:
  FIELDS(WeaponSatellite5)
};

class WeaponSatellite7 : public WeaponSatellite5 {
 public:
  FIELDS(WeaponSatellite5)
};

class WeaponSatellite101 : public WeaponSatellite5 {
 public:
  FIELDS(WeaponSatellite5)
};

// Single shots at the nearest enemy.
class SPSatellite_1 : public ShootPattern {
 public:
  FIELDS(ShootPattern)
  void Shoot() override;
  void ConfigBullet(Bullet& bullet) override;
  int GetBulletAmount() override { return 1; }
};

// Hunters, all at once.
class SPSatellite_4 : public SPSatellite_1 {
 public:
  FIELDS(SPSatellite_1)
  void Shoot() override;
  int GetBulletAmount() override { return ShootPattern::GetBulletAmount(); }
};

// Streams of big bullets. The kinds differ in how these fly.
class SatelliteStream : public ShootPattern {
 public:
  FIELDS(ShootPattern)
  void Shoot() override;

 protected:
  virtual void Launch(Bullet& bullet) = 0;
};

// Crescents that go through everything.
class SPSatellite_6 : public SatelliteStream {
 public:
  FIELDS(SatelliteStream)

 protected:
  void Launch(Bullet& bullet) override;
};

// They also take small enemies with them.
class SPSatellite_101 : public SPSatellite_6 {
 public:
  FIELDS(SPSatellite_6)

 protected:
  void Launch(Bullet& bullet) override;
};

class SPSatellite_5 : public SPSatellite_6 {
 public:
  FIELDS(SPSatellite_6)

 protected:
  void Launch(Bullet& bullet) override;
};

class SPSatellite_7 : public SatelliteStream {
 public:
  FIELDS(SatelliteStream)

 protected:
  void Launch(Bullet& bullet) override;
};
