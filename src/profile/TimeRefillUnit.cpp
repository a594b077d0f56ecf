// The refill timers, and those of the record in one table.

#include "core/EventManager.h"
#include "engine/Files.h"
#include "online/DateTimeManager.h"
#include "profile/AdsPackage.h"
#include "profile/AdsQuest.h"
#include "profile/PlayerProfile.h"
#include "profile/Raise.h"

namespace {

// Adds the units that fell due. The part of a period that has passed counts towards the next unit. Gives the seconds
// until then, and 0 for a full counter.
template <class OnUnit>
int CatchUp(int& value, int maximum, int period, DateTime& lastChange, OnUnit onUnit) {
  // A full counter leaves lastChange alone, so time spent at the maximum isn't tracked. That is
  // why both Consume methods restart the clock when they spend from exactly the maximum.
  if (value >= maximum) return 0;
  const DateTime now = DateTimeManager::Now();
  lastChange = std::min(lastChange, now); // the clock was set back
  while (value < maximum) {
    const double elapsed = now - lastChange;
    // With a period of 1200 and 500 seconds gone, 700 remain. A period of 0 never gets here, as
    // elapsed is at least 0, so the counter fills at once.
    if (elapsed < period) return ToInt(period - elapsed);
    ++value;
    // Moves on by one period and not to now, which keeps the remainder. After 3000 seconds with a
    // period of 1200, two units are added and 600 seconds count towards the third.
    lastChange = lastChange.AddSeconds(period);
    // Runs once per unit, after both the value and the time have moved, so that a save made here
    // stores a matching pair.
    onUnit();
  }
  return 0;
}

// What happens with each such unit.
template <class Timer>
auto Gain(Timer& timer, const std::function<void()>& callback, std::string_view event = "") {
  // Holds the timer and the callback by reference, so the result must not outlive the CatchUp call
  // that it is passed to.
  return [&timer, &callback, event] {
    EventManager::TriggerEvent(event);
    // Saved before the callback runs, so the callback finds the new unit in the settings already.
    timer.Save();
    if (callback) callback();
  };
}

// Pads to two digits but cuts nothing: 5 gives 05, and 123 stays 123.
std::string Two(int number) { return (number <= 9 ? "0" : "") + std::to_string(number); }

// The leading unit isn't wrapped, so nothing is lost in the shorter forms: 3700 seconds are 61:40
// as type 2 and 01:01:40 as type 3. With letters, 90061 seconds are 01D:01H:01M:01S as type 4.
std::string Countdown(int time, int type, bool hasUnits) {
  const int minute = time / 60 % 60;
  const auto join = [hasUnits](std::initializer_list<std::pair<int, const char*>> parts) {
    std::string text;
    for (const auto& [number, unit] : parts) text += (text.empty() ? "" : ":") + Two(number) + (hasUnits ? unit : "");
    return text;
  };
  switch (type) {
    case 2: return join({{time / 60, "M"}, {time % 60, "S"}});
    case 3: return join({{time / 3600, "H"}, {minute, "M"}, {time % 60, "S"}});
    case 4: return join({{time / 86400, "D"}, {time / 3600 % 24, "H"}, {minute, "M"}, {time % 60, "S"}});
    default: return "";
  }
}

}

TimeRefillUnit::TimeRefillUnit() : m_LastTimeChange(DateTimeManager::Now()) {}

TimeRefillUnit::TimeRefillUnit(int refillTime, int maxValue, int defaultValue, const std::string& key,
                               const std::string& eventTriggerName, const std::string& fullfillEventTriggerName)
    : m_TimeForRefill(refillTime),
      m_MaxVlue(maxValue),
      m_CurrentValue(defaultValue),
      m_DefaultValue(defaultValue),
      m_LastTimeChange(DateTimeManager::Now()),
      m_KeyValue(key),
      m_KeyTime("LastTimeAdd" + key),
      m_EventTriggerName(eventTriggerName),
      m_FullfillEventTriggerName(fullfillEventTriggerName) {}

void TimeRefillUnit::Load() {
  // A stored negative counts as 0, while a value above the maximum is kept.
  m_CurrentValue = std::max(Settings::GetInt(m_KeyValue, m_DefaultValue), 0);
  // Catches up from the time that m_LastTimeChange holds at this moment, and passes no event name,
  // unlike Update.
  m_TimeToNextAdd =
      CatchUp(m_CurrentValue, m_MaxVlue, m_TimeForRefill, m_LastTimeChange, Gain(*this, m_RefillCallback));
}

void TimeRefillUnit::Save() {
  Settings::SetInt(m_KeyValue, m_CurrentValue);
  Settings::SetText(m_KeyTime, m_LastTimeChange.Text());
}

void TimeRefillUnit::Reset() {
  InitNew();
  UpdateLastTimeChanged();
  Save();
}

// Needs to be called regularly while the game runs, since m_TimeToNextAdd changes only here and in
// Load.
void TimeRefillUnit::Update() {
  m_TimeToNextAdd = CatchUp(m_CurrentValue, m_MaxVlue, m_TimeForRefill, m_LastTimeChange,
                            Gain(*this, m_RefillCallback, m_EventTriggerName));
}

void TimeRefillUnit::UpdateLastTimeChanged() { m_LastTimeChange = DateTimeManager::Now(); }

// Leaves the clock alone, so a period under way goes on if the counter stays below the maximum.
// Nothing is written to the settings here. With 3 of 5, adding 4 gives 5.
bool TimeRefillUnit::Add(int amount) {
  if (m_CurrentValue >= m_MaxVlue) return false;
  Raise(m_CurrentValue, amount);
  m_CurrentValue = std::min(m_CurrentValue, m_MaxVlue);
  if (m_CurrentValue == m_MaxVlue) EventManager::TriggerEvent(m_FullfillEventTriggerName);
  EventManager::TriggerEvent(m_EventTriggerName);
  return true;
}

void TimeRefillUnit::Consume(int amount) {
  // The last change may be long ago when the counter was full. Without a restart that idle time
  // would count as elapsed, and the spent units would come back at the next Update.
  if (m_CurrentValue == m_MaxVlue) UpdateLastTimeChanged();
  // Spends what there is when the amount is larger, where MiniTimeRefill::Consume refuses.
  m_CurrentValue = std::max(m_CurrentValue - amount, 0);
  EventManager::TriggerEvent(m_EventTriggerName);
  Save();
}

// The time already passed is measured against the new period. After 1000 seconds, a change from
// 1200 to 600 yields a unit at the next Update and leaves 200 seconds to the following one.
void TimeRefillUnit::SetupRefillTime(int refillTime) {
  m_TimeForRefill = refillTime;
  Save();
}

std::string TimeRefillUnit::GetTimeToNextAdd(int type, const std::string& defValue) const {
  return m_CurrentValue >= m_MaxVlue ? defValue : Countdown(m_TimeToNextAdd, type, type == 4);
}

MiniTimeRefill::MiniTimeRefill() : ltc(DateTimeManager::Now()) {}

MiniTimeRefill::MiniTimeRefill(int refillTime, int defaultValue, const std::string& key) : MiniTimeRefill() {
  Setup(refillTime, key);
  cv = defaultValue;
}

// Sets the settings keys, so it has to come before Load and Save. The units held and the last
// change stay as they are.
void MiniTimeRefill::Setup(int refillTime, const std::string& key) {
  ta = refillTime;
  kv = key;
  kt = "LTA" + key;
  m_MaxValue = 1;
}

void MiniTimeRefill::Load() {
  // Without a stored value the timer starts full, with 1.
  cv = std::max(Settings::GetInt(kv, 1), 0);
  tta = CatchUp(cv, m_MaxValue, ta, ltc, Gain(*this, m_RefillCallback));
}

void MiniTimeRefill::Save() {
  Settings::SetInt(kv, cv);
  Settings::SetText(kt, ltc.Text());
}

void MiniTimeRefill::Reset() {
  InitNew();
  ResetTime();
}

void MiniTimeRefill::Update() { tta = CatchUp(cv, m_MaxValue, ta, ltc, Gain(*this, m_RefillCallback, m_TriggerName)); }

void MiniTimeRefill::UpdateLastTimeChanged() { ltc = DateTimeManager::Now(); }

// Without the cap the counter may rise above the maximum. No unit falls due then until enough have
// been spent to bring it below again.
bool MiniTimeRefill::Add(int amount, bool isCapMax) {
  Raise(cv, amount);
  if (isCapMax) cv = std::min(cv, m_MaxValue);
  EventManager::TriggerEvent(m_TriggerName);
  return true;
}

// Only ever raises, so a surplus from an uncapped Add survives.
void MiniTimeRefill::AddToMax() { cv = std::max(cv, m_MaxValue); }

void MiniTimeRefill::Consume(int amount) {
  if (cv < amount) return;
  if (cv == m_MaxValue) UpdateLastTimeChanged();
  cv = std::max(cv - amount, 0);
  Save();
}

void MiniTimeRefill::ResetTime() {
  UpdateLastTimeChanged();
  Save();
}

void MiniTimeRefill::SetupRefillTime(int refillTime, bool isSave) {
  ta = refillTime;
  if (isSave) Save();
}

std::string MiniTimeRefill::GetCurrentValueProgress() const {
  return std::to_string(cv) + "/" + std::to_string(m_MaxValue);
}

// The unit under way needs tta seconds and each one after it a whole period. With a maximum of 1
// and nothing held, the second term is 0 and the answer is tta.
double MiniTimeRefill::GetTimeToFullfill() const { return IsMaxValue() ? 0 : tta + double(ta) * (m_MaxValue - cv - 1); }

std::string MiniTimeRefill::GetTimeToNextAdd(int type, const std::string& defValue) const {
  if (IsMaxValue()) return defValue;
  if (type == 5) return Countdown(tta, 3, false);
  // Here the default text is a prefix to the time as well as the answer for a full counter. 3599
  // seconds read 59:59, and 3600 read 01:00:00.
  if (type == 6) return defValue + (tta > 3599 ? Countdown(tta, 3, false) : Countdown(tta, 2, false));
  return Countdown(tta, type, true);
}
