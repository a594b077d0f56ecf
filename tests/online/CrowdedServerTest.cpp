/*
 * Puts a real server and its Redis store under load and odd use: hundreds of players, oversized
 * properties, lines that end without a word, a deleted message and a device that has lost its
 * settings. Guests act as the players, and the tests judge by what these guests hear, by the
 * server's log or by Redis itself. The server works at its own pace, so results are waited for and
 * not read at once.
 */
#include "Guest.h"
#include "OnlineSide.h"
#include "ServedTest.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "online/ports/OnServer.h"

namespace {

using Kind = RoomEvent::Kind;

// What a server with many players, and with some who mean it harm, has to hold out.
class CrowdedServerTest : public ServedTest {
 protected:
  // The settings and links need an open App, but nothing is drawn here, so it goes without a
  // window.
  CrowdedServerTest() { App::Open({.hasWindow = false}); }
  ~CrowdedServerTest() override { App::Close(); }

  // Whether Redis gives so many lines for a command, sooner or later.
  bool Keeps(int lines, const std::string& command) {
    // grep -c . counts the lines that aren't empty and prints 0 when there are none, so an empty
    // set can be tested too. The exit status is that of test, not of grep. A pattern in the
    // command needs its own quotes, or the shell might expand it.
    const std::string count = "redis-cli -s " + side.Folder() + "/redis " + command + " | grep -c .";
    const std::vector<std::string> test{"sh", "-c", "test $(" + count + ") = " + std::to_string(lines)};
    return OnlineSide::WaitFor([&] { return side.Run(test); });
  }
};

// The counter is declared before the links, so it outlives them and their callbacks. Only a
// successful answer raises it, so a single refusal leaves it short and the wait fails. Waiting at
// 0, 50, 100 and so on to 500 keeps the number of open questions small; the last 19 are awaited
// after the loop.
TEST_F(CrowdedServerTest, TheLostAreMissedHoweverManyPlay) {
  size_t inRooms = 0;
  std::vector<std::shared_ptr<ServerLink>> players;
  for (int i = 0; i < 520; ++i) {
    players.push_back(side.Device(here));
    const Data room = Data::Table{{"name", std::to_string(i)}, {"lobby", "x"}, {"max", 2}};
    players.back()->Ask("create", room, [&inRooms](const ServerAnswer& answer) { inRooms += bool(answer); });
    if (i % 50 == 0) ASSERT_TRUE(OnlineSide::WaitFor([&] { return inRooms == players.size(); })); // nobody gives up
  }
  ASSERT_TRUE(OnlineSide::WaitFor([&] { return inRooms == players.size(); })) << inRooms;
  Guest ada(side, here), bo(side, here);
  for (Guest* guest : {&ada, &bo}) guest->Connect();
  ada.rooms->Create({.name = "room", .maxPlayers = 2});
  ASSERT_TRUE(ada.Hears(Kind::ROOM_JOINED));
  bo.rooms->Join("room");
  ASSERT_TRUE(ada.Hears(Kind::MEMBER_JOINED));
  bo.Vanish();
  EXPECT_TRUE(OnlineSide::WaitFor([&ada] { return ada.rooms->Members().size() == 1; })) << "his place is free";
  // A script's name in the log would be a trace of an error in it.
  EXPECT_EQ(side.Log().find(".lua"), std::string::npos);
}

// Each time with other values.
TEST_F(CrowdedServerTest, NobodyMakesARoomTooHeavyToEnter) {
  Guest ada(side, here), bo(side, here);
  for (Guest* guest : {&ada, &bo}) guest->Connect();
  ada.rooms->Create({.name = "room", .maxPlayers = 2});
  ASSERT_TRUE(ada.Hears(Kind::ROOM_JOINED));
  Data heavy;
  // 90 values of 1000 characters make about 90000, more than a single publish may bring.
  for (int i = 0; i < 90; ++i) heavy.Set("value" + std::to_string(i), std::string(1000, 'x'));
  EXPECT_EQ(ada.Ask("publish", Data::List{true, heavy}).refusal, "too many properties");
  // Each join brings one value under a new name. If the server added them up, bo would find 20 of
  // them; a count of 1 shows that a join replaces what the last one brought.
  for (int i = 0; i < 20; ++i) {
    const Data mine = Data::Table{{"value" + std::to_string(i), std::string(1000, 'x')}};
    ASSERT_TRUE(ada.Ask("join", Data::Table{{"name", "1.20/room"}, {"mine", mine}}));
  }
  bo.rooms->Join("room");
  ASSERT_TRUE(bo.Hears(Kind::ROOM_JOINED));
  EXPECT_EQ(bo.rooms->Members()[0].properties.Count(), 1u);
}

// A search walks through all that its lobby lists.
TEST_F(CrowdedServerTest, ARoomIsListedWhileSomebodyIsThere) {
  Guest ada(side, here, "Ada's phone"), bo(side, here);
  for (Guest* guest : {&ada, &bo}) guest->Connect();
  // The place is kept for an hour, far longer than the test runs, so the room still exists when
  // its entry in the lobby goes. Keeping a room and listing it are separate matters.
  ada.rooms->Create({.name = "room", .maxPlayers = 2, .secondsToRejoin = 3600});
  ASSERT_TRUE(ada.Hears(Kind::ROOM_JOINED));
  EXPECT_TRUE(Keeps(1, "smembers lobby:1.20/default"));
  ada.Vanish();
  EXPECT_TRUE(Keeps(0, "smembers lobby:1.20/default"));
  // The same device name brings Ada back to the place kept for her. In a room for two, that leaves
  // the other one for bo, whose random search succeeds only if the room is listed again.
  Guest again(side, here, "Ada's phone");
  again.Connect();
  again.rooms->Join("room");
  ASSERT_TRUE(again.Hears(Kind::ROOM_JOINED));
  bo.rooms->JoinRandom(2, {});
  EXPECT_TRUE(bo.Hears(Kind::ROOM_JOINED));
}

// Who calls the world boss comes back to thousands of players at once.
TEST_F(CrowdedServerTest, AnOperatorLearnsWhatHeWatches) {
  Guest maker(side, here), ada(side, here);
  // The order counts: the first login makes the account, the server program then names it
  // operator, and the second login takes place with the new rank.
  ASSERT_TRUE(maker.Login("Maker") && side.Run("--operator=Maker") && maker.Login("Maker"));
  for (Guest* guest : {&maker, &ada}) guest->Connect();
  maker.rooms->Create({.watchedProperties = {"score"}});
  ASSERT_TRUE(maker.Hears(Kind::ROOM_JOINED));
  ada.rooms->SetMyProperties(Data::Table{{"score", 7}, {"ship", 3}});
  ada.rooms->JoinRandom(0, {});
  ASSERT_TRUE(maker.Hears(Kind::MEMBER_JOINED));
  maker.rooms->Leave(false);
  ASSERT_TRUE(maker.Hears(Kind::ROOM_LEFT));
  // Hears looks through all the events collected so far, so the ROOM_JOINED of the first visit
  // would pass for the second.
  maker.events.clear();
  maker.rooms->JoinRandom(0, {});
  ASSERT_TRUE(maker.Hears(Kind::ROOM_JOINED));
  const std::vector<RoomMember> members = maker.rooms->Members();
  ASSERT_EQ(members.size(), 2u);
  // Ada also set ship, but the room watches only score, so the returning operator gets nothing
  // else.
  EXPECT_EQ(members[0].properties.Write(), R"({"score":7})");
}

TEST_F(CrowdedServerTest, WhoHasGoneIsToldNothing) {
  Guest ada(side, here);
  ASSERT_TRUE(ada.Login("Ada"));
  Data friends;
  for (int i = 0; i < 300; ++i) friends.Add(std::to_string(i));
  // This question isn't waited for, so the server may still be busy with 300 friends when "quiet"
  // arrives. Once that is answered, no channel for any of them may keep a listener.
  ada.link->Ask("friends", friends);
  ASSERT_TRUE(ada.Ask("quiet", {}));
  EXPECT_TRUE(Keeps(0, "pubsub channels 'feed:who:*'"));
}

TEST_F(CrowdedServerTest, ALostMessageHoldsNobodyUp) {
  Guest ada(side, here), bo(side, here);
  ASSERT_TRUE(ada.Login("Ada") && bo.Login("Ben"));
  EXPECT_EQ(ada.Ask("subscribe", Data::List{"my own", 0}).refusal, "no such channel");
  ASSERT_TRUE(ada.Ask("subscribe", Data::List{"global", 0}) && ada.Ask("post", Data::List{"global", "Hello"}));
  // Deletes the stored messages behind the server's back, so that bo subscribes to a channel whose
  // past has gone. The question after it shows that his line still gets answers.
  ASSERT_TRUE(side.Run({"redis-cli", "-s", side.Folder() + "/redis", "del", "feed:channel:global"}));
  ASSERT_TRUE(bo.Ask("subscribe", Data::List{"global", 10}));
  std::optional<ServerAnswer> answer;
  bo.link->Ask("config", {}, [&answer](const ServerAnswer& reply) { answer = reply; });
  EXPECT_TRUE(OnlineSide::WaitFor([&answer] { return answer.has_value(); }));
}

// His phone has changed its network, and the old line ends after the new one has begun.
TEST_F(CrowdedServerTest, WhoChangesTheServerIsThere) {
  // Both of Ben's guests have the same device name and account, but ben is on a second server, so
  // the two servers must agree on whether he is there.
  Guest ada(side, here), old(side, here, "Ben's phone"), ben(side, side.StartServer(), "Ben's phone");
  ASSERT_TRUE(ada.Login("Ada") && old.Login("Ben") && ben.Login("Ben"));
  std::vector<int> statuses;
  ada.chat->Connect("", [&statuses](const ChatEvent& event) {
    if (event.kind == ChatEvent::Kind::STATUS) statuses.push_back(event.status);
  });
  ASSERT_TRUE(OnlineSide::WaitFor([&ada] { return ada.chat->IsConnected(); }));
  ada.chat->SetFriends({ben.link->PlayerID()});
  for (Guest* guest : {&old, &ben}) {
    guest->chat->Connect("", [](const ChatEvent&) {});
    ASSERT_TRUE(OnlineSide::WaitFor([guest] { return guest->chat->IsConnected(); }));
    guest->chat->SetStatus(2);
  }
  ASSERT_TRUE(OnlineSide::WaitFor([&statuses] { return statuses.size() == 2; }));
  old.Vanish();
  // The end of the old line brings two more reports, and the last must say 2 again, as the newer
  // line is still open.
  EXPECT_TRUE(OnlineSide::WaitFor([&statuses] { return statuses.size() == 4; }));
  EXPECT_EQ(statuses.back(), 2);
}

// With them the secret went with which the server knows the device.
TEST_F(CrowdedServerTest, ADeviceComesBackWithoutItsSettings) {
  // The address has to be written each time, because DeleteAll removes it too. A failed login
  // gives an empty text, which can't equal the first ID, as that is checked not to be empty.
  const auto login = [this] {
    Settings::SetText("server", here);
    UseServer();
    return Guest::Login(Server(), "Ada") ? Server().PlayerID() : "";
  };
  const std::string id = login();
  EXPECT_FALSE(id.empty());
  Settings::DeleteAll();
  EXPECT_EQ(login(), id);
}

}
