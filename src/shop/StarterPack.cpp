/*
 * Shows the starter packs one tab at a time and sells the chosen one. SelectPack finds the tab by
 * pack ID, and SelectTab redraws the screen from the catalogue and the wallet. OnBuy buys the tab
 * chosen last and, after success, redraws and closes.
 */
#include "shop/StarterPack.h"

#include "data/GameData.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "online/DateTimeManager.h"
#include "profile/OfferCalendar.h"
#include "profile/PlayerVip.h"
#include "profile/PlayerWallet.h"
#include "shop/PackRecords.h"
#include "shop/PurchaseWatch.h"
#include "ui/base/Deadline.h"

REGISTER(StarterPack)

void StarterPack::SelectPack(const IAPPackage& pack, bool) {
  // Loads and advances the calendar anew at each check, so the popup also closes when the offer
  // runs out while it is open.
  CloseWhenOver(*this, [] {
    const DateTime now = DateTimeManager::Now();
    OfferCalendar calendar = OfferCalendar::Load(now);
    calendar.Advance(now);
    return !calendar.IsStarterPack();
  });
  const auto& packs = Catalogue().GetStarterPackages();
  for (size_t i = 0; i < packs.size(); ++i)
    if (packs[i]->packID == pack.packID) SelectTab(int(i));
}

void StarterPack::SelectTab(int index) {
  const auto& packs = Catalogue().GetStarterPackages();
  const IAPPackage& pack = *packs.at(size_t(index));
  m_CurrentSelectedPack = index;
  m_Tabs->Choose(index);
  m_Pack->SetView(pack);
  // Stops at the shorter list, as the scene may hold fewer marks than there are packs.
  for (size_t i = 0; i < std::min(packs.size(), _ImagePackBought.size()); ++i)
    _ImagePackBought[i]->SetActive(MyWallet().IsBoughtPack(packs[i]->packID));
  const bool isBought = MyWallet().IsBoughtPack(pack.packID);
  _btBuy->Show(isBought ? GameText(264) : pack.GetCurrentPrice());
  _btBuy->m_Button->IsInteractable = !isBought;
  _textUnlockedVip->SetActive(index == 0 && MyVip().GetVipRank() == 0);
}

void StarterPack::OnBuy() {
  const IAPPackage& pack = *Catalogue().GetStarterPackages().at(size_t(m_CurrentSelectedPack));
  PurchaseWatch::Buy(this, pack.productID, [this] {
    InitPack();
    OnClose();
  });
}
