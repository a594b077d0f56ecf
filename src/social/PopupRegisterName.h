#pragma once

#include "engine/Controls.h"
#include "ui/base/UICanvas.h"

// Asks for the name that opponents in duels see. It proposes one, for who only wants to look around.
class PopupRegisterName : public UICanvas {
 public:
  FIELDS(UICanvas, pvpPlayerName)
  HANDLERS(UICanvas, SaveName)
  void Enabled() override;
  void SaveName();
  void OnClose() override { CloseScaled(); }

 private:
  Ref<TextInput> pvpPlayerName;
};
