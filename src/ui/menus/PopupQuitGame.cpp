/*
 * Wires the two buttons on the first frame: one closes the popup, the other quits the app.
 */
#include "ui/menus/PopupQuitGame.h"

#include "engine/App.h"
#include "engine/Register.h"
#include "ui/base/GUIManager.h"

REGISTER(PopupQuitGame)

void PopupQuitGame::FirstFrame() {
  GUIManager::AddClickEvent(_btCancel, [this] { OnCancel(); });
  GUIManager::AddClickEvent(_btYes, [this] { QuitGame(); });
}

void PopupQuitGame::QuitGame() { App::Quit(); }
