#pragma once

#include "engine/Component.h"

class IngameObject;
class Trigger;

// Tells everything that aims where the player's ship is, and lets the computer's characters act.
class AIController : public Component {
 public:
  FIELDS(Component)
  static AIController* Instance(); // made on first use in a scene
  bool IsOn = true;

  Object* FindingPlayer() const;  // the ship, or null
  Vec2 GetPlayerPosition() const; // the last known one while there is no ship

  void Created() override;

 private:
  mutable Vec2 m_LastPosition;
};

Vec2 PlayerPosition(); // as the controller tells it
// The player's ship, when the trigger is one of its body; the ship may stand above it.
IngameObject* PlayerOf(const Trigger& trigger);
