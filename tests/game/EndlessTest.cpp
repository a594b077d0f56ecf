#include "game/EndlessSpawner.h"

#include <gtest/gtest.h>

#include "combat/entities/IngameEntityManager.h"
#include "game/Campaign.h"
#include "game/MapGroup.h"
#include "game/RunningLevel.h"

namespace {

TEST(EndlessTest, AfterEveryTwoMapsComesABoss) {
  Campaign game;
  ASSERT_TRUE(game.Play(1, GameMode::NORMAL, PlayMode::PM_ENDLESS));
  std::string order;
  int lastWorld = 0;
  for (int map = 0; map < 9; ++map) {
    // The waves of the map that has just been put on the way.
    std::vector<const EndlessWave*> waves;
    for (const Object* child : Hub().Level().m_MapGroup->GetObject()->Children())
      if (const EndlessWave* wave = child->Get<EndlessWave>()) waves.push_back(wave);
    ASSERT_FALSE(waves.empty());
    order += waves.size() == 6 ? 'm' : waves.size() == 1 ? 'B' : '?';
    if (waves.size() == 6) {
      EXPECT_NE(waves[0]->worldMapID, lastWorld);
      lastWorld = waves[0]->worldMapID;
      EXPECT_TRUE(std::ranges::all_of(waves, [&](const EndlessWave* wave) { return wave->worldMapID == lastWorld; }));
    }
    for (const EndlessWave* wave : waves) wave->GetObject()->Destroy(); // all of them flown
    IngameEntityManager::Instance()->SendMessageToAllEnemy({.Msg = MessageTypes::Msg_MoveOut});
    ASSERT_TRUE(game.WaitFor([] { return !IngameEntityManager::Instance()->HasAnyEnemyLive(); }));
    game.Steps(2);
  }
  EXPECT_EQ(order, "mmBmmBmmB");
}

TEST(EndlessTest, AMapsSixWavesShareItsPoints) {
  for (const auto& [points, expected] :
       std::map<int, std::vector<int>>{{6, {1, 1, 1, 1, 1, 1}}, {7, {1, 1, 1, 1, 1, 2}}, {18, {3, 3, 3, 3, 3, 3}}}) {
    std::vector<int> waves = EndlessSpawner::CalculateDifficultPoints(points);
    std::ranges::sort(waves);
    EXPECT_EQ(waves, expected);
  }
}

}
