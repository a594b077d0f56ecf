/*
 * Asks the hub whether the game is paused; without a hub it isn't.
 */
#include "core/StateMachine.h"

#include "game/GameManager.h"

bool IsGamePaused() {
  const GameManager* hub = GameManager::Instance();
  return hub && hub->IsPauseGame();
}
