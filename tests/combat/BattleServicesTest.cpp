/*
 * Exercises the entity registry, the message dispatcher, the event bus and the camera controller
 * in an app without a window. Targets write what reaches them into one shared string; a test
 * provokes something, steps the app where time matters, and compares the string. Reading it
 * through Heard() also empties it, so a check sees just what came since the last one. The registry
 * is a singleton that outlives a single test, so the fixture clears it both before and after.
 */
#include <gtest/gtest.h>

#include "combat/entities/CameraController.h"
#include "combat/entities/Character.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/entities/MessageDispatcher.h"
#include "core/EventManager.h"
#include "engine/App.h"
#include "engine/Camera.h"
#include "engine/Register.h"
#include "engine/Time.h"

namespace {

std::string g_Heard;

std::string Heard() { return std::exchange(g_Heard, ""); }

// Flags stand in for a real fight: isDead decides what the registry sees, and leaves makes the
// target unregister in the middle of handling a message, when the sender may still be walking its
// list.
class TestTarget : public IngameObject {
 public:
  FIELDS(IngameObject)
  bool isDead = false, leaves = false;
  bool IsDead() override { return isDead; }
  bool HandleMessage(const Telegram& message) override {
    // Name, number of the message, space: target "a" that gets message 4 adds "a4 ".
    g_Heard += Name() + std::to_string(int(message.Msg)) + " ";
    if (leaves) UnregisterInScene();
    return true;
  }
  // Writes the fields directly, so no damage or death handling runs.
  void SetHp(double hp, double max = 100) { m_HP = hp, m_MaxHp = max; }
  void Hear() { g_Heard += Name() + " "; }
  // Adds a listener to the very signal that is being delivered. TheEventBus uses it to show that
  // the newcomer waits for the next trigger.
  void HearAndAsk() {
    Hear();
    EventManager::StartListening("Signal", this, &TestTarget::Hear);
  }
  void Fail() { throw std::runtime_error("a listener that fails"); }
};
REGISTER(TestTarget)

class BattleServicesTest : public testing::Test {
 protected:
  void SetUp() override {
    App::Open({.hasWindow = false});
    registry.ClearCharacterMap(); // of the last battle
    finder = Object::Make("Finder");
    // Throws away what an earlier test may have left unread.
    Heard();
  }
  void TearDown() override {
    registry.ClearCharacterMap();
    App::Close();
  }
  // Type, position and HP are set before the target registers. IsInSideCamera is switched on by
  // hand because the search for the weakest target passes over those without it.
  TestTarget* Make(const char* name, Vec2 position, double hp = 100, IngameType type = IngameType::ENEMY) {
    auto* target = Object::Make(name)->Add<TestTarget>();
    target->SetPosition(position);
    target->SetIngameType(type);
    target->SetHp(hp);
    target->IsInSideCamera = true;
    target->RegisterInScene();
    return target;
  }

  // Bound while the fixture is constructed, which is before SetUp opens the app.
  IngameEntityManager& registry = *IngameEntityManager::Instance();
  Object* finder = nullptr;
};

// With a, b and c at n, n+1 and n+2, the number of c is free again at once because it was the last
// one, so d gets n+2. The number of a lies further in and stays unused: e gets n+3. Whoever has
// left carries -1.
TEST_F(BattleServicesTest, IdsAreUsedAgainOnlyAtTheEnd) {
  TestTarget* a = Make("a", {});
  TestTarget* b = Make("b", {});
  TestTarget* c = Make("c", {});
  const int first = a->ID();
  EXPECT_EQ(b->ID(), first + 1);
  EXPECT_EQ(c->ID(), first + 2);
  c->UnregisterInScene();
  EXPECT_EQ(Make("d", {})->ID(), first + 2);
  a->UnregisterInScene();
  EXPECT_EQ(a->ID(), -1);
  EXPECT_EQ(Make("e", {})->ID(), first + 3);
  EXPECT_EQ(registry.GetEntityFromID(first), nullptr);
  registry.RemoveEntity(a); // not there, so nobody else leaves
  EXPECT_EQ(registry.GetEntityFromID(first + 1), b);
}

// Round r starts at index r and takes every third target, so rounds 0 to 2 together make each of
// the 300 leave and return once, and the later rounds repeat some. Afterwards every ID must still
// lead to its own target.
TEST_F(BattleServicesTest, ManyComeAndGo) {
  std::vector<TestTarget*> all;
  for (int i = 0; i < 300; ++i) all.push_back(Make("t", {double(i), 1}));
  for (int round = 0; round < 5; ++round)
    for (size_t i = round; i < all.size(); i += 3) {
      all[i]->UnregisterInScene();
      all[i]->RegisterInScene();
    }
  for (TestTarget* each : all) EXPECT_EQ(registry.GetEntityFromID(each->ID()), each);
  EXPECT_EQ(registry.GetAllEnemyByType(IngameType::ENEMY).size(), 300u);
  EXPECT_EQ(registry.GetNearestEnemy(finder), all[0]);
}

// first and second are both 3 away, so the order of registration decides. hidden is nearer but off
// the radar, and friendly counts as soon as its type changes, without registering again. Dead and
// destroyed targets drop out, which leaves second.
TEST_F(BattleServicesTest, TheNearestTarget) {
  EXPECT_EQ(registry.GetNearestEnemy(finder), nullptr);
  TestTarget* first = Make("first", {3, 0});
  Make("second", {-3, 0});
  TestTarget* hidden = Make("hidden", {1, 0});
  TestTarget* friendly = Make("friendly", {1, 0}, 100, IngameType::ALLIANCE);
  hidden->IsHideOnRadar = true;
  EXPECT_EQ(registry.GetNearestEnemy(finder), first); // the first of two at the same distance
  EXPECT_EQ(registry.GetNearestObject(finder, IngameType::ALLIANCE), friendly);
  friendly->SetIngameType(IngameType::ENEMY);
  EXPECT_EQ(registry.GetNearestEnemy(finder), friendly);
  friendly->isDead = true;
  first->GetObject()->Destroy();
  EXPECT_EQ(registry.GetNearestEnemy(finder)->Name(), "second");
}

// The two targets with 40 HP tie, and the one registered later wins; with it excepted, the other
// is found. The targets with 1 HP would beat both, but one is 0.01 out of range and the other is
// outside the camera.
TEST_F(BattleServicesTest, TheWeakestTarget) {
  Make("full", {1, 0});
  Make("weak", {2, 0}, 40);
  TestTarget* latest = Make("latest", {0, 5}, 40); // exactly at the range
  Make("far", {0, 5.01}, 1);
  Make("outside", {1, 0}, 1)->IsInSideCamera = false;
  EXPECT_EQ(registry.GetRandomWeakestEnemyInRanger(finder, 5), latest);
  const std::vector<IngameObject*> excepts = {latest};
  EXPECT_EQ(registry.GetRandomWeakestEnemyInRanger(finder, 5, &excepts)->Name(), "weak");
  EXPECT_EQ(registry.GetRandomWeakestEnemyInRanger(finder, 0.5), nullptr);
}

// If both near targets are equally likely, the chance that 200 draws miss one of them is 2 to the
// power of -199, so the test doesn't fail by bad luck.
TEST_F(BattleServicesTest, RandomTargetsStayInRange) {
  Make("near", {1, 0});
  Make("nearer", {0, 1});
  Make("far", {9, 0});
  std::map<std::string, int> drawn;
  for (int i = 0; i < 200; ++i) ++drawn[registry.GetRandomObjectInRanger(finder, IngameType::ENEMY, 2)->Name()];
  EXPECT_EQ(drawn.size(), 2u);
  EXPECT_EQ(drawn.count("far"), 0u);
}

// A second RegisterDrop for spawner 5 doesn't replace the first. EditDropMatch changes an existing
// entry but creates none, so spawner 6 still answers 0. Part items are kept apart from drops and
// go through the same steps.
TEST_F(BattleServicesTest, OnlyOneEnemyOfASpawnerOwesTheDrop) {
  registry.RegisterDrop(5, 2);
  registry.RegisterDrop(5, 1);
  EXPECT_EQ(registry.GetDropID(5), 2);
  registry.EditDropMatch(5, 0);
  registry.EditDropMatch(6, 1);
  EXPECT_EQ(registry.GetDropID(5) + registry.GetDropID(6), 0);
  registry.RegisterDropPartItem(5, 1);
  registry.EditDropMatchPartItem(5, 3);
  EXPECT_EQ(registry.GetDropPartItemID(5), 3);
  registry.UnregisterDropPartItem(5);
  EXPECT_EQ(registry.GetDropPartItemID(5), 0);
}

// Each receiver unregisters while the broadcast is running, and the next must still get its turn.
// The dead one hears nothing but remains registered, hence the final count of 1.
TEST_F(BattleServicesTest, ReceiversMayLeaveDuringABroadcast) {
  for (const char* name : {"a", "b", "c"}) Make(name, {})->leaves = true;
  Make("dead", {})->isDead = true;
  registry.SendMessageToAllEnemy({.Msg = MessageTypes::Msg_MoveOut});
  EXPECT_EQ(Heard(), "a4 b4 c4 ");
  EXPECT_EQ(registry.GetAllEnemyByType(IngameType::ENEMY).size(), 1u);
}

// A delay of 0 delivers within the call; the others wait for game time, in order of their due time
// and not of dispatch. Telegrams to b, who has left, and to an unknown ID vanish silently.
TEST_F(BattleServicesTest, TelegramsArriveInTime) {
  MessageDispatcher& post = *MessageDispatcher::Instance();
  const int a = Make("a", {})->ID();
  TestTarget* b = Make("b", {});
  post.DispatchMessage(0, -1, a, MessageTypes::Msg_MoveIn);
  EXPECT_EQ(Heard(), "a5 ");
  post.DispatchMessage(0.3, -1, a, MessageTypes::Msg_Chase);
  post.DispatchMessage(0.1, -1, a, MessageTypes::Msg_Follow);
  post.DispatchMessage(0.2, -1, b->ID(), MessageTypes::Msg_Dead);
  post.DispatchMessage(0.1, -1, 99999, MessageTypes::Msg_Dead);
  b->UnregisterInScene();
  // Sixty steps at scale 0 must not bring a telegram any nearer.
  Time::Scale = 0;
  for (int i = 0; i < 60; ++i) App::Step(false);
  EXPECT_EQ(Heard(), "");
  Time::Scale = 1;
  // 8 steps of 1/60 s are 0.13 s, enough for the delay of 0.1 but not 0.3. The 20 steps after them
  // reach 0.47 s.
  for (int i = 0; i < 8; ++i) App::Step(false);
  EXPECT_EQ(Heard(), "a1 ");
  for (int i = 0; i < 20; ++i) App::Step(false);
  EXPECT_EQ(Heard(), "a2 ");
}

// The first manager stays the instance. Names are case-sensitive, a listener that throws doesn't
// stop those after it, and registering twice means being called twice.
TEST_F(BattleServicesTest, TheEventBus) {
  Object::Make("Bus")->Add<EventManager>();
  auto* second = Object::Make("Second")->Add<EventManager>();
  EXPECT_NE(EventManager::Instance(), second);
  TestTarget* a = Make("a", {});
  TestTarget* b = Make("b", {});
  EventManager::StartListening("Signal", a, &TestTarget::HearAndAsk);
  EventManager::StartListening("Signal", a, &TestTarget::Fail);
  EventManager::StartListening("Signal", b, &TestTarget::Hear);
  EventManager::StartListening("Signal", b, &TestTarget::Hear);
  EventManager::TriggerEvent("Signal");
  EventManager::TriggerEvent("signal");
  EXPECT_EQ(Heard(), "a b b ");
  // One call removes both entries of b. What remains audible is the Hear that a added during the
  // first trigger.
  EventManager::StopListening("Signal", b, &TestTarget::Hear);
  EventManager::StopListening("Signal", a, &TestTarget::HearAndAsk);
  EventManager::TriggerEvent("Signal");
  EXPECT_EQ(Heard(), "a ");
  // Destroying the object is enough to end its listening; nobody calls StopListening for it.
  a->GetObject()->Destroy();
  EventManager::TriggerEvent("Signal");
  EXPECT_EQ(Heard(), "");
  EventManager::AddEventNextFrame([] { g_Heard += "1"; });
  EventManager::AddEventNextFrame([] { g_Heard += "2"; });
  EXPECT_EQ(Heard(), "");
  App::Step(false);
  EXPECT_EQ(Heard(), "12");
}

// The shake goes into Camera::Shaking and leaves Camera::Position() alone, so whatever is placed
// by the position isn't shaken. It passes 0.1 within half a second and has faded below 0.001 after
// two.
TEST_F(BattleServicesTest, TheCameraShakesAndComesToRest) {
  Object* object = Object::Make("Camera of the battle");
  auto* camera = object->Add<CameraController>();
  camera->m_Shaker = Object::Make("Shaker", object)->Add<Shaker>();
  camera->Shake(0.2); // before its first step
  App::Step(false);
  const Vec2 place = Camera::Position();
  // Stops the camera's own travel, so that the position can be compared exactly with place.
  camera->Stop();
  camera->Shake(0.2);
  double most = 0;
  for (int i = 0; i < 30; ++i) {
    App::Step(false);
    most = std::max(most, Camera::Shaking.Length());
  }
  EXPECT_GT(most, 0.1);
  EXPECT_EQ(Camera::Position(), place) << "only the picture shakes";
  for (int i = 0; i < 90; ++i) App::Step(false);
  EXPECT_LT(Camera::Shaking.Length(), 0.001);
  // Switching the object off clears the rest of the shake to exactly zero.
  object->SetActive(false);
  EXPECT_EQ(Camera::Shaking, Vec2());
}

// The direction is brought to length one: {0, 2} at speed 3 moves the camera by 3 in a second, not
// 6. A direction of zero has to give zero movement.
TEST_F(BattleServicesTest, TheCameraTakesItsBordersAlong) {
  Object* object = Object::Make("Camera");
  auto* camera = object->Add<CameraController>();
  camera->m_Direction = {0, 2}; // only the way counts
  camera->m_Speed = 3;
  for (int i = 0; i < 60; ++i) App::Step(false);
  EXPECT_NEAR(Camera::Position().y, 3, 1e-9);
  camera->Stop();
  App::Step(false);
  EXPECT_NEAR(Camera::Position().y, 3, 1e-9);
  camera->m_Direction = {};
  EXPECT_EQ(camera->GetMovement(), Vec2());
}

}
