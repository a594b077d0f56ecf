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
    EXPECT_EQ(stock.Draw().Name().empty(), !isRefilled);
  }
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
    IngameEntityManager::Instance()->ClearCharacterMap();
  }
}

}
