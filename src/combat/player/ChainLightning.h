#pragma once

#include <vector>

#include "combat/player/WeaponSubShip.h"
#include "combat/weapons/LightningPatterns.h"

class ThunderEffect;

// Guns of wingmen and satellites that strike a chain of enemies with lightning. They choose the targets, the pattern
// hurts them, and a line is drawn to each until the shot is over.
class ChainLightningGun : public WeaponSubShip {
 public:
  FIELDS(WeaponSubShip, m_LightningLine)
  void OnInit() override;
  void OnRunning() override;
  void Fire() override;
  BigNumber GetDamage() override;

 protected:
  virtual int CountLines() { return 5; }
  virtual bool IsFan() const { return false; }   // all lines start at the gun
  virtual bool IsPatient() { return false; }     // waits for a target in place of firing at none
  virtual bool IsWeaker() const { return true; } // from target to target, in the alien mode

 private:
  struct Bolt {
    Ref<ThunderEffect> line;
    Ref<IngameObject> target; // none once it has died
    Vec2 end;
  };
  void FindTargets(SPLightningShoot& pattern);
  void OnCastingToTarget();
  void StopCasting();

  Ref<ThunderEffect> m_LightningLine;
  std::vector<Bolt> m_Bolts;
  std::vector<IngameObject*> m_ExceptList; // those that this shot strikes already
};

class WeaponSubShip7_2 : public ChainLightningGun {
 public:
  FIELDS(ChainLightningGun)
};

class WeaponSubShip101_2 : public ChainLightningGun {
 public:
  FIELDS(ChainLightningGun)

 protected:
  bool IsFan() const override { return true; }
};

// A single bolt, or three with the skill.
class WeaponSubShip3 : public ChainLightningGun {
 public:
  FIELDS(ChainLightningGun)
  BigNumber GetDamage() override { return GetSkilledDamage(); }

 protected:
  int CountLines() override { return GetSpecialSkill_1() ? 3 : 1; }
  bool IsPatient() override { return !GetSpecialSkill_1(); }
  bool IsWeaker() const override { return false; }
};

class WeaponSatellite8 : public ChainLightningGun {
 public:
  FIELDS(ChainLightningGun)
  const Skill* GetSpecialSkill_1() override { return nullptr; }
  BigNumber GetDamage() override { return MainPart::GetDamage(); } // grows with the ship, as that of all satellites
};

// Also takes a share of each target's hit points.
class SPSatellite_8 : public SPLightningShoot {
 public:
  FIELDS(SPLightningShoot)

 protected:
  void Strike(IngameObject& target, const BigNumber& damage) override;
};
