/*
 * Launches shells that burst into fragments and checks how many leave, when and in which
 * directions, then checks how PaintFigure reads a drawn pattern. Launch() prepares a shell with a
 * Burst, Play() lets the fuse run out, and the fragments are then looked up in the registry as
 * ordinary bullets. Angles are measured from the origin, where the shells start.
 */
#include "combat/weapons/BurstBullets.h"

#include <set>

#include "ShotTest.h"
#include "combat/weapons/PaintFigure.h"
#include "combat/weapons/ShootPattern.h"

namespace {

class BurstTest : public ShotTest {
 protected:
  // Takes a shell from its pool with speed 2, a damage of 100 and the main fighter as its target.
  // The burst is set up last, after the shell has been fired.
  static BulletExplode& Launch(const char* pool, const Burst& burst) {
    auto info = std::make_shared<BulletInfo>();
    info->bulletSpeed = info->bulletMaxSpeed = info->bulletMinSpeed = 2;
    info->enemyTarget = IngameType::MAIN_FIGHTER;
    auto& shell = *Bullet::Take(pool, {})->As<BulletExplode>();
    shell.Load(*info, 100);
    shell.SetBulletInfo(info);
    shell.FireHalfMoon(Vec2{});
    shell.SetupBulletExplode(burst);
    return shell;
  }
  // Clockwise from up, in the order in which they left.
  static std::vector<double> Fragments() {
    std::vector<double> found;
    // Inserting at the front turns the registry's order round, which gives the order of leaving.
    // Bullets exactly at the origin are skipped, as the waiting shell has no angle.
    for (IngameObject* bullet : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::BULLET))
      if (bullet->Position().Length() > 0) found.insert(found.begin(), std::round(FireAngle(bullet->Position())));
    return found;
  }
};

}

// Six fragments in 3 ways make two salvos. At 0.4 s the fuse of 0.5 still holds; at 0.55 s the
// first salvo is out, 120 degrees apart; at 0.7 s the second has followed, turned by 5 degrees,
// and the shell is inactive.
TEST_F(BurstTest, AShellStopsAndBurstsByItsOwnDescription) {
  using enum BulletExplodeType;
  BulletExplode& shell = Launch("BulletExplode", {.type = SpiralMultiExplode,
                                                  .amount = 6,
                                                  .fuse = 0.5,
                                                  .damageRate = 0.5,
                                                  .speed = 1,
                                                  .maxSpeed = 1,
                                                  .ways = 3,
                                                  .delay = 0.1});
  Play(0.4);
  EXPECT_EQ(BulletsInTheAir(), 1u);
  Play(0.15);
  EXPECT_EQ(Fragments(), (std::vector<double>{0, 120, 240}));
  const auto* fragment = IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::BULLET).front()->As<Bullet>();
  // The shell's 100 times the damageRate of 0.5. The target type is handed on too.
  EXPECT_EQ(fragment->GetDamage().ToInt(), 50);
  EXPECT_EQ(fragment->GetTargetType(), IngameType::MAIN_FIGHTER);
  Play(0.15);
  EXPECT_EQ(Fragments(), (std::vector<double>{0, 120, 240, 355, 115, 235}));
  EXPECT_FALSE(shell.IsActive());
}

// The amount is kept even when the ways don't divide it: 18 fragments in 8 ways are neither 16 nor
// 24. A painted burst has no amount and throws one fragment for each star, here 1 + 2, without the
// line that starts with #.
TEST_F(BurstTest, EachKindThrowsAllItsFragments) {
  using enum BulletExplodeType;
  const struct {
    const char* pool;
    Burst burst;
    size_t fragments;
  } cases[] = {{"BulletExplode", {.type = CircleExplode, .amount = 17, .fuse = 0.3}, 17},
               {"BulletExplode", {.type = RandomExplode, .amount = 20, .fuse = 0.3}, 20},
               {"BulletExplode", {.type = PaintExplode, .fuse = 0.3, .figure = "# a hat\n * \r\n* *\n"}, 3},
               {"Bullet_8", {.type = SpiralMultiExplode, .amount = 18, .fuse = 0.3, .ways = 8}, 18},
               {"Bullet_29", {.type = RandomExplode, .amount = 3, .fuse = 1}, 3}};
  for (const auto& [pool, burst, fragments] : cases) {
    const BulletExplode& shell = Launch(pool, burst);
    // Longer than the longest fuse, which is 1 s.
    Play(1.5);
    EXPECT_FALSE(shell.IsActive()) << pool;
    EXPECT_EQ(BulletsInTheAir(), fragments) << pool << " " << int(burst.type);
    // Clears the air, or the fragments would be counted in the next case.
    for (IngameObject* bullet : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::BULLET))
      bullet->As<Bullet>()->Destroy();
  }
}

// The star flies sideways, yet its three salvos of one fragment up and one down must share the
// same x. Had it moved on between salvos, places would hold more than one value.
TEST_F(BurstTest, TheSalvosOfAStarGoOnWhereItsFirstBegan) {
  BulletExplode& star =
      Launch("Bullet_8",
             {.type = BulletExplodeType::SpiralMultiExplode, .amount = 3, .fuse = 0.3, .ways = 2, .shiftAngle = 0});
  dynamic_cast<Bullet_8&>(star)._totalWay = 2;
  star.FireTowardTarget({9, 0});
  Play(0.9);
  std::string ways;
  std::set<double> places;
  for (IngameObject* fragment : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::BULLET)) {
    ways.insert(0, fragment->Position().y > 0 ? "^" : "v");
    places.insert(std::round(fragment->Position().x * 100) / 100);
  }
  EXPECT_EQ(ways, "^v^v^v");
  EXPECT_EQ(places.size(), 1u);
}

// Comment lines, blank lines and carriage returns are dropped, and the lowest line becomes the
// first row. Five columns 2 degrees apart reach two steps to each side, so they start at 180 - 2 *
// 2 = 176. Four columns start at 175, not at the 177 of a centred row.
TEST(PaintFigure, ReadsPicturesFromBelow) {
  const PaintFigure figure("# a comment\r\n  *  \r\n\r\n * * \n*   *");
  EXPECT_EQ(figure.Rows(), (std::vector<std::string>{"*   *", " * * ", "  *  "}));
  EXPECT_EQ(figure.StartAngle(180, 2), 176);
  EXPECT_EQ(PaintFigure("****").StartAngle(180, 2), 175) << "an even row stands a step to the side";
  EXPECT_TRUE(PaintFigure("#\n\n").Rows().empty());
}
