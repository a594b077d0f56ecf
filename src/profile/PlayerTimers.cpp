// What the clock changes: refilling counters, the new day, the daily gift and the time online.

#include "core/EventManager.h"
#include "core/ToInt.h"
#include "core/Utilss.h"
#include "data/GameData.h"
#include "engine/App.h"
#include "engine/Object.h"
#include "engine/Time.h"
#include "online/AnalyticsManager.h"
#include "online/AppsFlyerManager.h"
#include "online/DateTimeManager.h"
#include "profile/AdsPackage.h"
#include "profile/AdsQuest.h"
#include "profile/PlayerProfile.h"
#include "profile/SavedTexts.h"
#include "shop/PackRecords.h"

namespace {

// Seconds, which spoil the record when they can't be read.
double SecondsOf(const std::string& text) {
  double seconds = 0;
  // Throwing keeps a damaged time from passing as zero. A negative time is readable and is raised
  // to 0.
  if (!ReadDecimal(text, seconds)) throw std::runtime_error("no time: " + text);
  return std::max(seconds, 0.0);
}

// Ties a timer field to its fixed settings. Making, repairing, loading, updating and saving all
// walk the same table, so a new timer needs a field and a row.
struct RefillRow {
  TimeRefillUnit SavedTimers::*timer;
  int period, maximum, start;
  const char *key, *changeEvent, *fillEvent;
  bool isInSettings = true; // else the value comes from the record alone
};

// Periods are in seconds, so 1200 is 20 minutes and 2592000 is 30 days. The monthly sale starts at
// 0 with no practical maximum, while the other counters start full. AlienEventShop is the one row
// that LoadTimers passes over, though SaveTimers still saves it.
constexpr RefillRow kRefills[] = {
    {&SavedTimers::m_LifeRefill, 1200, 20, 20, "LifeTime", "UpdateLife", ""},
    {&SavedTimers::m_FreeSpinRefill, 1800, 1, 1, "SpinTime", "UpdateSpin", ""},
    {&SavedTimers::m_AdsSpinRefill, 1800, 1, 1, "AdsSpinTime", "UpdateSpin", ""},
    {&SavedTimers::m_FreeNormalBoxRefill, 3600, 1, 1, "NormalBoxTime", "UpdateNormalBox", ""},
    {&SavedTimers::m_AdsNormalBoxRefill, 1800, 1, 1, "AdsNormalBoxTime", "UpdateAdsNormalBox", ""},
    {&SavedTimers::m_AdsEpicBoxRefill, 28800, 1, 1, "EpicBoxTime", "UpdateEpicBox", ""},
    {&SavedTimers::m_AlienEventShopCooldownRefill, 14400, 1, 1, "AlienEventShop", "", "ResetAlienShop", false},
    {&SavedTimers::m_CraftRF, 600, 5, 5, "CraftRefill", "", "UpdateCraft"},
    {&SavedTimers::m_FreeDeviceAds, 900, 1, 1, "FreeDeviceAds", "", "FreeDeviceAds"},
    {&SavedTimers::m_eventsale_month, 2592000, INT32_MAX, 0, "reset_eventsale_month", "reset_eventsale_month", ""},
    {&SavedTimers::fDuelTk, 14400, 1, 1, "FreeTK", "", "FreeTK"},
};

}

void SavedTimers::Repair() {
  // The index counts the gifts claimed in a round of 28 and wraps to 0, so 27 is its highest. The
  // current gift counts from 1, with 0 for none yet, so it may reach 28.
  m_DailyGiftIndex = std::clamp(m_DailyGiftIndex, 0, 27);
  m_CurrentDailyGift = std::clamp(m_CurrentDailyGift, 0, 28);
}

// The refilling counters.

void PlayerTimers::MakeTimers() {
  for (const RefillRow& row : kRefills)
    this->*row.timer = {row.period, row.maximum, row.start, row.key, row.changeEvent, row.fillEvent};
}

// The save keeps counts and times. Keys and events are the program's, and periods only ever get shorter.
void PlayerTimers::RepairTimers() {
  constexpr int kShortest = 60;
  for (const RefillRow& row : kRefills) {
    // Takes the saved unit out and puts one with the program's own settings in its place. Only the
    // values picked below come back, so keys and events from the save are dropped.
    const TimeRefillUnit saved =
        std::exchange(this->*row.timer, {row.period, row.maximum, row.start, row.key, row.changeEvent, row.fillEvent});
    TimeRefillUnit& timer = this->*row.timer;
    // A saved period of 5000 for lives becomes 1200, and one of 10 becomes 60.
    timer.m_TimeForRefill = std::clamp(saved.m_TimeForRefill, kShortest, row.period);
    // Lives alone may have a raised maximum, from 20 up to 30. The other timers take theirs from
    // the table.
    timer.m_MaxVlue = &timer == &m_LifeRefill ? std::clamp(saved.m_MaxVlue, row.maximum, 30) : row.maximum;
    // The count has no upper limit here, so a stock above the maximum survives loading.
    timer.m_CurrentValue = std::max(saved.m_CurrentValue, 0);
    timer.m_LastTimeChange = saved.m_LastTimeChange;
  }
}

void PlayerTimers::LoadTimers() {
  for (const RefillRow& row : kRefills)
    if (row.isInSettings) (this->*row.timer).Load();
}

void PlayerTimers::UpdateTimers() {
  for (const RefillRow& row : kRefills) (this->*row.timer).Update();
}

void PlayerTimers::SaveTimers() {
  for (const RefillRow& row : kRefills) (this->*row.timer).Save();
  const PlayerProfile& record = Whole(this);
  // The offers have timers of their own outside the table. They may not exist yet, hence the test
  // for null.
  for (const auto& quest : {record.aqe, record.aqn, record.aqg, record.aqs, record.aqgt})
    if (quest) quest->t.Save();
  if (record.ga) record.ga->r.Save();
}

void PlayerTimers::SetMaxLife(int amount) {
  // RepairTimers later holds a maximum from the record to 30, so a higher one would not survive
  // it.
  m_LifeRefill.m_MaxVlue = amount;
  m_LifeRefill.Save();
}

bool PlayerTimers::IsEnoughLifeToPlay(int amount) const {
  // Unlimited life is asked first and makes the count irrelevant.
  return Whole(this).IsGoodToUnlimitedLife() || GetCurrentLife() >= amount;
}

double PlayerTimers::GetRemainingSecondsToReset() const { return Midnight(DateTimeManager::Now()) - Clock::Local(); }
std::string PlayerTimers::GetRemainingTimeToResetFeature() const {
  // Formats a stored number and does not work it out, so the text is as fresh as the last update
  // of that field.
  return Utilss::GetTimeStringFromSecond(m_RemainingSecondToReset);
}
std::string PlayerTimers::GetDayResetTime() const {
  return Utilss::GetTimeStringFromSecond(Midnight(Clock::Local()) - Clock::Local());
}
std::string PlayerTimers::GetTimeToNextResetDailyQuest() const { return GetDayResetTime(); }

bool PlayerTimers::IsNeedToResetCoopPlayTome(DateTime currentDateTime) const {
  return currentDateTime >= Midnight(m_CoopPlayTimeReset);
}

// The daily gift.

// A gift of a day to come was taken by a wrong clock, which the network has put right since.
bool PlayerTimers::IsLoginInNewDay(DateTime currentDateTime) const {
  const DateTimeManager* clock = Scene::FindOne<DateTimeManager>();
  DateTime taken = m_DailyGiftTime;
  DateTime::Parse(m_sDailyGiftTime, taken);
  // Needs a clock object that has its time from the network; without one, only midnight decides. A
  // gift stamped two days ahead counts as wrong and opens the new day, while one stamped a few
  // hours ahead does not.
  const bool isWrong = clock && clock->IsConnectedTimeToNetwork && taken > currentDateTime.AddDays(1);
  return isWrong || currentDateTime >= Midnight(m_DailyGiftTime);
}

void PlayerTimers::OnClaimDailyGift(DateTime currentDateTime) {
  constexpr int kDays = 28;
  ++m_DailyGiftIndex;
  // The index has already been raised, so it is the number of this gift, and the third and seventh
  // are reported.
  if (m_DailyGiftIndex == 3 || m_DailyGiftIndex == 7) {
    AnalyticsManager::LogEventDailyGift(m_DailyGiftIndex);
    AppsFlyerManager::SendEvent("DailyGift_" + std::to_string(m_DailyGiftIndex));
  }
  // Wraps after the reports: the 28th claim gives 28 % 28 = 0 and the round begins again.
  m_DailyGiftIndex %= kDays;
  m_DailyGiftTime = currentDateTime;
  // IsLoginInNewDay reads both the time and its text, so they must be set together.
  m_sDailyGiftTime = currentDateTime.Text();
}

// Runs from 1 to 28 and round again: 0 gives 1, 27 gives 28 and 28 gives 1.
void PlayerTimers::IncreaseDailyGift() { m_CurrentDailyGift = m_CurrentDailyGift % 28 + 1; }

// The time online.

void PlayerTimers::LoadTotalPlayTime() { m_TotalPlayTime = SecondsOf(m_sTotalPlayTime); }
void PlayerTimers::LoadOnlineTime() { m_CurrentOnlineTime = SecondsOf(m_sCurrentOnlineTime); }

void PlayerTimers::LoadOnlineGoals() {
  // Cleared first so that loading again doesn't double the goals. Their order matters, since
  // HasAnyOnlineTimeToClaim takes the position plus one as the reward's id.
  m_OnlineTimeGoals.clear();
  for (const auto& package : Catalogue().GetOnlinePackages()) m_OnlineTimeGoals.push_back(package->requiredTime);
}

void PlayerTimers::UpdateOnlineTime() {
  // Kept to notice the step that crosses a goal. With a goal of 300, going from 299.99 to 300.01
  // sends the event, and the next step does not.
  const double before = m_CurrentOnlineTime;
  m_TotalPlayTime += Time::RealDelta;
  m_CurrentOnlineTime += Time::RealDelta;
  constexpr double kMinute = 60; // in the menus nothing else may be saved
  // True on the step that passes a full minute: at 120.01 with a step of 0.02, the remainder 0.01
  // is below the step.
  if (std::fmod(m_TotalPlayTime, kMinute) < Time::RealDelta) Whole(this).SaveDataToLocal(true);
  // Comes before the goals, so that on a new day the time is already 0 and no goal of the day
  // before is announced.
  if (Clock::Local() >= Midnight(m_CurrentCountingOnlineDate)) ResetOnlineTime();
  for (const double goal : m_OnlineTimeGoals)
    if (before < goal && m_CurrentOnlineTime >= goal) EventManager::TriggerEvent("OnlineTimeGoal");
}

// By the clock that ends the day: a device that runs a day ahead of the network would start over at every step.
void PlayerTimers::ResetOnlineTime() {
  m_CurrentOnlineTime = 0;
  m_sCurrentOnlineTime = "0";
  // Moves the counted day on. If it stayed, the test in UpdateOnlineTime would hold at the next
  // step as well and the time would never grow.
  m_CurrentCountingOnlineDate = Clock::Local();
  m_sCurrentCountingOnlineDate = m_CurrentCountingOnlineDate.Text();
  // The same reward ids can be claimed again on the new day.
  m_ClaimedOnlineReward.clear();
}

bool PlayerTimers::IsClaimedOnlineRewards(int id) const { return std::ranges::count(m_ClaimedOnlineReward, id) > 0; }

bool PlayerTimers::HasAnyOnlineTimeToClaim() const {
  // Reward ids count from 1 and goals from 0, so the goal at position 0 belongs to reward 1.
  for (size_t goal = 0; goal < m_OnlineTimeGoals.size(); ++goal)
    if (m_CurrentOnlineTime >= m_OnlineTimeGoals[goal] && !IsClaimedOnlineRewards(int(goal) + 1)) return true;
  return false;
}
