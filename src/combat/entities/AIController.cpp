/*
 * Finds the player's ship through the GameManager for whatever aims at it, and remembers where it
 * last was so that callers still get an answer while there is no ship. PlayerPosition goes through
 * one shared controller, which is made when first asked for unless Created has already registered
 * one.
 */
#include "combat/entities/AIController.h"

#include "combat/player/Fighter.h"
#include "combat/player/Player.h"
#include "engine/Object.h"
#include "engine/Register.h"
#include "engine/Trigger.h"
#include "game/GameManager.h"

REGISTER(AIController)

namespace {

Ref<AIController> g_AIController;

}

AIController* AIController::Instance() {
  if (!g_AIController) g_AIController = Object::Make("AIController")->Add<AIController>();
  return g_AIController.Get();
}

void AIController::Created() { g_AIController = this; }

Object* AIController::FindingPlayer() const {
  const GameManager* hub = GameManager::Instance();
  const Player* player = hub ? hub->GetPlayer() : nullptr;
  return player && player->m_Fighter ? player->m_Fighter->GetObject() : nullptr;
}

Vec2 AIController::GetPlayerPosition() const {
  // Until a ship has been found once, the answer is a default Vec2.
  if (const Object* ship = FindingPlayer()) m_LastPosition = ship->Position();
  return m_LastPosition;
}

Vec2 PlayerPosition() { return AIController::Instance()->GetPlayerPosition(); }

IngameObject* PlayerOf(const Trigger& trigger) {
  return trigger.GetObject()->Tag() == "Player" ? trigger.GetInParents<IngameObject>() : nullptr;
}
