#pragma once

#include "engine/Routine.h"

// The waits of the game's routines, in game time. A wait is a small value, so waiting costs no allocation.
class Yielders {
 public:
  static Wait Get(double seconds) { return Seconds(seconds); }
  static Wait EndOfFrame() { return ::EndOfFrame(); }
};
