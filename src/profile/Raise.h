#pragma once

#include "core/ToInt.h"

// Counts stop at the largest number in place of starting again below zero.
inline void Raise(int& count, int amount) { count = ToInt(double(count) + amount); }
