/*
 * Checks guns one at a time: damage, number of bullets, reloading, swinging, warning and beams.
 * Make builds a gun from a JSON node, hangs it on an enemy ship at the origin and gives it a
 * catalogue row that the test can rewrite. Most tests drive the gun by hand, with Fire,
 * OnReloading and App::Step, instead of through a fight. The last test leaves the bench and goes
 * through the real catalogue.
 */
#include "ShotTest.h"
#include "combat/entities/Character.h"
#include "combat/weapons/BossGuns.h"
#include "combat/weapons/LaserBeams.h"
#include "data/ArtKit.h"
#include "data/BuffInfo.h"
#include "data/BulletInfo.h"
#include "data/GameData.h"
#include "data/PartType.h"
#include "engine/Register.h"
#include "engine/Trigger.h"
#include "engine/Visuals.h"

namespace {

// Counts hits and loses nothing by them, so it outlasts a beam. The using line keeps the base's
// other OnHit overloads in reach, which the override would hide.
class GunShip : public Character {
 public:
  FIELDS(Character)
  int hits = 0;
  using Character::OnHit;
  void OnHit(const BigNumber&, Vec2, const std::string&) override { ++hits; }
};
REGISTER(GunShip)

// A gun whose catalogue row the test writes.
template <class Gun>
class WithRow : public Gun {
 public:
  FIELDS(Gun)
  WithRow() { row.bulletAmount = 1; }
  PartInfo row;
  // The gun keeps a pointer to its own member, so later changes to row take effect without another
  // call. The this-> is needed because the base depends on the template argument.
  void Use(int level) { this->m_PartInfo = &row, this->m_Level = level; }
};
using RowGun = WithRow<MainPart>;
using SwingingGun = WithRow<WeaponEnemy117>;
using TowerGun = WithRow<WeaponTower3>;
REGISTER(RowGun)
REGISTER(SwingingGun)
REGISTER(TowerGun)

class GunTest : public ShotTest {
 protected:
  void SetUp() override {
    ShotTest::SetUp();
    ship = Object::Make("Ship")->Add<GunShip>();
    ship->SetIngameType(IngameType::ENEMY);
  }
  template <class Gun>
  Gun& Make(const std::string& node) {
    Data data;
    EXPECT_TRUE(Data::Parse(node, data));
    Templates::Add("GunTestGun", data);
    // The node needs a key with the gun's registered class name, or Get finds no such gun.
    Gun* gun = Template("GunTestGun").Make(ship->GetObject())->Get<Gun>();
    gun->init(1, 1, 1, 0, 0, ship, true);
    gun->Use(1);
    return *gun;
  }
  RowGun& Make() { return Make<RowGun>(R"({"base": "Gun", "RowGun": {}, "SPStraightShoot3": {}})"); }

  GunShip* ship = nullptr;
};

TEST_F(GunTest, DamageFromTheRowToTheBullet) {
  RowGun& gun = Make();
  // A row's damage grows by its increase for each level above 1: 90 + 22.5 is 112 in whole points.
  // In single precision 90 + 0.7 * 10 is 97, while double precision would end just below it and
  // give 96. For ships the sum is a percentage of 1000: 80 - 30 stops at 55 and gives 550. The
  // drone has 50 + 4 * 2 = 58 %, so 580, and adds 20 + 3.5 * 2 = 27.
  const struct {
    const char* name;
    IngameType type;
    bool isSub;
    int damage;
    float increase;
    int level;
    const char* result;
  } cases[] = {
      {"an enemy's is its row's", IngameType::ENEMY, false, 90, 22.5f, 1, "90"},
      {"and grows by whole points", IngameType::ENEMY, false, 90, 22.5f, 2, "112"},
      {"reckoned in single precision", IngameType::ENEMY, false, 90, 0.7f, 11, "97"},
      {"a ship's is a share of its own", IngameType::MAIN_FIGHTER, false, 80, 1, 1, "800"},
      {"which never falls by more than 25", IngameType::MAIN_FIGHTER, false, 80, -30, 2, "550"},
      {"except a wingman's", IngameType::ALLIANCE, true, 80, -30, 2, "500"},
      {"a drone adds its own", IngameType::PET, false, 50, 4, 3, "607"},
  };
  ship->m_BaseDamage = 1000;
  gun.row.value2 = 20;
  gun.row.increaseValue2 = 3.5f;
  gun.row.bulletName = "Bullet_1";
  for (const auto& [name, type, isSub, damage, increase, level, result] : cases) {
    ship->SetIngameType(type);
    ship->IsSub = isSub;
    gun.row.damage = damage;
    gun.row.increaseDamage = increase;
    gun.Use(level);
    gun.ConfigBulletInfo();
    EXPECT_EQ(gun.GetDamage().ToString2(), result) << name;
    // The bullet's info has to carry the same figure, as ConfigBulletInfo passes it on.
    EXPECT_EQ(gun.GetBulletInfo()->GetDamage().ToString2(), result) << name;
  }
}

TEST_F(GunTest, BulletsGrowWithLevelsOrBoosters) {
  RowGun& gun = Make();
  gun.row.bulletAmount = 3;
  // The enemy at level 11 gets 3 + 0.7 * 10 = 10, and its booster of 5 plays no part. The ship
  // gets 3 + 5 = 8. The wingman takes half of its owner's booster, 2.5 cut to 2, and gets 5.
  gun.row.bulletIncreaseAmount = 0.7f;
  gun.Use(11);
  ship->SetCurrentBooster(5);
  EXPECT_EQ(gun.GetBulletAmount(), 10) << "an enemy's with its level";
  ship->SetIngameType(IngameType::MAIN_FIGHTER);
  gun.row.bulletIncreaseAmount = 1;
  EXPECT_EQ(gun.GetBulletAmount(), 8) << "a ship's with its booster";
  auto* wingman = Object::Make("Wingman")->Add<GunShip>();
  wingman->IsSub = true;
  wingman->m_Owner = ship;
  gun.init(1, 1, 1, 0, 0, wingman, true);
  gun.Use(1);
  EXPECT_EQ(gun.GetBulletAmount(), 5) << "a wingman's with half of that";
}

TEST_F(GunTest, Reloading) {
  RowGun& gun = Make();
  gun.initReloadTime(1);
  EXPECT_FALSE(gun.IsReadyToShoot());
  gun.ChangeReloadTime(2);
  // The change to 2 seconds doesn't stretch the wait that already runs: 61 steps, just over one
  // second, still end it.
  for (int i = 0; i < 61; ++i) App::Step(false), gun.OnReloading();
  EXPECT_TRUE(gun.IsReadyToShoot());
  auto faster = std::make_shared<BuffInfo>();
  faster->Init(BuffTypeID::ATTACK_SPEED, 50, true);
  ship->AddBuff(faster);
  EXPECT_DOUBLE_EQ(gun.GetReloadTime(), 1.5);
  gun.Destroy();
  EXPECT_FALSE(gun.IsReadyToShoot());
  // A new life doesn't wait for a reload, whatever time was left in the last one.
  gun.init(1, 1, 1, 0, 0, ship, true);
  EXPECT_TRUE(gun.IsReadyToShoot());
}

TEST_F(GunTest, ASwingingGunFiresAtBothSides) {
  auto& gun = Make<SwingingGun>(R"({"base": "Gun", "SwingingGun": {}, "SPStraightShoot3": {"m_FireRate": 3}})");
  gun.GetBulletInfo()->bulletName = "Bullet_1";
  double low = 0, high = 0;
  gun.Fire();
  for (int i = 0; i < 60 * 6; ++i) {
    if (i == 60) gun.Fire(); // too early
    App::Step(false);
    // Looked at in every step, since the gun passes its outermost angles on the way and ends at 0
    // again.
    low = std::min(low, gun.GetObject()->LocalAngle());
    high = std::max(high, gun.GetObject()->LocalAngle());
  }
  EXPECT_NEAR(low, -30, 0.01);
  EXPECT_NEAR(high, 30, 0.01);
  EXPECT_NEAR(gun.GetObject()->LocalAngle(), 0, 0.01);
  EXPECT_EQ(BulletsInTheAir(), 1);

  // Its next life begins ready, whatever the last one was doing.
  gun.Fire();
  // Breaks off the swing begun just before. If that state lived on, the next Fire would be refused
  // like the one at step 60.
  gun.init(1, 1, 1, 0, 0, ship, true);
  gun.Use(1);
  gun.Fire();
  Play(1);
  EXPECT_EQ(BulletsInTheAir(), 1);
}

TEST_F(GunTest, ATowerWarnsBeforeItIsLoaded) {
  auto& gun = Make<TowerGun>(
      R"({"base": "Gun", "TowerGun": {}, "children": [{"name": "PrefireEffect", "Particles": {"IsPlayingAtOnce": false, "Rate": 60}}]})");
  const auto* warning = gun.GetObject()->Find("PrefireEffect")->Get<Particles>();
  gun.initReloadTime(2);
  const auto reload = [&gun](double seconds) {
    // Rounds to whole steps, so a product a hair below 6 still gives 6. The two calls make 75 and
    // 6 steps, 1.35 s of the 2, and the warning starts in the second.
    for (int i = 0; i < std::lround(seconds * 60); ++i) App::Step(false), gun.OnReloading();
  };
  reload(1.25);
  EXPECT_FALSE(warning->IsPlaying());
  reload(0.1);
  EXPECT_TRUE(warning->IsPlaying());
}

TEST_F(GunTest, ABeamEndsAtTheShipAndStopsWithItsGun) {
  auto& gun = Make<RowGun>(R"({"base": "Gun", "RowGun": {}, "LaserShotPartern": {"Lasers": ["Beam"]}, "children": [
    {"name": "Beam", "EnemyLaserDamage": {"line": "Beam"}, "Line": {}, "children": [
      {"name": "StartPoint"}, {"name": "EndPoint", "position": [0, -8]}, {"name": "EndPointTmp"}]}]})");
  const auto* line = gun.GetObject()->Find("Beam")->Get<Line>();
  auto* player = Object::Make("Player")->Add<GunShip>();
  player->GetObject()->SetTag("Player");
  player->GetObject()->SetLayer(8);
  player->SetPosition({0, -5});
  player->GetObject()->Add<CircleTrigger>()->Radius = 1;

  for (int life = 1; life <= 2; ++life) {
    gun.init(1, 1, 1, 0, 0, ship, true);
    gun.Fire();
    Play(0.1);
    // The beam hits once a step, so 0.1 s gives 6. Emptying the counter here lets the later check
    // see only hits that come after the gun is gone.
    EXPECT_EQ(std::exchange(player->hits, 0), 6) << "life " << life;
    // The player's circle at -5 with radius 1 begins at -4, and the beam ends there; without its
    // gun the line reaches down to -8 again.
    EXPECT_NEAR(line->Points.back().y, -4, 0.01);
    gun.Destroy();
    Play(0.1);
    EXPECT_EQ(player->hits, 0) << "life " << life;
    EXPECT_NEAR(line->Points.back().y, -8, 0.01);
  }
}

TEST_F(GunTest, EveryGunOfTheCatalogueHasItsBullet) {
  ArtKit::Install();
  int guns = 0;
  for (int id = 1; id < 10000; ++id) {
    const PartInfo* row = Catalogue().GetPartInfo(id, PartType::MAIN);
    // Ids have gaps. Of the rows that exist, each needs a bullet, but its picture and end effect
    // may be left empty.
    if (!row) continue;
    ++guns;
    const Object* bullet = SpriteManager::SpawnPool(row->bulletName.Text());
    EXPECT_TRUE(bullet && bullet->Get<Bullet>()) << id << " fires " << row->bulletName.Text();
    const std::string& picture = row->bulletAssetName.Text();
    EXPECT_TRUE(picture.empty() || Picture::Exists(picture)) << id << " shows " << picture;
    EXPECT_TRUE(row->endEffectName.empty() || Template(row->endEffectName.Text())) << id;
  }
  // Keeps the test from passing on an empty catalogue, where the loop would check nothing.
  EXPECT_GT(guns, 50);
}

}
