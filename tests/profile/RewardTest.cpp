/*
 * Pays out rewards and purchases in a running game and checks what the player holds afterwards.
 * Rewards go to ProcessItemPack as an item with an amount and a bonus in percent; purchases go to
 * OnBuyIAPSuccess by their product name, which also brings VIP points and an entry among the
 * bought packs. The later tests buy again, restore, or fail to buy, to see that goods are not paid
 * twice and that the one-time switch for unlocking is cleared.
 */
#include "RunningProfile.h"
#include "core/EventManager.h"
#include "data/DeviceItem.h"
#include "data/GameData.h"
#include "data/SkillInfo.h"
#include "engine/Files.h"
#include "events/GameEventManager.h"
#include "game/GameManager.h"
#include "profile/PlayerSeasons.h"
#include "shop/PackRecords.h"

namespace {

using enum Item;

// Global, because the listeners are lambdas without captures that the plus sign turns into plain
// function pointers. A test must reset it before it listens.
int g_UpdatesHeard = 0;

// A part the player has no entry for counts as 0 pieces, so it can be asked before the first
// grant.
int PiecesOf(const PlayerProfile& profile, int id, PartType type) {
  const auto part = profile.GetMachinePartById(id, type);
  return part ? part->piece : 0;
}

// A random piece may belong to any part, so only the sum over the three kinds tells that 5 have
// arrived.
int AllPieces(const PlayerProfile& profile) {
  int pieces = 0;
  for (const PartType type : {PartType::MAIN, PartType::SUB, PartType::COREPOWER})
    for (const auto& part : *profile.GetAllMachinePart(type)) pieces += part->piece;
  return pieces;
}

using RewardTest = RunningProfile;

// The rows run one after another on the same profile, so each compares with what was held just
// before it. A bonus is rounded down: 10 gems with 33 percent are 13.3 and give 13. Some kinds
// ignore it, as the 7 golden tickets with 50 percent show.
TEST_F(RewardTest, EveryKindIsGranted) {
  using P = const PlayerProfile&;
  struct {
    Item item;
    int amount, id2, id3, bonus;
    // Gives one number, even where two belong together: 41 keys become 2 boxes and 1 key left,
    // read as 2 + 1 / 100 = 2.01. That makes 20 keys a box.
    double (*held)(P);
    double gained;
  } const cases[] = {
      {GOLD, 100, 0, 0, 15, [](P p) { return p.GetGold().ToDouble(); }, 115},
      {GEM, 10, 0, 0, 33, [](P p) { return double(p.GetGem()); }, 13},
      {GOLDEN_TICKET, 7, 0, 0, 50, [](P p) { return double(p.GetGoldenTicket()); }, 7},
      {STAR, 3, 0, 0, 0, [](P p) { return double(p.GetTotalStar()); }, 3},
      {VIP_POINT, 100, 0, 0, 0, [](P p) { return double(p.GetVipPoint()); }, 100},
      {BOOSTER_B, 2, 0, 0, 50, [](P p) { return double(p.GetTotalPreBooster(0)); }, 3},
      {BOOSTER_HP, 2, 0, 0, 0, [](P p) { return double(p.GetTotalPreBooster(3)); }, 2},
      {ALL_BOOSTER, 2, 0, 0, 0, [](P p) { return double(p.GetTotalPreBooster(1) + p.GetTotalPreBooster(2)); }, 4},
      {SUPER_BOOM, 2, 0, 0, 0, [](P p) { return double(p.GetTotalSuperPreBooster()[1]); }, 2},
      {FREE_RESELECT, 10, 0, 0, 0, [](P) { return double(ProfileManager::Instance()->GetFreeReselect()); }, 10},
      {REMOVE_ADS, 1, 0, 0, 0, [](P p) { return double(p.HasRemoveAds()); }, 1},
      {PERMANENT_DOUBLE_GOLD, 1, 0, 0, 0, [](P p) { return double(p.IsHasDoubleGoldEver()); }, 1},
      {NORMAL_BOX, 2, 0, 0, 100, [](P p) { return double(p.GetTotalStorageNormalBox()); }, 4},
      {LEGEND_BOX_KEY, 41, 0, 0, 0, [](P p) { return p.GetTotalLegendBox() + p.GetLegendBoxKey() / 100.0; }, 2.01},
      {DEVICE_BOX, 2, 0, 0, 100, [](P p) { return double(p.GetTotalDeviceBox()); }, 2},
      {SPIN_TICKET, 2, 0, 0, 0, [](P p) { return double(p.GetRemainingSpinTime()); }, 2},
      {CARD, 1, 3, 2, 0, [](P p) { return double(p.IsHasCard(3, 2)); }, 1},
      {DEVICE_ITEM, 1, 3, 2, 0,
       [](P p) {
         // Looks at the kind of the newest device, not at the number of devices. Before the grant
         // the list can be empty, and back() must not be called then.
         const auto& items = p.GetOwnedDeviceItems();
         return items.empty() ? 0 : double(items.back()->GetRarity() == Rarity::Epic && items.back()->GetStar() == 2);
       },
       1},
      {SUB_PART, 1, 3, 0, 0, [](P p) { return double(p.IsUnlockSubShip(3)); }, 1},
      {CORE_PIECE, 5, 2, 0, 100, [](P p) { return double(PiecesOf(p, 2, PartType::COREPOWER)); }, 5},
      {RANDOM_PIECE, 5, 0, 0, 0, [](P p) { return double(AllPieces(p)); }, 5},
      {EVENT_LOSTRING, 6, 0, 0, 0, [](P p) { return double(p.GetTotalLostRing()); }, 6},
      {ALIEN_COIN, 6, 0, 0, 0, [](P p) { return p.Seasons().GetWeeklyEventItem(1).ToDouble(); }, 6},
      {ENERGY_STONE, 6, 0, 0, 0, [](P p) { return double(p.GetEnergyStone()); }, 6},
      {COOP_TICKET, 6, 0, 0, 0, [](P p) { return double(p.GetRemainingCoopTicket()); }, 0}, // the mode is still locked
      {RANDOM_CARD, 1, 1, 1, 0, [](P p) { return double(p.GetCardByID(1).size()); }, 0},
  };
  for (const auto& row : cases) {
    ItemPackage package(row.item, row.amount);
    package.id2 = row.id2, package.id3 = row.id3;
    const double before = row.held(Profile());
    Service().ProcessItemPack(package, PACK_SOURCE::ONLINE, true, row.bonus);
    // Near and not equal, since a fraction such as 2.01 has no exact double.
    EXPECT_NEAR(row.held(Profile()) - before, row.gained, 1e-6) << "item " << int(row.item);
  }
}

// Gold adds 1 and gems add 10, so the sum tells who was heard. After both silent grants it is 1,
// from gold alone; the gem grant that asks for an update brings it to 11.
TEST_F(RewardTest, GoldTellsTheScreensAlwaysAndGemsWhenAsked) {
  g_UpdatesHeard = 0;
  EventManager::StartListening(
      "UpdateGold", +[] { ++g_UpdatesHeard; });
  EventManager::StartListening(
      "UpdateDiamond", +[] { g_UpdatesHeard += 10; });
  for (const Item item : {GOLD, GEM}) Service().ProcessItemPack({item, 1}, PACK_SOURCE::ONLINE, false);
  EXPECT_EQ(g_UpdatesHeard, 1);
  Service().ProcessItemPack({GEM, 1}, PACK_SOURCE::ONLINE, true);
  EXPECT_EQ(g_UpdatesHeard, 11);
}

TEST_F(RewardTest, MachinePacksRankUpOrUnlockAtOnce) {
  EXPECT_TRUE(Service().OnBuyIAPSuccess("com.quillor.iap.piece.subship.pack1"));
  EXPECT_EQ(Profile().GetMachineRankByID(1, PartType::SUB), level_rank_S);
  EXPECT_EQ(PiecesOf(Profile(), 1, PartType::SUB), 40); // none of them spent
  // The sale form of the same pack leaves the rank where it is.
  EXPECT_TRUE(Service().OnBuyIAPSuccess("piece.subship.pack1.sale"));
  EXPECT_EQ(Profile().GetMachineRankByID(1, PartType::SUB), level_rank_S);

  // Holds for a single purchase: buying the core pack unlocks the part at once at level 40, takes
  // no gems and clears the switch again.
  Service().IsInstantUnlock = true;
  const int gems = Profile().GetGem();
  EXPECT_TRUE(Service().OnBuyIAPSuccess("piece.core.pack2.sale"));
  EXPECT_TRUE(Profile().IsUnlockCorePower(2));
  EXPECT_EQ(Profile().GetPartLevelByID(2, PartType::COREPOWER), 40);
  EXPECT_EQ(Profile().GetGem(), gems);
  EXPECT_FALSE(Service().IsInstantUnlock);
}

TEST_F(RewardTest, PurchasesAreBookedOnceAndPaidInFull) {
  constexpr const char* kStarter = "com.quillor.iap.starterpack";
  EXPECT_TRUE(Service().OnBuyIAPSuccess(kStarter));
  const int gems = Profile().GetGem(), points = Profile().GetVipPoint();
  EXPECT_EQ(gems, 1200);
  EXPECT_EQ(points, 300);
  // The second purchase leaves the gems at 1200 but brings another 300 points and a second entry
  // in the list.
  EXPECT_TRUE(Service().OnBuyIAPSuccess(kStarter)); // pays nothing more, but counts
  EXPECT_EQ(Profile().GetGem(), gems);
  EXPECT_EQ(Profile().GetVipPoint(), 2 * points);
  EXPECT_EQ(Profile().m_BoughtPack.size(), 2u);

  EXPECT_TRUE(Service().OnBuyIAPSuccess("com.quillor.iap.pack5sale"));
  EXPECT_EQ(Profile().GetGem(), gems + 4100);
  EXPECT_TRUE(Service().OnBuyIAPSuccess("privilege_30d_big"));
  EXPECT_TRUE(Profile().IsUsingSeniorPrivilegeCard());
  EXPECT_EQ(Profile().GetRemainingCoopTicket(), 1);

  // A single step must be enough to bring the purchases into the copy that the settings hold.
  game.Steps(1);
  const auto saved = PlayerProfile::FromJsonString(Settings::GetText("SuperFetch"));
  ASSERT_TRUE(saved);
  EXPECT_EQ(saved->m_BoughtPack, Profile().m_BoughtPack);
}

TEST_F(RewardTest, RestoringPurchasesPaysNothingASecondTime) {
  constexpr const char* kLasting[] = {"com.quillor.iap.gunpack1", "pack.event.double.item", "crafting_slot",
                                      "com.quillor.iap.doublegold"};
  // The first purchase of the event pack must still pay, although its number is already in the
  // list.
  Profile().AddIAPBought(45); // another pack with the number of "pack.event.double.item"
  for (const char* product : kLasting) EXPECT_TRUE(Service().OnBuyIAPSuccess(product));
  // In the order of kLasting. The first 1000 is the event pack, which would be missing if the
  // number alone decided.
  EXPECT_EQ(Profile().GetVipPoint(), 200 + 1000 + 300 + 1000);
  // Reads the settings again without saving them first, so only what the purchases had already
  // written out remains.
  Settings::Load(); // as after a crash
  EXPECT_EQ(Service().GetFreeReselect(), 10);
  // The whole record is compared as text, so points, packs and counters must all stand still when
  // the same products come in again.
  const std::string before = Profile().ToJsonString();
  for (const char* product : kLasting) EXPECT_TRUE(Service().OnBuyIAPSuccess(product));
  EXPECT_EQ(Profile().ToJsonString(), before);
  EXPECT_TRUE(Profile().IsHasDoubleGoldEver());
}

// A product without a pack gives false and books neither a pack nor points.
TEST_F(RewardTest, APurchaseWithoutAPackStaysOpen) {
  const int points = Profile().GetVipPoint();
  EXPECT_FALSE(Service().OnBuyIAPSuccess("com.quillor.iap.spinticket2sale"));
  EXPECT_TRUE(Profile().m_BoughtPack.empty());
  EXPECT_EQ(Profile().GetVipPoint(), points);
  Service().IsInstantUnlock = true;
  // A failed purchase has to clear the switch as well, or it would still be set for the next one.
  Service().OnBuyIAPFail("piece.core.pack2.sale");
  EXPECT_FALSE(Service().IsInstantUnlock);
}

TEST_F(RewardTest, EverySecondSuperSaleMovesTheOfferOn) {
  // The count starts at 0. The first purchase leaves the offer from the server in place; the
  // second moves it to the best super sale and sets the count back to 0.
  Settings::SetInt("key_bought_sale", 0);
  Settings::SetInt("key_temp_sale", 4);
  Settings::SetText("IdProductSaleServer", "supersale3_1");
  Service().OnBuyIAPSuccess("supersale3_1");
  EXPECT_EQ(Profile().GetProductIdSaleServer(), "supersale3_1");
  Service().OnBuyIAPSuccess("supersale3_1");
  EXPECT_EQ(Profile().GetProductIdSaleServer(), Profile().GetBestSuperSale());
  EXPECT_EQ(Settings::GetInt("key_bought_sale"), 0);
}

}
