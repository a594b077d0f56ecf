#pragma once

#include <string>
#include <vector>

#include "ui/base/UICanvas.h"
#include "ui/base/Widgets.h"

struct IAPPackage;

// What a sale takes off the price.
class UISpecialOfferSale : public Component {
 public:
  FIELDS(Component, m_Percent, m_VipPoint, m_ButtonBuy)
  void Setup(const IAPPackage& sale, const std::string& oldPrice);

 private:
  Ref<Text> m_Percent, m_VipPoint;
  Ref<UIPriceButton> m_ButtonBuy;
};

// What a sale gives twice for the usual price.
class UISpecialOfferDouble : public Component {
 public:
  FIELDS(Component, m_ImageSale, m_OldAmount, m_NewAmount, m_VipPoint, m_ButtonBuy)
  void Setup(Picture sp, const std::string& oldAmount, const std::string& newAmount, const std::string& vippoint,
             const std::string& price);

 private:
  Ref<Image> m_ImageSale;
  Ref<Text> m_OldAmount, m_NewAmount, m_VipPoint;
  Ref<UIPriceButton> m_ButtonBuy;
};

// One pack at a lower price, for a day: the calendar's sale, or the super sale that remote configuration switches on.
class PopupSpecialOffer : public UICanvas {
 public:
  FIELDS(UICanvas, m_Title, txtCooldown, m_ItemPrefab, m_SaleOffGroup, m_DoubleGroup)
  HANDLERS(UICanvas, Setup, OnBuy)

  void EachFrame() override;
  void Setup() { LoadPack(); }
  void LoadPack();
  void LoadSuperPack();
  void OnBuy();

 private:
  bool IsOver() const;
  void Show(const IAPPackage* sale, const IAPPackage* base);

  Ref<Text> m_Title, txtCooldown;
  Ref<UIItemPack> m_ItemPrefab;
  std::vector<Ref<UIItemPack>> uiPackageItems;
  Ref<UISpecialOfferSale> m_SaleOffGroup;
  Ref<UISpecialOfferDouble> m_DoubleGroup;
  const IAPPackage* pSale = nullptr;
  bool IsSuperSale = false;
};
