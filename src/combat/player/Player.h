#pragma once

#include "combat/player/Fighter.h"

// The player of a battle, who owns the ship.
class Player : public Component {
 public:
  FIELDS(Component)
  Ref<Fighter> m_Fighter;
};
