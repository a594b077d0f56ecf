/*
 * Plays matches for three against a real server, first with one game and two scripted mates, then
 * with three games as separate programs. The members share their state through room properties and
 * events: the master's "stage" starts a stage, and each member reports a key and "ready" when he
 * has finished it. CoopTest::WaitFor steps the mates while it waits for the game, so the match
 * moves on there. Helpers with ASSERT return only from themselves, so the tests ask
 * HasFatalFailure after them.
 */
#include "Guest.h"
#include "OnlineGame.h"
#include "OtherPlayer.h"
#include "ServedTest.h"
#include "combat/entities/Character.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/player/Fighter.h"
#include "engine/Object.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/CoopMultiplayerManager.h"
#include "multiplayer/MatchRecords.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "profile/PlayerFriend.h"
#include "profile/PlayerProfile.h"
#include "social/ChatManager.h"
#include "ui/base/UIID.h"

namespace {

using State = RoomsPort::State;

constexpr const char* kRoom = "amber-falcon";

// Null until the match has begun, so whoever may ask earlier has to check it, as IsOver does.
CoopMultiplayerManager* Match() { return CoopMultiplayerManager::Instance(); }
// The panel is open at the gates between the stages, so its closing marks the start of a stage and
// its opening the end.
bool IsWaiting() { return Harness::IsOpen(UIID::PANEL_COOP); }
bool IsOver() { return Match() && Match()->gameOver; }

// Enemies that aren't a Character or are already dead are passed over, so it can be called again
// and again during a stage.
void FellEnemies() {
  for (IngameObject* enemy : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY))
    if (auto* one = dynamic_cast<Character*>(enemy); one && !one->IsDead()) one->Dead();
}

// Another member of the match. He needs some seconds for a stage, and has the keys that the test gives him.
struct Mate : Guest {
  // How many calls of Step a stage takes him.
  static constexpr int kStage = 700;
  Mate(OnlineSide& side, const std::string& server, const std::string& name) : Guest(side, server, name), name(name) {
    Connect();
  }
  void Publish(const char* key, Data value) { rooms->SetMyProperties(Data::Table{{key, std::move(value)}}); }
  // The properties are set before he joins, so that the others see a whole member as soon as he
  // appears. He is ready at once.
  void Come() {
    rooms->SetMyProperties(Data::Table{{"pvp_name", name},
                                       {"fbId", "id-" + name},
                                       {"shipType", 3},
                                       {"ship3baseLevel", 4},
                                       {"tinyShipType", 2},
                                       {"win_rate", 61},
                                       {"countryCode", "fr"},
                                       {"ready", true}});
    rooms->Join(kRoom);
  }
  // One tick of his match. He waits for a stage from the master, counts his steps through it,
  // reports key and readiness at step 700, and then idles until the master's number rises.
  void Step() {
    if (rooms->GetState() != State::IN_ROOM) return;
    for (const RoomMember& member : rooms->Members())
      if (member.isMaster && member.properties["stage"].Int() > stage) {
        // Remembering the number makes each stage start once, though the master's property stays
        // readable all the time.
        stage = member.properties["stage"].Int();
        steps = 0;
        rooms->SetMyProperties(Data::Table{{"stageState", int(StageState::InProgress)}, {"ready", false}});
      }
    if (stage == 0) return;
    const std::vector<RoomMember> members = rooms->Members();
    // With 3 keys this is stage 3. He leaves after reporting his own end, once the first member in
    // the list is ready too.
    if (isInHurry && keys == stage && steps > kStage && members.front().properties["ready"].Flag())
      return rooms->Leave(true);
    // The count goes up here in every call, also when nothing is sent. Every 60th step tells his
    // place: with 3 keys step 660 gives 660 and 550, and step 960 starts again at 60.
    if (++steps % 60 == 0)
      rooms->Send(int(RoomEventCode::SHIP_MOVED), Data::List{steps % 900, 250 + 100 * keys}, false);
    if (steps != kStage) return;
    // Happens once in a stage, as the count only starts over with the next one. With 3 keys the
    // stages 1 to 3 bring a key, a fourth would bring none.
    Publish(("key_" + std::to_string(stage)).c_str(), stage <= keys);
    rooms->SetMyProperties(Data::Table{{"stageState", int(StageState::Prepare)}, {"ready", true}});
  }

  std::string name;
  int stage = 0, steps = 0, keys = 3;
  bool isInHurry = false; // goes home as soon as all have finished the last stage
};

class CoopTest : public ServedTest {
 protected:
  // The members are built before this body, so the game runs and the profile is its own. The id
  // follows the pattern of the mates, "id-" and the name, by which a member is removed from a
  // room.
  CoopTest() {
    Profile().m_FacebookID = "id-Ada";
    Profile().m_pvp_name = "Ada";
    Profile().AddCoopTicket(1);
  }

  // Steps everybody.
  bool WaitFor(const std::function<bool()>& condition, double seconds = OnlineSide::kPatience) {
    return OnlineSide::WaitFor(
        [&] {
          for (Mate* mate : mates) mate->Step();
          return condition();
        },
        seconds);
  }
  static void OpenLobby(bool isHost) {
    Hub().SetupMultiMatch(std::make_shared<MultiPlayerMatchInfo>(
        MultiPlayerMatchInfo{.type = MultiPlayerType::COOP_3, .isKey = isHost, .roomPass = kRoom, .maxPlayer = 3}));
    Hub().GotoMultiplayerMatch();
  }
  // Counts only active members, so one who has vanished is missing here even while the room may
  // keep his place.
  bool HasMembers(size_t count) {
    return WaitFor([count] { return PhotonNetworkManager::ActiveMembers().size() == count; });
  }

  // From the lobby, as soon as all three are ready.
  void StartMatch() {
    ASSERT_TRUE(HasMembers(3));
    ASSERT_TRUE(WaitFor([] { return CoopMultiplayerManager::isAllReadyToNextStage(); }));
    game.Wait(1);
    game.Picture("coop-lobby-3");
    ASSERT_TRUE(game.Tap("StartGame"));
    ASSERT_TRUE(WaitFor([] { return Match() && IsWaiting(); }));
  }
  // Opens the gate, and flies through the stage behind it, whose enemies fall as soon as they are there.
  void GoOn(int number) {
    ASSERT_TRUE(WaitFor([] { return CoopMultiplayerManager::isAllReadyToNextStage(); }));
    ASSERT_TRUE(game.Tap("ButtonKeyControll"));
    PlayStage(number);
  }
  // Flies one stage with the finger held down, from the closing of the gate panel to its next
  // opening. The number makes sure that it isn't the stage before.
  void PlayStage(int number) {
    ASSERT_TRUE(WaitFor([number] { return Match()->stage == number && !IsWaiting(); }));
    game.Press({0.5, 0.2});
    int step = 0;
    ASSERT_TRUE(WaitFor([&] {
      // Renewed at every check, as a shield doesn't last. There may be no ship at the moment.
      if (Ship()) Ship()->ActiveBlueShield(10);
      if (Harness::IsOpen(UIID::ASK_REVIVE)) game.Tap("ButtonGemRevive", 1); // not all shots stop at a shield
      if (++step == 500) game.Picture("coop-stage-" + std::to_string(number));
      // The enemies first fall at step 540, so that the picture at step 500 still shows them.
      if (step % 30 == 0 && step > 510) FellEnemies();
      return IsWaiting();
    }));
    game.Release();
  }

  // The game is built before the mates and outlives them.
  OnlineGame game{here, 60};
  Mate bo{side, here, "Bo"}, cleo{side, here, "Cleo"};
  // Those whom WaitFor steps. A test takes out who is gone.
  std::vector<Mate*> mates{&bo, &cleo};
};

TEST_F(CoopTest, ThreeBeatTheStagesTogether) {
  const int tickets = Profile().GetRemainingCoopTicket(), stones = Profile().GetEnergyStone();
  // She leaves right after the last stage, and the match still has to be won with the keys she
  // reported.
  cleo.isInHurry = true;
  OpenLobby(true);
  ASSERT_TRUE(HasMembers(1));
  game.Wait(1);
  game.Picture("coop-lobby-1");
  bo.Come();
  ASSERT_TRUE(HasMembers(2));
  game.Wait(1);
  game.Picture("coop-lobby-2");
  // Passes if the button can't be tapped, or if the tap doesn't lead to the match within two
  // seconds.
  EXPECT_FALSE(game.Tap("StartGame", 0.5) && WaitFor([] { return Scene::Name() == "CoopMode"; }, 2))
      << "two are too few";
  cleo.Come();
  StartMatch();
  if (HasFatalFailure()) return;
  EXPECT_EQ(Hub().listCoop.size(), 3u);
  EXPECT_EQ(Profile().GetRemainingCoopTicket(), tickets - 1);

  for (int stage = 1; stage <= 3; ++stage) {
    game.Wait(1);
    game.Picture("coop-gate-" + std::to_string(stage));
    GoOn(stage);
    if (HasFatalFailure()) return;
  }
  ASSERT_TRUE(WaitFor(IsOver));
  EXPECT_TRUE(Match()->isWin);
  game.Wait(1);
  game.Picture("coop-won");
  ASSERT_TRUE(game.Tap("ButtonClaimReward"));
  // The three stages bring at least 2, 4 and 6 stones, 12 in all.
  EXPECT_GE(Profile().GetEnergyStone(), stones + 2 + 4 + 6);
  ASSERT_TRUE(game.Tap("ButtonKeyControll"));
  ASSERT_TRUE(WaitFor([] { return Harness::IsOpen(UIID::POPUP_RESULT_COOP); }));
  game.Wait(3);
  game.Picture("coop-result");
  ASSERT_TRUE(game.Tap("ButtonHome"));
  ASSERT_TRUE(WaitFor([] { return Scene::Name() == "MainMenu"; }));
  EXPECT_FALSE(PhotonNetworkManager::Instance()->IsInRoom());
}

// The room's master is gone while all are fighting. The others don't wait for him, and the next of them leads on.
TEST_F(CoopTest, OneWhoVanishesHoldsNobodyUp) {
  // Bo creates the room and so becomes its master, which makes the game under test a guest.
  bo.rooms->Create({.name = kRoom, .maxPlayers = 3, .secondsToRejoin = 20, .isListed = false});
  ASSERT_TRUE(WaitFor([this] { return bo.rooms->GetState() == State::IN_ROOM; }));
  bo.Publish("ready", true);
  OpenLobby(false);
  ASSERT_TRUE(HasMembers(2));
  cleo.Come();
  ASSERT_TRUE(HasMembers(3));
  ASSERT_TRUE(game.Tap("ReadyGame"));
  game.Wait(1);
  game.Picture("coop-lobby-guest");
  // Bo has no game that would do it, so the test sends the master's start and later publishes the
  // stage for him.
  bo.rooms->Send(int(RoomEventCode::START_GAME), "startGame", true);
  ASSERT_TRUE(WaitFor([] { return Match() && IsWaiting(); }));
  game.Wait(1);
  game.Picture("coop-gate-guest");
  bo.Publish("stage", 1);
  ASSERT_TRUE(WaitFor([] { return Match()->stage == 1 && !IsWaiting(); }));
  bo.Vanish();
  // He has no connection left to step.
  mates = {&cleo};
  PlayStage(1);
  if (HasFatalFailure()) return;
  ASSERT_TRUE(HasMembers(2));
  for (const int stage : {2, 3}) {
    // The button at the gate works for the game only now that it leads the room. Before, Bo had to
    // open the gate.
    GoOn(stage);
    if (HasFatalFailure()) return;
  }
  ASSERT_TRUE(WaitFor(IsOver));
  EXPECT_FALSE(Match()->isWin) << "the last gate needs the key of a third";
  game.Wait(1);
  game.Picture("coop-lost");
  ASSERT_TRUE(game.Tap("ButtonKeyControll"));
  ASSERT_TRUE(WaitFor([] { return Harness::IsOpen(UIID::POPUP_RESULT_COOP); }));
}

// The others have finished the stage. Half a minute later the fight goes on.
TEST_F(CoopTest, APauseEndsWhenOthersWait) {
  OpenLobby(true);
  ASSERT_TRUE(HasMembers(1));
  for (Mate* mate : mates) mate->Come();
  StartMatch();
  if (HasFatalFailure()) return;
  ASSERT_TRUE(game.Tap("ButtonKeyControll"));
  ASSERT_TRUE(WaitFor([] { return Match()->stage == 1 && !Hub().IsPauseGame(); }));
  game.Wait(1);
  ASSERT_TRUE(game.Tap("ButtonPause"));
  ASSERT_TRUE(WaitFor([] { return Harness::IsOpen(UIID::PAUSE); }));
  // The mates finish their stage during the wait below. The real clock is used because the game
  // itself stands still, and 25 leaves some room below the half minute.
  const double start = Time::RealNow;
  EXPECT_TRUE(WaitFor([] { return !Hub().IsPauseGame(); }));
  EXPECT_GT(Time::RealNow - start, 25);
}

// What a lobby tells a guest who can't stay, and that he gets home.
TEST_F(CoopTest, AGuestAlwaysGetsHome) {
  const auto goesHome = [this](const char* why) {
    EXPECT_TRUE(WaitFor([] { return Harness::IsOpen(UIID::MESSAGE); })) << why;
    game.Wait(0.5);
    game.Picture(std::string("coop-") + why);
    game.Back();
    ASSERT_TRUE(WaitFor([] { return Scene::Name() == "MainMenu"; })) << why;
    EXPECT_FALSE(PhotonNetworkManager::Instance()->IsInRoom()) << why;
    game.Wait(1);
  };
  // Nobody has created the room yet, which is the first reason to be sent home.
  OpenLobby(false);
  goesHome("no-room");
  for (const bool isRemoved : {true, false}) {
    ASSERT_TRUE(bo.Opens({.name = kRoom, .maxPlayers = 3, .secondsToRejoin = 20, .isListed = false}));
    OpenLobby(false); // who asks for a room before it stands goes home at once
    ASSERT_TRUE(WaitFor([this] { return bo.rooms->Members().size() == 2; }));
    cleo.rooms->Join(kRoom);
    ASSERT_TRUE(HasMembers(3));
    // Neither of these two may touch the player: the first names him but doesn't come from the
    // master, the second comes from the master but names Cleo.
    cleo.rooms->Send(int(RoomEventCode::KICK), "id-Ada", true); // he isn't the master
    bo.rooms->Send(int(RoomEventCode::KICK), "id-Cleo", true);
    game.Wait(1);
    EXPECT_FALSE(Harness::IsOpen(UIID::MESSAGE));
    bo.rooms->Send(int(isRemoved ? RoomEventCode::KICK : RoomEventCode::ROOM_CLOSED), isRemoved ? "id-Ada" : "cancel",
                   true);
    goesHome(isRemoved ? "removed" : "closed");
    // The room has to be empty before the next round opens one with the same name.
    for (Mate* mate : mates) mate->rooms->Leave(false);
  }
}

// The same between three games, each a program of its own. Whoever leads the room opens the gates.

ROLE(Wing) {
  if (!game.OpenMenu(60)) return Say("no menu");
  Profile().m_FacebookID = "id-" + name;
  Profile().m_pvp_name = name;
  Profile().m_Diamond = 5000;
  Hub().chatManager->EnterCoop(kRoom, name == "Ada");
  const auto isInRoom = [] { return PhotonNetworkManager::Instance()->IsInRoom(); };
  if (!game.WaitFor(isInRoom, 400)) return Say("no room");
  Say("in the room");
  if (name != "Ada") game.Tap("ReadyGame");
  // Looks twice a second at what the match needs now. The taps wait for nothing, so a button that
  // isn't there costs no time.
  for (int stage = 0; !IsOver(); game.Wait(0.5)) {
    if (!Match()) game.Tap("StartGame", 0);
    if (IsWaiting() && CoopMultiplayerManager::isAllReadyToNextStage()) game.Tap("ButtonKeyControll", 0);
    // The stage is stored while it is told, so each one is said once, however often the loop comes
    // by.
    if (Match() && Match()->stage > stage) Say("stage " + std::to_string(stage = Match()->stage));
    if (Match() && !IsWaiting()) FellEnemies();
    if (Harness::IsOpen(UIID::ASK_REVIVE)) game.Tap("ButtonGemRevive", 0);
  }
  // The loop ends only when IsOver has found a match, so there is one to ask.
  Say(Match()->isWin ? "won" : "lost");
  for (;;) game.Wait(1); // who leaves takes his keys along, and the others may still be counting them
}

class ThreeGamesTest : public ServedTest {
 protected:
  // Ada has to be in the room before the others start, since whoever asks for a room too early is
  // sent home.
  ThreeGamesTest() {
    EXPECT_TRUE(ada.Says("in the room"));
    for (const char* name : {"Bo", "Cleo"}) guests.push_back(std::make_unique<OtherPlayer>(side, here, name, "Wing"));
  }

  OtherPlayer ada{side, here, "Ada", "Wing"};
  std::vector<std::unique_ptr<OtherPlayer>> guests;
};

TEST_F(ThreeGamesTest, AllWinTogether) {
  EXPECT_TRUE(ada.Says("won"));
  for (const auto& guest : guests) EXPECT_TRUE(guest->Says("won"));
}

TEST_F(ThreeGamesTest, TwoGoOnWithoutTheThird) {
  // Both guests have to be in the first stage before Ada is killed, so that the match loses a
  // member in the middle of a fight.
  for (const auto& guest : guests) ASSERT_TRUE(guest->Says("stage 1"));
  ada.Kill();
  for (const auto& guest : guests) {
    EXPECT_TRUE(guest->Says("stage 3"));
    // They get through all stages, but the last gate needs a third key, so the right end is a
    // loss.
    EXPECT_TRUE(guest->Says("lost"));
  }
}

}
