#pragma once

#include <memory>
#include <string>

#include "engine/DateTime.h"

class EventShop;
struct Season;

// The seasonal events.
enum class GAME_EVENT_TYPE { NONE, HALLOWEEN, CHRISMAS, LOST_RING, COOP, DARK_RISE };

// "14d 22h", and "21:12:58" on the last day.
std::string EventTimeText(double seconds);

// One coming of an event, in which its packs and bosses are there anew.
struct EventEdition {
  const char* counter; // the setting that holds the last one seen; the calendar and the makers count on their own
  int number;
};

// Which seasonal event runs, until when, and its shop. Remote configuration decides.
class GameEventManager {
 public:
  static GameEventManager* Instance();

  void UpdateEventRemoteConfig();
  void SetEvent(int eventID);
  void SetupEvent();                   // raises "UpdateSeason"
  void Update();                       // ends the event in time, and goes on with the calendar
  void StartNow(GAME_EVENT_TYPE type); // until the next remote values, for who builds its screens

  bool IsServerEventEnd(GAME_EVENT_TYPE type) const { return type != m_ServerEventType || IsEventEnd(); }
  bool IsInHalloweenEvent() const { return !IsServerEventEnd(GAME_EVENT_TYPE::HALLOWEEN); }
  bool IsInChristmasEvent() const { return !IsServerEventEnd(GAME_EVENT_TYPE::CHRISMAS); }
  bool IsInLostRingEvent() const { return !IsServerEventEnd(GAME_EVENT_TYPE::LOST_RING); }
  bool IsInDarkRiseEvent() const { return !IsServerEventEnd(GAME_EVENT_TYPE::DARK_RISE); }
  bool IsInEvent() const { return m_ServerEventType != GAME_EVENT_TYPE::NONE; } // whatever the date
  bool IsEventEnd() const;                                                      // whatever the type
  GAME_EVENT_TYPE GetCurrentEventType() const { return m_ServerEventType; }
  const Season* GetRunningSeason() const; // null when none runs, or one without a currency
  const Season* GetOpenSeason() const;    // the same, but null as well for a player who isn't far enough for it
  const std::shared_ptr<EventShop>& GetCurrentEventShop() const { return m_ServerEventShop; }
  std::string GetCountdown() const; // "Ends in 14d 22h"; nothing when no end is known
  const EventEdition& GetEdition() const { return m_Edition; }
  std::string GetRemainingTimeEvent(GAME_EVENT_TYPE type) const; // of the running event, whichever is asked for

 private:
  void FollowCalendar();

  GAME_EVENT_TYPE m_ServerEventType = GAME_EVENT_TYPE::NONE;
  std::shared_ptr<EventShop> m_ServerEventShop;
  DateTime m_EventEndTime; // local
  bool m_IsByCalendar = false;
  EventEdition m_Edition{"game_event_time", 0};
};
