#pragma once

#include "engine/Controls.h"
#include "ui/base/UICanvas.h"

// Asks for the name that opponents in duels see. It proposes one, for who only wants to look around.
class PopupRegisterName : public UICanvas {
 public:
  FIELDS(UICanvas, pvpPlayerName)
  HANDLERS(UICanvas, SaveName)
  void SaveName();
  void OnStartOpen() override;
  void OnClose() override { CloseScaled(); }

 private:
  Ref<TextInput> pvpPlayerName;
};
