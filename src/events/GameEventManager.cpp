/*
 * Decides which seasonal event runs, until when and under which edition, either from remote values
 * or from the calendar. Both ways set the end and the edition first and then call SetEvent,
 * because SetupEvent tests the end and the shop's Setup asks for the edition. Update repeats the
 * reading when the event runs out or the calendar moves on, and listeners learn of a change
 * through "UpdateSeason".
 */
#include "events/GameEventManager.h"

#include "core/EventManager.h"
#include "core/Format.h"
#include "core/Utilss.h"
#include "engine/Log.h"
#include "events/EventShop.h"
#include "events/Season.h"
#include "game/Shortcuts.h"
#include "online/DateTimeManager.h"
#include "online/FirebaseManager.h"

namespace {

// Stands for no end; GetCountdown and EditionOf compare with it.
const DateTime kUntilItIsChanged(9999, 1, 1);

// 31 October 2026 becomes 20261031. Later days give larger numbers, which the shop's comparison of
// editions relies on.
int DayNumber(DateTime day) { return (day.Year() * 100 + day.Month()) * 100 + day.Day(); }

// The makers' own number, else the day on which the event ends. One without an end begins anew with each month.
EventEdition EditionOf(int number, DateTime end) {
  if (number) return {"game_event_time", number};
  const DateTime today = DateTimeManager::Now();
  // Going back by the day less one reaches the first of the month: on the 17th, AddDays(-16). The
  // number thus stays the same for the whole month.
  return {"game_event_day", DayNumber(end < kUntilItIsChanged ? end : today.AddDays(1 - today.Day()))};
}

// "2026,10,31". Nothing when it is no date.
std::optional<DateTime> ParseDay(const std::string& text) {
  int year, month, day;
  if (std::sscanf(text.c_str(), "%d ,%d ,%d", &year, &month, &day) != 3) return {};
  // Room for three ints of up to eleven characters, two dashes and the closing zero, 36 in all, so
  // even absurd input isn't cut off.
  char iso[40];
  std::snprintf(iso, sizeof iso, "%04d-%02d-%02d", year, month, day);
  DateTime date;
  if (!DateTime::Parse(iso, date)) return {};
  return date;
}

}

std::string EventTimeText(double seconds) {
  const int hours = int(seconds / 3600);
  // 93600 seconds are 26 hours and fill the text with 1 and 2; below 24 hours the time is shown by
  // seconds.
  return hours < 24 ? Utilss::GetTimeStringFromSecond(seconds) : Format(GameText(2060), hours / 24, hours % 24);
}

GameEventManager* GameEventManager::Instance() {
  static GameEventManager instance;
  return &instance;
}

void GameEventManager::UpdateEventRemoteConfig() {
  const RemoteValue chosen = FirebaseManager::Instance()->GetConfigValue("game_event");
  m_IsByCalendar = chosen.Text() == "calendar";
  if (m_IsByCalendar) return FollowCalendar();
  const int event = chosen.Int();
  const std::string end = FirebaseManager::Instance()->GetConfigValue("game_event_end").Text();
  Log::Info("Event " + std::to_string(event));
  if (end.empty()) {
    m_EventEndTime = kUntilItIsChanged;
  } else if (const auto day = ParseDay(end)) {
    m_EventEndTime = *day;
  } else {
    Log::Warn("No date: \"" + end + "\"; the event ends when it did before");
  }
  Log::Info("event " + m_EventEndTime.Text());
  m_Edition = EditionOf(FirebaseManager::Instance()->GetConfigValue("game_event_time").Int(), m_EventEndTime);
  SetEvent(event);
}

// Without a word from the makers each season comes in its usual days.
void GameEventManager::FollowCalendar() {
  // Between seasons the pointer is null and the type becomes 0, yet the end is still stored, so
  // that Update can tell when the calendar's answer changes.
  const auto [season, end] = SeasonAt(DateTimeManager::Now());
  m_EventEndTime = end;
  m_Edition = {"calendar_event_day", DayNumber(end)};
  SetEvent(season ? int(season->type) : 0);
}

void GameEventManager::Update() {
  const bool isOver = IsInEvent() && IsEventEnd();
  if (isOver || (m_IsByCalendar && SeasonAt(DateTimeManager::Now()).second != m_EventEndTime))
    UpdateEventRemoteConfig();
}

void GameEventManager::StartNow(GAME_EVENT_TYPE type) {
  m_EventEndTime = kUntilItIsChanged;
  // Without this, Update would compare the end with the calendar's and replace the event just
  // started.
  m_IsByCalendar = false;
  SetEvent(int(type));
}

void GameEventManager::SetEvent(int eventID) {
  Log::Info("Set event " + std::to_string(eventID));
  m_ServerEventType = static_cast<GAME_EVENT_TYPE>(eventID);
  SetupEvent();
}

void GameEventManager::SetupEvent() {
  if (IsEventEnd()) {
    // The type is cleared before anyone is told, so listeners already find no event running.
    const GAME_EVENT_TYPE ended = std::exchange(m_ServerEventType, GAME_EVENT_TYPE::NONE);
    if (ended == GAME_EVENT_TYPE::HALLOWEEN) EventManager::TriggerEvent("halloween_sale_stop");
  } else {
    if (SeasonOf(m_ServerEventType)) m_ServerEventShop = std::make_shared<EventShop>(m_ServerEventType);
    if (m_ServerEventShop) m_ServerEventShop->Setup();
  }
  EventManager::TriggerEvent("UpdateSeason");
}

const Season* GameEventManager::GetRunningSeason() const {
  return IsEventEnd() ? nullptr : SeasonOf(m_ServerEventType);
}

const Season* GameEventManager::GetOpenSeason() const {
  const Season* season = GetRunningSeason();
  return season && season->IsUnlocked() ? season : nullptr;
}

// The moment of the end itself counts as over.
bool GameEventManager::IsEventEnd() const { return DateTimeManager::Now() >= m_EventEndTime; }

std::string GameEventManager::GetCountdown() const {
  if (m_EventEndTime == kUntilItIsChanged) return "";
  return GameText(538) + " " + GetRemainingTimeEvent(m_ServerEventType);
}

std::string GameEventManager::GetRemainingTimeEvent(GAME_EVENT_TYPE) const {
  // Never goes below zero, even when the end has passed but Update hasn't run yet.
  return EventTimeText(std::max(0.0, m_EventEndTime - DateTimeManager::Now()));
}
