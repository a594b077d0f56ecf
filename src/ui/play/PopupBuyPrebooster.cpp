/*
 * Shows one booster pack and sells it for gold. Either Setup picks the pack and notes its kind,
 * Show fills in the display, and OnBuy charges the price and adds the pack to the stock of that
 * kind.
 */
#include "ui/play/PopupBuyPrebooster.h"

#include "core/EventManager.h"
#include "core/SoundManager.h"
#include "data/GameData.h"
#include "data/LevelRecords.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProgress.h"
#include "profile/PlayerWallet.h"
#include "shop/PackRecords.h"

REGISTER(PopupBuyPrebooster)

void PopupBuyPrebooster::Setup(int preBoosterIndex) {
  m_BoosterType = 1;
  Show(Catalogue().GetPreBoosterPackagedInfo(static_cast<PreBoosterType>(preBoosterIndex)), m_PreboosterSprites,
       preBoosterIndex);
}

void PopupBuyPrebooster::Setup(SuperPreBoosterType spbt) {
  m_BoosterType = 2;
  Show(Catalogue().GetSuperPreBoosterPackageInfo(spbt), m_SuperPreboosterSprites, int(spbt));
}

void PopupBuyPrebooster::Show(const PreBoosterPackageInfo* pack, const std::vector<Picture>& sprites, int index) {
  // Stored even when null, so that OnBuy refuses instead of selling the pack shown before.
  m_PreBoosterPackageInfo = pack;
  if (!pack) return;
  // An index without a sprite leaves the former picture in place.
  if (index >= 0 && index < int(sprites.size())) m_PreBoosterImage->SetPicture(sprites[size_t(index)]);
  m_LabelTitle->Set(pack->GetTitle());
  m_LabelDescription->Set(pack->GetDescription());
  m_ButtonBuy->Show(GetPrice());
  m_LabelAmount->Set("x" + std::to_string(pack->amount));
}

Price PopupBuyPrebooster::GetPrice() const {
  // The price depends on the levels passed and is worked out anew for display and payment. The
  // pack must not be null here.
  return {Item::GOLD, m_PreBoosterPackageInfo->GetPrice(MyProgress().GetLevelPass())};
}

void PopupBuyPrebooster::OnBuy() {
  if (IsClosing || !m_PreBoosterPackageInfo || !Pay(GetPrice(), CONSUME_CHANNEL::BOOSTER)) return;
  PlayerWallet& profile = MyWallet();
  const int id = m_PreBoosterPackageInfo->id, amount = m_PreBoosterPackageInfo->amount;
  if (m_BoosterType == 2) {
    profile.AddSuperPrebooster(static_cast<SuperPreBoosterType>(id), amount);
  } else {
    profile.AddPreBooster(id, amount);
  }
  // Lets open displays of the stock, such as PopupMapDetails, refresh themselves.
  EventManager::TriggerEvent("UpdatePreBooster");
  OnClose();
}

void PopupBuyPrebooster::OnOpenShop() {
  SoundManager::PlayButtonClick();
  RefusePayment(Shortage::GOLD);
}
