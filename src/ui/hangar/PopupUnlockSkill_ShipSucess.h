#pragma once

#include "engine/Controls.h"
#include "ui/base/UICanvas.h"

// Tells that something new is the player's: a skill, a card or a machine.
class PopupUnlockSkill_ShipSucess : public UICanvas {
 public:
  FIELDS(UICanvas, _txtDesUnlock, _imgItemUnlock)

  static void Open(const std::string& des, Picture sprite);
  void SetView(const std::string& des, Picture sprite);
  void OnStartOpen() override;
  void OnClose() override { CloseScaled(); }

 private:
  Ref<Text> _txtDesUnlock;
  Ref<Image> _imgItemUnlock;
};
