/*
 * Fills the pause popups and leads out of them, either home or back into the battle. Coming back
 * runs from OnClose over OnClosed to Resume, so the battle goes on only when the popup has gone,
 * except in modes that are resumed at once. Going home runs through Leave, which sets no callback,
 * so closing after it resumes nothing. The overlay panel is raised on both ways and also serves as
 * the flag that a choice has been made.
 */
#include "ui/play/PopupPause.h"

#include "combat/player/Fighter.h"
#include "core/SoundManager.h"
#include "data/LevelRecords.h"
#include "engine/Input.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayerProgress.h"
#include "ui/base/GUIManager.h"
#include "ui/play/PanelIngame.h"

REGISTER(PopupPauseEndless)
REGISTER(PopupPause)

void PopupPauseEndless::Setup() {
  m_ClosedCallback = {};
  m_LabelLevel->Set(Mode().Title());
  // Leave does nothing while the overlay is up, so it has to be lowered before a new showing.
  m_OverlayPanel->SetActive(false);
}

void PopupPauseEndless::OnHome() { Leave(false); }

void PopupPauseEndless::Leave(bool quitAlien) {
  if (m_OverlayPanel && m_OverlayPanel->IsActive()) return;
  SoundManager::PlayButtonClick();
  Hub().OnHome({}, quitAlien);
  m_OverlayPanel->SetActive(true);
}

void PopupPauseEndless::OnClose() {
  if (IsClosing) return;
  m_OverlayPanel->SetActive(true);
  SoundManager::PlayButtonClick();
  // Set before the base class begins to close, so that it is in place whenever OnClosed comes.
  m_ClosedCallback = [this] { Resume(); };
  UICanvas::OnClose();
  if (PanelIngame* panel = GUIManager::Instance()->GetPanelIngame()) panel->SetReadyPause(true);
}

void PopupPauseEndless::OnClosed() {
  UICanvas::OnClosed();
  // The exchange empties the member before the call, so one closing resumes only once.
  if (const auto resume = std::exchange(m_ClosedCallback, {})) resume();
}

// The finger may have come or gone in the meantime, which the ship didn't see.
void PopupPauseEndless::Resume() {
  Hub().SetPauseGame(false);
  // Without a finger on the screen the ship gets no control and the hub slows the battle down.
  const bool isSteered = Input::IsTouching();
  if (Fighter* ship = Ship()) ship->SetActiveControll(isSteered);
  if (!isSteered) Hub().SlowDown();
}

void PopupPause::Setup() {
  PopupPauseEndless::Setup();
  Hub().SetPopupPauseShow(true);
  constexpr double kPlain = 600, kWithMissions = 930;
  // The height follows what ShowModePanels returns, 930 with missions and 600 without; the width
  // stays.
  const bool hasMissions = ShowModePanels(m_ModePanels);
  if (auto* content = m_Content->Get<Rect>())
    content->SetSize({content->Size().x, hasMissions ? kWithMissions : kPlain});
  if (Mode().hasMissions) ShowCampaignMissions(m_Missions, Hub().GetCurrentLevel(), MyProgress().GetCurrentGameMode());
  if (const auto& match = Hub().GetBossMatchInfo()) ShowDifficulty(*m_LabelMode, match->mode);
}

void PopupPause::OnHome() {
  Hub().SetQuitGame(true);
  Leave(true);
}

void PopupPause::OnClose() {
  // Resume lifts the pause again later, when the popup has closed.
  if (Mode().isResumedAtOnce) Hub().SetPauseGame(false);
  PopupPauseEndless::OnClose();
}

void PopupPause::Resume() {
  PopupPauseEndless::Resume();
  Hub().SetPopupPauseShow(false);
}

void PopupPause::OnTurnOnOffCollider() { Hub().SetGodMode(!Hub().IsInGodMode()); }
