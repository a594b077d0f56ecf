/*
 * Shows one pack's price, buys it by the product id kept from Setup, and closes itself after the
 * purchase.
 */
#include "shop/PopupSpecialPack.h"

#include "engine/Register.h"
#include "shop/PurchaseWatch.h"

REGISTER(PopupSpecialPack)

void PopupSpecialPack::Setup(const std::string& productID, const std::string& price) {
  m_ProductID = productID;
  m_ButtonBuy->Show(price);
}

void PopupSpecialPack::OnBuy() {
  PurchaseWatch::Buy(this, m_ProductID, [this] { OnClose(); });
}
