#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>

#include "core/BigNumber.h"
#include "data/Item.h"
#include "engine/Picture.h"

enum class EnemyType;
enum class GAME_EVENT_TYPE;

// What one rank allows.
struct MachineRankConfig {
  int id = 0;
  std::string name;
  int changedValue = 0; // bonus in percent; those of the ranks reached add up
  int targetPiece = 0;
  int maxLevel = 0;
  int maxStar = 0;
  int GetMaxLevel() const { return maxLevel; }
  int GetMaxStar() const { return maxStar; }
};

// Gold prices of one machine level, by machine.
struct MachineShopPrice {
  int level = 0;
  std::map<int, BigNumber> prices;
};

// How one machine is unlocked and upgraded.
struct UnlockCondition {
  int id = 0;
  int goldValue = 0;
  int gemValue = 0;
  int unlockPiece = 0;
  int starValue = 0;
  std::array<int, 14> starUpgrade{}; // for the level milestones
  int piecePrice = 0;
  CURRENCY_UNIT currencyType = CURRENCY_UNIT::GOLD;
  int requiredType = 0;
  int requiredEnergyStone = 0; // the ion ones of rank SSS

  int GetUpgradeConditionStar(int milestone) const;
  int GetUnlockConditionStar() const { return starValue; }
  bool IsRequireVip() const { return requiredType == 1; }
  bool IsRequirePiece() const { return requiredType == 2; }
};

// The machine levels advised for one campaign level.
struct LevelCondition {
  int level = 0;
  int mainShipLevel = 0;
  int subShipLevel = 0;
  bool IsGoodToPlay(int msLevel, int ssLevel) const { return msLevel >= mainShipLevel || ssLevel >= subShipLevel; }
};

// One EXP level of a machine.
struct ExpInfo {
  int m_Level = 0;
  int64_t m_LevelExp = 0; // what this level takes, no running total
  float m_LevelDamage = 0;
  int m_TitleID = 0;
  std::string m_LevelTitle;
  int adsHold = 0; // the least EXP that the watch-an-ad offer grants
  std::string GetTitle() const;
  Picture GetIconSprite() const;
};

// The EXP of a kill in one world.
struct ExpEnemyInfo {
  int m_world = 0;
  int m_SmallEnemy = 0;
  int m_MediumEnemy = 0;
  int m_TowerEnemy = 0;
  int m_BossEnemy = 0;
};

// The enemies that fill the type slots of level templates in one world.
struct EnemyConfigByWorld {
  int WorldID = 0;
  int EnemyType0 = 0, EnemyType1 = 0, EnemyType2 = 0, EnemyType3 = 0;
};

// What an event's enemies pay in one world.
struct EventEnemyWorldConfig {
  int world = 0;
  int medium = 0;
  int boss = 0;
};

// What the enemies of one event pay. Towers pay as medium ones do, small enemies nothing.
struct EventWorldConfig {
  GAME_EVENT_TYPE gameEventType{};
  std::map<int, EventEnemyWorldConfig> worldConfig; // by world
  int GetReward(int world, EnemyType enemyType) const;
};

// From which VIP rank on a player counts to a tier.
struct UserTier {
  int id = 0;
  int loyalty = -1;
  int vipRank = -1;
  int level = -1;
  bool IsGoodToGet(int, int playerVipRank, int) const { return playerVipRank >= vipRank; }
};
