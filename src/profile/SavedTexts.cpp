#include "profile/SavedTexts.h"

#include <charconv>
#include <cmath>

#include "engine/Log.h"
#include "online/DateTimeManager.h"

DateTime SavedDate(std::string& text) {
  const DateTime now = DateTimeManager::Now();
  DateTime date = now;
  if (!DateTime::Parse(text, date) && !text.empty()) Log::Warn("A saved date can't be read and becomes now: " + text);
  date = std::min(date, now.AddDays(1));
  text = date.Text();
  return date;
}

bool ReadDecimal(std::string text, double& number) {
  std::ranges::replace(text, ',', '.'); // saves of some languages
  const char* end = text.data() + text.size();
  double value = 0;
  const auto [at, error] = std::from_chars(text.data(), end, value);
  if (error != std::errc() || at != end || !std::isfinite(value)) return false;
  number = value;
  return true;
}
