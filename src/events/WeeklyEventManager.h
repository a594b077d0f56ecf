#pragma once

#include "events/EventShop.h"

// The number under which the record keeps an event's points and bought offers.
enum class WeeklyEvent { NONE = 0, ALIEN_MODE = 1 };

// The events that come back every week, and the alien mode's shop.
class WeeklyEventManager {
 public:
  static WeeklyEventManager* Instance() {
    static WeeklyEventManager instance;
    return &instance;
  }
  EventShop* GetAlienModeShop() { return &m_AlienModeShop; }

 private:
  EventShop m_AlienModeShop;
};
