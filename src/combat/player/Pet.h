#pragma once

#include "combat/player/SubFighter.h"

// A drone that a pickup has called to the ship's side for a while.
class Pet : public SubFighter {
 public:
  FIELDS(SubFighter)
  virtual void ActivePower() {}
};
