/*
 * Declares the popup for starter packs, whose parts work through m_CurrentSelectedPack: SelectTab
 * writes it, and InitPack and OnBuy read it.
 */
#pragma once

#include <vector>

#include "shop/PackRows.h"
#include "ui/base/UICanvas.h"

// The four starter packs, each with a tab. Every pack is sold once.
class StarterPack : public UICanvas {
 public:
  FIELDS(UICanvas, m_Tabs, _ImagePackBought, m_Pack, _btBuy, _textUnlockedVip)
  HANDLERS(UICanvas, Setup, SelectTab, OnBuy)

  void Enabled() override { OpenScaled(); }
  void OnClose() override { CloseScaled(); }
  void Setup() { InitPack(); }
  // Selecting the current tab again refreshes it, for example to show a pack as bought; before any
  // choice it is tab 0.
  void InitPack() { SelectTab(m_CurrentSelectedPack); }
  void SelectPack(const IAPPackage& pack, bool isStandAlone);
  void SelectTab(int index);
  void OnBuy();

 private:
  Ref<Tabs> m_Tabs;
  std::vector<Ref<Object>> _ImagePackBought;
  Ref<UIIAPPackage> m_Pack;
  Ref<UIPriceButton> _btBuy;
  Ref<Text> _textUnlockedVip;
  int m_CurrentSelectedPack = 0;
};
