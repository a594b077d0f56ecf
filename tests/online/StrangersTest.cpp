#include "Guest.h"
#include "OtherPlayer.h"
#include "ServedTest.h"
#include "engine/App.h"
#include "engine/Web.h"

namespace {

using Kind = RoomEvent::Kind;

// What players can't do to each other, whatever their games send.
class StrangersTest : public ServedTest {
 protected:
  StrangersTest() { App::Open({.hasWindow = false}); }
  ~StrangersTest() override { App::Close(); }
};

TEST_F(StrangersTest, OnlyOperatorsGatherACrowd) {
  Guest ada(side, here);
  ada.Connect();
  for (const int players : {0, 16}) {
    ada.events.clear();
    ada.rooms->Create({.maxPlayers = players, .lobby = "BossLobby"});
    EXPECT_TRUE(ada.Hears(Kind::CREATE_FAILED)) << players;
  }
  ada.events.clear();
  ada.rooms->Create({.name = "square", .lobby = "elsewhere"});
  EXPECT_TRUE(ada.Hears(Kind::CREATE_FAILED));
}

TEST_F(StrangersTest, NobodyBuriesAFriendsLetters) {
  Guest ada(side, here), ben(side, here), friendly(side, here);
  std::vector<std::string> read;
  const auto listen = [&] {
    ada.chat->Connect("", [&read](const ChatEvent& event) {
      if (event.kind == ChatEvent::Kind::PRIVATE_MESSAGE) read.push_back(event.name + ": " + event.content);
    });
    return OnlineSide::WaitFor([&ada] { return ada.chat->IsConnected(); });
  };
  ASSERT_TRUE(ada.Login("Ada") && ben.Login("Ben") && friendly.Login("Cyd"));
  ASSERT_TRUE(listen());
  ada.chat->SetFriends({friendly.link->PlayerID()});
  ada.chat->Disconnect();
  ASSERT_TRUE(ada.Ask("config", {})); // all of it is known

  EXPECT_FALSE(ben.Ask("letter", Data::List{"nobody", "x"}));
  ASSERT_TRUE(friendly.Ask("letter", Data::List{ada.link->PlayerID(), "Come at eight"}));
  int written = 0;
  while (written < 100 && ben.Ask("letter", Data::List{ada.link->PlayerID(), "Buy gems"})) ++written;
  EXPECT_EQ(written, 3);
  for (int i = 0; i < 9; ++i) EXPECT_TRUE(friendly.Ask("letter", Data::List{ada.link->PlayerID(), "?"}));
  ASSERT_TRUE(listen());
  ASSERT_TRUE(OnlineSide::WaitFor([&read] { return read.size() == 13; }));
  EXPECT_EQ(read[0], "Cyd: Come at eight");
  while (written < 100 && ben.Ask("letter", Data::List{ada.link->PlayerID(), "Buy gems"})) ++written;
  EXPECT_EQ(written, 59) << "whoever is there can answer; with the refused one that is a minute's share";
}

TEST_F(StrangersTest, OneWhoIsLostHoldsNoPlaceForEver) {
  Guest ada(side, here), bo(side, here), cy(side, here);
  for (Guest* guest : {&ada, &bo, &cy}) guest->Connect();
  ada.rooms->Create({.name = "room", .maxPlayers = 2, .secondsToRejoin = -1});
  ASSERT_TRUE(ada.Hears(Kind::ROOM_JOINED));
  bo.rooms->Join("room");
  ASSERT_TRUE(ada.Hears(Kind::MEMBER_JOINED));
  bo.Vanish();
  ASSERT_TRUE(ada.Hears(Kind::MEMBER_LEFT));
  EXPECT_TRUE(cy.Enters("room")) << "as soon as the others no longer wait for him";
}

// Whoever guesses is stopped where he lives; the owner, who comes from elsewhere, notices nothing.
TEST_F(StrangersTest, NobodyGuesses) {
  Guest maker(side, here), ada(side, here);
  ASSERT_TRUE(maker.Login("Maker"));
  ASSERT_TRUE(side.Run("--operator=Maker"));
  ASSERT_TRUE(maker.Login("Maker"));
  const std::string codes = "UserData/GiftCampaign/";
  ASSERT_TRUE(maker.Ask("write", Data::List{codes + "SPRING", 1}));
  for (int i = 0; i < 5; ++i) {
    EXPECT_TRUE(ada.Ask("take", codes + "SUMMER"));
    EXPECT_TRUE(ada.Ask("read", Data::List{codes + "AUTUMN"}));
  }
  EXPECT_EQ(ada.Ask("take", codes + "SPRING").refusal, "too many tries");
  for (int i = 0; i < 10; ++i) EXPECT_FALSE(ada.Login("Maker", "guess " + std::to_string(i)));
  EXPECT_FALSE(ada.Login("Maker")) << "the last guess was right, and too late";
  const std::string there = side.StartServer(0, {"--address=::1"}); // nothing on a machine without such addresses
  if (!there.empty()) EXPECT_TRUE(Guest(side, there).Login("Maker"));
}

TEST_F(StrangersTest, NobodyFillsTheServerWithDevices) {
  int known = 0, refused = 0;
  std::vector<std::shared_ptr<ServerLink>> devices;
  for (int i = 0; i < 700; ++i) {
    devices.push_back(side.Device(here));
    devices.back()->Login({}, [&](const ServerAnswer& answer) { ++(answer ? known : refused); });
    if (i % 50 == 0) ASSERT_TRUE(OnlineSide::WaitFor([&] { return known + refused == i + 1; })); // nobody gives up
  }
  ASSERT_TRUE(OnlineSide::WaitFor([&] { return known + refused == 700; }));
  EXPECT_EQ(known, 600);
}

// It asks for what no game of ours asks for, while two others fly a duel.
TEST_F(StrangersTest, AChangedClientGetsNowhere) {
  Guest maker(side, here), ada(side, here);
  ASSERT_TRUE(maker.Login("Maker") && ada.Login("Ada"));
  ASSERT_TRUE(side.Run("--operator=Maker"));
  ASSERT_TRUE(maker.Login("Maker"));
  maker.Connect();
  const Data boss = Data::Table{{"EventID", 7}, {"BossHP", int64_t{50'000'000'000}}};
  maker.rooms->Create({.lobby = "BossLobby", .properties = boss, .sharedNumbers = {"BossHP"}});
  ASSERT_TRUE(maker.Hears(Kind::ROOM_JOINED));

  OtherPlayer anna(side, here, "Anna", "Ace"), ben(side, here, "Ben", "Beginner");
  ASSERT_TRUE(anna.Says("in the air"));
  ASSERT_TRUE(ben.Says("in the air"));

  // His device is named like another guest.
  Guest victim(side, here);
  victim.Connect();
  const auto address = [this] { return here; };
  Guest cheat(side, here);
  cheat.link = std::make_shared<ServerLink>(address, ServerLink::Device{victim.link->PlayerID(), std::string(40, 's')});
  cheat.rooms = RoomsOver(cheat.link);
  cheat.Connect();
  cheat.rooms->JoinRandom(0, Data::Table{{"EventID", 7}}, "BossLobby");
  ASSERT_TRUE(cheat.Hears(Kind::ROOM_JOINED));
  const std::string rank = "UserData/RankingArea/Boss/Rank_22/", profile = "UserData/UserProfile/";
  const struct {
    const char* name;
    Data value;
    const char* refusal;
  } misdeeds[] = {
      {"add", Data::List{"EventID", -1}, "no shared number"},
      {"add", Data::List{"BossHP", 1}, "out of range"},
      {"add", Data::List{"BossHP", int64_t{-50'000'000'000}}, "out of range"},
      {"say", Data::List{true, 101, "dead"}, "only operators speak here"},
      {"publish", Data::List{false, Data::Table{{"EventName", "Ended"}}}, "only the room's master"},
      {"open", false, "only the room's master"},
      {"remove", 1, "only the room's master"},
      {"write", Data::List{profile + victim.link->PlayerID(), {}}, "not yours"},
      {"write", Data::List{profile + ada.link->PlayerID(), {}}, "not yours"},
      {"write", Data::List{rank + cheat.link->PlayerID(), Data::Table{{"damage", 5}}}, "not yours"},
      {"post", Data::List{"global", "Buy gems"}, "no account"},
  };
  for (const auto& [name, value, refusal] : misdeeds)
    EXPECT_EQ(cheat.Ask(name, value).refusal, refusal) << name << " " << value.Write();
  std::vector<int> replies;
  const auto take = [&replies](const WebReply& reply) { replies.push_back(reply.status); };
  const std::string lists = "\xdd" + std::string("\0\x0f\0\0", 4) + std::string(15 << 16, '\x90'); // a million in one
  Fetch({.url = here + "/login", .body = lists.substr(0, 5000)}, take);
  cheat.link->Post("/api1/ozk/pack", lists, take);
  ASSERT_TRUE(OnlineSide::WaitFor([&replies] { return replies.size() == 2; }));
  EXPECT_EQ(replies, std::vector({403, 403}));
  for (const char* name : {"Ad\u200ba", "\u202eadA", "Ada\u00a0", "A\nda"}) EXPECT_FALSE(cheat.Login(name)) << name;

  ASSERT_TRUE(
      ada.Ask("write", Data::List{rank + ada.link->PlayerID(),
                                  Data::Table{{"id", "1"}, {"damage", 5}, {"up", Data::Table{{"pName", "Maker"}}}}}));
  const Data row = ada.Ask("read", Data::List{rank + ada.link->PlayerID()}).value;
  EXPECT_EQ(row["id"].Text() + row["up"]["pName"].Text(), ada.link->PlayerID() + "Ada");
  EXPECT_EQ(maker.rooms->RoomProperties()["BossHP"].Whole(), 50'000'000'000);

  std::array results{anna.Hear(), ben.Hear()};
  std::ranges::sort(results);
  EXPECT_EQ(results[0], "lost, and has 45K");
  EXPECT_EQ(results[1], "won, and has 64K");
}

}
