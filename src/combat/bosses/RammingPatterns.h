#pragma once

#include "combat/weapons/ShootPattern.h"

class BossShield;

// A gun that throws itself at the place where the player's ship is, and flies back to its mount. It stays a part of its
// boss, so it goes with it.
class RammingShoot : public ShootPattern {
 public:
  FIELDS(ShootPattern)
  void FirstFrame() override;
  void Reset() override;
  void Shoot() override { Start(Ram()); }
  void StopShot() override;
  void TriggerEntered(Trigger& other) override;

 protected:
  RammingShoot(double speed, double force, double aimHeight) : m_Speed(speed), m_Force(force), m_AimHeight(aimHeight) {}
  virtual void OnAway(bool isAway); // from its mount

 private:
  Routine Ram();
  void ComeHome();

  BigNumber Damage;
  double m_Speed, m_Force, m_AimHeight;
  Vec2 m_Rest; // its place on the mount
  bool m_IsAway = false;
};

// Behind a shield, and can't be hit on the way.
class Sp4Boss26 : public RammingShoot {
 public:
  FIELDS(RammingShoot, BossShield)
  Sp4Boss26() : RammingShoot(20, 3, 0.2) {}

 protected:
  void OnAway(bool isAway) override;

 private:
  Ref<::BossShield> BossShield;
};

class Sp8Boss22 : public RammingShoot {
 public:
  FIELDS(RammingShoot)
  Sp8Boss22() : RammingShoot(15, 2, 0.5) {}
};
