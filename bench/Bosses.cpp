// Each boss against a careful pilot in a ship that is a match for it: how long the fight lasts, what the ship takes,
// and the longest while in which nothing happens. build/bosses keeps its moments. BOSSES="25 BossMini24" fights these
// only.

#include <cstdio>
#include <cstdlib>
#include <sstream>

#include "Figure.h"
#include "Pilot.h"
#include "combat/bosses/Boss.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/player/Fighter.h"
#include "combat/weapons/MainPart.h"
#include "engine/Strip.h"
#include "engine/Time.h"
#include "game/Campaign.h"
#include "workbench/Range.h"
#include "workbench/Workbench.h"

namespace {

constexpr double kShortest = 40, kLongest = 90, kSilence = 4, kPatience = 240, kMoment = 6; // seconds

struct Duel {
  double seconds = 0, silence = 0;
  int hits = 0, losses = 0, blows = 0; // ships lost, and those of them at one blow
};

Boss* FindBoss() {
  for (IngameObject* enemy : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY))
    if (Boss* boss = enemy->Get<Boss>()) return boss;
  return nullptr;
}

// Also one that has thrown itself at the ship.
bool IsFiring(const Boss& boss) {
  return std::ranges::any_of(boss.m_MainParts, [&boss](const auto& gun) {
    return gun && (!gun->IsShotFinished() || Vec2::Distance(gun->Position(), boss.Position()) > 5);
  });
}

Duel Fight(const std::string& name) {
  Campaign game;
  Duel duel;
  if (!Workbench::Open({"boss", name})) return duel;
  Pilot pilot(game);
  Ref<Boss> boss;
  game.Press({0.5, 0.22});
  game.WaitFor([&boss] { return (boss = FindBoss()) && !boss->IsHoldingFire; }, 30);
  Range range;
  Strip strip;
  int bullets = 0;
  double health = 100;
  for (double quiet = 0; boss && !boss->IsDead() && duel.seconds < kPatience; duel.seconds += Time::kStep) {
    pilot.Step();
    game.Steps(1);
    range.Look();
    const bool isQuiet = range.Bullets() == bullets && boss && !IsFiring(*boss);
    bullets = range.Bullets();
    quiet = isQuiet ? quiet + Time::kStep : 0;
    duel.silence = std::max(duel.silence, quiet);
    if (std::fmod(duel.seconds, kMoment) < Time::kStep) strip.Add();
    if (!Hub().IsPreLoseGame()) {
      health = Ship()->GetCurrentHpPercentage();
      continue;
    }
    ++duel.losses;
    duel.blows += health > 40;
    Hub().Revive();
    game.Release();
    game.Steps(1);
    game.Press({0.5, 0.22});
  }
  duel.hits = range.Hits();
  for (int i = 0; i < 3; ++i) { // its end
    game.Wait(1.3);
    strip.Add();
  }
  strip.Save("build/bosses/" + name + ".png");
  return duel;
}

std::vector<std::string> Names() {
  std::vector<std::string> names;
  if (const char* wanted = std::getenv("BOSSES")) {
    std::istringstream words(wanted);
    for (std::string word; words >> word;) names.push_back(word);
  } else {
    for (int world = 1; world <= 40; ++world) names.push_back(std::to_string(world));
  }
  return names;
}

}

FIGURE(bosses_out_of_bounds, 0) {
  const std::vector<std::string> names = Names();
  return InProcesses(names.size(), [&names](size_t i) {
    const Duel duel = Fight(names[i]);
    const bool isGood = duel.seconds >= kShortest && duel.seconds <= kLongest && duel.silence <= kSilence;
    std::printf("boss %s: %.0f s, quiet for %.1f s at most, %d hits taken, %d ships lost (%d at one blow)%s\n",
                names[i].c_str(), duel.seconds, duel.silence, duel.hits, duel.losses, duel.blows,
                isGood ? "" : " (OUT OF BOUNDS)");
    return !isGood;
  });
}
