#pragma once

#include <functional>
#include <string>
#include <vector>

#include "online/ports/Port.h"

// One product of the platform's store. The store fills in what follows `isConsumable`.
struct StoreProduct {
  std::string id;
  bool isConsumable = true;
  bool isAvailable = false;
  std::string priceText; // localised, such as "9,99 €"
  double price = 0;
  std::string currencyCode;
  std::string transaction; // of a purchase; one that comes again has the same
};

struct StoreListener {
  std::function<void(const std::vector<StoreProduct>&)> onReady;
  std::function<void(const std::string& reason)> onUnavailable;
  // Also for purchases that an earlier run left unfinished. False leaves this one so, to come again.
  std::function<bool(const StoreProduct&)> onPurchased;
  std::function<void(const StoreProduct&, const std::string& reason)> onFailed; // cancelled ones too
};

class StorePort : public Port<StorePort> {
 public:
  virtual void Open(std::vector<StoreProduct> products, StoreListener listener);
  virtual void Buy(const std::string& productID) {}
  virtual bool CanRestore() const { return false; } // only some platforms ask for it
  virtual void Restore(std::function<void(bool isDone)> onDone);
};
