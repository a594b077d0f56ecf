#pragma once

#include <algorithm>

#include "engine/Fields.h"

// The player's arena run: up to 12 wins, over at the third loss. A match that is being played counts as lost.
struct ArenaMatch {
  int win = 0, lose = 0, highestWin = 0;
  bool isRegistered = false; // paid for and open
  RECORD(win, lose, highestWin, isRegistered)

  void Start() { *this = {.highestWin = highestWin, .isRegistered = true}; }
  void Register() { isRegistered = true; }
  void Reset() { *this = {.highestWin = highestWin}; }
  void Revoke() { isRegistered = false; }
  void Win() {
    win = std::clamp(win + 1, 0, 12);
    highestWin = std::max(highestWin, win);
  }
  void Lose() { lose = std::clamp(lose + 1, 0, 3); }
  void RevertLose() { lose = std::clamp(lose - 1, 0, 3); }
};
