#pragma once

#include <vector>

#include "data/ItemPackage.h"
#include "profile/ArenaMatch.h"

// The player's arena run, which the profile keeps, and what it pays in the end.
class ArenaManager {
 public:
  static ArenaMatch& CurrentMatch(); // the current record's
  void Win() { CurrentMatch().Win(); }
  void Lose() { CurrentMatch().Lose(); }
  void RevertLose() { CurrentMatch().RevertLose(); }

  std::vector<ItemPackage> CalculateReward() const; // grants it, too
  std::vector<ItemPackage> GetRewardByPoint(int win) const;
};
