#pragma once

#include <algorithm>
#include <initializer_list>

#include "core/ToInt.h"

// Counts stop at the largest number in place of starting again below zero.
inline void Raise(int& count, int amount) { count = ToInt(double(count) + amount); }

// Nobody owes anything, whatever a save says.
inline void FloorAtZero(std::initializer_list<int*> counts) {
  for (int* count : counts) *count = std::max(*count, 0);
}
