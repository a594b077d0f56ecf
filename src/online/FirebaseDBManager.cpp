#include "online/FirebaseDBManager.h"

#include "online/ports/CloudDatabasePort.h"

namespace {

const std::string kRoot = "UserData";

}

void FirebaseDBManager::Read(const std::string& path, std::function<void(const Data&)> onRead) {
  CloudDatabasePort::Get().Read(kRoot + path, 0, std::move(onRead));
}

void FirebaseDBManager::PushGiftDataUser(const std::string& code, const std::string& json,
                                         std::function<void(bool)> onComplete) {
  Data value;
  if (!json.empty()) Data::Parse(json, value); // no value deletes the code
  CloudDatabasePort::Get().Write(kRoot + "/GiftCampaign/" + code, value, std::move(onComplete));
}
