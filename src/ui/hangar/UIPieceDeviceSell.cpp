/*
 * Offers pieces of machines for a day at a time and counts down to the next set. Load builds one
 * row per offer; EachFrame watches the clock and, once a day is over, stores the new start, draws
 * new offers and loads them. Each row redraws itself on "UpdateShopInfo".
 */
#include "ui/hangar/UIPieceDeviceSell.h"

#include "core/EventManager.h"
#include "core/Utilss.h"
#include "data/ItemPackage.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/DateTimeManager.h"
#include "profile/PlayerOffers.h"
#include "profile/ProfileManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/Widgets.h"

REGISTER(UIPieceElement)
REGISTER(UIPieceDeviceSell)

void UIPieceElement::Created() { EventManager::StartListening("UpdateShopInfo", this, &UIPieceElement::Show); }

void UIPieceElement::Setup(std::shared_ptr<DevicePiecePackage> pack) {
  m_Pack = std::move(pack);
  m_ImageIcon->SetPicture(Hub().GetPieceSprite(m_Pack->id, m_Pack->partType));
  Show();
}

void UIPieceElement::Show() {
  // The row listens from its creation, so the event can arrive before Setup has given it a pack.
  if (!m_Pack) return;
  m_TextAmount->Set(m_Pack->isBought ? GameText(305) : "+" + std::to_string(m_Pack->amount));
  m_ButtonBuy->Show({m_Pack->currency == CURRENCY_UNIT::GEM ? Item::GEM : Item::GOLD, m_Pack->price});
  m_ButtonBuy->m_Button->IsInteractable = !m_Pack->isBought;
}

void UIPieceElement::OnBuy() {
  // A pack sells once; a tap on one already bought does nothing.
  if (m_Pack && !m_Pack->isBought) ProfileManager::Instance()->BuyDevicePiecePack(m_Pack);
}

void UIPieceDeviceSell::Enabled() {
  GetObject()->SetSiblingIndex(0);
  m_TimeSellBegin = MyOffers().GetDateTimeSellPieceDevice();
}

void UIPieceDeviceSell::Load() {
  const ProfileManager* service = ProfileManager::Instance();
  if (!service) return; // the screen is only looked at
  const auto& offers = service->GetSellingDevicePiecePack();
  FillList(m_ListElement, m_ElementSample, offers.size(),
           [&offers](UIPieceElement& row, int i) { row.Setup(offers[size_t(i)]); });
}

// The first day begins by the device's clock, which may be ahead of the game's.
void UIPieceDeviceSell::EachFrame() {
  const DateTime now = DateTimeManager::Now();
  // A start in the future is pulled back to now, so the elapsed time is never negative and the
  // countdown never exceeds a day.
  m_TimeSellBegin = std::min(m_TimeSellBegin, now);
  const double elapsed = now - m_TimeSellBegin;
  if (elapsed >= kDay) {
    // Whole days missed are skipped but the hour of renewal is kept: after 2.5 days the new start
    // lies half a day back, and 12 hours remain.
    m_TimeSellBegin = now.AddSeconds(-std::fmod(elapsed, kDay));
    MyOffers().SetDateTimeSellPieceDevice(m_TimeSellBegin);
    ProfileManager::Instance()->GenerateDevicePieceToSell();
    Load();
  }
  m_TxtCooldown->Set(Utilss::GetTextCoolDown(kDay - (now - m_TimeSellBegin)));
}
