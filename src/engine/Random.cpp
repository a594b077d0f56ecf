/*
 * Turns one shared 64-bit state into integers and fractions; each draw moves it on, so the order
 * of calls decides what later ones return.
 */
#include "engine/Random.h"

#include <algorithm>

namespace {

uint64_t g_State = 0x9E3779B97F4A7C15;

}

void Random::Seed(uint64_t seed) { g_State = seed; }

uint64_t Random::Next() { // splitmix64
  uint64_t z = (g_State += 0x9E3779B97F4A7C15);
  z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
  z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
  return z ^ (z >> 31);
}

int RandomInt(int low, int end) {
  if (end <= low) return low;
  const uint64_t count = uint64_t(int64_t{end} - low);
  return int(low + int64_t(Random::Next() % count));
}

double RandomFloat(double low, double high) {
  // The top 53 bits fit a double exactly.
  constexpr uint64_t kTop = (uint64_t{1} << 53) - 1;
  return low + (high - low) * (double(Random::Next() >> 11) / double(kTop));
}
