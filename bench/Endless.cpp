// An hour of the endless flight. Nothing may pile up: neither objects nor memory, nor the work of a step.
// ENDLESS_MINUTES=5 is a shorter one.

#include <cstdio>
#include <cstdlib>
#include <fstream>

#include "Figure.h"
#include "StrongPilot.h"
#include "combat/entities/IngameEntityManager.h"
#include "engine/Camera.h"
#include "engine/Object.h"

namespace {

constexpr int kSettled = 10; // minutes, until each pool has been as full as it gets

int ObjectsIn(const Object& object) {
  int count = 1;
  for (const Object* child : object.Children()) count += ObjectsIn(*child);
  return count;
}

int MegabytesInUse() {
  std::ifstream file("/proc/self/statm");
  int64_t whole = 0, inUse = 0;
  file >> whole >> inUse;
  return int(inUse * 4096 >> 20);
}

}

FIGURE(endless_growth, 1.5) {
  const char* wanted = std::getenv("ENDLESS_MINUTES");
  const int minutes = wanted ? std::atoi(wanted) : 60;
  Campaign game;
  StrongPilot::GiveShip();
  if (!game.Play(1, GameMode::NORMAL, PlayMode::PM_ENDLESS)) return 1e9;
  StrongPilot pilot(game);
  int settled = 0, most = 0;
  for (int minute = 1; minute <= minutes; ++minute) {
    const double start = Now(Count::WORK);
    for (int step = 0; step < 3600; ++step) pilot.Step();
    int objects = 0;
    for (const Object* root : Scene::Roots()) objects += ObjectsIn(*root);
    (minute <= kSettled ? settled : most) = std::max(minute <= kSettled ? settled : most, objects);
    std::printf("minute %d: %.2f ms a step, %d objects, %d MB, %d waves passed, %d kills, at height %.0f\n", minute,
                (Now(Count::WORK) - start) / 3600, objects, MegabytesInUse(), Hub().GetTotalPassedWave(),
                Profile().GetLastDestroyedEnemyEndlessMode(), Camera::Position().y);
    std::fflush(stdout);
  }
  return double(most) / std::max(settled, 1);
}
