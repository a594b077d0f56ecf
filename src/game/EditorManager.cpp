/*
 * Answers the switches from the hub and the settings, through one instance made on first use.
 */
#include "game/EditorManager.h"

#include "engine/Files.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"

EditorManager* EditorManager::Instance() {
  static EditorManager instance;
  return &instance;
}

bool EditorManager::IsActiveCollider() const { return Hub().IsInGodMode(); }
// A key that was never stored reads as 1, thus on.
bool EditorManager::IsOn(const char* key) { return Settings::GetInt(key, 1) == 1; }
