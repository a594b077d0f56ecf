/*
 * Works out when a weekly event runs and keeps the alien mode's shop. DateStart decides
 * everything: the end, the countdown and whether the event is on all follow from it.
 */
#include "events/WeeklyEventManager.h"

#include "events/EventShop.h"
#include "events/GameEventManager.h"
#include "game/Shortcuts.h"
#include "online/DateTimeManager.h"

WeeklyEventManager* WeeklyEventManager::Instance() {
  static WeeklyEventManager instance;
  return &instance;
}

// Monday 0:00 to Thursday 23:00 gives 3 * 24 + 23 = 95.
int BaseEvent::Hours() const { return (dayEnd - dayStart + 7) % 7 * 24 + hourEnd - hourStart; }

DateTime BaseEvent::DateStart() const {
  const DateTime now = DateTimeManager::Now();
  // Goes back to the latest start day: from Wednesday, (3 - 1 + 7) % 7 = 2 days to Monday.
  DateTime start = now.Date().AddDays(-((now.DayOfWeek() - dayStart + 7) % 7)).AddHours(hourStart);
  // On the start day itself the hour may still lie ahead, so last week's event is looked at first.
  if (start > now) start = start.AddDays(-7);
  return now < start.AddHours(Hours()) ? start : start.AddDays(7);
}

DateTime BaseEvent::DateEnd() const { return DateStart().AddHours(Hours()); }
// An event that is over already yields next week's start, so this one comparison is enough.
bool BaseEvent::IsInEvent() const { return DateTimeManager::Now() >= DateStart(); }

std::string BaseEvent::GetCountdown() const {
  constexpr int kSoon = 537, kEndsIn = 538;
  return GameText(IsInEvent() ? kEndsIn : kSoon) + " " +
         EventTimeText((IsInEvent() ? DateEnd() : DateStart()) - DateTimeManager::Now());
}

const std::shared_ptr<EventShop>& WeeklyEventManager::GetAlienModeShop() {
  if (!m_AlienModeShop) m_AlienModeShop = std::make_shared<EventAlienModeShop>();
  // Runs on every call, not only the first, so that the shop follows the record.
  m_AlienModeShop->Setup();
  return m_AlienModeShop;
}
