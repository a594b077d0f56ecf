#pragma once

#include <cstdint>

// The game's one source of chance. A run with a given seed repeats exactly.
class Random {
 public:
  static void Seed(uint64_t seed);
  static uint64_t Next();
};

int RandomInt(int low, int end);             // the upper end excluded; `low` for an empty range
double RandomFloat(double low, double high); // both ends included
