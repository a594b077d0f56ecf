#include "combat/Stage.h"

#include "game/GameManager.h"
#include "game/RunningLevel.h"

Enemy* Stage::Spawn(const std::string& name, Vec2 position, int id, int level) {
  Hub().Level().StopRoutines(); // whoever has beaten a boss before would have won
  Hub().Level().IsDecided = false;
  if (id == 0) id = std::atoi(name.c_str() + name.find_first_of("0123456789"));
  return SpawnEnemy({.name = name, .id = id, .level = level, .position = position});
}
