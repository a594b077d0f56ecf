#pragma once

#include "ui/base/GUIManager.h"

// Tells the display over the battle, if there is one: Hud<&PanelIngame::UpdateBoosterBar>(3).
// The caller includes ui/play/PanelIngame.h.
template <auto Operation, class... Values>
void Hud(Values... values) {
  GUIManager* screens = GUIManager::Instance();
  if (auto* display = screens ? screens->GetPanelIngame() : nullptr) (display->*Operation)(values...);
}
