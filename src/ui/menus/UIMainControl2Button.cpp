/*
 * Shows the ranking, online-time and daily-gift buttons once the player has come far enough, and
 * opens the popups of the last two.
 */
#include "ui/menus/UIMainControl2Button.h"

#include "core/EventManager.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProgress.h"
#include "profile/PlayerTimers.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UICanvas.h"
#include "ui/base/UIID.h"

REGISTER(UIMainControl2Button)

void UIMainControl2Button::FirstFrame() {
  GUIManager::AddClickEvent(_ButtonOnlineTime, [this] { OnOpenOnlineRewards(); });
  GUIManager::AddClickEvent(_ButtonDailyGift, [this] { OnShowDailyGift(); });
  OnCheckNotification();
  EventManager::StartListening("Synchronize done", this, &UIMainControl2Button::UpdateButtonStatus);
  // The event covers later changes; this call settles the buttons for the progress already there.
  UpdateButtonStatus();
}

void UIMainControl2Button::UpdateButtonStatus() {
  // With 3 levels passed all three buttons are hidden, with 4 they are shown.
  const bool isShown = MyProgress().GetLevelPass() > 3;
  for (const Ref<Button>& button : {_ButtonRanking, _ButtonOnlineTime, _ButtonDailyGift}) button->SetActive(isShown);
}

void UIMainControl2Button::OnCheckNotification() {
  notifIcon_OnlineTime->SetActive(MyTimers().HasAnyOnlineTimeToClaim());
}

void UIMainControl2Button::OnShowDailyGift() { OpenPopup(UIID::DAILY_GIFT); }
void UIMainControl2Button::OnOpenOnlineRewards() { OpenPopup(UIID::ONLINE_REWARDS); }
