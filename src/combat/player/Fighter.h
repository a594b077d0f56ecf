#pragma once

#include "core/Character.h"

// The player's ship.
class Fighter : public Character {
 public:
  FIELDS(Character)
};
