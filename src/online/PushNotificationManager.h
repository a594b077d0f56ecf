#pragma once

#include <functional>
#include <string>

// Reminders that the device shows while the game is closed: ten, one a day.
class PushNotificationManager {
 public:
  static void RegisterChannel();
  static void ScheduleDailyPush();
  static void ScheduleNotification(int id, const std::string& channel, const std::string& title,
                                   const std::string& message, double delay);
  static void CancelLocalNotification(int id);
  static void CancelAllLocalNotification();
  static void ClearAllPush() { CancelAllLocalNotification(); }
  static void ScheduledFullLivePush(double seconds) {}
  static void ClearOldFullLivesPush() {}
  static void AskNotificationPermission() {}
};

// The platform's games service, which this game doesn't use.
class GPGManager {
 public:
  static void SignIn(std::function<void()> callback) {}
  static bool IsSignedIn() { return false; }
  static void ShowLeaderboard() {}
  static void SubmitScore(int score, std::function<void(bool)> callback = {}) {}
};
