/*
 * Tests Character on its own: damage and death, buffs, guns, boosters, HP bars and the states that
 * move it. The fixture gives every test one registered ship with 1000 HP, and Play() or
 * App::Step() lets time pass. Steps are 1/60 s long, and many expected values are worked out from
 * that. TestShip counts its deaths and TestGun its shots, so a test can tell once from twice.
 */
#include "combat/entities/Character.h"

#include <gtest/gtest.h>

#include "Play.h"
#include "combat/entities/CharacterStates.h"
#include "combat/entities/HpBarManager.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/entities/Spline.h"
#include "combat/weapons/MainPart.h"
#include "data/BuffInfo.h"
#include "data/CharacterInfo.h"
#include "engine/App.h"
#include "engine/Register.h"
#include "engine/Time.h"

namespace {

class TestShip : public Character {
 public:
  FIELDS(Character)
  int deaths = 0, turns = 0;
  void OnStartDead() override {
    Character::OnStartDead();
    ++deaths;
  }
};
REGISTER(TestShip)

class TestGun : public MainPart {
 public:
  FIELDS(MainPart)
  int shots = 0;
  // Counts and reloads without launching a bullet. Without Reload() the gun would remain ready.
  void Fire() override {
    ++shots;
    Reload();
  }
  // The bare reload time, so that the tests can work out the moments of the shots.
  double GetReloadTime() override { return m_ReloadTime; }
};
REGISTER(TestGun)

std::shared_ptr<BuffInfo> Buff(BuffTypeID type, double value, double time, int owner = 1) {
  // The owner matters: a second buff of the same type and owner renews the first, as
  // BuffsCountWhileTheyLast shows.
  auto buff = std::make_shared<BuffInfo>();
  buff->Init(type, float(value), float(time), false);
  buff->SetOwnerID(owner);
  return buff;
}

class CharacterTest : public testing::Test {
 protected:
  void SetUp() override {
    App::Open({.hasWindow = false});
    ship = Make({0, 0});
  }
  void TearDown() override {
    // Empties the registry before the app closes, so no ship is left for the next test.
    IngameEntityManager::Instance()->ClearCharacterMap();
    App::Close();
  }
  // The 6 is the speed, which a later test halves to 3.
  static TestShip* Make(Vec2 position, double hp = 1000) {
    auto* made = Object::Make("Ship")->Add<TestShip>();
    made->SetPosition(position);
    made->SetIngameType(IngameType::ENEMY);
    made->RegisterInScene();
    made->InitSpecification(hp, 10, 6, 12, 0, 1);
    return made;
  }
  double Hp() const { return ship->GetHP().ToDouble(); }

  TestShip* ship = nullptr;
};

// "maxHP" adds a tenth of the full HP to the damage: 1000 - 100 - 10 = 890. "dead" kills whatever
// the damage, an unknown word counts as a plain hit, and zero or negative damage changes nothing.
TEST_F(CharacterTest, HitsByTheirKind) {
  const struct {
    double damage;
    const char* info;
    double left;
  } cases[] = {{100, "", 900}, {0, "", 1000}, {-5, "", 1000}, {10, "maxHP", 890}, {1, "dead", 0}, {100, "odd", 900}};
  for (const auto& [damage, info, left] : cases) {
    // Each case needs full HP and a living ship, since "dead" leaves neither.
    ship->InitSpecification(1000, 10, 6, 12, 0, 1);
    ship->GetFSM().ChangeState(CharacterWaitState::Instance());
    ship->OnHit(damage, {}, info);
    EXPECT_EQ(Hp(), left) << damage << info;
  }
}

// Two deadly hits and two calls of Dead(), one of them after Reset(), make a single death. The
// callback runs once and is then used up. One that is still waiting is run by Reset(), even if
// nobody died.
TEST_F(CharacterTest, DiesOnceAndLeavesPlayClean) {
  int calls = 0;
  ship->SetDeadCallback([&] { ++calls; });
  ship->OnHit(2000, {}, "dead");
  ship->OnHit(2000, {}, "dead");
  ship->Dead();
  EXPECT_TRUE(ship->IsDead());
  EXPECT_EQ(ship->deaths, 1);
  ship->Reset();
  ship->Dead();
  EXPECT_EQ(ship->deaths, 1);
  EXPECT_EQ(calls, 1);
  EXPECT_EQ(ship->ID(), -1);

  ship->SetDeadCallback([&] { ++calls; });
  ship->Reset(); // without a death
  EXPECT_EQ(calls, 2);
}

// Regeneration works in whole seconds: two of them in 2.5 s, each 10 % of 1000, lift 500 to 700.
// After death it must not bring HP back, or the ship would live again.
TEST_F(CharacterTest, ADeadOneDoesNotRegenerate) {
  ship->AddRegen(10);
  ship->ConsumeHP(500);
  Play(2.5);
  EXPECT_EQ(Hp(), 700);
  ship->Dead();
  Play(2);
  EXPECT_TRUE(ship->IsDead());
}

// The second TAKE_DAMAGE has the same owner, so it keeps the ID and the 20 % and only restarts the
// second, which now ends at 1.5 s. At 1.3 s a hit of 100 costs 120; at 1.6 s it costs 100 again.
// EXHAUSTED comes from another owner and runs on, halving the ship's own damage.
TEST_F(CharacterTest, BuffsCountWhileTheyLast) {
  const int first = ship->AddBuff(Buff(BuffTypeID::TAKE_DAMAGE, 20, 1));
  Play(0.5);
  EXPECT_EQ(ship->AddBuff(Buff(BuffTypeID::TAKE_DAMAGE, 99, 1)), first); // only begins again
  ship->AddBuff(Buff(BuffTypeID::EXHAUSTED, 50, 9, 2));
  Play(0.8);
  ship->Damaged(100);
  EXPECT_EQ(Hp(), 880);
  EXPECT_EQ(ship->CountDamage(100).ToDouble(), 50);
  Play(0.3);
  ship->Damaged(100);
  EXPECT_EQ(Hp(), 780);
  EXPECT_EQ(ship->CountDamage(100).ToDouble(), 50);
}

// The buff would last 100 s; the loss of its giver ends it at once.
TEST_F(CharacterTest, ALinkedBuffEndsWithWhoGaveIt) {
  TestShip* giver = Make({1, 0});
  auto buff = std::make_shared<BuffInfo>();
  buff->Init(BuffTypeID::DAMAGE, 30, 100, true);
  buff->SetOwner(giver);
  ship->AddBuff(buff);
  Play(0.1);
  EXPECT_EQ(ship->GetIncreaseDamage(), 30);
  giver->GetObject()->Destroy();
  Play(0.1);
  EXPECT_EQ(ship->GetIncreaseDamage(), 0);
}

// 500 of 1000 becomes 600 of 1200. On the way back 1 HP would shrink to 0.83, so it is held at 1
// and the end of a buff can't kill. A SPEED buff slows by its value and holds fire as long as it
// lasts.
TEST_F(CharacterTest, HpKeepsItsShareWhenTheMaximumChanges) {
  ship->ConsumeHP(500);
  ship->AddBuff(Buff(BuffTypeID::HP, 20, 1));
  EXPECT_EQ(ship->GetMaxHP().ToDouble(), 1200);
  EXPECT_EQ(Hp(), 600);
  ship->SetHp(1);
  Play(1.2);
  EXPECT_EQ(ship->GetMaxHP().ToDouble(), 1000);
  EXPECT_EQ(Hp(), 1); // never less than that
  ship->AddPermanentPercentHp(50);
  ship->AddBuff(Buff(BuffTypeID::SPEED, 50, 1));
  EXPECT_EQ(ship->GetMaxHP().ToDouble(), 1500);
  EXPECT_EQ(ship->Speed(), 3);
  EXPECT_TRUE(ship->IsHoldingFire);
  Play(1.2);
  EXPECT_EQ(ship->Speed(), 6);
  EXPECT_FALSE(ship->IsHoldingFire);
}

// The reductions add up to 130 %, which must take nothing away rather than give HP back.
TEST_F(CharacterTest, ReducedDamageIsLessAndNeverHeals) {
  ship->AddBaseReduceTakenDamage(30);
  ship->Damaged(100);
  EXPECT_EQ(Hp(), 930);
  ship->AddBaseReduceTakenDamage(100);
  ship->Damaged(100);
  EXPECT_EQ(Hp(), 930);
}

// In 0.55 s the guns with 0.5 s fire once each and the one with 0.2 s twice, at 0.2 and 0.4. One
// gun's shot doesn't delay another. After StopFire() the sum stays at 1 + 2.
TEST_F(CharacterTest, GunsThatAreReadyFireTogether) {
  std::vector<TestGun*> guns;
  for (const double reload : {0.5, 0.5, 0.2}) {
    auto* gun = Object::Make("Gun", ship->GetObject())->Add<TestGun>();
    gun->init(1, 1, 1, 0, 0, ship, true);
    gun->initReloadTime(reload);
    ship->m_MainParts.emplace_back(gun);
    guns.push_back(gun);
  }
  Play(0.55);
  EXPECT_EQ(guns[0]->shots, 1);
  EXPECT_EQ(guns[1]->shots, 1);
  EXPECT_EQ(guns[2]->shots, 2);
  ship->StopFire();
  Play(1);
  EXPECT_EQ(guns[0]->shots + guns[2]->shots, 3);
}

// Normal boosters end at 6 and super mode shows as 7. What is collected meanwhile goes to the
// previous value, with the same limit: 4 + 9 gives 6. Subtracting stops at 0.
TEST_F(CharacterTest, Boosters) {
  ship->SetCurrentBooster(5);
  ship->AddBooster(2);
  EXPECT_EQ(ship->GetCurrentBooster(), 6);
  ship->ChangeToSuper();
  ship->SetPreviousBooster(4);
  ship->AddBooster(9); // waits for the end of super mode
  EXPECT_EQ(ship->GetCurrentBooster(), 7);
  EXPECT_EQ(ship->GetPreviousBooster(), 6);
  ship->SubtractBooster(20);
  EXPECT_EQ(ship->GetCurrentBooster(), 0);
}

// The pool holds a single bar, so the first ship gets it and the second has to do without. The bar
// stays hidden until damage shows it and hides again after about 2 s. Reset() returns it, so one
// pull succeeds and the next finds nothing.
TEST_F(CharacterTest, HpBarsAreLentAndComeBack) {
  auto* bars = HpBarManager::Instance();
  bars->Init(1);
  CharacterInfo row;
  row.isShowHP = true;
  row.size = CharacterSize::LARGE;
  TestShip* other = Make({1, 0});
  for (TestShip* each : {ship, other}) {
    each->InitCharacterInfo(&row);
    each->InitSpecification(1000, 10, 6, 12, 0, 1);
  }
  ASSERT_TRUE(ship->m_HpBar);
  EXPECT_FALSE(other->m_HpBar);
  EXPECT_EQ(ship->m_HpBar->GetObject()->LocalScale(), Vec2(5, 0.4));
  EXPECT_FALSE(ship->m_HpBar->IsActive());
  ship->Damaged(500);
  EXPECT_TRUE(ship->m_HpBar->IsActive());
  EXPECT_EQ(ship->m_HpBar->GetCurrentPercentHP(), 50);
  Play(2.1);
  EXPECT_FALSE(ship->m_HpBar->IsActive());
  ship->Reset();
  EXPECT_TRUE(bars->PullHpBar(1));
  EXPECT_FALSE(bars->PullHpBar(1));
}

// The first step of 1.5 passes A at 0.2 and spends the remaining 1.3 on the way to B, so no
// movement is lost at a point. The last step ends exactly on B and doesn't overshoot.
TEST_F(CharacterTest, RunsThroughOrbitPoints) {
  Object* points[] = {Object::Make("A"), Object::Make("B")};
  points[0]->SetPosition({0, 0.2});
  points[1]->SetPosition({0, 2.2});
  ship->SetConstantSpeed(90); // 1.5 units a step
  bool isDone = false;
  ship->MoveByOrbits({points[0], points[1]}, [&] { isDone = true; });
  App::Step(false);
  EXPECT_NEAR(ship->Position().y, 1.5, 1e-9);
  EXPECT_EQ(ship->m_Orbits.size(), 1u);
  Play(0.1);
  EXPECT_EQ(ship->Position(), Vec2(0, 2.2));
  EXPECT_TRUE(isDone);
  EXPECT_EQ(ship->CurrentStateName(), "CharacterWaitState");
}

// The points lie 1 and 5 apart, so a pace by point instead of by length would miss y = 3 after one
// second. They are relative to the path's object, hence the end at {3, 6}. A path without points
// is done in its first step.
TEST_F(CharacterTest, RunsAlongASplineAtAnEvenPace) {
  auto* spline = Object::Make("Path")->Add<Spline>();
  spline->m_Points = {{0, 0}, {0, 1}, {0, 6}};
  spline->GetObject()->SetPosition({3, 0});
  EXPECT_NEAR(spline->Length(), 6, 0.3);
  bool isDone = false;
  ship->SetConstantSpeed(3);
  ship->MoveBySplineOrbit(spline, [&] { isDone = true; });
  Play(1);
  EXPECT_NEAR(ship->Position().y, 3, 0.3);
  EXPECT_FALSE(isDone);
  Play(1.2);
  EXPECT_TRUE(isDone);
  EXPECT_NEAR(Vec2::Distance(ship->Position(), {3, 6}), 0, 1e-9);

  spline->m_Points.clear();
  auto* empty = Object::Make("Empty")->Add<Spline>();
  isDone = false;
  ship->MoveBySplineOrbit(empty, [&] { isDone = true; });
  App::Step(false);
  EXPECT_TRUE(isDone);
}

TEST_F(CharacterTest, WandersAlongItsPath) {
  const std::vector<Vec2> path = {{0, 0}, {1, 0}, {2, 0}};
  const auto visits = [&](bool isClosed, const std::vector<Vec2>& points) {
    // The values set below replace what the setup chose, so each run starts at the first point.
    ship->OnMovePathSetup(0, points, false);
    ship->IsClosePath = isClosed;
    ship->IndexInPath = 0;
    ship->TargetMove = points[0];
    ship->SetPosition(points[0]);
    ship->GetFSM().ChangeState(CharacterMovePathState::Instance());
    // 10 units a step, so any point is reached within one step.
    ship->SetConstantSpeed(600);
    std::string visited;
    for (int i = 0; i < 7; ++i) {
      // Noted before the step, so the string begins with the start index.
      visited += std::to_string(ship->IndexInPath);
      App::Step(false);
    }
    return visited;
  };
  // A closed path jumps from the last index to 0. An open one turns round at its end and spends
  // two steps on index 0 when it comes back. A path of one point must not lead to an index outside
  // it.
  EXPECT_EQ(visits(true, path), "0120120");
  EXPECT_EQ(visits(false, path), "0121001");
  EXPECT_EQ(visits(false, {{1, 1}}), "0000000");
  ship->OnMovePathSetup(0, path, true);
  Play(1);
  EXPECT_EQ(ship->Position(), path.back()); // and stays there
}

// The hovering place has to stay within the offset of 0.1, however small that is.
TEST_F(CharacterTest, HoversEvenInANarrowPlace) {
  ship->m_HoverOffsetX = 0.1;
  ship->GetFSM().ChangeState(CharacterHoverState::Instance());
  Play(1);
  EXPECT_LE(std::abs(ship->m_HoveringPosition.x), 0.1);
}

// The ship holds its fire while it comes in, still at 0.3 s, and may shoot by 0.8 s, when it
// hovers.
TEST_F(CharacterTest, AppearsThenFires) {
  ship->SetPosition({2, 12});
  ship->GetFSM().ChangeState(CharacterAppearState::Instance());
  Play(0.3);
  EXPECT_TRUE(ship->IsHoldingFire);
  Play(0.5);
  EXPECT_FALSE(ship->IsHoldingFire);
  EXPECT_EQ(ship->CurrentStateName(), "CharacterHoverState");
}

// After 0.4 s the ship already faces its goal, but the callback waits for the full 0.5 s. It
// starts a second turn from inside the first one's end, which must not cancel it; both are over by
// 1.0 s.
TEST_F(CharacterTest, TurnsForItsTime) {
  int calls = 0;
  ship->RotateTo({1, 0}, 0.5, [&] {
    ++calls;
    ship->RotateTo({0, -1}, 0.5, [&] { ship->GetFSM().ChangeState(CharacterWaitState::Instance()); });
  });
  Play(0.4);
  EXPECT_EQ(calls, 0);
  EXPECT_NEAR(ship->GetObject()->LocalAngle(), -90, 1e-6);
  Play(0.7);
  EXPECT_EQ(calls, 1);
  // 180 and -180 are the same direction, so the sign is left out.
  EXPECT_NEAR(std::abs(ship->GetObject()->LocalAngle()), 180, 1e-6);
  EXPECT_EQ(ship->CurrentStateName(), "CharacterWaitState");
}

}
