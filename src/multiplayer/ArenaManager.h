#pragma once

#include "profile/ArenaMatch.h"

// The player's arena run, which the profile keeps.
class ArenaManager {
 public:
  void Load(); // takes the profile's run
  void Win() { Run().Win(); }
  void Lose() { Run().Lose(); }
  void RevertLose() { Run().RevertLose(); }
  ArenaMatch& Run() { return m_CurrentMatch ? *m_CurrentMatch : m_NoMatch; }

 private:
  ArenaMatch* m_CurrentMatch = nullptr; // in the profile; loaded again when that is replaced
  ArenaMatch m_NoMatch;
};
