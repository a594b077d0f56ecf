/*
 * Checks what the player is given: gold split into coins, drops from medium enemies, and the
 * offers for a reward video. The gold tests set the pay of a RichEnemy, let DeadDropItem scatter
 * it and count the result with Coins. Coins reads the shared list of active items, so whatever
 * still lies there from before is counted too.
 */
#include <gtest/gtest.h>

#include "combat/entities/ItemManager.h"
#include "combat/player/Fighter.h"
#include "combat/player/Pickups.h"
#include "combat/player/Player.h"
#include "combat/weapons/MainPart.h"
#include "data/CharacterInfo.h"
#include "data/Item.h"
#include "data/ItemPackage.h"
#include "engine/Register.h"
#include "game/Campaign.h"

namespace {

class RichEnemy : public Enemy {
 public:
  FIELDS(Enemy)
  int GetEarningGold() override { return gold; }
  // What GetEarningGold returns, so a test decides how much there is to split.
  int gold = 0;
};
REGISTER(RichEnemy)

// How many coins lie about, and what each is worth; they must all be equal.
std::pair<int, int> Coins() {
  std::pair<int, int> coins;
  for (const Ref<IngameItem>& item : ItemManager::Instance()->GetActiveItems()) {
    MiscItem* coin = item ? item->As<MiscItem>() : nullptr;
    if (!coin || coin->GetMiscType() != Item::GOLD) continue;
    // The worth is 0 until the first coin has been met; that one sets the measure for the rest.
    EXPECT_TRUE(coins.second == 0 || coins.second == coin->GetAmount());
    coins = {coins.first + 1, coin->GetAmount()};
  }
  return coins;
}

}

TEST(Drops, GoldFallsInEqualPieces) {
  struct Case {
    PlayMode mode;
    int gold, pieces;
    std::pair<int, int> coins; // how many, and of what worth
  };
  // The worth is a whole-number division: 100 / 3 = 33, while 7 / 30 = 0 is raised to 1. The
  // lost-ring event gives 166, which is 500 / 3: five times the gold, multiplied before the split,
  // since 5 * 33 would be 165.
  const Case cases[] = {
      {PlayMode::PM_CAMPAIGN, 7, 30, {30, 1}},  // never less than one
      {PlayMode::PM_CAMPAIGN, 100, 3, {3, 33}}, // the rest is lost
      {PlayMode::PM_EVENT_LOST_RING, 100, 3, {3, 166}}, {PlayMode::PM_PVP, 100, 3, {0, 0}},
      {PlayMode::PM_PVP_ARENA, 100, 3, {0, 0}},         {PlayMode::PM_COOP, 100, 3, {0, 0}},
  };
  Campaign game;
  ASSERT_TRUE(game.Play(1));
  RichEnemy* enemy = Object::Make("Rich")->Add<RichEnemy>();
  for (const Case& expected : cases) {
    Profile().SetPlayMode(expected.mode);
    // The loop walks a copy, so destroying items can't disturb it. Without this clearing, Coins
    // would also count what the case before has dropped.
    for (const Ref<IngameItem>& item : std::vector(ItemManager::Instance()->GetActiveItems())) item->Destroy();
    enemy->gold = expected.gold;
    Hub().DeadDropItem(enemy, {0, 5}, expected.pieces, false, false);
    EXPECT_EQ(Coins(), expected.coins) << expected.gold << " gold in mode " << int(expected.mode);
  }
}

TEST(Drops, AShipAtItsHighestBoosterGetsNoneFromMediumEnemies) {
  Campaign game;
  ASSERT_TRUE(game.Play(1));
  GameManager& hub = Hub();
  const auto drops = [&hub] {
    int count = 0;
    for (int i = 0; i < 200; ++i) count += hub.IsGoodToDropFromMediumEnemy();
    return count;
  };
  hub.UpdateMediumDropChance(0);
  // The answer is drawn by chance, so of 200 draws 160 to 200 are accepted, around nine in ten.
  EXPECT_NEAR(drops(), 180, 20);
  hub.UpdateMediumDropChance(18);
  EXPECT_EQ(drops(), 0);
}

// A new player owns nothing to swap for: the lesson about machine pickups must not eat the first drop of level 2.
TEST(Drops, WithoutAMachineToSwapForTheFirstKillPaysAsUsual) {
  Campaign game;
  ASSERT_TRUE(game.Play(2));
  RichEnemy* enemy = Object::Make("Rich")->Add<RichEnemy>();
  enemy->gold = 10;
  Hub().DeadDropItem(enemy, {0, 5}, 2, false, false);
  EXPECT_EQ(Coins(), std::pair(2, 5));
}

TEST(Offers, GoldAndOneMoreThing) {
  Campaign game;
  PlayerProfile& profile = Profile();
  // Offers are random, hence 50 draws for each of the two players, one near the start and one far
  // on.
  for (const int passed : {3, 60}) {
    profile.m_IndexLevelPass = passed;
    for (int i = 0; i < 50; ++i) {
      const RewardVideoPackage offer = Hub().DrawRewardVideoOffer();
      // Stops the test here if the size is wrong, because both entries are read below.
      ASSERT_EQ(offer.rewards.size(), 2u);
      EXPECT_EQ(offer.rewards[0]->item, Item::GOLD);
      EXPECT_GE(offer.rewards[0]->amount, 50000);
      EXPECT_EQ(offer.rewards[0]->amount % 1000, 0);
      EXPECT_GE(offer.rewards[1]->amount, 1);
    }
  }
}
