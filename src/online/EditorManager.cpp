/*
 * Answers yes-or-no questions from the game manager and the saved settings, where a key without a
 * value counts as on.
 */
#include "online/EditorManager.h"

#include "engine/Files.h"
#include "game/GameManager.h"

EditorManager* EditorManager::Instance() {
  static EditorManager instance;
  return &instance;
}

bool EditorManager::IsActiveCollider() const { return GameManager::Instance()->IsInGodMode(); }
bool EditorManager::IsOn(const char* key) { return Settings::GetInt(key, 1) == 1; }
