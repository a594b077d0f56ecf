#pragma once

#include <string>

// The catalogue's row of an achievement.
struct AchievementInfo {
  int id = 0;
  int desFormatTextID = 0;
  void Init(int newID, int textID) { id = newID, desFormatTextID = textID; }
  const std::string& GetDesFormat() const; // with the goal's place in it
};
