#pragma once

#include "ui/base/UICanvas.h"

// The chat's popup. It grows out of the floating button and shrinks back into it, and lives from start to quit.
class PopupPhotonMessage : public UICanvas {
 public:
  FIELDS(UICanvas)
  HANDLERS(UICanvas, SignIn)
  void Enabled() override;
  void EachFrame() override;
  void OnStartOpen() override;
  void OnClose() override;
  void SignIn();

 private:
  Vec2 ButtonPlace() const; // as the content sees it
};
