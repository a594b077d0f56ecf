#include "ui/play/PopupAskRevive.h"

#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "shop/AdsManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(PopupAskRevive)

namespace {

template <class Enough>
void ShowPrice(const Ref<Button>& button, const Ref<Text>& label, const Ref<Image>& icon, const std::string& price,
               Enough isEnough) {
  label->Set(price);
  button->IsInteractable = isEnough;
  label->Tint = isEnough ? Color() : Color{1, 0, 0, 1};
  icon->Tint = isEnough ? Color() : Color{0.5f, 0.5f, 0.5f, 1};
}

}

void PopupAskRevive::Setup(int numberRevive) {
  ButtonWatch->SetActive(AdsManager::Instance()->IsReadyToShowRewardVideo());
  m_PanelFirstRevive->SetActive(false);
  m_PanelSecondRevive->SetActive(false);
  if (numberRevive < 0 || numberRevive > 2) return;
  const ModeInfo& mode = Mode();
  const int price = mode.reviveGems[size_t(numberRevive)];
  if (mode.isOnline || numberRevive > 0) return OfferGems(price, false);
  if (price > 0) return OfferGems(price, true);
  const RevivePrice first = mode.firstRevive();
  if (first.gems == 0) return OfferGems(mode.reviveGems[1], true); // modes that name no first price
  if (Profile().HasReviveGold()) return OfferGold(first.gold);
  OfferGems(first.gems, true);
}

void PopupAskRevive::OfferGold(const BigNumber& price) {
  m_RevivePrice = price;
  m_PanelFirstRevive->SetActive(true);
  m_ButtonBuyRevive->SetActive(true);
  m_ButtonGemRevive2->SetActive(false);
  ShowPrice(m_ButtonBuyRevive, m_LabelPrice, m_GoldIcon, price.ToString2(),
            ProfileManager::Instance()->IsEnoughGold(price));
}

void PopupAskRevive::OfferGems(int price, bool isFirst) {
  m_CurrentGemPrice = price;
  (isFirst ? m_PanelFirstRevive : m_PanelSecondRevive)->SetActive(true);
  m_ButtonBuyRevive->SetActive(false);
  m_ButtonGemRevive2->SetActive(isFirst);
  const bool isEnough = ProfileManager::Instance()->IsEnoughGem(price);
  if (isFirst) {
    ShowPrice(m_ButtonGemRevive2, m_LabelGemPrice2, m_GemIcon2, std::to_string(price), isEnough);
  } else {
    ShowPrice(m_ButtonGemRevive, m_LabelGemPrice, m_GemIcon, std::to_string(price), isEnough);
  }
}

void PopupAskRevive::GoOn() {
  OnClose();
  Hub().Revive();
}

void PopupAskRevive::OnBuy() {
  if (IsClosing) return;
  if (!ProfileManager::Instance()->IsEnoughGold(m_RevivePrice)) {
    RefusePayment(Shortage::GOLD);
    return;
  }
  ProfileManager::Instance()->ConsumeGold(m_RevivePrice, CONSUME_CHANNEL::ASK_REVIVE, true);
  GoOn();
}

void PopupAskRevive::OnGemRevive() {
  if (IsClosing) return;
  if (!ProfileManager::Instance()->IsEnoughGem(m_CurrentGemPrice)) {
    RefusePayment(Shortage::GEM);
    return;
  }
  ProfileManager::Instance()->ConsumeGem(m_CurrentGemPrice, CONSUME_CHANNEL::ASK_REVIVE, true);
  GoOn();
}

void PopupAskRevive::OnWatch() {
  if (IsClosing) return;
  AdsManager::Instance()->ShowRewardVideo([self = Ref<PopupAskRevive>(this)] {
    if (!self || self->IsClosing) return;
    Mode().reviveIsWatched();
    self->GoOn();
    const PlayerProfile& profile = Profile();
    AnalyticsManager::LogWatchVideo(VideoRewardType::REVIVE, profile.GetLevelPass(), profile.GetLoyaltyPoint());
    AnalyticsManager::LogWatchVideoRevive(Hub().GetCurrentPlayMode());
  });
}

void PopupAskRevive::OnCancel() {
  if (IsClosing) return;
  OnClose();
  Hub().GiveUp(0);
}
