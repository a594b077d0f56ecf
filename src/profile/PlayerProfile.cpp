/*
 * Turns the player's whole record into text and back, moves its timers on each frame, numbers its
 * copies and starts the new day. Writing and reading both walk the fields through VisitWhole, so
 * the seasons' fields share one table with the rest and both directions use the same keys. Update
 * counts down to the reset but does not carry it out: CheckDailyResetFeature does, once the saved
 * date is old enough. ResetDay then stores the new date before the quest manager touches the daily
 * quests.
 */
#include "profile/PlayerProfile.h"

#include "core/EventManager.h"
#include "data/DeviceItem.h"
#include "data/SkillInfo.h"
#include "engine/App.h"
#include "engine/Crypto.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "events/GameEventManager.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/DateTimeManager.h"
#include "profile/AdsPackage.h"
#include "profile/AdsQuest.h"
#include "profile/ArenaMatch.h"
#include "profile/PlayerFriend.h"
#include "profile/PlayerSeasons.h"
#include "profile/ProfileManager.h"
#include "profile/Quest.h"
#include "profile/SavedTexts.h"
#include "quests/DailyQuestManager.h"

namespace {

// A key that is missing or null keeps its default; one of another kind spoils the record.
struct RecordReader {
  const Data& data;
  // Empty while every key has fitted. Reading goes on after a failure, so this ends as the last
  // wrong key, and FromJsonString looks at it once at the end.
  std::string wrongKey;
  template <class T>
  void operator()(std::string_view name, T& field) {
    if (const Data& found = data[name]; !found.IsNone() && !FromData(found, field)) wrongKey = name;
  }
};

template <class Visitor>
void VisitWhole(PlayerProfile& profile, Visitor& visitor) {
  profile.VisitFields(visitor);
  profile.Seasons().VisitFields(visitor);
}

}

PlayerProfile::PlayerProfile() : m_Seasons(std::make_unique<PlayerSeasons>()) {
  m_ArenaMatch = std::make_shared<ArenaMatch>();
  MakeTimers();
}
// Stands here because unique_ptr needs the whole PlayerSeasons to delete it, and the header only
// declares that type.
PlayerProfile::~PlayerProfile() = default;

std::string PlayerProfile::ToJsonString() const {
  FieldWriter writer;
  VisitWhole(const_cast<PlayerProfile&>(*this), writer); // writing changes nothing
  return writer.data.Write();
}

std::shared_ptr<PlayerProfile> PlayerProfile::FromJsonString(const std::string& text) {
  Data data;
  std::string error;
  if (!Data::Parse(text, data, &error) || !data.IsTable()) {
    Log::Error("The saved record is no record: " + error);
    return nullptr;
  }
  auto profile = std::make_shared<PlayerProfile>();
  RecordReader reader{data};
  VisitWhole(*profile, reader);
  if (!reader.wrongKey.empty()) {
    Log::Error("The saved record has a wrong value at " + reader.wrongKey);
    return nullptr;
  }
  // Set after reading, so a different value in the text is overwritten.
  profile->PLAYER_INFO_PATH = "PI";
  profile->RepairTimers();
  return profile;
}

void PlayerProfile::Update() {
  if (cooldownUserProperty > 0) cooldownUserProperty -= Time::RealDelta;
  if (m_ATTDelay > 0) m_ATTDelay -= Time::RealDelta;
  // It runs below 0 after midnight, and catches up with the clock when the computer has slept.
  m_RemainingSecondToReset = std::min(m_RemainingSecondToReset - Time::RealDelta, GetRemainingSecondsToReset());
  UpdateOnlineTime();
  UpdateSaveCooldownTime();
  UpdateTimers();
  if (IsActivedPremiumSub1() && !IsGoodToGetDailyPremiumSub1()) {
    LoadSubscription(); // the clock may have been put right
    ActivePremiumSub1(IsGoodToGetDailyPremiumSub1());
  }
  if (IsGoodToResetAlienShop()) EventManager::TriggerEvent("ResetAlienShop");
  UpdateMachineSaleTime();
  UpdateAdsQuest();
  for (const auto& package : {ga, fa, sa})
    if (package) package->Update();
}

std::string PlayerProfile::GetUniqueID() const { return m_FacebookID == "-1" ? Hub().GetDeviceID() : m_FacebookID; }

// Hashes the owned and reached parts without the passing keys. The friends are removed from their
// part and added as a sorted list instead, so the same friends in another order give the same
// number.
int64_t PlayerProfile::GetCopyNumber() const {
  std::vector<std::string> friends = GetFriendIDs(); // their order follows the talk
  std::ranges::sort(friends);
  std::string all = ToData(friends).Write() + ToData(Seasons().wev).Write();
  for (Data part : {ToData<SavedWallet>(*this), ToData<SavedMachines>(*this), ToData<SavedDevices>(*this),
                    ToData<SavedProgress>(*this), ToData<SavedDuels>(*this), ToData<SavedVip>(*this)}) {
    // These change by themselves, or cost nothing to change again.
    for (const char* passing :
         {"m_Gold", "msc", "m_DailyBoughtBox", "m_DailyBoughtSpin", "m_UsingThisReplaceTime", "m_SelectedLevel",
          "levelAliens", "m_SelectedLevelAlien", "m_SelectedControlMode", "m_IndexLevelAlienPass", "m_PlayerFriends",
          "m_LoyaltyPoint", "m_IsActivePremiumSub1", "m_sPremiumSub1ExpiryDateTime", "m_CurrentUsingParts"})
      part.Remove(passing);
    all += part.Write();
  }
  int64_t number = 0;
  // Packs six bytes into 48 bits, so the number is never negative. Bytes 1 and 2 would give 1 *
  // 256 + 2 = 258 so far. The cast keeps a byte above 127 from filling the upper bits with ones.
  for (const char byte : Md5(all).substr(0, 6)) number = number << 8 | uint8_t(byte);
  return number;
}

// Moves a known copy to the end instead of listing it twice: 5, 7, 9 with 5 becomes 7, 9, 5.
// Beyond 20 the oldest is dropped. 0 is refused because GetLatestCopy uses it for "none".
void SavedCopies::GrowFrom(int64_t copy) {
  constexpr size_t kMost = 20;
  if (copy == 0) return;
  std::erase(grewFrom, copy);
  grewFrom.push_back(copy);
  if (grewFrom.size() > kMost) grewFrom.erase(grewFrom.begin());
}

// The new day. It begins when the record is loaded or the menu is open, never in the middle of a level.

void PlayerProfile::CheckDailyResetFeature() {
  m_LastPlayedDay = SavedDate(m_sLastPlayedDay);
  if (DateTimeManager::Now() >= Midnight(m_LastPlayedDay)) ResetAllFeature();
}

void PlayerProfile::ResetAllFeature() {
  Log::Info("Reset Feature");
  ResetDay();
  ProfileManager::Instance()->DailyQuestManager()->JudgeDailyQuest();
}

// Takes a fresh quest list where ResetAllFeature lets the manager judge the present one.
void PlayerProfile::ForceResetAllFeature() {
  ResetDay();
  ProfileManager::Instance()->DailyQuestManager()->CreateNewQuestList();
}

void PlayerProfile::ResetDay() {
  UpdateRemainingSecondToReset();
  m_LastPlayedDay = DateTimeManager::Now();
  // The text is what CheckDailyResetFeature reads back, so without it the same day would be reset
  // again.
  m_sLastPlayedDay = m_LastPlayedDay.Text();
  m_DailyBoughtBox = m_DailyBoughtSpin = m_TotalMQCollectedTicket = 0;
  RefreshLimitedAdsQuest();
  ProfileManager::Instance()->ResetFreeBossDuelTime();
  GameEventManager::Instance()->UpdateEventRemoteConfig(); // another season may begin
}

bool PlayerProfile::IsGoodToShowAskingATT() const {
  return App::Platform() == "iOS" && m_IndexLevelPass >= 3 && m_ATTDelay <= 0 && Settings::GetInt("ask_att") == 0;
}
void PlayerProfile::SetAskingATT(int result) { Settings::SetInt("ask_att", result); }

void PlayerProfile::CheckAlienMode() {
  PlayerSeasons& seasons = Seasons();
  seasons.m_AlienWeekDataCurrent = PlayerSeasons::GetWeekMark();
  // Without an earlier week mark, or with the same one, the alien levels stay as they are.
  if (seasons.m_AlienWeekDataOld.value_or("").empty() || seasons.m_AlienWeekDataOld == seasons.m_AlienWeekDataCurrent)
    return;
  // -1 means that not even level 0 is passed. The new mark is stored as well, so the levels are
  // cleared once for each change of week.
  m_IndexLevelAlienPass = -1;
  seasons.m_AlienWeekDataOld = seasons.m_AlienWeekDataCurrent;
  levelAliens.clear();
  InitAlienLevel();
}
