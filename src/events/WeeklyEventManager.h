#pragma once

#include <memory>
#include <string>

#include "engine/DateTime.h"

class EventShop;

// The number under which the record keeps an event's points and bought offers.
enum class WeeklyEvent { NONE = 0, ALIEN_MODE = 1 };

// An event that comes back every week, from an hour of one day to an hour of another, where the player is.
struct BaseEvent {
  int dayStart = 0, hourStart = 0, dayEnd = 0, hourEnd = 0; // days from 0, a Sunday
  int iName = 0, iDescription = 0;                          // game texts

  DateTime DateStart() const; // of the one that runs, or of the next
  DateTime DateEnd() const;
  bool IsInEvent() const;
  std::string GetCountdown() const; // "Soon" or "Ends in", and until then

 private:
  int Hours() const; // from its start to its end
};

// The aliens, who come from Monday's beginning to Thursday at eleven in the evening, and their shop.
class WeeklyEventManager {
 public:
  static WeeklyEventManager* Instance();

  const BaseEvent eventAlienMode{.dayStart = 1, .dayEnd = 4, .hourEnd = 23, .iName = 527, .iDescription = 528};
  bool IsInAlienModeEvent() const { return eventAlienMode.IsInEvent(); }
  const std::shared_ptr<EventShop>& GetAlienModeShop(); // as the player's record has it

 private:
  std::shared_ptr<EventShop> m_AlienModeShop;
};
