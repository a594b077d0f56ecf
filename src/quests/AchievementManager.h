#pragma once

#include "profile/MissionEvents.h"

// Goals on what a player has done over all time.
class AchievementManager : public Subject {
 public:
  void Load() {}
};
