/*
 * Answers lookups in upgrade and event settings, with 0 where nothing is configured, and supplies
 * the title and icon of an expert level.
 */
#include "data/MachineRecords.h"

#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Crypto.h"

int UnlockCondition::GetUpgradeConditionStar(int milestone) const {
  // Milestones count from 1, so 2 reads starUpgrade[1]. Testing the lower bound first keeps a
  // negative from wrapping in the cast.
  return milestone >= 1 && size_t(milestone) <= starUpgrade.size() ? starUpgrade[milestone - 1] : 0;
}

std::string ExpInfo::GetTitle() const { return UpperCase(GameData::GetGameTextByID(m_TitleID)) + " " + m_LevelTitle; }
Picture ExpInfo::GetIconSprite() const { return SpriteManager::GetExpertSpriteByLevel(m_Level); }

int EventWorldConfig::GetReward(int world, EnemyType enemyType) const {
  const auto config = worldConfig.find(world);
  if (config == worldConfig.end()) return 0;
  switch (enemyType) {
    case EnemyType::TOWER:
    case EnemyType::MEDIUM: return config->second.medium;
    case EnemyType::BOSS: return config->second.boss;
    default: return 0;
  }
}
