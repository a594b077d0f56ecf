/*
 * Spawns bosses by name on a simulated stage and checks which of their guns fire, and when, as
 * other guns are destroyed. The fights begin with Arrive, which returns once the boss no longer
 * holds its fire. ShootOff then destroys guns by their index in m_MainParts, waiting for each to
 * open before it is hit. Start events on the guns, or a count of the bullets in the scene, show
 * what still fires afterwards. The last test fights nobody and reads only the level templates.
 */
#include <gtest/gtest.h>

#include <set>

#include "Stage.h"
#include "combat/bosses/Boss.h"
#include "combat/entities/CharacterStates.h"
#include "combat/weapons/Bullet.h"
#include "combat/weapons/MainPart.h"
#include "engine/Trigger.h"

namespace {

// The trigger is tested for null before it is asked anything, so a gun without one counts as
// closed.
bool IsOpenToHits(MainPart& gun) {
  const Trigger* trigger = gun.Get<Trigger>();
  return gun.IsActive() && gun.GetMaxHp() > 0 && !gun.IsDead() && trigger && trigger->IsEnabled();
}

Ref<Enemy> Arrive(Stage& stage, const std::string& name) {
  const Ref<Enemy> boss = Stage::Spawn(name, {0, 16}, RowOfBoss(name));
  // A boss that still holds its fire after 20 seconds is reported but returned all the same, so
  // the test goes on with it.
  EXPECT_TRUE(stage.WaitFor([&] { return !boss->IsHoldingFire; }, 20)) << name;
  return boss;
}

// The order of the list matters: each gun gets 10 seconds to open, so one that opens only after
// another has fallen must stand behind it.
void ShootOff(Stage& stage, Enemy& boss, const std::vector<int>& guns) {
  for (const int gun : guns) {
    EXPECT_TRUE(stage.WaitFor([&] { return IsOpenToHits(*boss.m_MainParts[gun]); }, 10)) << boss.Name() << " " << gun;
    boss.m_MainParts[gun]->OnHit(boss.m_MainParts[gun]->GetMaxHp());
  }
}

}

// What fires at the beginning, and when these guns are gone.
TEST(LateBossesTest, EachStageHasItsGuns) {
  const struct {
    const char* name;
    // A list, since guns are shot off in this order, while the firing guns are a set: how often or
    // in which order they fire doesn't count.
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
      {"Boss36", {0, 1, 2}, {3, 4, 5}},
      {"BossEvent3", {1, 2, 5, 6}, {3, 4, 7, 8}},
      {"HalloweenBoss1", {}, {0, 1, 2, 8}},
      {"HalloweenBoss1", {0, 2}, {1, 3, 4, 5, 8}},
      {"BossNoel1", {}, {0, 1, 4, 5, 6, 7, 9, 10}},
      {"BossNoel1", {0, 1}, {2, 3, 4, 5, 6, 7, 8}},
  };
  Stage stage;
  for (const auto& [name, fallen, firing] : cases) {
    SCOPED_TRACE(std::string(name) + " without " + std::to_string(fallen.size()) + " guns");
    const Ref<Enemy> boss = Arrive(stage, name);
    boss->GetFSM().ChangeState(CharacterWaitState::Instance());
    ShootOff(stage, *boss, fallen);
    stage.Wait(0.1); // what was on its way
    // The listeners hold this set by reference and it lives for one case only. They are added
    // after the pause, so a shot begun before the last gun fell isn't counted.
    std::set<int> fired;
    for (size_t i = 0; i < boss->m_MainParts.size(); ++i)
      boss->m_MainParts[i]->AddStartShootEvent([&fired, i] { fired.insert(int(i)); });
    stage.Wait(20);
    // Whole sets are compared, so a gun that fires too much fails the case just like one that
    // stays silent.
    EXPECT_EQ(fired, firing);
    boss->Execute();
  }
}

TEST(LateBossesTest, AShadowCannotBeHit) {
  Stage stage;
  const Ref<Enemy> boss = Arrive(stage, "Boss20");
  MainPart& heart = *boss->m_MainParts[3];
  // Counted from the end of the arrival, the heart is open at 14.5 seconds, closed at 15.5 and
  // open again at 22.5.
  stage.Wait(14.5);
  EXPECT_TRUE(IsOpenToHits(heart));
  stage.Wait(1);
  EXPECT_FALSE(IsOpenToHits(heart));
  EXPECT_TRUE(heart.IsHideOnRadar);
  stage.Wait(7);
  EXPECT_TRUE(IsOpenToHits(heart));
  EXPECT_FALSE(heart.IsHideOnRadar);
}

// The gun above its last one answers it after 0.8 seconds, even when the boss has died meanwhile. Nothing else fires.
TEST(LateBossesTest, ADeadBossIsSilentButForOneShot) {
  Stage stage;
  const Ref<Enemy> boss = Arrive(stage, "Boss25");
  ShootOff(stage, *boss, {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11});
  std::string fired;
  // Guns 12 and 13 write the letters M and N, so "MN" means one shot of each, in this order.
  for (const int gun : {12, 13})
    boss->m_MainParts[gun]->AddStartShootEvent([&fired, gun] { fired += char('A' + gun); });
  // The wait ends with the first M, so the answer of gun 13 is still to come when the boss dies.
  ASSERT_TRUE(stage.WaitFor([&] { return fired == "M"; }, 10));
  ShootOff(stage, *boss, {12});
  EXPECT_TRUE(boss->IsDead());
  stage.Wait(3.5);
  EXPECT_EQ(fired, "MN");
}

// Between two stages the wrecks of its guns burst, and nothing that is still in the air hurts who has beaten it.
TEST(LateBossesTest, ItsShotsEndWithIt) {
  Stage stage;
  const auto shots = [] {
    int count = 0;
    for (Object* root : Scene::Roots())
      if (root->IsActive()) count += int(root->GetAllInChildren<Bullet>(false).size());
    return count;
  };
  const Ref<Enemy> boss = Arrive(stage, "Boss32");
  ShootOff(stage, *boss, {3, 4, 5, 6}); // it turns its next side to the ship
  // The air has to empty first, so the 20 shots awaited next all belong to the new stage.
  EXPECT_TRUE(stage.WaitFor([&] { return shots() == 0; }, 1));
  EXPECT_TRUE(stage.WaitFor([&] { return shots() >= 20; }, 2));
  const Ref<Enemy> rocket = Stage::Spawn("EnemyRocket", {0, 16}, 242); // of the level
  boss->Dead();
  // No time passes after Dead, so the shots must be gone within that call, while the rocket gets
  // 0.3 seconds.
  EXPECT_EQ(shots(), 0);
  EXPECT_TRUE(stage.WaitFor([&] { return !rocket || !rocket->IsActive(); }, 0.3));
}

// Down the screen at the end of each round, and back to its way.
TEST(LateBossesTest, ChristmasBossesDiveAndComeBack) {
  Stage stage;
  for (const char* name : {"BossNoel2", "BossNoel4"}) {
    SCOPED_TRACE(name);
    const Ref<Enemy> boss = Arrive(stage, name);
    const auto isOnItsWay = [&] { return boss->GetFSM().isInState(CharacterMovePathState::Instance()); };
    // The waits follow one another, so each round must go down, return to the path and climb, and
    // the second shows that it repeats.
    for (int round = 0; round < 2; ++round) {
      EXPECT_TRUE(stage.WaitFor([&] { return boss->Position().y < 1; }, 40)); // the view's middle is at 5
      EXPECT_TRUE(stage.WaitFor(isOnItsWay, 5));
      EXPECT_TRUE(stage.WaitFor([&] { return boss->Position().y > 7; }, 10));
    }
    boss->Execute();
  }
}

TEST(LateBossesTest, EachWorldEndsWithItsOwnBoss) {
  Stage stage;
  for (int world = 1; world <= 40; ++world) {
    // World 1 is looked up in Level_5 and world 40 in Level_200.
    const Data& level = Templates::Get("levels/Level_" + std::to_string(5 * world));
    const auto sends = [](const Data& node, const std::string& boss) {
      return std::ranges::any_of(node.Rows(),
                                 [&boss](const auto& part) { return part.second["m_SpawnerObject"] == boss; });
    };
    const std::string boss = "Boss" + std::to_string(world);
    EXPECT_TRUE(std::ranges::any_of(level["children"].Items(), [&](const Data& node) { return sends(node, boss); }))
        << boss;
  }
}
