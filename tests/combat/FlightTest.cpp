/*
 * Sends pooled bullets off in many ways of flying and checks where they get to. Take hands out a
 * bullet with known speeds, a case's lambda starts its flight, and Play or App::Step lets the time
 * pass. The expected places follow from those speeds, so a change in Take moves most of them. The
 * hunters are judged by how near they come, and the bouncing bullet by when it ends.
 */
#include "ShotTest.h"
#include "combat/weapons/Bullet.h"

namespace {

class FlightTest : public ShotTest {
 protected:
  // At the origin, with 6 units a second, between 3 and 12.
  static Bullet& Take(double accel = 0) {
    Bullet& bullet = *SpriteManager::SpawnPool("Bullet_1")->Get<Bullet>();
    bullet.RegisterInScene();
    bullet.InitBullet(10, 6, 12, 3, accel, 0, BulletType::STRAIGHT, IngameType::ENEMY, "", 0, 0, 0);
    return bullet;
  }
  static IngameObject* Target(Vec2 position) {
    auto* target = Object::Make("Target")->Add<DummyTarget>();
    target->SetPosition(position);
    return target;
  }
};

TEST_F(FlightTest, WhereEachFlightIsAfterATime) {
  const Vec2 up = Vec2::Up(), centre, aside(3, 4);
  const std::vector<Vec2> path = {Vec2(2, 0), Vec2(2, 2)};
  // Angles count anticlockwise from straight up: a wave at 90 goes to -x, a heading of 180 goes
  // down. With an acceleration of 12, the speed grows from 6 to its limit of 12 in half a second
  // over 4.5 units, and 6 more units follow, about 10.5. The quarter circle has a radius of 6 /
  // (pi / 2), about 3.82.
  const struct {
    const char* name;
    double accel, seconds;
    Vec2 place;
    std::function<void(Bullet&)> fly;
  } cases[] = {
      {"straight", 0, 0.5, {1.8, 2.4}, [&](Bullet& b) { b.FireTowardTarget(aside); }},
      {"up to its highest speed", 12, 1, {0, 10.55}, [&](Bullet& b) { b.FireTowardTarget(up); }},
      {"down to its lowest speed", -12, 1, {0, 3.35}, [&](Bullet& b) { b.FireTowardTarget(up); }},
      {"a quarter circle", 0, 1, {3.87, 3.77}, [&](Bullet& b) { b.FireArcFoward(up, 1, 90); }},
      {"a path, and parked at its end", 0, 2, {2, 2}, [&](Bullet& b) { b.OnBulletMovePathSetup(path); }},
      {"a wave that doesn't swing", 0, 0.5, {-3, 0}, [](Bullet& b) { b.ShotWave(90, 0, 40); }},
      {"a direction that scales the speed", 0, 0.5, {0, 6}, [&](Bullet& b) { b.FireHalfMoon(up * 2); }},
      {"along its heading", 0, 0.5, {0, -3}, [](Bullet& b) { b.OnPaintSetup(180); }},
      {"out before it comes back", 0, 1, {0, 6}, [&](Bullet& b) { b.FireBouncingType(up, centre, 2); }},
      {"back again", 0, 2, {0, 3.9}, [&](Bullet& b) { b.FireBouncingType(up, centre, 2); }},
      {"braked to a stop", 12, 1.4, {0, 1.45}, [&](Bullet& b) { b.OnBulletState2Setup(up, 1); }},
      {"a hunter that finds nobody", 0, 1, {-3, 5.196}, [](Bullet& b) { b.OnBulletMainShip4Setup(30); }},
      {"charging on the spot", 0, 0.3, {0, 0}, [&](Bullet& b) { b.ChargeAndChaseToTarget(Target(aside), 0.4); }},
  };
  for (const auto& [name, accel, seconds, place, fly] : cases) {
    Bullet& bullet = Take(accel);
    fly(bullet);
    Play(seconds);
    // Flights advance in steps, so they miss the ideal figures a little, such as 10.55 for 10.5.
    // The margin allows for that.
    EXPECT_LT(Vec2::Distance(bullet.Position(), place), 0.06)
        << name << ": " << bullet.Position().x << ", " << bullet.Position().y;
    bullet.Destroy();
  }
}

TEST_F(FlightTest, HuntersReachTheirTarget) {
  const std::pair<const char*, std::function<void(Bullet&, IngameObject*)>> cases[] = {
      {"chase", [](Bullet& b, IngameObject* target) { b.ChaseToTarget(target, 360, 0.2, 0); }},
      {"charge", [](Bullet& b, IngameObject* target) { b.ChargeAndChaseToTarget(target, 0.2); }},
      {"half chase", [](Bullet& b, IngameObject* target) { b.FireHalfChaseTarget(target, 240); }},
      {"mix", [](Bullet& b, IngameObject* target) { b.FireMix(target->GetObject()); }},
  };
  for (const auto& [name, fly] : cases) {
    IngameObject* target = Target({5, 7});
    Bullet& bullet = Take();
    bullet.SetFixedChasingTarget(true);
    fly(bullet, target);
    // Starts above the real distance of about 8.6. The smallest distance of the 180 steps counts,
    // not the last one, as a bullet may fly on past its target.
    double nearest = 100;
    for (int i = 0; i < 180; ++i) {
      App::Step(false);
      nearest = std::min(nearest, Vec2::Distance(bullet.Position(), target->Position()));
    }
    EXPECT_LT(nearest, 1.2) << name;
    bullet.Destroy();
  }
}

TEST_F(FlightTest, ABouncingBulletEndsInTheCentre) {
  Bullet& bullet = Take();
  bullet.FireBouncingType({0, 1}, {}, 2);
  Play(4);
  EXPECT_TRUE(bullet.IsActive());
  Play(0.5);
  EXPECT_FALSE(bullet.IsActive());
}

}
