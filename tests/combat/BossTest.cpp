/*
 * Fights bosses on a Stage, mostly by waiting for a state and then hitting the body or single
 * guns. Enemies are held through Ref, which turns false once the object is gone, so the tests can
 * also check when a boss disappears.
 */
#include <gtest/gtest.h>

#include "Stage.h"
#include "combat/entities/CharacterStates.h"
#include "combat/weapons/MainPart.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProgress.h"

// The order matters: arrival, two armour stages, then the guns. From the second stage on the body
// can't be killed, and the boss dies with the last of guns 3 to 5.
TEST(Boss1Test, FromItsArrivalToItsDeath) {
  Stage stage;
  const Ref<Enemy> escort = Stage::Spawn("Enemy109", {3, 9});
  const Ref<Enemy> boss = Stage::Spawn("Boss1", {0, 10}, 501);
  ASSERT_TRUE(boss);
  EXPECT_GT(boss->Position().y, 18); // comes from above
  EXPECT_TRUE(stage.WaitFor([&] { return boss->GetFSM().isInState(CharacterHoverState::Instance()); }));
  EXPECT_TRUE(stage.WaitFor([&] { return escort->IsDeactive(); }));

  // Takes a share of the boss's full HP, so the numbers don't depend on its level.
  const auto hit = [&](double percent) { boss->OnHit(boss->GetMaxHP() * (percent / 100), {}, ""); };
  const auto gun = [&](int i) { return boss->m_MainParts[i].Get(); };
  EXPECT_FALSE(gun(3)->Get<Trigger>()->IsEnabled()); // still under the armour
  hit(60);                                           // a single hit opens no more than the next stage
  EXPECT_EQ(boss->m_EnragePoint, 1);
  hit(1);
  EXPECT_EQ(boss->m_EnragePoint, 2);
  EXPECT_TRUE(gun(0)->IsDestroyed());
  EXPECT_TRUE(gun(3)->Get<Trigger>()->IsEnabled());
  hit(100);
  EXPECT_FALSE(boss->IsDead()); // only its guns count from here on
  IngameEntityManager& registry = *IngameEntityManager::Instance();
  EXPECT_EQ(registry.GetNearestEnemy(gun(3)->GetObject()), gun(3)) << "and are what everything aims at";
  const double full = gun(3)->GetMaxHp().ToDouble();
  gun(3)->OnHit(full / 10); // as the super bomb does
  EXPECT_EQ(gun(3)->GetCurrentHp().ToDouble(), full * 9 / 10);

  // Lets the boss get back to hovering before its last guns are shot.
  EXPECT_TRUE(stage.WaitFor([&] { return boss->GetFSM().isInState(CharacterHoverState::Instance()); }));
  const int kills = MyProgress().m_TotalKilledBoss;
  for (int i = 3; i < 6; ++i) {
    EXPECT_FALSE(boss->IsDead());
    gun(i)->OnHit(gun(i)->GetMaxHp(), {}, "");
  }
  EXPECT_TRUE(boss->IsDead());
  EXPECT_FALSE(registry.HasAnyEnemyLive());
  // Entering the dead state a second time must not count another kill.
  boss->GetFSM().ChangeState(CharacterDeadState::Instance()); // a late hit
  EXPECT_EQ(MyProgress().m_TotalKilledBoss, kills + 1);
  // The dead boss is still there after 3.9 s and gone by 4.2 s.
  stage.Wait(3.9);
  EXPECT_TRUE(boss);
  stage.Wait(0.3);
  EXPECT_FALSE(boss); // no pool keeps it
}

// The picture has to match the real movement: roll24 while x grows, roll-24 while it shrinks.
TEST(BossTest, LeansIntoItsWayAside) {
  Stage stage;
  const Ref<Enemy> boss = Stage::Spawn("Boss12", {0, 10}, 512);
  const Sprite& body = *boss->m_Image->Get<Sprite>();
  double last = 0, way = 0;
  for (const char* look : {"boss_12.roll24", "boss_12.roll-24"}) {
    const auto leans = [&] {
      // std::exchange stores the new x and returns the old one, so way is the distance since the
      // last check.
      way = boss->Position().x - std::exchange(last, boss->Position().x);
      return body.Image.Name() == look;
    };
    ASSERT_TRUE(stage.WaitFor(leans, 20)) << look;
    EXPECT_EQ(way > 0, std::string(look) == "boss_12.roll24");
  }
}
