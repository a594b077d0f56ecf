/*
 * Estimates how many hours of play it takes to bring the first ship to the rank level_rank_SSS.
 * The ship is first raised in the hangar, level by level and rank by rank, while m_Gold adds up
 * what that costs. Three levels are then flown to measure what play earns, and the costs are
 * divided by those earnings. The hours have to lie between 1 and 20.
 */
#include "../ui/HangarRoom.h"
#include "Pilot.h"
#include "combat/player/Fighter.h"
#include "combat/player/Player.h"
#include "combat/player/SatellitePart.h"
#include "data/GameData.h"
#include "game/GameManager.h"
#include "profile/MachinePart.h"
#include "ui/base/UIID.h"

namespace {

// The first ship from its first level to the rank that calls satellites: all of it paid in the hangar, and the hours
// of play that earn it.
class SatelliteRoad : public HangarRoom {
 protected:
  struct Earned {
    double gold = 0, experience = 0, hours = 0;
  };

  void ReachTopLevel() {
    Open(UIID::UPGRADE);
    while (!ship->IsMaxLevel()) {
      const int level = ship->level;
      // Read before the tap, since the price goes with the level that is about to be left.
      const BigNumber price = Hub().GetUpgradePrice(1, level, PartType::MAIN);
      m_Gold += price.ToDouble();
      Own(price.ToInt(), 0, 999);
      ASSERT_TRUE(game.Tap("ButtonUseGold"));
      game.Wait(0.15);
      // Also keeps the loop from running forever when a payment has no effect.
      ASSERT_EQ(ship->level, level + 1);
    }
  }

  void ReachNextRank() {
    const int rank = ship->rank;
    const UnlockCondition& condition = *Catalogue().GetUnlockCondition(1, PartType::MAIN);
    // The pieces are given, but counted as if bought: 50 pieces at 200 would add 10000. It is done
    // before the rank rises, while targetPiece still belongs to this one.
    m_Gold += double(ship->targetPiece) * condition.piecePrice;
    ship->AddPiece(ship->targetPiece);
    const int expert = GameData::GetEXPRequiredLevelByRank(rank);
    while (ship->GetCurrentEXPLevel() < expert) ship->AddEXP(1000);
    Profile().SetIonOne(ship->GetRequiredIonOne(ship->GetNextRank()));
    ASSERT_TRUE(game.Tap("ButtonUpgradeRank"));
    game.Wait(0.5);
    ASSERT_TRUE(game.Tap("PopupUpgradeRank/ButtonUpgrade"));
    game.Wait(1.2);
    ASSERT_GT(ship->rank, rank);
    ASSERT_TRUE(game.Tap("ButtonClose2"));
  }

  // One flight through a level, with what it brings.
  Earned Fly(int level) {
    // Level and mode are chosen before the scene changes, as the scene starts with them.
    Profile().SetSelectedLevel(level);
    Profile().SetPlayMode(PlayMode::PM_CAMPAIGN);
    Hub().ChangeScene("Level_Scene");
    game.WaitFor([] { return !Hub().IsChangingScene() && Ship() && !Hub().IsPauseGame(); }, 30);
    // The ship can't be lost, so the flight measures earnings and not the pilot's skill.
    Hub().SetGodMode(true);
    const BigNumber gold = Profile().GetGold();
    const int64_t experience = ship->currentEXP;
    Pilot pilot(game);
    for (int turn = 0; turn < 100 && !Hub().IsWon(); ++turn) pilot.Fly(3);
    const double hours = Hub().GetInStageTime() / 3600;
    game.WaitFor([] { return Harness::IsOpen(UIID::RESULT); }, 20);
    // Gives the result time to pay out before gold and experience are compared with those at the
    // start.
    game.Wait(3);
    return {(Profile().GetGold() - gold).ToDouble(), double(ship->currentEXP - experience), hours};
  }

  // Members are built after the base class, so the room's game and its profile are already there.
  std::shared_ptr<MachinePart> ship = Profile().GetMachinePartById(1, PartType::MAIN);
  double m_Gold = 0;
};

TEST_F(SatelliteRoad, IsOpenToWhoPlays) {
  while (ship->rank < level_rank_SSS) {
    ReachTopLevel();
    ReachNextRank();
    // A helper that fails leaves the rank as it is, and the loop would never end.
    if (HasFatalFailure()) return;
  }
  const double experience = double(ship->currentEXP);
  Earned earned;
  for (const int level : {10, 40, 80}) {
    const Earned flight = Fly(level);
    EXPECT_GT(Ship()->SatellitePart()->GetChargingProgress(), 0);
    earned.gold += flight.gold, earned.experience += flight.experience, earned.hours += flight.hours;
  }
  // The scarcer of the two decides. If 0.2 hours bring a tenth of the gold and a fifth of the
  // experience, the factors are 10 and 5, and the estimate is 0.2 * 10 = 2 hours.
  const double hours = earned.hours * std::max(m_Gold / earned.gold, experience / earned.experience);
  RecordProperty("gold", std::to_string(m_Gold));
  RecordProperty("hours", std::to_string(hours));
  EXPECT_GT(hours, 1) << m_Gold;
  EXPECT_LT(hours, 20) << m_Gold;
}

}
