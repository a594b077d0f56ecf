#include <gtest/gtest.h>

#include "combat/Battle.h"
#include "combat/enemies/Enemy.h"

namespace {

int Number(const char* variable, int otherwise) {
  const char* text = std::getenv(variable);
  return text ? std::atoi(text) : otherwise;
}

}

// For the eye alone: SHIPS="1 101" SUBS="3 7" LEVEL=45 RANK=3 BOOSTER=6 SUPER=1 ENEMY=107 AT=20 takes a picture of
// each pair in the fight, after tenths of a second.
TEST(Gallery, DISABLED_Ships) {
  std::istringstream ships(std::getenv("SHIPS") ? std::getenv("SHIPS") : "1 2 3 4 5 6 7 8 101 352");
  std::istringstream subs(std::getenv("SUBS") ? std::getenv("SUBS") : "1 2 3 4 5 6 7 8 299 1");
  for (int main = 1, sub = 1; ships >> main && subs >> sub;) {
    Battle battle({.main = main, .sub = sub, .level = Number("LEVEL", 45), .rank = Number("RANK", 3), .skill = 5});
    battle.GetShip().SetBooster(Number("BOOSTER", 4));
    if (Number("SUPER", 0)) battle.GetShip().TransformToSuper();
    if (const int enemy = Number("ENEMY", 0))
      for (const double x : {-3.5, 0.0, 3.5})
        SpawnEnemy({.name = "Enemy" + std::to_string(enemy), .id = enemy, .level = 45, .position = {x, 8}});
    battle.Wait(Number("AT", 20) / 10.0);
    battle.Picture("ship-" + std::to_string(main));
  }
}
