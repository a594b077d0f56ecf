#include <gtest/gtest.h>

#include <set>

#include "Stage.h"
#include "combat/bosses/Boss.h"
#include "combat/entities/CharacterStates.h"
#include "combat/entities/ItemManager.h"
#include "combat/player/IngameItem.h"
#include "combat/weapons/MainPart.h"
#include "core/Utilss.h"
#include "data/GameData.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Trigger.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"

namespace {

std::vector<std::string> Bosses() {
  const auto isBoss = [](const auto& part) {
    const ClassInfo* info = ClassInfo::Find(part.first);
    return info && info->create && dynamic_cast<Boss*>(info->create().get());
  };
  std::vector<std::string> found;
  for (const std::string& name : Templates::Names())
    if (std::ranges::any_of(Templates::Get(name).Rows(), isBoss) &&
        GameManager::GameData().GetEnemyInfo(RowOfBoss(name)))
      found.push_back(name);
  return found;
}

// Guns, and what else of it can be shot off.
std::vector<Ref<MainPart>> PartsOf(Enemy& boss) {
  std::vector<Ref<MainPart>> parts;
  for (MainPart* part : boss.GetObject()->GetAllInChildren<MainPart>())
    if (part->GetObject()->GetInParents<Enemy>() == &boss) parts.emplace_back(part);
  return parts;
}

bool CanBeHit(MainPart& part) {
  const Trigger* trigger = part.Get<Trigger>();
  return part.IsActive() && part.GetMaxHp() > 0 && !part.IsDead() && trigger && trigger->IsEnabled();
}

std::vector<Ref<Enemy>> Others(const Ref<Enemy>& boss) {
  std::vector<Ref<Enemy>> others;
  for (IngameObject* left : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY))
    if (Enemy* enemy = left->As<Enemy>(); enemy && enemy != boss.Get()) others.emplace_back(enemy);
  return others;
}

void ClearItems() {
  const auto items = ItemManager::Instance()->GetActiveItems();
  for (const auto& item : items) item->Destroy();
}

Ref<Enemy> Arrive(Stage& stage, const std::string& name) {
  const Ref<Enemy> boss = Stage::Spawn(name, {0, 16}, RowOfBoss(name));
  EXPECT_TRUE(stage.WaitFor([&] { return !boss->IsHoldingFire; }, 20)) << name;
  return boss;
}

void ShootOff(Stage& stage, Enemy& boss, const std::vector<int>& guns) {
  for (const int gun : guns) {
    EXPECT_TRUE(stage.WaitFor([&] { return CanBeHit(*boss.m_MainParts[gun]); }, 10)) << boss.Name() << " " << gun;
    boss.m_MainParts[gun]->OnHit(boss.m_MainParts[gun]->GetMaxHp());
  }
}

}

// What fires at the beginning, and when these guns are gone.
TEST(BossTest, EachStageHasItsGuns) {
  const struct {
    const char* name;
    std::vector<int> fallen;
    std::set<int> firing;
  } cases[] = {
      {"Boss19", {}, {0, 1, 2}},
      {"Boss19", {1, 2}, {0, 3, 4}},
      {"Boss19", {0, 1, 2, 3, 4, 5}, {6, 7, 8, 10}},
      {"Boss20", {}, {4, 5, 6, 7, 8, 9}},
      {"Boss20", {3}, {0, 1, 2, 10}},
      {"Boss22", {1, 2, 8, 9}, {3, 4, 5, 6, 7}},
      {"Boss22", {1, 2, 8, 9, 5, 3, 4, 12}, {0, 10, 11, 13}},
      {"Boss23", {9, 17}, {11, 12, 13, 14, 15, 19, 20, 21}},
      {"Boss23", {9, 11, 14, 17, 7, 8}, {0, 1, 2, 3, 4, 5, 6}},
      {"Boss24", {0, 1}, {2, 3, 4, 5, 6, 7}},
      {"Boss28", {5, 15, 12, 13, 16, 0, 1, 3}, {2, 4, 9, 10, 11, 14}},
      {"Boss30", {0, 1, 2, 5, 6}, {3, 4, 7, 8, 9, 10}},
      {"Boss32", {3, 4, 5, 6}, {1}},
      {"Boss32", {3, 4, 5, 6, 1, 2}, {12, 14}},
      {"Boss33", {}, {0, 3, 4, 7, 8}},
      {"Boss34", {}, {0, 1, 2, 3, 4}},
      {"Boss34", {0, 5}, {7, 8, 9, 10}},
  };
  Stage stage;
  for (const auto& [name, fallen, firing] : cases) {
    SCOPED_TRACE(std::string(name) + " without " + std::to_string(fallen.size()) + " guns");
    const Ref<Enemy> boss = Arrive(stage, name);
    boss->GetFSM().ChangeState(CharacterWaitState::Instance());
    ShootOff(stage, *boss, fallen);
    stage.Wait(0.1); // what was on its way
    std::set<int> fired;
    for (size_t i = 0; i < boss->m_MainParts.size(); ++i)
      boss->m_MainParts[i]->AddStartShootEvent([&fired, i] { fired.insert(int(i)); });
    stage.Wait(16);
    EXPECT_EQ(fired, firing);
    boss->Execute();
  }
}

TEST(BossTest, AShadowCannotBeHit) {
  Stage stage;
  const Ref<Enemy> boss = Arrive(stage, "Boss20");
  MainPart& heart = *boss->m_MainParts[3];
  stage.Wait(14.5);
  EXPECT_TRUE(CanBeHit(heart));
  stage.Wait(1);
  EXPECT_FALSE(CanBeHit(heart));
  EXPECT_TRUE(heart.IsHideOnRadar);
  stage.Wait(7);
  EXPECT_TRUE(CanBeHit(heart));
  EXPECT_FALSE(heart.IsHideOnRadar);
}

// The gun above its last one answers it after 0.8 seconds, even when the boss has died meanwhile. Nothing else fires.
TEST(BossTest, ADeadBossIsSilentButForOneShot) {
  Stage stage;
  const Ref<Enemy> boss = Arrive(stage, "Boss25");
  ShootOff(stage, *boss, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11});
  std::string fired;
  for (const int gun : {12, 13})
    boss->m_MainParts[gun]->AddStartShootEvent([&fired, gun] { fired += char('A' + gun); });
  ASSERT_TRUE(stage.WaitFor([&] { return fired == "M"; }, 10));
  ShootOff(stage, *boss, {12});
  EXPECT_TRUE(boss->IsDead());
  stage.Wait(3.5);
  EXPECT_EQ(fired, "MN");
}

// Whatever the player shoots at first, each boss that has a template can be beaten, dies once, pays once and ends its
// level.
TEST(BossTest, EachDiesOnceInAnyOrder) {
  Stage stage;
  Object* end = Template("LevelEnd").Make();
  for (const std::string& name : Bosses()) {
    for (int round = 0; round < 5; ++round) {
      SCOPED_TRACE(name + ", order " + std::to_string(round));
      Random::Seed(uint64_t(round + 1));
      const Ref<Enemy> boss = Stage::Spawn(name, {0, 16}, RowOfBoss(name));
      ASSERT_TRUE(boss);
      ASSERT_TRUE(stage.WaitFor([&] { return !boss->IsHoldingFire; }, 20));
      std::vector<Ref<MainPart>> parts = PartsOf(*boss);
      if (round == 1) std::ranges::reverse(parts);
      if (round > 1) Utilss::Shuffle(parts);

      const int kills = Profile().m_TotalKilledBoss;
      const auto shoot = [&] { // the first that can be hit, else what the boss has sent or released, else its body
        const auto part = std::ranges::find_if(parts, [](const auto& part) { return part && CanBeHit(*part); });
        if (part != parts.end()) {
          (*part)->OnHit((*part)->GetMaxHp());
        } else {
          for (const Ref<Enemy>& other : Others(boss))
            if (other) other->OnHit(other->GetMaxHP(), other->Position(), "");
          if (const Trigger* body = boss ? boss->Get<Trigger>() : nullptr; body && body->IsEnabled())
            boss->OnHit(boss->GetMaxHP() / 5, boss->Position(), "");
        }
        return !IngameEntityManager::Instance()->HasAnyEnemyLive();
      };
      ASSERT_TRUE(stage.WaitFor(shoot, 60));
      EXPECT_EQ(Profile().m_TotalKilledBoss, kills + 1);
      if (boss && boss->IsDead()) boss->GetFSM().ChangeState(CharacterDeadState::Instance()); // a late hit
      EXPECT_FALSE(end->IsActive());
      const auto isOver = [&] {
        if (!end->IsActive()) ClearItems(); // of what it has sent
        return end->IsActive();
      };
      EXPECT_TRUE(stage.WaitFor(isOver, 6));
      EXPECT_EQ(Profile().m_TotalKilledBoss, kills + 1);
      EXPECT_NEAR(double(ItemManager::Instance()->GetActiveItems().size()), 31, 1) << "gold, and what it may drop";
      Hub().Level().StopRoutines(); // it would be won in a second
      for (const Ref<Enemy>& left : Others({}))
        if (left) left->Execute(); // whom it has brought
      EXPECT_FALSE(IngameEntityManager::Instance()->HasAnyEnemyLive());
    }
  }
}
