#pragma once

#include "core/CharacterPart.h"

// The power core of a ship.
class CorePart : public CharacterPart {
 public:
  FIELDS(CharacterPart)
  virtual double GetRegeneration() { return 0; } // percent of the ship's HP a second
};
