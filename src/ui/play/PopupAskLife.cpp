/*
 * Sells five lives for gold or gems, or gives one for a watched video. Setup has to run before a
 * purchase, because the prices it stores are both shown and charged. A paid purchase goes through
 * Refill, which adds the lives and opens a message whose OK button closes this popup.
 */
#include "ui/play/PopupAskLife.h"

#include "data/GameData.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerTimers.h"
#include "profile/ProfileManager.h"
#include "shop/AdsManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"
#include "ui/menus/PopupMessage.h"

REGISTER(PopupAskLife)

namespace {

constexpr int kRefill = 5;

}

void PopupAskLife::Setup() {
  m_GoldPrice = GameData::GetGoldLifePrice(kRefill);
  m_GemPrice = GameData::GetGemLifePrice(kRefill);
  m_ButtonGold->Show({Item::GOLD, m_GoldPrice});
  m_ButtonGem->Show({Item::GEM, m_GemPrice});
  ForVideo->SetActive(AdsManager::Instance()->IsReadyToShowRewardVideo());
}

void PopupAskLife::Buy(const Price& price) {
  // A second tap while the popup is closing must not pay again.
  if (IsClosing) return;
  if (!Pay(price, CONSUME_CHANNEL::ASK_LIFE)) return AnalyticsManager::LogByLifeBossMode();
  Refill();
}

void PopupAskLife::Refill() {
  // The lives are added before the message is fetched, so they arrive even if there is no message
  // to show.
  MyTimers().AddLife(kRefill);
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

void PopupAskLife::OnWatchVideo() {
  if (IsClosing) return;
  AdsManager::Instance()->ShowRewardVideo(VideoRewardType::ASK_LIFE, [self = Ref<PopupAskLife>(this)] {
    // The life is given even if the popup has gone by the time the video ends.
    MyTimers().AddLife(1);
    if (self) self->OnClose();
  });
}
