/*
 * Turns the current win streak into the window names by which arena players find each other's
 * rooms.
 */
#include "multiplayer/ArenaPlayerData.h"

#include "core/Format.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"

namespace {

std::string Window(int first) { return Format("w_{0}_{1}_{2}", first, first + 1, first + 2); }

}

std::vector<std::string> ArenaPlayerData::GetCustomOption() {
  // With 5 wins the windows start at 3, 4 and 5, and each contains the 5. From 8 wins on, one more
  // is added at both ends: 8 gives the starts 5 to 9.
  const int wins = Hub().GetArenaWinStreak(), extra = wins >= 8; // there are few of the best
  std::vector<std::string> windows;
  for (int first = wins - 2 - extra; first <= wins + extra; ++first) windows.push_back(Window(first));
  return windows;
}

// His own wins stand in the middle: 5 wins give "w_4_5_6".
std::string ArenaPlayerData::myTarget() { return Window(Hub().GetArenaWinStreak() - 1); }
