#pragma once

#include "ui/base/UICanvas.h"

using CloseEvent = std::function<void()>;

// Base of the screens that the bottom bar opens: cards, drones, upgrades, quests and the shop. While one is open the
// player moves on to another by the bar; that doesn't count as leaving it. After a fight the result lies below them.
class MainPopup : public UICanvas {
 public:
  CloseEvent _CloseCallback; // of whoever opened it last; runs when the player leaves by the back key or "close"
  void Enabled() override;
  void OnBack() override;
  void OnClose() override;

 protected:
  static bool IsInMenu();
};
