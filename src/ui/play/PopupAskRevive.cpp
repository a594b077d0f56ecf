#include "ui/play/PopupAskRevive.h"

#include "engine/Register.h"
#include "game/GameManager.h"

REGISTER(PopupAskRevive)

void PopupAskRevive::Setup(int) {}

void PopupAskRevive::OnBack() {
  if (IsClosing) return;
  OnClose();
  GameManager::Instance()->Lose(0);
}
