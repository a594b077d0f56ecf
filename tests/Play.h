#pragma once

#include <cmath>

#include "engine/App.h"
#include "engine/Time.h"

// Lets an open game run for so many seconds, in no time and without drawing.
inline void Play(double seconds) {
  for (int steps = int(std::lround(seconds / Time::kStep)); steps > 0; --steps) App::Step(false);
}
