#include "ui/menus/UIMainControl2Button.h"

#include "core/EventManager.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "online/DateTimeManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UICanvas.h"

REGISTER(UIMainControl2Button)

void UIMainControl2Button::FirstFrame() {
  GUIManager::AddClickEvent(_ButtonOnlineTime, [this] { OnOpenOnlineRewards(); });
  GUIManager::AddClickEvent(_ButtonDailyGift, [this] { OnShowDailyGift(); });
  OnCheckNotification();
  EventManager::StartListening("Synchronize done", this, &UIMainControl2Button::UpdateButtonStatus);
  UpdateButtonStatus();
}

void UIMainControl2Button::UpdateButtonStatus() {
  const bool isShown = Profile().GetLevelPass() > 3;
  for (const Ref<Button>& button : {_ButtonRanking, _ButtonOnlineTime, _ButtonDailyGift}) button->SetActive(isShown);
}

void UIMainControl2Button::OnCheckNotification() {
  notifIcon_OnlineTime->SetActive(HasScreen(UIID::ONLINE_REWARDS) && Profile().HasAnyOnlineTimeToClaim());
}

void UIMainControl2Button::OnShowDailyGift() {
  const bool isNewDay = Profile().IsLoginInNewDay(DateTimeManager::Now());
  DateTimeManager::Instance()->LoadTimeCurrent();
  OpenDailyGift(isNewDay);
}

void UIMainControl2Button::OpenDailyGift(bool isNewDay) {
  UICanvas* gift = PreparePopup(UIID::DAILY_GIFT, isNewDay);
  if (!gift) return;
  gift->m_CloseCallback = {};
  if (isNewDay) gift->m_CloseCallback = [] { ProfileManager::Instance()->CheckingSubscriptionNewDay(); };
  GUIManager::Instance()->ShowUIPopup(gift, true);
}

void UIMainControl2Button::OnOpenOnlineRewards() { OpenPopup(UIID::ONLINE_REWARDS); }
