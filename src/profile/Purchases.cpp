// What a purchase for real money gives, and how it is booked.

#include "core/EventManager.h"
#include "data/GameData.h"
#include "data/PartItems.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "events/Event7DayManager.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "shop/PackRecords.h"
#include "shop/ProductIDs.h"
#include "shop/Purchaser.h"

namespace {

// The first key counts towards the second super-sale purchase, and ActiveSaleByServer sets it back
// to 0 when a new sale begins. The second holds one text with the transactions already paid.
constexpr const char *kBoughtSales = "key_bought_sale", *kTransactions = "key_granted_transactions";

// Purchases by their transactions, the latest first, with a blank on each side.
bool HasGranted(const std::string& transaction) {
  // The blanks around the search text stop "12" from matching inside "123". An empty transaction
  // is never found, so a purchase without one is held back by IsOwned and IsPaidAlready alone.
  return !transaction.empty() && Settings::GetText(kTransactions).find(" " + transaction + " ") != std::string::npos;
}
void MarkGranted(const std::string& transaction) {
  constexpr size_t kLongest = 2000; // a store hands out again only what it has sold a moment ago
  if (transaction.empty()) return;
  // The default of one blank closes the very first entry: "A" gives " A ", and "B" after it gives
  // " B A ".
  std::string all = " " + transaction + Settings::GetText(kTransactions, " ");
  // The cut falls on the last blank at or before position 2000 and keeps it, so the oldest entries
  // go as a whole and the text still ends in the blank that HasGranted looks for.
  if (all.size() > kLongest) all.resize(all.rfind(' ', kLongest) + 1);
  Settings::SetText(kTransactions, all);
}

// The pack whose contents a product pays: a discounted machine pack stands for its full-price twin.
const IAPPackage* FindPack(std::string_view productID) {
  const GameData& data = Catalogue();
  const IAPPackage* pack = data.GetIAPPackageByProductID(productID);
  if (!pack) pack = data.GetSaleIAPPackageByProductID(productID);
  // Null means that neither list knows the product. The pack may carry another product ID than the
  // one sold, which is why OnBuyIAPSuccess works with both.
  return pack && pack->isSale ? pack->GetPrimeIAPPackage() : pack;
}

// What a product gives beside the gems and items of its pack.
struct Privilege {
  std::string_view productID;
  void (*give)(PlayerProfile&);
};
constexpr Privilege kPrivileges[] = {
    {kProductIDDoubleGold, [](PlayerProfile& profile) { profile.SetDoubleGoldEver(1); }},
    {kProductIDCraftingSlot,
     [](PlayerProfile& profile) {
       profile.AddCrafingSlot();
       EventManager::TriggerEvent("UpdateCraftingSlot");
     }},
    {kProductIDPrivilegeCard30D, [](PlayerProfile& profile) { profile.ActivePrivilegeCard(); }},
    {kProductIDSeniorPrivilegeCard30D,
     [](PlayerProfile& profile) {
       profile.AddCoopTicket(1);
       profile.ActiveSeniorPrivilegeCard();
     }},
    {kProductIDPremium1, [](PlayerProfile& profile) { profile.ActivePremiumSub1(true); }},
    {kProductIDX2EventItem, [](PlayerProfile& profile) { profile.SetDoubleEventItemChristmas(1); }},
    {kProductIDInvestPack, [](PlayerProfile& profile) { profile.BuyInvestPack(); }}};

PartType MachineOf(const IAPPackage& pack) {
  // Whatever follows the kind in the product ID is ignored. The first entry spells out std::pair
  // to fix the type of the braced ones.
  for (const auto& [name, type] : {std::pair("com.quillor.iap.piece.mainship", PartType::MAIN),
                                   {"com.quillor.iap.piece.subship", PartType::SUB},
                                   {"com.quillor.iap.piece.core", PartType::COREPOWER}})
    if (pack.productID.starts_with(name)) return type;
  return PartType::NONE;
}

int MachineIDOf(const IAPPackage& pack) {
  // The first item that is a piece decides, with its id2 as the machine. A pack without pieces
  // falls back to machine 1.
  for (const auto& item : pack.GetItemPacks())
    if (IsPiece(item->item)) return item->id2;
  return 1;
}

// A starter pack pays once. Its last form then still removes the adverts.
bool IsPaidAlready(PlayerProfile& profile, const IAPPackage& pack) {
  // OnBuyIAPSuccess calls AddIAPBought after Pay, so this asks about earlier purchases and not
  // about the one being booked.
  if (pack.iapType != IAP_TYPE::STARTER_PACK || !profile.IsBoughtPack(pack.packID)) return false;
  if (pack.productID == kProductIDStarterReselect) profile.m_HasRemoveAds = 1;
  return true;
}

void GivePrivilege(PlayerProfile& profile, std::string_view productID) {
  for (const Privilege& privilege : kPrivileges)
    if (privilege.productID == productID) privilege.give(profile);
}

// The store sells a lasting product once, and hands it out again whenever the player restores their purchases.
bool IsOwned(const PlayerProfile& profile, const IAPPackage& pack) {
  if (pack.productID == kProductIDDoubleGold) return profile.IsHasDoubleGoldEver();
  if (pack.productID == kProductIDCraftingSlot) return profile.IsUnlockCraftingSlot();
  if (pack.productID == kProductIDX2EventItem) return profile.IsDoubleChristmasEventItem();
  return pack.productID == kProductIDGunPack1 && profile.IsBoughtPack(pack.packID);
}

void Pay(ProfileManager& service, const IAPPackage& pack) {
  PlayerProfile& profile = Profile();
  if (IsPaidAlready(profile, pack)) return;
  // The gems are read before UseDoubleGem, which marks the pack as used and clears its isDouble.
  if (const int gems = pack.GetCurrentGemEarn()) {
    service.AddGem(gems, CURRENCY_CHANNEL::IAP, true);
    if (pack.IsDouble()) profile.UseDoubleGem(pack);
  }
  for (const auto& item : ItemPackageList(pack.GetItemPacks()))
    service.ProcessItemPack(*item, PACK_SOURCE::IAP_PACKAGE, true);
  GivePrivilege(profile, pack.productID);

  // This comes after the items, so a machine that they have just brought is found too. A pack that
  // sells no machine asks with PartType::NONE, hence the test for null.
  const auto machine = profile.GetMachinePartById(MachineIDOf(pack), MachineOf(pack));
  if (machine && machine->rank == level_rank_A) machine->RankUpNoCost();
}

// With what the player had before.
void ReportPurchase(const PlayerProfile& profile, const IAPPackage& pack, int gems, const BigNumber& gold,
                    int tickets) {
  if (profile.IsFirstBuy())
    AnalyticsManager::LogFirstInappPurchase(pack.packID, profile.GetLevelPass(), profile.GetTotalPlayedGame(),
                                            profile.GetPartLevelByID(1, PartType::MAIN), profile.GetTotalPlayTime(),
                                            profile.GetLoyaltyPoint(), gems, gold, tickets);
  AnalyticsManager::LogBuyIAPSuccess(std::to_string(pack.packID), pack.productID, pack.iapType, profile.GetLevelPass(),
                                     profile.GetVipRank(), profile.GetTotalPlayTime(), profile.GetLoyaltyPoint(), gems,
                                     gold, tickets);
}

// The second of two super-sale purchases moves the offer on.
void CountSuperSale(PlayerProfile& profile) {
  // The count goes 0, 1, 0: the first purchase leaves a 1, the second finds it, renews the offer
  // and starts over.
  const bool isSecond = Settings::GetInt(kBoughtSales) == 1;
  if (isSecond) profile.UpdateBestSuperSale();
  Settings::SetInt(kBoughtSales, isSecond ? 0 : Settings::GetInt(kBoughtSales) + 1);
}

}

void ProfileManager::BuyIAPItem(const std::string& productID) {
  EventManager::TriggerEvent("ShowIAPLoading");
  // On true the loading screen stays up until OnBuyIAPSuccess hides it. On false it is taken down
  // here, and the wish for an instant unlock is dropped so that it can't affect a later purchase.
  if (Purchaser::Instance()->BuyProductID(productID)) return;
  IsInstantUnlock = false;
  for (const char* event : {"BuyIAPFail", "HideIAPLoading", "TurnOffLoading"}) EventManager::TriggerEvent(event);
}

bool ProfileManager::OnBuyIAPSuccess(const std::string& productID, const std::string& transaction) {
  // The result becomes the answer to the store. Settings::Save is tried only when failed saves are
  // on record after the flush.
  const auto isKept = [this] { // the store forgets the purchase when it hears so
    FlushAsOne();
    return m_SaveFailTime == 0 || Settings::Save();
  };
  // If the goods were paid but not saved, the answer was false and the same transaction may come
  // again. It is then found here, and just the saving is repeated.
  if (HasGranted(transaction)) {
    EventManager::TriggerEvent("HideIAPLoading");
    return isKept();
  }
  const IAPPackage* pack = FindPack(productID);
  if (!pack) {
    Log::Error("A purchase has no pack and stays open: " + productID);
    IsInstantUnlock = false;
    EventManager::TriggerEvent("HideIAPLoading");
    return false;
  }
  PlayerProfile& profile = MyProfile();
  if (IsOwned(profile, *pack)) { // neither contents nor points a second time
    GivePrivilege(profile, pack->productID);
    EventManager::TriggerEvent("HideIAPLoading");
    return true;
  }
  // Pay changes these three, and the report needs them as they were.
  const int gems = profile.GetGem(), tickets = profile.GetGoldenTicket();
  const BigNumber gold = profile.GetGold();

  const PartType machine = MachineOf(*pack);
  // An instant unlock gives the machine itself in place of the pack's contents, so Pay is left
  // out.
  if (IsInstantUnlock && machine != PartType::NONE) {
    profile.UnlockMachineInstanceBuy(MachineIDOf(*pack), machine);
  } else {
    Pay(*this, *pack);
    Hub().currentIPAPackage = pack;
  }

  if (!Hub().IsTestDevice()) ReportPurchase(profile, *pack, gems, gold, tickets);
  // Revenue and MarkBought take the product as sold, while the records around them go by the
  // full-price pack.
  Purchaser::Instance()->ReportRevenue(productID);
  profile.AddIAPBought(pack->packID);
  profile.AddVipPoint(pack->vipPoint);
  Event7DayManager::Instance()->Purchase(pack->vipPoint);
  if (IsSalePack(pack->productID))
    CountSuperSale(profile);
  else
    EventManager::TriggerEvent("UpdateOfferPack");
  // A limit of -1 means that the pack may be bought without end, so nothing is counted.
  if (pack->limit != -1) MarkLimitedPackage(1, pack->productID);
  Purchaser::MarkBought(productID);
  // The mark is set after the goods are given and before isKept flushes, so both go out together.
  // Flushed apart, a crash between them could pay twice or not at all.
  MarkGranted(transaction);
  const bool isSafe = isKept();
  ForceSaveData();

  EventManager::TriggerEvent("HideIAPLoading");
  IsInstantUnlock = false;
  for (const char* event : {"TurnOffLoading", "BuyIAPSuccessPack", "BuyIAPSuccess", "UpdateBox", "UpdateTickets"})
    EventManager::TriggerEvent(event);
  Log::Info("Buy Success");
  return isSafe;
}

void ProfileManager::OnBuyIAPFail(const std::string& productID) {
  IsInstantUnlock = false;
  if (const IAPPackage* pack = FindPack(productID))
    AnalyticsManager::LogBuyIAPFail(std::to_string(pack->packID), pack->iapType);
}

void ProfileManager::MarkLimitedPackage(int time, const std::string& key) {
  // The product ID itself is the key in the settings, so it must not clash with another setting's
  // name.
  Settings::SetInt(key, GetBoughtLimitedPackageTime(key) + time);
}
int ProfileManager::GetBoughtLimitedPackageTime(const std::string& key) const { return Settings::GetInt(key); }
void ProfileManager::ClearBoughtLimitedPackageTime(const std::string& key) { Settings::SetInt(key, 0); }
