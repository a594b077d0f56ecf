#pragma once

#include <string>

// Invites players to the maker's other games.
class CrossAdsManager {
 public:
  static CrossAdsManager* Instance();
  void Preload(const std::string& androidConfigFileUrl, const std::string& iosConfigFileUrl) {}
  void ShowFloatAds() {}
  void HideFloatAds() {}
  void ShowAdList() {}
  void HideAdList() {}
};
