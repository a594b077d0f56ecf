#pragma once

#include "ui/menus/MainPopup.h"

// Base of the hangar's screens: upgrades, cards and drones. After a fight the result lies below them.
class HangarPopup : public MainPopup {
 public:
  FIELDS(MainPopup)
  void Enabled() override;
  void OnBack() override;
  void OnClose() override;

 protected:
  static bool IsInMenu();
};
