#pragma once

#include "core/UICanvas.h"

// Offers to go on after the ship's destruction.
class PopupAskRevive : public UICanvas {
 public:
  void Setup(int numberRevive); // revives used so far
  void OnBack() override;
};
