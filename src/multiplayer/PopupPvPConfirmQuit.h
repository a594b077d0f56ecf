#pragma once

#include "ui/base/UICanvas.h"

// Asks whether to leave a duel, which goes on meanwhile.
class PopupPvPConfirmQuit : public UICanvas {
 public:
  FIELDS(UICanvas)
  HANDLERS(UICanvas, OnQuit)
  void OnQuit(); // the duel stays lost, as it was booked when it began
};
