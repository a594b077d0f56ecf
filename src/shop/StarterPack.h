#pragma once

#include <vector>

#include "shop/PackRows.h"
#include "ui/base/UICanvas.h"

// The four starter packs, each with a tab. Every pack is sold once.
class StarterPack : public UICanvas {
 public:
  FIELDS(UICanvas, m_Tabs, m_ImagePackBought, m_Pack, m_ButtonBuy, m_TextUnlockedVip)
  HANDLERS(UICanvas, Setup, SelectTab, OnBuy)

  void Enabled() override { OpenScaled(); }
  void OnClose() override { CloseScaled(); }
  void Setup() { InitPack(); }
  void InitPack() { SelectTab(m_CurrentSelectedPack); }
  void SelectPack(const IAPPackage& pack, bool isStandAlone);
  void SelectTab(int index);
  void OnBuy();

 private:
  Ref<Tabs> m_Tabs;
  std::vector<Ref<Object>> m_ImagePackBought;
  Ref<UIIAPPackage> m_Pack;
  Ref<UIPriceButton> m_ButtonBuy;
  Ref<Text> m_TextUnlockedVip;
  int m_CurrentSelectedPack = 0;
};
