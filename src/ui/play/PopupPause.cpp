#include "ui/play/PopupPause.h"

#include "core/GUIManager.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "ui/play/PanelIngame.h"

REGISTER(PopupPause)

void PopupPause::OnHome() {
  if (std::exchange(m_IsLeaving, true)) return;
  GameManager::Instance()->OnHome();
}

void PopupPause::OnClosed() {
  UICanvas::OnClosed();
  GameManager::Instance()->IsPause = false;
  GameManager::Instance()->SlowDown();
  if (PanelIngame* panel = GUIManager::Instance()->GetPanelIngame()) panel->SetReadyPause(true);
}
