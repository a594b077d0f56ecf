/*
 * Looks up the display texts of parts and pets by id, works out how an enemy's or ship's part
 * changes with its level, and reads a pet record from a JSON text.
 */
#include "data/PartInfo.h"

#include "combat/entities/IngameObject.h"
#include "data/GameData.h"
#include "data/Row.h"
#include "engine/Log.h"

const std::string& PartInfo::GetName() const { return GameData::GetGameTextByID(nameID); }
const std::string& PartInfo::GetDescription() const { return GameData::GetGameTextByID(descriptionID); }

// The interval shrinks by a fixed amount per level: 0.5 with an increase of 0.02 gives 0.3 at
// level 10. The floor keeps it above zero for ships; enemies use the caller's.
float PartInfo::GetAttackSpeedByLevel(int level, IngameType type, float minimum) const {
  if (Log::IsVerbose)
    Log::Debug("AttackSpeed " + std::to_string(attackSpeed) + " increaseATS " + std::to_string(increaseAttackSpeed) +
               " level " + std::to_string(level));
  return std::max(attackSpeed - increaseAttackSpeed * float(level), type == IngameType::ENEMY ? minimum : 0.01f);
}

// Level 1 has the plain amount; fractions are cut, so 3 plus 0.5 a level gives 4 at level 4.
int PartInfo::GetBulletAmountByLevel(int level, IngameType type) const {
  if (type != IngameType::ENEMY) return 0;
  return bulletAmount + int(bulletIncreaseAmount * float(level - 1));
}

// A text that fails to parse or lacks ID yields a default record with id 0, after a warning.
PetInfo PetInfo::FromJson(const std::string& text) {
  try {
    Data data;
    std::string error;
    if (!Data::Parse(text, data, &error)) throw std::runtime_error(error);
    const Row row(data, 0);
    return {.id = row.Int("ID"),
            .name = row.Int("Name", 0),
            .weaponID = row.Int("WeaponID", 0),
            .power = row.Decimal("Power"),
            .ability1 = row.Decimal("Ability_1"),
            .ability2 = row.Decimal("Ability_2"),
            .price = float(row.Int("Price", 0))};
  } catch (const std::exception& failure) {
    Log::Warn(std::string("Erro  ") + failure.what());
    return {};
  }
}

const std::string& PetInfo::GetName() const { return GameData::GetGameTextByID(name); }
