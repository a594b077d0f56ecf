#pragma once

#include <memory>

#include "profile/ArenaMatch.h"

// The player's arena run, which the profile keeps.
class ArenaManager {
 public:
  void Load(); // takes the profile's run
  void Win() { m_CurrentMatch->Win(); }
  void Lose() { m_CurrentMatch->Lose(); }
  void RevertLose() { m_CurrentMatch->RevertLose(); }

  std::shared_ptr<ArenaMatch> m_CurrentMatch = std::make_shared<ArenaMatch>();
};
