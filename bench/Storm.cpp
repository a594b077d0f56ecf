// A storm of bullets as the game flies, moves and draws them: 5,000 of them among 100 ships.

#include <box2d/b2_dynamic_tree.h>

#include "Figure.h"
#include "combat/weapons/Bullet.h"
#include "core/SpriteManager.h"
#include "data/ArtKit.h"
#include "engine/App.h"
#include "engine/Painter.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"

namespace {

// The ships and bullets that each step has to pair; BareLoop uses the same counts and radii, so
// that both sides of storm_ratio face the same crowd.
constexpr int kBullets = 5000, kShips = 100;
// The first two are half extents: places are drawn from minus to plus, a field of 10.8 by 19.2.
constexpr double kWide = 5.4, kHigh = 9.6, kShipRadius = 0.4, kBulletRadius = 0.12;

Vec2 Anywhere() { return {RandomFloat(-kWide, kWide), RandomFloat(-kHigh, kHigh)}; }

// Circles around the middle of the view.
class StormShip : public Component {
 public:
  void EachFrame() override {
    // At 40 degrees a second a full circle takes nine seconds.
    m_Angle += 40 * Time::Delta;
    SetPosition(m_Home + Vec2::FromAngle(m_Angle));
  }
  void FirstFrame() override { m_Home = Position(); }

 private:
  Vec2 m_Home;
  double m_Angle = 0;
};
REGISTER(StormShip)

class Storm {
 public:
  Storm() {
    App::Open({.hasWindow = false});
    ArtKit::Install();
    // A fixed seed gives each new storm the same places and speeds, so that runs can be compared.
    Random::Seed(1);
    for (int i = 0; i < kShips; ++i) {
      Object* ship = Object::Make("Ship");
      ship->SetLayer(9);
      ship->SetPosition(Anywhere());
      ship->Add<StormShip>();
      ship->Add<CircleTrigger>()->Radius = kShipRadius;
    }
    for (int i = 0; i < 800; ++i) Step(); // each bullet has died and come back
  }
  ~Storm() {
    SpriteManager::ClearPools();
    App::Close();
  }

  void Step() {
    // The dead are dropped before the refill, so that each step begins with all 5,000 in flight.
    std::erase_if(m_Bullets, [](const Ref<Bullet>& bullet) { return !bullet->IsActive(); });
    while (m_Bullets.size() < kBullets) m_Bullets.emplace_back(Shoot());
    App::Step(false);
  }

 private:
  static Bullet* Shoot() {
    static const std::string picture = "bullet_1";
    Object* object = SpriteManager::SpawnPool("Bullet_1");
    const Vec2 start = Anywhere();
    object->SetPosition(start);
    Bullet* bullet = object->Get<Bullet>();
    const double speed = RandomFloat(0.4, 1);
    bullet->InitBullet(1, speed, speed, speed, 0, 0, BulletType::STRAIGHT, IngameType::ENEMY, picture, 0, 0, 0);
    bullet->FireTowardTarget(start * 0.5); // slowly inwards, so that the view stays full
    return bullet;
  }

  std::vector<Ref<Bullet>> m_Bullets;
};

// The least that finding the same contacts can cost: a tree of the ships, asked by each bullet.
class BareLoop {
 public:
  BareLoop() {
    for (Vec2& ship : m_Ships) {
      ship = Anywhere();
      // The tree keeps the address of the ship, not a copy. That holds because m_Ships is an array
      // whose elements stay where they are as long as this object isn't moved.
      m_Proxies.push_back(m_Tree.CreateProxy(Box(ship, kShipRadius), &ship));
    }
    for (Vec2& bullet : m_Bullets) bullet = Anywhere();
  }

  void Step() {
    for (size_t i = 0; i < m_Ships.size(); ++i) {
      m_Ships[i] += Vec2{0.005, 0};
      m_Tree.MoveProxy(m_Proxies[i], Box(m_Ships[i], kShipRadius), b2Vec2_zero);
    }
    for (Vec2& bullet : m_Bullets) {
      bullet += Vec2{0.005, 0};
      // Query hands the callback nothing but a proxy, so the place of the asking bullet has to
      // wait here.
      m_Asking = bullet;
      m_Tree.Query(this, Box(bullet, kBulletRadius));
    }
  }

  // Overlapping boxes are only candidates; the circles decide. The reach is 0.4 + 0.12 = 0.52,
  // squared 0.2704, so a ship at a distance of 0.5 (0.25) counts. Returning true goes on to the
  // next ship, false would end the query at the first.
  bool QueryCallback(int32_t proxy) {
    const Vec2 ship = *static_cast<Vec2*>(m_Tree.GetUserData(proxy));
    constexpr double kReach = kShipRadius + kBulletRadius;
    m_Touching += (ship - m_Asking).SqrLength() <= kReach * kReach;
    return true;
  }
  size_t Touching() const { return m_Touching; }

 private:
  static b2AABB Box(Vec2 at, double radius) {
    return {{float(at.x - radius), float(at.y - radius)}, {float(at.x + radius), float(at.y + radius)}};
  }
  b2DynamicTree m_Tree;
  std::array<Vec2, kShips> m_Ships;
  std::array<Vec2, kBullets> m_Bullets;
  std::vector<int32_t> m_Proxies;
  Vec2 m_Asking;
  size_t m_Touching = 0;
};

FIGURE(storm_ratio, 2.3) {
  Storm storm;
  BareLoop bare;
  const double whole = Milliseconds(Count::WORK, 120, [&] { storm.Step(); }),
               least = Milliseconds(Count::WORK, 120, [&] { bare.Step(); });
  std::printf("a step of the storm takes %.2f ms, the bare loop %.2f ms\n", whole, least);
  // Without a single contact the bare loop is no yardstick, and the huge ratio shows it.
  return bare.Touching() > 0 ? whole / least : 1e9;
}

// The warm-up in the constructor lies before the first reading, so only steady flight is counted:
// 300 allocations would give 0.5 a step.
FIGURE(storm_allocations, 0) {
  Storm storm;
  const size_t before = Allocations();
  for (int i = 0; i < 600; ++i) storm.Step();
  return double(Allocations() - before) / 600;
}

// Nothing steps between the calls, so the same scene is painted each time, and the pixels are
// allocated outside the measured part.
FIGURE(storm_draw_ms, 16) {
  Storm storm;
  std::vector<uint32_t> pixels(540 * 960);
  return Milliseconds(Count::TIME, 10, [&] {
    Painter::Get().Paint();
    Painter::Get().Picture().Rasterise(pixels.data(), 540);
  });
}

}
