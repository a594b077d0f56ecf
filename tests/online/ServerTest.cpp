/*
 * Tests the server from outside, through the same links, rooms and chat that the game uses, and
 * through bare sockets where somebody misbehaves or many come at once. Each test has a Redis and a
 * server of its own. The App is open without a window because answers arrive while WaitFor steps
 * it, so a test sends, waits for an event and then looks at what the guest has gathered. Rights of
 * an operator are granted by a run of the server's program beside the running server.
 */
#include "Guest.h"
#include "ServedTest.h"
#include "engine/App.h"
#include "engine/Pack.h"
#include "engine/Socket.h"
#include "online/QuillorClient.h"

namespace {

using Kind = RoomEvent::Kind;

std::vector<int> Heard(const Guest& guest) { // the numbers that the others have sent
  // A message counts whatever it holds, so the size is also right for texts such as "dead".
  std::vector<int> numbers;
  for (const RoomEvent& event : guest.events)
    if (event.kind == Kind::MESSAGE) numbers.push_back(event.content.Int());
  return numbers;
}

template <class Request>
Data Post(Guest& guest, const Request& request) {
  Data reply;
  bool isDone = false;
  // The answer is written into variables of this function, so Post waits for it here. Without an
  // answer the reply stays empty.
  guest.link->Post("/api1/ozk/pack", Pack(ToData(request)), [&](const WebReply& answer) {
    Unpack(answer.body, reply);
    isDone = true;
  });
  OnlineSide::WaitFor([&] { return isDone; });
  return reply;
}

class ServerTest : public ServedTest {
 protected:
  // The base class has already started the server. The App is closed before the server is stopped,
  // as the derived part is destroyed first.
  ServerTest() { App::Open({.hasWindow = false}); }
  ~ServerTest() override { App::Close(); }

  std::vector<std::string> TokensOf(size_t players) {
    std::vector<std::string> tokens;
    for (size_t i = 0; i < players; ++i) {
      const Data device =
          Data::Table{{"device", "device-of-player-" + std::to_string(i)}, {"secret", std::string(40, 's')}};
      Fetch({.url = here + "/login", .body = Pack(device)}, [&tokens](const WebReply& reply) {
        Data answer;
        Unpack(reply.body, answer);
        // Tokens are kept in the order in which the answers come, so the first needn't belong to
        // player 0.
        tokens.push_back(answer["token"].Text());
      });
    }
    EXPECT_TRUE(OnlineSide::WaitFor([&] { return tokens.size() == players; }));
    return tokens;
  }
  // A line for each; `opened` counts those that are open.
  std::vector<std::unique_ptr<Socket>> Lines(const std::vector<std::string>& tokens, size_t& opened) const {
    std::vector<std::unique_ptr<Socket>> lines;
    // The sockets hold on to the caller's counter, so it has to be declared before them and
    // outlive them. The comparison adds 1 for an opened line and 0 for other events.
    const auto count = [&opened](const SocketEvent& event) { opened += event.kind == SocketEvent::Kind::OPEN; };
    for (const std::string& token : tokens)
      lines.push_back(
          std::make_unique<Socket>(Socket::Options{here + "/play", {{"Authorization", "Bearer " + token}}}, count));
    return lines;
  }
};

std::vector<int> UpTo(int last) {
  std::vector<int> numbers;
  for (int i = 1; i <= last; ++i) numbers.push_back(i);
  return numbers;
}

TEST_F(ServerTest, TwoPlayersFindEachOther) {
  Guest ada(side, here), bo(side, here), cy(side, here);
  for (Guest* guest : {&ada, &bo, &cy}) guest->Connect();
  const Data wish = Data::Table{{"CombatPower", "5000"}, {"GameStarted", false}};
  // Nobody has made a room yet, so there is none to find, and Ada makes one with the same marks.
  ada.rooms->JoinRandom(2, wish);
  ASSERT_TRUE(ada.Hears(Kind::RANDOM_JOIN_FAILED));
  ada.rooms->SetMyProperties(Data::Table{{"pvp_name", "Ada"}});
  ada.rooms->Create({.maxPlayers = 2, .secondsToRejoin = -1, .properties = wish});
  ASSERT_TRUE(ada.Hears(Kind::ROOM_JOINED));
  // Ada's room has a free place, but it is marked with 5000, so a search for 10000 passes it by.
  bo.rooms->JoinRandom(2, Data::Table{{"CombatPower", "10000"}});
  ASSERT_TRUE(bo.Hears(Kind::RANDOM_JOIN_FAILED));
  bo.rooms->SetMyProperties(Data::Table{{"pvp_name", "Bo"}});
  bo.rooms->JoinRandom(2, wish);
  ASSERT_TRUE(bo.Hears(Kind::ROOM_JOINED));
  ASSERT_TRUE(ada.Hears(Kind::MEMBER_JOINED));
  EXPECT_EQ(ada.rooms->Members()[1].properties["pvp_name"].Text(), "Bo") << "nobody comes nameless";
  cy.rooms->JoinRandom(2, wish);
  ASSERT_TRUE(cy.Hears(Kind::RANDOM_JOIN_FAILED)) << "it is full";

  // Members stand in the order in which they came: Ada is 0 and Bo is 1, whichever of the two is
  // asked.
  ASSERT_EQ(bo.rooms->Members().size(), 2u);
  EXPECT_EQ(bo.rooms->Members()[0].properties["pvp_name"].Text(), "Ada");
  EXPECT_TRUE(bo.rooms->Members()[0].isMaster);
  EXPECT_TRUE(bo.rooms->Members()[1].isLocal);
  bo.rooms->SetMyProperties(Data::Table{{"match_point", 7}});
  ASSERT_TRUE(ada.Hears(Kind::PROPERTIES_CHANGED));
  EXPECT_EQ(ada.rooms->Members()[1].properties["match_point"].Int(), 7);

  // The last argument tells whether the sender hears it himself. Bo gets his own 1 and Ada's 2,
  // while Ada gets just the 1 and not what she has sent.
  bo.rooms->Send(1, 1, true);
  ada.rooms->Send(4, 2, false);
  ASSERT_TRUE(OnlineSide::WaitFor([&] { return Heard(bo).size() == 2 && !Heard(ada).empty(); }));
  EXPECT_EQ(Heard(ada), std::vector{1});
  EXPECT_FALSE(ada.events.back().isFromMaster);
  EXPECT_TRUE(bo.events.back().isFromMaster);

  ada.events.clear();
  // He may come back, so he stays on the list as one who isn't active. His place is free all the
  // same: Cy, who was turned away from the full room, now gets in.
  bo.rooms->Leave(true);
  ASSERT_TRUE(ada.Hears(Kind::MEMBER_LEFT));
  EXPECT_FALSE(ada.rooms->Members()[1].isActive);
  cy.rooms->JoinRandom(2, wish);
  EXPECT_TRUE(cy.Hears(Kind::ROOM_JOINED)) << "the one who left doesn't hold a place for ever";
}

TEST_F(ServerTest, ACrowdHearsItsOperator) {
  Guest op(side, here), ada(side, here), bo(side, here);
  ASSERT_TRUE(op.Login("Operator", "sesame"));
  // The account was made as "Operator" and is found in small letters too, so the case of a name
  // doesn't matter.
  ASSERT_TRUE(side.Run("--operator=operator"));
  for (Guest* guest : {&op, &ada, &bo}) guest->Connect();
  // A double has 53 bits for its digits, so near 2^60 it can't tell single points apart, and 2^60
  // - 6 would be rounded. The number has to stay whole all the way. BossHP is named as shared, and
  // it is the one that the players lower below.
  op.rooms->Create(
      {.properties = Data::Table{{"BossHP", int64_t{1} << 60}, {"EventName", "Spring"}}, .sharedNumbers = {"BossHP"}});
  ASSERT_TRUE(op.Hears(Kind::ROOM_JOINED));
  for (Guest* guest : {&ada, &bo}) {
    guest->rooms->SetMyProperties(Data::Table{{"score", 5}});
    guest->rooms->JoinRandom(0, Data::Table{{"EventName", "Spring"}});
    ASSERT_TRUE(guest->Hears(Kind::ROOM_JOINED));
  }
  // The operator sees all three members, while Bo, at the end, sees nobody but himself. The size
  // is checked first, since the other two may not be there yet.
  const auto isSeen = [&op] {
    const auto members = op.rooms->Members();
    return members.size() == 3 && members[1].properties["score"].Int() == 5 &&
           members[2].properties["score"].Int() == 5;
  };
  EXPECT_TRUE(OnlineSide::WaitFor(isSeen));

  // Neither is allowed to a player. They are sent before the points are taken, so the checks below
  // would show their effect: the name is still Spring, the points aren't 0, and Bo hears one
  // "dead", the operator's.
  ada.rooms->SetRoomProperties(Data::Table{{"EventName", "Mine"}, {"BossHP", 0}});
  ada.rooms->Send(101, "dead", true);
  for (Guest* guest : {&ada, &bo}) guest->rooms->AddToRoom("BossHP", -3);
  // Two players take 3 each. Were one sum written over the other, just 3 would be missing.
  const auto isCounted = [&bo] { return bo.rooms->RoomProperties()["BossHP"].Whole() == (int64_t{1} << 60) - 6; };
  EXPECT_TRUE(OnlineSide::WaitFor(isCounted)) << "to the last point";
  op.rooms->Send(101, "dead", true);
  ASSERT_TRUE(bo.Hears(Kind::MESSAGE));
  EXPECT_EQ(Heard(bo).size(), 1u);
  EXPECT_TRUE(bo.events.back().isFromOperator);
  EXPECT_EQ(bo.rooms->RoomProperties()["EventName"].Text(), "Spring");
  EXPECT_EQ(bo.rooms->Members().size(), 1u);
}

TEST_F(ServerTest, WhoSearchInTheSameMomentMeet) {
  Guest ada(side, here), bo(side, here);
  for (Guest* guest : {&ada, &bo}) guest->Connect();
  // Neither of them searches: both make a shared room at once. If each had stayed in his own, Ada
  // would go on seeing one member.
  for (Guest* guest : {&ada, &bo}) guest->rooms->Create({.maxPlayers = 2, .isShared = true});
  ASSERT_TRUE(ada.Hears(Kind::ROOM_JOINED) && bo.Hears(Kind::ROOM_JOINED));
  EXPECT_TRUE(OnlineSide::WaitFor([&] { return ada.rooms->Members().size() == 2; }));
}

// One of them sits at the server's own machine, the other comes from outside.
TEST_F(ServerTest, OthersComeInWithACertificate) {
  const std::string certificate = side.Folder() + "/certificate", key = side.Folder() + "/key";
  // The certificate has to name the address itself: clients compare an IP address with
  // subjectAltName. It is signed with its own key, so nobody trusts it until it is named below.
  ASSERT_TRUE(side.Run({"openssl", "req", "-x509", "-newkey", "rsa:2048", "-nodes", "-days", "2", "-subj", "/CN=game",
                        "-addext", "subjectAltName=IP:127.0.0.1", "-keyout", key, "-out", certificate}));
  const std::string safe = side.StartServer(0, {"--certificate=" + certificate, "--key=" + key});
  EXPECT_EQ(safe.substr(0, 8), "https://");
  // Empty until something has come back, which tells a failed login from one that is still under
  // way.
  std::optional<ServerAnswer> answer;
  const auto stranger = side.Device(safe);
  stranger->Login({}, [&answer](const ServerAnswer& reply) { answer = reply; });
  ASSERT_TRUE(OnlineSide::WaitFor([&answer] { return answer.has_value(); }));
  EXPECT_FALSE(answer->isReached) << "nobody has vouched for it";

  // OpenSSL reads from this variable which certificates to trust. It is set before Bo connects,
  // and the braces end both guests before it is taken away again.
  setenv("SSL_CERT_FILE", certificate.c_str(), true);
  {
    // They are at two servers, one without and one with encryption. Both servers use the same
    // Redis, which is why Bo finds Ada's room by its name.
    Guest ada(side, here), bo(side, safe);
    for (Guest* guest : {&ada, &bo}) guest->Connect();
    ada.rooms->Create({.name = "room", .maxPlayers = 2});
    ASSERT_TRUE(ada.Hears(Kind::ROOM_JOINED));
    bo.rooms->Join("room");
    ASSERT_TRUE(bo.Hears(Kind::ROOM_JOINED));
    bo.rooms->Send(9, 7, false);
    EXPECT_TRUE(OnlineSide::WaitFor([&ada] { return Heard(ada) == std::vector{7}; }));
  }
  unsetenv("SSL_CERT_FILE");
}

// While they talk, the server is killed, then Redis; and one of them is at another server.
TEST_F(ServerTest, NothingIsLostWhenTheServersStartAgain) {
  // Cy's server runs on when the other one is killed, but it loses Redis too.
  const std::string there = side.StartServer();
  Guest ada(side, here), bo(side, here), cy(side, there);
  const std::vector<Guest*> all{&ada, &bo, &cy};
  for (Guest* guest : all) guest->Connect();
  // The 20 seconds keep the places of those whose server is away. The room isn't listed, so it is
  // found by its name alone.
  ada.rooms->Create({.name = "room", .maxPlayers = 3, .secondsToRejoin = 20, .isListed = false});
  ASSERT_TRUE(ada.Hears(Kind::ROOM_JOINED));
  for (Guest* guest : {&bo, &cy}) {
    guest->rooms->Join("room");
    ASSERT_TRUE(guest->Hears(Kind::ROOM_JOINED));
  }
  // What follows the last colon of the address. The guests know just this address, so the server
  // has to come back at the same port.
  const int port = std::atoi(here.substr(here.rfind(':') + 1).c_str());
  for (int i = 1; i <= 60; ++i) {
    // They take turns: 1 is Bo's, 2 is Cy's and 3 is Ada's.
    all[size_t(i) % 3]->rooms->Send(9, i, true);
    const size_t said = size_t(i);
    // Numbers that end in 5 or 6 aren't waited for. So 15 is sent just before the server is killed
    // and 16 while it is away, and 35 and 36 do the same with Redis. At 17 and at 37 the test
    // waits until Ada has caught up.
    ASSERT_TRUE(OnlineSide::WaitFor([&] { return i % 10 == 5 || i % 10 == 6 || Heard(ada).size() >= said; }))
        << i << ": " << Heard(ada).size() << " " << Heard(bo).size() << " " << Heard(cy).size();
    if (i == 15) side.StopServer(here);
    if (i == 16) side.StartServer(port);
    if (i == 35) side.StopRedis();
    if (i == 36) side.StartRedis();
  }
  for (Guest* guest : all) {
    ASSERT_TRUE(OnlineSide::WaitFor([&] { return Heard(*guest).size() >= 60; })) << Heard(*guest).size();
    // The order is compared before sorting. After it, the list must be exactly 1 to 60, so a
    // number that was lost or came twice is found.
    std::vector<int> numbers = Heard(*guest);
    EXPECT_EQ(numbers, Heard(ada)) << "all hear them in one order";
    std::ranges::sort(numbers);
    EXPECT_EQ(numbers, UpTo(60));
    // The links come back by themselves, and the game isn't told of the gap.
    EXPECT_EQ(std::ranges::count(guest->events, Kind::DISCONNECTED, &RoomEvent::kind), 0);
    EXPECT_EQ(guest->rooms->Members().size(), 3u);
  }
}

TEST_F(ServerTest, WhatComesTooLateBringsNoRoomBack) {
  Guest ada(side, here), bo(side, here);
  for (Guest* guest : {&ada, &bo}) guest->Connect();
  ada.rooms->Create({.name = "room", .maxPlayers = 2});
  ASSERT_TRUE(ada.Hears(Kind::ROOM_JOINED));
  // The room is taken out of Redis behind the server's back, while Ada's game still believes that
  // it is in it.
  ASSERT_TRUE(side.Run({"redis-cli", "-s", side.Folder() + "/redis", "del", "room:1.20/room", "members:1.20/room"}));
  EXPECT_EQ(ada.Ask("publish", Data::List{true, Data::Table{{"score", 1}}}).refusal, "gone");
  // The same name again: had Ada's late message written her back into the store, Bo wouldn't be
  // alone in his new room.
  bo.rooms->Create({.name = "room", .maxPlayers = 2});
  ASSERT_TRUE(bo.Hears(Kind::ROOM_JOINED));
  EXPECT_EQ(bo.rooms->Members().size(), 1u);
}

TEST_F(ServerTest, WithoutItsStoreItSaysSo) {
  side.StopRedis();
  // Run is true only for a program that ends with 0, so the failure shows in the exit code as well
  // as in the log.
  EXPECT_FALSE(side.Run("--operator=Ada"));
  EXPECT_NE(side.Log().find("Redis can't be reached"), std::string::npos);
}

TEST_F(ServerTest, AGiftGoesToOneOfTwo) {
  Guest ada(side, here), bo(side, here), op(side, here);
  ASSERT_TRUE(op.Login("Operator", "sesame"));
  // An account alone isn't enough to write a gift: the same login is refused before the grant and
  // succeeds after it.
  EXPECT_FALSE(op.Ask("write", Data::List{"UserData/GiftCampaign/SPRING", 1}));
  ASSERT_TRUE(side.Run("--operator=operator"));
  // In capitals it is still the same account, or the gift below couldn't be written.
  ASSERT_TRUE(op.Login("OPERATOR", "sesame"));
  const Data gift = Data::Table{{"listItem", Data::List{Data::Table{{"item", 1}, {"amount", 50}}}}};
  ASSERT_TRUE(op.Ask("write", Data::List{"UserData/GiftCampaign/SPRING", gift}));

  std::vector<Data> taken;
  // Both questions are sent before the App is stepped, so neither player has his answer when the
  // other one asks.
  for (Guest* guest : {&ada, &bo})
    guest->link->Ask("take", "UserData/GiftCampaign/SPRING", [&](const ServerAnswer& answer) {
      // Coming too late is no refusal: the loser's answer is good but has no value, and exactly
      // one of the two is empty.
      EXPECT_TRUE(answer);
      taken.push_back(answer.value);
    });
  ASSERT_TRUE(OnlineSide::WaitFor([&] { return taken.size() == 2; }));
  EXPECT_NE(taken[0].IsNone(), taken[1].IsNone());
  EXPECT_TRUE(taken[0] == gift || taken[1] == gift);
}

TEST_F(ServerTest, ABoardListsTheBest) {
  Guest ada(side, here), op(side, here);
  ASSERT_TRUE(op.Login("Operator", "sesame"));
  ASSERT_TRUE(side.Run("--operator=operator"));
  const std::string board = "UserData/RankingArea/Boss/Rank_22";
  Data rows;
  // The damages are 100, 9000, 102, 103 and 104, so the best two are id1 and id4. The number in
  // the question below is how many rows are wanted.
  for (int i = 0; i < 5; ++i) rows.Set("id" + std::to_string(i), Data::Table{{"damage", i == 1 ? 9000 : 100 + i}});
  ASSERT_TRUE(op.Ask("write", Data::List{board, rows}));
  const Data best = ada.Ask("read", Data::List{board, 2}).value;
  EXPECT_EQ(best.Count(), 2u);
  EXPECT_TRUE(best.Has("id1") && best.Has("id4"));
}

TEST_F(ServerTest, NobodyMakesAccountsByTheDozen) {
  Guest ada(side, here);
  int made = 0;
  while (made < 30 && ada.Login("Ada" + std::to_string(made))) ++made;
  // Ada0 to Ada19 are made, and Ada20 is refused, which ends the loop. The 30 just keeps it from
  // running on if there were no limit.
  EXPECT_EQ(made, 20);
  EXPECT_TRUE(ada.Login("Ada0")) << "whoever has one comes in";
}

TEST_F(ServerTest, NobodyTouchesWhatIsAnothers) {
  Guest ada(side, here), bo(side, here);
  ASSERT_TRUE(ada.Login("Ada", "secret"));
  // It is Ada's account in small letters, so it asks for her password and doesn't make a new one.
  EXPECT_FALSE(bo.Login("ada", "guessed"));
  ASSERT_TRUE(bo.Login("Ben", "secret"));
  // Taken after the logins, since the id then belongs to the account and is the same on another
  // device of that player.
  const std::string id = ada.link->PlayerID(), mine = bo.link->PlayerID();
  const std::string profile = "UserData/UserProfile/";
  EXPECT_TRUE(ada.Ask("write", Data::List{profile + id, Data::Table{{"gold", 5}}}));
  // Slashes at both ends make no difference to the path.
  EXPECT_EQ(ada.Ask("read", Data::List{"/" + profile + id + "/"}).value["gold"].Int(), 5);
  // Another's record is tried directly and by a detour through one's own, then whole folders, an
  // unknown one and the way out. Writing is refused as well as reading.
  for (const std::string& path : {profile + id, profile, profile + mine + "/../" + id, std::string("UserData"),
                                  std::string("UserData/GiftCampaign"), std::string("other"), std::string("..")}) {
    EXPECT_FALSE(bo.Ask("read", Data::List{path})) << path;
    EXPECT_FALSE(bo.Ask("write", Data::List{path, 1})) << path;
  }
  // A code that begins with a player's id is a prize of that player, so Bo can't take Ada's.
  EXPECT_FALSE(bo.Ask("take", "UserData/GiftCampaign/" + id + ",12"));

  using namespace QuillorClient;
  const UserDataObject record{id, "{}", 7};
  // It names Ada's id. The very same request succeeds from her and fails from Bo, so what counts
  // is who asks and not what is written in it.
  const SavePlayerDataRequest<UserDataObject> save{RequestType::SAVE_GAME, record, DeviceType::ANDROID};
  EXPECT_EQ(Post(ada, save)["status"].Int(), 0);
  EXPECT_NE(Post(bo, save)["status"].Int(), 0);
  const GetPlayerDataRequest load{RequestType::LOAD_GAME, DeviceType::ANDROID, id};
  EXPECT_EQ(Post(ada, load)["data"]["playTime"].Decimal(), 7);
  EXPECT_TRUE(Post(bo, load)["data"].IsNone());

  // Bo sends a row that bears Ada's id. It is accepted but kept as his own, so Ada's row, sent
  // next, stands beside it and not in its place.
  SaveRankingDataRequest<GameRankUserJson> row{RequestType::PUSH_LEADERBOARD,
                                               {id, {.pName = "Ben", .ccode = "vn", .lv = 9}}};
  EXPECT_EQ(Post(bo, row)["status"].Int(), 0);
  row.data = {id, {.pName = "Ada", .ccode = "de", .lv = 12}};
  EXPECT_EQ(Post(ada, row)["status"].Int(), 0);
  GetGameRankingDataRequest board{RequestType::READ_LEADERBOARD, id, 50, "vn", true};
  // Ada has 12 and Bo 9, so he is second. The rank is that of the one who asks, although the
  // request names Ada's id.
  const Data world = Post(bo, board);
  ASSERT_EQ(world["records"].Count(), 2u) << "under his own id";
  EXPECT_EQ(world["records"][0]["up"]["pName"].Text(), "Ada");
  EXPECT_EQ(world["records"][1]["id"].Text(), mine);
  EXPECT_EQ(world["rank"].Text(), "2");
  // Now just the rows from "vn" count, and Ada's is from "de".
  board.global = false;
  EXPECT_EQ(Post(bo, board)["records"].Count(), 1u);

  // From Ada to Bo. He can't send it in her name, so his try fails and hers succeeds.
  const FriendRequest wish{.fId = id, .tId = mine};
  EXPECT_NE(Post(bo, SendFriendReqRequest{RequestType::SEND_FRIEND_REQUEST, wish})["status"].Int(), 0);
  EXPECT_EQ(Post(ada, SendFriendReqRequest{RequestType::SEND_FRIEND_REQUEST, wish})["status"].Int(), 0);
  // Bo again gets what was sent to him, though Ada's id is in the request. The name "Ada" wasn't
  // set in the wish, so the server has added it.
  const Data sent = Post(bo, FetchFriendReqRequest{RequestType::FETCH_FRIEND_REQUEST, id, 0, 99})["records"];
  ASSERT_EQ(sent.Count(), 1u);
  EXPECT_EQ(sent[0]["fName"].Text(), "Ada");
  Post(bo, DeleteFriendReqRequest{RequestType::DELETE_FRIEND_REQUEST, sent[0]["reqId"].Text()});
  EXPECT_EQ(Post(bo, FetchFriendReqRequest{RequestType::FETCH_FRIEND_REQUEST, mine, 0, 99})["records"].Count(), 0u);
}

// Two devices of one player have taken the same copy of his record.
TEST_F(ServerTest, ACopyThatWasOutgrownIsRefused) {
  using namespace QuillorClient;
  Guest phone(side, here), tablet(side, here);
  ASSERT_TRUE(phone.Login("Ada") && tablet.Login("Ada"));
  const std::string id = phone.link->PlayerID();
  // The copy's number is its text as well, so what is kept shows which copy has won. Both devices
  // send the same last field, so it can't be what tells them apart.
  const auto save = [&id](Guest& device, int64_t copy, int64_t grewFrom) {
    const UserDataObject record{id, std::to_string(copy), 0, copy, grewFrom, "somebody else's"};
    return Post(device, SavePlayerDataRequest<UserDataObject>{RequestType::SAVE_GAME, record, {}})["status"].Int();
  };
  const auto kept = [&] {
    return Post(phone, GetPlayerDataRequest{RequestType::LOAD_GAME, {}, id})["data"]["data"].Text();
  };
  constexpr int kOutgrown = QuillorResponse::kOutgrown;
  EXPECT_EQ(save(phone, 0, 0), 0) << "an early version's";
  EXPECT_EQ(save(tablet, 5, 0), 0);
  // The store has the tablet's 5 by now, and the phone's copy knows nothing of it.
  EXPECT_EQ(save(phone, 0, 0), kOutgrown);
  EXPECT_EQ(save(phone, 6, 5), 0);
  // The phone's own 6 is kept, and 7 grew from 5 like it. The same device may replace what it has
  // sent itself, or a lost answer would lock it out.
  EXPECT_EQ(save(phone, 7, 5), 0) << "the answer to the last one was lost";
  // It grew from 5 too, but 6 and 7 came from the other device, so the tablet would undo what it
  // has never seen.
  EXPECT_EQ(save(tablet, 8, 5), kOutgrown);
  EXPECT_EQ(kept(), "7");
  // 7 is the copy that is kept, so one that grew from it is accepted from either device.
  EXPECT_EQ(save(tablet, 9, 7), 0) << "its player has chosen";
  EXPECT_EQ(kept(), "9");
}

TEST_F(ServerTest, PlayersWithAnAccountChat) {
  Guest ada(side, here), bo(side, here);
  std::vector<std::string> heard;
  std::map<std::string, int> statuses;
  const auto listen = [&](Guest& guest, const std::string& who, double seconds = OnlineSide::kPatience) {
    // The name is copied, because the listener is still called after this function has returned.
    guest.chat->Connect("", [&, who](const ChatEvent& event) {
      if (!event.content.empty()) heard.push_back(who + " " + event.channel + " " + event.content);
      if (event.kind == ChatEvent::Kind::STATUS) statuses[event.sender] = event.status;
    });
    return OnlineSide::WaitFor([&] { return guest.chat->IsConnected(); }, seconds);
  };
  // One second is enough here: the wait is meant to run out, and the usual patience would take
  // 300.
  EXPECT_FALSE(listen(ada, "ada", 1)) << "a guest doesn't";
  ASSERT_TRUE(ada.Login("Ada", "secret"));
  ASSERT_TRUE(bo.Login("Ben", "secret"));
  ASSERT_TRUE(listen(ada, "ada") && listen(bo, "bo"));
  ada.chat->Subscribe("global", 10);
  ada.chat->Publish("global", "one");
  ada.chat->Publish("global", "two");
  ASSERT_TRUE(OnlineSide::WaitFor([&] { return heard.size() == 2; }));
  // The number says how many earlier messages are wanted, so Bo gets "two" but not "one", and the
  // list grows from 2 to 3.
  bo.chat->Subscribe("global", 1);
  ASSERT_TRUE(OnlineSide::WaitFor([&] { return heard.size() == 3; }));
  EXPECT_EQ(heard.back(), "bo global two") << "what was said last";
  heard.clear();
  bo.chat->SendPrivate(ada.link->PlayerID(), "psst");
  // One private message makes two entries. In Ada's the channel is the id of the sender.
  ASSERT_TRUE(OnlineSide::WaitFor([&] { return heard.size() == 2; }));
  EXPECT_EQ(std::ranges::count(heard, "ada " + bo.link->PlayerID() + " psst"), 1);

  // Set before Ada names him as a friend, so she must be told the status he already has and not
  // just later changes.
  bo.chat->SetStatus(2);
  ada.chat->SetFriends({bo.link->PlayerID()});
  EXPECT_TRUE(OnlineSide::WaitFor([&] { return statuses[bo.link->PlayerID()] == 2; }));
  Guest phone(side, here); // of the same player
  ASSERT_TRUE(phone.Login("Ben", "secret") && listen(phone, "phone"));
  // Bo's first device is still there, so the loss of this one mustn't change what Ada sees. The
  // wait is expected to run out, hence its short time. When Bo leaves too, the status falls to 0.
  phone.Vanish();
  EXPECT_FALSE(OnlineSide::WaitFor([&] { return statuses[bo.link->PlayerID()] != 2; }, 1.5));
  bo.chat->Disconnect();
  EXPECT_TRUE(OnlineSide::WaitFor([&] { return statuses[bo.link->PlayerID()] == 0; }));
}

TEST_F(ServerTest, WhoMisbehavesIsDropped) {
  Guest ada(side, here);
  ada.Connect();
  ada.rooms->Create({.maxPlayers = 2});
  ASSERT_TRUE(ada.Hears(Kind::ROOM_JOINED));

  std::string token;
  // A bare socket has no link that logs in for it, so the token is fetched by hand.
  const Data device = Data::Table{{"device", "0123456789abcdef"}, {"secret", std::string(40, 's')}};
  Fetch({.url = here + "/login", .body = Pack(device)}, [&token](const WebReply& reply) {
    Data answer;
    Unpack(reply.body, answer);
    token = answer["token"].Text();
  });
  ASSERT_TRUE(OnlineSide::WaitFor([&token] { return !token.empty(); }));

  const std::string ask = Pack(Data::List{1, "lobby", "x"});
  // Something unreadable, one frame of a mebibyte, and 2000 small requests that are in order but
  // too many. The empty list in the loop stands for one who comes without a token.
  const std::vector<std::string> garbage{"garbage"}, huge{std::string(1 << 20, 'x')}, flood(2000, ask);
  for (const auto& frames : {garbage, huge, flood, {}}) {
    // -1 means that the line hasn't been closed. A line that was open and is dropped ends with 0,
    // while the one without a token is turned away with 401.
    int status = -1;
    Socket socket({here + "/play", {{"Authorization", "Bearer " + (frames.empty() ? "" : token)}}},
                  [&](const SocketEvent& event) {
                    if (event.kind == SocketEvent::Kind::CLOSED) status = event.status;
                    if (event.kind != SocketEvent::Kind::OPEN) return;
                    for (const std::string& frame : frames) socket.Send(frame);
                  });
    EXPECT_TRUE(OnlineSide::WaitFor([&status] { return status >= 0; })) << frames.size();
    EXPECT_EQ(status, frames.empty() ? 401 : 0);
  }
  ada.rooms->Send(1, 5, true);
  EXPECT_TRUE(OnlineSide::WaitFor([&ada] { return Heard(ada).size() == 1; })) << "the others don't notice";
}

// Many come at once, talk, and are gone before anybody has answered, while others wait for them.
TEST_F(ServerTest, AThrongComesAndGoes) {
  const std::vector<std::string> tokens = TokensOf(60);
  const Data room = Data::Table{{"name", "square"}, {"lobby", "x"}, {"max", 16}, {"listed", 1}};
  // Many requests are packed one behind the other into a single frame: one to make the room, one
  // to join it and 17 to talk. All 60 lines send the same, though the room has 16 places.
  std::string talk = Pack(Data::List{1, "create", room}) + Pack(Data::List{2, "join", Data::Table{{"name", "square"}}});
  for (int i = 3; i < 20; ++i) talk += Pack(Data::List{i, "say", Data::List{true, 1, std::string(200, 'x')}});
  for (size_t round = 0; round < 60; ++round) {
    size_t talking = 0;
    const auto throng = Lines(tokens, talking);
    for (const auto& socket : throng) socket->Send(talk);
    // Round 0 ends when one line is open and round 59 when all 60 are, or after a second. So the
    // throng is cut off at a different point each time. The sockets close as the round ends.
    OnlineSide::WaitFor([&talking, round] { return talking > round; }, 1);
  }
  // The server has to serve newcomers as before, after 3600 lines have come and gone.
  Guest ada(side, here), bo(side, here);
  for (Guest* guest : {&ada, &bo}) guest->Connect();
  ada.rooms->Create({.name = "room", .maxPlayers = 2});
  ASSERT_TRUE(ada.Hears(Kind::ROOM_JOINED));
  bo.rooms->Join("room");
  EXPECT_TRUE(ada.Hears(Kind::MEMBER_JOINED));
}

// As phones do that change their network: the old lines still hang, and all are told something every second. Nobody may
// be written to before his handshake is answered.
TEST_F(ServerTest, LinesOpenAgainAndAgain) {
  using Clock = std::chrono::steady_clock;
  const std::vector<std::string> tokens = TokensOf(60);
  // The counters are never reset: 60 lines are wanted after the first round and 120 after the
  // second. They stand before the sockets, which count into them until they are gone.
  size_t opened = 0, wanted = 0;
  std::vector<std::unique_ptr<Socket>> last;
  for (const auto end = Clock::now() + std::chrono::seconds(6); Clock::now() < end;) {
    wanted += tokens.size();
    auto lines = Lines(tokens, opened);
    ASSERT_TRUE(OnlineSide::WaitFor([&] { return opened == wanted; }));
    // The previous lines are dropped only here, after the new ones have opened, so for a while
    // each player has two lines.
    last = std::move(lines);
  }
}

// He is dropped again and again, and nothing of it is lost.
TEST_F(ServerTest, WhoTalksTooFastIsSlowedDown) {
  Guest ada(side, here);
  ada.Connect();
  ada.rooms->Create({.maxPlayers = 2});
  ASSERT_TRUE(ada.Hears(Kind::ROOM_JOINED));
  // Nothing steps the App between the calls, so all 700 are waiting to go out at once.
  for (int i = 1; i <= 700; ++i) ada.rooms->Send(1, i, true);
  ASSERT_TRUE(OnlineSide::WaitFor([&ada] { return Heard(ada).size() >= 700; })) << Heard(ada).size();
  // The exact list shows that nothing was lost, doubled or put in another order when the line was
  // opened again.
  EXPECT_EQ(Heard(ada), UpTo(700));
  EXPECT_EQ(ada.rooms->GetState(), RoomsPort::State::IN_ROOM);
}

}
