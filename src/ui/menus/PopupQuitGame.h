#pragma once

#include "engine/Controls.h"
#include "ui/base/UICanvas.h"

// Asks whether to leave the game. The back key opens it in the main menu.
class PopupQuitGame : public UICanvas {
 public:
  FIELDS(UICanvas, _btCancel, _btYes)

  void Enabled() override { OpenScaled(); }
  void FirstFrame() override;
  void OnClose() override { CloseScaled(); }
  void OnCancel() { OnClose(); }
  void QuitGame();

 private:
  Ref<Button> _btCancel, _btYes;
};
