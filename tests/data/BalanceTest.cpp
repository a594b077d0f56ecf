#include "data/GameData.h"
#include "game/LevelPlans.h"
#include "profile/MissionEvents.h"
#include "profile/PlayMode.h"
#include "profile/ProfileFixture.h"

namespace {

constexpr std::array kFleet{PartType::MAIN, PartType::SUB, PartType::COREPOWER};

// The promises of assets/data/README.md. bench/Career.cpp and bench/Arsenal.cpp check them in real fights.
class Balance : public ProfileTest {
 protected:
  const GameData& data = Catalogue();

  double Price(int level) const { // of the next level of the whole first fleet
    double sum = 0;
    for (const PartType type : kFleet) sum += data.GetShopPrice(1, level, type).ToDouble();
    return sum;
  }
  double Pay(int level) const { // of a first win, without what enemies drop
    double sum = 0;
    for (const auto mission : {MissionTargetID::PASSED_LEVEL, MissionTargetID::DESTROY_ALL, MissionTargetID::UNDAMAGED})
      sum += data.GetMissionReward(level, GameMode::NORMAL, mission);
    return sum;
  }
};

}

TEST_F(Balance, AFightOfEqualsFeelsTheSameAtEveryLevel) {
  const struct {
    int enemy;
    double least, most; // seconds under the fire of the main ship
  } cases[] = {{101, 0.2, 0.6}, {118, 1.5, 4}, {107, 5, 12}, {501, 40, 90}};
  for (int level = 1; level <= 40; ++level) {
    const double damage = data.GetAttackMainShipPoint(1, level, 1, 0).ToDouble();
    for (const auto& [id, least, most] : cases) {
      const CharacterInfo& enemy = *data.GetEnemyInfo(id);
      const double seconds = GameData::GetEnemyHP(enemy, level).ToDouble() / damage;
      EXPECT_GE(seconds, least) << "enemy " << id << " of level " << level;
      EXPECT_LE(seconds, most) << "enemy " << id << " of level " << level;
      const PartInfo& gun = *data.GetPartInfo(enemy.weapons[0], PartType::MAIN);
      const double shots = data.GetPowerInfo(level)->hp / (gun.damage + double(gun.increaseDamage) * (level - 1));
      EXPECT_GE(shots, 8) << "enemy " << id << " of level " << level;
      EXPECT_LE(shots, 16) << "enemy " << id << " of level " << level;
    }
  }
}

TEST_F(Balance, NoVisitorOfAnEventTakesHalfAHullAtOnce) {
  for (int world = 1; world <= 41; ++world) {
    const int enemies = EnemyLevelOf(std::min(world * 5, 200));
    const int equal = enemies + std::max(enemies - 40, 0) * 2 / 3; // machines gain less above the 40th
    EXPECT_LT(GameData::GetEventEnemyDamage(world, GameMode::NORMAL) * 2, data.GetPowerInfo(equal)->hp) << world;
  }
}

TEST_F(Balance, AWinPaysForTheNextLevelOfTheFleet) {
  for (int level = 1; level <= 40; ++level) {
    EXPECT_GT(Pay(level), 0.5 * Price(level)) << level;
    EXPECT_LT(Pay(level), 2 * Price(level)) << level;
  }
}

// Who spends the gold of first wins on the fleet, and never plays a level twice, keeps up until ranks take over.
TEST_F(Balance, NoWallStandsBeforeTheFirstRank) {
  double gold = 0;
  int fleet = 1;
  for (int level = 1; level <= 60; ++level) {
    EXPECT_GE(fleet, data.GetLevelCondition(level)->mainShipLevel) << "level " << level;
    gold += data.GetMissionReward(level, GameMode::NORMAL, MissionTargetID::PASSED_LEVEL);
    for (; fleet < 40 && gold >= Price(fleet); ++fleet) {
      gold -= Price(fleet);
      // One star for each level is enough.
      if ((fleet + 1) % 10 == 0)
        EXPECT_LE(data.GetUnlockCondition(1, PartType::MAIN)->GetUpgradeConditionStar((fleet + 1) / 10), level);
    }
  }
  EXPECT_EQ(fleet, 40);
}

TEST_F(Balance, DearerMachinesAreStronger) {
  for (const PartType type : kFleet)
    for (const int level : {1, 40, 100}) {
      int last = 0;
      for (const int id : *data.GetActiveMachine(type)) {
        if (last) {
          EXPECT_GT(data.GetMachinePowerPoint(id, level, 1, 0, type),
                    data.GetMachinePowerPoint(last, level, 1, 0, type))
              << "kind " << int(type) << ", machine " << id << " of level " << level;
          EXPECT_GT(data.GetUnlockCondition(id, type)->goldValue, data.GetUnlockCondition(last, type)->goldValue) << id;
        }
        last = id;
      }
    }
}
