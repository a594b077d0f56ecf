#pragma once

#include <memory>
#include <vector>

#include "data/ItemPackage.h"
#include "profile/ArenaMatch.h"

// The player's arena run, which the profile keeps, and what it pays in the end.
class ArenaManager {
 public:
  void Load(); // takes the profile's run
  void Win() { m_CurrentMatch->Win(); }
  void Lose() { m_CurrentMatch->Lose(); }
  void RevertLose() { m_CurrentMatch->RevertLose(); }

  std::vector<ItemPackage> CalculateReward() const; // grants it, too
  std::vector<ItemPackage> GetRewardByPoint(int win) const;

  std::shared_ptr<ArenaMatch> m_CurrentMatch = std::make_shared<ArenaMatch>();
};
