/*
 * Turns saved texts into dates and numbers, and remembers in the settings, under the text itself,
 * which nearer date stands in for one too far ahead.
 */
#include "profile/SavedTexts.h"

#include <charconv>
#include <cmath>

#include "engine/Files.h"
#include "engine/Log.h"
#include "online/DateTimeManager.h"

DateTime SavedDate(std::string& text) { return SavedDate(text, DateTimeManager::Now(), 1); }

DateTime SavedDate(std::string& text, DateTime now, int daysAhead) {
  DateTime date;
  if (!DateTime::Parse(text, date)) {
    if (!text.empty()) Log::Warn("A saved date can't be read and becomes now: " + text);
    text = now.Text();
    return now;
  }
  const std::string nearerKey = "nearer_than_" + text;
  const DateTime latest = now.AddDays(daysAhead);
  if (date <= latest) {
    Settings::Delete(nearerKey);
    return date;
  }
  DateTime nearer = latest;
  DateTime::Parse(Settings::GetText(nearerKey), nearer);
  nearer = std::min(nearer, latest);
  Settings::SetText(nearerKey, nearer.Text());
  return nearer;
}

bool ReadDecimal(std::string text, double& number) {
  // from_chars takes only a point, whatever the locale, so "1,5" must become "1.5" first.
  std::ranges::replace(text, ',', '.'); // saves of some languages
  const char* end = text.data() + text.size();
  double value = 0;
  const auto [at, error] = std::from_chars(text.data(), end, value);
  if (error != std::errc() || at != end || !std::isfinite(value)) return false;
  number = value;
  return true;
}
