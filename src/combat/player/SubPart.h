#pragma once

#include "core/CharacterPart.h"

// The mount of a ship's two wingmen.
class SubPart : public CharacterPart {
 public:
  FIELDS(CharacterPart)
};
