/*
 * Sends events and user properties through FirebaseManager, and advertising revenue straight to
 * AnalyticsPort. The calls for purchases, wins and losses build a list of named values and pass it
 * to LogEvent. Some numbers go as they are and others as text made by Text, so swapping one form
 * for the other changes the kind of value that is sent.
 */
#include "online/AnalyticsManager.h"

#include "online/FirebaseManager.h"
#include "online/ports/AdsPort.h"
#include "shop/AdsManager.h"
#include "shop/PackRecords.h"

void AnalyticsManager::LogEvent(const std::string& eventName, const AnalyticsParameters& parameters) {
  FirebaseManager::Instance()->LogAnalyticsEvent(eventName, parameters);
}

// The property goes out as text, so 12 is sent as "12".
void AnalyticsManager::SetProperty(const std::string& name, int value) {
  FirebaseManager::Instance()->SetUserProperty(name, Text(value));
}

// The event name differs from the ad_impression of LogEventAdImpression, which keeps the records
// with revenue apart from those that carry only the ad type.
void AnalyticsManager::SendEventRealtime(const ImpressionData& data) {
  AnalyticsPort::Get().LogEvent("ad_impression_tarvik", {{"ad_platform", "ironsource"},
                                                         {"ad_source", data.NetworkName},
                                                         {"ad_unit_name", data.AdUnitIdentifier},
                                                         {"currency", "USD"},
                                                         {"value", data.Revenue},
                                                         {"placement", data.Placement},
                                                         {"ad_format", data.AdFormat}});
}

// Gold is a BigNumber and goes as its text, while gems and golden tickets are ints and go as
// numbers.
void AnalyticsManager::LogBuyIAPSuccess(const std::string& packID, const std::string& _productID, IAP_TYPE it,
                                        int currentLevel, int vip, double _totalPlayTime, int _totalPlayDays, int _gem,
                                        const BigNumber& _gold, int _goldenTicket) {
  LogEvent("BuyIAPSuccess", {{"PackID", packID},
                             {"ProductID", _productID},
                             {"IAPType", it},
                             {"Level", currentLevel},
                             {"Vip", vip},
                             {"TotalPlayTime", _totalPlayTime},
                             {"TotalPlayDay", _totalPlayDays},
                             {"Gem", _gem},
                             {"Gold", _gold.ToString()},
                             {"GoldenTicket", _goldenTicket}});
}

void AnalyticsManager::LogBuyIAPFail(const std::string& packID, IAP_TYPE it) {
  LogEvent("BuyIAPFail", {{"PackID", packID}, {"IAPType", it}});
}

// Level and loyalty go as texts here, while LogBuyIAPSuccess sends its level as a number.
void AnalyticsManager::LogWatchVideo(VideoRewardType vrt, int level, int loyalty) {
  LogEvent("WATCH", {{"Placement", vrt}, {"level", Text(level)}, {"loyalty", Text(loyalty)}});
}

void AnalyticsManager::LogEventAdImpression(AdType adType) { LogEvent("ad_impression", {{"AdType", adType}}); }

// Writes up to the given count of significant digits and drops trailing zeros: with 15 digits,
// 2500 gives "2500" and 1e15 gives "1e+15". Sign, point and exponent included, 15 digits fit well
// within the 40 characters.
std::string AnalyticsManager::Text(double value, int digits) {
  char text[40];
  std::snprintf(text, sizeof text, "%.*g", digits, value);
  return text;
}

// Counts the names from 1 and stops at the shorter of count and the list: two items with a count
// of 3 give Item_1 and Item_2, and an empty list gives no parameters.
AnalyticsParameters AnalyticsManager::Items(const std::vector<Item>& items, size_t count) {
  AnalyticsParameters parameters;
  for (size_t i = 0; i < std::min(count, items.size()); ++i)
    parameters.push_back({"Item_" + std::to_string(i + 1), items[i]});
  return parameters;
}

// The ints are told apart by position alone: the IDs of main ship, sub ship and core come first,
// then their levels in the same order.
void AnalyticsManager::LogWin(const std::string& eventName, const AnalyticsParameter& level, int mainShipID,
                              int subShipID, int coreID, int mainShipLevel, int subShipLevel, int coreLevel,
                              int firstWinCount, int replayCount) {
  LogEvent(eventName, {level,
                       {"MainShipID", mainShipID},
                       {"SubShipID", subShipID},
                       {"CoreID", coreID},
                       {"MainLevel", mainShipLevel},
                       {"SubLevel", subShipLevel},
                       {"CoreLevel", coreLevel},
                       {"FirstWinCount", firstWinCount},
                       {"ReplayCount", replayCount}});
}

// Both coordinates share one value, with up to 7 significant digits each: (1.5, -3.25) becomes
// "1.5,-3.25".
void AnalyticsManager::LogLoss(const std::string& eventName, const AnalyticsParameter& level, int mainShipID,
                               int subShipID, int coreID, int mainShipLevel, int subShipLevel, int coreLevel,
                               int replayCount, Vec2 deadPos) {
  LogEvent(eventName, {level,
                       {"MainShipID", mainShipID},
                       {"SubShipID", subShipID},
                       {"DeadPos", Text(deadPos.x, 7) + "," + Text(deadPos.y, 7)},
                       {"CoreID", coreID},
                       {"MainLevel", mainShipLevel},
                       {"SubLevel", subShipLevel},
                       {"CoreLevel", coreLevel},
                       {"ReplayCount", replayCount}});
}
