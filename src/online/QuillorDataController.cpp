#include "online/QuillorDataController.h"

#include "engine/App.h"

QuillorDataController* QuillorDataController::Instance() {
  static QuillorDataController instance;
  return &instance;
}

void QuillorDataController::LoadPlayerProfile(std::function<void(const UserDataObject*)>,
                                              std::function<void()> onFailed) {
  if (onFailed) PostToFrameLoop(std::move(onFailed));
}

void QuillorDataController::SavePlayerProfile(std::function<void(const QuillorResponse*)> callback) {
  if (callback) PostToFrameLoop([callback = std::move(callback)] { callback(nullptr); });
}
