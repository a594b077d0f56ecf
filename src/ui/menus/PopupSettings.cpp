/*
 * Runs the settings popup: the chat balloon switch, the social login, the choice between two
 * player records, and gift codes. Setup refreshes all of it, and the login reports back through
 * events that Created subscribes to. Both kinds of account conflict end in ShowConflict, which
 * fills a single panel. The player's answer goes to ProfileManager, and EndConflict then hides the
 * panel and refreshes the login label.
 */
#include "ui/menus/PopupSettings.h"

#include "core/EventManager.h"
#include "core/SoundManager.h"
#include "engine/App.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "online/FirebaseManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"
#include "ui/base/UIID.h"

REGISTER(PopupSettings)

namespace {

constexpr const char* kCommunityPage = "https://emberwing.example/community";

}

void PopupSettings::Created() {
  Init(false);
  EventManager::StartListening("TurnOnLoading", this, &PopupSettings::TurnOnLoading);
  EventManager::StartListening("TurnOffLoading", this, &PopupSettings::TurnOffLoading);
  EventManager::StartListening("UpdateText", this, &PopupSettings::UpdateFacebookButtonState);
  EventManager::StartListening("ShowConfirmPopupServer", this, &PopupSettings::ShowConfirmServerAccountPopup);
  EventManager::StartListening("ShowConfirmPopupNew", this, &PopupSettings::ShowConfirmNewAccountPopup);
}

void PopupSettings::Setup() {
  UpdateChatBalloon();
  UpdateFacebookButtonState();
  UpdateGiftCode();
  // Hidden first, then shown again only if a choice of account is still pending; the other way
  // round the pending question would be lost.
  m_PanelConfirm->SetActive(false);
  const ProfileManager* service = ProfileManager::Instance();
  if (service->HasToChooseAccount()) ShowConflict(service->GetCloudUser().get());
  OnCloseGiftCode();
}

void PopupSettings::OnChatBalloon() {
  SoundManager::PlayButtonClick();
  // Negation flips the state between 1, which is drawn as on, and -1.
  Hub().SetBalloonState(-Hub().GetBalloonState());
  UpdateChatBalloon();
}

void PopupSettings::UpdateChatBalloon() {
  const bool hasChat = Tutorials().IsGoodToUnlockChat();
  m_ButtonChatBalloon->IsInteractable = hasChat;
  // While chat is locked the button is only disabled; neither the stored state nor its picture is
  // touched.
  if (!hasChat) return;
  Hub().SetBalloonState(Hub().GetBalloonState()); // shows or hides the floating button
  SetLook(m_ButtonChatBalloon, m_StateSprites, Hub().GetBalloonState() == 1);
}

// The social network.

void PopupSettings::UpdateFacebookButtonState() {
  // Text 82 goes with a logged-in player and 81 with a logged-out one, so the label offers the
  // opposite step.
  m_LabelFBButton->Set(GameText(ProfileManager::Instance()->IsLoggedInFB() ? 82 : 81));
}

void PopupSettings::OnLogin() {
  ProfileManager* service = ProfileManager::Instance();
  if (service->IsLoggedInFB()) {
    service->FBLogout();
    m_LabelFBButton->Set(GameText(81));
    return;
  }
  // Shown before the request starts. The callback below only refreshes the label; the loading
  // effect goes away with the "TurnOffLoading" event.
  TurnOnLoading();
  // The login may answer after the popup is gone, so the captured reference is tested before use.
  service->LoginFacebook([self = Ref<PopupSettings>(this)] {
    if (self) self->UpdateFacebookButtonState();
  });
}

void PopupSettings::ShowLoading(bool isLoading) {
  // The back key is held for as long as the effect is shown, so a "TurnOnLoading" without a
  // matching "TurnOffLoading" would leave the key held.
  GUIManager::Instance()->HoldBackkey(isLoading);
  m_LoadingEffect->SetActive(isLoading);
}

void PopupSettings::ShowConfirmServerAccountPopup() { ShowConflict(ProfileManager::Instance()->GetCloudUser().get()); }
void PopupSettings::ShowConfirmNewAccountPopup() { ShowConflict(nullptr); }

// Without a record in the cloud the other choice is a new start.
void PopupSettings::ShowConflict(const PlayerProfile* cloud) {
  const PlayerProfile& device = Profile();
  // A null cloud record is shown as a fresh start: level 1, 0 gems and 0 gold, beside the real
  // figures of the device.
  m_LevelServer->Set(GameText(86) + " " + std::to_string(cloud ? cloud->GetLevelPass() : 1));
  m_TextGemServer->Set(std::to_string(cloud ? cloud->GetGem() : 0));
  m_TextGoldServer->Set(cloud ? cloud->GetGold().ToString2() : "0");
  m_LevelDevice->Set(GameText(86) + " " + std::to_string(device.GetLevelPass()));
  m_TextGemDevice->Set(std::to_string(device.GetGem()));
  m_TextGoldDevice->Set(device.GetGold().ToString2());
  // Exactly one of these two buttons is visible: taking the cloud's record if there is one,
  // otherwise starting anew.
  m_ButtonServerAccount->SetActive(cloud);
  m_ButtonNewAccount->SetActive(!cloud);
  m_PanelConfirm->SetActive(true);
}

void PopupSettings::ConfirmServer() {
  ProfileManager::Instance()->ConfirmCloudAccount();
  EndConflict();
}

void PopupSettings::ConfirmDevice() {
  ProfileManager::Instance()->ConfirmLocalProfile();
  EndConflict();
}

void PopupSettings::ConfirmNewAccount() {
  ProfileManager::Instance()->ConfirmNewAccount();
  EndConflict();
}

// Call it after ProfileManager has taken the answer, because the label is drawn from the login
// state that the answer can change.
void PopupSettings::EndConflict() {
  m_PanelConfirm->SetActive(false);
  UpdateFacebookButtonState(); // keeping the device's record logs out
}

// Gift codes and the community.

void PopupSettings::UpdateGiftCode() {
  const FirebaseManager* services = FirebaseManager::Instance();
  // "none" stands for no code on offer. Services that have not loaded yet give the same value, so
  // the button stays disabled until a later Setup finds a code.
  const std::string code = services->IsLoaded ? services->GetConfigValue("alien_gift_code").Text() : "none";
  m_ButtonGiftCode->IsInteractable = code != "none";
  m_TextGiftCode->Set(code);
}

void PopupSettings::OnOpenGiftCode() { OpenPopup(UIID::POPUP_GIFT_CODE); }

void PopupSettings::OnOpenFanpage() {
  App::OpenWebPage(kCommunityPage);
  AnalyticsManager::LogJoinGroup();
}
