#pragma once

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

// What the premium subscription has paid today, and how long it still runs.
class PopupDailyBenefit : public UICanvas {
 public:
  FIELDS(UICanvas, m_Reward, m_TextPremiumCooldown)
  HANDLERS(UICanvas, OnReselect)

  void OnStartOpen() override;
  void OnReselect();

 private:
  Ref<UIItemPack> m_Reward;
  Ref<Text> m_TextPremiumCooldown;
};
