#pragma once

#include <map>
#include <string>
#include <string_view>

#include "core/Singleton.h"
#include "online/ports/StorePort.h"

// The front of the platform's store: offers the products, copies local prices into the packs, starts purchases and
// hands completed ones to the profile.
class Purchaser : public Singleton<Purchaser> {
 public:
  void Created() override;
  void FirstFrame() override;

  bool IsInitialized() const { return m_IsInitialized; }
  // False, and nothing more will happen, when the store isn't ready or doesn't sell the product.
  bool BuyProductID(const std::string& productId);
  void RestorePurchases();
  const std::string& GetAnsweredProduct() const { return m_Answered; } // whose purchase has ended last

 private:
  void InitializePurchasing();
  void OnInitialized(const std::vector<StoreProduct>& products);
  void LoadProductDetails();
  bool ProcessPurchase(const StoreProduct& product);
  void OnPurchaseFailed(const StoreProduct& product, const std::string& reason);

  std::map<std::string, StoreProduct> m_Products;
  std::string m_Answered;
  bool m_IsInitialized = false;
};
