#pragma once

#include <string>
#include <vector>

#include "data/Name.h"

struct SkillInfo;
enum class IngameType;

// The catalogue's row of a weapon, a sub part or a power core.
struct PartInfo {
  int id = 0;
  std::string name; // the designer's
  int subFighterID = 0;
  int damage = 0;
  float increaseDamage = 0; // for each level above 1
  int bulletAmount = 0;
  float bulletIncreaseAmount = 0;
  int deadDropRate = 0, damagedDropRate = 0, goldEarn = 0;
  int shootType = 0;
  int descriptionID = 0;
  int nameID = 0;
  float powerRate = 0;
  float value1 = 0, increaseValue1 = 0;
  float value2 = 0, increaseValue2 = 0;
  float value3 = 0, increaseValue3 = 0;
  float SSS_IncreaseDamage = 0; // for each level above 80, at most 20
  float L_IncreaseDamge = 0;    // for each level above 100, at most 40
  float bulletSpeed = 0, bulletIncreaseSpeed = 0;
  float bulletMaxSpeed = 0, bulletMinSpeed = 0;
  float bulletAccelSpeed = 0;
  float attackSpeed = 0; // seconds between shots
  float increaseAttackSpeed = 0;
  float bulletAccelTurn = 0;
  bool isRotateBullet = false;
  bool isShakeCamBullet = false;
  Name assetName;
  Name bulletName; // a template
  Name bulletAssetName;
  Name endEffectName;
  std::vector<int> skillIDs;
  std::vector<const SkillInfo*> skillInfos;

  float IncreaseDamage() const { return increaseDamage; }
  float IncreaseAttackSpeed() const { return increaseAttackSpeed; }
  const std::string& GetName() const;
  const std::string& GetDescription() const;
  float GetAttackSpeedByLevel(int level, IngameType type, float minimum) const;
  int GetBulletAmountByLevel(int level, IngameType type) const; // of enemies; ships count their own
  int GetIncreaseBulletAmount() const { return int(bulletIncreaseAmount); }
  const std::vector<const SkillInfo*>& GetSkillInfos() const { return skillInfos; }
};

// What one machine level is worth.
struct PowerInfo {
  int id = 0;
  int mainDamage = 0;
  int subDamage = 0;
  int hp = 0;
  int petDamage = 0;
  int ID() const { return id; }
  int MainDamage() const { return mainDamage; }
  int SubDamage() const { return subDamage; }
  int HP() const { return hp; }
  int PetDamage() const { return petDamage; }
};

// A drone's price record, read from one text.
struct PetInfo {
  int id = 0;
  int name = 0;
  int weaponID = 0;
  float power = 0, ability1 = 0, ability2 = 0, price = 0;
  static PetInfo FromJson(const std::string& text);
  const std::string& GetName() const;
};
