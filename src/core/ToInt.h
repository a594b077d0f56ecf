#pragma once

#include <cstdint>

// A number cut to a whole one towards zero; beyond the range it gives the nearest end, and 0 for not-a-number.
constexpr int ToInt(double value) {
  if (value != value) return 0;
  return value >= INT32_MAX ? INT32_MAX : value <= INT32_MIN ? INT32_MIN : int(value);
}
