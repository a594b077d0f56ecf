/*
 * Provides the frame that event screens build on: the sale timer, the shop's rows, the panel of
 * packs and the way into a fight. Created connects the listener and the timer, then Setup hides
 * the packs, arranges the closing and fills the rows from the running season's shop.
 */
#include "events/EventHub.h"

#include "core/EventManager.h"
#include "data/GameData.h"
#include "engine/Register.h"
#include "events/EventShop.h"
#include "events/GameEventManager.h"
#include "events/Season.h"
#include "game/Shortcuts.h"
#include "profile/PlayMode.h"
#include "profile/PlayerOffers.h"
#include "profile/PlayerProgress.h"
#include "profile/ProfileManager.h"
#include "shop/PackRecords.h"
#include "shop/PackRows.h"
#include "shop/ProductIDs.h"
#include "ui/base/Deadline.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

REGISTER(EventHub)

std::shared_ptr<EventShop> EventHub::GetShop() const { return GameEventManager::Instance()->GetCurrentEventShop(); }

// Also true when another season has taken over, since its hub is a different screen.
bool EventHub::IsOver() const {
  const Season* season = GameEventManager::Instance()->GetRunningSeason();
  return !season || season->hub != ID();
}

void EventHub::Created() {
  UICanvas::Created();
  EventManager::StartListening("BuyIAPSuccess", this, &EventHub::OnClosePacks);
  Tick(m_TextSaleTime, [] {
    PlayerOffers& profile = MyOffers();
    return profile.IsCheckEventSaleServer() ? profile.GetSuperEventSaleCooldownTime() : "";
  });
}

void EventHub::Setup() {
  OnClosePacks();
  CloseWhenOver(*this, [this] { return IsOver(); });
  ShowOffers(m_TradingRows, m_TradingSample, GetShop());
}

void EventHub::OnClose() {
  // Skipped when the screen is already closing, so the mode isn't set again.
  if (!IsClosing) MyProgress().SetPlayMode(PlayMode::PM_CAMPAIGN);
  UICanvas::OnClose();
}

void EventHub::OnOpenIAPShop() {
  OpenPopup(UIID::POPUP_EVENT_IAP, int(GameEventManager::Instance()->GetCurrentEventType()), false);
}

void EventHub::OnBuyTickets() {
  ShowPacks({{kProductIDEventBossDuelTicket}, {kProductIDEventBossDuelTicket2, kProductIDEventBossDuelTicket2Sale}});
}

void EventHub::ShowPacks(const std::vector<PackOffer>& packs) {
  const GameData& data = Catalogue();
  const bool isOnSale = ProfileManager::Instance()->IsSaleEventItem();
  m_PanelPacks->SetActive(true);
  FillList(m_PackRows, m_PackSample, packs.size(), [&](PackRow& row, int i) {
    // The first product must be in the catalogue, as it is dereferenced at once. The second may be
    // empty: the single ticket pack has none and keeps its price during a sale.
    const auto& [product, sale] = packs[size_t(i)];
    const IAPPackage& pack = *data.GetIAPPackageByProductID(std::string(product));
    const IAPPackage* cheaper = isOnSale && !sale.empty() ? data.GetIAPPackageByProductID(std::string(sale)) : nullptr;
    row.Show(pack, cheaper, "x" + std::to_string(pack.GetItemPacks().at(0)->GetAmount()));
  });
}

void EventHub::StartFight(PlayMode mode) {
  // The mode is set first, so that it is in place when the map details open.
  MyProgress().SetPlayMode(mode);
  OpenPopup(UIID::MAP_DETAILS);
}
