#pragma once

class PanelIngame;

PanelIngame* DisplayOverBattle(); // null where there is none

// Tells the display over the battle, if there is one: Hud<&PanelIngame::UpdateBoosterBar>(3).
// The caller includes ui/play/PanelIngame.h.
template <auto Operation, class... Values>
void Hud(Values... values) {
  if (auto* display = DisplayOverBattle()) (display->*Operation)(values...);
}
