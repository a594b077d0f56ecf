/*
 * Exercises the small craft that fly beside the player's ship: how many bullets they fire, what
 * their guns are worth, whom they hit and where they hang. Each test opens battles with a chosen
 * wingman and most reach its gun through GunOf. Where hits matter, Targets puts up enemies and
 * CountHurt reads the outcome from their hit points.
 */
#include <gtest/gtest.h>

#include "combat/Battle.h"
#include "combat/enemies/Enemy.h"
#include "combat/player/SubPart.h"
#include "combat/weapons/MainPart.h"
#include "data/BulletInfo.h"

namespace {

// One wingman answers for the others. The gun is an index from 0 into its main parts; wingmen 6, 7
// and 8 are asked for number 1 below.
MainPart& GunOf(Battle& battle, size_t gun = 0) {
  return *At(battle.GetShip().m_SubPart->GetSubFighter(), 1)->m_MainParts[gun];
}

// Enemies that stand still, hold fire and die late.
std::vector<Ref<Enemy>> Targets(Battle& battle, int count, double step) {
  std::vector<Ref<Enemy>> enemies;
  for (int i = 0; i < count; ++i) {
    // With a step of 1.2, six enemies stand at -3, -1.8, -0.6, 0.6, 1.8 and 3 beside the ship, all
    // 4 above it.
    const Vec2 place = battle.GetShip().Position() + Vec2{-3 + i * step, 4};
    enemies.emplace_back(PrepareEnemy({.name = "Enemy107", .id = 107, .position = place, .hp = 1e9}));
    // Marked by hand, because a test may fire before a single step has run.
    MarkInsideCamera(*enemies.back());
    enemies.back()->StopFire();
  }
  return enemies;
}

// An enemy hit several times counts once, so this tells how many were reached, not how often.
int CountHurt(const std::vector<Ref<Enemy>>& enemies) {
  return int(std::ranges::count_if(enemies, [](const auto& enemy) { return enemy->GetHP() < enemy->GetMaxHP(); }));
}

}

TEST(Wingman, CountsItsBulletsByTheShipsBooster) {
  const struct {
    int sub;
    // Indexed by booster, 0 to 8: wingman 1 at booster 5 fires 3 bullets. More isn't a rule, as 6
    // and 7 fall back to 1 at the last.
    std::array<int, 9> bullets;
  } cases[] = {{1, {1, 1, 1, 2, 2, 3, 3, 4, 4}},
               {2, {1, 1, 2, 2, 3, 3, 4, 5, 5}},
               {4, {2, 2, 3, 3, 4, 4, 5, 5, 6}},
               {6, {1, 1, 1, 2, 2, 2, 2, 3, 1}},
               {7, {1, 1, 2, 2, 3, 3, 3, 3, 1}}};
  for (const auto& [sub, bullets] : cases) {
    Battle battle({.sub = sub});
    for (int booster = 0; booster <= 8; ++booster) {
      battle.GetShip().SetCurrentBooster(booster);
      EXPECT_EQ(GunOf(battle).GetBulletAmount(), bullets[size_t(booster)]) << "wingman " << sub << ", " << booster;
    }
  }
}

TEST(Wingman, LightningLeapsToFourEnemiesAtMost) {
  Battle battle({.sub = 7, .skill = 1});
  battle.GetShip().StopFire();
  const auto enemies = Targets(battle, 6, 1.2);
  // No time passes between shot and count, so the leaps must all happen inside Fire. Six targets
  // leave two to be spared.
  GunOf(battle, 1).Fire();
  EXPECT_EQ(CountHurt(enemies), 4);
}

TEST(Wingman, ASingleBoltWaitsForAnEnemy) {
  Battle battle({.sub = 3});
  MainPart& gun = GunOf(battle);
  battle.Wait(3);
  // Still ready after the wait: with nobody to hit, the gun hasn't spent its shot. Once it has
  // hit, it must reload.
  EXPECT_TRUE(gun.IsReadyToShoot());
  const auto enemies = Targets(battle, 3, 1.2);
  battle.GetShip().StopFire();
  gun.Fire();
  EXPECT_EQ(CountHurt(enemies), 1);
  EXPECT_FALSE(gun.IsReadyToShoot());
}

TEST(Wingman, EachLevelOfItsSkillIsWorthItsPrice) {
  for (const auto& [sub, gun] : {std::pair{3, 0}, {6, 1}, {7, 1}, {8, 1}, {299, 0}}) {
    double last = 0;
    for (int skill = 1; skill <= 4; ++skill) {
      Battle battle({.sub = sub, .skill = skill});
      const double damage = GunOf(battle, size_t(gun)).GetDamage().ToDouble();
      EXPECT_GT(damage, last) << "wingman " << sub << ", skill level " << skill;
      last = damage;
    }
  }
}

TEST(Wingman, LightningGrowsAtTheLastLevelsToo) {
  const auto perPower = [](int level) {
    Battle battle({.sub = 299, .level = level});
    MainPart& gun = GunOf(battle);
    return gun.GetDamage().ToDouble() / gun.Owner()->m_BaseDamage.ToDouble();
  };
  // Dividing by the owner's base damage takes out the growth of the machine itself, leaving only
  // what the gun adds per point.
  EXPECT_NEAR(perPower(140) / perPower(80), 2.5, 0.05);
}

TEST(Wingman, TheLightningBeamBurnsOneEnemyAtATime) {
  Battle battle({.sub = 5});
  Fighter& ship = battle.GetShip();
  ship.StopFire();
  const auto enemies = Targets(battle, 2, 0.1); // in each other's place
  battle.Wait(2);
  EXPECT_EQ(CountHurt(enemies), 0) << "held like any other gun";
  ship.ResumeFire();
  // Naming the base class picks its StopFire, which silences the ship's guns only; the Fighter's
  // own, used above, holds the wingmen too.
  ship.Character::StopFire(); // the wingmen alone
  const double reload = GunOf(battle).GetReloadTime(), once = GunOf(battle).GetDamage().ToDouble();
  ASSERT_TRUE(battle.WaitFor([&] { return CountHurt(enemies) > 0; }, 2));
  // The first burn has just happened, and 2.5 reloads bring two more. The spare half keeps the
  // count of three away from the edge of a fourth.
  battle.Wait(reload * 2.5);
  double lost = 0;
  for (const Ref<Enemy>& enemy : enemies) lost += (enemy->GetMaxHP() - enemy->GetHP()).ToDouble();
  EXPECT_NEAR(lost / once, 6, 0.1) << "two beams, three times each";
}

TEST(Wingman, ChangesItsPlaceWithTheShip) {
  Battle battle;
  battle.Press({0.5, 0.2});
  battle.Steps(5);
  battle.Move({0.8, 0.3});
  battle.Wait(0.5);
  const auto& wingmen = battle.GetShip().m_SubPart->GetSubFighter();
  for (const Ref<Character>& wingman : wingmen) {
    const Vec2 place = wingman->Position() - battle.GetShip().Position();
    // The place is measured from the ship: 1.5 out to the wingman's side and 0.5 below.
    EXPECT_LT(Vec2::Distance(place, {wingman->Side() * 1.5, -0.5}), 0.05);
  }
}
