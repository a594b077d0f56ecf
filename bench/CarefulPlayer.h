#pragma once

#include "game/Campaign.h"

struct Flight {
  bool isWon = false, hasMetBoss = false; // at its end
  double seconds = 0;
  double taken = 0, takenByBoss = 0; // percent of the ship
  double bossSeconds = 0;            // with him
};

// How a careful player who pays no money flies: with his best machines, and what they can do. One who is eager, because
// he has lost here before, also takes the boosters that he has saved, and pays gold to come back once. He ends it when
// it is won or lost, or he has had enough.
struct Wish {
  int level = 1;
  GameMode difficulty = GameMode::NORMAL;
  PlayMode mode = PlayMode::PM_CAMPAIGN;
  double patience = 300; // seconds
  bool isEager = false;
};
Flight Fly(Campaign& game, const Wish& wish);
