/*
 * Shows the offers of the alien shop, which the weekly event manager holds, and sells a new set of
 * them for alien coins. When "UpdateAlienShop" arrives while the popup is open, it closes instead
 * of redrawing.
 */
#include "events/PopupAlienEventShop.h"

#include "core/EventManager.h"
#include "engine/Register.h"
#include "events/EventShop.h"
#include "events/WeeklyEventManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerTimers.h"
#include "ui/base/Deadline.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(PopupAlienEventShop)

namespace {

const Price kNewOffers{Item::ALIEN_COIN, 200};

}

void PopupAlienEventShop::Created() {
  UICanvas::Created();
  EventManager::StartListening("UpdateAlienShop", this, &PopupAlienEventShop::OnNewOffers);
}

void PopupAlienEventShop::Setup() {
  ShowOffers(m_UIShopEventItems, m_TradingSample, WeeklyEventManager::Instance()->GetAlienModeShop());
  m_ButtonReset->Show(kNewOffers);
  Tick(m_TextResetShopCooldown, [] { return GameText(226) + " " + MyTimers().GetAutoResetAlienEventShopCooldown(); });
}

void PopupAlienEventShop::OnNewOffers() {
  // A popup that is hidden or already closing is left alone.
  if (IsActive() && !IsClosing) CloseAsOver(*this);
}

void PopupAlienEventShop::OnReset() {
  // Payment comes first: when it fails, the old offers stay.
  if (!Pay(kNewOffers, CONSUME_CHANNEL::NONE)) return;
  WeeklyEventManager::Instance()->GetAlienModeShop()->ResetShopItem();
  Setup();
}
