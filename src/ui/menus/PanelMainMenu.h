#pragma once

#include "core/UICanvas.h"

// The main menu.
class PanelMainMenu : public UICanvas {
 public:
  void Created() override { Init(true); }
};
