#pragma once

#include <string>
#include <vector>

#include "core/Singleton.h"

struct StoreProduct;

// The front of the platform's store: offers the products, copies local prices into the packs, starts purchases and
// hands completed ones to the profile.
class Purchaser : public Singleton<Purchaser> {
 public:
  ~Purchaser() override;
  void Created() override;
  void FirstFrame() override;

  bool IsInitialized() const { return m_IsInitialized; }
  // False, and nothing more will happen, when the store isn't ready or doesn't sell the product.
  bool BuyProductID(const std::string& productId);
  // This setting becomes 1 with the product's next purchase, also when the store delivers it after a restart.
  static void MarkWhenBought(const std::string& productID, const std::string& key);
  static void MarkBought(const std::string& productID);
  void RestorePurchases();
  const std::string& GetAnsweredProduct() const { return m_Answered; } // whose purchase has ended last
  void ReportRevenue(const std::string& productID);                    // of a purchase that was granted just now

 private:
  void InitializePurchasing();
  void OnInitialized(const std::vector<StoreProduct>& products);
  const StoreProduct* Find(const std::string& productID) const;
  void LoadProductDetails();
  bool ProcessPurchase(const StoreProduct& product);
  void OnPurchaseFailed(const StoreProduct& product, const std::string& reason);

  std::vector<StoreProduct> m_Products;
  std::string m_Answered;
  bool m_IsInitialized = false;
};
