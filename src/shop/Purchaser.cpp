/*
 * Connects the platform's store with the profile. FirstFrame opens the store with the products on
 * sale; once it reports ready, prices are copied into the catalogue's packs and BuyProductID can
 * start purchases. Their results come back later through the callbacks given to Open, which hand
 * them to ProfileManager and then trigger the events that the screens wait for.
 */
#include "shop/Purchaser.h"

#include "core/EventManager.h"
#include "core/Format.h"
#include "data/GameData.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "online/AppsFlyerManager.h"
#include "online/ports/StorePort.h"
#include "profile/ProfileManager.h"
#include "shop/PackRecords.h"
#include "shop/ProductIDs.h"

REGISTER(Purchaser)

namespace {

// Followed by a product ID, this names the setting that holds the key to set to 1 on purchase.
constexpr const char* kMarkOf = "mark_when_bought_";

}

Purchaser::~Purchaser() = default;

void Purchaser::Created() {
  SetInstance(this);
  GetObject()->KeepAcrossScenes();
}

void Purchaser::FirstFrame() {
  if (!m_IsInitialized) InitializePurchasing();
}

void Purchaser::InitializePurchasing() {
  std::vector<StoreProduct> products;
  for (const ProductID& product : kProducts)
    if (product.type != ProductType::UNSOLD)
      products.push_back({std::string(product.id), product.type == ProductType::CONSUMABLE});
  // The callbacks outlive this call, so those that need the Purchaser test the Ref first. With it
  // gone, onPurchased returns false, the same as for a purchase that wasn't granted.
  const Ref<Purchaser> self = this;
  StorePort::Get().Open(
      std::move(products),
      {.onReady =
           [self](const auto& ready) {
             if (self) self->OnInitialized(ready);
           },
       .onUnavailable =
           [](const std::string& reason) { Log::Info("OnInitializeFailed InitializationFailureReason:" + reason); },
       .onPurchased = [self](const StoreProduct& product) { return self && self->ProcessPurchase(product); },
       .onFailed =
           [self](const auto& product, const auto& reason) {
             if (self) self->OnPurchaseFailed(product, reason);
           }});
}

void Purchaser::OnInitialized(const std::vector<StoreProduct>& products) {
  Log::Info("OnInitialized: PASS");
  m_Products = products;
  m_IsInitialized = true;
  LoadProductDetails();
}

// The pointer leads into m_Products, so it must not be kept past the next OnInitialized, which
// replaces the list.
const StoreProduct* Purchaser::Find(const std::string& productID) const {
  const auto found = std::ranges::find(m_Products, productID, &StoreProduct::id);
  return found != m_Products.end() ? &*found : nullptr;
}

void Purchaser::LoadProductDetails() {
  const GameData& catalogue = Catalogue();
  for (const auto* packs : {&catalogue.GetIAPList(), &catalogue.GetSaleIAPPackage()})
    for (const auto& pack : *packs) {
      const StoreProduct* product = Find(pack->productID);
      // A product the store didn't return, or returned without a price text, leaves the pack's
      // price fields and isConnectedToStore as they were.
      if (!product || product->priceText.empty()) continue;
      pack->localizedPriceString = product->priceText;
      pack->localizedPrice = product->price;
      pack->currencyCode = product->currencyCode;
      pack->isConnectedToStore = true;
    }
}

bool Purchaser::BuyProductID(const std::string& productId) {
  // Set ahead of the checks, so that a refused purchase counts as answered as well and
  // PurchaseWatch can match it.
  m_Answered = productId;
  if (!m_IsInitialized) {
    Log::Info("BuyProductID FAIL. Not initialized.");
    return false;
  }
  const StoreProduct* product = Find(productId);
  if (!product || !product->isAvailable) {
    Log::Info("BuyProductID: FAIL. Not purchasing product, either is not found or is not available for purchase");
    return false;
  }
  Log::Info(Format("Purchasing product asychronously: '{0}'", productId));
  StorePort::Get().Buy(productId);
  return true;
}

void Purchaser::MarkWhenBought(const std::string& productID, const std::string& key) {
  Settings::SetText(kMarkOf + productID, key);
}

// Example: after MarkWhenBought("p1", "k") the setting mark_when_bought_p1 holds k. This sets k to
// 1 and deletes the mark, so a second purchase of p1 changes nothing unless it was marked again.
void Purchaser::MarkBought(const std::string& productID) {
  const std::string key = Settings::GetText(kMarkOf + productID);
  if (key.empty()) return;
  Settings::SetInt(key, 1);
  Settings::Delete(kMarkOf + productID);
}

bool Purchaser::ProcessPurchase(const StoreProduct& product) {
  m_Answered = product.id;
  ProfileManager* profile = ProfileManager::Instance();
  // Only a consumable passes on its transaction. Without a profile the purchase counts as not
  // granted, and the store port gets false.
  const bool isGranted =
      profile && profile->OnBuyIAPSuccess(product.id, product.isConsumable ? product.transaction : "");
  EventManager::TriggerEvent("TurnOffLoading");
  return isGranted;
}

void Purchaser::ReportRevenue(const std::string& productID) {
  const StoreProduct* product = Find(productID);
  if (!product) return;
  AppsFlyerManager::TrackPurchaseEvent(productID, TextOf(product->price), product->currencyCode);
  ProfileManager::Instance()->LogFBPurchaseEvent(product->price, product->currencyCode, productID);
}

void Purchaser::OnPurchaseFailed(const StoreProduct& product, const std::string& reason) {
  // Has to precede the events: PurchaseWatch::End, reached through BuyIAPFail, compares its own
  // product with this one.
  m_Answered = product.id;
  Log::Info(Format("OnPurchaseFailed: FAIL. Product: '{0}', PurchaseFailureReason: {1}", product.id, reason));
  ProfileManager::Instance()->OnBuyIAPFail(product.id); // first: the hub asks what was being bought
  for (const char* event : {"BuyIAPFail", "HideIAPLoading", "TurnOffLoading"}) EventManager::TriggerEvent(event);
}

// Each way out triggers TurnOffLoading: the two refusals at once, a started restore when the store
// calls back, whether it succeeded or not.
void Purchaser::RestorePurchases() {
  if (!m_IsInitialized) {
    Log::Info("RestorePurchases FAIL. Not initialized.");
    EventManager::TriggerEvent("TurnOffLoading");
    return;
  }
  if (!StorePort::Get().CanRestore()) {
    Log::Info("RestorePurchases FAIL. Not supported on this platform. Current = " + App::Platform());
    EventManager::TriggerEvent("TurnOffLoading");
    return;
  }
  Log::Info("RestorePurchases started ...");
  StorePort::Get().Restore([](bool isDone) {
    Log::Info(std::string("RestorePurchases continuing: ") + (isDone ? "True" : "False") +
              ". If no further messages, no purchases available to restore.");
    EventManager::TriggerEvent("TurnOffLoading");
  });
}
