#pragma once

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

class UITradingPackage;

// What the aliens' points buy. New offers come every few hours, or for points.
class PopupAlienEventShop : public UICanvas {
 public:
  FIELDS(UICanvas, m_TradingSample, m_ButtonReset, m_TextResetShopCooldown)
  HANDLERS(UICanvas, Setup, OnReset)

  void Created() override;
  void Setup();
  void OnReset();
  void OnNewOffers(); // by themselves: what a finger points at must not change under it

 private:
  Ref<UITradingPackage> m_TradingSample;
  std::vector<Ref<UITradingPackage>> m_UIShopEventItems;
  Ref<UIPriceButton> m_ButtonReset;
  Ref<Text> m_TextResetShopCooldown;
};
