/*
 * Turns numbers and text into what is shown to the player. The functions keep no state and don't
 * need each other's results. Trimmed returns a view into the text it was given, so that text must
 * outlive the result; the others return strings of their own.
 */
#include "core/Format.h"

#include <charconv>

#include "engine/Crypto.h"

namespace {

std::string Shortest(double value, int digits) {
  // The longest result, such as a negative number with 15 digits and a three-digit exponent, takes
  // 22 characters, so the buffer is never too short. With 15 digits, 0.1 + 0.2 gives 0.3.
  char text[32];
  return {text, std::to_chars(text, text + sizeof text, value, std::chars_format::general, digits).ptr};
}

}

std::string TextOf(double value) { return Shortest(value, 15); }
std::string TextOf(float value) { return Shortest(double(value), 7); }

std::string_view Trimmed(std::string_view text) {
  constexpr const char* kBlanks = " \t\r\n";
  const size_t start = text.find_first_not_of(kBlanks);
  return start == text.npos ? "" : text.substr(start, text.find_last_not_of(kBlanks) - start + 1);
}

std::string OneLine(std::string_view text, size_t longest) {
  std::u32string letters = CodePoints(text);
  std::ranges::transform(letters, letters.begin(), ShownLetter);
  // Letters that ShownLetter turned into zero go before the count, so they use up none of the
  // limit.
  std::erase(letters, U'\0');
  // The ellipsis counts as a letter: with a limit of 24, a text of 25 letters keeps 23 and gets
  // the ellipsis.
  if (letters.size() > longest) letters = letters.substr(0, longest - 1) + U'…';
  return Utf8(letters);
}

std::string FormatList(std::string_view pattern, const std::vector<std::string>& values) {
  std::string text;
  while (!pattern.empty()) {
    size_t index = 0;
    const size_t open = pattern.find('{');
    text += pattern.substr(0, open);
    if (open == pattern.npos) break;
    pattern.remove_prefix(open);
    const char* last = pattern.data() + pattern.size();
    const auto [end, error] = std::from_chars(pattern.data() + 1, last, index);
    // "{1}" with two values gives index 1 and stops at the brace. Otherwise only the opening brace
    // is copied, and the search goes on right behind it. Values are never searched, so braces
    // inside them stay.
    if (error == std::errc() && end != last && *end == '}' && index < values.size()) {
      text += values[index];
      pattern.remove_prefix(end + 1 - pattern.data());
    } else {
      text += '{';
      pattern.remove_prefix(1);
    }
  }
  return text;
}
