#pragma once

#include "core/Singleton.h"
#include "engine/DateTime.h"
#include "engine/Time.h"

// The clock of everything timed. It takes the date from a web server, so that turning the device's clock moves no
// timer, and advances it by game time between fetches.
class DateTimeManager : public Singleton<DateTimeManager> {
 public:
  static DateTime Now(); // local; the device's clock while there is no instance

  void Created() override;
  void EachFrame() override;
  DateTime GetDateTimeNow() const { return m_GoogleDateTime.AddSeconds(Time::Now - m_ToldAt); }
  void LoadTimeCurrent(); // asks again

  bool IsConnectedTimeToNetwork = false; // the last answer came from the network

 private:
  void SetTime(DateTime now);

  DateTime m_GoogleDateTime = Clock::Local(); // as it was told
  double m_ToldAt = Time::Now;
  double m_DeviceAhead = 0; // of the game's steps, when the time was last asked for
};
