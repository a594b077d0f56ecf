#pragma once

#include "core/StateMachine.h"
#include "engine/Routine.h"
#include "engine/Time.h"

// The waits of the game's routines, in game time. A wait is a small value, so waiting costs no allocation.
class Yielders {
 public:
  static Wait Get(double seconds) { return Seconds(seconds); }
  // Doesn't end while the game is paused. What comes one after the other in a fight would else come in a heap.
  static Wait InFight(double seconds) {
    constexpr double kRounding = 1e-9; // the clock is a sum of steps
    return Until([end = Time::Now + seconds - kRounding] { return Time::Now >= end && !IsGamePaused(); });
  }
  static Wait EndOfFrame() { return ::EndOfFrame(); }
};
