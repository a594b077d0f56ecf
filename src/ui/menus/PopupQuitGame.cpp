#include "ui/menus/PopupQuitGame.h"

#include "core/GUIManager.h"
#include "engine/App.h"
#include "engine/Register.h"

REGISTER(PopupQuitGame)

void PopupQuitGame::FirstFrame() {
  GUIManager::AddClickEvent(_btCancel, [this] { OnCancel(); });
  GUIManager::AddClickEvent(_btYes, [this] { QuitGame(); });
}

void PopupQuitGame::QuitGame() { App::Quit(); }
