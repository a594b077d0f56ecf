#include "events/WeeklyEventManager.h"

#include "events/EventShop.h"
#include "events/GameEventManager.h"
#include "game/Shortcuts.h"
#include "online/DateTimeManager.h"

WeeklyEventManager* WeeklyEventManager::Instance() {
  static WeeklyEventManager instance;
  return &instance;
}

WeeklyEventManager::Window WeeklyEventManager::WindowAt(DateTime now) {
  constexpr int kMonday = 1, kHours = 3 * 24 + 23;
  DateTime start = now.Date().AddHours(-24 * ((now.DayOfWeek() + 7 - kMonday) % 7));
  if (now >= start.AddHours(kHours)) start = start.AddHours(7 * 24);
  return {start, start.AddHours(kHours)};
}

bool WeeklyEventManager::IsInAlienModeEvent() {
  const DateTime now = DateTimeManager::Now();
  return WindowAt(now).IsOpen(now);
}

std::string WeeklyEventManager::GetCountdown() {
  constexpr int kSoon = 537, kEndsIn = 538;
  const DateTime now = DateTimeManager::Now();
  const Window window = WindowAt(now);
  const bool isOpen = window.IsOpen(now);
  return GameText(isOpen ? kEndsIn : kSoon) + " " + EventTimeText((isOpen ? window.end : window.start) - now);
}

const std::shared_ptr<EventShop>& WeeklyEventManager::GetAlienModeShop() {
  if (!m_AlienModeShop) m_AlienModeShop = std::make_shared<EventAlienModeShop>();
  m_AlienModeShop->Setup();
  return m_AlienModeShop;
}
