#pragma once

#include "engine/Component.h"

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
