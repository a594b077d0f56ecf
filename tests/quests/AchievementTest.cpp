/*
 * Checks achievements by setting counters on the profile and reading the goals, progress and
 * rewards that follow from them. The fixture starts from no passed levels and looks achievements
 * up in the manager. Two tests call the manager's Load again, so that levels have to come from the
 * profile, and the last one works through the screen with taps.
 */
#include "core/EventManager.h"
#include "engine/Controls.h"
#include "profile/RunningProfile.h"
#include "quests/AchievementManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

namespace {

using enum MissionTargetID;

int g_ClaimsHeard = 0;

class AchievementTest : public RunningProfile {
 protected:
  AchievementTest() { Profile().m_IndexLevelPass = 0; }
  // Ids count from 1 while the list counts from 0, so Get(1) reads the first entry. An id of 0
  // would wrap to a huge index, which at() answers by throwing.
  Achievement& Get(int id) { return *Service().AchievementManager()->GetAchievements().at(size_t(id) - 1); }
};

TEST_F(AchievementTest, ACountCallsOnceWhenItReachesItsGoal) {
  EventManager::StartListening(
      "CheckQuestOrAchievementClaim", +[] { ++g_ClaimsHeard; });
  g_ClaimsHeard = 0;
  Profile().m_TotalDestroyedEnemy = 998;
  // The total goes 999, 1000, 1001: nothing is heard below the goal, one call comes at 1000, and
  // going past it brings no second.
  for (const int calls : {0, 1, 1}) {
    Profile().IncreaseDestroyedEnemy(1);
    EXPECT_EQ(g_ClaimsHeard, calls);
  }
  EXPECT_EQ(Get(1).getProgressString(), "1001/1000");
  // The text shows the real count of 1001, but the fraction stops at 1.
  EXPECT_EQ(Get(1).getProgress(), 1);
  Profile().m_TotalDestroyedEnemy = 999;
  EXPECT_EQ(Get(1).getProgress(), 0.999);
}

TEST_F(AchievementTest, AClaimLeadsToTheNextGoalAndTheLastOneIsOver) {
  Achievement& bosses = Get(2);
  Profile().m_TotalKilledBoss = 2000;
  const std::pair<int, int> levels[] = {{1, 5},    {10, 10},  {50, 15},   {100, 20},
                                        {200, 30}, {500, 40}, {1000, 50}, {2000, 60}};
  // With 2000 kills all eight goals are met at once, so each claim uncovers another that is ready
  // until the last.
  for (const auto& [target, gems] : levels) {
    EXPECT_TRUE(Service().AchievementManager()->AnyToClaim());
    EXPECT_EQ(bosses.targetNum, target);
    EXPECT_EQ(bosses.reward, gems);
    bosses.Claim();
  }
  EXPECT_TRUE(bosses.IsCompletedAll());
  EXPECT_FALSE(Service().AchievementManager()->AnyToClaim());
  Service().AchievementManager()->Load();
  EXPECT_TRUE(Get(2).IsCompletedAll());
}

TEST_F(AchievementTest, ARecordFromBeforeTheMilestonesStartsAtTheNextOne) {
  Profile().m_IndexLevelPass = 37;
  Profile().IsCheckLevelAC = false;
  Service().AchievementManager()->Load();
  EXPECT_EQ(Get(15).level, 8);
  EXPECT_EQ(Get(15).targetNum, 45);
  EXPECT_EQ(Get(15).reward, 67500);
  EXPECT_EQ(Get(15).rewardType, Item::GOLD);
}

TEST_F(AchievementTest, TheirScreenListsWhatCanBeClaimedFirstAndPaysOnce) {
  ASSERT_TRUE(game.OpenMenu(4));
  GUIManager::Instance()->HideAllUIPopup();
  Profile().m_TotalKilledBoss = 10; // two levels at once
  Profile().m_TotalPlayedGame = 10;
  // This one is finished, so its row is expected at the very end of the list.
  Profile().CompleteAchievement(1);
  OpenPopup(UIID::DAILY_QUEST, 2);
  game.Wait(1.5);
  game.Picture("achievements");
  std::string order;
  for (const Object* row : FindScreen(UIID::DAILY_QUEST)->GetObject()->Find("Achievements/Rows")->Children())
    if (row->IsSelfActive()) order += row->Find("TextDescription")->Get<Text>()->Value + "\n";
  EXPECT_EQ(order.find("Play 10 games"), 0u) << order;
  EXPECT_NE(order.find("Play 10 games\nBosses to defeat: 1\nCollect 10 stars"), order.npos) << order;
  EXPECT_TRUE(order.ends_with("Destroy 1000 enemies\n")) << order;

  const int gems = Profile().GetGem();
  // The amounts are running totals: 5 for the games, then 5 and 10 for the bosses.
  for (const int paid : {5, 10, 20}) { // the games, then both levels of the bosses
    ASSERT_TRUE(game.Tap("ButtonClaim")) << paid;
    game.Wait(0.5);
    EXPECT_EQ(Profile().GetGem() - gems, paid);
  }
  EXPECT_FALSE(game.Tap("ButtonClaim", 0));
}

}
