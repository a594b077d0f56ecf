#pragma once

#include <string>

#include "engine/DateTime.h"

// What the main menu offers takes turns: a starter pack for three days, planned sales, a starter pack for a day, sales
// of chance, and the last two over and over. The settings keep the phase and its beginning.
struct OfferCalendar {
  enum Phase { NEW, FIRST_STARTER, PLANNED_SALES, STARTER, RANDOM_SALES };
  int phase = NEW;
  DateTime start;

  static OfferCalendar Load(DateTime now); // begins it for a new player
  void Save() const;

  bool IsSale() const { return phase == PLANNED_SALES || phase == RANDOM_SALES; }
  bool IsStarterPack() const { return phase == FIRST_STARTER || phase == STARTER; }
  // Goes over to the next phase once this one's days are full, at the same time of day. False when nothing changes.
  bool Advance(DateTime now);
  void Enter(int next, DateTime now) { phase = next, start = now; }
  std::string TimeLeft(DateTime now) const; // of a starter pack; else empty
};
