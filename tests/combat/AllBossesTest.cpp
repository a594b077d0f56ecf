#include <gtest/gtest.h>

#include "Stage.h"
#include "combat/bosses/Boss.h"
#include "combat/entities/CharacterStates.h"
#include "combat/entities/ItemManager.h"
#include "combat/player/IngameItem.h"
#include "combat/weapons/MainPart.h"
#include "core/Utilss.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Trigger.h"
#include "profile/PlayerProfile.h"

namespace {

std::vector<std::string> Bosses() {
  std::vector<std::string> found;
  for (const std::string& name : Templates::Names()) {
    const ClassInfo* info = ClassInfo::Find(name);
    if (info && info->create && dynamic_cast<Boss*>(info->create().get())) found.push_back(name);
  }
  return found;
}

bool CanBeHit(MainPart& gun) {
  const Trigger* trigger = gun.Get<Trigger>();
  return gun.IsActive() && gun.GetMaxHp() > 0 && !gun.IsDead() && trigger && trigger->IsEnabled();
}

void ClearItems() {
  const auto items = ItemManager::Instance()->GetActiveItems();
  for (const auto& item : items) SpriteManager::DespawnPool(item->GetObject());
}

}

// Whatever the player shoots at first, each boss that has a template can be beaten, dies once, pays once and ends its
// level.
TEST(AllBossesTest, DieOnceInAnyOrder) {
  Stage stage;
  Object* end = Template("LevelEnd").Make();
  for (const std::string& name : Bosses()) {
    for (int round = 0; round < 5; ++round) {
      SCOPED_TRACE(name + ", order " + std::to_string(round));
      Random::Seed(uint64_t(round + 1));
      const Ref<Enemy> boss = Stage::Spawn(name, {0, 16}, RowOfBoss(name));
      ASSERT_TRUE(boss);
      ASSERT_TRUE(stage.WaitFor([&] { return !boss->IsHoldingFire; }, 20));
      std::vector<int> order;
      for (size_t i = 0; i < boss->m_MainParts.size(); ++i) order.push_back(int(i));
      if (round == 1) std::ranges::reverse(order);
      if (round > 1) Utilss::Shuffle(order);

      const int kills = Profile().m_TotalKilledBoss;
      const auto shoot = [&] { // the first of these that can be hit, else the body
        const auto gun = std::ranges::find_if(order, [&](int i) { return CanBeHit(*boss->m_MainParts[i]); });
        if (gun != order.end())
          boss->m_MainParts[*gun]->OnHit(boss->m_MainParts[*gun]->GetMaxHp());
        else if (const Trigger* body = boss->Get<Trigger>(); body && body->IsEnabled())
          boss->OnHit(boss->GetMaxHP() / 5, boss->Position(), "");
        return boss->IsDead();
      };
      ASSERT_TRUE(stage.WaitFor(shoot, 60));
      EXPECT_EQ(Profile().m_TotalKilledBoss, kills + 1);
      boss->GetFSM().ChangeState(CharacterDeadState::Instance()); // a late hit
      EXPECT_FALSE(end->IsActive());
      ClearItems();
      EXPECT_TRUE(stage.WaitFor([&] { return !boss; }, 6));
      EXPECT_EQ(Profile().m_TotalKilledBoss, kills + 1);
      EXPECT_TRUE(end->IsActive());
      EXPECT_NEAR(double(ItemManager::Instance()->GetActiveItems().size()), 31, 1) << "gold, and what it may drop";
      EXPECT_FALSE(IngameEntityManager::Instance()->HasAnyEnemyLive());
      for (IngameObject* left : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY))
        if (Enemy* enemy = left->Get<Enemy>()) enemy->Execute();
    }
  }
}
