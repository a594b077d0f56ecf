#pragma once

#include "core/UICanvas.h"
#include "engine/Controls.h"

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
