#pragma once

#include <functional>
#include <string>
#include <vector>

#include "data/ItemPackage.h"
#include "ui/base/Widgets.h"

struct IAPPackage;

// What the lists of the shop are made of.

// The pack that takes this one's place while it is on sale; else null.
const IAPPackage* SaleOf(const IAPPackage& pack);
std::string VipPointText(const IAPPackage& pack); // "+500 VIP POINTS"
// How much less a pack costs, or how much more it holds, on the label's ribbon. A pack without either wears none.
void ShowSaleBadge(const Ref<Text>& label, const IAPPackage* pack);
// Buys it, and tells what it has brought.
void BuyPack(Component* seller, const IAPPackage& pack, std::function<void()> onBought = {});
void ShowContents(std::vector<Ref<UIItemPack>>& tiles, const Ref<UIItemPack>& sample, const ItemPackageList& contents,
                  std::string_view prefix = "+"); // of the amounts
// What can be drawn, with its share of the weights; what has none comes always.
void ShowChances(std::vector<Ref<UIItemPack>>& tiles, const Ref<UIItemPack>& sample,
                 const std::vector<std::pair<ItemPackage, int>>& weights);

// A row that sells a pack for real money. Its template is "PackRow".
class PackRow : public Component {
 public:
  FIELDS(Component, m_Picture, m_Name, m_About, m_VipPoint, m_SalePercent, m_Buy)
  HANDLERS(Component, OnBuy)

  void Show(const IAPPackage& pack, const IAPPackage* sale, const std::string& about);
  void OnBuy();

 protected:
  const IAPPackage* m_Pack = nullptr; // the one that is shown and bought
  Ref<Image> m_Picture;
  Ref<Text> m_Name, m_About, m_VipPoint, m_SalePercent;
  Ref<UIPriceButton> m_Buy;
};

// Boxes or tickets.
class UIItemIAPPackage : public PackRow {
 public:
  FIELDS(PackRow)
  void Setup(const IAPPackage& pack);
};

// Gems. Each of these packs pays twice when it is bought for the first time.
class IAPDesposit : public PackRow {
 public:
  FIELDS(PackRow, _X2, _txtOldGemForDouble)
  void SetView(const IAPPackage& pack);

 private:
  Ref<Object> _X2;
  Ref<Text> _txtOldGemForDouble;
};

// Twice the gold for good.
class IAPDoubleCoin : public PackRow {
 public:
  FIELDS(PackRow)
  void SetView(const IAPPackage& pack);
};

// Another choice of machines before every level, for good.
class IAPReselect : public PackRow {
 public:
  FIELDS(PackRow)
  void SetView(const IAPPackage& pack);
};

// The way to the investment pack, and how long it is on offer.
class UIIAPInvestPack : public Component {
 public:
  FIELDS(Component, m_TextTime)
  HANDLERS(Component, OnOpenInvestPack)
  void ActiveRemainingTime(bool isActive) { m_TextTime->SetActive(isActive); }
  void EachFrame() override;
  void OnOpenInvestPack();

 private:
  Ref<Text> m_TextTime;
};

// Gold for gems.
class IAPExchange : public Component {
 public:
  FIELDS(Component, _Icon, _txtTitle, _txtValue, _btBuy)
  HANDLERS(Component, OnExchange)

  void SetView(const std::string& icon, const std::string& title, int gold, int gems);
  void OnExchange();

 private:
  Ref<Image> _Icon;
  Ref<Text> _txtTitle, _txtValue;
  Ref<UIPriceButton> _btBuy;
  int _GoldEarn = 0, _GemPrice = 0;
};

// A starter pack with all that is in it. Whoever shows it opens its screen.
class UIIAPPackage : public Component {
 public:
  FIELDS(Component, m_PackImage, _txtTitle, _txtDes, _txtVipPoint, _txtSalePercent, _txtCoolDown, m_PackItemPrefab,
         m_RemoveAdsImage)
  void SetView(const IAPPackage& pack);
  void EachFrame() override;

 private:
  Ref<Image> m_PackImage;
  Ref<Text> _txtTitle, _txtDes, _txtVipPoint, _txtSalePercent, _txtCoolDown;
  Ref<UIItemPack> m_PackItemPrefab;
  std::vector<Ref<UIItemPack>> m_CurrentUIPackItem;
  Ref<Object> m_RemoveAdsImage;
};
