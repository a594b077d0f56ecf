/*
 * Plays bosses of the campaign from the moment they may fire and checks how their guns, phases and
 * parts depend on each other. Duel spawns the boss, waits for it and hooks into its guns, so that
 * each shot adds the gun's index to a string. Tests shoot guns off, let time pass and compare that
 * string or the boss's state. The numbers of the guns are their places in m_MainParts.
 */
#include <gtest/gtest.h>

#include "Stage.h"
#include "combat/enemies/EyeEnemies.h"
#include "combat/entities/CharacterStates.h"
#include "combat/weapons/Bullet.h"
#include "combat/weapons/MainPart.h"
#include "engine/Camera.h"
#include "engine/Visuals.h"

namespace {

// A boss that has just arrived, and what its guns have fired since.
class Duel : public Stage {
 public:
  // Number 2 gives "Boss2" with 502 as the third argument of Spawn.
  explicit Duel(int number) : boss(Spawn("Boss" + std::to_string(number), {0, 16}, 500 + number)) {
    EXPECT_TRUE(WaitFor([&] { return !boss->IsHoldingFire; }, 20));
    // The callbacks hold a pointer to this Duel, so it has to stay where it was built.
    for (size_t i = 0; i < boss->m_MainParts.size(); ++i)
      boss->m_MainParts[i]->AddStartShootEvent(
          [this, i] { m_Fired += (m_Fired.empty() ? "" : " ") + std::to_string(i); });
  }
  MainPart& Gun(int i) const { return *boss->m_MainParts[size_t(i)]; }
  // Twice the full HP, so that a single hit is enough. The guns fall in the order given.
  void ShootOff(std::initializer_list<int> guns) {
    for (const int gun : guns) Gun(gun).OnHit(Gun(gun).GetMaxHp() * 2);
  }
  // A gun that has no HP yet isn't dead, but it can't be aimed at either.
  bool IsTarget(int gun) const { return Gun(gun).GetMaxHp() > 0 && !Gun(gun).IsDead(); }
  // Forgets earlier shots first, so the result covers just these seconds, as in "3 4".
  std::string After(double seconds) {
    m_Fired.clear();
    Wait(seconds);
    return m_Fired;
  }

  Ref<Enemy> boss;

 private:
  std::string m_Fired;
};

}

// Five of the six small guns aren't enough, as the wait of 5 s shows; the loss of gun 5 starts the
// change. Then guns 6 to 11 must all fall, and the boss lives until the last of them.
TEST(CampaignBossTest, TheWheelSinksAndOpensWhenItsSmallGunsAreGone) {
  Duel duel(2);
  duel.boss->OnHit(duel.boss->GetMaxHP() * 2, {}, "");
  EXPECT_FALSE(duel.boss->IsDead()) << "its body can't be hurt";
  duel.ShootOff({0, 1, 2, 3, 4});
  duel.Wait(5);
  EXPECT_FALSE(duel.IsTarget(8));
  duel.ShootOff({5});
  EXPECT_EQ(duel.After(4), "") << "it doesn't fire while it transforms";
  EXPECT_TRUE(duel.WaitFor([&] { return duel.IsTarget(8); }, 5));
  duel.ShootOff({6, 7, 8, 9, 10});
  EXPECT_FALSE(duel.boss->IsDead()) << "a plate still stands";
  duel.ShootOff({11});
  EXPECT_TRUE(duel.boss->IsDead());
}

TEST(CampaignBossTest, AllIsSilentWhileTheRayLaunchesItsMissiles) {
  Duel duel(3);
  EXPECT_TRUE(duel.WaitFor([&] { return !duel.boss->GetFSM().isInState(CharacterHoverState::Instance()); }, 20));
  EXPECT_EQ(duel.After(2.9), "");
  EXPECT_EQ(duel.After(0.2), "3 4");
  EXPECT_EQ(duel.After(1.8), "");
  duel.Wait(0.2);
  EXPECT_TRUE(duel.boss->GetFSM().isInState(CharacterHoverState::Instance()));
}

// Five of the six eyes die, and the last must still light its beam three times.
TEST(CampaignBossTest, TheRaysLastEyeFightsOn) {
  constexpr double kBeam = 3, kLongestRest = 5.5; // seconds
  Duel duel(3);
  duel.ShootOff({0, 1, 2});
  duel.ShootOff({3, 4});
  const std::vector<Enemy121*> eyes = duel.boss->GetObject()->GetAllInChildren<Enemy121>();
  ASSERT_EQ(eyes.size(), 6u);
  for (size_t i = 1; i < eyes.size(); ++i) eyes[i]->Dead();
  const Line* beam = eyes[0]->GetInChildren<Line>();
  for (int time = 0; time < 3; ++time) {
    // A width above zero means that the beam is on. The wait of kBeam then lets it go out, so the
    // next round finds a new one.
    EXPECT_TRUE(duel.WaitFor([beam] { return beam->Width > 0; }, kLongestRest));
    duel.Wait(kBeam);
  }
}

// HasAnyEnemyLive() would stay true if an eye were still registered after the boss has left.
TEST(CampaignBossTest, TheRaysEyesLeavePlayWithIt) {
  Duel duel(3);
  EXPECT_TRUE(IngameEntityManager::Instance()->HasAnyEnemyLive());
  duel.boss->OnHandleGlobalMessage({.Msg = MessageTypes::Msg_BossMoveOut});
  EXPECT_TRUE(duel.WaitFor([&] { return !duel.boss; }, 20));
  EXPECT_FALSE(IngameEntityManager::Instance()->HasAnyEnemyLive());
}

TEST(CampaignBossTest, TheHammerheadsFlamesGoOutWithTheirGuns) {
  Duel duel(4);
  duel.ShootOff({0, 1, 2});
  // Looks the particle up at each call, so the answer is that of the moment.
  const auto isBurning = [&](int gun) { return duel.Gun(gun).GetObject()->Find("BulletParticle")->IsActive(); };
  EXPECT_TRUE(duel.WaitFor([&] { return isBurning(3) && isBurning(4); }));
  duel.ShootOff({3});
  EXPECT_FALSE(isBurning(3));
  EXPECT_TRUE(isBurning(4));
}

// Notes a gun when it starts to shoot and isn't the one noted last. The fourth entry shows that
// the round begins again with gun 4. If the time runs out, the string is shorter and the
// comparison fails.
TEST(CampaignBossTest, TheMothsGunsTakeTurns) {
  Duel duel(10);
  std::string order;
  duel.WaitFor(
      [&] {
        for (const int gun : {4, 5, 6})
          if (!duel.Gun(gun).IsShotFinished() && (order.empty() || order.back() != '0' + gun)) order += char('0' + gun);
        return order.size() >= 4;
      },
      30);
  EXPECT_EQ(order, "4564");
}

TEST(CampaignBossTest, BombsFallWhereMarksHaveWarned) {
  Duel duel(14);
  EXPECT_TRUE(duel.WaitFor([&] { return Camera::Main()->Find("AlertBoom"); }, 12));
  const double x = Camera::Main()->Find("AlertBoom")->Position().x;
  const auto hasBomb = [x] {
    for (IngameObject* bullet : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::BULLET))
      if (std::abs(bullet->Position().x - x) < 0.001 && bullet->Position().y > Camera::Position().y + 8) return true;
    return false;
  };
  duel.Wait(2.4);
  EXPECT_FALSE(hasBomb());
  duel.Wait(0.2);
  EXPECT_TRUE(hasBomb());
}

// Guns 0 and 6 stand for the two kinds of shot: five of the first, three of the second, then the
// first again. Windows of 0.05 s keep the order of the shots.
TEST(CampaignBossTest, TheTwinHullChangesBetweenSingleAndDoubleShots) {
  Duel duel(16);
  std::string shots;
  for (double time = 0; time < 45; time += 0.05) {
    const std::string fired = duel.After(0.05);
    for (const char* gun : {"0", "6"})
      if ((" " + fired + " ").find(std::string(" ") + gun + " ") != std::string::npos) shots += gun;
  }
  EXPECT_EQ(shots.substr(0, 14), "00000666000000");
}
