/*
 * Lets the hangar's popups hide the cross ads when enabled, and bring the GUI manager up to date
 * when they go back or close.
 */
#include "ui/hangar/HangarPopup.h"

#include "core/EventManager.h"
#include "engine/App.h"
#include "engine/Register.h"
#include "ui/base/GUIManager.h"

REGISTER(HangarPopup)

bool HangarPopup::IsInMenu() { return Scene::Name().find("MainMenu") != std::string::npos; }

void HangarPopup::Enabled() { EventManager::TriggerEvent("HideCrossAds"); }

void HangarPopup::OnBack() {
  // Further presses during closing do nothing.
  if (IsClosing) return;
  MainPopup::OnBack();
  if (!IsInMenu()) GUIManager::Instance()->UpdateUIMainFunctionIngame();
}

void HangarPopup::OnClose() {
  UICanvas::OnClose();
  GUIManager::Instance()->RemoveMainPopups();
}
