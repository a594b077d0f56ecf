/*
 * Leaving by the back key runs the callback, closes the screen and, outside the menu, refreshes
 * the fight's interface, while a plain OnClose only closes and removes the main popups.
 */
#include "ui/menus/MainPopup.h"

#include "core/EventManager.h"
#include "engine/App.h"
#include "engine/Register.h"
#include "ui/base/GUIManager.h"

REGISTER(MainPopup)

bool MainPopup::IsInMenu() { return Scene::Name().find("MainMenu") != std::string::npos; }

void MainPopup::Enabled() { EventManager::TriggerEvent("HideCrossAds"); }

void MainPopup::OnBack() {
  if (IsClosing) return;
  // A copy is called, so the callback may replace _CloseCallback while it runs.
  if (const CloseEvent callback = _CloseCallback) callback();
  OnClose();
  if (!IsInMenu()) GUIManager::Instance()->UpdateUIMainFunctionIngame();
}

void MainPopup::OnClose() {
  UICanvas::OnClose();
  GUIManager::Instance()->RemoveMainPopups();
}
