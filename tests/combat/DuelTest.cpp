/*
 * Stages one fight from a line of text and prints how it went, without asserting anything. The
 * text becomes a WantedDuel, which supplies the ship for the Battle, the level number, the limit
 * in seconds and the ids of the enemies. The level has to be entered before the enemies are
 * spawned, because their places are reckoned from the camera. After that a single loop steers,
 * advances the scene by a step and samples the bullets until one side is dead or the time is up.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <sstream>

#include "combat/Battle.h"
#include "combat/enemies/Enemy.h"
#include "combat/entities/IngameEntityManager.h"
#include "engine/Camera.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProgress.h"
#include "ui/base/UIID.h"

namespace {

// Any ship against any enemies, in the real battle scene without a level around them.
struct WantedDuel {
  Battle::Ship ship;
  int world = 1;      // whose sky is shown, and whose first level the enemies have
  int difficulty = 0; // 0 normal, 1 hard, 2 crazy
  int seconds = 20;   // at most
  std::vector<int> enemies;

  explicit WantedDuel(const std::string& text);
};

// Words and numbers: "ship 4 level 12 enemy 107 109".
WantedDuel::WantedDuel(const std::string& text) {
  std::istringstream words(text);
  for (std::string word; words >> word;) {
    int number = 0;
    // The ids are read until something isn't a number, which puts the stream into its failed
    // state. Without clear() the outer loop would end there: in "enemy 107 109 level 3" the words
    // after 109 would be lost.
    if (word == "enemy") {
      while (words >> number) enemies.push_back(number);
      words.clear();
      continue;
    }
    words >> number;
    // An unknown word is dropped together with its number. A word with no number behind it sets
    // its field to 0 and ends the reading.
    for (const auto& [name, field] : {std::pair{"ship", &ship.main},
                                      {"wingman", &ship.sub},
                                      {"core", &ship.core},
                                      {"level", &ship.level},
                                      {"rank", &ship.rank},
                                      {"skill", &ship.skill},
                                      {"world", &world},
                                      {"difficulty", &difficulty},
                                      {"seconds", &seconds}})
      if (word == name) *field = number;
  }
}

void EnterEmptyLevel(Battle& battle, int level, GameMode mode) {
  PlayerProgress& profile = MyProgress();
  profile.SetSelectedLevel(level);
  Templates::Add("levels/Level_" + std::to_string(level), Data::Table{{"MapGroup", Data::Table{}}});
  bool hasArrived = false;
  Hub().ChangeScene("Level_Scene", [&hasArrived] { hasArrived = true; });
  battle.WaitFor([&] { return hasArrived && !battle.IsOpen(UIID::LOADING) && !Hub().IsPauseGame(); });
  profile.SetCurrentGameMode(mode);
  battle.Wait(1);
}

// Dead enemies and emptied references add nothing, so 0 means that nobody is left.
double HpOf(const std::vector<Ref<Enemy>>& enemies) {
  double sum = 0;
  for (const Ref<Enemy>& enemy : enemies)
    if (enemy && !enemy->IsDead()) sum += enemy->GetHP().ToDouble();
  return sum;
}

}

// For the eye alone: DUEL="ship 4 level 12 enemy 107 109" lets them fight, takes pictures and says how it went. The
// finger keeps the ship below the nearest enemy.
TEST(Gallery, DISABLED_Duel) {
  const char* wanted = std::getenv("DUEL");
  const WantedDuel duel(wanted ? wanted : "enemy 109");
  Battle battle(duel.ship);
  // Five levels to a world: world 1 gives level 1, world 3 gives 3 * 5 - 4 = 11.
  const int level = duel.world * 5 - 4;
  EnterEmptyLevel(battle, level, static_cast<GameMode>(duel.difficulty));

  std::vector<Ref<Enemy>> foes;
  for (size_t i = 0; i < duel.enemies.size(); ++i) {
    const int id = duel.enemies[i];
    // Side by side around the middle, 2.5 apart: three enemies get x -2.5, 0 and 2.5.
    const Vec2 place{(double(i) - double(duel.enemies.size() - 1) / 2) * 2.5, Camera::kHeight / 2 + 1};
    // Ids above 500 are bosses: 520 becomes "Boss20", 107 "Enemy107".
    const std::string name = id > 500 ? "Boss" + std::to_string(id - 500) : "Enemy" + std::to_string(id);
    foes.emplace_back(SpawnEnemy({.name = name, .id = id, .level = level, .position = Camera::Position() + place}));
  }
  Fighter& ship = battle.GetShip();
  const double whole = HpOf(foes);
  size_t mostBullets = 0;
  int steps = 0;
  const auto start = std::chrono::steady_clock::now();
  battle.Press({0.5, 0.2});
  for (; steps < duel.seconds * 60 && HpOf(foes) > 0 && !ship.IsDead(); ++steps) {
    const IngameObject* nearest = IngameEntityManager::Instance()->GetNearestEnemy(ship.GetObject());
    // With no enemy to be found the finger goes to the middle.
    const double x = nearest ? Camera::ToView(nearest->Position()).x : 0.5;
    battle.Move({std::clamp(x, 0.1, 0.9), 0.2});
    battle.Steps(1);
    mostBullets = std::max(mostBullets, IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::BULLET).size());
    // Steps 100, 220 and 340 give duel-1, duel-2 and duel-3.
    if (steps % 120 == 100) battle.Picture("duel-" + std::to_string(steps / 120 + 1));
  }
  battle.Release();
  const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - start;
  std::cout << steps / 60.0 << " s, ship " << (ship.IsDead() ? 0 : ship.GetCurrentHpPercentage()) << " %, enemies "
            << HpOf(foes) * 100 / whole << " %, at most " << mostBullets << " bullets, "
            << taken.count() / std::max(steps, 1) << " ms a step\n";
}
