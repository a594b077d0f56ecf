/*
 * Keeps one copy of each text, so that equal texts share an address that Name can compare.
 */
#include "data/Name.h"

#include <set>

const std::string& Name::Kept(std::string_view text) {
  static const std::string none;
  if (text.empty()) return none;
  static std::set<std::string, std::less<>> texts; // its elements never move
  const auto found = texts.find(text);
  return found != texts.end() ? *found : *texts.emplace(text).first;
}
