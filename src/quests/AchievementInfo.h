#pragma once

#include <string>

// The catalogue's row of an achievement.
struct AchievementInfo {
  int id = 0;
  std::string desFormat;
  int desFormatTextID = 0;
  void Init(int newID, int textID) { id = newID, desFormatTextID = textID; }
};
