/*
 * Books a run of daily reminders with NotificationsPort and turns each delay in seconds into a
 * time on the local clock.
 */
#include "online/PushNotificationManager.h"

#include "engine/Random.h"
#include "game/Shortcuts.h"
#include "online/ports/NotificationsPort.h"

namespace {

constexpr const char* notify_channel_DailyRemind = "DailyRemind";
constexpr int kFirstReminder = 376, kReminders = 7; // texts
constexpr int kDays = 10;

}

void PushNotificationManager::RegisterChannel() {
  NotificationsPort& port = NotificationsPort::Get();
  port.RegisterChannel({notify_channel_DailyRemind, "Daily Remind", "Daily Remind for player"});
  port.RegisterChannel({"SupplyBox", "Supply Box", "Remind player when free supply box available"});
}

void PushNotificationManager::ScheduleDailyPush() {
  // Clears the last plan, so that repeated calls don't pile up reminders. It also drops
  // notifications that others have scheduled through this class.
  CancelAllLocalNotification();
  // The day is the notification's id too, so this plan takes the ids 1 to 10. Day 3 is due after 3
  // * 86400 = 259200 seconds.
  for (int day = 1; day <= kDays; ++day)
    ScheduleNotification(day, notify_channel_DailyRemind, "Emberwing",
                         GameText(kFirstReminder + RandomInt(0, kReminders)), day * 86400.0);
}

void PushNotificationManager::ScheduleNotification(int id, const std::string& channel, const std::string& title,
                                                   const std::string& message, double delay) {
  // An empty channel falls back to the daily one.
  NotificationsPort::Get().Schedule(
      {id, channel.empty() ? notify_channel_DailyRemind : channel, title, message, Clock::Local().AddSeconds(delay)});
}

void PushNotificationManager::CancelLocalNotification(int id) { NotificationsPort::Get().Cancel(id); }
void PushNotificationManager::CancelAllLocalNotification() { NotificationsPort::Get().CancelAll(); }
