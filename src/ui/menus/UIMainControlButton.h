#pragma once

#include "engine/Component.h"

// The main menu's bottom bar.
class UIMainControlButton : public Component {
 public:
  FIELDS(Component)
  void OnSelectUpgrade(int tab); // 1 main ship, 2 sub ship, 3 power core
};
