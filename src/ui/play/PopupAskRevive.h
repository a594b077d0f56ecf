#pragma once

#include "core/BigNumber.h"
#include "engine/Controls.h"
#include "ui/base/UICanvas.h"

// Offers to bring the destroyed ship back, dearer each time. It stays until the player has chosen.
class PopupAskRevive : public UICanvas {
 public:
  FIELDS(UICanvas, ButtonWatch, m_PanelFirstRevive, m_PanelSecondRevive, m_ButtonBuyRevive, m_ButtonGemRevive2,
         m_ButtonGemRevive, m_LabelPrice, m_LabelGemPrice2, m_LabelGemPrice, m_GoldIcon, m_GemIcon2, m_GemIcon)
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
  Ref<Button> m_ButtonBuyRevive, m_ButtonGemRevive2,
      m_ButtonGemRevive; // for gold; for gems on the first and later panels
  Ref<Text> m_LabelPrice, m_LabelGemPrice2, m_LabelGemPrice;
  Ref<Image> m_GoldIcon, m_GemIcon2, m_GemIcon;
  BigNumber m_RevivePrice = 1000;
  int m_CurrentGemPrice = 70;
};
