#pragma once

#include "core/UICanvas.h"

// The result of a campaign level.
class PopupResult : public UICanvas {
 public:
  FIELDS(UICanvas)
  void Setup(bool isWin, bool isPassedLevel);
};
