/*
 * Fires shoot patterns from a test gun and compares the directions of the bullets with a table,
 * then covers pauses, muzzle lights and shots that can't be fired. Make turns a pattern's name and
 * fields into a gun template and hangs the gun on the test ship. Play lets time pass, and
 * Directions reads each angle from where the bullet has got to. That works because the gun stands
 * at the origin, and it needs some flight time first. The last test walks through the templates
 * and the class registry instead of firing.
 */
#include "combat/weapons/ShootPattern.h"

#include <cxxabi.h>

#include <set>

#include "ShotTest.h"
#include "combat/entities/Character.h"
#include "data/BulletInfo.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"

namespace {

class PatternShip : public Character {
 public:
  FIELDS(Character)
};
REGISTER(PatternShip)

// Fires down from the origin, as many bullets as the test wants.
class PatternGun : public MainPart {
 public:
  FIELDS(MainPart)
  int amount = 1;
  int GetBulletAmount() override { return amount; }
  BigNumber GetDamage() override { return 10; }
  // Straight down is 180 in the angles of Directions, which is why the patterns in the table are
  // centred on it.
  Vec2 GetFireDirection() override { return {0, -1}; }
};
REGISTER(PatternGun)

class PatternTest : public ShotTest {
 protected:
  void SetUp() override {
    ShotTest::SetUp();
    ship = Object::Make("Ship")->Add<PatternShip>();
  }
  // Both texts are pasted into JSON, so the fields must be a valid value. They may also go on
  // behind it with further entries for the gun, since the closing brace is added here.
  PatternGun& Make(const std::string& pattern, const std::string& fields, int amount) {
    Data node;
    EXPECT_TRUE(Data::Parse(R"({"base": "Gun", "PatternGun": {}, ")" + pattern + "\": " + fields + "}", node));
    Templates::Add("PatternTestGun", node);
    auto& gun = *Template("PatternTestGun").Make(ship->GetObject())->Get<PatternGun>();
    gun.amount = amount;
    gun.init(1, 1, 1, 0, 0, ship, true);
    gun.GetBulletInfo()->bulletName = "Bullet_1";
    gun.GetBulletInfo()->bulletSpeed = gun.GetBulletInfo()->bulletMaxSpeed = gun.GetBulletInfo()->bulletMinSpeed = 1;
    App::Step(false);
    return gun;
  }
  // Clockwise from up, in the order in which the bullets were fired.
  static std::vector<double> Directions() {
    // Inserting at the front turns the manager's list round. Rounding to a tenth of a degree lets
    // angles such as 166.5 be compared exactly.
    std::vector<double> found;
    for (IngameObject* bullet : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::BULLET))
      found.insert(found.begin(), std::round(FireAngle(bullet->Position()) * 10) / 10);
    return found;
  }

  PatternShip* ship = nullptr;
};

TEST_F(PatternTest, DirectionsOfEachPattern) {
  // SPNWayPattern starts in the middle and alternates sides by 10 degrees: 180, 190, 170, 200,
  // 160, and a sixth bullet begins again at 180. An even number of ways has no middle, so four
  // ways start at 175 and 185. SPCircleShoot with 4 bullets from 10 degrees gives 10, 100, 190,
  // 280, and its second wave is turned by 6. Zero ways must do no harm: SPNWayPattern then fires
  // straight down and SPNWayShoot fires nothing.
  const struct {
    const char *pattern, *fields;
    // What the gun offers, not always what flies: SPMixSpiralMultiShoot makes 12 bullets of 6, and
    // a fixed amount of 2 overrules 9.
    int amount;
    std::vector<double> directions;
  } cases[] = {
      {"SPNWayPattern", "{}", 5, {180, 190, 170, 200, 160}},
      {"SPNWayPattern", R"({"_WayNum": 4})", 4, {175, 185, 165, 195}},
      {"SPNWayPattern", "{}", 7, {180, 190, 170, 200, 160, 180, 190}},
      {"SPNWayPattern", R"({"_WayNum": 0})", 2, {180, 180}},
      {"SPNWayLockPattern", R"({"_CenterAngle": 0})", 2, {180, 190}},
      {"SPNWayPattern2", "{}", 6, {180, 190, 170, 200, 160, 210}},
      {"SPConeShoot1", "{}", 6, {167.5, 172.5, 177.5, 182.5, 187.5, 192.5}},
      {"SPConeShoot1", R"({"IsFixedBulletAmount": true, "m_FixedBulletAmount": 2})", 9, {177.5, 182.5}},
      {"SPConeShoot2", R"({"m_AngleRatio": 4})", 3, {160, 180, 200}},
      {"SPConeShoot2", R"({"m_AngleRatio": 4})", 1, {180}},
      {"SPRotatingShoot", "{}", 3, {60, 70, 80}},
      {"SPTurnCircleShoot", R"({"m_StartAngle": 90})", 3, {90, 100, 110}},
      {"SPMixSpiralMultiShoot", "{}", 6, {0, 120, 240, 0, 120, 240, 5, 125, 245, 355, 115, 235}},
      {"SPCircleShoot", R"({"m_TotalWave": 2, "m_StartAngle": 10})", 4, {10, 100, 190, 280, 16, 106, 196, 286}},
      {"SPSpiralShoot", R"({"_BetweenDelay": 0.05})", 3, {180, 185, 190}},
      {"SPSpiralMultiShoot", "{}", 10, {0, 45, 90, 135, 180, 225, 270, 315, 355, 40}},
      {"SPSpiralMultiNwayShot", "{}", 8, {165, 195, 290, 320, 55, 85, 180, 210}},
      {"SPNWayShoot", "{}", 3, {180, 193.5, 166.5}},
      {"SPNWayShoot", R"({"m_TotalWay": 0})", 3, {}},
      {"SPPaint", R"({"_PaintDataText": ["* *"]})", 1, {182, 178}},
      {"SPStraightShoot2", "{}", 3, {180, 180, 180}},
      {"SPStraightShoot3", "{}", 0, {}},
  };
  for (const auto& [pattern, fields, amount, directions] : cases) {
    PatternGun& gun = Make(pattern, fields, amount);
    gun.Fire();
    // Long enough for the slowest case, as the shot must be finished afterwards, even one that
    // fired nothing.
    Play(1.5);
    EXPECT_EQ(Directions(), directions) << pattern << " " << fields;
    EXPECT_TRUE(gun.IsShotFinished()) << pattern;
    // The gun and the bullets have to go before the next case, or Directions would report them
    // again.
    gun.GetObject()->Destroy();
    SpriteManager::ClearPools();
    for (IngameObject* bullet : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::BULLET))
      static_cast<Bullet*>(bullet)->Destroy();
  }
}

TEST_F(PatternTest, AShotIsDoneAfterItsLastWait) {
  PatternGun& gun = Make("SPStraightShoot3", R"({"m_FireRate": 0.2})", 3);
  int done = 0;
  gun.AddShootDoneEvent([&] { ++done; });
  gun.Fire();
  EXPECT_EQ(Directions().size(), 1);
  EXPECT_FALSE(gun.IsShotFinished());
  // The bullets leave at 0, 0.2 and 0.4 seconds and one more wait follows, so the shot is done at
  // 0.6: not yet at 0.55, but at 0.65.
  Play(0.55);
  EXPECT_EQ(done, 0);
  Play(0.1);
  EXPECT_EQ(done, 1);
}

TEST_F(PatternTest, ABurstWaitsWhileTheGameIsPaused) {
  Make("SPStraightShoot3", R"({"m_FireRate": 0.2})", 5).Fire();
  // By now the bullets of 0 and 0.2 seconds are out and the next is due at 0.4. The pause must not
  // use up the remaining 0.1: nothing comes in the first 0.05 seconds after it, and a single
  // bullet in the 0.1 after that.
  Play(0.3);
  const size_t before = BulletsInTheAir();
  Hub().SetPauseGame(true);
  Play(2);
  EXPECT_EQ(BulletsInTheAir(), before);
  Hub().SetPauseGame(false);
  Play(0.05);
  EXPECT_EQ(BulletsInTheAir(), before);
  Play(0.1);
  EXPECT_EQ(BulletsInTheAir(), before + 1) << "one after the other, as before";
  Play(1);
  EXPECT_EQ(BulletsInTheAir(), 5u);
}

TEST_F(PatternTest, AMuzzleIsLitWhileItsBulletLeaves) {
  // The text closes the pattern's own table and adds a child named Muzzles with two lights, to
  // which the three fields refer.
  const char* fields = R"({"m_FireRate": 0.2, "_GunPos": "Muzzles", "_GunDir": "Muzzles", "_PrefireEffect": "Muzzles"},
      "children": [{"name": "Muzzles", "children": [{"base": "MuzzleLight"}, {"base": "MuzzleLight"}]}])";
  const auto lit = [](const PatternGun& gun) {
    return std::ranges::count_if(gun.GetObject()->GetAllInChildren<Particles>(false), &Particles::IsPlaying);
  };
  const std::pair<const char*, int> cases[] = {
      {"Boss9ShotPattern3", 1}, {"BossNew1Wp2ShootPattern", 1}, {"BossNew1Wp3ShootPattern", 2}};
  for (const auto& [pattern, lights] : cases) {
    PatternGun& gun = Make(pattern, fields, 3);
    EXPECT_EQ(lit(gun), 0) << pattern;
    // The shot that is cut short comes second, because it destroys the gun.
    for (const bool isCutShort : {false, true}) {
      gun.Fire();
      // At 0.1 seconds the first bullet has left and the second, due at 0.2, has not. The 0.8
      // seconds below outlast the rest of the shot.
      Play(0.1);
      EXPECT_EQ(lit(gun), lights) << pattern;
      if (isCutShort) gun.Destroy();
      Play(0.8);
      EXPECT_EQ(lit(gun), 0) << pattern << " " << isCutShort;
    }
  }
}

TEST_F(PatternTest, AnEmptyPoolEndsTheShot) {
  PatternGun& gun = Make("Tower4ShotPattern", R"({"GunPos": ["GunPos", "GunPos"]})", 3);
  // Set after Make, which gives the gun a bullet that exists. The shot has to end within Fire,
  // since no time passes before the check.
  gun.GetBulletInfo()->bulletName = "NoSuchBullet";
  gun.Fire();
  EXPECT_TRUE(gun.IsShotFinished());
}

TEST_F(PatternTest, AMissingMuzzleEndsTheShotAndIsToldOnce) {
  // Older lines would be counted as well. Two failing shots must leave a single message.
  Log::Clear();
  PatternGun& gun = Make("Tower3ShotPattern", R"({"GunPos": ["GunPos"]})", 3);
  for (int shot = 0; shot < 2; ++shot) {
    gun.Fire();
    EXPECT_TRUE(gun.IsShotFinished());
  }
  const auto isTold = [](const std::string& line) { return line.find("has no element") != line.npos; };
  EXPECT_EQ(std::ranges::count_if(Log::Lines(), isTold), 1);
}

}

// What has been written should be met in a fight: each pattern is on a gun, or the base of others.
TEST_F(PatternTest, NoneIsForgotten) {
  std::set<std::string, std::less<>> mounted, bases;
  // A std::function, because the lambda calls itself to reach children at any depth. It collects
  // the name of each table it meets, so other components land in the set too, which does no harm
  // as only patterns are looked up.
  const std::function<void(const Data&)> look = [&](const Data& owner) {
    for (const Data& gun : owner["children"].Items()) {
      for (const auto& [part, fields] : gun.Rows())
        if (fields.IsTable()) mounted.insert(part);
      look(gun);
    }
  };
  for (const std::string& name : Templates::Names()) look(Templates::Get(name));
  for (const ClassInfo* info : ClassInfo::All())
    if (const auto* type = dynamic_cast<const abi::__si_class_type_info*>(info->type))
      if (const ClassInfo* base = ClassInfo::Find(*type->__base_type)) bases.insert(base->name);
  for (const ClassInfo* info : ClassInfo::All()) {
    // Whether a class is a pattern shows only on an instance. A class that can't be created gives
    // null, and the cast below then skips it.
    const std::unique_ptr<Component> made = info->create ? info->create() : nullptr;
    if (dynamic_cast<ShootPattern*>(made.get()))
      EXPECT_TRUE(mounted.contains(info->name) || bases.contains(info->name)) << info->name;
  }
}
