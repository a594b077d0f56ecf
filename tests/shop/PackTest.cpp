/*
 * Checks the shop's catalogue: how packs, sales and ranks are found, and how prices and amounts
 * follow from the player's level and points. Most tests ask the catalogue directly. Some change
 * the profile, the settings or the catalogue's own amounts first, and one goes through a whole
 * purchase to compare the gems shown with the gems paid.
 */
#include "../profile/ProfileFixture.h"
#include "data/GameData.h"
#include "data/LevelRecords.h"
#include "game/Shortcuts.h"
#include "shop/PackRecords.h"
#include "shop/PackRows.h"

namespace {

using PackTest = ProfileTest;

// Several packs can carry the same number, so each row names the product that a lookup by number
// has to return. The sale lookups are separate: 8 gives a pack here and its sale there.
TEST_F(PackTest, ANumberThatPacksShareFindsTheFirst) {
  struct {
    int id;
    const char* product;
  } const cases[] = {{45, "com.quillor.iap.epicbox3"},
                     {42, "pack.bossduelticket2"},
                     {44, "pack.event.item2"},
                     {20, "com.quillor.iap.piece.mainship.pack1_10"},
                     {9, "com.quillor.iap.starterpack1"},
                     {8, "com.quillor.iap.pack6"},
                     {15, "com.quillor.iap.epicbox2"},
                     {19, "com.quillor.iap.gunpack1"},
                     {251, "event_pack1"},
                     {256, "event_ticketpack1"}};
  for (const auto& row : cases) {
    const IAPPackage* pack = Catalogue().GetIAPPackByID(row.id);
    ASSERT_TRUE(pack) << row.id;
    EXPECT_EQ(pack->productID, row.product);
  }
  EXPECT_FALSE(Catalogue().GetIAPPackByID(3));
  EXPECT_EQ(Catalogue().GetIAPPackageSaleByID(8)->productID, "com.quillor.iap.pack6sale");
  EXPECT_EQ(Catalogue().GetIAPPackageSuperSaleByID(15)->productID, "supersale2_2");
  EXPECT_FALSE(Catalogue().GetIAPPackageByProductID("com.quillor.iap.pack6sale")); // has a lookup of its own
  // Product names are compared with their case, so capitals find nothing.
  EXPECT_FALSE(Catalogue().GetIAPPackageByProductID("COM.QUILLOR.IAP.PACK2"));
}

TEST_F(PackTest, ASaleStandsForThePackThatItDiscounts) {
  const IAPPackage* sale = Catalogue().GetIAPPackageByProductID("piece.core.pack4.sale");
  ASSERT_TRUE(sale && sale->GetPrimeIAPPackage());
  // A sale carries no items of its own. What it sells has to be read from its prime pack, while
  // the price is the sale's.
  EXPECT_TRUE(sale->GetItemPacks().empty());
  EXPECT_EQ(sale->GetPrimeIAPPackage()->GetItemPacks().size(), 3u);
  EXPECT_EQ(sale->GetSalePrice(), "6.99$");
}

// Each of three sets has a sale of this number.
TEST_F(PackTest, TheShopSellsTheSuperSaleThatTheMenuShows) {
  // Both settings are needed: one turns the server's sale on and the other names the product.
  // Number 15 alone would not do, as its plain lookup gives supersale2_2.
  Settings::SetInt("IsSaleByServer", 1);
  Settings::SetText("IdProductSaleServer", "supersale3_2");
  EXPECT_EQ(SaleOf(*Catalogue().GetIAPPackByID(15))->productID, "supersale3_2");
}

TEST_F(PackTest, RanksStartAtTheirPoints) {
  // A rank begins exactly at its points: 99 is still rank 0 and 100 is rank 1. Ranks 0 and 11 have
  // no package, so callers have to expect an empty result at either end.
  struct {
    int points, rank;
  } const cases[] = {{99, 0}, {100, 1}, {199, 1}, {4999, 5}, {5000, 6}, {99999, 9}, {1000000, 10}};
  for (const auto& row : cases) EXPECT_EQ(Catalogue().GetVipRank(row.points), row.rank) << row.points;
  EXPECT_FALSE(Catalogue().GetVipPackageByRank(0));
  EXPECT_FALSE(Catalogue().GetVipPackageByRank(11));
}

TEST_F(PackTest, StarterPacksGrowWithThePlayer) {
  const IAPPackage* starter = Catalogue().GetIAPPackageByProductID("com.quillor.iap.starterpack1");
  struct {
    int level, gems, badge;
  } const cases[] = {
      {0, 500, 10}, {15, 500, 10}, {20, 500, 10}, {35, 1000, 20}, {35, 1000, 20}}; // however often it is asked
  for (const auto& row : cases) {
    // Amounts are written into the catalogue's own pack, which the pointer above keeps showing.
    // The repeated 35 must give 1000 again and not 2000, so each calculation has to start from the
    // plain amount.
    Catalogue().RecalculateIAPPackage(row.level);
    EXPECT_EQ(starter->GetItemPacks()[0]->GetAmount(), row.gems) << row.level;
    EXPECT_EQ(starter->salePercent, row.badge) << row.level;
    EXPECT_EQ(starter->GetItemPacks().back()->GetAmount(), 1); // no adverts, once
  }
  // 100 points make rank 1, and from there even level 95 leaves the pack at 500 gems.
  Profile().AddVipPoint(100);
  Catalogue().RecalculateIAPPackage(95);
  EXPECT_EQ(starter->GetItemPacks()[0]->GetAmount(), 500); // payers get the plain one
}

TEST_F(PackTest, TheNumberShownIsTheNumberPaid) {
  IAPPackage* pack = Catalogue().GetIAPPackageByProductID("com.quillor.iap.pack4");
  // The factor of 1.5 is already part of the 3000, and the doubling comes on top: 3000 * 2 = 6000.
  Hub().SetKIAPConfig(1.5);
  EXPECT_EQ(pack->GetGemEarn(), 3000);
  Profile().EnableDoubleGem();
  // The shown amount is read before buying, because the purchase uses up this pack's doubling and
  // it falls back to 3000. Another pack keeps its own.
  const int shown = pack->GetCurrentGemEarn(), before = Profile().GetGem();
  EXPECT_EQ(shown, 6000);
  Service().OnBuyIAPSuccess(pack->productID);
  EXPECT_EQ(Profile().GetGem() - before, shown);
  EXPECT_EQ(pack->GetCurrentGemEarn(), 3000); // twice only once
  EXPECT_TRUE(Catalogue().GetIAPPackageByProductID("com.quillor.iap.pack5")->IsDouble());
}

TEST_F(PackTest, PricesFollowTheLevelsPassed) {
  // The second argument is the level that the price is asked for, so the checks can sit on both
  // sides of a step without touching the profile.
  const auto booster = [](PreBoosterType type, int level) {
    return Catalogue().GetPreBoosterPackagedInfo(type)->GetPrice(level);
  };
  const auto super = [](SuperPreBoosterType type, int level) {
    return Catalogue().GetSuperPreBoosterPackageInfo(type)->GetPrice(level);
  };
  EXPECT_EQ(booster(PreBoosterType::MAGNET, 1), 500);
  EXPECT_EQ(booster(PreBoosterType::MAX_HP, 4), 3000);
  // The price doubles between levels 19 and 20, so the step belongs to 20.
  EXPECT_EQ(super(SuperPreBoosterType::SUPER_SHIELD, 19), 5000);
  EXPECT_EQ(super(SuperPreBoosterType::SUPER_SHIELD, 20), 10000);
  EXPECT_EQ(super(SuperPreBoosterType::SUPER_BOOM, 10), 7000);
  EXPECT_EQ(Catalogue().GetTradingGoldPackage(1)->GetGoldEarn(50), 10000);
  EXPECT_EQ(Catalogue().GetTradingGoldPackage(6)->GetGoldEarn(50), 20000000);
  EXPECT_EQ(Catalogue().GetSpinePackages()[10]->GetAmount(10), 43000);
  // The same kind of step for an amount: 1 up to level 5 and 2 from level 6.
  EXPECT_EQ(Catalogue().GetSpinePackages()[1]->GetAmount(5), 1);
  EXPECT_EQ(Catalogue().GetSpinePackages()[1]->GetAmount(6), 2);
}

}
