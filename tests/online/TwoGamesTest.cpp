/*
 * Plays whole duels between separate game programs and checks that both sides tell the same end.
 * The roles run in the started games and report with Say, while the tests hold an OtherPlayer for
 * each and read the lines with Hear or Says. The wording and the order of the lines are therefore
 * a contract: a role that sees its duel through tells that it is in the air, then its result with
 * the gold, then the points of both.
 */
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
#include "online/ports/RoomsPort.h"
#include "profile/PlayerDuels.h"
#include "profile/PlayerWallet.h"
#include "ui/base/UIID.h"

// Duels between two games, each a program of its own.

namespace {

// The loser is 10,000 down and the winner about 9,000 up.
constexpr const char *kWon = "won, and has 64K", *kLost = "lost, and has 45K"; // of 55,000 gold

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
  const auto isMatched = [&] { // the other's game may start a minute later: then he searches again
    if (Harness::IsOpen(UIID::MESSAGE)) me.game.Back();
    me.game.Tap("Stake1", 0);
    return isFlying();
  };
  if (!me.game.Tap("ModeDuel") || !me.game.WaitFor(isMatched, 1000)) return false;
  me.Say("in the air");
  return true;
}

void TellResult(OtherPlayer::Role& me) {
  if (!me.game.WaitFor([] { return Harness::IsOpen(UIID::PVP_RESULT); }, 400)) return me.Say("no result");
  // The other's last points may still be on their way. Who is out of the air scores no more.
  me.game.WaitFor(
      [] {
        // A member who is no longer active holds nothing up, whatever pvp_life he had left.
        return std::ranges::none_of(RoomsPort::Get().Members(), [](const RoomMember& member) {
          return !member.isLocal && member.isActive && member.properties["pvp_life"].Int() > 0;
        });
      },
      400);
  // This is a copy, so the swap below leaves the level's report as it is. The win has to be told
  // before the swap, while own still means this player.
  auto [own, other] = *Hub().Level().m_DuelReport;
  me.Say((own.isWin ? "won, and has " : "lost, and has ") + MyWallet().GetGold().ToString());
  // Both games put the smaller name first, so Ben's game also says "Anna 120, Ben 30" and the two
  // lines can be compared as plain text.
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
  // Real seconds on this thread, in which the role doesn't advance the game.
  std::this_thread::sleep_for(std::chrono::seconds(10));
  App::Pause(false);
  Say(game.WaitFor([] { return Harness::IsOpen(UIID::MESSAGE); }) ? "cut off" : "still flying");
}

class TwoGamesTest : public ServedTest {};

TEST_F(TwoGamesTest, BothSeeTheSameResult) {
  OtherPlayer anna(side, here, "Anna", "Ace"), ben(side, here, "Ben", "Beginner");
  ASSERT_TRUE(anna.Says("in the air"));
  ASSERT_TRUE(ben.Says("in the air"));
  std::array results{anna.Hear(), ben.Hear()};
  // Either player may win. "lost" sorts before "won", so the order is known whoever it was.
  std::ranges::sort(results);
  EXPECT_EQ(results[0], kLost);
  EXPECT_EQ(results[1], kWon);
  const std::string points = anna.Hear();
  EXPECT_EQ(points.substr(0, 5), "Anna ");
  EXPECT_EQ(points, ben.Hear());
}

TEST_F(TwoGamesTest, WhoIsLeftWins) {
  for (const bool isKilled : {true, false}) {
    // Both names of the first player begin with "Ann" and sort before Ben and Bo, so one check of
    // three letters fits both rounds.
    OtherPlayer anna(side, here, isKilled ? "Anna" : "Ann", "Ace"), ben(side, here, isKilled ? "Ben" : "Bo", "Ace");
    ASSERT_TRUE(anna.Says("in the air"));
    ASSERT_TRUE(ben.Says("in the air"));
    // The first round ends Ben's program, the second only puts it to sleep. He isn't listened to
    // afterwards.
    isKilled ? ben.Kill() : ben.Sleep(true);
    EXPECT_EQ(anna.Hear(), kWon);
    EXPECT_EQ(anna.Hear().substr(0, 3), "Ann");
  }
}

TEST_F(TwoGamesTest, NobodyWaitsForOneInTheBackground) {
  OtherPlayer anna(side, here, "Anna", "Ace"), ben(side, here, "Ben", "Caller");
  ASSERT_TRUE(ben.Says("in the air"));
  EXPECT_TRUE(anna.Says(kWon));
  EXPECT_EQ(ben.Hear(), "cut off");
}

}
