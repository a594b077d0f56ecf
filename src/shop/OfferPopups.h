#pragma once

#include <functional>

#include "data/ItemPackage.h"
#include "ui/base/UICanvas.h"

// The offer between two games. As long as its screen isn't there, the hub leads on at once.
class PopupRewardVideo : public UICanvas {
 public:
  virtual void Setup(const RewardVideoPackage& rewards, std::function<void()> onClose) = 0;
};
