/*
 * Shows an offer of an event shop as a row and carries out the trade when its button is pressed.
 * Setup keeps the offer and the shop's callbacks, and UpdateStatus asks those callbacks again
 * after an event or a trade. Paying and granting are left to the trading callback; the row settles
 * which machine a piece belongs to, then shows the reward flying.
 */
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

void UITradingPackage::Setup(const EventShopPackage& offer, const TradingShop& shop) {
  m_Offer = offer;
  m_Shop = shop;
  m_ImageItemPackage->Setup(offer.item);
  m_Description->Set(offer.description);
  m_ImageCurrency->SetPicture(shop.currency);
  m_TextPrice->Set(std::to_string(offer.price));
  UpdateStatus();
}

void UITradingPackage::UpdateStatus() {
  // Either callback may be empty, as in a row that hears an event before its Setup. The offer then
  // counts as unsold, and the button can't be pressed.
  const bool isSold = m_Offer.isOneTime && m_Shop.IsBoughtEventItem && m_Shop.IsBoughtEventItem(m_Offer.id);
  m_BoughtPanel->SetActive(isSold);
  m_ButtonTrade->SetActive(!isSold);
  m_ButtonTrade->IsInteractable = m_Shop.IsEnoughEventItem && m_Shop.IsEnoughEventItem(m_Offer.price);
}

void UITradingPackage::OnTrading() {
  if (!m_Shop.m_TradingCallback || !m_ButtonTrade->IsInteractable) return;
  // The machine is drawn before the callback runs, so that the shop is handed the same item that
  // flies over the screen.
  const ItemPackage item = WithMachine(m_Offer.item);
  if (m_Shop.m_TradingCallback(m_Offer.id, m_Offer.price, item)) FlyReward(item, m_ImageItemPackage->Position());
  UpdateStatus();
}

ItemPackage WithMachine(ItemPackage package, bool isAll) {
  // A random piece gets its kind first, with id2 cleared, so that the check below draws a machine
  // for it.
  if (package.item == Item::RANDOM_PIECE) {
    package.item = Hub().GetRandomDevicePieceItem();
    package.id2 = 0;
  }
  if (IsPiece(package.item) && package.id2 < 1) package.id2 = Hub().GetRandomPieceIDByPart(package.item, isAll);
  return package;
}

const std::string& GetItemName(Item item) {
  using enum Item;
  // It is static because the function returns a reference, which must outlive the call.
  static const std::string none;
  switch (item) {
    case GOLD: return GameText(988);
    case GEM: return GameText(302);
    case MAIN_PIECE: return GameText(2061);
    case SUB_PIECE: return GameText(2062);
    case CORE_PIECE: return GameText(2063);
    case RANDOM_PIECE: return GameText(303);
    case NORMAL_BOX: return GameText(212);
    case EPIC_BOX: return GameText(220);
    case DEVICE_BOX: return GameText(578);
    case LEGEND_BOX: return GameText(447);
    case LEGEND_BOX_KEY: return GameText(1363);
    case SPIN_TICKET: return GameText(216);
    case GOLDEN_TICKET: return GameText(407);
    case BOSS_DUEL_TICKET: return GameText(1364);
    case ION_ONE: return GameText(1365);
    case CARD: return GameText(232);
    case DEVICE_ITEM: return GameText(601);
    default: return none;
  }
}
