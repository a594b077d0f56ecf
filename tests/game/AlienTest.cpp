/*
 * Plays alien levels to victory by killing whatever has appeared in each round, then checks the
 * win, the boss, the revive fee and the number of banners. A second test ends a running level
 * early and expects its enemies to go.
 */
#include <gtest/gtest.h>

#include <set>

#include "combat/bosses/Boss.h"
#include "combat/entities/IngameEntityManager.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "game/AlienLevel.h"
#include "game/Campaign.h"
#include "game/SceneParts.h"

namespace {

class AlienTest : public testing::TestWithParam<int> {};

// Each wave has its banner; every third level ends with a boss.
TEST_P(AlienTest, ALevelIsWonWaveByWave) {
  Campaign game;
  const int level = GetParam();
  const std::string name = "Level_" + std::to_string(level);
  // The profile counts alien levels from 0, the templates and the parameter from 1: Level_3 is
  // selected as 2.
  Profile().SetSelectedLevelAlien(level - 1);
  Hub().SetDifficultLevel(AlienDifficultLevel::ONE_STAR);
  ASSERT_TRUE(game.Play(1, GameMode::NORMAL, PlayMode::PM_ALIEN));
  Hub().SetGodMode(true);
  std::set<std::string> banners;
  bool hadBoss = false;
  for (int time = 0; time < 60 && !Hub().IsWon(); ++time) {
    game.Press({0.5, 0.2});
    game.Wait(4);
    game.Release();
    // A set, because several rounds may meet the same banner; what counts is how many different
    // texts appeared.
    banners.insert(Scene::FindOne<NextWavePrefab>()->currentWave->Value);
    game.Picture("alien-" + name + "-" + std::to_string(time));
    for (IngameObject* object : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY)) {
      auto* enemy = dynamic_cast<Character*>(object);
      if (!enemy || enemy->IsDead()) continue;
      hadBoss |= enemy->As<Boss>() != nullptr;
      enemy->Dead();
    }
  }
  EXPECT_TRUE(Hub().IsWon());
  EXPECT_EQ(hadBoss, level % 3 == 0);
  // Level 3 gives 2 * 500 / 15 = 66; level 1 gives 0 and so falls back to the floor of 50.
  EXPECT_EQ(Mode().reviveFee(), std::max((level - 1) * 500 / 15, 50)); // it would have cost most in the last wave
  EXPECT_EQ(banners.size(), Templates::Get("levels/Alien/" + name)["children"].Count());
}

TEST(AlienLevel, TheWaveLeavesWhenTheGameIsOver) {
  Campaign game;
  Profile().SetSelectedLevelAlien(0);
  Hub().SetDifficultLevel(AlienDifficultLevel::ONE_STAR);
  ASSERT_TRUE(game.Play(1, GameMode::NORMAL, PlayMode::PM_ALIEN));
  const auto hasEnemies = [] { return IngameEntityManager::Instance()->HasAnyEnemyLive(); };
  // Enemies must be there first, or the last check would hold without OnGameOver having done
  // anything.
  ASSERT_TRUE(game.WaitFor(hasEnemies, 10));
  Scene::FindOne<MapGroupAlienMode>()->OnGameOver();
  game.Wait(1);
  EXPECT_FALSE(hasEnemies());
}

INSTANTIATE_TEST_SUITE_P(Levels, AlienTest, testing::Values(1, 3, 6, 9, 12, 15));

}
