/*
 * Fills the shop's rows and tiles from pack records and starts their purchases. The rows for real
 * money look up a sale with SaleOf and hand it with the pack to PackRow::Show, which keeps the one
 * on show in m_Pack; OnBuy later buys just that one through BuyPack. IAPExchange goes its own way:
 * SetView remembers the gold and the gem price, and OnExchange settles them. A view must therefore
 * be set before its button is used.
 */
#include "shop/PackRows.h"

#include "core/Format.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Crypto.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "online/DateTimeManager.h"
#include "profile/OfferCalendar.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "shop/PackRecords.h"
#include "shop/PurchaseWatch.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

REGISTER(PackRow)
REGISTER(UIItemIAPPackage)
REGISTER(IAPDesposit)
REGISTER(IAPDoubleCoin)
REGISTER(IAPReselect)
REGISTER(UIIAPInvestPack)
REGISTER(IAPExchange)
REGISTER(UIIAPPackage)

namespace {

// What the pack pays in gems, whether they are its own or a part of its contents.
int GemsIn(const IAPPackage& pack) {
  // The doubling covers only the pack's own gems: 100 of them doubled, with 50 more among the
  // contents, make 250.
  int gems = pack.GetCurrentGemEarn();
  for (const auto& content : pack.GetItemPacks())
    if (content->item == Item::GEM) gems += content->GetAmount();
  return gems;
}

std::string AboutContent(const ItemPackage& content) {
  // 0 means no name, and the amount then stands alone.
  const int name = content.item == Item::NORMAL_BOX    ? 212
                   : content.item == Item::EPIC_BOX    ? 211
                   : content.item == Item::SPIN_TICKET ? 217
                                                       : 0;
  return std::to_string(content.GetAmount()) + (name ? " " + GameText(name) : "");
}

}

// Outside a super sale the profile names one pack by its number; during one it names a product of
// the server's sale. A sale carries the number of the pack it discounts, so comparing packID tells
// whether it belongs to this row.
const IAPPackage* SaleOf(const IAPPackage& pack) {
  const GameData& data = Catalogue();
  if (!Profile().IsCheckSaleServer())
    return pack.packID == Profile().GetSaleIdCurrent() ? data.GetIAPPackageSaleByID(pack.packID) : nullptr;
  const IAPPackage* sale = data.GetSuperSaleIAPPackageByProductID(Profile().GetProductIdSaleServer());
  return sale && sale->packID == pack.packID ? sale : nullptr;
}

std::string VipPointText(const IAPPackage& pack) {
  return "+" + std::to_string(pack.vipPoint) + " " + UpperCase(GameText(203));
}

void ShowSaleBadge(const Ref<Text>& label, const IAPPackage* pack) {
  // No pack counts as 0 percent, which hides the label's parent and so the whole ribbon.
  const int percent = pack ? pack->salePercent : 0;
  label->GetObject()->Parent()->SetActive(percent != 0);
  label->Set(pack && pack->simbolType == 1 ? "-" + std::to_string(percent) + "%" : "x" + std::to_string(percent));
}

// The hub's panel tells what a pack contains; gems alone are no contents.
void BuyPack(Component* seller, const IAPPackage& pack, std::function<void()> onBought) {
  // Counted before the purchase and captured by value, so a doubling that this purchase uses up is
  // still in the number shown afterwards.
  const int gems = pack.GetItemPacks().empty() ? pack.GetCurrentGemEarn() : 0;
  PurchaseWatch::Buy(seller, pack.productID, [gems, onBought = std::move(onBought)] {
    if (onBought) onBought();
    if (gems > 0) ShowReceived({{Item::GEM, gems}});
  });
}

void ShowContents(std::vector<Ref<UIItemPack>>& tiles, const Ref<UIItemPack>& sample, const ItemPackageList& contents,
                  std::string_view prefix) {
  FillList(tiles, sample, contents.size(), [&](UIItemPack& tile, int i) { tile.Setup(*contents[size_t(i)], prefix); });
}

void ShowChances(std::vector<Ref<UIItemPack>>& tiles, const Ref<UIItemPack>& sample,
                 const std::vector<std::pair<ItemPackage, int>>& weights) {
  // A double, so that the shares below aren't cut to whole numbers. Weights 1 and 2 give 1000 / 3,
  // rounded to 333, and so 33.3%. A weight of 0 skips the division and reads 100%, even when the
  // total is 0.
  double total = 0;
  for (const auto& [item, weight] : weights) total += weight;
  FillList(tiles, sample, weights.size(), [&](UIItemPack& tile, int i) {
    const auto& [item, weight] = weights[size_t(i)];
    tile.Setup(item);
    // The upper end is shown one lower than amount2: 5 and 11 read "5-10".
    const std::string amount =
        item.isRandomAmount ? Format("{0}-{1}", item.amount1, item.amount2 - 1) : std::to_string(item.GetAmount());
    tile.SetDescription(amount + "\n" + TextOf(weight ? std::round(weight * 1000 / total) / 10 : 100) + "%");
  });
}

void PackRow::Show(const IAPPackage& pack, const IAPPackage* sale, const std::string& about) {
  // Only the address is kept, so the record must outlive the row, as the catalogue's records do.
  m_Pack = sale ? sale : &pack;
  m_Picture->SetPicture(SpriteManager::GetItemPackageSprite(m_Pack->spriteName));
  m_Name->Set(UpperCase(m_Pack->GetTitle()));
  // A line that would only repeat the title is hidden. The title has to be set before, because the
  // comparison reads it back from m_Name.
  m_About->SetActive(!about.empty() && UpperCase(about) != m_Name->Value);
  m_About->Set(UpperCase(about));
  m_VipPoint->Set(VipPointText(*m_Pack));
  // Gets the sale and not m_Pack, so a pack at its usual price wears no ribbon.
  ShowSaleBadge(m_SalePercent, sale);
  m_Buy->Show(m_Pack->GetCurrentPrice(), sale ? pack.GetCurrentPrice() : "");
}

void PackRow::OnBuy() { BuyPack(this, *m_Pack); }

void UIItemIAPPackage::Setup(const IAPPackage& pack) {
  const IAPPackage* sale = SaleOf(pack);
  // The pack on show needs at least one content, as at(0) throws on an empty list.
  Show(pack, sale, AboutContent(*(sale ? sale : &pack)->GetItemPacks().at(0)));
}

void IAPDesposit::SetView(const IAPPackage& pack) {
  const bool isDouble = pack.IsDouble();
  // The doubling goes before a sale: while it lasts, the row shows and sells the pack itself.
  const IAPPackage* sale = isDouble ? nullptr : SaleOf(pack);
  Show(pack, sale, "+" + std::to_string(GemsIn(sale ? *sale : pack)));
  // Show has set the picture of the sale. This puts the pack's own back, so it must come after.
  m_Picture->SetPicture(SpriteManager::GetItemPackageSprite(pack.spriteName));
  _X2->SetActive(isDouble);
  _txtOldGemForDouble->SetActive(isDouble);
  _txtOldGemForDouble->Set(std::to_string(pack.GetGemEarn()));
}

void IAPDoubleCoin::SetView(const IAPPackage& pack) { Show(pack, SaleOf(pack), GameText(1271)); }

void IAPReselect::SetView(const IAPPackage& pack) { Show(pack, SaleOf(pack), ""); }

void UIIAPInvestPack::EachFrame() { m_TextTime->Set(Profile().GetRemainingInvestBuyTime()); }
void UIIAPInvestPack::OnOpenInvestPack() { OpenPopup(UIID::POPUP_INVEST_PACK); }

void IAPExchange::SetView(const std::string& icon, const std::string& title, int gold, int gems) {
  _GoldEarn = gold;
  _GemPrice = gems;
  _Icon->SetPicture(SpriteManager::GetItemPackageSprite(icon));
  _txtTitle->Set(UpperCase(title));
  _txtValue->Set("+" + BigNumber(gold).ToString2());
  _btBuy->Show(Price{Item::GEM, gems});
  _btBuy->m_Button->IsInteractable = gold > 0;
}

void IAPExchange::OnExchange() {
  // The gold is checked first, so that no gems are paid for nothing. When Pay refuses, no gold is
  // added.
  if (_GoldEarn <= 0 || !Pay({Item::GEM, _GemPrice}, CONSUME_CHANNEL::TRADING_GOLD)) return;
  ProfileManager::Instance()->AddGold(_GoldEarn, CURRENCY_CHANNEL::IAP, true);
  Profile().SaveDataToLocal(false);
  ShowReceived({{Item::GOLD, _GoldEarn}});
}

void UIIAPPackage::SetView(const IAPPackage& pack) {
  // A copy, since the next step removes entries and the pack's own list must keep them.
  ItemPackageList contents = pack.GetItemPacks();
  // The removal of ads has a picture instead of a tile. The count of erased entries tells whether
  // to show it.
  m_RemoveAdsImage->SetActive(std::erase_if(contents, [](const auto& item) { return item->item == Item::REMOVE_ADS; }) >
                              0);
  ShowContents(m_CurrentUIPackItem, m_PackItemPrefab, contents);
  // Tile i shows content i, so the tint has to wait until ShowContents has filled the tiles.
  for (size_t i = 0; i < contents.size(); ++i)
    m_CurrentUIPackItem[i]->m_Description->Tint = GameData::GetItemColor(contents[i]->item);
  m_PackImage->SetPicture(SpriteManager::GetItemPackageSprite(pack.spriteName));
  _txtTitle->Set(UpperCase(pack.GetTitle()));
  _txtDes->Set(UpperCase(pack.GetDescription()));
  _txtVipPoint->Set(VipPointText(pack));
  ShowSaleBadge(_txtSalePercent, &pack);
}

void UIIAPPackage::EachFrame() {
  const DateTime now = DateTimeManager::Now();
  const std::string left = OfferCalendar::Load(now).TimeLeft(now);
  // With no time left to tell, the last text stays.
  if (!left.empty()) _txtCoolDown->Set(left);
}
