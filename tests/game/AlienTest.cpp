#include <gtest/gtest.h>

#include "combat/bosses/Boss.h"
#include "combat/entities/IngameEntityManager.h"
#include "engine/Controls.h"
#include "engine/Template.h"
#include "game/Campaign.h"
#include "game/SceneParts.h"

namespace {

std::vector<Character*> Enemies() {
  std::vector<Character*> enemies;
  for (IngameObject* object : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY))
    if (auto* enemy = dynamic_cast<Character*>(object); enemy && !enemy->IsDead()) enemies.push_back(enemy);
  return enemies;
}

class AlienTest : public testing::TestWithParam<int> {};

// Each wave has its banner; a boss comes at last, and only his death wins the level.
TEST_P(AlienTest, ALevelIsWonWaveByWave) {
  Campaign game;
  const int level = GetParam();
  const size_t waves = Templates::Get("levels/Alien/Level_" + std::to_string(level))["children"].Count();
  Profile().SetSelectedLevelAlien(level - 1);
  Hub().SetDifficultLevel(AlienDifficultLevel::ONE_STAR);
  ASSERT_TRUE(game.Play(1, GameMode::NORMAL, PlayMode::PM_ALIEN));
  Hub().SetGodMode(true);
  bool hadBoss = false;
  for (size_t wave = 1; wave <= waves; ++wave) {
    game.Press({0.5, 0.2});
    ASSERT_TRUE(game.WaitFor([] { return !Enemies().empty(); }, 30)) << wave;
    const std::string banner = std::to_string(wave) + "/" + std::to_string(waves);
    EXPECT_NE(Scene::FindOne<NextWavePrefab>()->currentWave->Value.find(banner), std::string::npos) << banner;
    game.Wait(5.5);
    game.Release();
    game.Picture("alien-" + std::to_string(level) + "-" + std::to_string(wave));
    EXPECT_FALSE(Hub().IsWon());
    for (Character* enemy : Enemies()) {
      hadBoss |= enemy->As<Boss>() != nullptr;
      enemy->Dead();
    }
  }
  EXPECT_EQ(hadBoss, level % 3 == 0);
  game.Press({0.5, 0.2});
  EXPECT_TRUE(game.WaitFor([] { return Hub().IsWon(); }, 30));
}

INSTANTIATE_TEST_SUITE_P(Levels, AlienTest, testing::Values(1, 3));

}
