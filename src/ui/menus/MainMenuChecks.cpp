// What the main menu checks when it opens and while it is shown, and the pointers that lead a new player.

#include "core/EventManager.h"
#include "core/SpriteManager.h"
#include "data/ItemPackage.h"
#include "engine/Files.h"
#include "events/GameEventManager.h"
#include "events/Season.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/DateTimeManager.h"
#include "profile/MissionEvents.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "quests/AchievementManager.h"
#include "quests/DailyQuestManager.h"
#include "quests/MainQuestManager.h"
#include "quests/PopupMail.h"
#include "quests/RookieQuestManager.h"
#include "shop/AdsManager.h"
#include "shop/DailySaleMananager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/base/Widgets.h"
#include "ui/menus/PanelMainMenu.h"
#include "ui/menus/PopupTutorial.h"
#include "ui/menus/UIHudMainMenu.h"
#include "ui/menus/UIMainControl2Button.h"
#include "ui/menus/UIMainControlButton.h"
#include "ui/menus/UISelectPlayModeController.h"

// At most one of these steps runs: the choice between two records comes first, then the upgrade
// pointer, and the daily gift waits until neither applies. With the setting at 1 and no account to
// choose, 2 passed levels open nothing, while 3 reach the gift check.
void PanelMainMenu::ShowFirstPopup() {
  if (ProfileManager::Instance()->HasToChooseAccount()) return AskWhichGame();
  const int passed = Profile().GetLevelPass();
  const bool isNewToUpgrades = passed > 1 && Settings::GetInt("IsShowTutButtonUpgrade") == 0;
  if (isNewToUpgrades) return ShowTutUpgrade();
  if (passed > 2) CheckDailyGiftShow();
}

// The settings have the question which of two records goes on. The player may have logged in elsewhere.
void PanelMainMenu::AskWhichGame() {
  // Two events lead here besides the check at opening, so a settings screen that is already active
  // is left as it is. When FindScreen finds none, nothing opens.
  const UICanvas* settings = FindScreen(UIID::SETTING);
  if (settings && !settings->IsActive()) OpenPopup(UIID::SETTING);
}

void PanelMainMenu::CheckDailyGiftShow() {
  GameManager& hub = Hub();
  // The day is judged before LoadTimeCurrent is called, so whatever that call changes has no part
  // in this decision.
  const bool isNewDay = Profile().IsLoginInNewDay(DateTimeManager::Now());
  DateTimeManager::Instance()->LoadTimeCurrent();
  if (isNewDay) {
    OpenPopup(UIID::DAILY_GIFT);
  } else if (hub.IsReadyShowPackBeginGame()) {
    hub.OnEndShowPackBeginGame();
    m_DailySale->ShowPack();
  }
}

void PanelMainMenu::CheckRefundGem() {
  const int gems = Profile().GetRefundGem();
  // The mail is looked up only when there are gems to give back, so both "no gems" and "no mail"
  // end at the null check.
  PopupMail* mail = gems > 0 ? GUIManager::Instance()->Get<PopupMail>(UIID::POPUP_MAIL) : nullptr;
  if (!mail) return;
  // Nothing in the profile changes here. The refund is handed over as the mail's callback and
  // depends on the mail running it.
  mail->Setup(GameText(610), {ItemPackage(Item::GEM, gems)}, [] { Profile().RefundOwnedMachine(); });
  GUIManager::Instance()->ShowUIPopup(mail, false);
}

void PanelMainMenu::OnUpdateAchievementHelper() {
  const ProfileManager* service = ProfileManager::Instance();
  const bool hasAchievement = service->AchievementManager()->AnyToClaim();
  // The button in the bar has one notice for achievements and daily quests together, whereas the
  // quest screen below is told about the achievements alone.
  _UIMainControlButton->OnNotificationDailyQuest(hasAchievement || service->DailyQuestManager()->HasAnyQuestToClaim());
  if (UICanvas* quests = FindScreen(UIID::DAILY_QUEST)) quests->Call("ShowNotifyAchievement", hasAchievement);
}

// FirstFrame has this repeated every half second. Each notice is worked out afresh from the
// profile, so nobody has to switch one off after a reward has been taken.
void PanelMainMenu::OnCheckNotification() {
  PlayerProfile& profile = Profile();
  profile.CheckDailyResetFeature(); // midnight may pass while the menu is open
  notifIcon_Box->SetActive(profile.m_TotalStorageNormalBox > 0 || profile.GetFreeNormalBox() > 0 ||
                           profile.m_TotalStorageEpicBox > 0 || profile.GetRemainingSpinTime() > 0 ||
                           profile.IsGoodToFreeSpin());
  // Both halves are needed: an ads quest that is due gets no notice while there is no reward video
  // to show.
  notifIcon_Ads->SetActive(profile.IsReadyToWatchAdsQuest() && AdsManager::Instance()->IsReadyToShowRewardVideo());
  m_RookieQuestNotice->SetActive(ProfileManager::Instance()->RookieQuestManager()->HasAnyClaimedQuest());
  notifIcon_Vip->SetActive(profile.HasAnyVipToClaim());
  // Until the upgrade pointer has been recorded as seen, the button carries no notice, even when
  // an upgrade is possible.
  const bool knowsUpgrades = Settings::GetInt("IsShowTutButtonUpgrade") == 1;
  _UIMainControlButton->OnNotificationUpgrade(knowsUpgrades && profile.IsGoodToUpgrade());
  _UIMainControlButton2->OnCheckNotification();
  CheckSeason();
  // This sums up the switches of buttons and notices, so it follows the lines that set them. Any
  // of those that lie in a tray would otherwise reach their group one round late.
  CheckSideGroups();
}

void PanelMainMenu::CheckSeason() {
  GameEventManager::Instance()->Update();
  const Season* season = GameEventManager::Instance()->GetOpenSeason();
  // The pointer itself is the flag. Without an open season the button goes and the emblems keep
  // their last picture.
  m_ButtonSeason->SetActive(season);
  for (const Ref<Image>& emblem : m_SeasonEmblems)
    if (season) emblem->SetPicture(SpriteManager::GetItemSprite(season->item));
}

// A group is there while one of its buttons is, and calls when one of them does.
void PanelMainMenu::CheckSideGroups() {
  const auto& groups = m_SideGroups->GetObject()->Children();
  // Groups and pages are paired by index, and the shorter list sets the limit: with 4 groups and 3
  // pages the last group is left alone.
  for (size_t i = 0; i < std::min(groups.size(), m_SideGroups->m_Pages.size()); ++i) {
    bool isThere = false, isCalling = false;
    // Each button that is switched on must have a child "Notice". For one that is off the lookup
    // is skipped, so its notice can't make the group call: a hidden button with a notice beside a
    // visible one without leaves isThere true and isCalling false.
    for (const Object* button : Need(*m_SideGroups->m_Pages[i], "Buttons").Children()) {
      isThere |= button->IsSelfActive();
      isCalling |= button->IsSelfActive() && Need(*button, "Notice").IsSelfActive();
    }
    groups[i]->SetActive(isThere);
    Need(*groups[i], "Notice").SetActive(isCalling);
  }
}

// No page has the index -1, so no tray stays chosen.
void PanelMainMenu::CloseSide() { m_SideGroups->Choose(-1); }

void PanelMainMenu::UpdateMainQuest() {
  // Main quests and the rookie quests' button take turns: once the main quests can be loaded, the
  // button goes.
  const bool isForMainQuests = Profile().IsGoodToLoadMainQuest();
  if (isForMainQuests) ProfileManager::Instance()->MainQuestManager()->LoadMainQuest(Profile().m_MainQuests);
  _ButtonRookieQuest->SetActive(!isForMainQuests);
  // ShowSideButton switches this button too, with a lower threshold, so the later of the two calls
  // decides.
  _ButtonAds->SetActive(Profile().GetLevelPass() > 7);
}

void PanelMainMenu::OnCheckingTutorialSideButton() {
  // While the hub's tutorial flag is off, the side buttons keep the state they have. Otherwise
  // they show from the fifth passed level on.
  if (Hub().m_IsTurnOnTutorial) ShowSideButton(Profile().GetLevelPass() > 4);
}

void PanelMainMenu::ShowSideButton(bool isShow) {
  for (const Ref<Button>& button : {_ButtonPet, _ButtonStarterPack, _ButtonCrafting, _ButtonAds})
    button->SetActive(isShow);
}

// A player who comes back with a record from the cloud has seen the pointers.
void PanelMainMenu::SynchronizeDone() {
  // With 2 passed levels the pointers are still to come; with 3 all four are marked as seen, and
  // ShowFirstPopup goes on to the gift check.
  if (Profile().GetLevelPass() <= 2) return;
  for (const char* key : {"IsShowTutButtonUpgrade", "IsShowTutButtonUpgradeSkill", "IsShowTutorialUpgradeShip",
                          "IsShowTutorialUpgradeSkill"})
    Settings::SetInt(key, 1);
}

void PanelMainMenu::ShowTutUpgrade() {
  // ShowTut waits a tenth of a second before it speaks, so the listener below is in place before
  // the player can close the text.
  Start(ShowTut(GameText(131)));
  EventManager::StartListening("IsCloseTut", this, &PanelMainMenu::ShowTutCursorUpgrade);
}

void PanelMainMenu::ShowTutUpgradeSkill() {
  Start(ShowTut(GameText(132)));
  EventManager::StartListening("IsCloseTut", this, &PanelMainMenu::ShowTutCursorUpgradeSkill);
}

// A hasty finger may have opened a level's details meanwhile.
Routine PanelMainMenu::ShowTut(std::string text) {
  // The text is passed by value because the routine lives on after the caller's temporary string
  // has gone.
  co_await Seconds(0.1);
  co_await Until([] { return !GUIManager::Instance()->GetCurrentPopup(); });
  PopupTutorial::Say(text, 3);
}

// The menu stays locked until the screen that the pointer shows has opened.
void PanelMainMenu::ShowTutCursorUpgrade() {
  // One closing is enough. If this went on listening, the next tutorial text to close would lock
  // the menu again.
  EventManager::StopListening("IsCloseTut", this, &PanelMainMenu::ShowTutCursorUpgrade);
  DisableTouchButton();
  // Locking the menu leaves this bar untouched, so its five buttons are set here, and only the
  // third can be pressed.
  _UIMainControlButton->OnInteractableButton(false, false, true, false, false);
  _UIMainControlButton->OnTutorialUpgrade(true);
  EventManager::StartListening("IsShowTutUpgrade2", this, &PanelMainMenu::EnableTouchButton);
}

void PanelMainMenu::ShowTutCursorUpgradeSkill() {
  EventManager::StopListening("IsCloseTut", this, &PanelMainMenu::ShowTutCursorUpgradeSkill);
  DisableTouchButton();
  // Here the second button is the one left open.
  _UIMainControlButton->OnInteractableButton(false, true, false, false, false);
  _UIMainControlButton->OnTutorialUpgradeSkill(true);
  EventManager::StartListening("IsShowTutUpgradeSkill2", this, &PanelMainMenu::EnableTouchButton);
}

// The two directions differ in reach: locking leaves _UIMainControlButton and _UIHudMainMenu to
// the caller, while unlocking opens them as well.
void PanelMainMenu::SetButtonsLocked(bool isLocked) {
  for (const Ref<Button>& button :
       {_ButtonPlay, _ButtonStarterPack, _ButtonBox, _ButtonPet, _ButtonAds, _ButtonCrafting, _Rank, _InviteFriend})
    button->IsInteractable = !isLocked;
  if (isLocked) {
    _UIMainControlButton2->DisableTouchButton();
    _UISelectPlayModeController->DisableTouchButton();
    return;
  }
  _UIMainControlButton2->EnableTouchButton();
  _UISelectPlayModeController->EnableTouchButton();
  _UIHudMainMenu->EnableTouchButton();
  _UIMainControlButton->OnInteractableButton(true, true, true, true, true);
  // This stays behind the call that opens all five buttons; whatever it sets on them would be
  // overwritten if it ran earlier.
  _UIMainControlButton->OnCheckingUnlockTutorial();
}
