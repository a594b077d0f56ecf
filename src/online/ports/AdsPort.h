#pragma once

#include <functional>
#include <string>

#include "online/ports/Port.h"

enum class AdType { INTERSTITIAL, REWARD };

// One paid showing of an advert.
struct ImpressionData {
  std::string CountryCode, NetworkName, AdUnitIdentifier, Placement;
  double Revenue = 0; // in US dollars
  std::string AdFormat;
};

struct AdEvent {
  enum class Kind { READY, LOADED, LOAD_FAILED, DISPLAYED, DISPLAY_FAILED, CLICKED, REWARDED, HIDDEN, PAID };
  Kind kind;
  AdType type = AdType::INTERSTITIAL;
  std::string message = {};       // of a failure
  ImpressionData impression = {}; // of PAID
};

// The ad-mediation service.
class AdsPort : public Port<AdsPort> {
 public:
  virtual void Open(const std::string& key, std::function<void(const AdEvent&)> onEvent) {} // never READY
  virtual void Load(AdType type, const std::string& unitID) {}
  virtual bool IsLoaded(AdType type, const std::string& unitID) const { return false; }
  virtual void Show(AdType type, const std::string& unitID) {}
};
