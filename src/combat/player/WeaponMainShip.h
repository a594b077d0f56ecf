#pragma once

#include "combat/weapons/MainPart.h"

class Fighter;
class SPMainShipShoot;

enum class SkillState { COOLDOWN, CHARGE, READY };

// Turns a shot into a special one whenever its cooldown is over.
struct MainWeaponSkill {
  double m_MaxCooldownTime = 0, m_CurrentCooldownTime = 0, m_Value = 0;
  int level = 0;
  bool IsHasActiveSkill = false;
  bool IsNoCondition = false; // every shot is special
  SkillState m_SkillState = SkillState::COOLDOWN;

  bool IsGoodToDoSkill() const { return IsNoCondition || (IsHasActiveSkill && m_CurrentCooldownTime <= 0); }
  bool IsGoodToStartEffect() const {
    return IsHasActiveSkill && m_SkillState == SkillState::COOLDOWN && m_CurrentCooldownTime < 1;
  }
  void Setup(const Skill* skill); // null when the ship doesn't have it
  void UpdateCooldown();
  void Reload();
};

// The gun of a main ship. Its ship tells it of boosters and super mode; its pattern must be one of those of
// MainShipPatterns.h. The template of the ship carries the guns of all ships, and one or two are on.
class WeaponMainShip : public MainPart {
 public:
  FIELDS(MainPart)
  void OnInit() override;
  void ChangePart(int id, int level, int rank, double value1, double value2) override;
  void OnRunning() override;
  void Fire() override;
  void PlayFireEffect() override;
  void ConfigBulletInfo() override;
  int GetBulletAmount() override;
  double GetAttackSpeed() override { return m_ReloadTime; }
  BigNumber GetDamage() override;
  double GetReloadTime() override;
  const Skill* GetSpecialSkill_1() override;

  virtual void OnBulletImpactCallback();
  virtual void InitSkill() { m_WeaponSkill.Setup(GetSpecialSkill_1()); }
  virtual void UpdateBulletSize(double size) {}
  virtual void OnUpdateBooster() {}
  virtual double GetReloadTimeForSuper(double reload) { return reload; }
  void OnStartSuper() { IsSuper = true; }
  void OnExitSuper() { IsSuper = false; }
  Fighter* GetFighter() const;
  SPMainShipShoot* GetMainShipSP() const;

 protected:
  bool IsSuper = false;
  MainWeaponSkill m_WeaponSkill;
};

// Reloads twice as fast in super mode.
class SuperFastGun : public WeaponMainShip {
 public:
  FIELDS(WeaponMainShip)
  double GetReloadTimeForSuper(double reload) override { return reload / 2; }
};

class WeaponMainShip1 : public SuperFastGun {
 public:
  FIELDS(SuperFastGun)
};
class WeaponMainShip2 : public SuperFastGun {
 public:
  FIELDS(SuperFastGun)
};
class WeaponMainShip4 : public SuperFastGun {
 public:
  FIELDS(SuperFastGun)
};

class WeaponMainShip3_2 : public WeaponMainShip {
 public:
  FIELDS(WeaponMainShip)
};
class WeaponMainShip5 : public WeaponMainShip {
 public:
  FIELDS(WeaponMainShip)
};

// Every shot is special once the ship has the skill.
class WeaponMainShip6 : public WeaponMainShip {
 public:
  FIELDS(WeaponMainShip)
  void InitSkill() override;
};

class WeaponMainShip7 : public WeaponMainShip {
 public:
  FIELDS(WeaponMainShip)
};

// A second gun that keeps quiet until the ship has its skill. Its shots are never special ones.
class SkilledGun : public WeaponMainShip {
 public:
  FIELDS(WeaponMainShip)
  void InitSkill() override;
  void ResumeFire() override;
};

// Homing bombs.
class WeaponMainShip7_2 : public SkilledGun {
 public:
  FIELDS(SkilledGun, m_AoeDamage)
  void ConfigBulletInfo() override;

 private:
  double m_AoeDamage = 0;
};

class WeaponMainShip8 : public WeaponMainShip {
 public:
  FIELDS(WeaponMainShip)
};
class WeaponMainShip8_2 : public WeaponMainShip {
 public:
  FIELDS(WeaponMainShip)
};

// Blades.
class WeaponMainShip8_3 : public SkilledGun {
 public:
  FIELDS(SkilledGun)
};

// Their skill belongs to their second guns.
class WeaponMainShip101 : public WeaponMainShip {
 public:
  FIELDS(WeaponMainShip)
  void InitSkill() override {}
};
class WeaponMainShip102 : public WeaponMainShip101 {
 public:
  FIELDS(WeaponMainShip101)
};
class WeaponMainShip101_2 : public WeaponMainShip {
 public:
  FIELDS(WeaponMainShip)
};
class WeaponMainShip102_2 : public WeaponMainShip {
 public:
  FIELDS(WeaponMainShip)
};

// What a gun's level above 80 and above 100 adds to its damage, in percent.
BigNumber LateLevelDamage(const PartInfo& row, int level);
// A shot's damage: a share of the owner's that grows with the gun's level, and the owner's bonuses.
BigNumber LeveledDamage(Character& owner, const PartInfo* row, int level);
// Homing bombs in place of the bullets that the row names.
void LoadBombs(BulletInfo& info, int level, double areaDamage);
