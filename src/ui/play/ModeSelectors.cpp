/*
 * Runs two popups that lead into a battle: the campaign map and the choice of a boss with its
 * difficulty. The campaign popup borrows the map object of the main menu and passes the start of a
 * level back to that menu. The boss popup keeps its page in the settings: paging stores a number,
 * and Setup reads it back and redraws everything from the profile. The current play mode lives in
 * ProfileManager, is switched when the boss popup is enabled and goes back to campaign when it
 * closes.
 */
#include "ui/play/ModeSelectors.h"

#include "core/Format.h"
#include "data/LevelRecords.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/menus/LevelActiveManager.h"
#include "ui/menus/PanelMainMenu.h"
#include "ui/play/MissionRow.h"

REGISTER(PopupCampaignMode)
REGISTER(PopupChallengeBossMode)

namespace {

constexpr const char* kPage = "key_select_CB";

}

void PopupCampaignMode::Setup() {
  PanelMainMenu* menu = GUIManager::Instance()->GetPanelMainMenu();
  // Setup can run again, and a map that was already taken over is left alone. Without a menu or
  // its map nothing is stored, so a later call tries again.
  if (m_PanelCampaignView || !menu || !menu->m_PanelCampaignView) return;
  m_PanelCampaignView = menu->m_PanelCampaignView;
  m_PanelCampaignView->SetParent(m_PanelCampaignMode.Get());
  m_PanelCampaignView->SetActive(true);
  if (Rect* map = m_PanelCampaignView->Get<Rect>()) {
    // The offsets are cleared only after the map has its new parent, and Layout then applies them
    // there, before the levels are loaded.
    map->OffsetMin = map->OffsetMax = {};
    map->Layout();
  }
  if (auto* levels = m_PanelCampaignView->GetInChildren<LevelActiveManager>()) levels->LoadPlayerLevel();
}

void PopupCampaignMode::OnSelectLevel() {
  ProfileManager::Instance()->SetCurrentPlayMode(PlayMode::PM_CAMPAIGN);
  if (PanelMainMenu* menu = GUIManager::Instance()->GetPanelMainMenu()) menu->OnPlayCampaignMode();
}

int PopupChallengeBossMode::SelectedBoss() {
  // The clamp also covers a stored page outside the range: 0 becomes 1, and a number above the
  // last boss becomes the last boss.
  return std::clamp(Settings::GetInt(kPage, 1), 1, PlayerProfile::GetMaxChallengeBoss());
}

void PopupChallengeBossMode::Enabled() {
  if (ProfileManager* service = ProfileManager::Instance()) service->SetCurrentPlayMode(PlayMode::PM_BOSS_MODE);
}

void PopupChallengeBossMode::ShowPage(int boss) {
  // Clamped before it is saved, so a step past either end stays on the same page. Setup takes the
  // number from the settings, so it has to be stored first.
  Settings::SetInt(kPage, std::clamp(boss, 1, PlayerProfile::GetMaxChallengeBoss()));
  Setup();
}

void PopupChallengeBossMode::Setup() {
  m_BossGroupAnimator->SetTrigger("Appear");
  m_SelectedBoss = SelectedBoss();
  const bool isOpen = Profile().IsUnlockChallengeBoss(m_SelectedBoss, GameMode::NORMAL);
  m_TextWorld->Set(std::to_string(m_SelectedBoss));
  m_ImageBoss->SetPicture(Picture("boss_" + std::to_string(m_SelectedBoss)));
  m_ImageBoss->Tint = isOpen ? Color() : Color{0.12f, 0.12f, 0.2f, 1};
  m_ImageLock->SetActive(!isOpen);
  m_TextUnlockCondition->SetActive(!isOpen);
  // Boss 3, for example, puts 15 into the text.
  m_TextUnlockCondition->Set(Format(GameText(251), m_SelectedBoss * 5));
  m_ButtonBack->SetActive(m_SelectedBoss > 1);
  m_ButtonNext->SetActive(m_SelectedBoss < PlayerProfile::GetMaxChallengeBoss());
  // The index is cast straight to GameMode, so the checkers must be in the order of the enum's
  // values.
  for (size_t mode = 0; mode < m_Checkers.size(); ++mode)
    m_Checkers[mode]->Check(Profile().IsDefeatChallengeBoss(m_SelectedBoss, static_cast<GameMode>(mode)));
  ShowModes();
}

GameMode PopupChallengeBossMode::Chosen() const { return Profile().GetSelectedChallengeBossMode(m_SelectedBoss); }

void PopupChallengeBossMode::ShowModes() {
  const GameMode mode = Chosen();
  ShowDifficulty(*m_TextMode, mode);
  m_EffectHard->SetActive(mode != GameMode::NORMAL);
  m_EffectCrazy->SetActive(mode == GameMode::CRAZY);
  for (size_t i = 0; i < m_ButtonsMode.size(); ++i) {
    const bool isChosen = i == size_t(mode);
    // The chosen difficulty can't be pressed again; the effect moves onto its button instead.
    m_ButtonsMode[i]->IsInteractable = !isChosen;
    if (isChosen) m_SelectedButtonEffect->SetPosition(m_ButtonsMode[i]->GetObject()->Position());
  }
}

void PopupChallengeBossMode::OnSelectMode(int mode) {
  // The buttons send numbers from 1, and anything other than 2 or 3 counts as normal. A locked
  // difficulty returns before the profile is changed, so the earlier choice stays.
  const GameMode chosen = mode == 2 ? GameMode::HARD : mode == 3 ? GameMode::CRAZY : GameMode::NORMAL;
  if (!Profile().IsUnlockChallengeBoss(m_SelectedBoss, chosen)) return SayModeIsLocked();
  Profile().SetSelectedChallengeBossMode(m_SelectedBoss, chosen);
  ShowModes();
}

void PopupChallengeBossMode::OpenGame() {
  // The lock is checked before the lives, so a locked boss brings the lock message even when lives
  // are short too.
  if (!Profile().IsUnlockChallengeBoss(m_SelectedBoss, Chosen())) return SayModeIsLocked();
  if (!ProfileManager::Instance()->IsEnoughLifeToPlayBossMode(3)) return OpenPopup(UIID::ASK_LIFE, {}, false);
  Hub().SetBossMatchInfo({m_SelectedBoss, Chosen(), false});
  OpenPopup(UIID::MAP_DETAILS);
}

void PopupChallengeBossMode::OnClickClose() {
  // Takes back the play mode that Enabled set. The back key comes through here as well, so both
  // ways out leave the campaign mode behind.
  ProfileManager::Instance()->SetCurrentPlayMode(PlayMode::PM_CAMPAIGN);
  OnClose();
}
