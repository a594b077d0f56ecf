/*
 * Turns the store's global purchase events into an answer for one seller: Buy keeps the product
 * and both callbacks on his object, and End runs one of them when the product Purchaser answered
 * last is this one.
 */
#include "shop/PurchaseWatch.h"

#include "core/EventManager.h"
#include "engine/Object.h"
#include "engine/Register.h"
#include "profile/ProfileManager.h"
#include "shop/Purchaser.h"

REGISTER(PurchaseWatch)

void PurchaseWatch::Created() {
  EventManager::StartListening("BuyIAPSuccess", this, &PurchaseWatch::OnBought);
  EventManager::StartListening("BuyIAPFail", this, &PurchaseWatch::OnFailed);
}

void PurchaseWatch::Buy(Component* seller, const std::string& productID, Answer onBought, Answer onFailed) {
  PurchaseWatch& watch = *seller->GetObject()->GetOrAdd<PurchaseWatch>();
  watch.m_ProductID = productID;
  watch.m_OnBought = std::move(onBought);
  watch.m_OnFailed = std::move(onFailed);
  ProfileManager::Instance()->BuyIAPItem(productID);
}

// A purchase of an earlier run can end at any time, too.
void PurchaseWatch::End(const Answer& answer) {
  if (m_ProductID.empty() || m_ProductID != Purchaser::Instance()->GetAnsweredProduct()) return;
  // Cleared before the call, since a callback that buys again stores a new product here.
  m_ProductID.clear();
  if (const Answer call = answer) call(); // it may buy again
}
