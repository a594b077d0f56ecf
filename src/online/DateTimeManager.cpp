/*
 * Asks a web page for nothing but the date header of its reply, and keeps that moment together
 * with the game time at which it was told, so that later readings need only the game time passed
 * since. Creation starts the first fetch; after that EachFrame watches the device's clock against
 * the steps of the game and asks again when the two drift apart. Until a reply comes, the device's
 * own local time serves.
 */
#include "online/DateTimeManager.h"

#include <cstring>

#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Web.h"

REGISTER(DateTimeManager)

namespace {

constexpr const char* kTimeServer = "https://www.example.com/"; // any page: only the reply's date counts

// "Tue, 05 Mar 2024 10:15:30 GMT"
bool ParseHttpDate(const std::string& text, DateTime& utc) {
  static const char* const months = "JanFebMarAprMayJunJulAugSepOctNovDec";
  char name[4]{}, zone[4]{};
  int day, year, hour, minute, second;
  if (std::sscanf(text.c_str(), "%*3s, %2d %3s %4d %2d:%2d:%2d %3s", &day, name, &year, &hour, &minute, &second,
                  zone) != 7)
    return false;
  const char* month = std::strstr(months, name);
  // The offset must be a multiple of 3, or "anF" would pass as a month. "Mar" is found at 6, and 6
  // / 3 + 1 gives 3.
  if (!month || std::strlen(name) != 3 || (month - months) % 3 || std::strcmp(zone, "GMT")) return false;
  char iso[32];
  std::snprintf(iso, sizeof iso, "%04d-%02d-%02dT%02d:%02d:%02d", year, int(month - months) / 3 + 1, day, hour, minute,
                second);
  return DateTime::Parse(iso, utc);
}

// How far the device's clock is ahead of the game's steps.
double DeviceAhead() { return Clock::Utc().Unix() - Time::RealNow; }

Ref<DateTimeManager> m_Instance;

}

DateTime DateTimeManager::Now() { return m_Instance ? m_Instance->GetDateTimeNow() : Clock::Local(); }

void DateTimeManager::Created() {
  SetInstance(this);
  m_Instance = this;
  GetObject()->KeepAcrossScenes();
  LoadTimeCurrent();
}

void DateTimeManager::EachFrame() {
  // The computer has slept, or somebody has turned its clock.
  constexpr double kMost = 60; // seconds
  // LoadTimeCurrent notes the new distance before it fetches, so one jump asks once and not in
  // each frame.
  if (std::abs(DeviceAhead() - m_DeviceAhead) > kMost) LoadTimeCurrent();
}

void DateTimeManager::SetTime(DateTime now) {
  m_GoogleDateTime = now;
  m_ToldAt = Time::Now;
}

void DateTimeManager::LoadTimeCurrent() {
  m_DeviceAhead = DeviceAhead();
  const Ref<DateTimeManager> self = this;
  Fetch({.url = kTimeServer}, [self](const WebReply& reply) {
    if (!self) return;
    self->IsConnectedTimeToNetwork = reply.status != 0;
    if (!reply.status) {
      Log::Info("Get date time error. " + reply.error);
      self->SetTime(Clock::Local());
      return;
    }
    const auto date = reply.headers.find("date");
    DateTime utc;
    if (date != reply.headers.end() && ParseHttpDate(date->second, utc))
      self->SetTime(utc.AddSeconds(Clock::OffsetSeconds()));
  });
}
