/*
 * Lets two games meet over one server and checks the whole way from chat to duel to ranking. Each
 * side waits for what the other has done: a public message brings a friend request, its acceptance
 * a private message and an invitation, and joining starts the fight. The role gives up, so the
 * game in the test wins.
 */
#include <gtest/gtest.h>

#include "../online/OnlineGame.h"
#include "../online/OnlineSide.h"
#include "../online/OtherPlayer.h"
#include "core/BigNumber.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/PhotonEndlessPvPManager.h"
#include "profile/PlayerWallet.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

namespace {

// Two games on one desk: their players meet in the chat, make friends, fight and stand on the board.

bool HasFightBegun() {
  return OnlineSide::WaitFor([] {
    const PhotonEndlessPvPManager* referee = PhotonEndlessPvPManager::Instance();
    return referee && referee->isGameStarted;
  });
}
bool IsDuelOver() {
  return OnlineSide::WaitFor([] { return Harness::IsOpen(UIID::PVP_RESULT); });
}

// Every way out says one sentence, which the test hears and compares, so a failure names the step
// where it stopped.
ROLE(Challenger) {
  game.Enter(60);
  game.OpenChat();
  game.Login(name);
  game.Type("InputFieldChat", "Who wants to fight?");
  game.Tap("BtnSendPublish");
  const auto isAsked = [this] { // the list is fetched whenever it is opened
    game.Tap("TabWorld");
    game.Tap("TabFriends");
    game.Wait(0.5);
    return Harness::FindControl("BtnAccept");
  };
  if (!OnlineSide::WaitFor(isAsked)) return Say("nobody wants to be a friend");
  game.Picture("two-request");
  game.Tap("BtnAccept");
  // The friend appears only after the acceptance has gone round, and has to be tapped to open the
  // private chat.
  if (!game.Sees("FriendUIItem") || !game.Tap("FriendUIItem")) return Say("the friend isn't on the list");
  game.Type("InputFieldChat", "You?");
  game.Tap("BtnSendPrivate");
  game.Tap("OpenPVPRequest");
  game.Tap("Stake1");
  if (!HasFightBegun()) return Say("no fight");
  // Lets the fight run for a while, so the other side can see it before it ends.
  game.Wait(4);
  Hub().GiveUp(0);
  Say(IsDuelOver() ? "well fought" : "no end");
}

TEST(PlaythroughTwoGames, TwoPlayersMeetAndFight) {
  OnlineSide side;
  const std::string server = side.StartServer();
  OtherPlayer ben(side, server, "Ben", "Challenger");
  OnlineGame game(server, 60);
  game.OpenChat();
  game.Login("Ada");
  ASSERT_TRUE(game.Reads("Who wants to fight?")) << side.Log();
  game.Tap("BtnAddFriend");
  game.Tap("RightButton");
  ASSERT_TRUE(game.Sees("BtnSendPrivate")) << side.Log();
  ASSERT_TRUE(game.Sees("BtnJoin"));
  game.Picture("two-invitation");
  // Read before joining, so the 18000 checked below are what the player has gained on balance,
  // after any stake is paid.
  const BigNumber gold = MyWallet().GetGold();
  game.Tap("BtnJoin");
  ASSERT_TRUE(HasFightBegun());
  game.Wait(2);
  game.Picture("two-fight");
  ASSERT_TRUE(IsDuelOver());
  game.Wait(2);
  game.Picture("two-won");
  EXPECT_EQ(MyWallet().GetGold(), gold + BigNumber(18000));
  EXPECT_EQ(ben.Hear(), "well fought") << side.Log();

  game.Tap("ButtonHome");
  ASSERT_TRUE(game.WaitForScene("MainMenu"));
  for (const UIID board : {UIID::RANKING_BOARD, UIID::GAME_RANKING_BOARD}) {
    OpenPopup(board);
    EXPECT_TRUE(game.Reads("1ST"));
    game.Wait(0.5);
    game.Picture("two-board-" + std::to_string(int(board)));
    // The first board has to be closed before the next opens, or its text could satisfy the check
    // for both.
    game.Back();
    game.Wait(1);
  }
}

}
