#pragma once

#include <vector>

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

struct IAPPackage;

// One pack at a lower price, for a day: the calendar's sale, or the super sale that remote configuration switches on.
class PopupSpecialOffer : public UICanvas {
 public:
  FIELDS(UICanvas, m_Title, m_Percent, m_Cooldown, m_VipPoint, m_ItemPrefab, m_ButtonBuy)
  HANDLERS(UICanvas, Setup, OnBuy)

  void Created() override;
  void EachFrame() override;
  void Setup() { LoadPack(); }
  void LoadPack();
  void LoadSuperPack();
  void OnBuy();

 private:
  void OnOfferChanged();
  void Show(const IAPPackage* sale, const IAPPackage* base);

  Ref<Text> m_Title, m_Percent, m_Cooldown, m_VipPoint;
  Ref<UIItemPack> m_ItemPrefab;
  std::vector<Ref<UIItemPack>> uiPackageItems;
  Ref<UIPriceButton> m_ButtonBuy;
  const IAPPackage* pSale = nullptr;
  bool IsSuperSale = false;
};
