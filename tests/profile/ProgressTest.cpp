/*
 * Checks the rules by which the record counts progress and goods: levels, stars, bosses, duels,
 * endless missions, currencies and the weekly event. The tests call the record directly, without
 * screens, and look at the limits where a value is refused, cut to zero or held at a maximum.
 * Where something has to last, the game is closed and opened again, and the value is read from the
 * record that was loaded.
 */
#include "ProfileFixture.h"
#include "data/ItemPackage.h"
#include "data/LevelRecords.h"
#include "events/GameEventManager.h"
#include "multiplayer/PhotonPlayerData.h"
#include "profile/PlayerFriend.h"
#include "profile/PlayerSeasons.h"

using ProgressTest = ProfileTest;

TEST_F(ProgressTest, ALevelIsPassedOnce) {
  for (int level = 1; level <= 31; ++level) {
    // The first pass of a level is reported as new and a repeat is not, so whoever pays for it can
    // rely on the answer.
    EXPECT_TRUE(Profile().PassedLevel(level));
    EXPECT_FALSE(Profile().PassedLevel(level));
  }
  EXPECT_EQ(Profile().GetLevelPass(), 31);
  EXPECT_EQ(Profile().m_MainQuestLevel, 31);
  EXPECT_EQ(Profile().GetInvestPackState(), 1);
}

TEST_F(ProgressTest, StarsAreCountedPerDifficultyAndSurvive) {
  Profile().SetStar(0, true, 3, GameMode::NORMAL);
  Profile().SetStar(2, true, 3, GameMode::NORMAL);
  Profile().SetStar(2, true, 3, GameMode::CRAZY);
  // Level 3 sits at index 2. Its text holds three places for each difficulty: "101" for normal
  // with the first and third star, "000" for hard and "001" for crazy.
  EXPECT_EQ(Profile().m_StarByLevelStrings[2], "101000001");
  ComeBack();
  EXPECT_EQ(Profile().GetStarProgressByLevel(3), (std::array{2, 0, 1}));
  EXPECT_TRUE(Profile().IsPassedLevel(3, GameMode::NORMAL));
  EXPECT_FALSE(Profile().IsPassedModeByLevel(3, GameMode::HARD));
  EXPECT_EQ(Profile().GetSelectedGameModeByLevel(3), GameMode::CRAZY);
  Profile().AddOffsetStar(4);
  EXPECT_EQ(Profile().GetTotalStar(), 7);
  // Seven stars plus the largest int would overflow, so the sum has to stop at that largest value.
  Profile().AddOffsetStar(2147483647);
  EXPECT_EQ(Profile().GetTotalStar(), 2147483647);
}

TEST_F(ProgressTest, AChallengeBossOpensTheNextDifficulty) {
  constexpr GameMode kModes[] = {GameMode::NORMAL, GameMode::HARD, GameMode::CRAZY};
  EXPECT_FALSE(Profile().IsUnlockChallengeBoss(2, GameMode::NORMAL));
  for (int medals = 0; medals < 3; ++medals) {
    // With no medals only normal is open; each win opens the next difficulty. After one medal,
    // modes 0 and 1 are open and 2 is still shut.
    for (int mode = 0; mode < 3; ++mode) EXPECT_EQ(Profile().IsUnlockChallengeBoss(1, kModes[mode]), mode <= medals);
    Profile().DefeatChallengeBoss(1, kModes[medals]);
    EXPECT_EQ(Profile().GetTotalMedal(), medals + 1);
  }
}

TEST_F(ProgressTest, DuelPointsDecideTheLevel) {
  for (const auto& [points, level] : {std::pair(49, 1), {50, 2}, {999999, 14}, {1000000, 15}})
    EXPECT_EQ(Profile().UpPvPLevelByPvPPoint(points), level);
  // The first call books a loss, and the points stop at 0 instead of going to -30. The win after
  // it turns that same duel round, so the rate is one of one, 100. The next loss makes it one of
  // two, 50.
  Profile().SavePvPInformation(-30, false);
  EXPECT_EQ(Profile().m_pvp_point, 0);
  Profile().SavePvPInformation(60, true);
  EXPECT_EQ(Profile().m_pvp_level, 2);
  EXPECT_EQ(Profile().m_win_rate_string, "100") << "it was booked as lost when it began";
  Profile().SavePvPInformation(0, false);
  EXPECT_EQ(Profile().m_win_rate_string, "50");
  EXPECT_EQ(Profile().GetProgressRankString(), "60/100");
  Service().playerData->pvp_mode = 2; // between friends
  Profile().SavePvPInformation(60, true);
  // A win between friends leaves the points at 60; they would be 120 if it counted.
  EXPECT_EQ(Profile().m_pvp_point, 60);
}

TEST_F(ProgressTest, EndlessMissionsFollowEachOther) {
  EXPECT_EQ(Profile().GetMinLevelOfEndlessMode(), 0);
  Profile().AddEndlessEnemyDestroyed(55);
  EXPECT_EQ(Profile().GetCurrentEndlessTarget(), 20);
  EXPECT_EQ(Profile().GetCurrentEndlessProgress(), 55);
  EXPECT_EQ(Profile().ClaimEndlessMissionReward()->GetAmount(), 200);
  // The claim takes only the target off: 55 - 20 = 35. The rest carries over, so the next target
  // of 30 is reached already.
  EXPECT_EQ(Profile().GetCurrentEndlessProgress(), 35);
  EXPECT_EQ(Profile().GetCurrentEndlessTarget(), 30);
}

TEST_F(ProgressTest, CurrenciesRefuseFloorAndStopAtTheirLimits) {
  PlayerProfile& p = Profile();
  p.ConsumeGold(3800);
  p.ConsumeGold(100);
  EXPECT_EQ(p.GetGold().ToString2(), "1100");
  EXPECT_TRUE(p.IsEnoughGold(1100));
  EXPECT_FALSE(p.IsEnoughGold(1101));
  // Gold is cut to zero when too much is spent. Gems below behave otherwise: asking for 10 of 9 is
  // refused and the 9 stay.
  p.ConsumeGold(1e9);
  EXPECT_TRUE(p.IsEnoughGold(0));
  EXPECT_EQ(p.AddGold(-5).ToDouble(), 0);
  EXPECT_EQ(p.AddGem(9), 9);
  EXPECT_EQ(p.ConsumeDiamond(10), 9);
  // Nine gems are held already, so the sum is kept at the largest int and doesn't turn negative.
  EXPECT_EQ(p.AddGem(INT32_MAX), INT32_MAX);
  p.AddGoldenTicket(3);
  EXPECT_EQ(p.ConsumeGoldenTicket(5), 0);
  p.AddGoldenTicketFromMainQuest(9);
  p.AddGoldenTicketFromMainQuest(3);
  p.AddGoldenTicketFromMainQuest(3);
  // Fifteen tickets came from main quests, but the total ends at 12, so not all of them count.
  EXPECT_EQ(p.GetGoldenTicket(), 12);
  p.AddLegendBoxKey(19);
  p.AddLegendBoxKey(45);
  // 19 + 45 = 64 keys make three boxes of 20 and leave four.
  EXPECT_EQ(p.GetTotalLegendBox(), 3);
  EXPECT_EQ(p.GetLegendBoxKey(), 4);
  p.AddSuperPrebooster(SuperPreBoosterType::SUPER_BOOM, 2);
  p.m_MaxCarriableSuperBoom = 2;
  p.ConsumeSuperBooster(SuperPreBoosterType::SUPER_BOOM, 5);
  EXPECT_EQ(p.GetTotalSuperPreBooster()[1], 1);
  p.AddDuelTicket(5);
  EXPECT_TRUE(p.IsEnoughtDuelTicket(BossNoelEventType::BOSS_3));
  EXPECT_FALSE(p.IsEnoughtDuelTicket(BossNoelEventType::BOSS_2_HEROIC));
  p.ConsumeCOOPPlayTime();
  EXPECT_EQ(p.GetRemainingCoopTicket(), 0);
  p.AddLostRing(4);
  p.ConsumeLostRing(5);
  // Five rings are asked for and four are held, so nothing is taken.
  EXPECT_EQ(p.GetTotalLostRing(), 4);
}

TEST_F(ProgressTest, TheWeeklyEventCountsMarksAndLevels) {
  PlayerProfile& p = Profile();
  p.Seasons().AddWeeklyEventItem(100, 1);
  // The amount held has to be above the price: 100 items don't cover 100, but they do cover 99.
  EXPECT_FALSE(p.Seasons().IsEnoughWeeklyEventItem(100, 1));
  EXPECT_TRUE(p.Seasons().IsEnoughWeeklyEventItem(99, 1));
  p.Seasons().TickBoughtEventShop(12, 1);
  EXPECT_FALSE(p.Seasons().IsBoughtWeeklyEventItem(13, 1));
  EXPECT_THROW(p.Seasons().GetWeeklyEventItem(8), std::exception);
  p.UnlockLevel_WeekyEvent(4);
  // Unlocking a lower level afterwards must not take back the higher one.
  p.UnlockLevel_WeekyEvent(3);
  EXPECT_TRUE(p.IsUnlockLevel_WeekyEvent(4));
  p.SaveDataToLocal(false);
  ComeBack();
  // The reference p belongs to the game that was closed, so from here on the seasons are fetched
  // from the newly loaded record.
  EXPECT_TRUE(MySeasons().IsBoughtWeeklyEventItem(12, 1));
  // Asking for 150 of 100 empties the stock and doesn't leave it below zero.
  MySeasons().ConsumeWeeklyEventItem(150, 1);
  EXPECT_EQ(MySeasons().GetWeeklyEventItem(1).ToInt(), 0);
}
