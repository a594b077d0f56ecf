#include <gtest/gtest.h>

#include <array>
#include <thread>

#include "OtherPlayer.h"
#include "ServedTest.h"
#include "core/Format.h"
#include "engine/Files.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "multiplayer/PhotonEndlessPvPManager.h"
#include "profile/PlayerDuels.h"
#include "profile/PlayerWallet.h"
#include "ui/base/UIID.h"

// Duels between two games, each a program of its own.

namespace {

constexpr const char *kAfterWin = "64K", *kAfterLoss = "45K"; // of 55,000 gold

// From the first start of the game until both fly.
bool StartDuel(OtherPlayer::Role& me) {
  for (const char* seen : {"PopupDroneFeature", "CreatePvPName", "OpenedPanelPVPInfo"}) Settings::SetInt(seen, 2);
  if (!me.game.OpenMenu(30)) return false;
  MyDuels().m_pvp_name = me.name;
  MyWallet().AddGold(50000);
  const auto isFlying = [] {
    const PhotonEndlessPvPManager* referee = PhotonEndlessPvPManager::Instance();
    return referee && referee->isGameStarted;
  };
  if (!me.game.Tap("ModeDuel") || !me.game.Tap("Stake1", 60) || !me.game.WaitFor(isFlying, 400)) return false;
  me.Say("in the air");
  return true;
}

void TellResult(OtherPlayer::Role& me) {
  if (!me.game.WaitFor([] { return Harness::IsOpen(UIID::PVP_RESULT); }, 400)) return me.Say("no result");
  me.game.Wait(5); // the other's last points may still be on their way
  auto [own, other] = *Hub().Level().m_DuelReport;
  me.Say((own.isWin ? "won, and has " : "lost, and has ") + MyWallet().GetGold().ToString());
  if (own.pvp_name > other.pvp_name) std::swap(own, other);
  me.Say(Format("{0} {1}, {2} {3}", own.pvp_name, own.point, other.pvp_name, other.point));
}

ROLE(Ace) {
  if (!StartDuel(*this)) return Say("no duel");
  pilot.Fly(400);
  TellResult(*this);
}

ROLE(Beginner) {
  if (StartDuel(*this)) TellResult(*this); // he doesn't find out how to steer
}

ROLE(Caller) { // he takes a phone call
  if (!StartDuel(*this)) return Say("no duel");
  App::Pause(true);
  std::this_thread::sleep_for(std::chrono::seconds(10));
  App::Pause(false);
  game.Wait(1);
  Say(Harness::IsOpen(UIID::MESSAGE) ? "cut off" : "still flying");
}

class TwoGamesTest : public ServedTest {};

TEST_F(TwoGamesTest, BothSeeTheSameResult) {
  OtherPlayer anna(side, here, "Anna", "Ace"), ben(side, here, "Ben", "Beginner");
  ASSERT_TRUE(anna.Says("in the air"));
  ASSERT_TRUE(ben.Says("in the air"));
  std::array results{anna.Hear(), ben.Hear()};
  std::ranges::sort(results);
  EXPECT_EQ(results[0], std::string("lost, and has ") + kAfterLoss);
  EXPECT_EQ(results[1], std::string("won, and has ") + kAfterWin);
  const std::string points = anna.Hear();
  EXPECT_EQ(points.substr(0, 5), "Anna ");
  EXPECT_EQ(points, ben.Hear());
}

TEST_F(TwoGamesTest, WhoIsLeftWins) {
  for (const bool isKilled : {true, false}) {
    OtherPlayer anna(side, here, isKilled ? "Anna" : "Ann", "Ace"), ben(side, here, isKilled ? "Ben" : "Bo", "Ace");
    ASSERT_TRUE(anna.Says("in the air"));
    ASSERT_TRUE(ben.Says("in the air"));
    isKilled ? ben.Kill() : ben.Sleep(true);
    EXPECT_EQ(anna.Hear(), std::string("won, and has ") + kAfterWin);
    EXPECT_EQ(anna.Hear().substr(0, 3), "Ann");
  }
}

TEST_F(TwoGamesTest, NobodyWaitsForOneInTheBackground) {
  OtherPlayer anna(side, here, "Anna", "Ace"), ben(side, here, "Ben", "Caller");
  ASSERT_TRUE(ben.Says("in the air"));
  EXPECT_TRUE(anna.Says(std::string("won, and has ") + kAfterWin));
  EXPECT_EQ(ben.Hear(), "cut off");
}

}
