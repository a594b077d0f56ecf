/*
 * Checks the rules behind quests without most of their screens: what each kind counts, how targets
 * and rewards follow from levels, and where a quest leads. Most tests run a table of cases through
 * a fresh BaseQuest. The beginners' list and a level's missions are reached through the profile
 * manager instead, since their state has to last through a save or through several games.
 */
#include <gtest/gtest.h>

#include "data/GameData.h"
#include "profile/RunningProfile.h"
#include "quests/QuestManager.h"
#include "quests/RookieQuestManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"

namespace {

using enum MissionTargetID;

using QuestTest = RunningProfile;

// In the first row 1 + 2 - 9 would be -6, but the count stops at 0. In the second, 60 + 60 stops
// at the target of 100, and the later -5 takes nothing away. Events of another kind and texts that
// are not whole numbers count for nothing. The upgrade row counts the event itself, as its values
// are empty.
TEST_F(QuestTest, EveryKindCountsItsOwnEvents) {
  struct {
    int kind, target;
    std::vector<int> parameters;
    MissionTargetID event;
    std::vector<std::string> values;
    int collected;
  } const cases[] = {
      {1, 100, {}, DESTROY_ENEMY, {"1", "2", "-9"}, 0},
      {1, 100, {}, DESTROY_ENEMY, {"60", "60", "-5"}, 100}, // what is done stays done
      {1, 100, {}, DESTROY_BOSS, {"1"}, 0},
      {1, 100, {}, DESTROY_ENEMY, {"", "many", "3x"}, 0},
      {3, 5, {10, 20}, PASSED_LEVEL, {"9", "10", "20", "21"}, 2},
      {4, 5, {2}, USE_BOOSTER, {"2", "1", "2"}, 2},
      {5, 5, {}, USE_SUPERBOOSTER, {"0", "1"}, 1},
      {7, 100, {}, DESTROY_ENDLESSMODE_ENEMY, {"70", "150", "20"}, 150}, // the best game, also beyond the target
      {8, 5, {}, UPGRADE_MAINSHIP, {"", ""}, 2},
      {18, 5, {}, SPIN, {"1"}, 1},
  };
  for (const auto& row : cases) {
    BaseQuest quest(row.kind, row.target, 1, row.parameters);
    for (const std::string& value : row.values) quest.onNotify(row.event, value);
    EXPECT_EQ(quest.collected, row.collected) << "kind " << row.kind;
  }
}

TEST_F(QuestTest, MainQuestsGrowWithTheirLevel) {
  struct {
    int kind, rank, level, target;
  } const cases[] = {{1, 3, 20, 600},   {2, 2, 9, 6},   {5, 1, 25, 7},  {7, 3, 20, 300}, {12, 2, 99, 150},
                     {12, 1, 105, 200}, {14, 3, 1, 15}, {17, 1, 80, 3}, {11, 2, 15, 30}, {6, 3, 50, 4}};
  for (const auto& row : cases) {
    // The quest starts with a target of 4, which generation replaces with one for its kind, rank
    // and level. Kind 6 ends at 4 all the same.
    BaseQuest quest(row.kind, 4, row.rank);
    quest.GenerateMainQuestByLevel(row.level);
    EXPECT_EQ(quest.targetNumber, row.target) << "kind " << row.kind;
    EXPECT_EQ(quest.level, row.level);
  }
}

TEST_F(QuestTest, RewardsGrowWithThePlayer) {
  // With 25 levels passed, 5000 gold is shown as 15000, and a bonus of 50 percent makes that
  // 22500. Gems keep their amount, and so does the gold of a main quest.
  struct {
    Item item;
    int amount, passed, bonus, shown;
    QuestType type = QuestType::DAILY_QUEST;
  } const cases[] = {{Item::GOLD, 5000, 25, 0, 15000},  {Item::GOLD, 5000, 25, 50, 22500},
                     {Item::NORMAL_BOX, 1, 600, 0, 11}, {Item::EPIC_BOX, 9, 0, 0, 3},
                     {Item::GEM, 7, 150, 0, 7},         {Item::GOLD, 5000, 25, 0, 5000, QuestType::MAIN_QUEST}};
  for (const auto& row : cases) {
    Profile().m_IndexLevelPass = row.passed;
    BaseQuest quest(1, 10, 1);
    quest.SetQuestType(row.type);
    quest.SetBonusPercent(row.bonus);
    quest.Accept(std::make_shared<ItemPackage>(row.item, row.amount));
    EXPECT_EQ(quest.GetRewardAmount(), row.shown);
  }
}

TEST_F(QuestTest, ABeginnersListCountsAndSurvivesASave) {
  RookieQuestManager* rookies = ProfileManager::Instance()->RookieQuestManager();
  ASSERT_EQ(rookies->GetRookieQuests().size(), 15u);
  // Two passed levels are enough for the first quest, without any event being sent.
  Profile().m_IndexLevelPass = 2;
  EXPECT_EQ(rookies->GetRookieQuests()[0]->GetProgressString(), "1/1");
  EXPECT_TRUE(rookies->HasAnyClaimedQuest());
  ProfileManager::Instance()->NotifOutsideQuest(UPGRADE_MAINSHIP, "");

  const auto loaded = PlayerProfile::FromJsonString(Profile().ToJsonString());
  ASSERT_TRUE(loaded);
  rookies->LoadRookieQuest(loaded->GetRookieQuest());
  EXPECT_EQ(rookies->GetRookieQuests()[2]->collected, 1);
  // Counting has to go on from the loaded 1, and the profile must see the new number too, so the
  // manager and the profile have to agree after loading.
  ProfileManager::Instance()->NotifOutsideQuest(UPGRADE_MAINSHIP, "");
  EXPECT_EQ(Profile().GetRookieQuest()[2]->collected, 2);
  for (int i = 0; i < 4; ++i) rookies->GetRookieQuests()[i]->Claim();
  // The text counts claimed quests out of the whole list of 15.
  EXPECT_EQ(rookies->GetRookieQuestProgressString(), "4/15");
}

TEST_F(QuestTest, AQuestLeadsToWhereItCanBeDone) {
  // Endless mode stays closed at 9 passed levels and opens at 10. The row that changes the play
  // mode comes last, because the mode stays in the profile while the other rows expect the
  // campaign.
  struct {
    QuestKind kind;
    int passed;
    UIID screen; // none: a line says when it opens, or the choice of what to play has changed
    PlayMode mode = PlayMode::PM_CAMPAIGN;
  } const cases[] = {{Quest_PassOneLevel, 3, UIID::MAP_DETAILS},
                     {Quest_PassOneLevel, 1, {}}, // two levels ahead
                     {Quest_UpgradeMainShip, 3, UIID::UPGRADE},
                     {Quest_ReachDestroyedEnemyEndlessMode, 9, {}},
                     {Quest_ReachDestroyedEnemyEndlessMode, 10, {}, PlayMode::PM_ENDLESS}};
  ASSERT_TRUE(game.OpenMenu(3));
  for (const auto& row : cases) {
    GUIManager::Instance()->HideAllUIPopup();
    Profile().m_IndexLevelPass = row.passed;
    BaseQuest(row.kind, 3, 1).Go();
    game.Wait(1);
    EXPECT_EQ(Profile().GetCurrentPlayMode(), row.mode) << "kind " << row.kind;
    // A case with neither a screen nor a changed mode is one where the player is turned away, and
    // there alone a hint must be seen.
    const bool isRefused = row.screen == UIID{} && row.mode == PlayMode::PM_CAMPAIGN;
    EXPECT_EQ(Scene::Find("Hint") != nullptr, isRefused) << "kind " << row.kind;
    EXPECT_TRUE(row.screen == UIID{} || game.IsOpen(row.screen)) << "kind " << row.kind;
    // A hint has to be gone before the next case, which may expect none.
    game.Wait(2);
  }
}

TEST_F(QuestTest, ALevelsMissionsAreSettledOnce) {
  QuestManager& missions = *ProfileManager::Instance()->questManager;
  PlayerProfile& profile = Profile();
  profile.m_SelectedLevel = 1;
  // Each call plays the level from fresh missions and tells whether gold was paid. Two enemies are
  // set up and one is destroyed, so the mission to destroy all stays open in each game.
  const auto play = [&](bool isWin, bool isDamaged) {
    missions.LoadCampaignQuest();
    missions.m_DestroyAllQuest->Setup(2);
    missions.Notify(DESTROY_ALL, "small");
    if (isDamaged) missions.Notify(UNDAMAGED, "false");
    if (isWin) missions.Notify(PASSED_LEVEL, "true");
    const BigNumber before = profile.GetGold();
    missions.UpdateQuestProgress(isWin);
    return profile.GetGold() != before;
  };
  EXPECT_TRUE(play(false, false)); // undamaged pays, but leaves no star
  EXPECT_EQ(profile.GetTotalStarByLevel(1), 0);
  EXPECT_TRUE(play(true, true));
  EXPECT_EQ(profile.GetTotalStarByLevel(1), 1);
  EXPECT_FALSE(play(true, true)); // the same again is worth nothing
  // The star for passing was earned before; a win without damage adds the second, and that is what
  // pays this time.
  EXPECT_TRUE(play(true, false));
  EXPECT_EQ(profile.GetTotalStarByLevel(1), 2);
  EXPECT_EQ(missions.IsJustFinished(DESTROY_ALL), -1);
}

}
