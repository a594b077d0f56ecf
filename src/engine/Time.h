#pragma once

#include <cstdint>

// The step's times. Game time is scaled (a scale of 0 stops it while the loop runs on); real time isn't.
struct Time {
  static constexpr double kStep = 1.0 / 60;
  static inline double Delta = kStep;
  static inline double Now = 0;
  static inline double RealDelta = kStep;
  static inline double RealNow = 0;
  static inline double Scale = 1;
  static inline int64_t Step = 0; // steps since the start
};
