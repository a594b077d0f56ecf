#pragma once

#include <algorithm>
#include <string>
#include <vector>

#include "engine/Random.h"

// A number that is drawn anew each time.
struct EnemyDraw {
  double low = 0, high = 0;
  bool isWhole = false;
  double operator()() const { return isWhole ? RandomInt(int(low), int(high) + 1) : RandomFloat(low, high); }
};

// One step of an attack. The guns are those of the template, in its order.
struct EnemyStep {
  enum Kind { FIRE, CHARGE, PREFIRE, FIRE_EFFECT, PLAY, PAUSE, IN_TURN, DELAY, REST } kind;
  std::vector<int> guns = {}; // none: all
  EnemyDraw seconds = {};
  std::string clip = {};
};

// How many guns a template needs for these steps.
inline int CountGuns(const std::vector<int>& guns) {
  return guns.empty() ? 0 : *std::max_element(guns.begin(), guns.end()) + 1;
}
inline int CountGuns(const std::vector<EnemyStep>& attack) {
  int count = 0;
  for (const EnemyStep& step : attack)
    if (step.kind != EnemyStep::REST) count = std::max(count, CountGuns(step.guns));
  return count;
}
