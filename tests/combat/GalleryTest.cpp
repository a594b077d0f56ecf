/*
 * Draws pictures of fights and of single sprites, steered by environment variables instead of
 * fixed expectations. Both tests have the DISABLED_ prefix, so googletest leaves them out unless
 * it is told to run disabled tests too. One battle with one ship serves all the names in SHOW, one
 * after the other.
 */
#include <gtest/gtest.h>

#include "combat/Battle.h"
#include "combat/Stage.h"
#include "data/ArtKit.h"
#include "engine/Camera.h"
#include "engine/Visuals.h"
#include "game/MapGroup.h"

namespace {

// Splits at white space. An unset variable gives no words, so the loops over SHOW, AT and SHEET
// then do nothing.
std::vector<std::string> Words(const char* variable) {
  std::istringstream text(std::getenv(variable) ? std::getenv(variable) : "");
  return std::vector<std::string>(std::istream_iterator<std::string>(text), {});
}

}

// A fight for the eye and for its figures: SHOW="Enemy107 Boss1" AT="2 4" takes pictures after so many seconds.
// SHIP="3 20" is the ship's id and level, LEVEL the enemies'. With HIT="30" they lose so many percent after each
// picture.
TEST(Gallery, DISABLED_Fights) {
  const std::vector<std::string> ship = Words("SHIP"), level = Words("LEVEL"), hits = Words("HIT");
  // A word that isn't there counts as 1, so SHIP="3" means ship 3 at level 1.
  const auto number = [](const std::vector<std::string>& words, size_t i) {
    return i < words.size() ? std::stoi(words[i]) : 1;
  };
  Battle battle({.main = number(ship, 0), .level = number(ship, 1)});
  if (const Ref<MapGroup>& level = GameManager::Instance()->m_MapGroup) level->GetObject()->Destroy();
  for (const std::string& name : Words("SHOW")) {
    const int id = name == "Boss1" ? 501 : name == "EnemyRocket" ? 242 : 0;
    const Ref<Enemy> enemy = Stage::Spawn(name, Camera::Position() + Vec2{0, 7}, id, number(level, 0));
    double now = 0;
    for (const std::string& time : Words("AT")) {
      // The times count from the enemy's arrival and must rise: "2 4" waits 2 seconds and then 2
      // more.
      battle.Wait(std::stod(time) - now);
      now = std::stod(time);
      battle.Picture(name + "-" + time);
      const int shipHp = int(battle.GetShip().GetCurrentHpPercentage());
      std::cout << name << " after " << time << " s: the ship has " << shipHp << " %, ";
      if (enemy && !enemy->IsDeactive())
        std::cout << "it has " << int(enemy->GetCurrentHpPercentage()) << " %, " << enemy->CurrentStateName() << '\n';
      else
        std::cout << "it is gone\n";
      // The share is of the full hit points, not of what is left, and it comes off after the
      // figures are printed.
      if (enemy && !hits.empty()) enemy->OnHit(enemy->GetMaxHP() * (std::stod(hits[0]) / 100), enemy->Position(), "");
      // Filled up again, so the next figure shows only what the ship lost since this picture.
      battle.GetShip().SetHp(battle.GetShip().GetMaxHP());
    }
    if (enemy && !enemy->IsDeactive()) enemy->Execute();
    battle.Wait(2);
  }
}

// SHEET="medium_107 gun_3" draws pictures side by side.
TEST(Gallery, DISABLED_Pictures) {
  Harness stage({.width = 1080, .height = 1920, .startsGame = false});
  ArtKit::Install();
  int place = 0;
  for (const std::string& name : Words("SHEET")) {
    Object* object = Object::Make(name);
    // Five to a row, by whole-number division: place 7 is column 2 of row 1, at (0, 5.9).
    object->SetPosition({-4.2 + 2.1 * (place % 5), 8.2 - 2.3 * (place / 5)});
    object->Add<Sprite>()->Image = Picture(name);
    ++place;
  }
  stage.Steps(2);
  stage.Picture("sheet");
}
