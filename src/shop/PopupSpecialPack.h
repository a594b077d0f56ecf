/*
 * Declares a popup that sells whatever product its caller names. Setup must come before OnBuy,
 * which uses its id.
 */
#pragma once

#include <string>

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

// A single pack with its price.
class PopupSpecialPack : public UICanvas {
 public:
  FIELDS(UICanvas, m_ButtonBuy)
  HANDLERS(UICanvas, OnBuy)

  void Setup(const std::string& productID, const std::string& price);
  void OnBuy();

 private:
  Ref<UIPriceButton> m_ButtonBuy;
  std::string m_ProductID;
};
