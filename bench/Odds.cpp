// How often the player of the last career beats each boss that he has met, with what he had then. Who changes
// a boss knows within a minute, without another career: CAREER_LEVELS=200 ./bench.sh career, then ./bench.sh odds.

#include <cstdio>

#include "Calendar.h"
#include "CarefulPlayer.h"
#include "Figure.h"

namespace {

constexpr int kWorlds = 40, kBossEvery = 5, kTries = 6;

bool IsWall(int world) {
  const int level = world * kBossEvery;
  int won = 0;
  double seconds = 0, taken = 0;
  for (int i = 0; i < kTries; ++i) {
    if (!Calendar::TakeKept(level)) return false;
    Campaign game(uint64_t(i + 1), false);
    const Flight flight = Fly(game, {.level = level});
    won += flight.isWon;
    seconds += flight.bossSeconds / kTries;
    taken += flight.takenByBoss / kTries;
  }
  const bool isWall = won * 3 < kTries;
  std::printf("boss %d: beaten %d of %d times, takes %.0f%% of the ship in %.0f s%s\n", world, won, kTries, taken,
              seconds, isWall ? " (WALL)" : "");
  return isWall;
}

}

FIGURE(odds_walls, 0) {
  return InProcesses(kWorlds, [](size_t i) { return int(IsWall(int(i) + 1)); });
}
