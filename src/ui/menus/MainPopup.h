#pragma once

#include "ui/base/UICanvas.h"

using CloseEvent = std::function<void()>;

// Base of the screens that the bottom bar opens: cards, drones, upgrades, quests and the shop. While one is open the
// player moves on to another by the bar; that doesn't count as leaving it.
class MainPopup : public UICanvas {
 public:
  CloseEvent _CloseCallback; // of whoever opened it last; runs when the player leaves by the back key or "close"
  void OnBack() override;
};
