/*
 * Checks rules of the matches that need neither a server nor a running game: who has won, how the
 * score bar is divided and how high the stakes are.
 */
#include <gtest/gtest.h>

#include "multiplayer/PhotonEndlessPvPManager.h"
#include "multiplayer/PhotonGUIManager.h"
#include "multiplayer/PvPScoreBoard.h"

namespace {

using Verdict = PhotonEndlessPvPManager::Verdict;
using Standing = PhotonEndlessPvPManager::Standing;

TEST(RefereeTest, PointsAndLivesDecide) {
  const struct {
    const char* name;
    std::vector<Standing> players; // the own one first
    Verdict verdict;
  } cases[] = {
      {"both fly", {{10}, {20}}, Verdict::NONE},
      {"the other is out", {{10}, {20, false}}, Verdict::WON},
      {"alone", {{0}}, Verdict::WON},
      {"waits, not overtaken", {{30, false, true}, {30}}, Verdict::NONE},
      {"waits, overtaken", {{30, false, true}, {31}}, Verdict::LOST},
      {"waits, and the last one falls", {{30, false, true}, {20, false}}, Verdict::WON},
      {"overtakes one who waits", {{31}, {30, true, true}}, Verdict::WON},
      {"level with one who waits", {{30}, {30, true, true}}, Verdict::NONE},
      {"a third overtakes", {{10}, {30, true, true}, {40}}, Verdict::LOST},
  };
  // Equal points decide nothing: a waiting 30 against 30 stays open, while 31 beats it.
  for (const auto& each : cases) EXPECT_EQ(PhotonEndlessPvPManager::Judge(each.players), each.verdict) << each.name;
}

TEST(RefereeTest, TheBarShowsTheLead) {
  // This is no share of the sum, which would be 30 / 40 = 0.75: the bar is already full here. A
  // lead of the first over the second leaves it at one half.
  EXPECT_EQ(PvPScoreBoard::OpponentShare(10, 30), 1);
  EXPECT_EQ(PvPScoreBoard::OpponentShare(30, 30), 0.5);
  EXPECT_EQ(PvPScoreBoard::OpponentShare(10, 0), 0.5);
}

TEST(RefereeTest, StakesGrowWithTheLevelsPassed) {
  // 20 and 21, like 110 and 111, lie on both sides of a step, so one level more raises both
  // stakes.
  for (const auto& [levels, gold, gems] :
       {std::tuple(20, 5000, 100), {21, 10000, 120}, {110, 100000, 400}, {111, 150000, 500}}) {
    const std::vector<PVPModeConfig> stakes = PhotonGUIManager::StakesFor(levels);
    EXPECT_EQ(stakes[0].bettingAmount, gold) << levels;
    EXPECT_EQ(stakes[3].bettingAmount, gems) << levels;
    EXPECT_EQ(stakes[3].bettingMode, BettingMode::DIAMOND);
  }
}

}
