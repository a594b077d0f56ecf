/*
 * Finds the battle's panel through the GUI manager, and gives null while there is no manager.
 */
#include "combat/player/Hud.h"

#include "ui/base/GUIManager.h"

PanelIngame* DisplayOverBattle() {
  GUIManager* screens = GUIManager::Instance();
  return screens ? screens->GetPanelIngame() : nullptr;
}
