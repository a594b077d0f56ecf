#include "shop/PopupSpecialOffer.h"

#include <charconv>

#include "core/EventManager.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"
#include "shop/PackRecords.h"
#include "shop/PackRows.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(PopupSpecialOffer)

namespace {

// "34.99$", whatever the device's language.
double NumberIn(const std::string& price) {
  double number = 0;
  std::from_chars(price.data(), price.data() + price.size(), number);
  return number;
}

}

void PopupSpecialOffer::Created() {
  UICanvas::Created();
  EventManager::StartListening("UpdateOfferPack", this, &PopupSpecialOffer::OnOfferChanged);
}

void PopupSpecialOffer::OnOfferChanged() {
  if (!IsSuperSale) LoadPack();
}

void PopupSpecialOffer::LoadPack() {
  IsSuperSale = false;
  const GameData& data = GameManager::GameData();
  const IAPPackage* sale = data.GetIAPPackageSaleByID(Profile().GetSaleIdCurrent());
  if (sale) Show(sale, data.GetIAPPackByID(sale->packID));
}

void PopupSpecialOffer::LoadSuperPack() {
  IsSuperSale = true;
  const GameData& data = GameManager::GameData();
  const IAPPackage* sale = data.GetSuperSaleIAPPackageByProductID(Profile().GetProductIdSaleServer());
  if (sale) Show(sale, sale->GetPrimeIAPPackage());
}

void PopupSpecialOffer::Show(const IAPPackage* sale, const IAPPackage* base) {
  pSale = sale;
  AnalyticsManager::LogShowSaleOff(sale->productID, NumberIn(sale->defaultPrice));
  m_Title->Set(GameText(IsSuperSale ? 1274 : 1273));
  m_Percent->Set("-" + std::to_string(sale->salePercent) + "%");
  m_VipPoint->Set(VipPointText(*sale));
  const ItemPackageList& contents = sale->GetItemPacks();
  FillList(uiPackageItems, m_ItemPrefab, std::max<size_t>(contents.size(), 1), [&](UIItemPack& tile, int i) {
    const ItemPackage* content = contents.empty() ? nullptr : contents[size_t(i)].get();
    const bool hasPicture = content && !content->spriteName.empty();
    tile.Setup(SpriteManager::GetItemPackageSprite(hasPicture ? content->spriteName : sale->spriteName),
               "+ " + (content ? std::to_string(content->GetAmount()) : std::to_string(sale->GetGemEarn()) + " GEM"));
  });
  m_ButtonBuy->Show(sale->GetCurrentPrice(), base ? base->GetCurrentPrice() : "");
}

void PopupSpecialOffer::EachFrame() {
  const std::string left = IsSuperSale ? Profile().GetSuperSaleCooldownTime() : Profile().GetSaleCooldownTime();
  m_Cooldown->Set(left);
  if (IsSuperSale && left.empty()) OnClose();
}

void PopupSpecialOffer::OnBuy() {
  if (pSale) BuyPack(this, *pSale, [this] { OnClose(); });
}
