#include "ui/play/PopupAskRevive.h"

#include "core/EventManager.h"
#include "data/GameData.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "shop/AdsManager.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(PopupAskRevive)

namespace {

using enum PlayMode;

// Gems for the first, the second and the third revive. A first price of 0 depends on how far the player has come.
struct Prices {
  PlayMode mode;
  int gems[3];
};
constexpr Prices kPrices[] = {
    {PM_BOSS_EVENT_CHRISTMAS, {100, 70, 200}}, {PM_COOP, {100, 200, 500}},
    {PM_EVENT_LOST_RING, {200, 200, 300}},     {PM_EVENT_HALLOWEEN, {200, 200, 500}},
    {PM_EVENT_DARK_RISE, {300, 400, 600}},     {PM_ALIEN, {50, 120, 250}},
};
constexpr Prices kOthers{PM_CAMPAIGN, {0, 70, 200}};

struct FirstPrice {
  BigNumber gold = 0;
  int gems = 0;
};

FirstPrice FirstPriceOf(PlayMode mode) {
  if (mode == PM_CAMPAIGN)
    return {GameData::GetCampaignRevivePrice(Hub().GetCurrentLevel(), Hub().GetCurrentGameMode()),
            GameData::GetFirstReviveCampaignPriceByGem(Hub().GetCurrentLevel(), int(Hub().GetCurrentGameMode()))};
  if (mode == PM_ENDLESS) {
    const int killed = Profile().GetLastDestroyedEnemyEndlessMode();
    return {GameData::GetEndlessRevivePrice(killed), GameData::GetFirstReviceEndlessPriceByGem(killed)};
  }
  if (const auto& match = Hub().GetBossMatchInfo(); mode == PM_BOSS_MODE && match)
    return {GameData::GetBossModeRevivePrice(match->world, match->mode),
            GameData::GetFirstReviveBossModePriceByGem(match->world, int(match->mode))};
  return {};
}

}

void PopupAskRevive::Setup(int numberRevive) {
  ButtonWatch->SetActive(AdsManager::Instance()->IsReadyToShowRewardVideo());
  m_PanelFirstRevive->SetActive(false);
  m_PanelSecondRevive->SetActive(false);
  if (numberRevive < 0 || numberRevive > 2) return;
  const PlayMode mode = Hub().GetCurrentPlayMode();
  const auto found = std::ranges::find(kPrices, mode, &Prices::mode);
  const int price = (found == std::end(kPrices) ? kOthers : *found).gems[numberRevive];
  if (mode == PM_COOP || numberRevive > 0) return OfferGems(price, false);
  if (price > 0) return OfferGems(price, true);
  const FirstPrice first = FirstPriceOf(mode);
  if (first.gems == 0) return OfferGems(kOthers.gems[1], true); // modes that name no first price
  if (Profile().HasReviveGold()) return OfferGold(first.gold);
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
  AdsManager::Instance()->ShowRewardVideo([self = Ref<PopupAskRevive>(this)] {
    if (!self || self->IsClosing) return;
    const PlayMode mode = Hub().GetCurrentPlayMode();
    if (mode == PM_BOSS_EVENT_CHRISTMAS) AnalyticsManager::ReviveChristmasBossMode();
    self->GoOn();
    const PlayerProfile& profile = Profile();
    AnalyticsManager::LogWatchVideo(VideoRewardType::REVIVE, profile.GetLevelPass(), profile.GetLoyaltyPoint());
    AnalyticsManager::LogWatchVideoRevive(mode);
  });
}

void PopupAskRevive::OnCancel() {
  if (IsClosing) return;
  OnClose();
  if (Hub().GetCurrentPlayMode() != PM_COOP) return Hub().Lose(0);
  EventManager::TriggerEvent("ChangeToWait");
  EventManager::TriggerEvent("CallFailedStage");
}
