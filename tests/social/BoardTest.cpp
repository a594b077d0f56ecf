/*
 * Opens the boards, the player card, the name form and the friend list in a running game and reads
 * what stands on their labels. FakeBackend answers requests with whatever body Answer packed last,
 * so a test calls Answer before it opens a board. The answer comes through the frame loop, not
 * from within the request, and FakeBackend::requests tells whether a board asked again or kept its
 * rows. The last test takes the fake out and lets the same campaign board talk to a server started
 * for it.
 */
#include "../online/OnlineSide.h"
#include "../ui/HangarRoom.h"
#include "data/GameData.h"
#include "engine/Pack.h"
#include "engine/Web.h"
#include "multiplayer/PhotonPlayerData.h"
#include "online/FlagManager.h"
#include "online/QuillorClient.h"
#include "online/ServerLink.h"
#include "online/ports/BackendPort.h"
#include "online/ports/OnServer.h"
#include "online/ports/SocialPort.h"
#include "profile/ProfileManager.h"
#include "social/Leaderboards.h"
#include "social/PopupProfile.h"
#include "ui/base/UIID.h"

namespace {

using QuillorClient::QuillorMultiResponse;

// Stars and medals follow from the level: 12 gives 3600 stars and 120 medals, and the default of 0
// gives none. The remaining fields are the same for everybody, so rows differ only by name,
// country and level.
UserProfile Player(const std::string& name, const std::string& country, int level = 0) {
  UserProfile player{.pName = name, .ccode = country, .lv = level, .star = level * 300, .med = level * 10};
  player.spshp = "12-2-340,0-1-0,45-87-90000";
  player.tishp = "3-1-0,12-67-50";
  player.drn = "1,0,2";
  player.mainDevices = "1,-1,5,9,9,9";
  player.vip = 3;
  return player;
}

// Answers every request with the same list.
struct FakeBackend : BackendPort {
  // Static, because the port owns the backend object while the tests still have to reach these
  // two. The fixture zeroes the counter but leaves the reply, so a test that depends on the list
  // has to set it itself.
  static inline std::string reply;
  static inline int requests = 0;
  void Send(std::string, std::function<void(const WebReply&)> onReply) override {
    ++requests;
    // The body is read when the frame loop runs this, not when the request is made, so an Answer
    // given in between would still count. The callback is moved in because the parameter is gone
    // by then.
    PostToFrameLoop([onReply = std::move(onReply)] { onReply({.status = 200, .body = reply}); });
  }
};

class BoardTest : public HangarRoom {
 protected:
  // "1234567" is the id by which a record in these lists becomes the player's own. The country is
  // saved before LoadData, and "vn" is the one that the nation tab is checked against.
  BoardTest() {
    Profile().m_FacebookID = "1234567";
    FlagManager::Instance()->SaveCountryCode("vn");
    FlagManager::Instance()->LoadData();
    BackendPort::Use(std::make_unique<FakeBackend>());
    FakeBackend::requests = 0;
  }
  // The port is shared by all tests of the program, so the fake must not outlive its fixture.
  ~BoardTest() override { BackendPort::Use(nullptr); }
  template <class Record>
  void Answer(std::vector<Record> records) {
    // The records travel packed, as a server would send them, so the board's own reading of the
    // answer is tested too. The record type is a template parameter because the boards differ in
    // it, and it has to fit the board opened next.
    QuillorMultiResponse<Record> response;
    response.records = std::move(records);
    FakeBackend::reply = Pack(ToData(response));
  }
  // What the rows of the shown list say, from the top.
  static std::string Texts(std::string_view screen, std::string_view label) {
    std::string texts;
    // Labels of hidden rows are left out. A space follows each value, the last one as well, so two
    // rows read "1ST – " and the expected texts end with a space.
    for (const Text* text : Scene::Find(screen)->GetAllInChildren<Text>(false))
      if (text->IsActive() && text->Name() == label) texts += text->Value + " ";
    return texts;
  }
};

// The higher first number wins, and the lower second number settles a tie: Me has 5, Bo has 3 and
// 0, Ada has 3 and 2. That gives "Me Bo Ada", and the fourth name is the player's own row below
// the list.
TEST_F(BoardTest, TheArenaIsSortedAndTheOwnRowStandsBelow) {
  Answer<ArenaObjectRanking>(
      {{"11111", 3, 2, Player("Ada", "fr")}, {"1234567", 5, 1, Player("Me", "vn")}, {"33333", 3, 0, Player("Bo", "")}});
  Open(UIID::POPUP_ARENA_RANK);
  game.Picture("board-arena");
  EXPECT_EQ(Texts("PopupArenaRank", "PlayerName"), "Me Bo Ada Me ");
  EXPECT_EQ(Texts("PopupArenaRank", "RankNo"), "1ST 2ND 3RD 1ST ");
  game.Back();
  game.Wait(1);
  // Now the player is not in the list, so the own row has a dash for a rank. The second request
  // shows that this board fetches its list anew when it is opened again.
  Answer<ArenaObjectRanking>({{"11111", 3, 2, Player("Ada", "fr")}});
  Open(UIID::POPUP_ARENA_RANK);
  EXPECT_EQ(FakeBackend::requests, 2);
  EXPECT_EQ(Texts("PopupArenaRank", "RankNo"), "1ST – ");
}

TEST_F(BoardTest, TheCampaignBoardDropsStrangersAndKeepsItsRows) {
  // Two of the fifty records have to vanish: one for its id of four digits, one for bearing the
  // name GameText(362). The other 48 come with falling levels from 200 down to 153, and those with
  // an odd number are from "vn".
  std::vector<GameRankUserJson> records = {{"1111", Player("Short id", "vn")}, {"22222", Player(GameText(362), "vn")}};
  for (int i = 0; i < 48; ++i)
    records.push_back({std::to_string(10000 + i), Player("Pilot " + std::to_string(i), i % 2 ? "vn" : "de", 200 - i)});
  // Index 7 is Pilot 5, since two records stand before Pilot 0. Without those two he is sixth in
  // the world, hence "48TH 6 ". Among the 24 pilots from "vn" he comes after 1 and 3, hence "24TH
  // 3 ".
  records[7].id = "1234567";
  Answer(records);
  Open(UIID::GAME_RANKING_BOARD);
  game.Picture("board-campaign");
  const std::string world = Texts("PopupGameRankingBoard", "RankNo");
  EXPECT_TRUE(world.starts_with("1ST 2ND 3RD 4TH ")) << world;
  EXPECT_TRUE(world.ends_with("48TH 6 ")) << world;
  // The fake sends the same mixed list for the nation, so it is the game that has to leave out the
  // pilots from "de".
  ASSERT_TRUE(game.Tap("TabNation"));
  game.Wait(0.3);
  game.Picture("board-campaign-nation");
  EXPECT_TRUE(Texts("PopupGameRankingBoard", "RankNo").ends_with("24TH 3 "));
  game.Back();
  game.Wait(1);
  Open(UIID::GAME_RANKING_BOARD);
  EXPECT_EQ(FakeBackend::requests, 2); // one for each list, and none for the second opening

  // A tap on a row opens its card.
  ASSERT_TRUE(game.Tap("PopupGameRankingBoard/Row(Clone)") || game.Tap("PopupGameRankingBoard/Row"));
  game.Wait(1);
  game.Picture("card");
  ASSERT_TRUE(Harness::IsOpen(UIID::POPUP_PROFILE));
  ASSERT_TRUE(game.Tap("ShipDevices/Plate"));
  game.Wait(0.6);
  game.Picture("card-device");
  EXPECT_TRUE(Harness::IsOpen(UIID::POPUP_DEVICE_ITEM_DETAILS));
  game.Back();
  game.Wait(0.6);
  ASSERT_TRUE(game.Tap("Switch"));
  game.Wait(0.6);
  game.Picture("card-back");
}

TEST_F(BoardTest, TheDuelBoardTellsHowFarTheFirstPlaceIs) {
  // Set before the board opens, as the sentence about the first place depends on the player's own
  // points. The player is in neither of the two records.
  ProfileManager::Instance()->playerData->pvp_point = 300;
  Answer<PvPRankUserJson>({{"11111", 20, 75, 900, Player("Ada", "fr")},
                           {"22222", -4, 50, 100, Player("\n\n" + std::string(500, 'W'), "xx")}});
  Open(UIID::RANKING_BOARD);
  game.Picture("board-duels");
  // The second name starts with two line feeds and goes on with 500 wide letters. An empty answer
  // from CutTexts means that the board found room for it without cutting a text.
  EXPECT_EQ(Harness::CutTexts(*Scene::Find("PopupRankingBoard")), "");
  EXPECT_EQ(Texts("PopupRankingBoard", "PvPTopRankText"), GameText(312) + " 25% " + GameText(365) + " ");
}

TEST_F(BoardTest, WithoutAServerABoardSaysSoAndCloses) {
  // The plain port stands for a game that has no server. The board has to say so with text 1457
  // and still close on Back.
  BackendPort::Use(std::make_unique<BackendPort>());
  Open(UIID::POPUP_ALIEN_RANKING);
  game.Picture("board-offline");
  EXPECT_EQ(Texts("PopupAlienRank", "TextNothing"), GameText(1457) + " ");
  game.Back();
  game.Wait(1);
  EXPECT_FALSE(Harness::IsOpen(UIID::POPUP_ALIEN_RANKING));
}

TEST_F(BoardTest, NobodyIsOnTheListOfKills) {
  Open(UIID::POPUP_KILL_ENEMY);
  game.Picture("board-kills");
  // An empty list has its own text, 1500, and not the 1457 of a missing server. The own row stays,
  // with a dash for a rank.
  EXPECT_EQ(Texts("PopupEventKillEnemy", "TextNothing"), GameText(1500) + " ");
  EXPECT_EQ(Texts("PopupEventKillEnemy", "RankNo"), "– ");
}

TEST_F(BoardTest, TheOwnCardLeadsToTheDevices) {
  // Both buttons lead away from the card, and one step back has to end on the card again. The
  // first entry spells out std::pair because the type of the list is deduced from it; the second
  // then needs only braces.
  for (const auto& [button, screen] : {std::pair("CoreDevices/ButtonEdit", UIID::POPUP_EQUIP_ITEM_DETAILS),
                                       {"ButtonCraft", UIID::POPUP_CRAFTING_ITEM}}) {
    Open(UIID::POPUP_PROFILE);
    game.Picture("card-own");
    ASSERT_TRUE(game.Tap(button));
    game.Wait(0.6);
    EXPECT_TRUE(Harness::IsOpen(screen)) << button;
    game.Back();
    game.Wait(0.6);
    EXPECT_TRUE(Harness::IsOpen(UIID::POPUP_PROFILE)) << button;
  }

  // The device is drawn at random but is a rare one for the main part. Adding it to the profile
  // does not equip it, so the card opened next still has no plate.
  const int id = Catalogue().GetRandomDeviceItem(Rarity::Rare, 1, PartType::MAIN)->id;
  const auto device = Profile().AddDeviceItem(id);
  Open(UIID::POPUP_PROFILE);
  EXPECT_FALSE(Harness::FindControl("ShipDevices/Plate"));
  ASSERT_TRUE(game.Tap("ShipDevices/ButtonEdit"));
  game.Wait(1);
  ASSERT_TRUE(game.Tap("PopupEquipItemDetails/Plate"));
  ASSERT_TRUE(game.Tap("ButtonEquip"));
  ASSERT_TRUE(Profile().IsEquipDeviceItem(device));
  // This goes back to the card that was opened before the device was equipped. The plate shows up
  // only if the card reads the profile again on its return.
  game.Back();
  game.Wait(1);
  EXPECT_TRUE(Harness::FindControl("ShipDevices/Plate")) << "the card is behind the times";

  auto* card = GUIManager::Instance()->Get<PopupProfile>(UIID::POPUP_PROFILE);
  // The same popup object now shows somebody else. The card is filled before it is shown, and the
  // button for crafting belongs to the player's own card alone.
  card->ShowPlayer(Player("Ada", "fr"), "Ada", "55555", "fr", {});
  GUIManager::Instance()->ShowUIPopup(card, true);
  EXPECT_FALSE(Harness::FindControl("ButtonCraft"));
}

TEST_F(BoardTest, ACardShowsWhateverAnotherPlayerSends) {
  auto* card = GUIManager::Instance()->Get<PopupProfile>(UIID::POPUP_PROFILE);
  UserProfile player = Player("x", "fr");
  // Numbers too long for an integer, doubled minus signs, a letter, a long run of empty entries:
  // the card has to open all the same. The country "../.." goes the same way and must end as
  // "unknown".
  player.spshp = "999999999999999999999-87-99999999999999999999999,-5--7-x,,,,,,,,,,,,,,,,,,,,,,,,,,,,1-1-1";
  player.core = "nonsense";
  player.vip = -1;
  card->ShowPlayer(player, "Übergrößenträger", "55555", "../..", {});
  GUIManager::Instance()->ShowUIPopup(card, true);
  game.Wait(0.5);
  // Names are cut after 15 letters, not bytes. This one has 16 letters in 20 bytes, so it loses
  // just its last letter and gets three dots.
  EXPECT_EQ(Texts("PopupProfile", "PlayerName"), "Übergrößenträge... ");
  EXPECT_EQ(Texts("PopupProfile", "National"), "unknown ");
  // Exactly 15 letters stay whole. The card is already open here, so ShowPlayer has to renew the
  // labels by itself, and an empty profile must do.
  card->ShowPlayer({}, "Exactly 15 long", "55555", "fr", {});
  game.Wait(0.1);
  EXPECT_EQ(Texts("PopupProfile", "PlayerName"), "Exactly 15 long ");
}

TEST_F(BoardTest, ADuellistNamesHimself) {
  Settings::SetInt("CreatePvPName", 0);
  Open(UIID::PVP_REGISTER_NAME);
  game.Picture("name");
  ASSERT_TRUE(game.Tap("ButtonSave")); // who only wants to look around
  game.Wait(1);
  EXPECT_EQ(Profile().m_pvp_name, "Pilot");

  // Back to 0, so that the 1 checked at the end can only come from this second visit.
  Settings::SetInt("CreatePvPName", 0);
  Open(UIID::PVP_REGISTER_NAME);
  ASSERT_TRUE(game.Tap("InputName"));
  // Three spaces are no name: the form stays open and can be filled in again.
  TextInput::HearText("   ");
  ASSERT_TRUE(game.Tap("ButtonSave"));
  game.Wait(1);
  EXPECT_TRUE(Harness::IsOpen(UIID::PVP_REGISTER_NAME));
  ASSERT_TRUE(game.Tap("InputName"));
  TextInput::HearText("Ada");
  ASSERT_TRUE(game.Tap("ButtonSave"));
  game.Wait(1);
  EXPECT_FALSE(Harness::IsOpen(UIID::PVP_REGISTER_NAME));
  EXPECT_EQ(Profile().m_pvp_name, "Ada");
  EXPECT_EQ(Settings::GetInt("CreatePvPName"), 1);
}

struct TwoFriends : SocialPort {
  // Static, so that the login is remembered outside the object that the port owns. It turns true
  // before the reply is posted, so whoever handles the reply already finds the player logged in.
  static inline bool isLoggedIn = false;
  bool IsLoggedIn() const override { return isLoggedIn; }
  bool CanInvite() const override { return true; }
  void Login(std::function<void(const SocialReply&)> onReply) override {
    isLoggedIn = true;
    PostToFrameLoop([onReply] { onReply({.result = Data::Table{{"id", "1234567"}, {"name", "Me"}}}); });
  }
  void Request(const std::string&, std::function<void(const SocialReply&)> onReply) override {
    Data reply;
    Data::Parse(R"({"data": [{"id": "77777", "name": "Ada"}, {"id": "88888", "name": "Bo"}]})", reply);
    // The answer is captured by value, as the local one is gone when the frame loop gets here. Any
    // path asked for gets these same two friends.
    PostToFrameLoop([onReply, reply] { onReply({.result = reply}); });
  }
};

TEST_F(BoardTest, FriendsAreListedAfterTheLogin) {
  SocialPort::Use(std::make_unique<TwoFriends>());
  Open(UIID::INVITE_FRIEND);
  game.Picture("friends-login");
  EXPECT_EQ(Texts("PopupInviteFriends", "DisplayName"), "");
  // Nothing else is tapped after this, so the login itself has to lead to the request for the
  // friends. They are listed in the order of the answer.
  ASSERT_TRUE(game.Tap("ButtonLogin"));
  game.Wait(0.5);
  game.Picture("friends");
  EXPECT_EQ(Texts("PopupInviteFriends", "DisplayName"), "Ada Bo ");
  // The fixture's destructor takes back only the backend, so this port is put back here.
  SocialPort::Use(nullptr);
}

TEST_F(BoardTest, ABoardOfTheRealServerOpens) {
  OnlineSide side;
  SetFetcher({}); // the real one
  const std::string address = side.StartServer();
  const auto ada = side.Device(address);
  bool isLoggedIn = false, isPushed = false;
  ada->Login(Data::Table{{"name", "Ada"}, {"password", "secret"}},
             [&](const ServerAnswer& answer) { isLoggedIn = bool(answer); });
  // The answer comes over a real connection at its own time, so the test waits for the flag. Ada
  // has to be logged in before she can push a row under her id.
  ASSERT_TRUE(OnlineSide::WaitFor([&] { return isLoggedIn; }));
  const QuillorClient::SaveRankingDataRequest<GameRankUserJson> row{QuillorClient::RequestType::PUSH_LEADERBOARD,
                                                                    {ada->PlayerID(), Player("Ada", "vn", 12)}};
  // isPushed only says that an answer came. Whether the row was accepted shows later, when the
  // board lists it.
  ada->Post("/api1/ozk/pack", Pack(ToData(row)), [&](const WebReply&) { isPushed = true; });
  ASSERT_TRUE(OnlineSide::WaitFor([&] { return isPushed; }));

  // The address is stored and the fake removed before UseServer, so that the board opened next
  // asks the server of this test.
  Settings::SetText("server", address);
  BackendPort::Use(nullptr);
  UseServer();
  Open(UIID::GAME_RANKING_BOARD);
  // Ada is first and the game's own player is not on the list, hence the dash. The own row goes by
  // GameText(362), the very name whose record the campaign board drops.
  EXPECT_TRUE(OnlineSide::WaitFor([] { return Texts("PopupGameRankingBoard", "RankNo") == "1ST – "; }));
  game.Picture("board-server");
  EXPECT_EQ(Texts("PopupGameRankingBoard", "PlayerName"), "Ada " + GameText(362) + " ");
}

}
