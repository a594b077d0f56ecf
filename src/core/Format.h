#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/BigNumber.h"

std::string TextOf(double value); // with up to 15 digits, and no more than it needs
std::string TextOf(float value);  // with up to 7
inline std::string TextOf(int value) { return std::to_string(value); }
inline std::string TextOf(int64_t value) { return std::to_string(value); }
inline std::string TextOf(std::string_view value) { return std::string(value); }
inline std::string TextOf(const BigNumber& value) { return value.ToString(); }

std::string_view Trimmed(std::string_view text); // without the blanks around it

// What another player has written, in one line of so many letters at most. A name has 24.
std::string OneLine(std::string_view text, size_t longest = 24);

// Puts the values in place of {0}, {1} and so on. A number without a value stays as it stands.
std::string FormatList(std::string_view pattern, const std::vector<std::string>& values);
template <class... Values>
std::string Format(std::string_view pattern, const Values&... values) {
  return FormatList(pattern, {TextOf(values)...});
}
