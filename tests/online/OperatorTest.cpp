/*
 * Drives the operators' program against a real server and checks what reaches the players. The
 * fixture logs in, grants the rights by running the server's program and ends with the tabs open,
 * where each test begins. Players are either Guests, which live in this process and are asked
 * directly, or roles in processes of their own. A role reports by lines, which the test has to
 * take in the order in which they are said.
 */
#include "Guest.h"
#include "Harness.h"
#include "OtherPlayer.h"
#include "ServedTest.h"
#include "combat/player/Fighter.h"
#include "core/BigNumber.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Object.h"
#include "engine/Web.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/Start.h"
#include "multiplayer/BossRoom.h"
#include "multiplayer/PhotonBossEventManager.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "operator/EditorToolRewardMaker.h"
#include "profile/PlayerProfile.h"
#include "profile/PlayerSeasons.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

namespace {

using Kind = RoomEvent::Kind;

// Other players' games, each a program of its own.

// Fights the boss to the end.
ROLE(Hunter) {
  Settings::SetInt("PopupDroneFeature", 1);
  // A role can't fail the test by itself. It says what went wrong and returns, and the test then
  // finds this line in place of the expected one.
  if (!game.OpenMenu(30)) return Say("no menu");
  Profile().m_pvp_name = name;
  const auto isOffered = [] {
    const auto* start = static_cast<const Button*>(Harness::FindControl("EventButtonStart"));
    return start && start->IsInteractable;
  };
  game.Tap("ModeBoss");
  // Said before the wait for the event, because the test calls the boss only when all hunters have
  // said it.
  Say("ready");
  if (!game.WaitFor(isOffered, 400) || !game.Tap("EventButtonStart") || !game.Tap("ButtonPlay")) return Say("no event");
  const auto isThere = [] {
    const PhotonBossEventManager* match = PhotonBossEventManager::Instance();
    return match && match->Boss9Instance;
  };
  if (!game.WaitFor(isThere, 400)) return Say("no boss");
  Say("fights");
  const int gold = Profile().GetGold().ToInt();
  Ship()->ActiveBlueShield(1000);
  // 170 seconds are less than the 300 that Hear waits by default, so a fight without an end is
  // told as "no end" and not as silence.
  if (!game.WaitFor([] { return Hub().IsWon() || Hub().IsLoss(); }, 170)) return Say("no end");
  const int damage = int(Hub().Level().m_bossEventPointPerTurn), paid = Profile().GetGold().ToInt() - gold;
  Say(Hub().IsWon() ? "won" : "lost");
  // The division drops the rest: 9900 damage pay 49 gold, not 49.5.
  Say(paid == damage / 200 ? "paid" : "not paid: " + std::to_string(paid) + " for " + std::to_string(damage));
  // The last line is a bare number, which the test adds up.
  Say(std::to_string(BossEvent::Get().m_bossEventPointPerEvent));
}

// Types a gift code as soon as he hears that there is one.
ROLE(Collector) {
  Settings::SetInt("PopupDroneFeature", 1);
  game.OpenMenu(30);
  OpenPopup(UIID::POPUP_GIFT_CODE);
  game.Tap("ButtonInsert");
  // The code is typed before "ready", so that nothing but the press of the button is left when the
  // gift appears, and both collectors press at nearly the same time.
  Harness::Type("InputGiftCode", "SPRING");
  Say("ready");
  // It lives outside the lambda because an answer may come during a later call. The |= keeps a yes
  // even if an older answer arrives after it.
  bool isThere = false;
  const auto isMade = [this, &isThere] {
    Server().Ask("config", {}, [&isThere](const ServerAnswer& answer) { isThere |= answer.value.Has("gift"); });
    game.Wait(0.1);
    return isThere;
  };
  // There is no limit here: if the sign never comes, the role runs until its OtherPlayer is
  // destroyed and kills it.
  while (!isMade()) {}
  const int before = Profile().m_Diamond;
  game.Tap("ButtonSend");
  // Either the diamonds have grown or the game offers another try. Without the second case the
  // loser would wait for the full 400 seconds before he says his "0".
  const auto isAnswered = [before] {
    return Profile().m_Diamond > before || Harness::FindControl("ButtonAgain") != nullptr;
  };
  game.WaitFor(isAnswered, 400);
  Say(std::to_string(Profile().m_Diamond - before));
}

// The operators' program, with players who are played by the test.
class OperatorTest : public ServedTest {
 protected:
  OperatorTest() {
    // Both have to be set before StartOperator, which is to find this server and no other.
    SetFetcher({});
    Settings::SetText("server", here);
    StartOperator();
    EXPECT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("ButtonLogin"); })) << "not for everybody";
    game.Picture("operator-gate");
    game.Tap("ButtonLogin");
    EXPECT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("InputName"); }));
    Harness::Type("InputName", "Maker");
    Harness::Type("InputPassword", "secret");
    game.Tap("PopupAccount/ButtonLogin");
    // The account is logged in but is no operator yet. The text names the option that changes
    // this, and the run below uses just that option while the program stays open.
    const auto isTold = [] { return TextOf("TextAccount").find("--operator=Maker") != std::string::npos; };
    EXPECT_TRUE(OnlineSide::WaitFor(isTold));
    game.Wait(0.5);
    game.Picture("operator-unknown");
    EXPECT_TRUE(side.Run("--operator=Maker"));
    EXPECT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("TabBoss"); })) << "it opens by itself";
  }

  // A missing object reads as an empty text, so a wait can begin before the object is there. One
  // that is found must carry a Text.
  static std::string TextOf(std::string_view name) {
    const Object* object = Scene::Find(name);
    return object ? object->Get<Text>()->Value : "";
  }
  // A part of the text is enough, and one that already stands there from an earlier step counts at
  // once.
  static bool Says(const std::string& text) {
    return OnlineSide::WaitFor([&text] { return TextOf("TextState").find(text) != std::string::npos; });
  }

  // The game doesn't start by itself, since StartOperator is called instead. The server and its
  // address belong to the base class, so they exist before the game and the guests and outlive
  // them.
  Harness game{{.startsGame = false}};
  Guest ada{side, here}, ben{side, here};
};

TEST_F(OperatorTest, AGiftCodeIsForOne) {
  // These two are processes of their own. This ben hides the Guest of the same name in the
  // fixture.
  OtherPlayer anna(side, here, "Anna", "Collector"), ben(side, here, "Ben", "Collector");
  ASSERT_TRUE(game.Tap("TabGifts"));
  game.Wait(0.3);
  game.Picture("operator-gifts");
  game.Tap("ButtonCreate");
  EXPECT_TRUE(Says("Choose")) << "an empty gift";
  const auto give = [this](int item, const std::string& amount) {
    // The first child is passed over: item 1 is the child at index 2.
    Scene::Find("Items")->Children()[size_t(item) + 1]->Get<Button>()->Press();
    ASSERT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("AmountInput"); }));
    Harness::Type("AmountInput", amount);
    game.Wait(0.2);
    game.Picture("operator-amount");
    game.Tap("ButtonOK");
  };
  give(1, "20");
  // "SPRING,1" has the comma that stands between a player's id and the week in the keys of the
  // weekly prizes, and the third code would lead to another record.
  for (const char* wrong : {"", "abc", "../BossEventData/1", "SPRING,1"}) {
    Harness::Type("FieldCode/Input", wrong);
    game.Tap("ButtonCreate");
    EXPECT_TRUE(Says("A code has")) << wrong;
  }
  // The 20 given before the loop are still there, as the refused codes haven't used them up.
  Harness::Type("FieldCode/Input", "WINTER");
  game.Tap("ButtonCreate");
  ASSERT_TRUE(Says("WINTER can be used"));
  // These 50 are what SPRING pays below: the refusal that follows leaves the chosen items in
  // place.
  give(1, "50");
  give(7, "5"); // of what one has only once
  game.Tap("ButtonCreate");
  EXPECT_TRUE(Says("already"));

  ASSERT_TRUE(anna.Says("ready") && ben.Says("ready"));
  game.Wait(0.5);
  Harness::Type("FieldCode/Input", "SPRING");
  game.Tap("ButtonCreate");
  ASSERT_TRUE(Says("SPRING can be used"));
  // This field is the sign for which both collectors keep asking. It is set after the gift has
  // been made, or they would send a code that doesn't exist yet.
  ASSERT_TRUE(side.Run({"redis-cli", "-s", side.Folder() + "/redis", "hset", "config", "gift", "SPRING"}));
  game.Picture("operator-made");
  // Either of them may be the faster one, so the answers are sorted before they are compared.
  std::vector<std::string> gifts{anna.Hear(), ben.Hear()};
  std::ranges::sort(gifts);
  EXPECT_EQ(gifts, (std::vector<std::string>{"0", "50"})) << "typed by both at once";

  give(1, "20");
  // A new gift and a new code are ready, so what keeps this one from being made is the server that
  // is gone.
  side.StopServer(here);
  Harness::Type("FieldCode/Input", "AUTUMN");
  game.Tap("ButtonCreate");
  EXPECT_TRUE(Says("has not taken")) << "unreachable isn't absent";
}

TEST_F(OperatorTest, ABossIsCalledWatchedAndEnded) {
  game.Tap("ButtonConnect");
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("ButtonCreateBoss"); }));
  // Two fields are wrong, the hit points and the end. They are put right one after the other, so
  // the second refusal is due to the date alone.
  const std::pair<const char*, const char*> form[] = {{"FieldEvent", "Spring"},
                                                      {"FieldBoss", "Sun Mask"},
                                                      {"FieldLevel", "Universe"},
                                                      {"FieldHP", "many"},
                                                      {"FieldStart", "2024-05-14T10:00:00"},
                                                      {"FieldEnd", "soon"}};
  for (const auto& [field, text] : form) Harness::Type(std::string(field) + "/Input", text);
  // The number moves on only when a boss is made: it stays 6 through both refusals, and the record
  // then has 7.
  Settings::SetInt("bossEventId", 6);
  game.Tap("ButtonCreateBoss");
  game.Wait(0.2);
  game.Picture("console-form");
  EXPECT_EQ(Settings::GetInt("bossEventId"), 6) << "without hit points there is no boss";
  Harness::Type("FieldHP/Input", "1000");
  game.Wait(0.3);
  game.Tap("ButtonCreateBoss");
  game.Wait(0.3);
  EXPECT_EQ(Settings::GetInt("bossEventId"), 6) << "soon is no date";
  Harness::Type("FieldEnd/Input", "2024-05-14 20:00");
  game.Tap("ButtonCreateBoss");
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("ButtonLeave"); }));

  // Read before Ada joins, because the marks by which she finds the room are made from this
  // record. The end typed without seconds and with a space is kept in the full form.
  BossInfor record;
  FromData(ada.Ask("read", Data::List{"UserData/BossEventData/1", 0}).value, record);
  EXPECT_EQ(record.id, 7);
  EXPECT_EQ(record.mEndDate, "2024-05-14T20:00:00");
  ada.Connect();
  RoomsPort* rooms = ada.rooms.get();
  rooms->SetMyProperties(Data::Table{{"pvp_name", "Ada"}, {"score", 800}});
  rooms->JoinRandom(0, BossRoom::Marks(record), "BossLobby");
  ASSERT_TRUE(ada.Reaches(RoomsPort::State::IN_ROOM));
  rooms->AddToRoom(BossRoom::BossHP, -800);
  ASSERT_TRUE(OnlineSide::WaitFor([] { return TextOf("Board").find("Ada dealed 800 damage") != std::string::npos; }));

  // This cuts the console's own line, not Ada's. After connecting again it shows the button for
  // leaving and not the form, so it has found the running event.
  RoomsPort::Get().Disconnect();
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("ButtonConnect"); }));
  game.Tap("ButtonConnect");
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("ButtonLeave"); })) << "the event goes on";

  // It looks through all that Ada has heard so far, so a message that came before the call counts
  // as well.
  const auto hears = [this](RoomEventCode code) {
    return OnlineSide::WaitFor([this, code] {
      return std::ranges::any_of(ada.events, [code](const RoomEvent& event) {
        return event.kind == Kind::MESSAGE && event.code == int(code) && event.isFromOperator;
      });
    });
  };
  // Two seconds more than the minute between two gifts.
  game.Wait(62);
  EXPECT_TRUE(hears(RoomEventCode::BOSS_GIFT)) << "once a minute somebody is lucky";
  game.Picture("console-watch");

  // 800 of the 1000 points are gone, so 200 are left and 235 is too much. The boss is dead at -35
  // too, not just at exactly 0.
  rooms->AddToRoom(BossRoom::BossHP, -235);
  EXPECT_TRUE(hears(RoomEventCode::BOSS_DEAD));
  EXPECT_TRUE(
      OnlineSide::WaitFor([rooms] { return rooms->RoomProperties()[BossRoom::EventName].Text() == BossRoom::kEnded; }));
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("ButtonCreateBoss"); })) << "ready for the next";
  // The room and the stored record are two places, so each is awaited by itself. The record that
  // is left has the id 1 and no longer 7.
  EXPECT_TRUE(OnlineSide::WaitFor([&] {
    FromData(ada.Ask("read", Data::List{"UserData/BossEventData/1", 0}).value, record);
    return record.isDead;
  }));
  EXPECT_EQ(record.id, 1);
  EXPECT_FALSE(record.isRoomAvailable);
}

TEST_F(OperatorTest, ThreeGamesBeatTheBoss) {
  constexpr int kHitPoints = 20'000;
  game.Tap("ButtonConnect");
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("ButtonCreateBoss"); }));
  Harness::Type("FieldHP/Input", std::to_string(kHitPoints));
  Harness::Type("FieldStart/Input", "2024-05-14T10:00:00");
  Harness::Type("FieldEnd/Input", "2024-05-15T10:00:00");

  std::array<std::unique_ptr<OtherPlayer>, 3> players;
  for (size_t i = 0; i < players.size(); ++i)
    players[i] = std::make_unique<OtherPlayer>(side, here, std::string("Hunter") + char('A' + i), "Hunter");
  OtherPlayer killed(side, here, "Hasty", "Hunter");
  for (const auto& player : players) ASSERT_EQ(player->Hear(), "ready");
  ASSERT_EQ(killed.Hear(), "ready");
  game.Tap("ButtonCreateBoss"); // now that all can begin at once
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("ButtonLeave"); }));
  // The lowest number of hit points seen so far. It is gathered while the test waits, since the
  // room needn't be there any more when the form is back.
  int64_t least = kHitPoints;
  const auto isOver = [&least] {
    const Data room = RoomsPort::Get().RoomProperties();
    if (room.Has(BossRoom::BossHP)) least = std::min(least, BossRoom::GetBossRoomByProperty(room, BossRoom::BossHP));
    return Harness::FindControl("ButtonCreateBoss") != nullptr;
  };
  // With 0 seconds Says takes what has already been said and doesn't block, so the console goes on
  // being stepped between two looks.
  ASSERT_TRUE(OnlineSide::WaitFor([&] { return isOver() || killed.Says("fights", 0); }));
  killed.Kill(); // the others go on
  ASSERT_TRUE(OnlineSide::WaitFor(isOver)) << least;
  EXPECT_LE(least, 0);
  int64_t damage = 0;
  for (const auto& player : players) {
    EXPECT_EQ(player->Hear(), "fights");
    EXPECT_EQ(player->Hear(), "won");
    EXPECT_EQ(player->Hear(), "paid");
    damage += std::atoll(player->Hear().c_str());
  }
  // The killed hunter never tells his sum, so the other three needn't reach 20000: three quarters,
  // 15000, are enough.
  EXPECT_GE(damage, kHitPoints * 3 / 4) << "what each has done adds up";
}

TEST_F(OperatorTest, TheConsoleEndsTheEventWhenItCloses) {
  game.Tap("ButtonConnect");
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("ButtonCreateBoss"); }));
  Harness::Type("FieldHP/Input", "1000");
  Harness::Type("FieldEnd/Input", "2024-05-15");
  game.Tap("ButtonCreateBoss");
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("ButtonLeave"); }));
  App::Close();
  // WaitFor steps the App, so it has to be open again before Ben's question can be answered.
  App::Open({.hasWindow = false});
  const auto isEnded = [this] {
    return ben.Ask("read", Data::List{"UserData/BossEventData/1", 0}).value["isDead"].Flag();
  };
  EXPECT_TRUE(OnlineSide::WaitFor(isEnded));
}

TEST_F(OperatorTest, TheBestOfTheWeekGetPrizes) {
  ASSERT_TRUE(game.Tap("TabPrizes"));
  EXPECT_TRUE(Says("Nobody"));
  game.Tap("ButtonCreate");
  EXPECT_TRUE(Says("Nothing is written"));

  // Five more than there are prizes: 35 players are ranked by falling points, and the last five
  // are to get nothing.
  std::vector<AlienObjectRanking> ranking(35);
  for (size_t i = 0; i < ranking.size(); ++i)
    ranking[i] = {"id" + std::to_string(i + 1), 60, 900 - int(i), {.pName = "Pilot " + std::to_string(i + 1)}};
  EditorToolRewardMaker& maker = *Scene::FindOne<EditorToolRewardMaker>();
  maker.LoadData(&ranking);
  game.Wait(0.2);
  game.Picture("operator-prizes");
  const auto coins = [&maker] {
    std::map<std::string, int> amounts;
    for (const auto& [key, gift] : maker.Gifts()) amounts[key] = gift.listItem[0].amount;
    return amounts;
  };
  // A prize is kept under the winner's id and the week with a comma between them, so the key tells
  // whose it is.
  const std::string week = "," + PlayerSeasons::GetWeekOfYearString();
  EXPECT_EQ(coins().size(), 30u);
  // Ranks 5 and 6 lie on both sides of a step, from 1250 to 1000 coins.
  for (const auto& [rank, amount] :
       {std::pair(1, 5000), {2, 3000}, {3, 2000}, {5, 1250}, {6, 1000}, {20, 750}, {30, 500}})
    EXPECT_EQ(coins()["id" + std::to_string(rank) + week], amount) << rank;
  game.Tap("ButtonCreate");
  ASSERT_TRUE(Says("30 codes are written"));
  EXPECT_TRUE(ada.Ask("read", Data::List{"UserData/GiftCampaign/id3" + week, 0}).value.IsNone()) << "another's prize";

  // The list gives way to one first prize for the player's own id. The second tap takes that back.
  game.Tap("CheckSelf");
  EXPECT_EQ(coins(), (std::map<std::string, int>{{Server().PlayerID() + week, 5000}}));
  game.Tap("CheckSelf");
  // Index 4 is rank 5, which now has the id of rank 2. One id that comes twice empties the whole
  // list, not just the second prize.
  ranking[4].id = "id2";
  maker.LoadData(&ranking);
  EXPECT_TRUE(maker.Gifts().empty()) << "nobody wins twice";
}

TEST_F(OperatorTest, PlayersAreRestored) {
  ASSERT_TRUE(game.Tap("TabPlayers"));
  game.Wait(0.2);
  game.Tap("ButtonRestore");
  EXPECT_TRUE(Says("There is no file"));
  game.Wait(0.5);
  Data::Table players;
  for (const char* id : {"-1", "", "100000077"}) {
    Data profile;
    // Made from a new profile's own text, so that all its fields are there and just the id and the
    // diamonds are changed.
    Data::Parse(PlayerProfile().ToJsonString(), profile);
    profile.Set("m_FacebookID", id);
    profile.Set("m_Diamond", 777);
    players.emplace_back("p" + std::to_string(players.size()), std::move(profile));
  }
  // Written only now, because the first press had to find no file.
  Files::Write(Files::Saves() + "/database.json", Data(Data::Table{{"UserProfile", players}}).Write());
  game.Tap("ButtonRestore");
  EXPECT_TRUE(Says("total progress : 2/3"));
  game.Picture("operator-players");
  EXPECT_TRUE(OnlineSide::WaitFor([] { return Log::Has("Multiple save :0"); }));
}

}
