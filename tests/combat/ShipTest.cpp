/*
 * Checks the player's ship in simulated battles: what hits cost it, how boosters, super mode,
 * ultimates and shields follow one another, and what happens when its machines are swapped. A test
 * creates a Battle, often with a function that prepares the profile first, then acts on the ship
 * and lets time pass with Wait, Steps or WaitFor. Hits are dealt directly through Hit, so their
 * order and strength are exact. Expected values are mostly derived from figures read at the start
 * of the test, not from fixed numbers.
 */
#include <gtest/gtest.h>

#include "combat/Battle.h"
#include "combat/enemies/Enemy.h"
#include "combat/entities/CameraController.h"
#include "combat/entities/CharacterStates.h"
#include "combat/player/CorePart.h"
#include "combat/player/SubPart.h"
#include "combat/player/WeaponMainShip.h"
#include "core/SimplePool.h"
#include "data/BuffInfo.h"
#include "data/GameData.h"
#include "engine/Camera.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/PhotonPlayerData.h"
#include "profile/ProfileManager.h"

namespace {

constexpr int kElectricCore = 4;

// The text names the kind of hit, and some kinds, such as "Laser" or "Rocket", ignore the damage
// given. An empty one is an ordinary hit.
void Hit(Fighter& ship, double damage, const char* info = "") { ship.OnHit(damage, ship.Position(), info); }
double Hp(Fighter& ship) { return ship.GetHP().ToDouble(); }
bool IsOut(Fighter& ship) { return ship.GetFSM().isInState(CharacterDeadState::Instance()); }

// A device item in the first slot that has one power.
std::function<void(PlayerProfile&)> Equip(AbilityType type, float value) {
  // Static, because the item keeps a pointer to it and the returned function reads it later. There
  // is just one, so a second call of Equip changes the power of the first as well.
  static AbilityPowerConfig config;
  config.abilityType = type;
  // The same value for each level, so the item's level doesn't matter.
  config.levelValues.fill(value);
  return [](PlayerProfile& profile) {
    const auto item = profile.AddDeviceItem(1);
    item->abilityPowers = {{.abilityType = config.abilityType, .abilityPowerConfig = &config}};
    profile.EquipMainDeviceItem(item, 0);
  };
}

}

// What a hit meets first takes it: shield, armour, boosters, hit points, the last chance.
TEST(Ship, HitsAreTakenInOrder) {
  Battle battle({.core = kElectricCore});
  Fighter& ship = battle.GetShip();
  const double hp = Hp(ship), armor = ship.GetCurrentArmor().ToDouble();
  // The amounts below rest on this. With 100 hit points the armour is 200.
  ASSERT_EQ(armor, 2 * hp);
  ship.SetBooster(3);

  ship.ActiveShield(1);
  Hit(ship, 10 * hp);
  EXPECT_EQ(ship.GetCurrentArmor().ToDouble(), armor) << "the shield takes everything";
  // The shield lasts one second, so the next hit finds it gone.
  battle.Wait(1.1);

  Hit(ship, hp / 2);
  EXPECT_EQ(ship.GetCurrentArmor().ToDouble(), armor - hp / 2);
  EXPECT_EQ(ship.GetCurrentBooster(), 3) << "armour spares the boosters";
  EXPECT_EQ(Hp(ship), hp);

  // With 100 hit points, 150 of armour are left and the hit is 175: the armour takes 150, and the
  // remaining 25 cost hit points and a booster.
  Hit(ship, armor - hp / 2 + hp / 4);
  EXPECT_EQ(ship.GetCurrentBooster(), 2);
  EXPECT_EQ(Hp(ship), hp * 3 / 4) << "only what the armour leaves";

  ship.IsHasLastChanceShield = true;
  // Deadly, as 75 of 100 hit points are left, but the last chance leaves a tenth of the full
  // amount and a shield, which takes the next hit.
  Hit(ship, hp);
  EXPECT_EQ(Hp(ship), hp / 10);
  Hit(ship, hp);
  EXPECT_FALSE(IsOut(ship)) << "the last chance shields";
  battle.Wait(5.1);
  // Whatever armour is left is added to the hit, so it is deadly once the shield has ended.
  Hit(ship, ship.GetCurrentArmor().ToDouble() + hp);
  EXPECT_TRUE(IsOut(ship)) << "once in a life";
}

TEST(Ship, SomeHitsTakeAShareOfTheShip) {
  Battle battle;
  Fighter& ship = battle.GetShip();
  const double hp = Hp(ship);
  ship.SetBooster(2);
  // The damage of 1 plays no part here. Of 300 hit points the laser takes a third, leaving 200,
  // the boss's body one percent, leaving 197, and "Rocket1" half, leaving 47. "Rocket" takes the
  // whole ship.
  Hit(ship, 1, "Laser");
  EXPECT_NEAR(Hp(ship), hp * 2 / 3, 1);
  Hit(ship, 1, "BossBody");
  EXPECT_NEAR(Hp(ship), hp * 2 / 3 - hp / 100, 1);
  Hit(ship, 1, "Rocket1");
  EXPECT_NEAR(Hp(ship), hp / 6 - hp / 100, 1);
  // Unlike ordinary hits, these have cost no booster.
  EXPECT_EQ(ship.GetCurrentBooster(), 2);
  Hit(ship, 1, "Rocket");
  EXPECT_TRUE(IsOut(ship));
}

TEST(Ship, AGunThatRamsItBehindAShieldHurts) {
  constexpr int kRow = 526, kRam = 5;
  Battle battle;
  Fighter& ship = battle.GetShip();
  const double hp = Hp(ship);
  Enemy* boss = SpawnEnemy({.name = "Boss26", .id = kRow, .position = ship.Position() + Vec2{0, 8}});
  boss->GetFSM().ChangeState(CharacterWaitState::Instance());
  // The boss waits and holds its fire, so the damage comes from the one gun that is fired by hand
  // below.
  boss->IsHoldingFire = true;
  MainPart& gun = *boss->m_MainParts[kRam];
  gun.ActiveCollider(true);
  battle.Steps(2);
  gun.Fire();
  EXPECT_TRUE(battle.WaitFor([&] { return Hp(ship) < hp; }, 2.5));
  EXPECT_TRUE(battle.WaitFor([&] { return !gun.IsHideOnRadar; }, 2)) << "it flies back";
}

TEST(Ship, EachSuperBombClearsTheViewAndIsGone) {
  Battle battle;
  Fighter& ship = battle.GetShip();
  ship.StopFire();
  // Counted before the first bomb. The same number after each press shows that the bomb has gone
  // back to its pool, and the second press that it can be used again.
  const int ready = SimplePool::GetPoolingObjectCount("SuperBoom");
  for (int press = 1; press <= 2; ++press) {
    const Ref<Enemy> enemy =
        PrepareEnemy({.name = "Enemy107", .id = 107, .position = ship.Position() + Vec2{4, 8}, .hp = 1e9});
    MarkInsideCamera(*enemy);
    battle.Wait(0.5);
    // With the ship's guns stopped the enemy survives this long, so it is the bomb that kills it.
    EXPECT_FALSE(enemy->IsDead()) << press;
    ship.ActiveSuperBoom();
    battle.Wait(1.1);
    EXPECT_TRUE(!enemy || enemy->IsDead()) << press;
    EXPECT_EQ(SimplePool::GetPoolingObjectCount("SuperBoom"), ready) << press;
  }
}

TEST(Ship, StaysInSightWhileABeamBurnsIt) {
  Battle battle;
  Fighter& ship = battle.GetShip();
  const double hp = Hp(ship);
  for (int step = 0; step < 60; ++step) {
    // Sixty hits of half a percent would cost 30 percent. The check below asks for more than 20,
    // which leaves room for some that don't count.
    Hit(ship, hp / 200);
    battle.Steps(1);
  }
  EXPECT_LT(Hp(ship), hp * 0.8);
  battle.Wait(2);
  // After two seconds the flashes are back in their pool, so its size tells how many were needed
  // at once: at most 4 for sixty hits.
  EXPECT_LE(SimplePool::GetPoolingObjectCount("ShipHit"), 4) << "flashes at a time";
}

TEST(Ship, NothingHurtsItWhileTheGameIsPaused) {
  Battle battle;
  Fighter& ship = battle.GetShip();
  const double hp = Hp(ship);
  Hub().SetPauseGame(true);
  // Each kind is tried, including the one that would otherwise take the whole ship.
  for (const char* kind : {"", "Laser", "BossBody", "Rocket1", "Rocket"}) Hit(ship, 2 * hp, kind);
  EXPECT_EQ(Hp(ship), hp);
  Hub().SetPauseGame(false);
  // The same hit is deadly once the game goes on, so it was the pause that held it off.
  Hit(ship, 2 * hp);
  EXPECT_TRUE(IsOut(ship));
}

TEST(Ship, ARocketTakesTheWholeShipAndPaysNothing) {
  Battle battle;
  Fighter& ship = battle.GetShip();
  const int kills = Profile().GetTotalDestroyedEnemy();
  Enemy* rocket = SpawnEnemy({.name = "EnemyRocket", .id = 242, .position = ship.Position() + Vec2{0, 1}});
  ASSERT_TRUE(rocket);
  EXPECT_TRUE(battle.WaitFor([&] { return IsOut(ship); }, 3));
  EXPECT_FALSE(rocket->IsActive());
  // The rocket perishes in the crash, but that is not counted as an enemy destroyed by the player.
  EXPECT_EQ(Profile().GetTotalDestroyedEnemy(), kills);
}

TEST(Ship, DuelsHaveRulesOfTheirOwn) {
  Battle battle;
  Fighter& ship = battle.GetShip();
  const double hp = Hp(ship);
  Hub().SetGodMode(true);
  Hit(ship, hp / 2);
  EXPECT_EQ(Hp(ship), hp);

  Profile().SetPlayMode(PlayMode::PM_PVP);
  // In a duel a hit takes 30 percent, though its damage is 1 and god mode is still on.
  Hit(ship, 1);
  EXPECT_NEAR(Hp(ship), hp * 0.7, 1) << "no gods here, and every hit counts the same";
  // A reference, so the checks below see the changes that the ship makes to it.
  const PhotonPlayerData& shown = *ProfileManager::Instance()->playerData;
  ship.TransformToSuper();
  ship.TransformToNextBooster();
  EXPECT_TRUE(shown.isSuper);
  Hit(ship, 1, "Rocket");
  EXPECT_FALSE(shown.isSuper);
  EXPECT_EQ(shown.shipHP, 0);
  Hub().SetGodMode(false);
}

TEST(Ship, BoostersLeadToSuperModeAndBack) {
  Battle battle;
  Fighter& ship = battle.GetShip();
  const BigNumber weak = ship.GetBaseDamage();
  // Two more than there are steps: the ordinary boosters end at 6.
  for (int booster = 1; booster <= 8; ++booster) {
    ship.TransformToNextBooster();
    EXPECT_EQ(ship.GetCurrentBooster(), std::min(booster, 6));
  }
  // Six boosters add 6 * 4 = 24 percent to the first value. They don't multiply, which would give
  // about 1.27.
  EXPECT_NEAR((ship.GetBaseDamage() / weak).ToDouble(), 1.24, 0.001) << "4 % for each";
  const double reload = ship.GetCurrentMainShipWeapon()->GetReloadTime();

  ship.TransformToSuper();
  EXPECT_EQ(ship.GetCurrentBooster(), 7);
  EXPECT_EQ(ship.GetCurrentMainShipWeapon()->GetReloadTime(), reload / 2);
  // Still on after 4.5 seconds and over after 5.5.
  battle.Wait(4.5);
  EXPECT_EQ(ship.GetCurrentBooster(), 7);
  battle.Wait(1);
  EXPECT_EQ(ship.GetCurrentBooster(), 6) << "it ends by itself";

  ship.SetBooster(2);
  ship.TransformToSuper();
  ship.TransformToNextBooster(); // waits for the end
  // Super mode began at booster 2 and one more was picked up meanwhile, so the ship comes out of
  // it with 3, and the hit takes none.
  Hit(ship, 1);
  EXPECT_EQ(ship.GetCurrentBooster(), 3) << "a hit ends it and takes no booster";
  EXPECT_EQ(ship.GetCurrentMainShipWeapon()->GetReloadTime(), reload);
}

TEST(Ship, RevivesWhole) {
  Battle battle;
  Fighter& ship = battle.GetShip();
  const double hp = Hp(ship), reload = ship.GetCurrentMainShipWeapon()->GetReloadTime();
  ship.TransformToSuper();
  // The ship dies in super mode, so a reload time that stayed halved would show after the return.
  Hit(ship, 1, "Rocket");
  ship.Disappear();
  EXPECT_FALSE(ship.IsActive());
  ship.Revive();
  EXPECT_TRUE(ship.IsActive());
  EXPECT_EQ(Hp(ship), hp);
  // The ship comes back with three boosters, although it had none before super mode.
  EXPECT_EQ(ship.GetCurrentBooster(), 3);
  EXPECT_EQ(ship.GetCurrentMainShipWeapon()->GetReloadTime(), reload) << "super mode died with the ship";
}

TEST(Ship, FollowsTheFinger) {
  Battle battle;
  Fighter& ship = battle.GetShip();
  for (const ControlMode mode : {ControlMode::DRAG, ControlMode::TOUCH}) {
    ship.SetControlMode(int(mode));
    battle.Press({0.5, 0.3});
    battle.Steps(30);
    // When dragged, the ship keeps the distance it had to the finger when the drag began. When
    // touched, it flies to a place 1 above the finger.
    const Vec2 offset = mode == ControlMode::DRAG ? ship.Position() - Camera::FromView({0.5, 0.3}) : Vec2{0, 1};
    battle.Move({0.8, 0.45}); // a third of the screen in one frame
    battle.Steps(5);
    EXPECT_LT(Vec2::Distance(ship.Position(), Camera::FromView({0.8, 0.45}) + offset), 0.02)
        << "a step of the scrolling sky";
    // The finger goes to the very edge of the view, but the ship must stop at 5.4.
    battle.Move({1, 0.45});
    battle.Steps(10);
    EXPECT_LE(ship.Position().x, 5.4);
    // The finger is lifted so that the next mode starts with a press of its own.
    battle.Release();
    battle.Steps(2);
  }
}

TEST(Ship, AnHpBonusOutlivesEveryRecount) {
  // The battle is a temporary and ends with this line, before the next one begins.
  const double plain = Hp(Battle().GetShip());
  Battle battle({}, Equip(AbilityType::HP, 20));
  Fighter& ship = battle.GetShip();
  EXPECT_EQ(Hp(ship), plain * 1.2);
  ship.TransformToNextBooster();
  EXPECT_EQ(ship.GetMaxHP().ToDouble(), plain * 1.2);
  const auto slow = std::make_shared<BuffInfo>();
  // A buff on the speed that runs out after 0.1 seconds, during the wait below. Neither it nor a
  // booster may drop the item's 20 percent.
  slow->Init(BuffTypeID::SPEED, 10, 0.1f, false, false);
  ship.AddBuff(slow);
  battle.Wait(0.2);
  EXPECT_EQ(ship.GetMaxHP().ToDouble(), plain * 1.2);
}

TEST(Ship, DodgesWithADeviceAlone) {
  Battle battle({}, Equip(AbilityType::DODGE, 100));
  Fighter& ship = battle.GetShip();
  const double hp = Hp(ship);
  battle.Wait(1); // until the core is ready to react
  Hit(ship, hp);
  EXPECT_EQ(Hp(ship), hp);
  // The dodge works through the core, which is blocking now, although the core itself brings no
  // such chance here.
  EXPECT_TRUE(ship.m_CorePart->IsBlocking());
}

TEST(Ship, WingmenGetTheirDamageBonus) {
  // Takes a temporary battle, which ends with the statement that made it, so two of them don't run
  // side by side.
  const auto increase = [](Battle&& battle) {
    std::vector<double> percents;
    for (const Ref<Character>& wingman : battle.GetShip().m_SubPart->GetSubFighter())
      percents.push_back(wingman->GetIncreaseDamage());
    return percents;
  };
  EXPECT_EQ(increase(Battle()), (std::vector<double>{0, 0}));
  EXPECT_EQ(increase(Battle({}, Equip(AbilityType::ALL_DAMAGE, 50))), (std::vector<double>{50, 50}));
  EXPECT_EQ(increase(Battle({.rank = 3})), (std::vector<double>{210, 210}))
      << "150 for the ranks S and SS, and 30 each from the ship's and the core's skill of that rank";
}

TEST(Ship, SwapsItsMachines) {
  Battle battle({}, [](PlayerProfile& profile) {
    for (const int ship : {7, 352}) profile.UnlockMachine(ship, PartType::MAIN);
    profile.UnlockMachine(6, PartType::SUB);
    profile.UnlockMachine(kElectricCore, PartType::COREPOWER);
  });
  Fighter& ship = battle.GetShip();
  // The first ship's values, to compare with after two swaps and the way back.
  const BigNumber damage = ship.GetCurrentMainShipWeapon()->GetDamage();
  const double hp = Hp(ship);

  ship.OnChangeFighterPart(7, PartType::MAIN);
  EXPECT_EQ(ship.m_MainParts.size(), 2);
  EXPECT_EQ(Profile().GetUsingPartID(PartType::MAIN), 7);
  ship.OnChangeFighterPart(352, PartType::MAIN);
  battle.Wait(0.5);
  ship.OnChangeFighterPart(1, PartType::MAIN);
  EXPECT_EQ(ship.GetCurrentMainShipWeapon()->GetDamage(), damage) << "as before";

  const Ref<Character> before = ship.m_SubPart->GetSubFighter()[0];
  ship.OnChangeFighterPart(6, PartType::SUB);
  battle.Wait(1);
  // The reference has become empty, so the old wingmen were destroyed and not just replaced in the
  // list.
  EXPECT_FALSE(before);
  ASSERT_EQ(ship.m_SubPart->GetSubFighter().size(), 2);
  EXPECT_LT(Vec2::Distance(ship.m_SubPart->GetSubFighter()[1]->Position(), ship.Position() + Vec2{1.5, -0.5}), 0.1);

  ship.OnChangeFighterPart(kElectricCore, PartType::COREPOWER);
  EXPECT_EQ(ship.GetCurrentArmor().ToDouble(), 2 * hp);
  Hit(ship, hp);
  ship.TransformToNextBooster();
  // The armour was 2 * hp and the hit took hp, so about hp is left. A recount that filled it up
  // again would exceed the limit.
  EXPECT_LT(ship.GetCurrentArmor().ToDouble(), 1.5 * hp) << "a booster doesn't mend it";
}

TEST(Ship, AFoundMachineIsNeverALoss) {
  Battle battle({.level = 30, .rank = 2}, [](PlayerProfile& profile) {
    for (const PartType type : {PartType::MAIN, PartType::SUB, PartType::COREPOWER})
      for (const int id : {2, 3}) profile.UnlockMachine(id, type);
    // The player's own wingmen number 3 are stronger than the level 30 of this battle, while the
    // other new machines are at level 1.
    profile.GetMachinePartById(3, PartType::SUB)->level = 35;
    profile.GetMachinePartById(3, PartType::SUB)->rank = 2;
  });
  Fighter& ship = battle.GetShip();
  const double hp = ship.GetMaxHP().ToDouble();
  // A machine found at level 1 is lent at the level of the one it replaces, here 30, while the
  // profile keeps level 1 and the old choice.
  for (const PartType type : {PartType::MAIN, PartType::SUB, PartType::COREPOWER})
    for (int time = 0; time < 2; ++time) { // the second time it finds what it was lent
      ship.OnChangeFighterPart(2, type);
      EXPECT_EQ(ship.GetCurrentPartLevel(type), 30);
      EXPECT_EQ(Profile().GetPartLevelByID(2, type), 1) << "the player's own stays as it was";
      EXPECT_EQ(Profile().GetUsingPartID(type), 1) << "and isn't chosen for the next flight";
    }
  // Since the lent machines match the old ones, the swaps have cost no hit points.
  EXPECT_EQ(ship.GetMaxHP().ToDouble(), hp);
  ship.OnChangeFighterPart(3, PartType::SUB);
  EXPECT_EQ(ship.GetCurrentPartLevel(PartType::SUB), 35);
  EXPECT_EQ(Profile().GetUsingPartID(PartType::SUB), 3) << "a stronger one is";
}

TEST(Ship, NewWingmenGetTheSameDamageBonus) {
  Battle battle({.core = 2, .level = 30, .rank = 3}, [](PlayerProfile& profile) {
    profile.UnlockMachine(2, PartType::SUB);
    profile.UnlockMachine(1, PartType::COREPOWER);
  });
  Fighter& ship = battle.GetShip();
  // Asks for the wingman at each call, because a swap replaces the wingmen and an old reference
  // would not show the new ones.
  const auto increase = [&ship] { return ship.m_SubPart->GetSubFighter()[0]->GetIncreaseDamage(); };
  const double before = increase();
  ship.OnChangeFighterPart(2, PartType::SUB);
  EXPECT_EQ(increase(), before);
  ship.OnChangeFighterPart(1, PartType::COREPOWER);
  EXPECT_EQ(increase(), before) << "the new core has the same skill for them";
}

TEST(Ship, AWonFightCanNoLongerBeLost) {
  Battle battle;
  Fighter& ship = battle.GetShip();
  Hub().OnBossDead();
  // The strongest kind of hit, right after the boss's death and before the win is declared, which
  // may take up to 3 seconds.
  Hit(ship, 1e9, "Rocket");
  Hit(ship, 1e9);
  EXPECT_EQ(Hp(ship), ship.GetMaxHP().ToDouble());
  EXPECT_TRUE(battle.WaitFor([] { return Hub().IsWon(); }, 3));
}

TEST(Ship, AnUltimateOutdoesAllBoosters) {
  for (const int main : {1, 2, 3, 4, 5, 6, 7, 8, 101, 352}) {
    // Runs a battle of its own for each measurement and returns the hit points that all enemies
    // have lost together.
    const auto damage = [main](bool isUltimate, const std::vector<double>& places) {
      Battle battle({.main = main, .level = 160, .rank = level_rank_L});
      Fighter& ship = battle.GetShip();
      std::vector<Ref<Enemy>> enemies;
      // With 1e9 hit points the enemies outlast the measurement, so their death doesn't cut the
      // sum short.
      for (const double x : places)
        enemies.emplace_back(
            SpawnEnemy({.name = "Enemy107", .id = 107, .position = ship.Position() + Vec2{x, 8}, .hp = 1e9}));
      // Ten seconds of shield cover the six that are measured, so hits on the ship can't change
      // its boosters.
      ship.ActiveBlueShield(10);
      isUltimate ? ship.ActiveUltimate() : ship.SetBooster(ship.GetMaxNormalBooster());
      battle.Wait(6);
      double sum = 0;
      for (const Ref<Enemy>& enemy : enemies) sum += (enemy->GetMaxHP() - enemy->GetHP()).ToDouble();
      return sum;
    };
    // One enemy straight ahead, then three side by side: the ultimate has to win against a single
    // target as well as a spread.
    for (const std::vector<double>& places : {std::vector<double>{0}, {0, 2.5, -2.5}})
      EXPECT_GT(damage(true, places), damage(false, places)) << "ship " << main << ", enemies " << places.size();
  }
}

// Whatever happens in which order, in the end all guns of the machines that fly are ready to fire.
TEST(Ship, ItsGunsNeverStayDead) {
  constexpr int kMains[] = {1, 3, 7, 352}, kSubs[] = {1, 6, 8}, kCores[] = {1, 3, kElectricCore};
  Battle battle({.main = 1, .level = 100, .rank = level_rank_L, .skill = 5}, [&](PlayerProfile& profile) {
    for (const int id : kMains) profile.UnlockMachine(id, PartType::MAIN);
    for (const int id : kSubs) profile.UnlockMachine(id, PartType::SUB);
    for (const int id : kCores) profile.UnlockMachine(id, PartType::COREPOWER);
  });
  Fighter& ship = battle.GetShip();
  Hub().GetCameraController()->m_Speed = 0;
  // The camera stands still and this enemy stays 40 away, so the long test isn't ended by a win.
  PrepareEnemy({.name = "Enemy107", .id = 107, .position = ship.Position() + Vec2{0, 40}}); // the level has no end
  // The upper bound of RandomInt is exclusive, so the size itself can be passed.
  const auto oneOf = [](const auto& ids) { return ids[RandomInt(0, int(std::size(ids)))]; };
  const std::pair<const char*, std::function<void()>> actions[] = {
      {"ship", [&] { ship.OnChangeFighterPart(oneOf(kMains), PartType::MAIN); }},
      {"wingmen", [&] { ship.OnChangeFighterPart(oneOf(kSubs), PartType::SUB); }},
      {"core", [&] { ship.OnChangeFighterPart(oneOf(kCores), PartType::COREPOWER); }},
      {"ultimate", [&] { ship.ActiveUltimate(); }},
      {"booster", [&] { ship.TransformToNextBooster(); }},
      {"super", [&] { ship.TransformToSuper(); }},
      {"skill", [&] { ship.ActiveCorePower(true, false); }},
      {"return", [&] {
         // Death, disappearance and return happen in this order with no time between them, as in
         // the test of reviving.
         ship.Dead();
         ship.Disappear();
         ship.Revive();
       }}};
  for (int round = 0; round < 12; ++round) {
    // Names the actions of this round for the failure message. The battle goes on from round to
    // round, so earlier ones may matter too.
    std::string story;
    for (int i = 0; i < 8; ++i) {
      const auto& [name, act] = actions[RandomInt(0, int(std::size(actions)))];
      story += std::string(" ") + name;
      act();
      // A random pause of up to two seconds lets an action fall into the middle of an earlier one,
      // such as a swap during an ultimate.
      battle.Wait(RandomFloat(0, 2));
    }
    battle.Wait(10.5); // the last ultimate is over
    // A copy, so adding the wingmen's guns doesn't change the ship's own list.
    std::vector<Ref<MainPart>> guns = ship.m_MainParts;
    for (const Ref<Character>& wingman : ship.m_SubPart->GetSubFighter())
      guns.insert(guns.end(), wingman->m_MainParts.begin(), wingman->m_MainParts.end());
    for (const Ref<MainPart>& gun : guns) {
      // The ship's first gun must be ready even without a skill. Others, the wingmen's first guns
      // included, are checked only if they have one.
      if (!gun->GetSpecialSkill_1() && gun != guns.front()) continue; // a second gun without its skill rests
      // Ends the ordinary reload, so a gun that is still not ready is held back by something else.
      gun->EndReload();
      EXPECT_TRUE(gun->IsReadyToShoot()) << gun->Name() << " after" << story;
    }
  }
}

TEST(Ship, AShieldIsNeverCutShortOrWasted) {
  Battle battle({.core = 3, .rank = level_rank_L});
  Fighter& ship = battle.GetShip();
  battle.Wait(0.2); // the core is ready
  ship.ActiveBlueShield(5);
  ship.ActiveUltimate();
  ship.ActiveCorePower(true, false); // for four seconds: in vain, so it costs nothing
  // The shield of 5 seconds and the core's of 4 would both have ended by now. That of the ultimate
  // lasts 10, and the shorter ones must not shorten it.
  battle.Wait(9.5);
  EXPECT_TRUE(ship.IsShielded()) << "for the ten seconds of the ultimate";
  battle.Wait(1);
  EXPECT_FALSE(ship.IsShielded());
  // The core's power works at once, because the use during the ultimate was not charged.
  ship.ActiveCorePower(true, false);
  EXPECT_TRUE(ship.IsShielded());
}

TEST(Ship, EveryMachineFires) {
  // Paired with the ships by position. There are ten ships and nine kinds of wingmen here, so 1
  // stands twice.
  const int subs[] = {1, 2, 3, 4, 5, 6, 7, 8, 299, 1};
  for (int i = 0; const int main : {1, 2, 3, 4, 5, 6, 7, 8, 101, 352}) {
    Battle battle({.main = main, .sub = subs[i++], .level = 45, .rank = 3, .skill = 3});
    // Cleared after the battle has been set up, so the check at the end covers the messages of the
    // fight.
    Log::Clear();
    std::vector<Ref<Enemy>> enemies;
    // The enemies stand 1.5 apart and can't be killed in this time. All three have to be hit, so a
    // machine that reaches only the middle one fails.
    for (const double x : {0.0, 1.5, -1.5})
      enemies.emplace_back(SpawnEnemy({.name = "Enemy107",
                                       .id = 107,
                                       .level = 45,
                                       .position = battle.GetShip().Position() + Vec2{x, 7},
                                       .hp = 1e9}));
    const auto hurt = [&enemies] {
      return std::ranges::count_if(enemies, [](const auto& enemy) { return enemy->GetHP() < enemy->GetMaxHP(); });
    };
    // The index was already advanced when the battle was created, so the wingmen of this round are
    // at i - 1.
    EXPECT_TRUE(battle.WaitFor([&] { return hurt() == 3; }, 8)) << "ship " << main << " with wingmen " << subs[i - 1];
    EXPECT_FALSE(Log::Has("empty reference") || Log::Has("has no element")) << "ship " << main;
  }
}
