// The busiest fight that a level can show: 60 enemies keep 2,000 bullets in the air, and a ship shoots back.

#include "Figure.h"
#include "combat/enemies/Enemy.h"
#include "combat/weapons/MainPart.h"
#include "core/EventManager.h"
#include "core/SpriteManager.h"
#include "data/ArtKit.h"
#include "engine/App.h"
#include "engine/Painter.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "profile/ProfileManager.h"

namespace {

constexpr int kEnemies = 60, kBulletsOfFight = 2000;

// Stands in for the player's ship.
class FightShip : public Character {
 public:
  FIELDS(Character)
};
REGISTER(FightShip)

class CrowdedFight {
 public:
  CrowdedFight() {
    App::Open({.hasWindow = false});
    ArtKit::Install();
    Random::Seed(1);
    Object::Make("EventManager")->Add<EventManager>();
    Object::Make("GameManager")->Add<GameManager>()->SetEnabled(false); // only asked, not running
    Object::Make("ProfileManager")->Add<ProfileManager>()->SetEnabled(false);
    SimplePool::Preload(Template("Bullet_1"), kBulletsOfFight + 500, "Bullet_1");
    m_Enemies.resize(kEnemies);
    MakeShip();
    for (int i = 0; i < 3000; ++i) Step(); // pools and lists have grown to their size
  }
  ~CrowdedFight() {
    SpriteManager::ClearPools();
    App::Close();
  }

  void Step() {
    for (Ref<Enemy>& enemy : m_Enemies)
      if (enemy && !enemy->IsActive()) enemy = nullptr; // they leave after a while
    for (int i = 0; i < kEnemies; ++i)
      if (!m_Enemies[i]) m_Enemies[i] = Spawn(i);
    for (int i = 0; i < 4 && SimplePool::GetPoolingObjectCount("Bullet_1") > 500; ++i) {
      m_Enemies[m_Next++ % kEnemies]->m_MainParts[0]->Fire();
      ++m_Shots;
    }
    m_Gun->OnReloading();
    if (m_Gun->IsReadyToShoot()) {
      m_Gun->Fire();
      ++m_Shots;
    }
    App::Step(false);
  }
  int Shots() const { return m_Shots; }

 private:
  static Enemy* Spawn(int place) {
    Enemy* enemy =
        PrepareEnemy({.name = "Enemy109", .id = 109, .position = {-4.5 + place % 10, 2.0 + place / 10}, .hp = 1e12});
    MarkInsideCamera(*enemy);
    return enemy;
  }
  void MakeShip() {
    auto* ship = Object::Make("Ship")->Add<FightShip>();
    ship->SetPosition({0, -7});
    ship->SetIngameType(IngameType::MAIN_FIGHTER);
    ship->SetEnemyType(IngameType::ENEMY);
    ship->m_BaseDamage = 100;
    ship->RegisterInScene();
    Data gun;
    Data::Parse(R"({"base": "Gun", "MainPart": {}, "SPConeShoot1": {"IsFixedBulletAmount": true}})", gun);
    Templates::Add("FightGun", gun);
    m_Gun = Template("FightGun").Make(ship->GetObject())->Get<MainPart>();
    m_Gun->init(1, 1, 1, 0, 0, ship, true);
    m_Gun->ConfigBulletInfo();
    m_Gun->initReloadTime(0.1);
  }

  std::vector<Ref<Enemy>> m_Enemies;
  Ref<MainPart> m_Gun;
  size_t m_Next = 0;
  int m_Shots = 0;
};

FIGURE(fight_step_ms, 3) {
  CrowdedFight fight;
  return Milliseconds(Count::WORK, 120, [&] { fight.Step(); });
}

// For each shot, once the pools are warm.
FIGURE(fight_allocations, 0) {
  CrowdedFight fight;
  const size_t before = Allocations();
  const int shots = fight.Shots();
  for (int i = 0; i < 600; ++i) fight.Step();
  return double(Allocations() - before) / (fight.Shots() - shots);
}

// What the graphics card draws in one go; a change of the atlas page or of the clipping begins another.
FIGURE(fight_batches, 12) {
  CrowdedFight fight;
  Painter::Get().Paint();
  return double(Painter::Get().Picture().All().size());
}

}
