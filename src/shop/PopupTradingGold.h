#pragma once

#include <vector>

#include "shop/PackRows.h"
#include "ui/base/UICanvas.h"

// Gold for gems. The further the player has come, the more gold.
class PopupTradingGold : public UICanvas {
 public:
  FIELDS(UICanvas, m_TradingGoldPrefab)
  HANDLERS(UICanvas, Setup)
  void Setup();

 private:
  Ref<IAPExchange> m_TradingGoldPrefab;
  std::vector<Ref<IAPExchange>> m_UITradingGoldPackages;
};
