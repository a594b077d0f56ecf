#pragma once

#include "engine/Component.h"

// A trigger that the scrolling detector touches: the one at a level's end starts the check for survivors, the other
// one wins.
class WinDetectingCollider : public Component {
 public:
  bool IsForeWin = false;
  FIELDS(Component, IsForeWin)
  void Created() override;
  void TriggerEntered(Trigger& other) override;
};
