/*
 * Does the arithmetic helpers, rounding and text forms of numbers kept as a mantissa and a power
 * of 1000. Most methods bring the number to its normal form first, then work on mantissa and power
 * separately. The display forms cut digits and can't be read back exactly; ToString and
 * ParseFromCharacterFormat are the pair for storing, and FromData builds on the latter.
 */
#include "core/BigNumber.h"

#include <charconv>
#include <stdexcept>

#include "core/Format.h"
#include "core/ToInt.h"

namespace {

constexpr int kLastRank = 30; // "zz"

// "", K, M, B, T, then the doubled letters. Beyond "zz" it is an exponent of ten, which reads back as well.
std::string Rank(int power) {
  // Power 5 is "aa", 30 is "zz", and 31 becomes "e93".
  if (power <= 0) return "";
  if (power <= 4) return std::string(1, "KMBT"[power - 1]);
  if (power <= kLastRank) return std::string(2, static_cast<char>('a' + power - 5));
  return "e" + std::to_string(power * 3);
}

double Rounded(double value, int decimals) { // halves to the even neighbour
  const double scale = std::pow(10.0, decimals);
  return std::nearbyint(value * scale) / scale;
}

// Cut to a whole number: 1.001 thousands are 1001, though their product is a hair less.
double Whole(double value) {
  // Infinity and NaN fail the comparison and pass through trunc unchanged.
  const double nearest = std::nearbyint(value);
  return std::abs(value - nearest) <= std::abs(value) * 1e-12 ? nearest : std::trunc(value);
}

// At most `longCut` characters with a point near the front, and three without. It cuts, and doesn't round again.
std::string ShortForm(BigNumber number, int decimals, size_t longCut, std::string_view gap) {
  number = number.Normalize();
  number.v = Rounded(number.v, decimals);
  // Without this step the text "1000" would be cut to "100".
  number = number.Normalize(); // 999.9996 has become 1000
  std::string text = TextOf(number.v);
  // 12.3456K was rounded to 12.346 and, with a longCut of 5, becomes 12.34K; 123.456K becomes
  // 123K.
  text.resize(std::min(text.size(), text.find('.') <= 2 ? longCut : 3));
  if (text.ends_with('.')) text.pop_back();
  return text + std::string(gap) + Rank(number.m);
}

std::string WholeOrShort(const BigNumber& number, double limit) {
  const double whole = Whole(number.ToDouble());
  return whole < limit ? std::to_string(ToInt(whole)) : ShortForm(number, 3, 5, "");
}

}

BigNumber BigNumber::Normalize() const {
  BigNumber n = *this;
  // Dividing infinity by 1000 leaves infinity, so the last loop would never end.
  if (!std::isfinite(n.v)) return n;
  for (; n.v < 1 && n.m > 0; --n.m) n.v *= 1000;
  for (; n.v >= 1000; ++n.m) n.v /= 1000;
  return n;
}

BigNumber BigNumber::pow(int exponent) const {
  if (exponent < 0) throw std::domain_error("Negative exponent");
  if (exponent == 0) return 1;
  const BigNumber base = Normalize();
  BigNumber result = base;
  // Each product is normalized, so the mantissa stays small while the power grows: 2K to the third
  // is 8B. Zero and infinity end the loop early, as they no longer change.
  for (int i = 1; i < exponent && std::isfinite(result.v) && result.v != 0; ++i) result *= base;
  return result;
}

BigNumber BigNumber::sqrt() const {
  // An odd power lends one factor of 1000 to the mantissa, so that the rest can be halved: 90K
  // becomes the root of 90000, which is 300, and 4M becomes 2K.
  return m % 2 ? BigNumber(std::sqrt(v * 1000), m / 2) : BigNumber(std::sqrt(v), m / 2);
}

// Each power shifts the point by three places: 1.2345678K keeps three decimals and becomes 1.235K,
// or 1235. More than 15 decimals would exceed what a double holds.
BigNumber BigNumber::RoundToInt() const { return {Rounded(v, 3 * std::min(m, 5)), m}; }

double BigNumber::ToDouble() const {
  double value = v;
  for (int i = 0; i < m && std::isfinite(value) && value != 0; ++i) value *= 1000;
  return value;
}

// The leading colons pick the free function; without them the name would mean this method.
int BigNumber::ToInt() const { return ::ToInt(Whole(ToDouble())); }

int64_t BigNumber::ToLong() const {
  const double value = Whole(ToDouble());
  if (std::isnan(value)) return 0;
  // The limit is 2 to the 63rd, one more than INT64_MAX, which a double can't hold exactly.
  // Converting a value from there on would be undefined, hence the comparison with equality.
  return value >= 9.2233720368547758e18 ? INT64_MAX : value <= -9.2233720368547758e18 ? INT64_MIN : int64_t(value);
}

std::string BigNumber::ToString() const {
  const BigNumber n = Normalize();
  return TextOf(n.v) + Rank(n.m);
}

std::string BigNumber::ToString2() const { return WholeOrShort(*this, 10'000'000); }
std::string BigNumber::ToString3() const { return WholeOrShort(*this, 1000); }
std::string BigNumber::ToCharacterFormat() const { return ShortForm(*this, 2, 4, " "); }

std::optional<BigNumber> BigNumber::ParseFromCharacterFormat(std::string_view text) {
  int power = 0;
  // The rank is searched anywhere but removed from the end. In "5K1" that leaves "5K", which the
  // check for the full length below then refuses.
  for (int i = 1; i <= kLastRank && !power; ++i)
    if (const std::string rank = Rank(i); text.find(rank) != text.npos) {
      power = i;
      text.remove_suffix(rank.size());
    }
  const auto isBlank = [](char c) { return c == ' ' || c == '\t' || c == '\n' || c == '\r'; };
  while (!text.empty() && isBlank(text.front())) text.remove_prefix(1);
  while (!text.empty() && isBlank(text.back())) text.remove_suffix(1);
  double value = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
  if (error != std::errc() || end != text.data() + text.size() || !std::isfinite(value)) return {};
  return BigNumber(value, power);
}

bool BigNumber::FromData(const Data& data) {
  if (data.IsNumber()) {
    *this = data.Decimal();
    return true;
  }
  const auto number = data.IsText() ? ParseFromCharacterFormat(data.Text()) : std::nullopt;
  // Text that can't be read leaves the old value in place.
  if (number) *this = *number;
  return number.has_value();
}
