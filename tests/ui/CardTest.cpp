/*
 * Buys cards and drones by tapping their screens, then checks the profile. HangarRoom supplies the
 * running game and the popups. Each test first sets the exact money, with prices read from the
 * catalogue, so that one coin too few and the exact sum can both be tried.
 */
#include "HangarRoom.h"

#include "data/GameData.h"
#include "ui/base/UIID.h"

namespace {

using CardTest = HangarRoom;

TEST_F(CardTest, ALevelIsPaidWithGoldAndStarsOrWithGems) {
  const CardInfo& card = *Catalogue().GetCardInfo(1);
  const int gold = card.GetPrice(1), gems = card.GetDiamondPrice(1), stars = card.GetRequiredValue(1);
  // isOffered is what Tap must return. A missing star takes the button away, while missing gold or
  // gems leave it there to be tapped in vain. The last row must be a paid one, because the success
  // screen is looked for after the loop.
  struct {
    const char* button;
    int gold, gems, stars;
    bool isOffered, isPaid;
  } const cases[] = {{"BtnUnlockByGold", gold, 0, stars - 1, false, false},
                     {"BtnUnlockByGold", gold - 1, 0, stars, true, false},
                     {"BtnUnlockByGem", 0, gems - 1, 0, true, false},
                     {"BtnUnlockByGem", 0, gems, 0, true, true},
                     {"BtnUnlockByGold", gold, 0, stars, true, true}};
  for (const auto& row : cases) {
    // Else the card bought in the fourth row would still be unlocked in the fifth.
    Profile().m_Cards.clear();
    Own(row.gold, row.gems, row.stars);
    Open(UIID::CARD);
    EXPECT_EQ(game.Tap(row.button, 0), row.isOffered) << row.button << " " << row.stars;
    EXPECT_EQ(Profile().IsUnlockCard(1, 1), row.isPaid);
    // Each row fills one purse only, so the sum is enough to see that a refusal takes nothing.
    EXPECT_EQ(Profile().GetGold().ToInt() + Profile().GetGem(), row.isPaid ? 0 : row.gold + row.gems);
  }
  game.Wait(2);
  EXPECT_TRUE(Harness::IsOpen(UIID::UnlockSkill_ShipSucess));
  game.Picture("card-unlocked");
}

class DroneTest : public HangarRoom {
 protected:
  static int Price(int id, int level) { return Catalogue().GetShopPrice(id, level, PartType::DRONE).ToInt(); }
};

TEST_F(DroneTest, DronesComeInTheirOrderAndRiseToTheTop) {
  Profile().m_GoldenTicket = Price(1, 1) - 1;
  Open(UIID::DRONE_PANEL);
  game.Tap("Drone2/UnlockDevice");
  EXPECT_FALSE(Profile().IsUnlockDrone(2));
  ASSERT_TRUE(game.Tap("Drone1/UnlockDevice"));
  game.Wait(0.5);
  EXPECT_TRUE(Harness::IsOpen(UIID::MESSAGE));
  EXPECT_FALSE(Profile().IsUnlockDrone(1));

  int all = 0;
  // The unlock takes the price of level 1 and four upgrades take those of 2 to 5, which leaves
  // exactly 0 tickets.
  for (int level = 1; level <= 5; ++level) all += Price(1, level);
  Profile().m_GoldenTicket = all;
  Open(UIID::DRONE_PANEL);
  ASSERT_TRUE(game.Tap("Drone1/UnlockDevice"));
  EXPECT_TRUE(Profile().IsUnlockDrone(1));
  game.Wait(2.5);
  game.Picture("drone-unlocked");
  game.Back(); // in the middle of the celebration
  game.Wait(1);
  Open(UIID::DRONE_PANEL);
  for (int level = 1; level < 5; ++level) {
    ASSERT_TRUE(game.Tap("Drone1/ButtonUpgrade")) << level;
    game.Wait(0.2);
  }
  EXPECT_FALSE(game.Tap("Drone1/ButtonUpgrade", 0));
  EXPECT_EQ(Profile().GetPartLevelByID(1, PartType::DRONE), 5);
  EXPECT_EQ(Profile().GetGoldenTicket(), 0);
}

}
