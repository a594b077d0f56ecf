#include "events/Event7DayManager.h"

#include "core/EventManager.h"
#include "core/Utilss.h"
#include "data/GameData.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/DateTimeManager.h"
#include "online/FirebaseManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/ScreenHelpers.h"

namespace {

struct DayReward {
  int gold, gems, deviceBoxes;
};
constexpr DayReward kDaily[] = {{100000, 100, 0}, {150000, 150, 0}, {200000, 200, 1}, {250000, 250, 0},
                                {300000, 300, 1}, {400000, 400, 0}, {500000, 500, 2}};
struct FinalReward {
  Rarity rarity;
  int star;
};
constexpr FinalReward kFinals[] = {{Rarity::Rare, 0}, {Rarity::Epic, 0}, {Rarity::Epic, 1}, {Rarity::Legendary, 0}};

constexpr const char* kNotices[] = {"Event7Day_BreakStreak3Day", "Event7Day_BreakStreak5Day",
                                    "Event7Day_BreakStreak7Day"};

}

Event7DayManager* Event7DayManager::Instance() {
  static Event7DayManager instance;
  return &instance;
}

void Event7DayManager::UpdateRemoteConfig() {
  m_IsOnEvent = FirebaseManager::Instance()->GetConfigValue("event_7day").Int() == 1;
  const ProfileManager* service = ProfileManager::Instance();
  if (!m_IsOnEvent || !service || !service->GetMyProfile()) return;
  if (!DateTime::Parse(Profile().Event7Day_GetDateBegin(), m_StartDate)) {
    m_StartDate = DateTimeManager::Now();
    Save(m_StartDate.Text(), std::vector<int>(kDays), std::vector<bool>(kDays), std::vector<bool>(kRounds));
  }
  Update();
}

void Event7DayManager::Update() {
  const DateTime now = DateTimeManager::Now();
  if (!m_IsOnEvent || (now >= m_StartDate && now < m_StartDate.AddDays(kDays))) return;
  GiveUnclaimed();
  m_IsOnEvent = false;
  Save("", std::vector<int>(kDays), std::vector<bool>(kDays), std::vector<bool>(kRounds));
  for (const char* notice : kNotices) Settings::SetInt(notice, 0);
  EventManager::TriggerEvent("Event7DayUI_ReloadAllUI");
}

// They were paid for.
void Event7DayManager::GiveUnclaimed() {
  std::vector<ItemPackage> rewards;
  const auto add = [&rewards](const std::vector<ItemPackage>& more) {
    for (const ItemPackage& reward : more) {
      const auto same = std::ranges::find(rewards, reward.item, &ItemPackage::item);
      same == rewards.end() || reward.item == Item::DEVICE_ITEM ? rewards.push_back(reward)
                                                                : void(same->amount += reward.amount);
    }
  };
  for (int day = 1; day <= kDays; ++day) add(ClaimDaily(day));
  for (int round = 0; round < kRounds; ++round) add(ClaimFinal(round));
  if (!rewards.empty() && Scene::Name() == "MainMenu") ShowReceived(rewards);
}

void Event7DayManager::Save(const std::string& start, const std::vector<int>& recharges, const std::vector<bool>& days,
                            const std::vector<bool>& finals) {
  Profile().SaveEvent7Day(start, recharges, days, finals, Profile().event7day_check);
  Profile().SaveDataToLocal(false);
}

void Event7DayManager::Purchase(int vipPoints) {
  Update();
  if (!m_IsOnEvent) return Log::Info("Event7Day Is End!");
  Profile().Event7Day_GetRechargeDays().at(size_t(GetIndayEvent() - 1)) += vipPoints;
  EventManager::TriggerEvent("Event7DayUI_ReloadAllUI");
}

int Event7DayManager::GetIndayEvent() const {
  return std::clamp(int((DateTimeManager::Now() - m_StartDate) / 86400) + 1, 1, kDays);
}

int Event7DayManager::GetRecharge(int day) const { return At(Profile().Event7Day_GetRechargeDays(), size_t(day - 1)); }

int Event7DayManager::GetConsecutiveDays() const {
  int best = 0, run = 0;
  for (int day = 1; m_IsOnEvent && day <= GetIndayEvent(); ++day) {
    run = GetRecharge(day) >= minVipPoint ? run + 1 : 0;
    best = std::max(best, run);
  }
  return best;
}

std::string Event7DayManager::GetTimeEnd() const {
  if (!m_IsOnEvent) return GameText(921);
  return GameText(538) + " " + Utilss::GetTextCoolDown(m_StartDate.AddDays(kDays) - DateTimeManager::Now());
}

bool Event7DayManager::IsClaimedDaily(int day) const { return Profile().Event7Day_GetClaimDays().at(size_t(day - 1)); }
bool Event7DayManager::IsEnableDailyClaim(int day) const {
  return m_IsOnEvent && day <= GetIndayEvent() && GetRecharge(day) >= minVipPoint && !IsClaimedDaily(day);
}
bool Event7DayManager::IsClaimedFinal(int round) const {
  return Profile().Event7Day_GetClaimFinals().at(size_t(round));
}
bool Event7DayManager::IsEnableFinalClaim(int round) const {
  return GetConsecutiveDays() >= kStreaks[round] && !IsClaimedFinal(round);
}

int Event7DayManager::CountMissedDays() const {
  int missed = 0;
  for (int day = 1; m_IsOnEvent && day < GetIndayEvent(); ++day) missed += GetRecharge(day) < minVipPoint;
  return missed;
}

bool Event7DayManager::IsMissedFinal(int round) const { return CountMissedDays() > kDays - kStreaks[round]; }

bool Event7DayManager::IsLogMess() {
  const int missed = CountMissedDays();
  for (int i = 0; i < 3; ++i) {
    if (missed < kDays - kStreaks[i + 1] + 1 || Settings::GetInt(kNotices[i]) != 0) continue;
    Settings::SetInt(kNotices[i], 1);
    return true;
  }
  return false;
}

std::vector<ItemPackage> Event7DayManager::GetDailyRewards(int day) {
  const DayReward& row = kDaily[day - 1];
  std::vector<ItemPackage> rewards = {{Item::GOLD, row.gold}, {Item::GEM, row.gems}};
  if (row.deviceBoxes) rewards.emplace_back(Item::DEVICE_BOX, row.deviceBoxes);
  return rewards;
}

ItemPackage Event7DayManager::GetFinalReward(int round) {
  ItemPackage device(Item::DEVICE_ITEM, 1);
  device.id2 = int(kFinals[round].rarity);
  device.id3 = kFinals[round].star;
  return device;
}

std::vector<ItemPackage> Event7DayManager::ClaimDaily(int day) {
  if (!IsEnableDailyClaim(day)) return {};
  Log::Info("ClaimRewardDaily: " + std::to_string(day));
  PlayerProfile& profile = Profile();
  std::vector<bool> days = profile.Event7Day_GetClaimDays();
  days[size_t(day - 1)] = true;
  Save(profile.event7day_sDateBegin, profile.event7day_rechargeDays, days, profile.Event7Day_GetClaimFinals());
  const std::vector<ItemPackage> rewards = GetDailyRewards(day);
  for (const ItemPackage& reward : rewards)
    ProfileManager::Instance()->ProcessItemPack(reward, PACK_SOURCE::EVENT, true);
  return rewards;
}

std::vector<ItemPackage> Event7DayManager::ClaimFinal(int round) {
  if (!IsEnableFinalClaim(round)) return {};
  Log::Info("ClaimRewardFinal Round: " + std::to_string(round));
  PlayerProfile& profile = Profile();
  std::vector<bool> finals = profile.Event7Day_GetClaimFinals();
  finals[size_t(round)] = true;
  Save(profile.event7day_sDateBegin, profile.event7day_rechargeDays, profile.Event7Day_GetClaimDays(), finals);
  ItemPackage device = GetFinalReward(round);
  if (const DeviceItemData* drawn = GameManager::GameData().GetRandomDeviceItem(kFinals[round].rarity, device.id3))
    device.id4 = drawn->id;
  ProfileManager::Instance()->ProcessItemPack(device, PACK_SOURCE::EVENT, true);
  return {device};
}
