#pragma once

#include "core/StateMachine.h"
#include "engine/Routine.h"
#include "engine/Time.h"

// The waits of the game's routines, in game time. A wait is a small value, so waiting costs no allocation.
class Yielders {
 public:
  static Wait Get(double seconds) { return Seconds(seconds); }
  // The wait of a fight: stands still while the game is paused.
  static Wait InFight(double seconds) {
    constexpr double kRounding = 1e-9; // the clock is a sum of steps
    return Until([left = seconds - kRounding]() mutable { return !IsGamePaused() && (left -= Time::Delta) <= 0; });
  }
  static Wait EndOfFrame() { return ::EndOfFrame(); }
};
