#pragma once

#include <vector>

#include "engine/Controls.h"
#include "ui/base/UICanvas.h"

// Tells once that the ship is weak for the level that is about to start.
class PopupUpgradeRemind : public UICanvas {
 public:
  FIELDS(UICanvas, m_ImageMainShip, m_ImageSubShips)
  HANDLERS(UICanvas, Setup, OnContinuePlay, OnUpgrade, OnCancel)

  void Setup(int level);
  void OnContinuePlay();
  void OnUpgrade();
  void OnCancel();
  void OnBack() override { OnCancel(); }

 private:
  int m_SelectedLevel = 1;
  Ref<Image> m_ImageMainShip;
  std::vector<Ref<Image>> m_ImageSubShips;
};

// Thanks for the demo flight, and the way home.
class PopupEarning : public UICanvas {
 public:
  HANDLERS(UICanvas, OnOk)
  void OnOk();
  void OnBack() override { OnOk(); }
};
