/*
 * Checks how event levels are put together: levels drawn from a stock, one boss kept out of
 * several, the guard that belongs to him, and the stages of a three-player match. The chosen boss
 * is set in the game manager before a level is made from its template, and the tests look at once
 * at what is left in it.
 */
#include "game/EventSpawners.h"

#include <gtest/gtest.h>

#include <set>

#include "combat/entities/IngameEntityManager.h"
#include "game/Campaign.h"

namespace {

TEST(EventSpawnerTest, AStockGivesEachLevelOnce) {
  for (const bool isRefilled : {true, false}) {
    LevelStock stock{"Level", 9, isRefilled};
    std::set<std::string> drawn;
    for (int i = 0; i < 9; ++i) drawn.insert(stock.Draw().Name());
    EXPECT_EQ(drawn.size(), 9u);
    // The tenth draw from nine levels: a refilled stock begins again, the other gives a template
    // without a name.
    EXPECT_EQ(stock.Draw().Name().empty(), !isRefilled);
  }
}

// Of the bosses in such a level only the chosen one is there.
TEST(EventSpawnerTest, OneOfSeveralBossesStays) {
  Templates::Add(
      "levels/OneOfFour",
      Data::Table{
          {"SpecialEventMapGroup", Data::Table{{"m_BossList", "Bosses"}}},
          {"children",
           Data::List{Data::Table{{"name", "Bosses"},
                                  {"children", Data::List{Data::Table{{"name", "A"}}, Data::Table{{"name", "B"}},
                                                          Data::Table{{"name", "C"}}, Data::Table{{"name", "D"}}}}}}}});
  Campaign game;
  ASSERT_TRUE(game.Play(1));
  // The choice counts from 0, so 2 keeps C, the third boss; -1 matches none and leaves the list
  // empty.
  for (const auto& [chosen, left] : {std::pair(2, "C"), {-1, ""}}) {
    Hub().SPECIAL_EVENT_SELECTED_BOSS_ID = chosen;
    Object* level = Template("levels/OneOfFour").Make();
    ASSERT_TRUE(level);
    std::string names;
    for (const Object* boss : level->Find("Bosses")->Children()) names += boss->Name();
    EXPECT_EQ(names, left);
  }
}

TEST(EventSpawnerTest, AChristmasBossSendsHisOwnGuardAhead) {
  Campaign game;
  ASSERT_TRUE(game.Play(1));
  Hub().SPECIAL_EVENT_SELECTED_BOSS_ID = 1;
  const Object* level = Template("levels/Christmas/Level/LevelEvent3").Make();
  // Guards are numbered from 1 and bosses from 0, so boss 1 keeps Guard2 and the other three are
  // gone.
  for (const int guard : {1, 2, 3, 4}) EXPECT_EQ(level->Find("Guard" + std::to_string(guard)) != nullptr, guard == 2);
}

// The match of three players starts each stage: two have a level, the last is a boss alone.
TEST(EventSpawnerTest, AStageOfThreePlayersBringsEnemies) {
  Campaign game;
  ASSERT_TRUE(game.Play(1, GameMode::NORMAL, PlayMode::PM_COOP));
  for (int stage = 1; stage <= 3; ++stage) {
    ASSERT_TRUE(CoopSpawner::Instance());
    CoopSpawner::Instance()->ChangeMap();
    game.Press({0.5, 0.2});
    EXPECT_TRUE(game.WaitFor([] { return IngameEntityManager::Instance()->HasAnyEnemyLive(); }, 30)) << stage;
    game.Release();
    // Empties the list of enemies, or those of this stage would satisfy the wait of the next one.
    IngameEntityManager::Instance()->ClearCharacterMap();
  }
}

}
