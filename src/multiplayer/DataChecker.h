#pragma once

#include "engine/Component.h"

// On a button with a price: it can be pressed while the player has so much gold, or so many gems.
class DataChecker : public Component {
 public:
  bool isGold = false;
  int amount = 0;
  FIELDS(Component, isGold, amount)
  void Enabled() override;
};
