#pragma once

#include <map>
#include <string>

// Tells the service that counts installs what the players that an advert brought do later.
class AppsFlyerManager {
 public:
  static void SendEvent(const std::string& eventName, const std::map<std::string, std::string>& eventValues);
  static void SendEvent(const std::string& eventName); // with the game's version
  static void TrackPurchaseEvent(const std::string& productID, const std::string& price,
                                 const std::string& currencyCode);
  static void LogIntersAdClickToShow() { SendEvent("af_inters_ad_eligible"); }
  static void LogIntersAdLoaded() { SendEvent("af_inters_api_called"); }
  static void LogIntersAdStart() { SendEvent("af_inters_displayed"); }
  static void LogRewardAdClickToShow() { SendEvent("af_rewarded_ad_eligible"); }
  static void LogRewardAdLoaded() { SendEvent("af_rewarded_api_called"); }
  static void LogRewardAdStart() { SendEvent("af_rewarded_displayed"); }
  static void LogRewardAdShowCompleted() { SendEvent("af_rewarded_ad_completed"); }
};
