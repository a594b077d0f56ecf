#include <gtest/gtest.h>

#include "Stage.h"
#include "engine/Camera.h"

// For the eye alone: SHOW="Enemy107 Enemy118" AT="2 4" takes pictures of them after so many seconds.
TEST(Gallery, DISABLED_Enemies) {
  const auto words = [](const char* variable) {
    std::istringstream text(std::getenv(variable) ? std::getenv(variable) : "");
    return std::vector<std::string>(std::istream_iterator<std::string>(text), {});
  };
  Stage stage({.width = 540, .height = 960});
  for (const std::string& name : words("SHOW")) {
    const Ref<Enemy> enemy = Stage::Spawn(name, {0, 10}, name == "Boss1" ? 501 : name == "EnemyRocket" ? 242 : 0);
    double now = 0;
    for (const std::string& time : words("AT")) {
      stage.Wait(std::stod(time) - now);
      now = std::stod(time);
      stage.Picture(name + "-" + time);
      if (enemy)
        std::cout << name << " after " << time << " s: " << enemy->CurrentStateName() << " at " << enemy->Position().x
                  << ", " << enemy->Position().y << " seen from " << Camera::Position().y << "\n";
    }
    if (enemy) enemy->Execute();
    stage.Wait(4);
  }
}
