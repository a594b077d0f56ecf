#include "ui/play/PopupAskLife.h"

#include "data/GameData.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "shop/AdsManager.h"
#include "shop/PopupInAppManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/menus/PopupMessage.h"

REGISTER(PopupAskLife)

namespace {

constexpr int kRefill = 5;

}

void PopupAskLife::Setup() {
  m_GoldPrice = GameData::GetGoldLifePrice(kRefill);
  m_GemPrice = GameData::GetGemLifePrice(kRefill);
  m_LabelGoldPrice->Set(std::to_string(m_GoldPrice));
  m_LabelGemPrice->Set(std::to_string(m_GemPrice));
  const bool hasVideo = AdsManager::Instance()->IsReadyToShowRewardVideo();
  ForVideo->SetActive(hasVideo);
  if (Rect* content = m_Content->Get<Rect>()) content->SetSize({content->Size().x, hasVideo ? 800.0 : 612.0});
}

void PopupAskLife::OnUseGold() {
  if (IsClosing) return;
  if (!ProfileManager::Instance()->IsEnoughGold(m_GoldPrice)) return Refuse(true);
  ProfileManager::Instance()->ConsumeGold(m_GoldPrice, CONSUME_CHANNEL::ASK_LIFE, true);
  Refill();
}

void PopupAskLife::OnUseGem() {
  if (IsClosing) return;
  if (!ProfileManager::Instance()->IsEnoughGem(m_GemPrice)) return Refuse(false);
  ProfileManager::Instance()->ConsumeGem(m_GemPrice, CONSUME_CHANNEL::ASK_LIFE, true);
  Refill();
}

void PopupAskLife::Refill() {
  Profile().AddLife(kRefill);
  auto* message = GUIManager::Instance()->Get<PopupMessage>(UIID::MESSAGE);
  if (!message) return OnClose();
  message->SetupOKState(GameText(99), GameText(100) + " " + std::to_string(kRefill) + " " + GameText(103),
                        [self = Ref<PopupAskLife>(this)] {
                          if (self) self->OnClose();
                        });
  message->SetImage(Picture("ico-life"));
  message->SetTextState(2);
  GUIManager::Instance()->ShowUIPopup(message, false);
}

void PopupAskLife::Refuse(bool isGold) {
  auto* message = GUIManager::Instance()->Get<PopupMessage>(UIID::MESSAGE);
  if (!message) return;
  message->Setup2ButtonState(GameText(isGold ? 61 : 102), GameText(isGold ? 104 : 105), GameText(63), GameText(101), {},
                             [isGold] {
                               PopupInAppManager* shop = GUIManager::Instance()->GetIAPPopup();
                               if (!shop) return ShowComingSoon();
                               shop->Setup();
                               isGold ? shop->OpenTabGold() : shop->OpenTabGem();
                               GUIManager::Instance()->ShowUIPopup(shop, true);
                             });
  message->SetTextState(1);
  GUIManager::Instance()->ShowUIPopup(message, false);
  AnalyticsManager::LogByLifeBossMode();
}

void PopupAskLife::OnWatchVideo() {
  if (IsClosing) return;
  AdsManager::Instance()->ShowRewardVideo([self = Ref<PopupAskLife>(this)] {
    PlayerProfile& profile = Profile();
    AnalyticsManager::LogWatchVideo(VideoRewardType::ASK_LIFE, profile.GetLevelPass(), profile.GetLoyaltyPoint());
    profile.AddLife(1);
    if (self) self->OnClose();
  });
}
