/*
 * Checks which triggers notice each other, in what order, and what rays hit. Make places an object
 * with a circle on a layer and, if it hears other layers, adds a Feeler that writes + for an
 * entry, a point for a stay and - for an exit. Heard lets steps of 1/60 s pass, then hands over
 * that text and empties it, so each check sees just what happened since the last.
 */
#include "engine/Trigger.h"

#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/Register.h"

namespace {

class Feeler : public Component {
 public:
  std::string Heard;
  bool LeavesAtOnce = false;
  void TriggerEntered(Trigger& other) override {
    Heard += "+" + other.Name();
    if (LeavesAtOnce) SetActive(false);
  }
  void TriggerStayed(Trigger&) override { Heard += "."; }
  void TriggerExited(Trigger& other) override { Heard += "-" + other.Name(); }
};
REGISTER(Feeler)

constexpr int kShip = 8, kEnemy = 9;

class TriggerTest : public testing::Test {
 protected:
  void SetUp() override { App::Open({.hasWindow = false}); }
  void TearDown() override { App::Close(); }

  // The last argument is a mask with one bit for each layer heard. With 0 there is no Feeler, so
  // don't pass such an object to Heard.
  static Object* Make(const char* name, Vec2 position, int layer, uint32_t hears = 0) {
    Object* object = Object::Make(name);
    object->SetLayer(layer);
    object->SetPosition(position);
    object->Add<CircleTrigger>()->SetHears(hears);
    if (hears) object->Add<Feeler>();
    return object;
  }
  static std::string Heard(Object* object, int steps = 1) {
    for (int i = 0; i < steps; ++i) App::Step();
    return std::exchange(object->Get<Feeler>()->Heard, "");
  }
};

TEST_F(TriggerTest, EnterStayAndExit) {
  Object* ship = Make("Ship", {0, 5000}, kShip, 1 << kEnemy);
  // Both circles have a radius of 0.5 and touch up to a distance of 1. So far from the origin,
  // 0.99 and 1.01 must still be told apart.
  Object* enemy = Make("Enemy", {0, 5000.99}, kEnemy);
  EXPECT_EQ(Heard(ship, 2), "+Enemy");
  // Six steps are 0.1 s, which holds five checks.
  EXPECT_EQ(Heard(ship, 6), "....."); // every 0.02 s
  enemy->SetPosition({0, 5001.01});
  EXPECT_EQ(Heard(ship, 2), "-Enemy");
  ship->SetActive(false);
  ship->SetPosition(enemy->Position());
  ship->SetActive(true); // switched on inside the other
  // Two steps may hold one check or two, so a stay that follows the entry is cut off.
  EXPECT_EQ(Heard(ship, 2).substr(0, 6), "+Enemy");
  ship->SetActive(false);
  ship->SetActive(true);
  // Switching off forgets the contact without an exit, so the same enemy enters anew.
  EXPECT_EQ(Heard(ship, 2).substr(0, 6), "+Enemy");
}

TEST_F(TriggerTest, WhoLeavesInAHandlerHearsNoMore) {
  Object* ship = Make("Ship", {}, kShip, 1 << kEnemy);
  ship->Get<Feeler>()->LeavesAtOnce = true;
  Make("First", {0.1, 0}, kEnemy);
  Make("Second", {0.2, 0}, kEnemy);
  // The ship switches itself off at the first entry, and the second, found in the same check, must
  // not be told.
  EXPECT_EQ(Heard(ship, 2), "+First");
  EXPECT_EQ(Heard(ship, 2), "");
}

TEST_F(TriggerTest, APositionSetAfterSpawningCounts) {
  Object* ship = Make("Ship", {}, kShip, 1 << kEnemy);
  // Made on top of the ship and moved away before a step runs. Contact is judged by the place at
  // the check.
  Make("Enemy", {}, kEnemy)->SetPosition({30, 0});
  EXPECT_EQ(Heard(ship, 3), "");
}

TEST_F(TriggerTest, RaysMeetTheNearestFirst) {
  Make("Far", {0, 8}, kEnemy);
  Object* wall = Object::Make("Wall");
  wall->SetLayer(kEnemy);
  wall->Add<BoxTrigger>()->Size = {4, 2};
  wall->SetPosition({0, 5});
  wall->SetAngle(90);
  Make("Elsewhere", {0, 2}, kShip);
  std::vector<RayHit> hits;
  // The direction has a length of 2, yet distances come back in plain units. Far was made first
  // but has to be listed second, and Elsewhere is on a layer that isn't asked for.
  CastRayAll({0, 0}, {0, 2}, 20, 1 << kEnemy, hits);
  ASSERT_EQ(hits.size(), 2u);
  EXPECT_EQ(hits[0].trigger->Name(), "Wall");
  // Turned by 90 degrees, the box is 2 wide and 4 high and starts at 5 - 2 = 3. Far starts at 8 -
  // 0.5.
  EXPECT_NEAR(hits[0].distance, 3, 1e-5);
  EXPECT_NEAR(hits[1].distance, 7.5, 1e-9);
  // The ray begins inside the wall, which counts as a hit at once.
  EXPECT_EQ(CastRay({0, 5.5}, {0, -1}, 20, 1 << kEnemy).distance, 0);
  EXPECT_FALSE(CastRay({0, 0}, {0, 1}, 2.9, 1 << kEnemy));
  EXPECT_TRUE(wall->Get<BoxTrigger>()->Contains({0.9, 6.9}));
  EXPECT_FALSE(wall->Get<BoxTrigger>()->Contains({1.1, 5}));
}

TEST_F(TriggerTest, ShapesOfAllKindsTouch) {
  Object* edge = Object::Make("Edge");
  edge->Add<EdgeTrigger>()->Points = {{-3, 0}, {0, 0}, {3, 3}};
  Object* roof = Object::Make("Roof");
  roof->Add<PolygonTrigger>()->Points = {{-1, 0}, {1, 0}, {0, 1}};
  // In the first place the boxes around the shapes overlap, but the roof's corner at (0.4, 0.5)
  // stays just above the rising line. In the others the outline crosses the edge.
  for (const auto& [place, isTouching] :
       {std::pair{Vec2{-0.6, 0.5}, false}, {Vec2{0, -0.5}, true}, {Vec2{2.5, 2}, true}}) {
    roof->SetPosition(place);
    EXPECT_EQ(roof->Get<Trigger>()->IsTouching(*edge->Get<Trigger>()), isTouching) << place.x << " " << place.y;
  }
}

}
