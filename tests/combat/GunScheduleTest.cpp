/*
 * Checks when and in which order the guns of bosses fire, and what happens when they are shot off.
 * Two small bosses carry their schedules as tables, and the suite builds matching templates once,
 * with guns G0 to G4. Arrive brings a boss in and holds it still; the tests then let time pass and
 * note the number of each gun that starts to shoot. All tests share one stage, so each one ends by
 * removing its enemy. The last two build ships of their own, for a beam and for a ramming gun.
 */
#include <gtest/gtest.h>

#include "Stage.h"
#include "combat/bosses/BigBoss.h"
#include "combat/bosses/BossWeapon.h"
#include "combat/bosses/MiniBoss.h"
#include "combat/entities/CharacterStates.h"
#include "combat/entities/Spline.h"
#include "core/Format.h"
#include "engine/Animator.h"
#include "engine/Register.h"
#include "profile/PlayerProgress.h"

namespace {

// Five guns in three groups and two phases; the last gun can't be shot off.
class TableBoss : public BigBoss {
 public:
  // The first number of a gun is its index in m_MainParts. Groups 1 and 4 open the fight; group 2
  // follows when gun 0 is lost, and gun 3 comes once guns 0, 1 and 2 are gone. Gun 4 is only named
  // in a volley, so it fires without being a target.
  FIELDS(BigBoss)
  GUNS(.place = {0, 4},
       .groups = {{.id = 1, .guns = {{0, 20}}, .headStart = 0.5, .hidesFallen = true, .then = {2}},
                  {.id = 2, .guns = {{1, 30}, {2, 30}}, .volley = {fireInTurn(0.5, 0.5, 1, 2)}},
                  {.id = 3, .guns = {{3, 40}}, .isTimedFromOpen = true},
                  {.id = 4, .volley = {fire(4)}, .interval = 4, .livesWith = {0}}},
       .phases = {{0, {1, 4}}, {3, {3}, "idle2"}})
};
REGISTER(TableBoss)

class TurnBoss : public MiniBoss {
 public:
  // The special comes between the turns, so the guns fire as 0, 3, 1 and 2, 3, 0.
  FIELDS(MiniBoss)
  TURNS(.headStart = 0.8, .turns = {{{fire(0)}, 0}, {{fire(1, 2)}, 1}}, .specials = {{{fire(3)}, 3}})
};
REGISTER(TurnBoss)

class GunScheduleTest : public testing::Test {
 protected:
  static void SetUpTestSuite() {
    stage = std::make_unique<Stage>();
    // The same five guns go into both bosses. Their "open" clip lasts a second, which the times
    // expected below rely on.
    std::string guns;
    for (const char* name : {"G0", "G1", "G2", "G3", "G4"})
      guns += Format(R"({0}{"name": "{1}", "base": "EnemyGun", "layer": 9, "tag": "Enemy", "CircleTrigger": {},
        "Animator": {"Clips": {"open": {"time": 1}, "idle": {"time": 1}}}, "SPStraightShoot3": {"m_FireRate": 0.05},
        "BossWeapon": {"m_Collider": "{1}", "_SkeletonAnimation": "{1}", "_AnimOpen": "open", "_AnimIdle": "idle"}})",
                     guns.empty() ? "" : ", ", name);
    for (const char* kind : {"TableBoss", "TurnBoss"}) {
      Data boss;
      EXPECT_TRUE(Data::Parse(Format(R"({"tag": "Enemy", "layer": 9, "BoxTrigger": {}, "children": [{1}],
        "{0}": {"m_MainParts": ["G0", "G1", "G2", "G3", "G4"]}})",
                                     kind, guns),
                              boss));
      Templates::Add(kind, boss);
    }
  }
  // Ends the stage with the suite; the static pointer would otherwise keep it until the program
  // exits.
  static void TearDownTestSuite() { stage.reset(); }

  // A boss that has just arrived and stays where it is.
  static Ref<Enemy> Arrive(const std::string& kind) {
    const Ref<Enemy> boss = Stage::Spawn(kind, {0, 16}, 501);
    // The waiting state may only be set once the boss is on its path. EXPECT is used because
    // ASSERT needs a function that returns void.
    EXPECT_TRUE(stage->WaitFor([&] { return boss->GetFSM().isInState(CharacterMovePathState::Instance()); }));
    boss->GetFSM().ChangeState(CharacterWaitState::Instance());
    return boss;
  }
  // A gun without hit points of its own can't be shot off, as gun 4 shows.
  static bool IsTarget(Enemy& boss, int gun) { return boss.m_MainParts[gun]->GetMaxHp() > 0; }
  static void ShootOff(Enemy& boss, int gun) { boss.m_MainParts[gun]->OnHit(boss.GetMaxHP()); }

  static inline std::unique_ptr<Stage> stage;
};

}

// Whatever order the player finds, the boss dies with the last gun, once.
TEST_F(GunScheduleTest, TheBossDiesOnceWithItsLastGun) {
  // Only guns 1 and 2 can change places: gun 0 has to fall before they become targets, and gun 3
  // comes last.
  for (const std::vector<int>& order : {std::vector{0, 1, 2, 3}, {0, 2, 1, 3}}) {
    const Ref<Enemy> boss = Arrive("TableBoss");
    // The count belongs to the player's progress and goes on from boss to boss, so only the
    // difference tells.
    const int kills = MyProgress().m_TotalKilledBoss;
    for (const int gun : order) {
      EXPECT_FALSE(boss->IsDead());
      ASSERT_TRUE(IsTarget(*boss, gun)) << gun;
      ShootOff(*boss, gun); // also while it still opens
    }
    EXPECT_TRUE(boss->IsDead());
    EXPECT_FALSE(IsTarget(*boss, 4));
    EXPECT_EQ(MyProgress().m_TotalKilledBoss, kills + 1);
    // Group 1 hides its fallen gun; group 2 doesn't, so gun 1 stays to be seen.
    EXPECT_FALSE(boss->m_MainParts[0]->IsActive());
    EXPECT_TRUE(boss->m_MainParts[1]->IsActive());
    EXPECT_TRUE(stage->WaitFor([&] { return !boss; }));
  }
}

TEST_F(GunScheduleTest, GroupsKeepTheirTimes) {
  const Ref<Enemy> boss = Arrive("TableBoss");
  std::string fired;
  for (int i = 0; i < 5; ++i) boss->m_MainParts[i]->AddStartShootEvent([&fired, i] { fired += std::to_string(i); });
  // Empties the notes with each look, so every expectation covers just the time since the one
  // before. Gun 0 falls at 2.1 s; gun 1 fires 1.6 s later, at 3.7, and gun 2 half a second after
  // it, at 4.2. Gun 4 would have been due at 4 s.
  const auto after = [&](double seconds) {
    stage->Wait(seconds);
    return std::exchange(fired, "");
  };
  // The seconds between shots of guns 0 to 4 are 3, 1.6, 3, 2 and 2.
  EXPECT_EQ(after(1.4), "");
  EXPECT_EQ(after(0.2), "0") << "half of its first interval was over";
  EXPECT_EQ(after(0.5), "4");
  ShootOff(*boss, 0);
  EXPECT_EQ(after(1.5), "");
  EXPECT_EQ(after(0.2), "1");
  EXPECT_EQ(after(0.5), "2") << "gun 4 fell silent with gun 0";
  ShootOff(*boss, 1);
  ShootOff(*boss, 2);
  // This group is timed from open: 1 second of opening and 2 of waiting make 3, between the two
  // looks.
  EXPECT_EQ(after(2.9), "") << "gun 3 opens for a second first";
  EXPECT_EQ(after(0.2), "3");
  ShootOff(*boss, 3);
  EXPECT_TRUE(stage->WaitFor([&] { return !boss; }));
}

TEST_F(GunScheduleTest, AMiniBossFiresInTurns) {
  const Ref<Enemy> boss = Arrive("TurnBoss");
  std::string fired;
  for (int i = 0; i < 5; ++i) boss->m_MainParts[i]->AddStartShootEvent([&fired, i] { fired += std::to_string(i); });
  // The head start of 0.8 leaves a fifth of gun 0's 3 seconds, so it fires at about 0.6 s.
  stage->Wait(0.7);
  EXPECT_EQ(fired, "0");
  stage->Wait(3);
  EXPECT_EQ(fired, "0312");
  stage->Wait(1.6);
  EXPECT_EQ(fired, "031230");
  boss->OnHit(boss->GetMaxHP() * 2, {}, "");
  EXPECT_TRUE(boss->IsDead());
  EXPECT_TRUE(stage->WaitFor([&] { return !boss; }));
}

// Warns, hurts, stops; and does so again in its gun's next life, after having been shot off in the middle of it.
TEST_F(GunScheduleTest, BeamsStopWithTheirGunInEachLife) {
  Data node;
  ASSERT_TRUE(Data::Parse(R"({"base": "EnemyShip", "Enemy109": {}, "children": [{"name": "MainParts", "children": [
    {"name": "Gun", "base": "EnemyGun", "MainPart": {}, "SPEnemy247": {"Lasers": ["Beam"]}, "children": [
      {"name": "Beam", "LaserTakeDamage": {}, "Line": {}, "BoxTrigger": {}}]}]}]})",
                          node));
  Templates::Add("BeamShip", node);
  for (int life = 0; life < 2; ++life) {
    Enemy& enemy = *SpawnEnemy({.name = "BeamShip", .id = 109, .position = {0, 10}});
    enemy.GetFSM().ChangeState(CharacterWaitState::Instance());
    // The ship's own schedule keeps quiet, so that only the test's call to Fire starts the beam.
    enemy.IsHoldingFire = true;
    MainPart& gun = *enemy.m_MainParts[0];
    const Trigger& beam = *enemy.GetObject()->Find("Beam")->Get<Trigger>();
    stage->Steps(2);
    gun.Fire();
    stage->Wait(0.25);
    EXPECT_FALSE(beam.IsEnabled()) << life;
    stage->Wait(0.1);
    EXPECT_TRUE(beam.IsEnabled()) << life;
    // Taken away while the beam hurts. The beam has to be off at once, with no step in between.
    gun.Destroy();
    EXPECT_FALSE(beam.IsEnabled()) << life;
    enemy.Execute();
  }
}

TEST_F(GunScheduleTest, ARammingGunComesBackAlsoWhenItIsStoppedOrShotOff) {
  Data node;
  ASSERT_TRUE(Data::Parse(R"({"base": "EnemyShip", "Enemy109": {}, "children": [{"name": "MainParts", "children": [
    {"name": "Gun", "base": "EnemyGun", "position": [0, 0.6], "MainPart": {}, "Sp8Boss22": {}}]}]})",
                          node));
  Templates::Add("RammingShip", node);
  Enemy& enemy = *Stage::Spawn("RammingShip", {0, 10}, 109);
  enemy.GetFSM().ChangeState(CharacterWaitState::Instance());
  enemy.IsHoldingFire = true;
  MainPart& gun = *enemy.m_MainParts[0];
  stage->Steps(2);
  const Vec2 home = gun.Position();
  const auto isFar = [&] { return Vec2::Distance(gun.Position(), home) > 9; }; // at the ship
  gun.Fire();
  EXPECT_TRUE(stage->WaitFor(isFar, 1));
  EXPECT_TRUE(stage->WaitFor([&] { return gun.Position() == home; }, 1));
  // Destroy has to come last, as the gun must still be able to fire after the first round.
  for (const auto end : {&MainPart::StopFire, &MainPart::Destroy}) {
    gun.Fire();
    EXPECT_TRUE(stage->WaitFor(isFar, 1));
    (gun.*end)();
    stage->Steps(2);
    EXPECT_LT(Vec2::Distance(gun.Position(), home), 0.01);
  }
  enemy.Execute();
}
