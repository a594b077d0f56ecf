/*
 * Offers a revive for gold, gems or a video, and passes the answer to the game. Setup picks one
 * offer and stores its price, which the matching buy handler charges later. Each way of reviving
 * ends in GoOn, while cancelling or going back gives up the flight.
 */
#include "ui/play/PopupAskRevive.h"

#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerWallet.h"
#include "profile/ProfileManager.h"
#include "shop/AdsManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(PopupAskRevive)

void PopupAskRevive::Setup(int numberRevive) {
  ButtonWatch->SetActive(AdsManager::Instance()->IsReadyToShowRewardVideo());
  m_PanelFirstRevive->SetActive(false);
  m_PanelSecondRevive->SetActive(false);
  // Both panels are already hidden here, so a number outside 0 to 2 offers no purchase.
  if (numberRevive < 0 || numberRevive > 2) return;
  const ModeInfo& mode = Mode();
  const int price = mode.reviveGems[size_t(numberRevive)] + mode.reviveFee();
  // Online modes use the second panel even for the first revive.
  if (mode.isOnline || numberRevive > 0) return OfferGems(price, false);
  if (price > 0) return OfferGems(price, true);
  // Reached only for the first revive of an offline mode whose gem price and fee come to nothing.
  // The mode's own first price then decides, in gold if the wallet has enough for it, else in
  // gems.
  const RevivePrice first = mode.firstRevive();
  if (first.gems == 0) return OfferGems(mode.reviveGems[1], true); // modes that name no first price
  if (MyWallet().HasReviveGold()) return OfferGold(first.gold);
  OfferGems(first.gems, true);
}

void PopupAskRevive::OfferGold(const BigNumber& price) {
  m_RevivePrice = price;
  m_PanelFirstRevive->SetActive(true);
  m_ButtonBuyRevive->SetActive(true);
  m_ButtonGemRevive2->SetActive(false);
  m_ButtonBuyRevive->Show({Item::GOLD, price});
}

void PopupAskRevive::OfferGems(int price, bool isFirst) {
  m_CurrentGemPrice = price;
  (isFirst ? m_PanelFirstRevive : m_PanelSecondRevive)->SetActive(true);
  m_ButtonBuyRevive->SetActive(false);
  m_ButtonGemRevive2->SetActive(isFirst);
  (isFirst ? m_ButtonGemRevive2 : m_ButtonGemRevive)->Show({Item::GEM, price});
}

void PopupAskRevive::GoOn() {
  OnClose();
  Hub().Revive();
}

void PopupAskRevive::OnBuy() {
  if (!IsClosing && Pay({Item::GOLD, m_RevivePrice}, CONSUME_CHANNEL::ASK_REVIVE)) GoOn();
}

void PopupAskRevive::OnGemRevive() {
  if (!IsClosing && Pay({Item::GEM, m_CurrentGemPrice}, CONSUME_CHANNEL::ASK_REVIVE)) GoOn();
}

void PopupAskRevive::OnWatch() {
  if (IsClosing) return;
  AdsManager::Instance()->ShowRewardVideo(VideoRewardType::REVIVE, [self = Ref<PopupAskRevive>(this)] {
    // Once the popup is closing, the player has already decided, so a late video must not revive
    // the ship as well.
    if (!self || self->IsClosing) return;
    Mode().reviveIsWatched();
    self->GoOn();
    AnalyticsManager::LogWatchVideoRevive(Hub().GetCurrentPlayMode());
  });
}

void PopupAskRevive::OnCancel() {
  if (IsClosing) return;
  OnClose();
  Hub().GiveUp(0);
}
