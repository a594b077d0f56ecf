#include "ui/play/PopupPause.h"

#include "combat/player/Fighter.h"
#include "core/SoundManager.h"
#include "data/LevelRecords.h"
#include "engine/Input.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayerProfile.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/play/PanelIngame.h"

REGISTER(PopupPauseEndless)
REGISTER(PopupPause)

namespace {

constexpr int kTouch = 0, kDrag = 1; // steering

}

void PopupPauseEndless::Setup() {
  m_ClosedCallback = {};
  UpdateButtons();
  m_LabelLevel->Set(Mode().Title());
  m_OverlayPanel->SetActive(false);
}

void PopupPauseEndless::UpdateButtons() {
  const bool isDrag = Profile().GetSelectedControlMode() != kTouch;
  SetLook(m_ButtonDragMode, m_ButtonDragModeSprites, isDrag);
  SetLook(m_ButtonTouchMode, m_ButtonTouchModeSprites, !isDrag);
  m_ButtonDragMode->IsInteractable = !isDrag;
  m_ButtonTouchMode->IsInteractable = isDrag;
  if (const Ref<Button>& chosen = isDrag ? m_ButtonDragMode : m_ButtonTouchMode)
    m_ImageSelectedMode->SetPosition(chosen->GetObject()->Position());
  SetLook(m_ButtonSound, m_ButtonSoundSprites, Hub().GetSoundState() == 1);
  SetLook(m_ButtonMusic, m_ButtonSoundSprites, Hub().GetMusicState() == 1);
  SetLook(m_ButtonVibrate, m_ButtonSoundSprites, Hub().GetVibrateState() == 1);
}

void PopupPauseEndless::OnChangeMode() {
  const int mode = Profile().GetSelectedControlMode() == kDrag ? kTouch : kDrag;
  Profile().SetControlMode(mode);
  Hub().ChangeControlMode(mode); // the ship follows at once
  UpdateButtons();
}

void PopupPauseEndless::OnSound() {
  SoundManager::PlayButtonClick();
  Hub().SetSoundState(-Hub().GetSoundState());
  if (Hub().GetSoundState() == 1) SoundManager::PlayButtonClick();
  UpdateButtons();
}

void PopupPauseEndless::OnMusic() {
  Hub().SetMusicState(-Hub().GetMusicState());
  UpdateButtons();
}

void PopupPauseEndless::OnVibrate() {
  Hub().SetVibrateState(-Hub().GetVibrateState());
  UpdateButtons();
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
  m_ClosedCallback = [this] { Resume(); };
  UICanvas::OnClose();
  if (PanelIngame* panel = GUIManager::Instance()->GetPanelIngame()) panel->SetReadyPause(true);
}

void PopupPauseEndless::OnClosed() {
  UICanvas::OnClosed();
  if (const auto resume = std::exchange(m_ClosedCallback, {})) resume();
}

// The finger may have come or gone in the meantime, which the ship didn't see.
void PopupPauseEndless::Resume() {
  Hub().SetPauseGame(false);
  const bool isSteered = Input::IsTouching();
  if (Fighter* ship = Ship()) ship->SetActiveControll(isSteered);
  if (!isSteered) Hub().SlowDown();
}

void PopupPause::Setup() {
  PopupPauseEndless::Setup();
  Hub().SetPopupPauseShow(true);
  constexpr double kPlain = 600, kWithMissions = 930;
  const bool hasMissions = ShowModePanels(m_ModePanels);
  if (auto* content = m_Content->Get<Rect>())
    content->SetSize({content->Size().x, hasMissions ? kWithMissions : kPlain});
  if (Mode().hasMissions) ShowCampaignMissions(m_Missions, Hub().GetCurrentLevel(), Profile().GetCurrentGameMode());
  const auto& match = Hub().GetBossMatchInfo();
  if (!match) return;
  m_LabelMode->Set(NameOf(match->mode));
  m_LabelMode->Tint = match->mode == GameMode::NORMAL ? Color() : ColorOf(match->mode);
}

void PopupPause::OnHome() {
  Hub().SetQuitGame(true);
  Leave(true);
}

void PopupPause::OnClose() {
  if (Mode().isResumedAtOnce) Hub().SetPauseGame(false);
  PopupPauseEndless::OnClose();
}

void PopupPause::Resume() {
  PopupPauseEndless::Resume();
  Hub().SetPopupPauseShow(false);
}

void PopupPause::OnTurnOnOffCollider() { Hub().SetGodMode(!Hub().IsInGodMode()); }
