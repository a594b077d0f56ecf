#pragma once

#include "engine/Vec2.h"

// The machines that fly, for the reports of a level's end.
struct FlownFleet {
  FlownFleet();
  int main = 1, sub = 1, core = 1, mainLevel = 0, subLevel = 0, coreLevel = 0;
  Vec2 place;
};

// Counts a lost try, apart for levels that were never won. Gives how often the level was played again.
int CountTry(int level);
