/*
 * Checks the rules that hang on the calendar: daily counts, gifts, time online, the subscription,
 * offers and sales, and beside them VIP benefits and the limit for legendary crafts. The fixture
 * removes the network clock, so the tests move the device's clock and let the game run a frame to
 * notice it. Days are mostly told apart by their date and not by hours passed, so several cases
 * sit just before and just after midnight.
 */
#include "RunningProfile.h"
#include "core/EventManager.h"
#include "engine/Files.h"
#include "online/DateTimeManager.h"
#include "profile/AdsQuest.h"
#include "profile/OfferCalendar.h"

namespace {

int g_GoalsHeard = 0;

// Without a network clock, the device's rules.
class DailyTest : public RunningProfile {
 protected:
  DailyTest() {
    DateTimeManager::Instance()->GetObject()->Destroy();
    game.Steps(1);
  }
  // The clock is shared by the whole program, so a set time would leak into later tests.
  ~DailyTest() override { Clock::UseDevice(); }
  // All days lie in March 2026. The step after the change lets the game's updates see the new
  // time.
  void Set(int day, int hour, int minute = 0) {
    Clock::Set(DateTime(2026, 3, day, hour, minute));
    game.Steps(1);
  }
};

TEST_F(DailyTest, TheDaysCountsEndAtMidnight) {
  struct {
    int hour, minute, day, bought;
  } const cases[] = {{23, 58, 10, 3}, {0, 1, 11, 0}};
  // Both rows were last played on the 10th at nine. At 23:58 the counts stay, and three minutes
  // later, on the 11th, they are gone, though far less than 24 hours have passed.
  for (const auto& row : cases) {
    Set(row.day, row.hour, row.minute);
    Profile().m_sLastPlayedDay = DateTime(2026, 3, 10, 9, 0).Text();
    Profile().m_DailyBoughtBox = 3;
    Profile().aqn->m = 2;
    Profile().CheckDailyResetFeature();
    EXPECT_EQ(Profile().GetDailyBoughtBox(), row.bought);
    EXPECT_EQ(Profile().aqn->m, row.bought ? 2 : 0);
  }
}

TEST_F(DailyTest, TheCountdownOfTheDayCatchesUpAfterASleep) {
  Set(10, 12);
  Profile().UpdateRemainingSecondToReset();
  Set(10, 20);
  // At 20:00 four hours are left, and the frame that has run makes it a little less, so 03:59. A
  // countdown that went on from noon would still show more than eleven hours.
  EXPECT_EQ(Profile().GetRemainingTimeToResetFeature().substr(0, 5), "03:59");
}

TEST_F(DailyTest, TheDailyGiftRunsInACircleOf28) {
  // 27 is the last place of the circle, so the claim leads back to 0 and not to 28.
  Profile().m_DailyGiftIndex = 27;
  Profile().OnClaimDailyGift(DateTime(2026, 3, 10, 20));
  EXPECT_EQ(Profile().GetDailyGiftIndex(), 0);
  EXPECT_FALSE(Profile().IsLoginInNewDay(DateTime(2026, 3, 10, 23, 59)));
  EXPECT_TRUE(Profile().IsLoginInNewDay(DateTime(2026, 3, 11)));
}

TEST_F(DailyTest, TimeOnlineReachesGoalsAndEndsWithTheDay) {
  Set(10, 12);
  Profile().ResetOnlineTime();
  g_GoalsHeard = 0;
  EventManager::StartListening(
      "OnlineTimeGoal", +[] { ++g_GoalsHeard; });
  Profile().LoadOnlineGoals();
  EXPECT_FALSE(Profile().HasAnyOnlineTimeToClaim());
  game.Wait(1);
  const double played = Profile().GetCurrentOnlineTime();
  EXPECT_NEAR(played, 1, 0.2);
  Profile().ClaimOnlineReward(1);
  Set(11, 0, 1);
  // The frame that Set runs may already count for the new day, so the time is compared with the
  // old one and not with zero.
  EXPECT_LT(Profile().GetCurrentOnlineTime(), played);
  EXPECT_FALSE(Profile().IsClaimedOnlineRewards(1));
}

TEST_F(DailyTest, TheSubscriptionPaysOncePerDay) {
  Set(10, 12);
  Profile().ActivePremiumSub1(true);
  // Returns what a single check adds, so the same call can show the payment, its absence on the
  // same day and the next day's payment.
  const auto paid = [this] {
    const int before = Profile().GetGem();
    Service().CheckingSubscriptionNewDay();
    return Profile().GetGem() - before;
  };
  const int gems = paid();
  EXPECT_GT(gems, 0);
  EXPECT_EQ(paid(), 0);
  Set(11, 0, 1);
  EXPECT_EQ(paid(), gems);
}

TEST_F(DailyTest, VipRanksOpenTheirBenefits) {
  struct {
    int rank, shields, booms, lives, revives, quests, discount;
  } const cases[] = {{1, 1, 1, 20, 1, 4, 10},
                     {3, 2, 2, 20, 1, 4, 20},
                     {4, 2, 2, 25, 1, 4, 20},
                     {6, 2, 2, 30, 2, 5, 20},
                     {10, 3, 3, 30, 3, 5, 20}};
  // One record climbs through the ranks in rising order. Setting the rank is followed by the two
  // calls that work out the benefits. From rank 3 to 4, for example, only the lives change, from
  // 20 to 25.
  for (const auto& row : cases) {
    Profile().SetVipRank(row.rank);
    Profile().ExecuteVipPermanentBenefit();
    Profile().UpdateUpgradeDiscountPer();
    EXPECT_EQ(Profile().GetMaxCarriableSuperShield(), row.shields) << row.rank;
    EXPECT_EQ(Profile().GetMaxCarriableSuperBoom(), row.booms) << row.rank;
    EXPECT_EQ(Profile().GetMaxLife(), row.lives) << row.rank;
    EXPECT_EQ(Profile().m_MaxReviveTime, row.revives) << row.rank;
    EXPECT_EQ(Profile().m_MaxDailyQuestAmount, row.quests) << row.rank;
    EXPECT_EQ(Profile().GetUpgradeDiscountPer(), row.discount) << row.rank;
  }
  EXPECT_TRUE(Profile().HasPermanentSelectShip());
}

// Points are added singly until the rank changes. The test doesn't call for the benefits itself,
// so adding the points has to bring them.
TEST_F(DailyTest, ANewVipRankNeedsNoRestart) {
  while (Profile().GetVipRank() < 2) Profile().AddVipPoint(1);
  EXPECT_EQ(Profile().GetMaxCarriableSuperShield(), 2);
  EXPECT_EQ(Profile().m_FreeSpinRefill.m_TimeForRefill, 900);
}

TEST_F(DailyTest, ALegendaryCraftIsDueAfterManyWithout) {
  struct {
    int owned, crafts;
    bool isDue;
  } const cases[] = {{0, 200, false}, {0, 201, true}, {1, 300, false}, {1, 301, true}, {2, 401, true}, {3, 900, false}};
  // The limit must be passed, not just reached: with none owned 200 crafts are too few and 201
  // enough, with one it takes 301. With three owned even 900 don't force another.
  for (const auto& row : cases) {
    Profile().gWW = row.owned;
    Profile().totalCT = row.crafts;
    EXPECT_EQ(Profile().IsGoodToForceLegend(), row.isDue) << row.owned << " " << row.crafts;
  }
}

TEST_F(DailyTest, TheSpecialOfferFollowsItsStages) {
  // The stage is kept in the settings, so they are emptied along with the current sale, where -1
  // stands for none. The loads below build on each other and have to run in the order of the days.
  Settings::DeleteAll();
  Profile()._SaleIDCurrent = -1;
  const auto load = [this](int day) {
    Set(day, day); // later each day, so that a day has passed
    Profile().CheckPackSale();
    return Settings::GetInt("IsCheckTimeOpenPack");
  };
  EXPECT_EQ(load(1), 1);
  EXPECT_EQ(load(3), 1);
  EXPECT_EQ(Profile().GetSaleIdCurrent(), -1);
  EXPECT_EQ(load(4), 2);
  EXPECT_EQ(Profile().GetSaleIdCurrent(), 19);
  EXPECT_TRUE(Profile().GetIsDoubleFirstGem());
  EXPECT_EQ(load(5), 2);
  EXPECT_NE(Profile().GetSaleIdCurrent(), 19);
  EXPECT_EQ(load(13), 3);
  EXPECT_EQ(load(14), 4);
  EXPECT_NE(Profile().GetSaleIdCurrent(), -1);
}

TEST_F(DailyTest, AClockThatWasSetBackHoldsNoOfferUp) {
  Settings::DeleteAll();
  const DateTime day(2026, 3, 1);
  // The calendar is loaded 300 days ahead and then meets an earlier day. It has to start counting
  // from that day: two days later nothing changes, after three the next stage begins. Otherwise
  // the offers would wait until the old date came round again.
  OfferCalendar calendar = OfferCalendar::Load(day.AddDays(300));
  EXPECT_TRUE(calendar.Advance(day));
  EXPECT_EQ(calendar.phase, OfferCalendar::FIRST_STARTER);
  EXPECT_FALSE(calendar.Advance(day.AddDays(2)));
  EXPECT_TRUE(calendar.Advance(day.AddDays(3)));
  EXPECT_EQ(calendar.phase, OfferCalendar::PLANNED_SALES);
}

TEST_F(DailyTest, MachinesAreOnSaleEverySecondDay) {
  Profile().m_IndexLevelPass = 30;
  // Cleared before the first load, so the sale starts on the 1st at noon. Thirty hours later it is
  // over, and after 49 it is on again.
  Profile().smT.clear();
  Set(1, 12);
  Profile().LoadMachineSale();
  const int ship = Profile().GetMainShipSaleID();
  EXPECT_TRUE(Profile().IsMachineSale(ship, PartType::MAIN));
  Set(2, 18);
  Profile().LoadMachineSale();
  EXPECT_FALSE(Profile().IsInMachineSaleTime());
  Set(3, 13);
  Profile().LoadMachineSale();
  EXPECT_TRUE(Profile().IsInMachineSaleTime());
}

}
