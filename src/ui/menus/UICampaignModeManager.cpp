/*
 * Switches the campaign page between the plain level map and a choice of three entries, depending
 * on whether the challenge mode is unlocked. Enabled sets the play mode and the event badges and
 * then calls UpdateStatus. The same method runs again after a synchronization or a change of
 * season, so an open page follows both. The three buttons only open popups.
 */
#include "ui/menus/UICampaignModeManager.h"

#include "core/EventManager.h"
#include "core/SpriteManager.h"
#include "engine/Register.h"
#include "events/GameEventManager.h"
#include "events/Season.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/TutorialManager.h"
#include "ui/base/UIID.h"
#include "ui/hangar/UIMiniSelector.h"
#include "ui/play/ModeSelectors.h"

REGISTER(UICampaignModeManager)

void UICampaignModeManager::FirstFrame() {
  GUIManager::AddClickEvent(m_ButtonCampaignMode, [this] { OnSelectCampaignMode(); });
  GUIManager::AddClickEvent(m_ButtonChallengeMode, [this] { OnSelectChallengeMode(); });
  GUIManager::AddClickEvent(m_ButtonEventManager, [this] { OnEventOpen(); });
  EventManager::StartListening("Synchronize done", this, &UICampaignModeManager::UpdateStatus);
  EventManager::StartListening("UpdateSeason", this, &UICampaignModeManager::UpdateStatus);
}

void UICampaignModeManager::UpdateStatus() {
  const bool isSplit = Tutorials().IsGoodToUnlockChallengeMode();
  // The map is switched only while it is a direct child of this page; once it sits under another
  // parent, its visibility is left alone.
  if (m_PanelCampaignView->Parent() == GetObject()) m_PanelCampaignView->SetActive(!isSplit);
  m_ButtonPlay->SetActive(!isSplit);
  Difficulties->SetActive(!isSplit);
  m_PanelSelectMode->SetActive(isSplit);
  // The entries are dressed only when they are visible, so they are redrawn with each update of
  // the split page.
  if (isSplit) DressEntries();
}

void UICampaignModeManager::DressEntries() {
  const PlayerProfile& profile = Profile();
  const int passed = profile.GetLevelPass(), boss = PopupChallengeBossMode::SelectedBoss();
  m_ImageShip->SetPicture(UIMiniSelector::PictureOf(profile.GetUsingPartID(PartType::MAIN), PartType::MAIN));
  // Shows the next level to play: 7 passed gives 8. The cap keeps a player who has passed them all
  // from seeing a number above LevelMax.
  m_TextLevel->Set(GameText(86) + " " + std::to_string(std::min(passed + 1, int(PlayerProfile::LevelMax))));
  m_ImageBoss->SetPicture(Picture("boss_" + std::to_string(boss)));
  m_TextWorld->Set(GameText(1172) + " " + std::to_string(boss));
  const Season* season = GameEventManager::Instance()->GetOpenSeason();
  // Without an open season the pointer is null, so the picture is not looked up and the name below
  // becomes empty.
  if (season) m_ImageSeason->SetPicture(SpriteManager::GetItemSprite(season->item));
  m_TextSeason->Set(season ? GameText(season->name) : "");
}

void UICampaignModeManager::Enabled() {
  const Season* season = GameEventManager::Instance()->GetOpenSeason();
  // Coming back to this page makes the campaign the current mode again, whichever mode was set
  // before.
  ProfileManager::Instance()->SetCurrentPlayMode(PlayMode::PM_CAMPAIGN);
  // Without an open season both badges are hidden, as they are for a season of another type.
  m_PanelLostRingEventNotif->SetActive(season && season->type == GAME_EVENT_TYPE::LOST_RING);
  m_PanelChristmasEventNotif->SetActive(season && season->type == GAME_EVENT_TYPE::CHRISMAS);
  UpdateStatus();
}

void UICampaignModeManager::OnSelectCampaignMode() { OpenPopup(UIID::POPUP_CAMPAIGN_MODE); }
void UICampaignModeManager::OnSelectChallengeMode() { OpenPopup(UIID::POPUP_BOSS); }
void UICampaignModeManager::OnEventOpen() { OpenPopup(UIID::POPUP_EVENT_MANAGER); }
