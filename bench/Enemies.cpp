// Each enemy against a careful pilot in a ship that is a match for it, again and again for half a minute. What one of
// them takes from such a ship tells which of them are unfair, and which are only scenery. ENEMIES="157 220" meets these
// only.

#include <cstdio>
#include <cstdlib>
#include <sstream>

#include "Figure.h"
#include "Pilot.h"
#include "combat/player/Fighter.h"
#include "data/GameData.h"
#include "engine/Template.h"
#include "engine/Time.h"
#include "game/Campaign.h"
#include "workbench/Range.h"
#include "workbench/Workbench.h"

namespace {

constexpr double kSeconds = 30, kMost = 120; // percent of a ship

std::vector<std::string> Numbers() {
  std::vector<std::string> numbers;
  const char* wanted = std::getenv("ENEMIES");
  std::istringstream words(wanted ? wanted : "");
  for (std::string word; words >> word;) numbers.push_back(word);
  for (int id = 106; id < 400 && !wanted; ++id)
    if (Template("Enemy" + std::to_string(id)) && id != 241) numbers.push_back(std::to_string(id));
  return numbers;
}

}

FIGURE(enemies_unfair, 0) {
  const std::vector<std::string> numbers = Numbers();
  return InProcesses(numbers.size(), [&numbers](size_t i) {
    Campaign game;
    if (!Workbench::Open({"enemy", numbers[i]})) return 1;
    Pilot pilot(game);
    Range range;
    game.Press({0.5, 0.22});
    double taken = 0, health = 100;
    for (double time = 0; time < kSeconds; time += Time::kStep) {
      pilot.Step();
      range.Look();
      const double now = Ship()->GetCurrentHpPercentage();
      taken += std::max(health - now, 0.0);
      health = now;
      if (!Hub().IsPreLoseGame()) continue;
      Hub().Revive();
      game.Release();
      game.Steps(1);
      game.Press({0.5, 0.22});
    }
    std::printf("enemy %s: takes %.0f%%, %d bullets, %d hits%s\n", numbers[i].c_str(), taken, range.Bullets(),
                range.Hits(), taken > kMost ? " (UNFAIR)" : "");
    return int(taken > kMost);
  });
}
