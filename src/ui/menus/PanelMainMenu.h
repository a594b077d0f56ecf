#pragma once

#include <string>

#include "engine/Controls.h"
#include "engine/Object.h"
#include "ui/base/UICanvas.h"

class DailySaleMananager;
class LevelActiveManager;
class Tabs;
class UIHudMainMenu;
class UILevelInfo;
class UIMainControl2Button;
class UIMainControlButton;
class UISelectPlayModeController;

// The main menu: the level map, the choice of what to play, the bars along the top and the bottom, and a button for
// each screen that the game has to offer. What it checks when it opens stands in MainMenuChecks.cpp.
class PanelMainMenu : public UICanvas {
 public:
  FIELDS(UICanvas, _EffectSelected, _EffectSelectedBoss, _Avatar, _UIMainControlButton, _UIMainControlButton2,
         _UISelectPlayModeController, _UIHudMainMenu, m_DailySale, _ButtonPlay, _ButtonStarterPack, _ButtonVip,
         _ButtonBox, _ButtonAds, _ButtonRookieQuest, _Rank, _ButtonPet, _InviteFriend, m_ButtonSeason, m_SeasonEmblems,
         _ButtonCrafting, _ButtonEvent7Day, _DisableTouchPanel, m_FxRewardPrefab, m_PanelCampaignView, notifIcon_Box,
         notifIcon_Vip, notifIcon_Ads, m_RookieQuestNotice, m_LevelActiveManager, PopupDroneFeature, m_SideGroups)
  HANDLERS(UICanvas, OnPlayCampaignMode, OnPlayEndlessMode, OnOpenDronePopup, OnOpenGiftCode, OnOpenSubscription,
           OnOpenBlackFriday, OnOpenPhotonMessage, LoginFacebook, OnShowLeaderboard, CloseDroneFeature, CloseSide,
           ShowTutUpgradeSkill)

  void Created() override;
  void Enabled() override;
  void FirstFrame() override;
  void OnBack() override; // to the start screen

  void OnPlayCampaignMode();
  void OnPlayEndlessMode() { OnPlayCampaignMode(); }
  void OnOpenVipBoard();
  void OnOpenBox();
  void OnOpenAdsManager();
  void OnOpenRankingBoard();
  void OnOpenInviteFriends();
  void OnShowEvent7Day();
  void OnOpenRookieQuest();
  void OnOpenCrafting();
  void OnOpenSeason();
  void OnOpenDronePopup();
  void OnOpenGiftCode();
  void OnOpenSubscription();
  void OnOpenBlackFriday();
  void OnOpenPhotonMessage();
  void LoginFacebook();
  void OnShowLeaderboard(); // the platform's own

  // The level map's part of the menu.
  void SetSelectedEffect(UILevelInfo* level, bool isLevelBoss);
  void CancleSelectedEffect();
  void SetLevelCurrent(UILevelInfo* level);
  void UpdateGameMode();
  void SetGameModeMax(int modeMax); // how many difficulties the selected level offers
  void ChangeViewGameModeByLevel();
  void SetAvatarPosition(Vec2 position);
  void EnableTouch() { LockMap(false); }
  void DisableTouch() { LockMap(true); }

  // Checks, notices and the pointers that lead a new player.
  void CheckDailyGiftShow();
  void CheckRefundGem();
  void OnUpdateAchievementHelper();
  void OnCheckNotification();
  void UpdateMainQuest();
  void OnCheckingTutorialSideButton();
  void ShowSideButton(bool isShow);
  void CloseDroneFeature() { PopupDroneFeature->SetActive(false); }
  void SynchronizeDone();
  void ShowTutUpgrade();
  void ShowTutUpgradeSkill();
  void DisableTouchButton() { SetButtonsLocked(true); }
  void EnableTouchButton() { SetButtonsLocked(false); }

  Ref<Object> m_PanelCampaignView; // the level map; other screens show or take it
  Ref<LevelActiveManager> m_LevelActiveManager;
  bool IsNeedChecking = false; // since it was shown, until the play modes have been checked

 private:
  void BindButtons();
  void ShowFirstPopup();
  void AskWhichGame();
  void OnCheckingPopupToShowContent();
  void LockMap(bool isLocked);
  void CloseSide();
  void CheckSeason();
  void CheckSideGroups();
  Routine ShowTut(std::string text);
  void ShowTutCursorUpgrade();
  void ShowTutCursorUpgradeSkill();
  void SetButtonsLocked(bool isLocked);

  Ref<Object> _EffectSelected, _EffectSelectedBoss, _Avatar, _DisableTouchPanel, notifIcon_Box, notifIcon_Vip,
      notifIcon_Ads, m_RookieQuestNotice, PopupDroneFeature;
  Ref<UIMainControlButton> _UIMainControlButton;
  Ref<UIMainControl2Button> _UIMainControlButton2;
  Ref<UISelectPlayModeController> _UISelectPlayModeController;
  Ref<UIHudMainMenu> _UIHudMainMenu;
  Ref<DailySaleMananager> m_DailySale;
  Ref<Button> _ButtonPlay, _ButtonStarterPack, _ButtonVip, _ButtonBox, _ButtonAds, _ButtonRookieQuest, _Rank,
      _ButtonPet, _InviteFriend, m_ButtonSeason, _ButtonCrafting, _ButtonEvent7Day;
  std::vector<Ref<Image>> m_SeasonEmblems;
  Ref<Tabs> m_SideGroups; // each opens a tray of buttons
  Template m_FxRewardPrefab;
  Ref<UILevelInfo> _tmpUILevelInfo, _UILevelInfoCurrent; // with the glow on it; the selected one
};
