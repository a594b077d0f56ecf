/*
 * Checks what a fight earns: experience for machines, event items, alien points, and how the
 * strength of duels follows the player's ships. The tests call the manager's bookkeeping directly
 * on a new profile and read the sums back, so no enemy has to be shot.
 */
#include <gtest/gtest.h>

#include "data/GameData.h"
#include "data/LevelRecords.h"
#include "events/GameEventManager.h"
#include "events/WeeklyEventManager.h"
#include "game/Campaign.h"
#include "profile/MachinePart.h"
#include "profile/PlayerSeasons.h"

TEST(Earnings, MachinesLearnFromKillsAfterLevel29) {
  Campaign game;
  ASSERT_TRUE(game.Play(1));
  GameManager& hub = Hub();
  PlayerProfile& profile = Profile();
  profile.m_IndexLevelPass = 29;
  hub.SaveEnemyExp(100);
  EXPECT_EQ(hub.GetExpInStage(), 0);
  // Both conditions are needed: with 29 levels passed nothing is learnt, and with 30 a trial
  // flight still adds nothing.
  profile.m_IndexLevelPass = 30;
  profile.SetPlayMode(PlayMode::PM_TRIAL);
  hub.SaveEnemyExp(100);
  EXPECT_EQ(hub.GetExpInStage(), 0);
  profile.SetPlayMode(PlayMode::PM_CAMPAIGN);
  hub.SaveEnemyExp(1);
  EXPECT_EQ(hub.GetExpInStage(), 3); // main ship, wingmen and core
  hub.CalculateExpEarned();
  EXPECT_FALSE(hub.CheckHasMachinePartExpLevelUp());
  // One point was too little for a level-up, a million is enough. The earned experience is
  // calculated again before the second check.
  hub.SaveEnemyExp(1'000'000);
  hub.CalculateExpEarned();
  EXPECT_TRUE(hub.CheckHasMachinePartExpLevelUp());
}

TEST(Earnings, EventItemsAddUpAsTheyWereDrawn) {
  Campaign game;
  GameManager& hub = Hub();
  int drawn = 0;
  for (int i = 0; i < 5; ++i) {
    ItemPackage rings;
    rings.item = Item::EVENT_LOSTRING;
    rings.initRandomAmount(2, 9);
    // The amount is drawn once for each package; adding the package must not draw anew, or the two
    // sums would differ.
    drawn += rings.GetAmount();
    hub.AddInstageEventItem(rings, GAME_EVENT_TYPE::LOST_RING);
    hub.AddInstageEventItem(rings, GAME_EVENT_TYPE::COOP); // has none of its own
  }
  EXPECT_EQ(hub.GetInstageEventItem(GAME_EVENT_TYPE::LOST_RING), drawn);
  EXPECT_EQ(hub.GetInstageEventItem(GAME_EVENT_TYPE::COOP), 0);
  hub.ResetInstageLostRingItem();
  EXPECT_EQ(hub.GetInstageLostRings(), 0);
}

// An alien level pays for each star once.
TEST(Earnings, AlienPointsComeWithNewStarsOnly) {
  Campaign game;
  GameManager& hub = Hub();
  PlayerProfile& profile = Profile();
  // Counted from 0, so this is level 2, the number that the catalogue is asked for below.
  profile.SetSelectedLevelAlien(1);
  hub.SetDifficultLevel(AlienDifficultLevel::TWO_STAR);
  const int points = Catalogue().GetAlienRewardPointByLevel(2, AlienDifficultLevel::TWO_STAR);
  // Two stars make two payments, and the third call finds nothing left. The getter tells the
  // latest payment, not the sum; that stands in the seasons as 2 * points.
  for (const int expected : {points, points, 0}) {
    hub.CalculateWeeklyEventItem();
    EXPECT_EQ(hub.GetAlienInStagePointReward(), expected);
  }
  EXPECT_EQ(profile.Seasons().GetWeeklyEventItem(int(WeeklyEvent::ALIEN_MODE)), 2 * points);
}

TEST(Earnings, DuelsAreAsHardAsTheFleetIsStrong) {
  Campaign game;
  GameManager& hub = Hub();
  hub.UpdatePvPCombatK();
  const BigNumber weak = hub.CombatKHP();
  EXPECT_GT(weak, 0);
  for (const auto& ship : *Profile().GetAllMachinePart(PartType::MAIN)) ship->level = 40;
  // Calculated anew after the ships have changed; weak still holds the first value to compare
  // with.
  hub.UpdatePvPCombatK();
  EXPECT_GT(hub.CombatKHP(), weak);
}
