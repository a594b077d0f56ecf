/*
 * Checks the ship's main guns in simulated battles: the number, places, strength and looks of
 * their bullets, the special shots, and when guns must rest. Tests of a single shot stop the
 * ship's own fire, clear the air, call Fire by hand and read the result through Bullets. Without
 * the first two steps, bullets of other shots would be counted too. The tests of special shots
 * leave the ship firing and pick out bullets by the start of their names.
 */
#include <gtest/gtest.h>

#include <set>

#include "combat/Battle.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/player/MainShipPatterns.h"
#include "combat/player/Pickups.h"
#include "combat/player/SubPart.h"
#include "combat/player/WeaponMainShip.h"
#include "data/ArtKit.h"
#include "data/BulletInfo.h"
#include "data/PartInfo.h"
#include "data/SkillInfo.h"
#include "engine/Visuals.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"

namespace {

// The result is sorted by x, so index 0 is the leftmost bullet, which the formation test relies
// on. Bullets of enemies are included as well.
std::vector<Bullet*> Bullets() {
  std::vector<Bullet*> found;
  for (Object* root : Scene::Roots())
    for (Bullet* bullet : root->GetAllInChildren<Bullet>(false))
      if (bullet->IsActive()) found.push_back(bullet);
  std::ranges::sort(found, {}, [](const Bullet* bullet) { return bullet->Position().x; });
  return found;
}

void ClearBullets() {
  // Bullets returns a list of its own, so destroying them doesn't disturb the walk through the
  // scene.
  for (Bullet* bullet : Bullets()) bullet->Destroy();
}

}

TEST(MainGun, CountsItsBulletsByBooster) {
  const struct {
    int ship;
    // The index is the booster, from 0 to 10. Ship 1 with booster 2 fires 3 bullets.
    std::array<int, 11> bullets;
    // For ships 1 and 7 this is 100 divided by the number of bullets, rounded down: 6 bullets get
    // 16 each. Ships 101 and 352 get more: 9 bullets of 45 make 405 percent.
    std::array<int, 11> shares; // percent of the gun's damage
  } cases[] = {
      {1, {2, 3, 3, 4, 4, 5, 5, 6, 6, 6, 7}, {50, 33, 33, 25, 25, 20, 20, 16, 16, 16, 14}},
      {7, {2, 2, 4, 4, 6, 6, 6, 6, 6, 8, 8}, {50, 50, 25, 25, 16, 16, 16, 16, 16, 12, 12}},
      {101, {2, 3, 3, 4, 4, 5, 5, 6, 6, 8, 9}, {90, 80, 80, 70, 70, 60, 60, 55, 55, 50, 45}},
      {352, {2, 2, 4, 4, 4, 6, 6, 6, 6, 6, 6}, {90, 90, 70, 70, 70, 50, 50, 50, 50, 50, 50}},
  };
  for (const auto& [id, bullets, shares] : cases) {
    Battle battle({.main = id});
    Fighter& ship = battle.GetShip();
    ship.StopFire();
    WeaponMainShip& gun = *ship.GetCurrentMainShipWeapon();
    for (int booster = 0; booster <= 10; ++booster) {
      ClearBullets();
      ship.SetCurrentBooster(booster);
      gun.Fire();
      battle.Wait(0.3);
      const std::vector<Bullet*> fired = Bullets();
      EXPECT_EQ(fired.size(), bullets[size_t(booster)]) << "ship " << id << ", booster " << booster;
      EXPECT_EQ(gun.GetBulletInfo()->percentage, shares[size_t(booster)]) << "ship " << id << ", booster " << booster;
    }
  }
}

// Where the bullets of one shot stand, from the left, and what each hits for.
TEST(MainGun, FliesInFormation) {
  Battle battle({.main = 7});
  Fighter& ship = battle.GetShip();
  ship.StopFire();
  ship.SetCurrentBooster(2);
  ClearBullets();
  ship.GetCurrentMainShipWeapon()->Fire();
  // No time passes between the shot and this reading, so the bullets still stand at their starting
  // places and can be compared to within 1e-9.
  const Vec2 gun = ship.GetCurrentMainShipWeapon()->GetGunPos();
  const Vec2 places[] = {{-0.4, 0}, {-0.1, 0.4}, {0.1, 0.4}, {0.4, 0}};
  const std::vector<Bullet*> fired = Bullets();
  // The loop below reads four elements, so the test must stop here if there are fewer.
  ASSERT_EQ(fired.size(), 4);
  for (size_t i = 0; i < 4; ++i) EXPECT_LT(Vec2::Distance(fired[i]->Position() - gun, places[i]), 1e-9) << i;
  EXPECT_NEAR((fired[1]->GetDamage() / fired[0]->GetDamage()).ToDouble(), 1.4, 1e-9);
}

TEST(MainGun, ShotsLookStrongerEveryTenthLevelAndWithEachRank) {
  // Five levels with one rank change between them, then the remaining ranks at level 41: eight
  // steps in all, which must give eight different drawings.
  constexpr std::pair<int, int> kSteps[] = {{1, level_rank_A},    {11, level_rank_A}, {21, level_rank_A},
                                            {31, level_rank_A},   {41, level_rank_S}, {41, level_rank_SS},
                                            {41, level_rank_SSS}, {41, level_rank_L}};
  for (const int id : {1, 2, 4, 6, 7, 8, 101, 352}) {
    std::set<std::string> drawings;
    for (const auto& [level, rank] : kSteps) {
      Battle battle({.main = id, .level = level, .rank = rank});
      battle.GetShip().StopFire();
      ClearBullets();
      battle.GetShip().GetCurrentMainShipWeapon()->Fire();
      battle.Wait(0.1);
      ASSERT_FALSE(Bullets().empty()) << "ship " << id;
      // The drawing goes into the set, not the image's name, so two names with the same picture
      // count as one and fail the test.
      drawings.insert(ArtKit::Draw(Bullets().front()->Get<Sprite>()->Image.Name()));
    }
    EXPECT_EQ(drawings.size(), std::size(kSteps)) << "ship " << id;
  }
}

TEST(MainGun, GrowsWithItsLevel) {
  const PartInfo row{.SSS_IncreaseDamage = 2, .L_IncreaseDamge = 3};
  // Each level above 80 adds 2, up to 40 at level 100. From there each adds 3, so 101 gives 43 and
  // 140 gives 40 + 40 * 3 = 160, where it stays.
  const std::pair<int, int> cases[] = {{80, 0}, {81, 2}, {100, 40}, {101, 43}, {140, 160}, {150, 160}};
  for (const auto& [level, bonus] : cases) EXPECT_EQ(LateLevelDamage(row, level), BigNumber(bonus)) << level;
}

TEST(MainGun, ASpecialShotComesAfterItsCooldown) {
  Battle battle({.main = 1, .skill = 5});
  Fighter& ship = battle.GetShip();
  const double cooldown = ship.GetSpecialMainShipSkill_1()->currentValue;
  const auto isSpecial = [] {
    // The space at the end of the prefix keeps out names with a longer number, such as one that
    // starts with "Bullet_91".
    return std::ranges::any_of(Bullets(), [](Bullet* bullet) { return bullet->Name().starts_with("Bullet_9 "); });
  };
  // The special shot may come from one second before the end of the cooldown until half a second
  // after it.
  EXPECT_FALSE(battle.WaitFor(isSpecial, cooldown - 1));
  EXPECT_TRUE(battle.WaitFor(isSpecial, 1.5));
}

TEST(MainGun, SecondGunsWaitForTheirSkill) {
  for (const int skill : {0, 1}) {
    Battle battle({.main = 7, .sub = 6, .skill = skill});
    Fighter& ship = battle.GetShip();
    ship.StopFire();
    ship.ResumeFire(); // frees all others
    battle.Wait(0.1);
    MainPart *bombs = ship.m_MainParts[1].Get(), *beam = ship.m_SubPart->GetSubFighter()[0]->m_MainParts[1].Get();
    for (MainPart* gun : {bombs, beam}) {
      // With the reload ended, it is the skill that decides whether the gun is ready.
      gun->EndReload();
      EXPECT_EQ(gun->IsReadyToShoot(), skill > 0) << gun->Name();
    }
  }
}

TEST(MainGun, AllGunsRestAfterAWin) {
  Battle battle({.main = 7, .rank = level_rank_L, .skill = 1},
                [](PlayerProfile& profile) { profile.UnlockMachine(2, PartType::MAIN); });
  Fighter& ship = battle.GetShip();
  ship.ActiveUltimate();
  ship.AddPet(PetType::PET_6);
  battle.Wait(2);
  Hub().Level().IsWon = true;
  ship.Win();
  // A booster and another ship come after the win, and neither may start the guns again.
  ship.TransformToNextBooster(); // which the ship still picks up
  ship.OnChangeFighterPart(2, PartType::MAIN);
  battle.Wait(1.5);
  // What was still flying is removed, so a bullet found one second later was fired after the win.
  ClearBullets();
  battle.Wait(1);
  const auto isOurs = [](const Bullet* bullet) { return bullet->GetTargetType() == IngameType::ENEMY; };
  EXPECT_EQ(std::ranges::count_if(Bullets(), isOurs), 0);
}

// In super mode a special shot starts before the end of the ordinary one.
TEST(MainGun, ShotsMayOverlap) {
  Battle battle({.main = 2, .skill = 5});
  Fighter& ship = battle.GetShip();
  battle.Wait(ship.GetSpecialMainShipSkill_1()->currentValue - 2);
  ship.SetBooster(6);
  ship.TransformToSuper();
  std::vector<Bullet*> special;
  const auto isWhole = [&special] {
    // The list is filled anew at each check, so after the wait it holds the twelve bullets that
    // are compared below.
    special = Bullets();
    std::erase_if(special, [](const Bullet* bullet) { return !bullet->Name().starts_with("Bullet_10 "); });
    return special.size() == 12;
  };
  ASSERT_TRUE(battle.WaitFor(isWhole, 4));
  for (const Bullet* bullet : special)
    EXPECT_EQ(bullet->GetDamage().ToDouble(), special.front()->GetDamage().ToDouble());
  battle.Wait(5);
  EXPECT_EQ(ship.GetCurrentBooster(), 6);
}
