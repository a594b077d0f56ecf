#pragma once

#include <compare>
#include <cstdint>
#include <string>

class Data;

constexpr double kDay = 86400; // seconds

// A date and time of day without a time zone, to the millisecond. Written as "2026-12-22T23:46:37.250",
// whatever the device's language.
class DateTime {
 public:
  constexpr DateTime() = default; // 0001-01-01T00:00:00
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);
  static constexpr DateTime FromMilliseconds(int64_t sinceYearOne) {
    DateTime t;
    t.m_Milliseconds = sinceYearOne;
    return t;
  }
  static DateTime FromUnix(double seconds);

  int Year() const;
  int Month() const;
  int Day() const;
  int Hour() const { return int(m_Milliseconds / 3'600'000 % 24); }
  int Minute() const { return int(m_Milliseconds / 60'000 % 60); }
  int Second() const { return int(m_Milliseconds / 1000 % 60); }
  int DayOfWeek() const { return int((m_Milliseconds / 86'400'000 + 1) % 7); } // Sunday is 0
  int DayOfYear() const;
  DateTime Date() const { return FromMilliseconds(m_Milliseconds / 86'400'000 * 86'400'000); }

  DateTime AddSeconds(double seconds) const;
  DateTime AddHours(double hours) const { return AddSeconds(hours * 3600); }
  DateTime AddDays(double days) const { return AddSeconds(days * kDay); }
  double operator-(DateTime other) const { return double(m_Milliseconds - other.m_Milliseconds) / 1000; } // seconds
  auto operator<=>(const DateTime&) const = default;

  int64_t Milliseconds() const { return m_Milliseconds; }
  double Unix() const;
  std::string Text() const;
  // False, and `time` stays, when the text is no date. Takes the fixed form with or without time of day.
  static bool Parse(const std::string& text, DateTime& time);
  Data ToData() const;
  bool FromData(const Data& data);

 private:
  int64_t m_Milliseconds = 0;
};

// The device's clock, replaceable so that a test can travel in time.
class Clock {
 public:
  static DateTime Utc();
  static DateTime Local();
  static double OffsetSeconds();                           // local time minus universal time
  static void Set(DateTime utc, double offsetSeconds = 0); // from here it advances with the steps of the game
  static void UseDevice();
};
