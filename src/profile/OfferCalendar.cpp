/*
 * Reads the phase and its start from the settings, replaces what it cannot use, and tells from the
 * seconds gone by when a phase is over. Load saves only when it had to replace something. Advance
 * changes the object alone, so its caller must call Save after a true result.
 */
#include "profile/OfferCalendar.h"

#include <cmath>

#include "core/Utilss.h"
#include "data/GameData.h"
#include "engine/Files.h"
#include "engine/Log.h"

namespace {

constexpr const char *kPhase = "IsCheckTimeOpenPack", *kStart = "TimeOpenPack";

struct Turn {
  int days, next;
};
Turn TurnOf(int phase) {
  switch (phase) {
    case OfferCalendar::FIRST_STARTER: return {3, OfferCalendar::PLANNED_SALES};
    // One day for each entry of the schedule; an empty schedule gives 0 days, and the next Advance
    // moves on.
    case OfferCalendar::PLANNED_SALES: return {int(Catalogue().firstSaleScheduleConfig.size()), OfferCalendar::STARTER};
    case OfferCalendar::STARTER: return {1, OfferCalendar::RANDOM_SALES};
    default: return {5, OfferCalendar::STARTER};
  }
}

}

OfferCalendar OfferCalendar::Load(DateTime now) {
  OfferCalendar calendar{Settings::GetInt(kPhase), {}};
  const std::string start = Settings::GetText(kStart);
  if (calendar.phase < FIRST_STARTER || calendar.phase > RANDOM_SALES) {
    calendar.Enter(FIRST_STARTER, now);
  } else if (DateTime::Parse(start, calendar.start)) {
    return calendar;
  } else {
    if (!start.empty()) Log::Warn("No date in the settings: TimeOpenPack");
    calendar.start = now;
  }
  calendar.Save();
  return calendar;
}

void OfferCalendar::Save() const {
  Settings::SetInt(kPhase, phase);
  Settings::SetText(kStart, start.Text());
}

bool OfferCalendar::Advance(DateTime now) {
  const Turn turn = TurnOf(phase);
  const double since = now - start;
  if (since < 0) { // the clock was set back
    start = now;
    return true;
  }
  if (since < turn.days * kDay) return false;
  // Only whole days are dropped: 5.25 days into a three-day phase, the next one began 6 hours ago,
  // so days spent away do not use it up.
  Enter(turn.next, now.AddSeconds(-std::fmod(since, kDay)));
  return true;
}

std::string OfferCalendar::TimeLeft(DateTime now) const {
  return IsStarterPack() ? Utilss::GetTextCoolDown(std::max(TurnOf(phase).days * kDay - (now - start), 0.0)) : "";
}
