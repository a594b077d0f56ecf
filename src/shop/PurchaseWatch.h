#pragma once

#include <functional>
#include <string>

#include "engine/Component.h"

// Who sells something hears how his own purchase ended, and nobody else's:
//   PurchaseWatch::Buy(this, pack.productID, [this] { UpdateStatus(); });
// It stands on the seller's object and ends with it. What was bought is granted in any case.
class PurchaseWatch : public Component {
 public:
  FIELDS(Component)
  using Answer = std::function<void()>;

  // Exactly one of the answers runs, and may be called before this returns.
  static void Buy(Component* seller, const std::string& productID, Answer onBought = {}, Answer onFailed = {});
  void Created() override;

 private:
  void OnBought() { End(m_OnBought); }
  void OnFailed() { End(m_OnFailed); }
  void End(const Answer& answer);

  std::string m_ProductID; // empty while no purchase runs
  Answer m_OnBought, m_OnFailed;
};
