#pragma once

#include <array>
#include <string>

#include "data/Item.h"
#include "engine/Component.h"
#include "engine/Picture.h"

class Particles;

enum class AbilityType {
  ALL_DAMAGE,
  MAIN_SHIP_DAMAGE,
  SUB_SHIP_DAMAGE,
  HP,
  REDUCE_INCOMING_DAMAGE,
  ABILITY_COOLDOWN,
  SHIP_SPEED,
  ABILITY_DAMAGE,
  SS_DURATION,
  DAMAGE_FROM_BOOSTER,
  EARNING_GOLD,
  BOSS_DAMAGE,
  CREEP_DAMAGE,
  CRITICAL,
  CRITICAL_DAMAGE,
  INVULNERABLE_SS,
  DODGE,
  PVP_DAMAGE,
  MAX_BOOSTER,
  AUTO_SHIELD,
  ARMOR_UP,
  ENERGY_CHARGE = ARMOR_UP
};

// A bonus line of device items; how much it gives depends on the device's rarity and stars.
struct AbilityPowerConfig {
  int id = 0;
  int desID = 0;
  int iconID = 0; // also the power's group
  AbilityType abilityType{};
  Rarity rarity = Rarity::Common;
  std::string valueUnit;
  std::array<float, 25> levelValues{}; // under the numbers 1 to 25

  float GetValue(Rarity deviceRarity, int stars) const;
  std::string GetValueString(Rarity deviceRarity, int stars) const;
  const std::string& GetDescription() const;
};

// The same line on one device item.
struct AbilityPower {
  int id = 0;
  int star = 0;
  Rarity rarity = Rarity::Common; // of the device
  AbilityType abilityType{};
  const AbilityPowerConfig* abilityPowerConfig = nullptr;

  float GetValue() const;
  std::string GetValueString() const;
  const std::string& GetAbilityDescription() const;
  Rarity GetPrimeRarity() const;
  std::string GetSpriteIconName() const;
  int GetAbilityGroupType() const;
};

// A running total for the device statistics.
struct AbilityPowerStatistic {
  AbilityType abilityType{};
  const AbilityPowerConfig* abilityPowerConfig = nullptr;
  float totalValue = 0;

  void init(AbilityType type, const AbilityPowerConfig* config) {
    abilityType = type, abilityPowerConfig = config, totalValue = 0;
  }
  void AddValue(float value) { totalValue += value; }
  std::string GetTotalValueString() const;
  const std::string& GetAbilityDescription() const;
};

// Icons as the sprite registry lists them.
struct AbilityIcon {
  AbilityType abilityType{};
  Picture sprite;
  RECORD(abilityType, sprite)
};
struct AbilityIconSprite {
  int id = 0;
  Picture sprite;
  RECORD(id, sprite)
};

// The effects that run while the ship charges its skill.
class AbilityPowerStartEffect : public Component {
 public:
  FIELDS(Component, m_Effects)
  void Enabled() override { StopEffects(); }
  void PlayEffects();
  void StopEffects();

 private:
  std::vector<Ref<Particles>> m_Effects;
};
