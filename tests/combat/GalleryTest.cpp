#include <gtest/gtest.h>

#include "Stage.h"
#include "data/ArtKit.h"
#include "engine/Camera.h"
#include "engine/Visuals.h"

namespace {

std::vector<std::string> Words(const char* variable) {
  std::istringstream text(std::getenv(variable) ? std::getenv(variable) : "");
  return std::vector<std::string>(std::istream_iterator<std::string>(text), {});
}

}

// For the eye alone: SHOW="Enemy107 Boss1" AT="2 4" takes pictures of them after so many seconds. With HIT="30" they
// lose so many percent of their hit points after each picture.
TEST(Gallery, DISABLED_Enemies) {
  Stage stage({.width = 540, .height = 960});
  for (const std::string& name : Words("SHOW")) {
    const Ref<Enemy> enemy = Stage::Spawn(name, {0, 10}, name == "Boss1" ? 501 : name == "EnemyRocket" ? 242 : 0);
    double now = 0;
    for (const std::string& time : Words("AT")) {
      stage.Wait(std::stod(time) - now);
      now = std::stod(time);
      stage.Picture(name + "-" + time);
      if (!enemy) continue;
      for (const std::string& percent : Words("HIT"))
        enemy->OnHit(enemy->GetMaxHP() * (std::stod(percent) / 100), enemy->Position(), "");
      std::cout << name << " after " << time << " s: " << enemy->CurrentStateName() << " at " << enemy->Position().x
                << ", " << enemy->Position().y << " seen from " << Camera::Position().y << "\n";
    }
    if (enemy) enemy->Execute();
    stage.Wait(4);
  }
}

// SHEET="medium_107 gun_3" draws pictures side by side.
TEST(Gallery, DISABLED_Pictures) {
  Harness stage({.width = 1080, .height = 1920, .startsGame = false});
  ArtKit::Install();
  int place = 0;
  for (const std::string& name : Words("SHEET")) {
    Object* object = Object::Make(name);
    object->SetPosition({-4.2 + 2.1 * (place % 5), 8.2 - 2.3 * (place / 5)});
    object->Add<Sprite>()->Image = Picture(name);
    ++place;
  }
  stage.Steps(2);
  stage.Picture("sheet");
}
