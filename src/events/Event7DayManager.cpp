/*
 * Runs a week of purchases from the remote edition number and the player's seasonal record.
 * UpdateRemoteConfig reads the edition and hands over to StartEventByServer, which resumes the
 * recorded week or opens a new one. Purchase then adds points to today's counter, and the daily
 * and final claims are worked out from those counters. Progress is kept in the record, while this
 * object holds the configuration, the edition, the start date and the running flag. A week is
 * closed through EndEvent, which pays out what was earned before the record is wiped.
 */
#include "events/Event7DayManager.h"

#include "core/EventManager.h"
#include "core/Format.h"
#include "core/Utilss.h"
#include "data/GameData.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "game/Shortcuts.h"
#include "online/DateTimeManager.h"
#include "online/FirebaseManager.h"
#include "profile/PlayerProfile.h"
#include "profile/PlayerSeasons.h"
#include "profile/ProfileManager.h"
#include "ui/base/ScreenHelpers.h"

namespace {

// One for each final reward that can be lost, from the third day's on.
constexpr const char* kNotices[] = {"Event7Day_BreakStreak3Day", "Event7Day_BreakStreak5Day",
                                    "Event7Day_BreakStreak7Day"};

}

Event7DayManager* Event7DayManager::Instance() {
  static Event7DayManager instance;
  return &instance;
}

// Drops the flag first, so that without a profile, or with an edition of 0 or less, the event
// stays off and the recorded week is left as it is.
void Event7DayManager::UpdateRemoteConfig() {
  config = Event7DayConfig::Read();
  m_IsOnEvent = false;
  const ProfileManager* service = ProfileManager::Instance();
  if (!service || !service->GetMyProfile()) return;
  m_Edition = FirebaseManager::Instance()->GetConfigValue("event_7day").Int();
  if (m_Edition > 0) StartEventByServer();
}

// The recorded edition and date decide together. With edition 4 configured, a record of 4 with a
// date goes on, and a record of 4 without one is a finished week and stays off. A record of 3 with
// a date is paid out and a new week begins now. A record of 0 with a date is taken over as edition
// 4 and keeps its start.
void Event7DayManager::StartEventByServer() {
  PlayerSeasons& seasons = MySeasons();
  const int last = seasons.event7day_check; // 0 in older records
  bool hasBegun = DateTime::Parse(seasons.Event7Day_GetDateBegin(), startDate);
  if (config.listDailyRewards.empty() || (last == m_Edition && !hasBegun)) return;
  // Must be set before EndEvent, because the claims made there give nothing while the event is
  // off.
  m_IsOnEvent = true;
  if (hasBegun && last != 0 && last != m_Edition) {
    EndEvent();
    // EndEvent has just switched it off, and the new week needs it on.
    m_IsOnEvent = true;
    hasBegun = false;
  }
  // Comes before ResetEvent, whose save takes the edition from the record.
  seasons.event7day_check = m_Edition;
  if (!hasBegun) {
    startDate = DateTimeManager::Now();
    ResetEvent(startDate.Text());
  }
  // A resumed week may have run out while the game was closed; this ends and pays it at once.
  Update();
}

bool Event7DayManager::IsEndEvent7Day() const {
  const DateTime now = DateTimeManager::Now();
  return IsClockBehind() || now >= startDate.AddDays(kDays);
}

// The network may put it right by some minutes.
bool Event7DayManager::IsClockBehind() const { return DateTimeManager::Now() < startDate.AddDays(-1); }

void Event7DayManager::Update() {
  if (!m_IsOnEvent || !IsEndEvent7Day()) return;
  const bool wasTooShort = IsClockBehind();
  EndEvent();
  // The date is now empty, and with the edition still noted StartEventByServer would take the week
  // for a finished one. Zero gets past that check.
  if (wasTooShort) MySeasons().event7day_check = 0; // so that it may begin again
}

// The order matters: claiming needs both the running flag and the counters, so the flag falls and
// the record is emptied only afterwards.
void Event7DayManager::EndEvent() {
  GiveUnclaimed();
  m_IsOnEvent = false;
  ResetEvent("");
  EventManager::TriggerEvent(Key_ReloadAllUI);
}

// They were paid for.
void Event7DayManager::GiveUnclaimed() {
  std::vector<ItemPackage> rewards;
  const auto add = [&rewards](const std::vector<ItemPackage>& more) {
    for (const ItemPackage& reward : more) {
      // The claims have already given the items; this list is just for showing. Equal kinds are
      // added up, so 1000 gold from two days appears as 2000, but devices stay apart because each
      // carries its own id4.
      const auto same = std::ranges::find(rewards, reward.item, &ItemPackage::item);
      same == rewards.end() || reward.item == Item::DEVICE_ITEM ? rewards.push_back(reward)
                                                                : void(same->amount += reward.amount);
    }
  };
  // Tries every day and round without asking first, since a claim that isn't due returns an empty
  // list.
  for (int day = 1; day <= kDays; ++day) add(OnClaimDaily(day));
  for (int round = 0; round < kRounds; ++round) add(OnClaimFinal(round));
  if (!rewards.empty() && Scene::Name() == "MainMenu") ShowReceived(rewards);
}

// Fresh vectors mean zero points and nothing claimed. An empty start stands for no week, and the
// notices are cleared so that IsLogMess can report again in the next one.
void Event7DayManager::ResetEvent(const std::string& start) {
  SaveDataToServer(start, std::vector<int>(kDays), std::vector<bool>(kDays), std::vector<bool>(kRounds));
  for (const char* notice : kNotices) Settings::SetInt(notice, 0);
}

// Writes start, counters and both claim lists together, so a caller that changes one must pass the
// others as the record has them.
void Event7DayManager::SaveDataToServer(const std::string& start, const std::vector<int>& recharges,
                                        const std::vector<bool>& days, const std::vector<bool>& finals) {
  MySeasons().SaveEvent7Day(start, recharges, days, finals, MySeasons().event7day_check);
  Profile().SaveDataToLocal(false);
}

void Event7DayManager::Purchase(int vipPoints) {
  // Closes a week that has run out first, so that this purchase isn't counted towards it.
  Update();
  if (!m_IsOnEvent) return Log::Info("Event7Day Is End!");
  MySeasons().Event7Day_GetRechargeDays().at(size_t(GetIndayEvent() - 1)) += vipPoints;
  EventManager::TriggerEvent(Key_ReloadAllUI);
}

int Event7DayManager::GetIndayEvent() const {
  // Days are 24 hours long from the start, not calendar days: 90000 seconds after it, 90000 /
  // 86400 gives 1, so it is day 2. The clamp keeps a clock slightly before the start on day 1 and
  // a late one on day 7, which keeps the index in Purchase within seven counters.
  return std::clamp(int((DateTimeManager::Now() - startDate) / 86400) + 1, 1, kDays);
}

int Event7DayManager::GetRecharge(int day) const {
  return At(MySeasons().Event7Day_GetRechargeDays(), size_t(day - 1));
}

std::string Event7DayManager::GetProcesVipPointToDay() const {
  return Format("{0} / {1}", m_IsOnEvent ? GetRecharge(GetIndayEvent()) : 0, minVipPoint);
}

// Finds the longest run so far, not the current one. Points of 500, 600, 0 and 700 on day 4 give
// 2. Today counts as soon as it qualifies, and when the event is off the result is 0.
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
  return GameText(538) + " " + Utilss::GetTextCoolDown(startDate.AddDays(kDays) - DateTimeManager::Now());
}

bool Event7DayManager::IsClaimedDaily(int day) const {
  return MySeasons().Event7Day_GetClaimDays().at(size_t(day - 1));
}
bool Event7DayManager::IsEnableDailyClaim(int day) const {
  return m_IsOnEvent && day <= GetIndayEvent() && GetRecharge(day) >= minVipPoint && !IsClaimedDaily(day);
}
bool Event7DayManager::IsClaimedFinal(int round) const {
  return MySeasons().Event7Day_GetClaimFinals().at(size_t(round));
}
bool Event7DayManager::IsEnableFinalClaim(int round) const {
  // Needs no look at the running flag: with the event off the streak is 0, and the shortest one
  // asked for is 1.
  return GetConsecutiveDays() >= kStreaks[round] && !IsClaimedFinal(round);
}

int Event7DayManager::GetMissDayEvent() const {
  int missed = 0;
  // Today is left out because it can still be filled.
  for (int day = 1; m_IsOnEvent && day < GetIndayEvent(); ++day) missed += GetRecharge(day) < minVipPoint;
  return missed;
}

bool Event7DayManager::GetMissFinalRound(int round) const { return GetMissDayEvent() > kDays - kStreaks[round]; }

bool Event7DayManager::IsLogMess() {
  const int missed = GetMissDayEvent();
  for (int i = 0; i < 3; ++i) {
    // Starts at the second streak, so the limits are 5, 3 and 1 missed days. With three missed,
    // one call reports the second notice, the next call the third, and then it returns false until
    // ResetEvent clears them.
    if (missed < kDays - kStreaks[i + 1] + 1 || Settings::GetInt(kNotices[i]) != 0) continue;
    Settings::SetInt(kNotices[i], 1);
    return true;
  }
  return false;
}

std::vector<ItemPackage> Event7DayManager::OnClaimDaily(int day) {
  if (!IsEnableDailyClaim(day)) return {};
  Log::Info("ClaimRewardDaily: " + std::to_string(day));
  PlayerSeasons& seasons = MySeasons();
  std::vector<bool> days = seasons.Event7Day_GetClaimDays();
  // Changes a copy and saves it before the items are handed out, so that a repeated call finds the
  // day claimed.
  days[size_t(day - 1)] = true;
  SaveDataToServer(seasons.event7day_sDateBegin, seasons.event7day_rechargeDays, days,
                   seasons.Event7Day_GetClaimFinals());
  std::vector<ItemPackage> rewards;
  for (const Event7DayRewardItem& reward : config.listDailyRewards[size_t(day - 1)].listRewards)
    rewards.push_back(reward.GetPackage());
  for (const ItemPackage& reward : rewards)
    ProfileManager::Instance()->ProcessItemPack(reward, PACK_SOURCE::EVENT, true);
  return rewards;
}

std::vector<ItemPackage> Event7DayManager::OnClaimFinal(int round) {
  if (!IsEnableFinalClaim(round)) return {};
  Log::Info("ClaimRewardFinal Round: " + std::to_string(round));
  PlayerSeasons& seasons = MySeasons();
  std::vector<bool> finals = seasons.Event7Day_GetClaimFinals();
  finals[size_t(round)] = true;
  SaveDataToServer(seasons.event7day_sDateBegin, seasons.event7day_rechargeDays, seasons.Event7Day_GetClaimDays(),
                   finals);
  const Event7DayFinalReward& reward = config.listFinalRewards[size_t(round)];
  ItemPackage device = reward.GetPackage();
  // The device is drawn at the moment of claiming, by rarity and star. When none is drawn, the
  // package goes out as configured. The returned copy carries the drawn id, so the player is shown
  // what was given.
  if (const DeviceItemData* drawn = Catalogue().GetRandomDeviceItem(reward.rarity, reward.star)) device.id4 = drawn->id;
  ProfileManager::Instance()->ProcessItemPack(device, PACK_SOURCE::EVENT, true);
  return {device};
}
