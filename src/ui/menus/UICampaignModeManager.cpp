#include "ui/menus/UICampaignModeManager.h"

#include "core/EventManager.h"
#include "engine/Register.h"
#include "events/GameEventManager.h"
#include "game/Shortcuts.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"

REGISTER(UICampaignModeManager)

void UICampaignModeManager::FirstFrame() {
  GUIManager::AddClickEvent(m_ButtonCampaignMode, [this] { OnSelectCampaignMode(); });
  GUIManager::AddClickEvent(m_ButtonChallengeMode, [this] { OnSelectChallengeMode(); });
  GUIManager::AddClickEvent(m_ButtonEventManager, [this] { OnEventOpen(); });
  EventManager::StartListening("Synchronize done", this, &UICampaignModeManager::UpdateStatus);
}

void UICampaignModeManager::UpdateStatus() {
  const bool isSplit = Tutorials().IsGoodToUnlockChallengeMode();
  if (m_PanelCampaignView->Parent() == GetObject()) m_PanelCampaignView->SetActive(!isSplit);
  m_ButtonPlay->SetActive(!isSplit);
  Difficulties->SetActive(!isSplit);
  m_PanelSelectMode->SetActive(isSplit);
}

void UICampaignModeManager::Enabled() {
  const GameEventManager* events = GameEventManager::Instance();
  ProfileManager::Instance()->SetCurrentPlayMode(PlayMode::PM_CAMPAIGN);
  m_PanelLostRingEventNotif->SetActive(events->IsInLostRingEvent());
  m_PanelChristmasEventNotif->SetActive(events->IsInChristmasEvent());
  UpdateStatus();
}

void UICampaignModeManager::OnSelectCampaignMode() { OpenPopup(UIID::POPUP_CAMPAIGN_MODE); }
void UICampaignModeManager::OnSelectChallengeMode() { OpenPopup(UIID::POPUP_BOSS); }
void UICampaignModeManager::OnEventOpen() { OpenPopup(UIID::POPUP_EVENT_MANAGER); }
