#include "events/Event7DayConfig.h"

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Mistakes.h"

ItemPackage Event7DayRewardItem::GetPackage() const {
  using enum EEvent7DayRewardType;
  return {rewardType == Gold ? Item::GOLD : rewardType == Gem ? Item::GEM : Item::DEVICE_BOX, amount};
}

ItemPackage Event7DayFinalReward::GetPackage() const {
  ItemPackage device(Item::DEVICE_ITEM, 1);
  device.id2 = int(rarity);
  device.id3 = star;
  return device;
}

Event7DayConfig Event7DayConfig::Read() {
  Data file;
  std::string error;
  Event7DayConfig config;
  if (!ReadContent(Files::Assets() + "/data/Event7Day.json", file, error)) {
    Log::Error(error);
    return {};
  }
  FromData(file, config);
  if (config.listDailyRewards.size() == kDays && config.listFinalRewards.size() == kRounds) return config;
  Log::Error("Event7Day.json needs 7 daily and 4 final rewards; the event stays off");
  return {};
}
