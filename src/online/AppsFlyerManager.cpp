/*
 * Passes named events with text values to the attribution call of AnalyticsPort, adding the game's
 * version where an event has no values of its own.
 */
#include "online/AppsFlyerManager.h"

#include "engine/App.h"
#include "engine/Log.h"
#include "online/ports/AnalyticsPort.h"

void AppsFlyerManager::SendEvent(const std::string& eventName, const std::map<std::string, std::string>& eventValues) {
  AnalyticsPort::Get().LogAttribution(eventName, eventValues);
}

void AppsFlyerManager::SendEvent(const std::string& eventName) { SendEvent(eventName, {{"version", App::Version()}}); }

// The price goes out unchanged as af_revenue, and the quantity is fixed at one, so each call
// stands for a single product.
void AppsFlyerManager::TrackPurchaseEvent(const std::string& productID, const std::string& price,
                                          const std::string& currencyCode) {
  Log::Debug("Price " + price + " " + currencyCode);
  SendEvent("af_purchase",
            {{"af_content_id", productID}, {"af_currency", currencyCode}, {"af_revenue", price}, {"af_quantity", "1"}});
}
