#pragma once

#include "engine/Controls.h"
#include "engine/Object.h"

// The main menu's buttons for the ranking and for what a player gets every day.
class UIMainControl2Button : public Component {
 public:
  FIELDS(Component, _ButtonRanking, _ButtonOnlineTime, _ButtonDailyGift, notifIcon_OnlineTime)

  void FirstFrame() override;
  void UpdateButtonStatus();
  void OnCheckNotification();
  void OnShowDailyGift();
  void OnOpenOnlineRewards();
  void DisableTouchButton() { _ButtonOnlineTime->IsInteractable = _ButtonDailyGift->IsInteractable = false; }
  void EnableTouchButton() { _ButtonOnlineTime->IsInteractable = _ButtonDailyGift->IsInteractable = true; }

 private:
  Ref<Button> _ButtonRanking, _ButtonOnlineTime, _ButtonDailyGift;
  Ref<Object> notifIcon_OnlineTime;
};
