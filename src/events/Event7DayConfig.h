#pragma once

#include <vector>

#include "data/ItemPackage.h"
#include "engine/Fields.h"

enum class EEvent7DayRewardType { Gold, Gem, DeviceBox };

struct Event7DayRewardItem {
  EEvent7DayRewardType rewardType{};
  int amount = 0;
  RECORD(rewardType, amount)
  ItemPackage GetPackage() const;
};

struct Event7DayDailyReward {
  std::vector<Event7DayRewardItem> listRewards;
  RECORD(listRewards)
};

// A device item of its kind, drawn at the claim.
struct Event7DayFinalReward {
  Rarity rarity{};
  int star = 0;
  RECORD(rarity, star)
  ItemPackage GetPackage() const;
};

// What the seven days of recharging pay: assets/data/Event7Day.json.
struct Event7DayConfig {
  static constexpr int kDays = 7, kRounds = 4;

  std::vector<Event7DayDailyReward> listDailyRewards; // one for each day
  std::vector<Event7DayFinalReward> listFinalRewards; // one for each streak
  RECORD(listDailyRewards, listFinalRewards)

  static Event7DayConfig Read(); // empty, with a line in the log, when the file isn't whole
};
