#pragma once

#include "combat/weapons/MainPart.h"

// The guns of wingmen. The ship's booster level decides how many bullets a shot has, and the skill of the sub machine
// adds to each gun in its own way.
class WeaponSubShip : public MainPart {
 public:
  FIELDS(MainPart)
  const Skill* GetSpecialSkill_1() override;
  BigNumber GetDamage() override;

 protected:
  void SoundAtImpact();
  BigNumber GetSkilledDamage(); // more with each level of the skill
};

// Homing bombs.
class WeaponSubShip1 : public WeaponSubShip {
 public:
  FIELDS(WeaponSubShip, m_AoeDamage)
  void OnInit() override;
  int GetBulletAmount() override;
  void ConfigBulletInfo() override;

 private:
  double m_AoeDamage = 0;
};

// Bullets that burst with the skill.
class WeaponSubShip2 : public WeaponSubShip {
 public:
  FIELDS(WeaponSubShip)
  void OnInit() override;
  int GetBulletAmount() override;
};

// A stream, longer with the skill.
class WeaponSubShip4 : public WeaponSubShip {
 public:
  FIELDS(WeaponSubShip)
  void OnInit() override;
  void FirstFrame() override;
  int GetBulletAmount() override;
};

class WeaponSubShip6 : public WeaponSubShip {
 public:
  FIELDS(WeaponSubShip)
  void OnInit() override { SoundAtImpact(); }
  void FirstFrame() override;
  int GetBulletAmount() override;
};

class WeaponSubShip7 : public WeaponSubShip {
 public:
  FIELDS(WeaponSubShip)
  void OnInit() override { SoundAtImpact(); }
  int GetBulletAmount() override;
};

class WeaponSubShip8 : public WeaponSubShip7 {
 public:
  FIELDS(WeaponSubShip7)
};

// Hunters, with the skill only.
class WeaponSubShip8_2 : public WeaponSubShip {
 public:
  FIELDS(WeaponSubShip, m_ChargingEffect)
  void OnInit() override;
  void ResumeFire() override;
  BigNumber GetDamage() override { return GetSkilledDamage(); }

 private:
  Ref<Object> m_ChargingEffect;
};
