#pragma once

#include <functional>
#include <vector>

#include "engine/Controls.h"
#include "ui/base/UICanvas.h"

enum class PartType;

// Tells that something new is the player's: a skill, a card or a machine, which fills the page with its light.
class PopupUnlockSkill_ShipSucess : public UICanvas {
 public:
  FIELDS(UICanvas, _txtDesUnlock, _imgItemUnlock, m_Stage, m_MachineStage, m_MachineImages, m_TextAbout)

  static void Open(const std::string& des, Picture sprite);
  // Each machine that has become the player's since the last time, one after the other. Then comes the call.
  static void ShowNewMachines(std::function<void()> onEnd = {});
  void SetView(const std::string& des, Picture sprite);
  void SetMachine(int id, PartType type);
  void OnStartOpen() override;
  void OnClose() override { CloseScaled(); }

 private:
  Ref<Text> _txtDesUnlock, m_TextAbout;
  Ref<Image> _imgItemUnlock;
  Ref<Object> m_Stage, m_MachineStage;
  std::vector<Ref<Image>> m_MachineImages; // the ship or the core in the middle, and a pair of wingmen
};
