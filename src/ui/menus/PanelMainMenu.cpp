/*
 * Wires up the main menu and answers its buttons. Created subscribes to the events that change the
 * menu, Enabled marks the play modes for a new check, and FirstFrame binds the buttons, opens the
 * first popup and starts the repeated round of notices. Many buttons merely open a popup by its
 * id, while crafting and drones ask first whether they are unlocked. The level map calls in to
 * place the glow and the avatar and to name the current level, which later events then use.
 */
#include "ui/menus/PanelMainMenu.h"

#include "core/EventManager.h"
#include "core/SimplePool.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "events/Event7DayManager.h"
#include "events/GameEventManager.h"
#include "events/Season.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"
#include "profile/ProfileManager.h"
#include "shop/DailySaleMananager.h"
#include "social/PlayerMessageData.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"
#include "ui/base/UIID.h"
#include "ui/menus/LevelActiveManager.h"
#include "ui/menus/UIHudMainMenu.h"
#include "ui/menus/UIMainControl2Button.h"
#include "ui/menus/UIMainControlButton.h"
#include "ui/menus/UISelectPlayModeController.h"

REGISTER(PanelMainMenu)

void PanelMainMenu::Created() {
  Init(false);
  // Opening and closing share one method, because it reads the list of open popups anew and
  // needn't know which of the two happened.
  constexpr std::pair<const char*, void (PanelMainMenu::*)()> kEvents[] = {
      {"PopupClose", &PanelMainMenu::OnCheckingPopupToShowContent},
      {"PopupOpen", &PanelMainMenu::OnCheckingPopupToShowContent},
      {"Synchronize done", &PanelMainMenu::SynchronizeDone},
      {"ShowConfirmPopupServer", &PanelMainMenu::AskWhichGame},
      {"ShowConfirmPopupNew", &PanelMainMenu::AskWhichGame},
      {"UpdateGameMode", &PanelMainMenu::UpdateGameMode},
      {"OnUpdateAchievementHelper", &PanelMainMenu::OnUpdateAchievementHelper},
      {"UpdateTutorial", &PanelMainMenu::OnCheckingTutorialSideButton},
      {"UpdateMainQuest", &PanelMainMenu::UpdateMainQuest}};
  for (const auto& [event, method] : kEvents) EventManager::StartListening(event, this, method);
  GUIManager::Instance()->HoldBackkey(false);
}

void PanelMainMenu::Enabled() {
  // Levels may have been passed since the menu was last shown, so the side buttons are judged
  // again.
  OnCheckingTutorialSideButton();
  IsNeedChecking = true;
}

void PanelMainMenu::FirstFrame() {
  ProfileManager::Instance()->ClearSelection();
  BindButtons();
  OnUpdateAchievementHelper();
  ShowFirstPopup();
  // Made in advance, so that the first rewards shown don't have to wait for their objects.
  SimplePool::Preload(Template("Reward"), 20, "Reward");
  SimplePool::Preload(m_FxRewardPrefab, 2, "FxReward");
  if (Settings::GetInt("PopupDroneFeature") == 0 && Tutorials().IsGoodToUnlockDroneSystem()) {
    PopupDroneFeature->SetActive(true);
    // Written as soon as the panel appears and not when it is closed, so a player who quits in
    // between doesn't get it a second time.
    Settings::SetInt("PopupDroneFeature", 1);
  }
  // The configuration is brought up to date first, because the next line asks whether the event is
  // on.
  Event7DayManager::Instance()->UpdateRemoteConfig();
  _ButtonEvent7Day->SetActive(Event7DayManager::Instance()->IsOnEvent());
  UpdateMainQuest();
  CheckRefundGem();
  Hub().listInviteBoss.clear();
  // Some notices, such as the one for a free box, can fall due merely because time passes, so they
  // are checked again and again.
  Every(0, 0.5, [this] { OnCheckNotification(); });
}

void PanelMainMenu::BindButtons() {
  const std::pair<Ref<Button>, void (PanelMainMenu::*)()> buttons[] = {
      {_ButtonPlay, &PanelMainMenu::OnPlayCampaignMode},
      {_ButtonVip, &PanelMainMenu::OnOpenVipBoard},
      {_ButtonBox, &PanelMainMenu::OnOpenBox},
      {_ButtonAds, &PanelMainMenu::OnOpenAdsManager},
      {_Rank, &PanelMainMenu::OnOpenRankingBoard},
      {_InviteFriend, &PanelMainMenu::OnOpenInviteFriends},
      {_ButtonEvent7Day, &PanelMainMenu::OnShowEvent7Day},
      {_ButtonRookieQuest, &PanelMainMenu::OnOpenRookieQuest},
      {_ButtonCrafting, &PanelMainMenu::OnOpenCrafting},
      {m_ButtonSeason, &PanelMainMenu::OnOpenSeason}};
  // The method pointer is copied into the lambda, since the table is local and gone by the time of
  // the first click.
  for (const auto& [button, open] : buttons)
    GUIManager::AddClickEvent(button, [this, open = open] { (this->*open)(); });
}

void PanelMainMenu::OnPlayCampaignMode() { OpenPopup(UIID::MAP_DETAILS); }
void PanelMainMenu::OnOpenVipBoard() { OpenPopup(UIID::VIP_RANK); }
void PanelMainMenu::OnOpenBox() { OpenPopup(UIID::POPUP_BOXnSPIN, 0); } // on the boxes' tab
void PanelMainMenu::OnOpenAdsManager() { OpenPopup(UIID::POPUP_ADS_MANAGER); }
void PanelMainMenu::OnOpenRankingBoard() { OpenPopup(UIID::GAME_RANKING_BOARD); }
void PanelMainMenu::OnOpenInviteFriends() { OpenPopup(UIID::INVITE_FRIEND); }
void PanelMainMenu::OnShowEvent7Day() { OpenPopup(UIID::POPUP_EVENT7DAY); }
void PanelMainMenu::OnOpenRookieQuest() { OpenPopup(UIID::POPUP_ROOKIE_QUEST); }
void PanelMainMenu::OnOpenGiftCode() { OpenPopup(UIID::POPUP_GIFT_CODE); }
void PanelMainMenu::OnOpenSubscription() { OpenPopup(UIID::SUBCRIPTION, 0); } // on the privilege card
void PanelMainMenu::OnOpenBlackFriday() { OpenPopup(UIID::POPUP_BLACK_FRIDAY, {}, false); }
void PanelMainMenu::OnOpenPhotonMessage() { OpenPopup(UIID::POPUP_CHATING_MESSAGE, {}, false); }

void PanelMainMenu::OnOpenCrafting() {
  // The number only goes into the refusal; the check before it decides. If the level for crafting
  // changes, both have to change. The drones below work the same way.
  if (!Tutorials().IsGoodToUnlockCraftingMode()) return RefuseUntilLevel(35);
  OpenPopup(UIID::POPUP_EQUIPMENT_ITEM);
}

void PanelMainMenu::OnOpenDronePopup() {
  if (!Tutorials().IsGoodToUnlockDroneSystem()) return RefuseUntilLevel(18);
  // No screen is opened here; the event leaves that to its listeners.
  EventManager::TriggerEvent("SelectDroneButton");
}

void PanelMainMenu::OnOpenSeason() {
  // The button is refreshed only at intervals, so the season is looked up again at the click. If
  // none is running, the click does nothing.
  if (const Season* season = GameEventManager::Instance()->GetRunningSeason()) season->OpenHub();
}

void PanelMainMenu::LoginFacebook() {
  ProfileManager::Instance()->LoginFacebook({});
  AnalyticsManager::LogUserLogin();
}

void PanelMainMenu::OnShowLeaderboard() { Hub().ShowLeaderboard(); }

void PanelMainMenu::OnBack() {
  Hub().ChangeScene("StartMenu", [] { GUIManager::Instance()->ShowUIPanel(UIID::PANEL_START_MENU); });
}

// A popup covers the menu; only what a tutorial says, and a player's name for the duels, stand before it.
void PanelMainMenu::OnCheckingPopupToShowContent() {
  // The list can hold empty references, so the first living popup decides. For an empty entry
  // followed by a tutorial and the settings, that is the tutorial, and the content stays visible.
  const auto& popups = GUIManager::Instance()->m_CurrentOpenedPopup;
  const auto first = std::ranges::find_if(popups, [](const Ref<UICanvas>& popup) { return bool(popup); });
  m_Content->SetActive(first == popups.end() || (*first)->ID() == UIID::Tutorial ||
                       (*first)->ID() == UIID::PVP_REGISTER_NAME || Mode().isDuel);
}

void PanelMainMenu::SetSelectedEffect(UILevelInfo* level, bool isLevelBoss) {
  // Bosses have a glow of their own, so both are put out before one is lit; otherwise going from a
  // boss to a plain level would leave two.
  CancleSelectedEffect();
  // Choosing the same level again must not cancel it, hence the comparison.
  if (_tmpUILevelInfo && _tmpUILevelInfo != level) _tmpUILevelInfo->OnCancleSelect();
  _tmpUILevelInfo = level;
  Object* glow = (isLevelBoss ? _EffectSelectedBoss : _EffectSelected).Get();
  if (!glow) return;
  glow->SetActive(true);
  glow->SetParent(level->GetObject(), false);
  // First among its siblings, the glow lies beneath the level's own pictures.
  glow->SetSiblingIndex(0);
  // The glow wanders from level to level, so its place and scale are reset relative to the new
  // parent.
  glow->SetLocalPosition({});
  glow->SetLocalScale(1);
}

// _tmpUILevelInfo stays set, so that SetSelectedEffect can still tell the former level that it has
// lost the selection.
void PanelMainMenu::CancleSelectedEffect() {
  _EffectSelected->SetActive(false);
  _EffectSelectedBoss->SetActive(false);
}

void PanelMainMenu::SetLevelCurrent(UILevelInfo* level) { _UILevelInfoCurrent = level; }

void PanelMainMenu::UpdateGameMode() {
  // The event can arrive before the map has named a current level.
  if (_UILevelInfoCurrent) _UILevelInfoCurrent->ChangeViewMainMenyByGameMode();
}

void PanelMainMenu::SetGameModeMax(int modeMax) { _UISelectPlayModeController->SetGameModeMax(modeMax); }
void PanelMainMenu::ChangeViewGameModeByLevel() { _UISelectPlayModeController->UpdateViewByGameMode(); }

void PanelMainMenu::SetAvatarPosition(Vec2 position) {
  _Avatar->SetActive(true);
  _Avatar->SetLocalPosition(position);
}

void PanelMainMenu::LockMap(bool isLocked) {
  // The cover and the play button take opposite states, so a locked map offers no play button
  // either.
  _DisableTouchPanel->SetActive(isLocked);
  _ButtonPlay->SetActive(!isLocked);
}
