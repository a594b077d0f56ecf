#pragma once

#include <functional>
#include <string>

#include "engine/Fields.h"

// The game's paths in the cloud database.
class FirebaseDBManager {
 public:
  void initTransportor() {}
  void DeleteUserData() {}

  // The gifts of one code; null when there is no such code.
  template <class T>
  void GetGiftDataUser(const std::string& code, std::function<void(const T*)> onComplete) {
    Read("/GiftCampaign/" + code, [onComplete](const Data& data) {
      T record;
      onComplete(FromData(data, record) ? &record : nullptr);
    });
  }
  void PushGiftDataUser(const std::string& code, const std::string& json, std::function<void(bool)> onComplete);

 private:
  static void Read(const std::string& path, std::function<void(const Data&)> onRead);
};
