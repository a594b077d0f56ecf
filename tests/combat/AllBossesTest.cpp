#include <gtest/gtest.h>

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
#include "engine/Time.h"
#include "engine/Trigger.h"
#include "engine/Visuals.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProgress.h"

namespace {

// Other tests bring bosses of their own.
std::vector<std::string> BossesOfGame() {
  std::vector<std::string> names = BossNames();
  std::erase_if(names, [](const std::string& name) { return !Catalogue().GetEnemyInfo(RowOfBoss(name)); });
  return names;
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

std::vector<IngameObject*> Shots() { return IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::BULLET); }

// Bullets in the air, a beam or a flame, or the gun itself on its way to the ship.
bool IsFiring(const Enemy& boss, const MainPart& gun, Vec2 home) {
  const auto lines = boss.GetObject()->GetAllInChildren<Line>(false);
  const auto flames = gun.GetObject()->GetAllInChildren<Trigger>(false);
  return !Shots().empty() || Vec2::Distance(gun.GetObject()->LocalPosition(), home) > 1 ||
         std::ranges::any_of(lines, [](const Line* line) { return line->Width > 0; }) ||
         std::ranges::any_of(flames, [&gun](const Trigger* flame) { return flame->GetObject() != gun.GetObject(); });
}

void ClearItems() {
  const auto items = ItemManager::Instance()->GetActiveItems();
  for (const auto& item : items) item->Destroy();
}

}

// Whatever the player shoots at first, each boss that has a template can be beaten, dies once, pays once and ends its
// level.
TEST(AllBossesTest, DieOnceInAnyOrder) {
  Stage stage;
  Object* end = Template("LevelEnd").Make();
  for (const std::string& name : BossesOfGame()) {
    for (int round = 0; round < 5; ++round) {
      SCOPED_TRACE(name + ", order " + std::to_string(round));
      Random::Seed(uint64_t(round + 1));
      const Ref<Enemy> boss = Stage::Spawn(name, {0, 16}, RowOfBoss(name));
      ASSERT_TRUE(boss);
      ASSERT_TRUE(stage.WaitFor([&] { return !boss->IsHoldingFire; }, 20));
      std::vector<Ref<MainPart>> parts = PartsOf(*boss);
      if (round == 1) std::ranges::reverse(parts);
      if (round > 1) Utilss::Shuffle(parts);

      const int kills = MyProgress().m_TotalKilledBoss;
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
      EXPECT_EQ(MyProgress().m_TotalKilledBoss, kills + 1);
      if (boss && boss->IsDead()) boss->GetFSM().ChangeState(CharacterDeadState::Instance()); // a late hit
      EXPECT_FALSE(end->IsActive());
      const auto isOver = [&] {
        if (!end->IsActive()) ClearItems(); // of what it has sent
        return end->IsActive();
      };
      EXPECT_TRUE(stage.WaitFor(isOver, 6));
      EXPECT_EQ(MyProgress().m_TotalKilledBoss, kills + 1);
      const double pieces = name == "HalloweenBoss1" ? 0 : 31; // which pays in its season only
      EXPECT_NEAR(double(ItemManager::Instance()->GetActiveItems().size()), pieces, 1) << "gold, and what it may drop";
      Hub().Level().StopRoutines(); // it would be won in a second
      for (const Ref<Enemy>& left : Others({}))
        if (left) left->Execute(); // whom it has brought
      EXPECT_FALSE(IngameEntityManager::Instance()->HasAnyEnemyLive());
    }
  }
}

// Whichever gun the player leaves for the end goes on firing.
TEST(AllBossesTest, NoneIsSilentWithItsLastGun) {
  constexpr double kOpening = 3, kLongestRest = 5; // seconds
  Stage stage;
  for (const std::string& name : BossesOfGame()) {
    for (size_t last = 0, count = 1; last < count; ++last) {
      SCOPED_TRACE(name + ", part " + std::to_string(last));
      const Ref<Enemy> boss = Stage::Spawn(name, {0, 16}, RowOfBoss(name));
      ASSERT_TRUE(stage.WaitFor([&] { return !boss->IsHoldingFire; }, 20));
      const std::vector<Ref<MainPart>> parts = PartsOf(*boss);
      count = parts.size();
      double alone = 0;
      const auto isAlone = [&] {
        alone = CanBeHit(*parts[last]) ? alone + Time::kStep : 0;
        for (const Ref<MainPart>& part : parts) {
          if (part == parts[last] || !CanBeHit(*part)) continue;
          part->OnHit(part->GetMaxHp());
          alone = 0;
        }
        return alone > kOpening || boss->IsDead();
      };
      if (stage.WaitFor(isAlone, 40) && !boss->IsDead()) { // else it falls before the others open
        const Ref<MainPart> gun = parts[last];
        const Vec2 home = gun->GetObject()->LocalPosition();
        for (IngameObject* shot : Shots()) shot->GetObject()->Destroy();
        EXPECT_TRUE(stage.WaitFor([&] { return IsFiring(*boss, *gun, home); }, kLongestRest));
      }
      for (const Ref<Enemy>& left : Others({}))
        if (left) left->Execute();
    }
  }
}

// A gun whose row and pattern don't fit each other warns, and then nothing comes.
TEST(AllBossesTest, EveryGunFires) {
  Stage stage;
  for (const std::string& name : BossesOfGame()) {
    const Ref<Enemy> boss = Stage::Spawn(name, {0, 4}, RowOfBoss(name));
    ASSERT_TRUE(boss) << name;
    boss->GetFSM().ChangeState(CharacterWaitState::Instance());
    boss->IsHoldingFire = true;
    stage.Steps(2);
    for (size_t i = 0; i < boss->m_MainParts.size(); ++i) {
      const Ref<MainPart> gun = boss->m_MainParts[i];
      if (!gun || !gun->GetShootPattern()) continue;
      gun->SetActive(true);
      const Vec2 home = gun->GetObject()->LocalPosition();
      for (IngameObject* shot : Shots()) shot->GetObject()->Destroy(); // of the gun before
      stage.Steps(1);
      int steps = 0; // in which something flies, burns or rams
      const auto hasFired = [&] { return (steps = IsFiring(*boss, *gun, home) ? steps + 1 : 0) > 5; };
      gun->Fire();
      EXPECT_TRUE(stage.WaitFor(hasFired, 5)) << name << ", gun " << i;
      gun->Destroy();
    }
    boss->Execute();
  }
}
