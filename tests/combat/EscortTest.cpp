/*
 * Checks the helpers of the ship, its drones and its satellites, by what they do to an enemy that
 * doesn't shoot back. That enemy has so much HP that it outlasts the test, and the damage is what
 * is missing from it. Where a drone is to be judged alone, the ship has to stop firing first, or
 * its shots would be counted too. Times are checked from both sides: still there shortly before
 * the end, gone shortly after it.
 */
#include <gtest/gtest.h>

#include "combat/Battle.h"
#include "combat/enemies/Enemy.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/player/PetStates.h"
#include "combat/player/Pickups.h"
#include "combat/player/SatellitePart.h"
#include "combat/weapons/Bullet.h"
#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Camera.h"
#include "engine/Log.h"
#include "game/GameManager.h"

namespace {

// Marked as inside the camera by hand, so that it doesn't have to fly in first. The offset is from
// the ship, so {0, 7} is straight ahead of it.
Ref<Enemy> Target(Battle& battle, Vec2 fromShip) {
  const Ref<Enemy> enemy =
      PrepareEnemy({.name = "Enemy107", .id = 107, .position = battle.GetShip().Position() + fromShip, .hp = 1e9});
  MarkInsideCamera(*enemy);
  enemy->StopFire();
  return enemy;
}

double HpLeft(const Ref<Enemy>& enemy) { return enemy->GetHP().ToDouble(); }

}

// Each flies out, strengthens the ship, hurts an enemy by itself and is gone after its time; the pause doesn't count.
TEST(Escort, EveryDroneServesForFifteenSeconds) {
  Battle battle;
  Fighter& ship = battle.GetShip();
  Hub().SetGodMode(true); // the level goes on around it
  ship.StopFire();
  Log::Clear();
  for (const PetType type :
       {PetType::PET_1, PetType::PET_2, PetType::PET_3, PetType::PET_4, PetType::PET_5, PetType::PET_6}) {
    const Ref<Enemy> enemy = Target(battle, {0, 7});
    const double before = ship.GetAllAttackSpeedBuff();
    ship.AddPet(type);
    ASSERT_TRUE(ship.HasDrone()) << int(type);
    EXPECT_GT(ship.GetAllAttackSpeedBuff(), before) << int(type);
    Hub().SetPauseGame(true);
    // Longer than a drone serves, so it would be gone afterwards if the pause counted.
    battle.Wait(20);
    Hub().SetPauseGame(false);
    ASSERT_TRUE(ship.HasDrone()) << int(type);
    for (int second = 0; second < 14; ++second) {
      // Brought back in front of the ship every second, so that the drone has a target all the
      // time.
      if (enemy) enemy->SetPosition(ship.Position() + Vec2{0, 7});
      battle.Wait(1);
    }
    EXPECT_TRUE(ship.HasDrone()) << int(type);
    if (type != PetType::PET_1) EXPECT_LT(HpLeft(enemy), 1e9) << int(type); // which fetches pickups
    // Makes 16.5 seconds in all, past the fifteen. The bonus has to go with the drone, back to
    // exactly the value from before.
    battle.Wait(2.5);
    EXPECT_FALSE(ship.HasDrone()) << int(type);
    EXPECT_EQ(ship.GetAllAttackSpeedBuff(), before) << int(type);
    enemy->Execute();
  }
  for (const char* fault : {"failed", "has no", "names \""}) EXPECT_FALSE(Log::Has(fault)) << fault;
}

TEST(Escort, SatellitesFightForTheShipAndAreThrownAway) {
  for (const int main : {1, 2, 3, 4, 5, 6, 7, 8, 101, 352}) {
    Battle battle({.main = main, .rank = level_rank_SSS});
    Fighter& ship = battle.GetShip();
    const auto count = [] { return IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::SATELLITE).size(); };
    // Expected to run out of time: the charge isn't full after 15 seconds, but has to be within
    // the 6 that follow.
    EXPECT_FALSE(battle.WaitFor([&] { return ship.SatellitePart()->IsFullCharge(); }, 15));
    EXPECT_TRUE(battle.WaitFor([&] { return ship.SatellitePart()->IsFullCharge(); }, 6)) << main;
    const Ref<Enemy> enemy = Target(battle, {0, 5});
    ship.ActiveUltimate();
    // Counted right after the launch. After 9 seconds none may be missing, after 12.5 none may be
    // left.
    const size_t flying = count();
    EXPECT_GE(flying, 4u) << main;
    battle.Wait(9);
    EXPECT_EQ(count(), flying) << main;
    EXPECT_LT(HpLeft(enemy), 1e9) << main;
    battle.Wait(3.5);
    EXPECT_EQ(count(), 0u) << main;
  }
}

TEST(Escort, ADroneThatOnlyThinksStaysUntilItIsCalledToTheMiddle) {
  Battle battle;
  battle.GetShip().AddPet(PetType::PET_1);
  battle.Steps(2);
  Pet& drone = *IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::PET).front()->As<Pet>();
  drone.GetFSM().ChangeState(PetThinkingState::Instance());
  // Compared in view coordinates, so that a moving camera doesn't look like a moving drone.
  const Vec2 place = Camera::ToView(drone.Position());
  battle.Wait(1);
  EXPECT_LT(Vec2::Distance(Camera::ToView(drone.Position()), place), 1e-6);
  const double middle = Camera::Position().y;
  drone.OnPetStartFollowing();
  for (int step = 0; step < 300; ++step) {
    // Called by hand before each of the 300 steps, which make 5 seconds, to bring the drone to the
    // middle.
    drone.OnPetFollowingCamera();
    battle.Steps(1);
  }
  EXPECT_NEAR(drone.Position().y, middle, 1.1);
}

TEST(Escort, DronesKeepUpWithTheShipsOfTheirTime) {
  constexpr double kSeconds = 12;
  const struct {
    Battle::Ship ship;
    int drone; // its level
  } times[] = {{{.level = 10, .rank = level_rank_S}, 1}, {{.level = 100, .rank = level_rank_SSS}, 5}};
  for (const auto& [machines, level] : times) {
    double ship = 0;
    // The 0 has to come first, because its damage is the measure for the others: if the ship alone
    // does 300000, each drone must do more than 10000.
    for (const int drone : {0, 1, 2, 3, 4, 5}) { // 0: the ship alone
      Battle battle(machines, [&](PlayerProfile& profile) {
        if (!drone) return;
        // Unlocked before its level is set, since GetDrone is used without a check.
        profile.UnlockDrone(drone);
        profile.GetDrone(drone)->level = level;
      });
      Hub().SetGodMode(true);
      const Ref<Enemy> enemy = Target(battle, {0, 7});
      if (drone) battle.GetShip().StopFire();
      if (drone) battle.GetShip().AddPet(PetType(drone - 1));
      for (int step = 0; step < kSeconds * 10; ++step) {
        enemy->SetPosition(battle.GetShip().Position() + Vec2{0, 7});
        battle.Wait(0.1);
      }
      const double damage = 1e9 - HpLeft(enemy);
      if (drone)
        EXPECT_GT(damage, ship / 30) << "drone " << drone << " of level " << level;
      else
        ship = damage;
    }
  }
}
