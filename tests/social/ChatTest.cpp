/*
 * Lets two players meet on a served game: Ada plays through the screens, and Bob is an Other, who
 * talks to the same server without any screen. What Bob hears is kept in a list, and Hears waits
 * until the wanted event is in it. Bob has to be logged in, connected and subscribed before Ada
 * speaks, which his constructor sees to. The tests follow messages, friendship and invitations
 * from one player to the other and into a shared room.
 */
#include "../online/Guest.h"
#include "../online/OnlineGame.h"
#include "../online/ServedTest.h"
#include "game/Shortcuts.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "profile/PlayerProfile.h"
#include "social/PlayerMessageData.h"

namespace {

struct Other : Guest {
  Other(OnlineSide& side, const std::string& server, const std::string& name) : Guest(side, server), name(name) {
    EXPECT_TRUE(Login(name));
    Connect();
    // The callback holds this object's address, so an Other must stay where it was built. The wait
    // for SUBSCRIBED below keeps the first message of a test from being missed.
    chat->Connect("", [this](const ChatEvent& event) { heard.push_back(event); });
    EXPECT_TRUE(OnlineSide::WaitFor([this] { return chat->IsConnected(); }));
    chat->Subscribe("global", 50);
    EXPECT_TRUE(Hears(ChatEvent::Kind::SUBSCRIBED));
  }

  // The id is that of the logged-in account, as a message whose id differs from its sender is
  // refused on reading.
  PlayerMessageData Message(const std::string& text) const {
    return {.fbid = link->PlayerID(), .plrName = name, .plrMessage = text, .up = UserProfile{.pName = name}};
  }
  void Say(const PlayerMessageData& message) { chat->Publish("global", message.ToJsonString()); }
  void Tell(const std::string& id, const PlayerMessageData& message) { chat->SendPrivate(id, message.ToJsonString()); }
  // Searches everything heard since the start, so a text that came earlier counts as well. An
  // empty part fits any content of that kind.
  bool Hears(ChatEvent::Kind kind, const std::string& part = "") {
    return OnlineSide::WaitFor([&] {
      return std::ranges::any_of(heard, [&](const ChatEvent& event) {
        return event.kind == kind && event.content.find(part) != std::string::npos;
      });
    });
  }
  // Looks at the latest event only, so it belongs right after a Hears that found the invitation.
  // Anything else gives an empty code. The list is not empty, since the constructor waited for
  // SUBSCRIBED.
  std::string RoomOfInvitation() const { // the last one
    const auto message = PlayerMessageData::Read(heard.back().content, heard.back().sender, name);
    return message && message->Invitation() ? message->Invitation()->roomCode : "";
  }

  std::string name;
  std::vector<ChatEvent> heard;
};

class ChatTest : public ServedTest {
 protected:
  // The chat is opened before there is an account, so the login happens from inside it.
  ChatTest() {
    game.OpenChat();
    game.Picture("chat-login");
    game.Login("Ada");
  }

  static bool AreTogether() {
    return OnlineSide::WaitFor([] { return PhotonNetworkManager::ActiveMembers().size() == 2; });
  }

  OnlineGame game{here, 60};
};

TEST_F(ChatTest, TwoPlayersTalkAndMakeFriends) {
  Other bo(side, here, "Bob");
  const std::string ada = Profile().m_FacebookID, id = bo.link->PlayerID();
  // The three line feeds and the bell become spaces, the mark that turns the direction disappears,
  // and the tags stay as plain text.
  bo.Say(bo.Message("Hello <b>all</b>\n\n\n\u202e of you\a"));
  ASSERT_TRUE(game.Reads("Hello <b>all</b>    of you "));

  game.Type("InputFieldChat", "Hi Bob!");
  game.Tap("BtnSendPublish");
  EXPECT_TRUE(bo.Hears(ChatEvent::Kind::MESSAGE, "Hi Bob!"));
  EXPECT_EQ(Profile().m_Diamond, 990);
  game.Wait(0.5);
  game.Picture("chat-world");

  bo.Tell(ada, bo.Message("from a stranger"));
  bo.Say(bo.Message("Be my friend!"));
  ASSERT_TRUE(game.Reads("Be my friend!"));
  game.Tap("BtnAddFriend");
  game.Tap("RightButton");
  ASSERT_TRUE(OnlineSide::WaitFor([&id] { return Profile().CheckFriendExist(id); }));
  bo.Tell(ada, bo.Message("from a friend"));
  EXPECT_TRUE(game.Reads("from a friend"));
  // A short wait is enough: the stranger's message was sent before the friend's, and that one has
  // already arrived.
  EXPECT_FALSE(game.Reads("from a stranger", 0.1));
  game.Picture("chat-friend");

  game.Restart();
  EXPECT_TRUE(game.OpenMenu(60));
  game.Wait(1);
  game.OpenChat();
  EXPECT_TRUE(game.Sees("TabFriends"));
  game.Tap("TabFriends");
  EXPECT_TRUE(game.Tap("FriendUIItem"));
  EXPECT_TRUE(game.Reads("from a friend")) << "conversations outlive the game";
}

TEST_F(ChatTest, InvitationsLeadIntoOneRoom) {
  Other bo(side, here, "Bob");
  bo.rooms->SetMyProperties(Data::Table{{"pvp_name", "Bob"}, {"betting_mode", 1}, {"betting_amount", 5000}});
  // The room is not listed, so its code in the invitation is the way in. The stake of 5000 stands
  // in Bob's properties and in the invitation alike.
  bo.rooms->Create({.name = "bosroom", .maxPlayers = 2, .isListed = false});
  PlayerMessageData invitation = bo.Message(PlayerMessageData::kInvitation);
  invitation.type = CommandInviteType::INVITE_PVP;
  invitation.plrRequestPVP = PlayerInvitePVP{{"bosroom", 44, 1234}, 5000, false};
  bo.Say(invitation);
  ASSERT_TRUE(game.Sees("BtnJoin"));
  game.Wait(0.5);
  game.Picture("chat-invitation");
  game.Tap("BtnJoin");
  EXPECT_TRUE(AreTogether());
  // Joining makes the game tell everybody that the invitation is taken.
  EXPECT_TRUE(bo.Hears(ChatEvent::Kind::MESSAGE, PlayerMessageData::kWithdrawal));

  // Bob leaves first, so that the second meeting can't be mistaken for the first.
  bo.rooms->Leave(false);
  game.Wait(1);
  game.OpenChat();
  game.Tap("OpenPVPRequest");
  game.Wait(0.3);
  game.Picture("chat-invite");
  game.Tap("Stake1");
  ASSERT_TRUE(bo.Hears(ChatEvent::Kind::MESSAGE, "\"betAmount\":20000"));
  // 990 is the balance after one paid message, so the withdrawal sent on joining was free.
  EXPECT_EQ(Profile().m_Diamond, 990) << "an invitation to everybody costs as much as a message";
  bo.rooms->Join(bo.RoomOfInvitation());
  EXPECT_TRUE(AreTogether());
}

}
