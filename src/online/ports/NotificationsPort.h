#pragma once

#include <string>

#include "engine/DateTime.h"
#include "online/ports/Port.h"

struct NotificationChannel {
  std::string id, name, description;
};

struct LocalNotification {
  int id = 0;
  std::string channel, title, text;
  DateTime fireTime; // local
};

// Reminders that the device itself shows later.
class NotificationsPort : public Port<NotificationsPort> {
 public:
  virtual void RegisterChannel(const NotificationChannel& channel) {} // important, with light, vibration and badge
  virtual void Schedule(const LocalNotification& notification) {}
  virtual void Cancel(int id) {}
  virtual void CancelAll() {}
};
