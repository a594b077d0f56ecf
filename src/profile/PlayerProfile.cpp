#include "profile/PlayerProfile.h"

#include "core/EventManager.h"
#include "data/DeviceItem.h"
#include "data/SkillInfo.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "profile/AdsPackage.h"
#include "profile/AdsQuest.h"
#include "profile/ArenaMatch.h"
#include "profile/PlayerFriend.h"
#include "profile/Quest.h"

const std::array<int, 15> PlayerProfile::pvpLevelList{0,     50,    100,   200,    500,    1000,   2000,   5000,
                                                      10000, 20000, 50000, 100000, 200000, 500000, 1000000};

namespace {

// A key that is missing or null keeps its default; one of another kind spoils the record.
struct RecordReader {
  const Data& data;
  std::string wrongKey;
  template <class T>
  void operator()(std::string_view name, T& field) {
    if (const Data& found = data[name]; !found.IsNone() && !FromData(found, field)) wrongKey = name;
  }
};

}

PlayerProfile::PlayerProfile() : m_ArenaMatch(std::make_shared<ArenaMatch>()) { MakeTimers(); }
PlayerProfile::~PlayerProfile() = default;

std::string PlayerProfile::ToJsonString() const { return ToData(*this).Write(); }

std::shared_ptr<PlayerProfile> PlayerProfile::FromJsonString(const std::string& text) {
  Data data;
  std::string error;
  if (!Data::Parse(text, data, &error) || !data.IsTable()) {
    Log::Error("The saved record is no record: " + error);
    return nullptr;
  }
  auto profile = std::make_shared<PlayerProfile>();
  RecordReader reader{data};
  profile->VisitFields(reader);
  if (!reader.wrongKey.empty()) {
    Log::Error("The saved record has a wrong value at " + reader.wrongKey);
    return nullptr;
  }
  profile->PLAYER_INFO_PATH = "PI";
  profile->RepairTimers();
  return profile;
}

void PlayerProfile::Update() {
  if (cooldownUserProperty > 0) cooldownUserProperty -= Time::RealDelta;
  if (m_ATTDelay > 0) m_ATTDelay -= Time::RealDelta;
  m_RemainingSecondToReset -= Time::RealDelta;
  UpdateOnlineTime();
  UpdateSaveCooldownTime();
  UpdateTimers();
  ActivePremiumSub1(IsGoodToGetDailyPremiumSub1()); // switches off what has expired
  if (IsGoodToResetAlienShop()) EventManager::TriggerEvent("ResetAlienShop");
  UpdateMachineSaleTime();
  UpdateAdsQuest();
  for (const auto& package : {ga, fa, sa})
    if (package) package->Update();
}
