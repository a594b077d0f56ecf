/*
 * Collects what a screen shows for one skill of a machine: icon, text and, for one case, a
 * satellite. RankSkillOf gets the skill from SkillsOf, and its text from Describe with the skill's
 * value at level 1.
 */
#include "ui/hangar/MachineSkills.h"

#include "core/Format.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "game/Shortcuts.h"

namespace {

// One row for each slot from 1 to 4, one column for each PartType.
constexpr const char* kIcons[][3] = {{"img-skill_upgrade_power", "img-skill_upgrade_power", "img-skill_upgrade_armor"},
                                     {"img-skill_3_main", "img-skill_3_sub", "img-skill_3_core"},
                                     {"img-skill_satellite", "img-skill_power_SSS", "img-skill_def_SSS"},
                                     {"img-skill_power_L", "img-skill_power_L", "img-skill_def_L"}};
constexpr int kShared[] = {467, 466, 468}; // rank SS helps the other machines, too

std::string Describe(PartType type, int slot, float value) {
  if (kRankOfSlot[slot] == level_rank_SS) return Format(GameText(kShared[int(type)]), value);
  // This text takes no value, unlike the other two.
  if (kRankOfSlot[slot] == level_rank_SSS && type == PartType::MAIN) return GameText(642);
  return Format(GameText(294), GameText(type == PartType::COREPOWER ? 298 : 297), value);
}

}

std::vector<const SkillInfo*> SkillsOf(int id, PartType type) {
  const GameData& data = Catalogue();
  // Cores are looked up as parts, the other types as ships. An unknown id gives an empty list.
  if (type == PartType::COREPOWER) {
    const PartInfo* core = data.GetPartInfo(id, type);
    return core ? core->GetSkillInfos() : std::vector<const SkillInfo*>();
  }
  const CharacterInfo* ship = type == PartType::MAIN ? data.GetFighterInfo(id) : data.GetSubFighter(id);
  return ship ? ship->GetSkillInfos() : std::vector<const SkillInfo*>();
}

RankSkill RankSkillOf(int id, PartType type, int slot) {
  const std::vector<const SkillInfo*> skills = SkillsOf(id, type);
  // Skills are indexed by the slot itself but icons by slot - 1, so slot 1 reads skills[1] and the
  // first row of icons. A slot below 1 must not be passed. A missing skill gives a value of 0.
  const SkillInfo* skill = size_t(slot) < skills.size() ? skills[size_t(slot)] : nullptr;
  RankSkill found{.icon = SpriteManager::GetSkillSprite(kIcons[slot - 1][int(type)]),
                  .text = Describe(type, slot, skill ? skill->GetValueByLevel(1) : 0)};
  if (kRankOfSlot[slot] == level_rank_SSS && type == PartType::MAIN)
    found.satellite = SpriteManager::GetSatelliteSprite(id);
  if (skill) skill->SetDescription(found.text);
  return found;
}
