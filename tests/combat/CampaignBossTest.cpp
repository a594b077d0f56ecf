#include <gtest/gtest.h>

#include <numeric>

#include "Stage.h"
#include "combat/weapons/MainPart.h"
#include "core/Format.h"
#include "engine/Random.h"
#include "profile/PlayerProfile.h"

namespace {

class CampaignBossTest : public testing::Test {
 protected:
  static void SetUpTestSuite() { stage = std::make_unique<Stage>(); }
  static void TearDownTestSuite() { stage.reset(); }
  void TearDown() override {
    for (IngameObject* left : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY))
      if (Enemy* enemy = left->As<Enemy>()) enemy->Deactive();
  }

  static Ref<Enemy> Arrive(int number) {
    const Ref<Enemy> boss = Stage::Spawn("Boss" + std::to_string(number), {0, 16}, 500 + number);
    EXPECT_TRUE(stage->WaitFor([&] { return !boss->IsHoldingFire; })) << number;
    return boss;
  }
  static bool IsTarget(MainPart& part) { return part.GetMaxHp() > 0 && !part.IsDead(); }

  static inline std::unique_ptr<Stage> stage;
};

// The parts that can be shot off: guns, and what else belongs to the boss.
std::vector<Ref<MainPart>> PartsOf(Enemy& boss) {
  std::vector<Ref<MainPart>> parts;
  for (MainPart* part : boss.GetObject()->GetAllInChildren<MainPart>())
    if (part->GetObject()->GetInParents<Enemy>() == &boss) parts.emplace_back(part);
  return parts;
}

}

// In whatever order a player shoots off what he can reach, the fight goes on to its end, and the boss falls once.
TEST_F(CampaignBossTest, EachFallsOnceInAnyOrder) {
  for (int number = 2; number <= 18; ++number) {
    if (!Templates::Exists("Boss" + std::to_string(number))) continue;
    for (int order = 0; order < 3; ++order) {
      const Ref<Enemy> boss = Arrive(number);
      std::vector<Ref<MainPart>> parts = PartsOf(*boss);
      if (order == 1) std::ranges::reverse(parts);
      if (order == 2)
        for (size_t i = parts.size(); i > 1; --i) std::swap(parts[i - 1], parts[size_t(RandomInt(0, int(i)))]);
      const int kills = Profile().m_TotalKilledBoss;
      IngameEntityManager& registry = *IngameEntityManager::Instance();
      const bool isOver = stage->WaitFor(
          [&] {
            const auto next =
                std::ranges::find_if(parts, [](const Ref<MainPart>& part) { return part && IsTarget(*part); });
            if (next != parts.end()) (*next)->OnHit((*next)->GetMaxHp() * 2);
            if (next == parts.end()) // what it has sent or released
              for (IngameObject* left : registry.GetAllEnemyByType(IngameType::ENEMY))
                if (Enemy* enemy = left->As<Enemy>(); enemy && enemy != boss.Get()) enemy->OnHit(enemy->GetMaxHP() * 2);
            return !registry.HasAnyEnemyLive();
          },
          40);
      EXPECT_TRUE(isOver) << "boss " << number << " in order " << order;
      EXPECT_EQ(Profile().m_TotalKilledBoss, kills + 1) << "boss " << number << " in order " << order;
      if (boss) boss->Deactive();
    }
  }
}
