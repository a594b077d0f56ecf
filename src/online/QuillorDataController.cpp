#include "online/QuillorDataController.h"

#include "engine/App.h"

QuillorDataController* QuillorDataController::Instance() {
  static QuillorDataController instance;
  return &instance;
}

void QuillorDataController::LoadPlayerProfile(std::function<void(const UserDataObject*)> callback) {
  if (callback) PostToFrameLoop([callback = std::move(callback)] { callback(nullptr); });
}

void QuillorDataController::SavePlayerProfile(std::function<void(const QuillorResponse*)> callback) {
  if (callback) PostToFrameLoop([callback = std::move(callback)] { callback(nullptr); });
}
