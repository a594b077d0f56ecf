#include "shop/Purchaser.h"

#include "core/EventManager.h"
#include "core/Format.h"
#include "data/GameData.h"
#include "engine/App.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "online/AppsFlyerManager.h"
#include "profile/ProfileManager.h"
#include "shop/PackRecords.h"
#include "shop/ProductIDs.h"

REGISTER(Purchaser)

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
  for (const StoreProduct& product : products) m_Products[product.id] = product;
  m_IsInitialized = true;
  LoadProductDetails();
}

void Purchaser::LoadProductDetails() {
  const GameData& catalogue = GameManager::GameData();
  for (const auto* packs : {&catalogue.GetIAPList(), &catalogue.GetSaleIAPPackage()})
    for (const auto& pack : *packs) {
      const auto found = m_Products.find(pack->productID);
      if (found == m_Products.end() || found->second.priceText.empty()) continue;
      pack->localizedPriceString = found->second.priceText;
      pack->localizedPrice = found->second.price;
      pack->currencyCode = found->second.currencyCode;
      pack->isConnectedToStore = true;
    }
}

bool Purchaser::BuyProductID(const std::string& productId) {
  m_Answered = productId;
  if (!m_IsInitialized) {
    Log::Info("BuyProductID FAIL. Not initialized.");
    return false;
  }
  const auto found = m_Products.find(productId);
  if (found == m_Products.end() || !found->second.isAvailable) {
    Log::Info("BuyProductID: FAIL. Not purchasing product, either is not found or is not available for purchase");
    return false;
  }
  Log::Info(Format("Purchasing product asychronously: '{0}'", productId));
  StorePort::Get().Buy(productId);
  return true;
}

bool Purchaser::ProcessPurchase(const StoreProduct& product) {
  m_Answered = product.id;
  ProfileManager* profile = ProfileManager::Instance();
  const bool isGranted = profile && profile->OnBuyIAPSuccess(product.id, product.isConsumable ? product.transaction : "");
  if (isGranted) {
    AppsFlyerManager::TrackPurchaseEvent(product.id, TextOf(product.price), product.currencyCode);
    profile->LogFBPurchaseEvent(product.price, product.currencyCode, product.id);
  }
  EventManager::TriggerEvent("TurnOffLoading");
  return isGranted;
}

void Purchaser::OnPurchaseFailed(const StoreProduct& product, const std::string& reason) {
  m_Answered = product.id;
  Log::Info(Format("OnPurchaseFailed: FAIL. Product: '{0}', PurchaseFailureReason: {1}", product.id, reason));
  ProfileManager::Instance()->OnBuyIAPFail(product.id); // first: the hub asks what was being bought
  for (const char* event : {"BuyIAPFail", "HideIAPLoading", "TurnOffLoading"}) EventManager::TriggerEvent(event);
}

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
    Log::Info(std::string("RestorePurchases continuing: ") + (isDone ? "True" : "False"));
    EventManager::TriggerEvent("TurnOffLoading");
  });
}
