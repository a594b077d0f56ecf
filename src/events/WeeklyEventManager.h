#pragma once

#include <memory>

#include "engine/DateTime.h"

class EventShop;

// The number under which the record keeps an event's points and bought offers.
enum class WeeklyEvent { NONE = 0, ALIEN_MODE = 1 };

// The event that comes back every week, from Monday's beginning to Thursday at eleven in the evening, and its shop.
class WeeklyEventManager {
 public:
  static WeeklyEventManager* Instance();

  struct Window {
    DateTime start, end; // local
    bool IsOpen(DateTime now) const { return now >= start && now < end; }
  };
  static Window WindowAt(DateTime now); // the one that is open, or the next
  static bool IsInAlienModeEvent();
  static std::string GetCountdown(); // "Soon" or "Ends in", and until then

  const std::shared_ptr<EventShop>& GetAlienModeShop(); // as the player's record has it

 private:
  std::shared_ptr<EventShop> m_AlienModeShop;
};
