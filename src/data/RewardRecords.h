#pragma once

#include <array>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "core/BigNumber.h"
#include "core/ChanceTable.h"
#include "data/ItemPackage.h"

enum class BossNoelEventType;
enum class GameMode;
enum class MissionTargetID;

// What the three missions of a campaign level pay, by difficulty.
struct MissionReward {
  int id = 0;
  std::array<int, 3> passedLevelReward{}, clearEnemyReward{}, undamagedReward{};
  int GetReward(MissionTargetID mission, GameMode mode) const;
};

// What an arena run pays by its wins.
struct ArenaWinRewardConfig {
  int win = 0;
  int point = 0; // gems
  int box = 0;   // rewards: the gems and the drawn drops
};

struct AlienRewardPoint {
  int level = 1;
  int normal = 10, hard = 20, crazy = 30;
  int GetRewardPoint(int mode) const { return mode == 1 ? normal : mode == 2 ? hard : mode == 3 ? crazy : 10; }
};

// A milestone of the Halloween event.
struct HalloweenRewardPack {
  static constexpr const char* kGathered = "halloween_reward_currentValue"; // the setting that counts the pumpkins
  std::string packID;
  int require = 0;
  ItemPackageList rewards;
  const std::string& GetID() const { return packID; }
  void AddReward(std::shared_ptr<ItemPackage> package) { rewards.push_back(std::move(package)); }
  const ItemPackageList& GetRewards() const { return rewards; }
};

// What the investment offer pays for reaching a level.
struct LevelReachPackReward {
  int id = 0;
  int level = 0;
  ItemPackageList rewards;
  void Init(int newID, int newLevel) { id = newID, level = newLevel; }
  void AddReward(std::shared_ptr<ItemPackage> package) { rewards.push_back(std::move(package)); }
  const ItemPackageList& GetRewards() const { return rewards; }
};

struct PassLevelReward {
  int level = 0;
  BigNumber firstTimeGold, droppingGold, adsGold;
};

struct EventBossDroppedReward {
  std::shared_ptr<ItemPackage> itemPackage;
  int chance = 0;
  void init(Item item, int amount1, int amount2, int newChance);
};

// What a boss of an event or of a co-op stage pays for certain, and what it may drop.
struct EventBossReward {
  int bossID = 0; // or the stage
  ItemPackageList rewards;
  std::vector<EventBossDroppedReward> droppedRewards;

  EventBossReward(int id = 0) : bossID(id) {}
  void AddReward(std::shared_ptr<ItemPackage> package) { rewards.push_back(std::move(package)); }
  void AddDroppedReward(Item item, int amount1, int amount2, int chance);
  void UpdateChanceTable();
  std::shared_ptr<ItemPackage> GetRandomReward() const; // the catalogue's own
  const ItemPackageList& GetRewards() const { return rewards; }

 private:
  ChanceTable<int> droppedChanceTable; // places in droppedRewards
};
using CoopBossReward = EventBossReward;
using CoopBossDroppedReward = EventBossDroppedReward;

// The rewards of one Christmas boss.
struct NoelBossReward {
  BossNoelEventType bossID{};
  ChanceTable<Item> chanceTable;
  std::map<Item, std::vector<int>> amountRangeDics; // one amount, or the lowest and the highest

  void Init(BossNoelEventType id, const ChanceTable<Item>& table) { bossID = id, chanceTable = table; }
  void AddAmountRange(Item item, const std::string& text); // throws when a part of the text is no number
  const ChanceTable<Item>& GetChanceTable() const { return chanceTable; }
  int GetRandomGold() const { return GetRandomAmount(Item::GOLD); }
  ItemPackageList GetRandomRewards() const;

 private:
  int GetRandomAmount(Item item) const;
};
