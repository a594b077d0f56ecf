#pragma once

#include <cmath>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/Data.h"

// Hit points, damage, gold and prices: a mantissa times a power of 1000, so that numbers far beyond an integer
// keep their precision and print short (12.34M, 5aa). Arithmetic gives the normal form: a mantissa from 1 to
// below 1000 when there is a power. A converted plain number keeps its whole value at power 0.
class BigNumber {
 public:
  double v = 0; // the mantissa
  int m = 0;    // the power of 1000

  constexpr BigNumber() = default;
  template <class N>
  requires std::is_arithmetic_v<N>
  constexpr BigNumber(N value) : v(double(value)) {}
  constexpr BigNumber(double mantissa, int power) : v(mantissa), m(power) {}

  BigNumber Normalize() const;

  friend BigNumber operator+(BigNumber a, BigNumber b) { return Aligned(a, b), BigNumber(a.v + b.v, a.m).Normalize(); }
  friend BigNumber operator-(BigNumber a, BigNumber b) { return Aligned(a, b), BigNumber(a.v - b.v, a.m).Normalize(); }
  friend BigNumber operator*(BigNumber a, BigNumber b) { return BigNumber(a.v * b.v, a.m + b.m).Normalize(); }
  friend BigNumber operator/(BigNumber a, BigNumber b) { return Aligned(a, b), BigNumber(a.v / b.v, 0).Normalize(); }
  BigNumber operator-() const { return {-v, m}; }
  BigNumber& operator+=(BigNumber b) { return *this = *this + b; }
  BigNumber& operator-=(BigNumber b) { return *this = *this - b; }
  BigNumber& operator*=(BigNumber b) { return *this = *this * b; }
  BigNumber& operator/=(BigNumber b) { return *this = *this / b; }
  BigNumber pow(int exponent) const; // throws for a negative one
  BigNumber sqrt() const;
  BigNumber max(BigNumber b) const { return *this > b ? *this : b; }
  BigNumber min(BigNumber b) const { return *this < b ? *this : b; }
  static BigNumber Clamp(BigNumber value, BigNumber low, BigNumber high) {
    return value > high ? high : value < low ? low : value;
  }
  BigNumber RoundToInt() const; // to a whole number, as far as the power allows

  // Equal means the same mantissa and the same power: 1000 and its normal form 1K are neither equal nor ordered.
  friend bool operator==(BigNumber a, BigNumber b) { return a.v == b.v && a.m == b.m; }
  friend bool operator>(BigNumber a, BigNumber b) { return Aligned(a, b), a.v > b.v; }
  friend bool operator<(BigNumber a, BigNumber b) { return b > a; }
  friend bool operator>=(BigNumber a, BigNumber b) { return a == b || a > b; }
  friend bool operator<=(BigNumber a, BigNumber b) { return a == b || a < b; }

  double ToDouble() const;
  int ToInt() const;      // truncated and clamped
  int64_t ToLong() const; // truncated and clamped

  std::string ToString() const;          // for saving: 1.5K
  std::string ToString2() const;         // for most displays: whole below ten million, then 12.34M
  std::string ToString3() const;         // for narrow displays: whole below a thousand, then 1.234K
  std::string ToCharacterFormat() const; // "1.5 K"
  // Reads what ToString wrote, and prices of the catalogue. Nothing when the text is no number.
  static std::optional<BigNumber> ParseFromCharacterFormat(std::string_view text);

  Data ToData() const { return ToString(); }
  bool FromData(const Data& data); // the text form or a plain number

 private:
  // Brings both to the larger power.
  static void Aligned(BigNumber& a, BigNumber& b) {
    for (; a.m < b.m; ++a.m) a.v /= 1000;
    for (; b.m < a.m; ++b.m) b.v /= 1000;
  }
};
