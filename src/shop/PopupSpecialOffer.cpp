/*
 * Shows a single sale with its countdown and sells it. LoadPack and LoadSuperPack find the sale in
 * different ways, and both end in Show, which fills one of two groups: one for a lower price, one
 * for a doubled amount of gems. IsSuperSale picks the title, the countdown and the rule for
 * closing, and pSale is the sale that OnBuy buys. If no sale is found, Show isn't called and pSale
 * stays as it was.
 */
#include "shop/PopupSpecialOffer.h"

#include <charconv>

#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerOffers.h"
#include "shop/PackRecords.h"
#include "shop/PackRows.h"
#include "ui/base/Deadline.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(UISpecialOfferSale)
REGISTER(UISpecialOfferDouble)
REGISTER(PopupSpecialOffer)

namespace {

// "34.99$", whatever the device's language.
double NumberIn(const std::string& price) {
  // Stays 0 if the text doesn't begin with a number, because from_chars then leaves it untouched.
  // Otherwise reading stops at the first character that doesn't belong to the number, here the
  // currency sign.
  double number = 0;
  std::from_chars(price.data(), price.data() + price.size(), number);
  return number;
}

}

void UISpecialOfferSale::Setup(const IAPPackage& sale, const std::string& oldPrice) {
  m_ButtonBuy->Show(sale.GetCurrentPrice(), oldPrice);
  m_VipPoint->Set(VipPointText(sale));
  ShowSaleBadge(m_Percent, &sale);
}

void UISpecialOfferDouble::Setup(Picture sp, const std::string& oldAmount, const std::string& newAmount,
                                 const std::string& vippoint, const std::string& price) {
  m_ImageSale->SetPicture(sp);
  m_OldAmount->Set(oldAmount);
  m_NewAmount->Set(newAmount);
  m_VipPoint->Set(vippoint);
  m_ButtonBuy->Show(price);
}

void PopupSpecialOffer::LoadPack() {
  // Set before Show, which reads it for the title.
  IsSuperSale = false;
  const GameData& data = Catalogue();
  const IAPPackage* sale = data.GetIAPPackageSaleByID(MyOffers().GetSaleIdCurrent());
  if (sale) Show(sale, data.GetIAPPackByID(sale->packID));
}

void PopupSpecialOffer::LoadSuperPack() {
  IsSuperSale = true;
  const GameData& data = Catalogue();
  const IAPPackage* sale = data.GetSuperSaleIAPPackageByProductID(MyOffers().GetProductIdSaleServer());
  if (sale) Show(sale, sale->GetPrimeIAPPackage());
}

void PopupSpecialOffer::Show(const IAPPackage* sale, const IAPPackage* base) {
  // Set before CloseWhenOver, since IsOver reads pSale->packID for an ordinary sale.
  pSale = sale;
  AnalyticsManager::LogShowSaleOff(sale->productID, NumberIn(sale->defaultPrice));
  m_Title->Set(GameText(IsSuperSale ? 1274 : 1273));
  CloseWhenOver(*this, [this] { return IsOver(); });
  const Picture picture = SpriteManager::GetItemPackageSprite(sale->spriteName);
  const bool isDouble = sale->saleType == SALE_TYPE::DOUBLE;
  m_SaleOffGroup->SetActive(!isDouble);
  m_DoubleGroup->SetActive(isDouble);
  // A double sale is told by its old and new gem amounts, so the method ends here, without an old
  // price or tiles.
  if (isDouble)
    return m_DoubleGroup->Setup(picture, std::to_string(sale->GetGemEarn()), std::to_string(sale->GetCurrentGemEarn()),
                                VipPointText(*sale), sale->GetCurrentPrice());
  m_SaleOffGroup->Setup(*sale, base ? base->GetCurrentPrice() : "");
  const ItemPackageList& contents = sale->GetItemPacks();
  // There is at least one tile. Three contents make three tiles, each with its own amount; a sale
  // without contents gets one tile with the sale's own picture and its gems.
  FillList(uiPackageItems, m_ItemPrefab, std::max<size_t>(contents.size(), 1), [&](UIItemPack& tile, int i) {
    const ItemPackage* content = contents.empty() ? nullptr : contents[size_t(i)].get();
    const bool hasPicture = content && !content->spriteName.empty();
    tile.Setup(hasPicture ? SpriteManager::GetItemPackageSprite(content->spriteName) : picture,
               "+ " + (content ? std::to_string(content->GetAmount())
                               : std::to_string(sale->GetGemEarn()) + " " + GameText(2012)));
  });
}

void PopupSpecialOffer::EachFrame() {
  PlayerOffers& offers = MyOffers();
  // An id of -1 means that no calendar sale is running, so there is nothing to judge.
  if (!IsSuperSale && offers.GetSaleIdCurrent() != -1) offers.JudgeSalePackage();
  txtCooldown->Set(IsSuperSale ? offers.GetSuperSaleCooldownTime() : offers.GetSaleCooldownTime());
}

bool PopupSpecialOffer::IsOver() const {
  const PlayerOffers& offers = MyOffers();
  // An ordinary sale is over as soon as the current id is no longer the one shown: with pack 4 on
  // show, an id of 5 or -1 closes the popup.
  return IsSuperSale ? !offers.IsCheckSaleServer() : pSale->packID != offers.GetSaleIdCurrent();
}

void PopupSpecialOffer::OnBuy() {
  if (pSale) BuyPack(this, *pSale, [this] { OnClose(); });
}
