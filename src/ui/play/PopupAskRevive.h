#pragma once

#include "core/BigNumber.h"
#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

// Offers to bring the destroyed ship back, dearer each time. It stays until the player has chosen.
class PopupAskRevive : public UICanvas {
 public:
  FIELDS(UICanvas, ButtonWatch, m_PanelFirstRevive, m_PanelSecondRevive, m_ButtonBuyRevive, m_ButtonGemRevive2,
         m_ButtonGemRevive)
  HANDLERS(UICanvas, OnBuy, OnGemRevive, OnWatch, OnCancel)

  void Setup(int numberRevive); // revives used so far
  void OnBuy();
  void OnGemRevive();
  void OnWatch();
  void OnCancel();
  void OnBack() override { OnCancel(); }

 private:
  void OfferGold(const BigNumber& price);
  void OfferGems(int price, bool isFirst);
  void GoOn();

  Ref<Object> ButtonWatch, m_PanelFirstRevive, m_PanelSecondRevive;
  // For gold; for gems on the first and later panels.
  Ref<UIPriceButton> m_ButtonBuyRevive, m_ButtonGemRevive2, m_ButtonGemRevive;
  BigNumber m_RevivePrice = 1000;
  int m_CurrentGemPrice = 70;
};
