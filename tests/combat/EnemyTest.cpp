/*
 * Puts enemies on one Stage that the whole suite shares and checks how they fire, take hits, die
 * and come back from their pools. Where timing matters, a test puts the enemy into its wait state
 * and lets it fire, so that its way in doesn't disturb the measurement, then advances the stage
 * and counts shots through callbacks at the guns. The kill count, the pools, the templates and the
 * log outlast a single test. Tests therefore compare with values taken beforehand or clear such
 * state first, and each has to leave the stage without living enemies.
 */
#include <gtest/gtest.h>

#include <set>

#include "Stage.h"
#include "combat/bosses/Boss.h"
#include "combat/enemies/Enemy119.h"
#include "combat/enemies/EnemyAlien.h"
#include "combat/enemies/EnemyHull.h"
#include "combat/enemies/Hazards.h"
#include "combat/entities/CharacterStates.h"
#include "combat/entities/PartSprite.h"
#include "combat/weapons/BeamGuns.h"
#include "combat/weapons/MainPart.h"
#include "combat/weapons/ShootPattern.h"
#include "core/SpriteManager.h"
#include "data/CharacterInfo.h"
#include "data/GameData.h"
#include "engine/Animator.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/Visuals.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProgress.h"
#include "profile/ProfileManager.h"
#include "quests/QuestManager.h"

namespace {

// The stage is built once and reused by each test. TearDown executes the enemies that are still
// registered, also when an ASSERT has left a test early, so that the next one doesn't meet them.
class EnemyTest : public testing::Test {
 protected:
  static void SetUpTestSuite() { stage = std::make_unique<Stage>(); }
  static void TearDownTestSuite() { stage.reset(); }
  void TearDown() override {
    for (IngameObject* enemy : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY))
      if (Enemy* alive = enemy->Get<Enemy>()) alive->Execute();
  }
  // Sets the flag by hand, so that the enemy counts as visible from its first step. Tests about
  // coming into view call Stage::Spawn themselves, because this would spoil what they check.
  static Enemy* SpawnInView(const std::string& name, Vec2 position = {0, 10}) {
    Enemy* enemy = Stage::Spawn(name, position);
    enemy->IsInSideCamera = true;
    return enemy;
  }
  static int Kills() { return MyProgress().GetTotalDestroyedEnemy(); }

  static inline std::unique_ptr<Stage> stage;
};

// The guns that fire together, with the tenths of seconds from one volley to the next: "01 24 2".
std::string Rhythm(Stage& stage, Enemy& enemy, double seconds) {
  // Guns that fire within the same step are gathered in volley and written as one group. The time
  // before the first volley isn't recorded, so a rhythm begins with guns and then alternates
  // between gap and guns.
  std::string rhythm, volley;
  int last = 0;
  // Guns are known by their index, written without a separator: "910" is gun 9 together with gun
  // 10.
  for (size_t gun = 0; gun < enemy.m_MainParts.size(); ++gun)
    enemy.m_MainParts[gun]->AddStartShootEvent([&volley, gun] { volley += std::to_string(gun); });
  for (int step = 1; step <= std::lround(seconds * 60); ++step) {
    stage.Steps(1);
    if (volley.empty()) continue;
    // Six steps are a tenth of a second, so 132 steps are written as 22. Fewer than three steps
    // round to 0, which is how two volleys can stand beside each other with a gap of 0.
    if (!rhythm.empty()) rhythm += " " + std::to_string(std::lround((step - last) / 6.0)) + " ";
    rhythm += std::exchange(volley, "");
    last = step;
  }
  return rhythm;
}

}

// The hit already kills, so the calls of Dead and Execute after it must change nothing: one
// callback, one kill, one return to the pool. An enemy that went into its pool twice could be
// handed out to two owners.
TEST_F(EnemyTest, DeathPaysOnce) {
  Enemy* enemy = SpawnInView("Enemy101");
  int calls = 0;
  enemy->SetDeadCallback([&calls] { ++calls; });
  const int kills = Kills(), waiting = SimplePool::GetPoolingObjectCount("Enemy101");
  enemy->OnHit(enemy->GetMaxHP() * 2, {}, "Destroy"); // kills twice over
  enemy->Dead();
  enemy->Execute();
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(Kills(), kills + 1);
  EXPECT_EQ(SimplePool::GetPoolingObjectCount("Enemy101"), waiting + 1);
}

// The pool has to hand out the very same object, which the ASSERT makes sure of; otherwise the
// checks after it would say nothing about resetting. The flag set in the first life must be gone,
// the HP full and the guns able to fire again.
TEST_F(EnemyTest, ComesBackFromItsPoolAsNew) {
  Enemy* enemy = Stage::Spawn("Enemy109", {0, 10});
  enemy->IsLastEnemy = true;
  enemy->IsInSideCamera = true;
  enemy->Dead();
  Enemy* again = SpawnInView("Enemy109");
  ASSERT_EQ(again, enemy);
  EXPECT_FALSE(again->IsLastEnemy);
  EXPECT_FALSE(again->IsDead());
  EXPECT_EQ(again->GetHP().ToDouble(), 2400);
  EXPECT_NE(Rhythm(*stage, *again, 8), "");
}

TEST_F(EnemyTest, ABurstHurtsAsMuchAsItsGuns) {
  // The unusual damage serves as a mark: bullets above 4000 are taken to be those of the burst.
  // Dead() sets it off, and at least six of them must be in the scene right afterwards.
  const PartInfo strength{.damage = 4321};
  Enemy* enemy = PrepareEnemy({.name = "Enemy201", .id = 201, .position = {0, 10}, .strength = &strength});
  enemy->IsInSideCamera = true;
  enemy->Dead();
  size_t shots = 0;
  for (Object* root : Scene::Roots())
    for (const Bullet* bullet : root->GetAllInChildren<Bullet>(false)) {
      if (bullet->IsActive() && bullet->GetDamage() > 4000) ++shots;
    }
  EXPECT_GE(shots, 6u);
}

// Whose last life ended in the middle of a beam.
TEST_F(EnemyTest, AnEyeAimsInEachLife) {
  // The first round executes the eye as soon as its beam has begun, and the second spawns the same
  // kind again. Anything left over from the broken beam would then show as a wrong aim or as a
  // beam that never comes.
  for (int life = 0; life < 2; ++life) {
    Enemy* eye = SpawnInView("Enemy123", {4, 10});
    bool isBurning = false;
    eye->m_MainParts[0]->AddStartShootEvent([&isBurning] { isBurning = true; });
    eye->GetFSM().ChangeState(CharacterWaitState::Instance());
    eye->SetPosition({4, 1}); // a wide turn
    eye->IsHoldingFire = false;
    ASSERT_TRUE(stage->WaitFor([&isBurning] { return isBurning; }, 15)) << life;
    const Vec2 way = PlayerPosition() - eye->Position();
    // The eye looks along its negative up direction. The remainder brings the difference into -180
    // to 180 degrees, so that directions of 1 and 359 degrees count as 2 apart and not as 358.
    EXPECT_LT(std::abs(std::remainder((-eye->GetObject()->Up()).Angle() - way.Angle(), 360)), 5) << life;
    eye->Execute();
  }
}

TEST_F(EnemyTest, OneThatStandsOnAnotherMakesRoom) {
  Enemy* enemy = SpawnInView("Enemy111");
  const Vec2 before = enemy->Position();
  // The place that is asked about is now taken as a hovering position, so the search has to answer
  // with another one at least 1 away.
  enemy->m_HoveringPosition = before;
  EXPECT_GE(Vec2::Distance(enemy->FindOtherHoveringPosition(before), before), 1);
}

TEST_F(EnemyTest, AttacksKeepTheirRhythm) {
  // "01 25 2 36 01" reads: guns 0 and 1 together, 2.5 seconds later gun 2, 3.6 seconds later guns
  // 0 and 1 again. The seconds decide where a rhythm is cut off: Enemy107 fires every 2.2 seconds,
  // so three volleys fit into 5 seconds and the fourth, at about 6.6, falls outside.
  const struct {
    const char* name;
    double seconds;
    const char* rhythm;
  } cases[] = {
      {"Enemy107", 5, "0 22 0 22 0"},           // alone on the easy levels
      {"Enemy112", 8, "01 25 2 36 01"},         // charges for 0.4 seconds
      {"Enemy122", 10, "23 27 01 25 23 27 01"}, // the first pair counts as having just fired
      {"Enemy136", 9, "01 27 2 57 01"},
      {"Enemy222", 9, "2 28 01 37 2"},
      {"Enemy223", 12, "12 43 34 30 0 43 12"},
      {"Enemy250", 9, "01 30 23 38 01"},
      {"Enemy303", 9, "0 43 1 2 1 2 1"}, // three shots of its second gun
      {"Enemy341", 9, "12 4 0 27 12 4 0 27 12 4 0"},
      {"Enemy369", 9, "0 2 1 27 2 34 0 2 1"},
      {"Enemy370", 9, "01 29 01 29 01 29 01"},
      {"Enemy321", 9, "12 28 0 28 12 28 0"}, // begins with its second attack
      {"Enemy334", 9, "0 40 1 40 0"},
  };
  SpriteManager::ClearPools(); // one that has fought before goes on where it was
  for (const auto& [name, seconds, rhythm] : cases) {
    Enemy* enemy = SpawnInView(name);
    enemy->GetFSM().ChangeState(CharacterWaitState::Instance()); // whatever way it has chosen to come in
    enemy->IsHoldingFire = false;
    EXPECT_EQ(Rhythm(*stage, *enemy, seconds), rhythm) << name;
    // Removed before the next case, so that enemies don't pile up on the stage during the long
    // measurements.
    enemy->Execute();
  }
}

TEST_F(EnemyTest, MiniBossesTakeTheirTurns) {
  // In BossMini7 guns 0 and 1 run a little slower than the turns of 25 and 34. The gap from a turn
  // to them therefore grows from 15 to 17, while the gap from them to the next turn shrinks from 3
  // to 1. A change to either clock shows up in these numbers.
  const std::pair<const char*, const char*> cases[] = {
      // a pair with a time of its own beside them
      {"BossMini7", "25 15 01 3 34 15 01 3 25 15 01 2 34 16 01 2 25 16 01 1 34 17 01 1 25"},
      {"BossMini15", "0123 29 45 25 67 24 0123 29 45"}, // three volleys in a row
      {"BossMini16", "0 23 126 18 34 20 5 21 0 23 126"},
      {"BossMini18", "0 10 4 14 12 8 4 13 3 8 4 14 0 7 4 16 12 5 4 15 3"},
      // its special attack sets the time to the next turn
      {"BossMini30", "910 0 0 21 910 0 12 5 35 6 46 9 7 1 910 9 8 11 0 1 910 20 12 1 910 4 35 6 46"},
  };
  for (const auto& [name, rhythm] : cases) {
    const Ref<Enemy> boss = Stage::Spawn(name, {0, 16}, RowOfBoss(name));
    // A boss comes in from above and holds its fire on the way. Measuring starts when it lifts
    // that hold by itself, so the length of the way in doesn't enter the rhythm.
    ASSERT_TRUE(stage->WaitFor([&] { return !boss->IsHoldingFire; }, 20));
    boss->GetFSM().ChangeState(CharacterWaitState::Instance()); // on its way it may be too high to fire
    EXPECT_EQ(Rhythm(*stage, *boss, 12), rhythm) << name;
    boss->Execute();
  }
}

// Hurt, it slides out four more guns.
TEST_F(EnemyTest, TheDrawerOpens) {
  const Ref<Enemy> boss = Stage::Spawn("BossMini7", {0, 16}, 907);
  ASSERT_TRUE(stage->WaitFor([&] { return !boss->IsHoldingFire; }, 20));
  // A set, because it matters which guns have fired and not how often. It isn't emptied after the
  // hit: the first six stay in it, and a size of ten means that the four new guns have joined
  // them.
  std::set<size_t> fired;
  for (size_t i = 0; i < boss->m_MainParts.size(); ++i)
    boss->m_MainParts[i]->AddStartShootEvent([&fired, i] { fired.insert(i); });
  stage->Wait(15);
  EXPECT_EQ(fired, (std::set<size_t>{0, 1, 2, 3, 4, 5}));
  // Takes 31 percent of the full HP in one hit, which must be enough to open the drawer. The 25
  // seconds leave time for it to slide out and for each gun to have its turn.
  boss->OnHit(boss->GetMaxHP() * 0.31, {}, "");
  stage->Wait(25);
  EXPECT_EQ(fired.size(), 10u);
  boss->Execute();
}

TEST_F(EnemyTest, AttacksStandStillWhileTheGameIsPaused) {
  Enemy *ship = SpawnInView("Enemy107"), *eye = SpawnInView("Enemy123");
  ship->GetFSM().ChangeState(CharacterWaitState::Instance());
  ship->IsHoldingFire = false;
  int shots = 0, beams = 0;
  ship->m_MainParts[0]->AddStartShootEvent([&] { ++shots; }); // every 2.2 seconds
  stage->Wait(0.1);
  ASSERT_EQ(shots, 1);
  eye->m_MainParts[0]->AddStartShootEvent([&] { ++beams; });
  eye->m_MainParts[0]->As<WeaponEyeLaser>()->PlayStartEffect(); // charges for a second
  stage->Wait(0.5);
  // Without the pause the ship has run for 0.6 seconds and the eye for 0.5. The 5 seconds of pause
  // would be enough for two more shots and a beam if they counted. After another 0.3 both are
  // still short of their time; at 1.1 seconds the eye has passed its charge of one second, and at
  // 2.3 the ship has passed its 2.2.
  Hub().SetPauseGame(true);
  stage->Wait(5);
  Hub().SetPauseGame(false);
  stage->Wait(0.3);
  EXPECT_EQ(shots, 1);
  EXPECT_EQ(beams, 0);
  stage->Wait(0.3);
  EXPECT_EQ(beams, 1);
  stage->Wait(1.1);
  EXPECT_EQ(shots, 2);
}

TEST_F(EnemyTest, MediumOnesHurryAndLeaveTheLastOneStays) {
  Enemy *enemy = SpawnInView("Enemy109", {-2, 10}), *last = SpawnInView("Enemy109", {2, 10});
  last->IsLastEnemy = true;
  const int kills = Kills();
  const double reload = enemy->m_MainParts[0]->GetReloadTime();
  // Just past 15 seconds the reload time has been halved. At 24.1 seconds the ordinary one has
  // left, while the one marked as last is still there.
  stage->Wait(15.1);
  EXPECT_NEAR(enemy->m_MainParts[0]->GetReloadTime(), reload / 2, 0.01);
  stage->Wait(9);
  EXPECT_TRUE(enemy->IsDeactive());
  EXPECT_FALSE(last->IsDeactive());
  // Leaving isn't dying: the player gets no kill for an enemy that went away.
  EXPECT_EQ(Kills(), kills);
}

TEST_F(EnemyTest, HiddenTowersCantBeHitBeforeTheyFire) {
  // Spawned without the flag for being in view. At y 16 the tower stays hidden; moved to 14 it has
  // to notice by itself that it is visible and switch on both the collider and the flag.
  Enemy* tower = Stage::Spawn("Enemy220", {0, 16});
  stage->Wait(1);
  EXPECT_FALSE(tower->m_Collider->IsEnabled());
  tower->SetPosition({0, 14});
  stage->Wait(0.1);
  EXPECT_TRUE(tower->m_Collider->IsEnabled());
  EXPECT_TRUE(tower->IsInSideCamera);
}

TEST_F(EnemyTest, AHiddenTowersGunsSlideFromThenOn) {
  Enemy* tower = Stage::Spawn("Enemy221", {0, 16});
  // The x of the gun is copied when the lambda is made, so each call compares with the place at
  // the spawn. Only sideways movement counts, so moving the tower down doesn't pass for sliding.
  const auto slides = [tower, place = tower->m_MainParts[0]->Position().x] {
    return std::abs(tower->m_MainParts[0]->Position().x - place) > 0.01;
  };
  stage->Wait(0.5);
  EXPECT_FALSE(slides());
  tower->SetPosition({0, 13});
  stage->Wait(0.5);
  EXPECT_TRUE(slides());
}

TEST_F(EnemyTest, ASpawnerOwesItsBoosterOnce) {
  IngameEntityManager& registry = *IngameEntityManager::Instance();
  // One booster is owed under the id 77, and both enemies are spawned with that id. It can still
  // be found while the first one lives, but not once the second is there.
  registry.RegisterDrop(77, 1);
  for (int i = 0; i < 2; ++i) {
    Enemy* enemy = SpawnEnemy({.name = "Enemy101", .id = 101, .position = {0, 10}, .dropMatchID = 77});
    EXPECT_EQ(registry.GetDropID(77), i == 0 ? 1 : 0);
    enemy->Dead();
  }
  // The registry outlasts the test, so the entry is taken out again.
  registry.UnregisterDrop(77);
}

TEST_F(EnemyTest, AShieldTakesTheHitsUntilItBreaks) {
  Enemy* enemy = SpawnInView("Enemy128");
  enemy->GetFSM().ChangeState(CharacterWaitState::Instance());
  // Switched off by hand, so that finding it on at the end can only come from the breaking of the
  // shield. The hit takes exactly the 1400 HP that the shield has.
  enemy->m_Collider->SetEnabled(false);
  MainPart* shield = enemy->GetObject()->Find("Shield")->Get<MainPart>();
  EXPECT_EQ(shield->GetCurrentHp().ToInt(), 1400);
  shield->OnHit(1400, {}, "");
  EXPECT_TRUE(enemy->m_Collider->IsEnabled());
}

// The two heads are the guns 0 and 1, each with HP of its own. Losing the first puts out the
// lightning but leaves the gate alive; losing the second kills it. That counts as a kill for the
// player, but not for the quest to destroy all enemies.
TEST_F(EnemyTest, AGateFallsWithItsSecondHead) {
  auto* gate = Stage::Spawn("Enemy119", {0, 10})->As<Enemy119>();
  gate->SetHeadPoints({-3, 9}, {3, 11});
  const int kills = Kills();
  const auto counted = [] { return ProfileManager::Instance()->questManager->m_DestroyAllQuest->collected; };
  const int before = counted();
  const auto shoot = [gate](int head) { gate->m_MainParts[head]->OnHit(gate->m_MainParts[head]->GetMaxHp(), {}, ""); };
  shoot(0);
  EXPECT_FALSE(gate->GetObject()->Find("Lightning")->IsActive());
  EXPECT_EQ(Kills(), kills);
  shoot(1);
  EXPECT_EQ(Kills(), kills + 1);
  EXPECT_EQ(counted(), before) << "the level doesn't ask for it";
  EXPECT_TRUE(gate->IsDeactive());
}

TEST_F(EnemyTest, TheLaserGridShowsAllItsPatternsBeforeAnyAgain) {
  SpawnInView("Enemy109"); // it rests when nobody is left
  const Ref<Object> grid = Template("EnemyLaser").Make();
  for (int round = 0; round < 2; ++round) {
    // Fifteen shots can only show fifteen different clips if none is repeated. The second round
    // begins with an empty set on the same grid, so it also checks that the order starts over
    // properly once all patterns have been shown.
    std::set<std::string> shown;
    for (int i = 0; i < 15; ++i) {
      grid->Get<EnemyLaser>()->Fire();
      shown.insert(grid->Get<Animator>()->Current());
    }
    EXPECT_EQ(shown.size(), 15u);
  }
  // Made straight from its template and not spawned as an enemy, so TearDown wouldn't find it.
  grid->Destroy();
}

// Those that no enemy has yet, with the bullets that they are made for.
TEST_F(EnemyTest, EveryReadyMadeGunFires) {
  // These guns get a row of their own through init(). The others keep what they have from the ship
  // that carries them, which is spawned with row 109.
  const std::map<std::string, int> rows{{"MineGun", 1050},   {"MeteorGun", 1051}, {"MissileGun", 1052},
                                        {"StrikeGun", 1053}, {"BatGun", 1054},    {"StarGun", 1055}};
  Log::Clear();
  int count = 0;
  for (const std::string& name : Templates::Names()) {
    if (!name.ends_with("Gun") || Templates::Get(name)["tag"].Text() == "Enemy" ||
        !Templates::Get(name).Has("MainPart"))
      continue;
    const auto row = rows.find(name);
    // Builds a ship for each gun on the spot: a child named MainParts with the gun as its only
    // child. That is why m_MainParts[0] further down is the gun under test.
    const Data guns = Data::Table{{"name", "MainParts"}, {"children", Data::List{Data::Table{{"base", name}}}}};
    Templates::Add("Armed" + name,
                   Data::Table{{"base", "EnemyShip"}, {"Enemy109", Data::Table{}}, {"children", Data::List{guns}}});
    Enemy* enemy = Stage::Spawn("Armed" + name, {0, 11}, 109);
    enemy->GetFSM().ChangeState(CharacterWaitState::Instance());
    // The ship must not shoot by itself, or its own shots would be counted along with those of
    // gun.Fire().
    enemy->IsHoldingFire = true;
    MainPart& gun = *enemy->m_MainParts[0];
    if (row != rows.end()) gun.init(row->second, 1, 1, 0, 0, enemy, true);
    gun.ConfigBulletInfo();
    int shown = 0;
    ShootPattern* pattern = gun.GetShootPattern();
    if (!pattern) continue; // a base of others
    // Some patterns may report only the start of a shot and others only their bullets, so either
    // is enough to count as fired.
    pattern->AddStartShootCallback([&shown] { ++shown; });
    pattern->AddBulletAppearCallback([&shown] { ++shown; });
    stage->Steps(2);
    gun.Fire();
    EXPECT_GT(shown, 0) << name;
    EXPECT_TRUE(stage->WaitFor([&gun] { return gun.IsShotFinished(); })) << name;
    enemy->Execute();
    ++count;
  }
  // Guards the filter above: if it matched hardly any template, the loop would pass without having
  // tested anything.
  EXPECT_GT(count, 20);
  for (const char* fault : {"can't fire", "has no element", "names \"", "failed"})
    EXPECT_FALSE(Log::Has(fault)) << fault;
}

TEST_F(EnemyTest, AnEnemyWhosePictureIsMissingCanBeSeen) {
  const Ref<Object> enemy = Template("Enemy101").Make();
  PartSprite& look = *enemy->GetInChildren<PartSprite>();
  const Sprite& sprite = *enemy->GetInChildren<Sprite>();
  // The missing picture is set twice. With no good one before it, it is taken over, so that there
  // is something to see. After "plain" it is ignored, and the last good picture stays.
  look.SetSprite(Picture("nobody"));
  EXPECT_EQ(sprite.Image.Name(), "nobody"); // drawn as a mark
  look.SetSprite(Picture("plain"));
  look.SetSprite(Picture("nobody"));
  EXPECT_EQ(sprite.Image.Name(), "plain");
  enemy->Destroy();
}

// Its wings are pictures of their own: they open for a shot, and one breaks off near the end.
TEST_F(EnemyTest, AHurtShipLosesAWingUntilItComesBack) {
  Enemy* enemy = SpawnInView("Enemy107");
  // Takes the variable by reference, because it is pointed at a newly spawned ship further down.
  // Each name is followed by a space, which the check for a single wing relies on.
  const auto wings = [&enemy] {
    std::string names;
    for (const Sprite* sprite : enemy->GetObject()->GetAllInChildren<Sprite>(false))
      if (sprite->Image.Name().find(".wing") != std::string::npos) names += sprite->Image.Name() + " ";
    return names;
  };
  EXPECT_EQ(wings(), "medium_107.wing medium_107.wing2 ");
  enemy->OnHit(enemy->GetHP() * 0.7);
  // With one name left the first space is also the last character: "medium_107.wing " has 16
  // characters and its space at index 15. With two names the string would be longer, with none it
  // would be empty.
  EXPECT_EQ(wings().size(), wings().find(' ') + 1) << "one is left: " << wings();
  enemy->Execute();
  stage->Steps(2);
  enemy = SpawnInView("Enemy107");
  EXPECT_EQ(wings(), "medium_107.wing medium_107.wing2 ");
}

TEST_F(EnemyTest, AShipIsSeenFromItsSideInACurveAndShowsItsWounds) {
  Enemy* enemy = SpawnInView("Enemy107");
  const auto look = [&enemy] { return enemy->GetInChildren<EnemyHull>()->Get<Sprite>()->Image.Name(); };
  // Moves the ship by hand for 40 steps, two thirds of a second. Each flight starts at x 0 again,
  // so the first step can be a jump backwards; the steps after it give the hull time to settle
  // into the right picture.
  const auto fly = [&](double speed) {
    for (int i = 0; i < 40; ++i) {
      enemy->SetPosition({speed * i * Time::kStep, 8});
      stage->Steps(1);
    }
  };
  fly(0);
  EXPECT_EQ(look(), "medium_107.hull");
  fly(4);
  EXPECT_EQ(look(), "medium_107.hull.roll48");
  fly(-4);
  EXPECT_EQ(look(), "medium_107.hull.roll-48");
  enemy->OnHit(enemy->GetHP() * 0.5);
  // Flown straight again before looking, so that the roll to the side has gone and the picture can
  // only differ by the wound.
  fly(0);
  EXPECT_EQ(look(), "medium_107.hull.hurt");
}

TEST_F(EnemyTest, AnAlienKeepsItsPlaceUntilItIsSent) {
  auto* alien = Stage::Spawn("Enemy401", {2, 12})->As<EnemyAlien>();
  int shots = 0;
  alien->m_MainParts[0]->AddStartShootEvent([&shots] { ++shots; });
  // The place it returns to after a jump, which the test compares with further down.
  alien->posEnemyFirstLocal = {2, 12};
  // Counted from 0, while the pictures count from 1: 4 shows alien_5.
  alien->SetSke(4);
  stage->Wait(0.1);
  EXPECT_TRUE(alien->m_Image->Get<Sprite>()->Image.Name().starts_with("alien_5"));
  alien->Setup(1, 3, 1);
  alien->Jump();
  // Just over a second takes it to the player, another one back home and into its wait state.
  // Nothing may be fired during the whole jump.
  stage->Wait(1.05);
  EXPECT_LT(Vec2::Distance(alien->Position(), PlayerPosition()), 1);
  stage->Wait(1);
  EXPECT_TRUE(alien->GetFSM().isInState(CharacterWaitState::Instance()));
  EXPECT_LT(Vec2::Distance(alien->Position(), {2, 12}), 0.01);
  EXPECT_EQ(shots, 0);
  alien->Attack();
  // Chasing must not end the attack: within 7 seconds it has to fire at least twice and also reach
  // the player.
  alien->Chase(); // fires on
  stage->Wait(7);
  EXPECT_GE(shots, 2);
  EXPECT_LT(Vec2::Distance(alien->Position(), PlayerPosition()), 0.5);
  // The hit does only 1 damage; named "Destroy" it is still enough to end the alien.
  alien->OnHit(1, {}, "Destroy");
  EXPECT_TRUE(alien->IsDeactive());
}

TEST_F(EnemyTest, OnEvenLevelsSomeTowersDashToTheOtherSide) {
  for (const int level : {3, 4}) {
    // Set before the spawn, so that the tower finds the level when it decides how to behave. On
    // level 3 it stays at x 3; on level 4 it crosses to -3, with its collider off until it has
    // arrived.
    Hub().Level().m_CurrentLevel = level;
    Enemy* tower = Stage::Spawn("Enemy324", {3, 13});
    stage->Wait(0.1);
    EXPECT_EQ(tower->m_Collider->IsEnabled(), level == 3) << "it can't be hit on its way";
    stage->Wait(1);
    EXPECT_NEAR(tower->Position().x, level == 3 ? 3 : -3, 0.01);
    EXPECT_TRUE(tower->m_Collider->IsEnabled());
  }
}

TEST_F(EnemyTest, TowersFallWithTheirLastGun) {
  // The number is the share of the tower's full HP that each gun has: those of Enemy280 each have
  // all of it, those of the other two half.
  const std::pair<const char*, double> cases[] = {{"Enemy265", 0.5}, {"Enemy280", 1}, {"Enemy285", 0.5}};
  for (const auto& [name, share] : cases) {
    Enemy* tower = SpawnInView(name, {0, 8});
    stage->Wait(0.5);
    EXPECT_FALSE(tower->m_Collider->IsEnabled()) << name;
    const int kills = Kills();
    const double hp = tower->GetMaxHP().ToDouble() * share;
    for (const Ref<MainPart>& gun : tower->m_MainParts) {
      // Checked before each gun is shot, so the kill may come only with the last one and not
      // earlier.
      EXPECT_EQ(Kills(), kills) << name;
      EXPECT_NEAR(gun->GetMaxHp().ToDouble(), hp, 1) << name;
      gun->OnHit(gun->GetMaxHp(), {}, "");
    }
    EXPECT_TRUE(tower->IsDeactive()) << name;
    EXPECT_EQ(Kills(), kills + 1) << name;
  }
}

TEST_F(EnemyTest, TheCarrierLetsOutDronesAsItIsHurt) {
  const auto count = [] {
    int drones = 0;
    for (IngameObject* enemy : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY))
      drones += enemy->Name().starts_with("Enemy404");
    return drones;
  };
  const Ref<Enemy> carrier = Stage::Spawn("Enemy403", {0, 18});
  ASSERT_TRUE(stage->WaitFor([&] { return !carrier->IsHoldingFire; }));
  carrier->OnHit(carrier->GetMaxHP() * 0.04, {}, "");
  EXPECT_EQ(count(), 0);
  // The two hits add up to 16 percent. The first 4 must bring nothing, and the larger second one a
  // single pair.
  carrier->OnHit(carrier->GetMaxHP() * 0.12, {}, ""); // one pair, however much it was
  EXPECT_EQ(count(), 2);
  stage->Wait(10);
  // After 10 seconds each drone hovers 0.8 to the left or right of the player.
  for (IngameObject* drone : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY))
    if (drone->Name().starts_with("Enemy404"))
      EXPECT_NEAR(std::abs(drone->Position().x - PlayerPosition().x), 0.8, 0.01);
  carrier->GetObject()->Destroy();
}

TEST_F(EnemyTest, TheJumperKeepsItsPace) {
  Enemy& jumper = *SpawnInView("Enemy392", {0, 8});
  jumper.IsLastEnemy = true; // and stays
  int shots = 0;
  for (const Ref<MainPart>& gun : jumper.m_MainParts) gun->AddStartShootEvent([&shots] { ++shots; });
  stage->Wait(12);
  // Takes the count of the first 12 seconds and starts again at 0. The next stretch is twice as
  // long, so a steady jumper fires about twice as often, with 3 to spare. If each leap added
  // another attack, the count would soon go beyond that.
  const int first = std::exchange(shots, 0);
  stage->Wait(24);
  EXPECT_GT(first, 2);
  EXPECT_LE(shots, 2 * first + 3) << "also after many leaps";
}

TEST_F(EnemyTest, TheBlinkingBossVanishesAllThroughTheFight) {
  const Ref<Enemy> boss = Stage::Spawn("BossMini23", {0, 16}, 923);
  ASSERT_TRUE(stage->WaitFor([&] { return !boss->IsHoldingFire; }, 20));
  const Trigger* body = boss->Get<Trigger>();
  int times = 0;
  bool wasThere = true;
  // The condition never becomes true: WaitFor serves as a loop of 60 seconds that looks at the
  // collider again and again. Only the change from enabled to disabled is counted, so a long
  // absence is one vanishing.
  stage->WaitFor(
      [&] {
        times += wasThere && !body->IsEnabled();
        wasThere = body->IsEnabled();
        return false;
      },
      60);
  EXPECT_GE(times, 7);
  boss->Execute();
}

// Other modes send late bosses at low levels, so their rows must make them strong.
TEST_F(EnemyTest, ABossHurtsByThePowerOfItsRow) {
  constexpr int kRow = 520;
  const GameData& data = Catalogue();
  const CharacterInfo& row = *data.GetEnemyInfo(kRow);
  const Enemy* boss = Stage::Spawn("Boss20", {0, 18}, kRow);
  // The damage that the parts table gives for the gun itself. What the boss does must be this
  // times the power rate of its row; the check for more than five times fails if the rate is left
  // out.
  const double damage = data.GetPartInfo(row.weapons[0], PartType::MAIN)->damage;
  EXPECT_GT(boss->m_MainParts[0]->GetDamage(), damage * 5);
  EXPECT_NEAR(boss->m_MainParts[0]->GetDamage().ToDouble(), damage * row.powerRate, 1);
}

// All of them at once, each through all of its attacks, to its death, and again.
TEST_F(EnemyTest, EveryEnemyFightsDiesAndComesBack) {
  Log::Clear();
  std::vector<std::string> names;
  // Exactly "Enemy" and three digits: the last character that isn't a digit is the y at index 4.
  // Longer names with such a beginning are left out.
  for (const std::string& name : Templates::Names())
    if (name.starts_with("Enemy") && name.size() == 8 && name.find_last_not_of("0123456789") == 4)
      names.push_back(name);
  EXPECT_GT(names.size(), 150u);
  for (const int life : {1, 2}) {
    std::vector<Ref<Enemy>> all;
    for (const std::string& name : names) {
      all.push_back(SpawnInView(name, {RandomFloat(-4, 4), RandomFloat(8, 12)}));
      ASSERT_TRUE(all.back()) << name;
      all.back()->IsLastEnemy = true; // and stays
    }
    // The first life is long enough for all the attacks; the second only has to show that they
    // start again after the pool.
    stage->Wait(life == 1 ? 30 : 5);
    for (size_t i = 0; i < all.size(); ++i) {
      if (!all[i]) continue;
      all[i]->Dead();
      stage->Steps(1);
      // The reference is asked again because the step before may have destroyed the enemy.
      if (all[i] && all[i]->m_EnemyType != EnemyType::BOSS) EXPECT_TRUE(all[i]->IsDeactive()) << names[i];
    }
  }
  for (const char* fault : {"has no gun", "has no clip", "no ease", "names an object", "failed"})
    EXPECT_FALSE(Log::Has(fault)) << fault;
}
