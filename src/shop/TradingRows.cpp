#include "shop/TradingRows.h"

#include "core/EventManager.h"
#include "data/PartItems.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(UITradingPackage)

void UITradingPackage::Created() {
  for (const char* event : {"UpdateStatus", "BuyIAPSuccess"})
    EventManager::StartListening(event, this, &UITradingPackage::UpdateStatus);
}

void UITradingPackage::Setup(const TradingOffer& offer, const TradingShop& shop) {
  m_Offer = offer;
  m_Shop = shop;
  m_ImageItemPackage->Setup(offer.item);
  m_Description->Set(offer.description);
  m_ImageCurrency->SetPicture(shop.currency);
  m_TextPrice->Set(std::to_string(offer.price));
  UpdateStatus();
}

void UITradingPackage::UpdateStatus() {
  const bool isSold = m_Offer.isOneTime && m_Shop.IsBoughtEventItem && m_Shop.IsBoughtEventItem(m_Offer.id);
  m_BoughtPanel->SetActive(isSold);
  m_ButtonTrade->SetActive(!isSold);
  m_ButtonTrade->IsInteractable = m_Shop.IsEnoughEventItem && m_Shop.IsEnoughEventItem(m_Offer.price);
}

void UITradingPackage::OnTrading() {
  if (!m_Shop.m_TradingCallback || !m_ButtonTrade->IsInteractable) return;
  const ItemPackage item = WithMachine(m_Offer.item);
  if (m_Shop.m_TradingCallback(m_Offer.id, m_Offer.price, item)) FlyReward(item, m_ImageItemPackage->Position());
  UpdateStatus();
}

ItemPackage WithMachine(ItemPackage package, bool isAll) {
  if (package.item == Item::RANDOM_PIECE) {
    package.item = Hub().GetRandomDevicePieceItem();
    package.id2 = 0;
  }
  if (IsPiece(package.item) && package.id2 < 1) package.id2 = Hub().GetRandomPieceIDByPart(package.item, isAll);
  return package;
}
