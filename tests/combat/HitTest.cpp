/*
 * Checks what bullets do to those they meet, and who or what ends them. Place sets up a Victim
 * that writes its hits down as text, and Shoot sends a bullet of 100 damage at the origin; the
 * tests then let time pass and compare the text. Bullets come from a pool and are used again, so
 * what one life leaves behind could show up in the next. That is why the loops clear away both
 * bullets and victims before they go on.
 */
#include "ShotTest.h"
#include "combat/weapons/Areas.h"
#include "combat/weapons/Bullet.h"
#include "combat/weapons/BulletLooks.h"
#include "combat/weapons/HazardBullets.h"
#include "data/BuffInfo.h"
#include "engine/Camera.h"
#include "engine/Register.h"
#include "engine/Trigger.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProgress.h"
#include "profile/ProfileManager.h"

namespace {

// Writes down what hits it.
class Victim : public IngameObject {
 public:
  FIELDS(IngameObject)
  std::string hits;
  // The kind is what GetSubType answers and decides which damage bonus applies; -1 gets none.
  int kind = -1, buffs = 0;
  bool isDead = false;

  // The hits are only written down, so the hit points stay at 1000 and a share of 5 % is always
  // 50.
  Victim() { m_HP = m_MaxHp = 1000; }
  bool IsDead() override { return isDead; }
  int GetSubType() override { return kind; }
  int AddBuff(const std::shared_ptr<BuffInfo>&) override { return ++buffs; }
  // Someone who is already dead writes nothing, but the bullet can still be used up on them.
  void OnHit(const BigNumber& damage, Vec2, const std::string& info) override {
    if (!isDead) Write(damage, info);
  }
  // Damage by share of the hit points arrives through this overload, as a second hit marked
  // "more".
  void OnHit(const BigNumber& damage) override { Write(damage, "more"); }

 private:
  void Write(const BigNumber& damage, const std::string& info) {
    if (!hits.empty()) hits += ", ";
    hits += damage.ToString2() + (info.empty() ? "" : " ") + info;
  }
};
REGISTER(Victim)

class HitTest : public ShotTest {
 protected:
  void SetUp() override {
    ShotTest::SetUp();
    Object::Make("ProfileManager")->Add<ProfileManager>()->SetEnabled(false);
  }
  static Victim& Place(const char* tag, Vec2 position, int kind = -1) {
    Object* object = Object::Make(tag);
    object->SetTag(tag);
    object->SetLayer(object->Tag() == "Player" ? 8 : 9);
    object->SetPosition(position);
    auto* victim = object->Add<Victim>();
    victim->kind = kind;
    object->Add<CircleTrigger>();
    return *victim;
  }
  // The target is the side that the bullet hurts: ENEMY makes it the player's bullet, MAIN_FIGHTER
  // an enemy's. It starts at (0, -2) and flies straight up at a steady 10 units a second, so its
  // centre would reach the origin after 0.2 s.
  static Bullet& Shoot(IngameType target, int criticalChance = 0, int criticalDamage = 0) {
    Bullet& bullet = *SpriteManager::SpawnPool("Bullet_1")->Get<Bullet>();
    bullet.SetPosition({0, -2});
    bullet.RegisterInScene();
    bullet.InitBullet(100, 10, 10, 10, 0, 0, BulletType::STRAIGHT, target, "", 0, criticalChance, criticalDamage);
    bullet.InitUnitDamage(0, 0);
    bullet.FireTowardTarget({0, 0});
    return bullet;
  }
};

TEST_F(HitTest, WhatAnEnemyTakes) {
  // The figures start from 100. A critical hit adds its damage in percent, so 50 gives 150, while
  // 0 only adds the word. Of the two unit bonuses, 20 goes to kind 0 and gives 120, and 50 goes to
  // kind 3 and gives 150.
  const struct {
    const char* name;
    int kind, criticalChance, criticalDamage;
    std::function<void(Bullet&, Victim&)> prepare;
    const char* hits;
    bool isUsedUp;
  } cases[] = {
      {"a plain hit", -1, 0, 0, [](Bullet&, Victim&) {}, "100", true},
      {"a critical one is only called so", -1, 100, 0, [](Bullet&, Victim&) {}, "100 crit", true},
      {"unless it brings damage", -1, 100, 50, [](Bullet&, Victim&) {}, "150 crit", true},
      {"a bonus against the small", 0, 0, 0, [](Bullet& b, Victim&) { b.InitUnitDamage(20, 50); }, "120", true},
      {"a bonus against bosses", 3, 0, 0, [](Bullet& b, Victim&) { b.InitUnitDamage(20, 50); }, "150", true},
      {"no bonus without a kind", -1, 0, 0, [](Bullet& b, Victim&) { b.InitUnitDamage(20, 50); }, "100", true},
      {"a share of all hit points", -1, 0, 0, [](Bullet& b, Victim&) { b.SetMaxHPDamage(5); }, "100, 50 more", true},
      {"the dying stop it", -1, 0, 0, [](Bullet&, Victim& v) { v.isDead = true; }, "", true},
      {"whoever is above the view is safe", -1, 0, 0,
       [](Bullet& b, Victim& v) {
         // The bullet already flies upwards when it is moved here. In 0.3 s it covers 3 units and
         // passes the enemy at 9.3 without touching it.
         b.SetPosition({0, 8.5});
         v.SetPosition({0, 9.3});
       },
       "", false},
      {"other tags are safe", -1, 0, 0, [](Bullet&, Victim& v) { v.GetObject()->SetTag("Player"); }, "", false},
  };
  for (const auto& [name, kind, chance, critical, prepare, hits, isUsedUp] : cases) {
    Victim& enemy = Place("Enemy", {0, 0}, kind);
    Bullet& bullet = Shoot(IngameType::ENEMY, chance, critical);
    // Runs after Shoot, so that a case's settings come on top of those Shoot made.
    prepare(bullet, enemy);
    Play(0.3);
    EXPECT_EQ(enemy.hits, hits) << name;
    EXPECT_EQ(!bullet.IsActive(), isUsedUp) << name;
    if (bullet.IsActive()) bullet.Destroy();
    // The next case puts its enemy in the same place, where this one would be hit as well.
    enemy.GetObject()->Destroy();
  }
}

TEST_F(HitTest, PassingThroughWeakensForGood) {
  const Victim *first = &Place("Enemy", {0, 0}), *second = &Place("Enemy", {0, 2}), *third = &Place("Enemy", {0, 4});
  Shoot(IngameType::ENEMY).SetThroughTarget(true);
  Play(0.7);
  // The third hit is about a quarter of the second, not half of it: the weakening grows from hit
  // to hit.
  EXPECT_EQ(first->hits + " " + second->hits + " " + third->hits, "100 50 12");
}

TEST_F(HitTest, AmongAliensEachHitHalvesTheBullet) {
  MyProgress().SetPlayMode(PlayMode::PM_ALIEN);
  const Victim &first = Place("Enemy", {0, 0}), &second = Place("Enemy", {0, 2});
  Bullet& bullet = Shoot(IngameType::ENEMY);
  // Lets the bullet survive its first hit, so that it can reach the second enemy. The halving
  // comes from the play mode alone.
  bullet.SetCannotBeDestroy(true);
  Play(0.5);
  EXPECT_EQ(first.hits + " " + second.hits, "100 50");
}

TEST_F(HitTest, EnemyBulletsHurtOnlyThePlayer) {
  const Victim &enemy = Place("Enemy", {0, -1}), &player = Place("Player", {0, 0});
  // Certain to be critical with 50 % more, yet the player takes a plain 100. The enemy at -1 lies
  // on the way and is passed.
  const Bullet& bullet = Shoot(IngameType::MAIN_FIGHTER, 100, 50);
  Play(0.3);
  EXPECT_EQ(enemy.hits, "");
  EXPECT_EQ(player.hits, "100");
  EXPECT_FALSE(bullet.IsActive());
}

TEST_F(HitTest, WhoClearsWhoseBullets) {
  // The first two messages clear only bullets aimed at the player, the shield's only those aimed
  // at enemies. Protection helps against the aqua ball, but not against a general clearing.
  const struct {
    const char* message;
    IngameType target;
    bool isProtected, isCleared;
  } cases[] = {
      {"DestroyByClearBullet", IngameType::MAIN_FIGHTER, false, true},
      {"DestroyByClearBullet", IngameType::MAIN_FIGHTER, true, true},
      {"DestroyByClearBullet", IngameType::ENEMY, false, false},
      {"DestroyByAquaBall", IngameType::MAIN_FIGHTER, false, true},
      {"DestroyByAquaBall", IngameType::MAIN_FIGHTER, true, false},
      {"DestroyByAquaBall", IngameType::ENEMY, false, false},
      {"DestroyByEnemyShield", IngameType::ENEMY, false, true},
      {"DestroyByEnemyShield", IngameType::MAIN_FIGHTER, false, false},
  };
  for (const auto& [message, target, isProtected, isCleared] : cases) {
    Bullet& bullet = Shoot(target);
    bullet.SetCannotBeDestroy(isProtected);
    bullet.GetObject()->Call(message);
    EXPECT_EQ(!bullet.IsActive(), isCleared) << message;
    if (!isCleared) bullet.Destroy();
  }
}

TEST_F(HitTest, ZonesClearTheBulletsOfOneSide) {
  const struct {
    const char* zone;
    bool clearsPlayers, clearsEnemies;
  } cases[] = {{"BossShield", true, false}, {"ProtectZone", false, true}, {"PetClearBullet", false, true}};
  for (const auto& [zone, clearsPlayers, clearsEnemies] : cases) {
    Object* object = Object::Make("Zone");
    object->Add(*ClassInfo::Find(zone));
    object->Add<CircleTrigger>()->SetHears(1 << 11);
    // Both take the same way through the zone, one for each side, so only their side can make the
    // difference.
    const Bullet &ours = Shoot(IngameType::ENEMY), &theirs = Shoot(IngameType::MAIN_FIGHTER);
    Play(0.3);
    EXPECT_EQ(!ours.IsActive(), clearsPlayers) << zone;
    EXPECT_EQ(!theirs.IsActive(), clearsEnemies) << zone;
    object->Destroy();
    // A bullet that the zone spares ends by itself after about 6 seconds, so none is left for the
    // next zone.
    Play(7);
  }
}

TEST_F(HitTest, ASecondLifeOwesNothingToTheFirst) {
  int calls = 0;
  Victim& enemy = Place("Enemy", {0, 0});
  auto slowing = std::make_shared<BuffInfo>();
  slowing->Init(BuffTypeID::SPEED, 10, 1, false);
  // Loaded with everything that could stay behind: an explosion, two callbacks, a buff and the
  // passing through.
  Bullet& first = Shoot(IngameType::ENEMY);
  first.SetAoeDamage(50);
  first.SetImpactCallback([&] { ++calls; });
  first.SetExecuteCallback([&](Object*) { ++calls; });
  first.ApplyEffect(slowing);
  first.SetThroughTarget(true); // whose weakening comes a moment after the hit
  Play(0.18);
  ASSERT_EQ(enemy.hits, "100, 50"); // its explosion, too
  ASSERT_FALSE(first.IsActive());
  const int callsBefore = calls, buffsBefore = enemy.buffs;

  Bullet& second = Shoot(IngameType::ENEMY);
  // The test only means something if the pool hands out the very same bullet again.
  ASSERT_EQ(&second, &first);
  second.SetThroughTarget(true);
  Play(0.3);
  // One more plain 100: no second explosion, and no weakening left over from the first life.
  EXPECT_EQ(enemy.hits, "100, 50, 100");
  EXPECT_EQ(enemy.buffs, buffsBefore);
  EXPECT_EQ(calls, callsBefore);
  second.Destroy();
  second.Destroy(); // once more than needed
  // If the second Destroy had put the bullet into the pool twice, both calls would hand out the
  // same object.
  EXPECT_NE(SpriteManager::SpawnPool("Bullet_1"), SpriteManager::SpawnPool("Bullet_1"));
}

// The ship stands at the origin, where the game without one looks for it.
TEST_F(HitTest, SpecialBulletsFindTheShipAndEnd) {
  const Object* marker = Object::Make("Marker");
  // Each begin runs after the common InitBullet, which has set the damage of 100 and the side. The
  // hits are only the start of what the ship may write down, as some of these bullets go on
  // hurting; an empty text means that it must stay unhurt.
  const struct {
    const char* pool;
    Vec2 from;
    std::function<void(Bullet&)> begin;
    const char* hits; // the first of them
  } cases[] = {
      {"BulletBat", {2, 6}, [](Bullet& b) { b.As<BulletBat>()->InitBullet(); }, "100"},
      {"BulletBoss26", {2, 6}, [=](Bullet& b) { b.As<BulletBoss26>()->InitBullet(*marker); }, "100"},
      {"Bullet_14", {2, 6}, [](Bullet& b) { b.As<Bullet_14>()->SetState(1); }, "100, 100"},
      {"Bullet_19", {2, 6}, [](Bullet& b) { b.As<Bullet_19>()->InitBullet(); }, ""}, // marks a place, and nobody
      {"Bullet_21",
       {0, 6},
       [=](Bullet& b) { b.As<Bullet_21>()->InitBullet(*marker, IngameType::MAIN_FIGHTER); },
       "100"},
      {"Bullet_22", {2, 6}, [](Bullet& b) { b.As<Bullet_22>()->InitBullet(); }, "100"},
      {"Bullet_24", {0, 2}, [](Bullet& b) { b.As<Bullet_24>()->InitBullet(); }, "100, 100"},
      {"Bullet_27", {2, 6}, [](Bullet& b) { b.As<Bullet_27>()->InitBullet(); }, "100, 100"},
      {"Rocket1",
       {0, 6},
       [](Bullet& b) {
         b.FireTowardTarget({0, 0});
       },
       "0 Rocket1"},
      {"BulletTrail",
       {0, 6},
       [](Bullet& b) {
         b.FireTowardTarget({0, 0});
       },
       "100"}};
  for (const auto& [pool, from, begin, hits] : cases) {
    Victim& ship = Place("Player", {0, 0});
    Bullet& bullet = *Bullet::Take(pool, from);
    bullet.InitBullet(100, 5, 5, 0, 5, 0, BulletType::STRAIGHT, IngameType::MAIN_FIGHTER, "", 0, 0, 0);
    begin(bullet);
    // Longer than the flight takes, so whatever the bullet left in the air has to be gone as well.
    Play(8);
    EXPECT_TRUE(*hits ? ship.hits.starts_with(hits) : ship.hits.empty()) << pool << ": " << ship.hits;
    EXPECT_EQ(BulletsInTheAir(), 0u) << pool;
    ship.GetObject()->Destroy();
  }
}

TEST_F(HitTest, AnExplosionHurtsWhoeverComesNear) {
  // The player stands as near as the first enemy, only on the other side. The explosion passes
  // over it, because it hurts the side its bullet was meant for.
  Victim &near = Place("Enemy", {1, 0}), &far = Place("Enemy", {4, 0}), &player = Place("Player", {-1, 0});
  Victim& hit = Place("Enemy", {0, 0});
  Shoot(IngameType::ENEMY).SetAoeDamage(40);
  Play(0.5);
  EXPECT_EQ(hit.hits, "100, 40");
  EXPECT_EQ(near.hits, "40");
  EXPECT_EQ(far.hits + player.hits, "");
  Play(0.3);
  const Victim& late = Place("Enemy", {0.5, 0});
  // Gives the explosion time to harm the latecomer, if it still could, and to go back to its pool,
  // which then holds exactly one.
  Play(2.5);
  EXPECT_EQ(late.hits, "") << "nothing burns there any more";
  EXPECT_EQ(SimplePool::GetPoolingObjectCount("AoeExplosionEffect"), 1);
}

TEST_F(HitTest, ALimitedBulletKeepsItsSpeed) {
  Bullet& bullet = Shoot(IngameType::ENEMY); // never slower than 10, but for the limit
  bullet.LimitSpeed(0.3);
  Play(0.1);
  // Measured step by step, so a limit that holds only for a moment would show. The limit is a
  // share: 0.3 of 10 is 3 units a second.
  for (int step = 0; step < 4; ++step) {
    const double from = bullet.Position().y;
    Play(Time::kStep);
    EXPECT_NEAR(bullet.Position().y - from, 3 * Time::kStep, 1e-6);
  }
}

TEST_F(HitTest, ATailTakesItsColorAndItsLength) {
  auto* bullet = Bullet::Take("Bullet_5", {})->As<Bullet_5>();
  const Trail& tail = *bullet->GetObject()->GetAllInChildren<Trail>(false).front();
  bullet->SetTailColor({0, 1, 0});
  bullet->SetTailTime(0.7);
  EXPECT_EQ(tail.Tint, (Color{0, 1, 0}));
  EXPECT_EQ(tail.Seconds, 0.7);
}

TEST_F(HitTest, ABulletThatMissesEndsByItself) {
  Bullet& bullet = Shoot(IngameType::ENEMY);
  // The direction scales the speed, so a zero one leaves the bullet where it is. It can't leave
  // the view or meet anyone, and only its age, about 6 seconds, can end it.
  bullet.FireHalfMoon(Vec2{});
  Play(5.9);
  EXPECT_TRUE(bullet.IsActive());
  Play(0.2);
  EXPECT_FALSE(bullet.IsActive());
}

} // namespace
