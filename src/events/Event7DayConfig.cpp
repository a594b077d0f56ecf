/*
 * Turns the rewards of the seven-day event into item packages, and reads them from their data,
 * which counts only when both lists have their full length.
 */
#include "events/Event7DayConfig.h"

#include "data/ReadConfig.h"

ItemPackage Event7DayRewardItem::GetPackage() const {
  using enum EEvent7DayRewardType;
  // What is neither Gold nor Gem becomes a device box.
  return {rewardType == Gold ? Item::GOLD : rewardType == Gem ? Item::GEM : Item::DEVICE_BOX, amount};
}

ItemPackage Event7DayFinalReward::GetPackage() const {
  ItemPackage device(Item::DEVICE_ITEM, 1);
  device.id2 = int(rarity);
  device.id3 = star;
  return device;
}

Event7DayConfig Event7DayConfig::Read() {
  auto config = ReadConfig<Event7DayConfig>("Event7Day", "listDailyRewards");
  if (config.listDailyRewards.size() == kDays && config.listFinalRewards.size() == kRounds) return config;
  Log::Error("Event7Day.json needs 7 daily and 4 final rewards; the event stays off");
  return {};
}
