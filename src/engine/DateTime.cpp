/*
 * Converts between calendar dates, Unix time, text and one count of milliseconds since the start
 * of year 1, and tells the current time. The calendar arithmetic is left to std::chrono, which
 * counts days from 1970, so kUnixDays shifts between the two origins. Clock asks the device until
 * Set stores a time in g_Clock; from then on it adds the growth of Time::RealNow, until UseDevice
 * clears it.
 */
#include "engine/DateTime.h"

#include <chrono>
#include <cstdio>
#include <ctime>

#include "engine/Data.h"
#include "engine/Time.h"

namespace {

using namespace std::chrono;

constexpr int64_t kDayMilliseconds = 86'400'000;
constexpr int kUnixDays = 719'162; // from 0001-01-01 to 1970-01-01

year_month_day Calendar(int64_t milliseconds) { return sys_days(days(milliseconds / kDayMilliseconds - kUnixDays)); }

struct {
  bool isSet = false;
  DateTime utc;
  double offset = 0, setAt = 0;
} g_Clock;

}

// 0001-01-02 01:00:00 gives one day, 86,400,000, plus 3,600,000, so 90,000,000. The parts aren't
// checked here; Parse does that before it calls this.
DateTime::DateTime(int year, int month, int day, int hour, int minute, int second) {
  const sys_days date = std::chrono::year(year) / month / day;
  m_Milliseconds = (date.time_since_epoch().count() + kUnixDays) * kDayMilliseconds + hour * 3'600'000LL +
                   minute * 60'000LL + second * 1000LL;
}

DateTime DateTime::FromUnix(double seconds) {
  return FromMilliseconds(kUnixDays * kDayMilliseconds + int64_t(seconds * 1000));
}
double DateTime::Unix() const { return double(m_Milliseconds - kUnixDays * kDayMilliseconds) / 1000; }

int DateTime::Year() const { return int(Calendar(m_Milliseconds).year()); }
int DateTime::Month() const { return int(unsigned(Calendar(m_Milliseconds).month())); }
int DateTime::Day() const { return int(unsigned(Calendar(m_Milliseconds).day())); }
int DateTime::DayOfYear() const {
  return int((m_Milliseconds - DateTime(Year(), 1, 1).m_Milliseconds) / kDayMilliseconds) + 1;
}

DateTime DateTime::AddSeconds(double seconds) const {
  // Clamping happens while the sum is still a double, so a huge step ends at a limit instead of
  // overflowing int64_t. Doubles hold whole milliseconds exactly in this range.
  constexpr double kLast = 3'652'059.0 * kDayMilliseconds - 1; // the end of the year 9999
  return FromMilliseconds(int64_t(std::clamp(double(m_Milliseconds) + seconds * 1000, 0.0, kLast)));
}

std::string DateTime::Text() const {
  char text[40];
  std::snprintf(text, sizeof text, "%04d-%02d-%02dT%02d:%02d:%02d.%03d", Year(), Month(), Day(), Hour(), Minute(),
                Second(), int(m_Milliseconds % 1000));
  return text;
}

bool DateTime::Parse(const std::string& text, DateTime& time) {
  int year, month, day, hour = 0, minute = 0, second = 0, part = 0;
  // sscanf returns how many parts it read. Three make a date, and parts of the time that are
  // absent keep their 0. ok() then rejects days such as 30 February.
  const int count =
      std::sscanf(text.c_str(), "%4d-%2d-%2dT%2d:%2d:%2d.%3d", &year, &month, &day, &hour, &minute, &second, &part);
  if (count < 3 || year < 1 || year > 9999 || !(std::chrono::year(year) / month / day).ok()) return false;
  if (hour < 0 || hour > 23 || minute < 0 || minute > 59 || second < 0 || second > 59 || part < 0) return false;
  time = FromMilliseconds(DateTime(year, month, day, hour, minute, second).m_Milliseconds + part);
  return true;
}

Data DateTime::ToData() const { return Text(); }
bool DateTime::FromData(const Data& data) { return Parse(data.Text(), *this); }

DateTime Clock::Utc() {
  if (g_Clock.isSet) return g_Clock.utc.AddSeconds(Time::RealNow - g_Clock.setAt);
  return DateTime::FromUnix(double(duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count()) / 1000);
}

DateTime Clock::Local() { return Utc().AddSeconds(OffsetSeconds()); }

double Clock::OffsetSeconds() {
  if (g_Clock.isSet) return g_Clock.offset;
  const std::time_t now = std::time(nullptr);
  std::tm local{};
  localtime_r(&now, &local);
  // Seconds east of universal time, summer time included: 3600 for one hour ahead.
  return double(local.tm_gmtoff);
}

void Clock::Set(DateTime utc, double offsetSeconds) { g_Clock = {true, utc, offsetSeconds, Time::RealNow}; }
void Clock::UseDevice() { g_Clock = {}; }
