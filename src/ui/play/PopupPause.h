#pragma once

#include "core/UICanvas.h"

// Stops the battle until the player comes back or leaves.
class PopupPause : public UICanvas {
 public:
  HANDLERS(UICanvas, OnHome, OnReusme)
  void Setup() {}
  void OnHome();
  void OnReusme() { OnClose(); }
  void OnClosed() override;

 private:
  bool m_IsLeaving = false;
};
