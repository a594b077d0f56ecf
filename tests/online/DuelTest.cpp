/*
 * Plays the real game's duels and arena matches against opponents run by the test, all on one
 * local server. The fixture brings the game to the lobby with known gold, gems and points. An
 * opponent then publishes his properties and joins the room the game has opened, or the game
 * enters his, and the test follows the lobby's states and the match to the end. Most tests finish
 * by checking the balance, so the fixture's starting amounts are part of their arithmetic.
 */
#include <gtest/gtest.h>

#include <span>

#include "Guest.h"
#include "Harness.h"
#include "ServedTest.h"
#include "combat/player/Fighter.h"
#include "core/BigNumber.h"
#include "data/GameData.h"
#include "engine/Files.h"
#include "engine/Object.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/ArenaManager.h"
#include "multiplayer/PhotonArenaGUIManager.h"
#include "multiplayer/PhotonEndlessPvPManager.h"
#include "multiplayer/PhotonGUIManager.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"
#include "ui/menus/UISelectPlayModeController.h"

namespace {

using LobbyState = PhotonGUIManager::State;
using Kind = RoomEvent::Kind;

struct Opponent : Guest {
  Opponent(OnlineSide& side, const std::string& server) : Guest(side, server) { Connect(); }
  void Publish(const Data::Table& properties) { rooms->SetMyProperties(properties); }
  // Into the room of one who searches. It may just be closing or opening.
  bool Meet(int players) {
    // The game's own room properties are read again at each try, so the search fits the room it
    // has open at that moment. Without the retry, one failure while a room opens or closes would
    // end the test.
    return Repeats([&] { rooms->JoinRandom(players, RoomsPort::Get().RoomProperties()); }, Kind::RANDOM_JOIN_FAILED);
  }
};

// The game in its lobby.
class DuelTest : public ServedTest {
 protected:
  // The server address and the marks for screens already seen have to be set before the PvP page
  // opens, or it would start with another server or with its introductions. With the 50000 added
  // here the player has 55000 gold, the sum the tests reckon from.
  DuelTest() {
    SetFetcher({});
    Settings::SetInt("PopupDroneFeature", 1);
    Settings::SetText("server", here);
    EXPECT_TRUE(game.OpenMenu(30));
    for (const char* seen : {"CreatePvPName", "OpenedPanelPVPInfo"}) Settings::SetInt(seen, 1);
    Profile().m_pvp_name = "Ada";
    Profile().m_Diamond = 1000;
    Profile().m_pvp_point = 40;
    Profile().AddGold(50000);
    Scene::FindOne<UISelectPlayModeController>()->OnChangeToPvPMode();
    EXPECT_TRUE(Reaches(LobbyState::CHOOSING));
  }

  static PhotonGUIManager* Lobby() { return PhotonGUIManager::Shown(); }
  static bool Reaches(LobbyState state) {
    // The panel is looked up anew at each poll, since it may not exist yet or may have been
    // replaced.
    return OnlineSide::WaitFor([state] { return Lobby() && Lobby()->GetState() == state; });
  }
  static bool IsInRoom() {
    return OnlineSide::WaitFor([] { return PhotonNetworkManager::Instance()->IsInRoom(); });
  }
  static bool Opens(UIID screen) {
    return OnlineSide::WaitFor([screen] { return Harness::IsOpen(screen); });
  }
  static int Gold() { return Profile().GetGold().ToInt(); }
  // From a stake until all of them fly.
  bool StartMatch(std::vector<Opponent*> opponents, const char* button = "Stake1") {
    const int players = int(opponents.size()) + 1;
    if (players == 4) game.Tap("Three");
    if (!game.Tap(button) || !IsInRoom()) return false;
    for (Opponent* opponent : opponents) {
      opponent->Publish({{"ready", true},
                         {"pvp_life", 1},
                         {"shipHP", 80},
                         {"match_point", 30},
                         {"shipType", 3},
                         {"ship3baseLevel", 2},
                         {"shipLevel", 4},
                         {"tinyShipType", 2},
                         {"isSuper", true},
                         {"droneType", 3},
                         {"pvp_name", "Bo"}});
      if (!opponent->Meet(players)) return false;
    }
    return OnlineSide::WaitFor([] {
      const PhotonEndlessPvPManager* referee = PhotonEndlessPvPManager::Instance();
      return referee && referee->isGameStarted;
    });
  }

  // The base class is built first and destroyed last, so the server is there for as long as the
  // game runs.
  Harness game;
};

TEST_F(DuelTest, TheFirstVisitTellsTheRules) {
  auto* pages = Scene::FindOne<UISelectPlayModeController>();
  pages->OnChangeToCampaignMode();
  game.Wait(0.1);
  // The fixture has marked the rules as seen. The mark is taken back while another page is open,
  // so that the return counts as a first visit.
  Settings::SetInt("OpenedPanelPVPInfo", 0);
  pages->OnChangeToPvPMode();
  game.Wait(0.5);
  game.Picture("duel-rules");
  ASSERT_TRUE(game.Tap("ButtonUnderstood"));
  game.Wait(0.5);
  game.Picture("duel-stakes");
  ASSERT_TRUE(game.Tap("ButtonRename"));
  // The spaces around the name must be gone after saving.
  Harness::Type("InputName", " Eva ");
  ASSERT_TRUE(game.Tap("ButtonSave"));
  game.Wait(1);
  EXPECT_EQ(Lobby()->GetObject()->Find("TextName")->Get<Text>()->Value, "Eva");
  EXPECT_FALSE(Harness::FindControl("ButtonRename")) << "twice is enough";
}

TEST_F(DuelTest, TwoPlayersAreBroughtTogether) {
  Opponent bo(side, here);
  game.Tap("Stake1");
  ASSERT_TRUE(Reaches(LobbyState::SEARCHING));
  ASSERT_TRUE(IsInRoom());
  EXPECT_FALSE(game.Tap("MainUpgrade", 0.2)) << "the opponent may come at any moment";
  game.Picture("duel-search");
  bo.Publish({{"pvp_name", "Bo"}, {"pvp_level", 5}, {"win_rate", 60}, {"rank_icon_id", 999}});
  ASSERT_TRUE(bo.Meet(2));
  ASSERT_TRUE(Reaches(LobbyState::FOUND));
  // Copies the data at each call, so the wait sees later changes.
  const auto own = [] { return *ProfileManager::Instance()->playerData; };
  // 5 is Bo's level, and 5 / 2 is a whole-number division giving 2: 21 points to win (20 + 2 - 1)
  // and 14 to lose (15 + 1 - 2).
  EXPECT_TRUE(OnlineSide::WaitFor([&own] { return own().estimated_point_win == 20 + 5 / 2 - 1; }));
  EXPECT_EQ(own().estimated_point_lose, 15 + 1 - 5 / 2);
  game.Picture("duel-found");
  ASSERT_TRUE(bo.Hears(Kind::MESSAGE)) << "the master gives the sign";

  bo.rooms->Leave(true);
  ASSERT_TRUE(Reaches(LobbyState::SEARCHING)) << "who leaves in time costs the other nothing";
  ASSERT_TRUE(bo.Meet(2));
  ASSERT_TRUE(Reaches(LobbyState::COUNTDOWN));
  game.Picture("duel-countdown");
  // Even in the countdown the stake is still unpaid; it goes when the match begins.
  EXPECT_EQ(Gold(), 55000);
}

TEST_F(DuelTest, TheWinnerGetsTheStakeAndAnotherDuel) {
  Opponent bo(side, here);
  ASSERT_TRUE(StartMatch({&bo}));
  EXPECT_EQ(Gold(), 45000);
  game.Wait(3);
  game.Picture("duel-match");
  bo.Publish({{"pvp_life", 0}});
  ASSERT_TRUE(Opens(UIID::PVP_RESULT)) << "who is left has won";
  game.Wait(2);
  game.Picture("duel-won");
  // The stake of 10000 left 45000. Of the 20000 that both have put in, the winner gets 19000,
  // which makes 64000 and a gain of 9000.
  EXPECT_EQ(Gold(), 64000);
  EXPECT_GT(Profile().m_pvp_point, 40);

  game.Tap("ButtonNext");
  ASSERT_TRUE(Reaches(LobbyState::SEARCHING)) << "and on to the next one, with the same stake";
  EXPECT_TRUE(IsInRoom());
  EXPECT_EQ(Hub().pvpNextMatch->bettingAmount, 10000);
  game.Back();
  EXPECT_EQ(Lobby()->GetState(), LobbyState::CHOOSING) << "the back key ends the search";
}

TEST_F(DuelTest, ThreeOpponentsPayMore) {
  Opponent bo(side, here), cy(side, here), di(side, here);
  ASSERT_TRUE(StartMatch({&bo, &cy, &di}));
  game.Wait(2);
  game.Picture("duel-four");
  // Two fall by losing their life and the third by leaving the room. Either way counts, but the
  // match is won only when the last of them is gone.
  for (Opponent* fallen : {&bo, &cy}) fallen->Publish({{"pvp_life", 0}});
  game.Wait(1);
  EXPECT_FALSE(Hub().IsWon()) << "one is left";
  di.rooms->Leave(false);
  ASSERT_TRUE(Opens(UIID::PVP_RESULT));
  // A gain of 27000, three times that of a duel with one opponent.
  EXPECT_EQ(Gold(), 55000 + 27000);
}

TEST_F(DuelTest, AnOpponentWhoNeverComesCostsNothing) {
  Opponent bo(side, here);
  // The loss is booked when the match begins and stops at 0 instead of going below. When the match
  // is called off, exactly the 5 points taken must come back, not the full number at stake.
  Profile().m_pvp_point = 5; // fewer than are at stake
  game.Tap("Stake1");
  ASSERT_TRUE(IsInRoom() && bo.Meet(2));
  ASSERT_TRUE(OnlineSide::WaitFor([] { return PhotonEndlessPvPManager::Instance(); }));
  EXPECT_EQ(Profile().m_pvp_point, 0) << "it is booked as lost";
  EXPECT_EQ(Gold(), 45000);
  bo.Vanish();
  ASSERT_TRUE(Opens(UIID::MESSAGE));
  EXPECT_EQ(Profile().m_pvp_point, 5);
  EXPECT_EQ(Profile().m_pvp_lose_string, "0");
  EXPECT_EQ(Gold(), 55000);
}

TEST_F(DuelTest, TheStoreOfTheServerMayBeAwayForAWhile) {
  Opponent bo(side, here);
  ASSERT_TRUE(StartMatch({&bo}));
  // Shields the player's own ship, so that the long waits can't end the match by a loss in the
  // game itself.
  Ship()->ActiveBlueShield(1000);
  const auto isOver = [] { return Hub().IsWon() || Hub().IsLoss() || Harness::IsOpen(UIID::MESSAGE); };
  side.StopRedis();
  // A false result is the good one here: the whole time has passed without the match ending.
  EXPECT_FALSE(OnlineSide::WaitFor(isOver, 6));
  EXPECT_TRUE(OnlineSide::WaitFor([&bo] { return bo.rooms->Silence() < 2; }, 5)) << "the lines hold";
  side.StartRedis();
  EXPECT_FALSE(OnlineSide::WaitFor(isOver, 3));
  bo.Publish({{"pvp_life", 0}});
  ASSERT_TRUE(Opens(UIID::PVP_RESULT));
  EXPECT_EQ(Gold(), 64000);
}

TEST_F(DuelTest, WhoLeavesHasLost) {
  Opponent bo(side, here);
  ASSERT_TRUE(StartMatch({&bo}));
  game.Wait(1);
  game.TapAt({0.5, 0.2}); // the button comes when the finger is lifted
  ASSERT_TRUE(game.Tap("ButtonConfirmQuit"));
  game.Wait(1);
  game.Picture("duel-quit");
  ASSERT_TRUE(game.Tap("ButtonQuit"));
  // Bo still sees two members, since the place of the one who quit remains, marked as inactive and
  // without a life. That is how the others learn that he has lost and isn't just late.
  EXPECT_TRUE(OnlineSide::WaitFor([&bo] {
    const std::vector<RoomMember> members = bo.rooms->Members();
    return members.size() == 2 && !members[0].isActive && members[0].properties["pvp_life"].Int() == 0;
  }));
  ASSERT_TRUE(Reaches(LobbyState::CHOOSING));
  EXPECT_EQ(Gold(), 45000);
}

TEST_F(DuelTest, WithoutAServerTheOtherPagesCanBeReached) {
  auto* pages = Scene::FindOne<UISelectPlayModeController>();
  pages->OnChangeToCampaignMode();
  Settings::SetText("server", "http://127.0.0.1:9");
  pages->OnChangeToPvPMode();
  game.Wait(3);
  game.Picture("duel-offline");
  EXPECT_EQ(Lobby()->GetState(), LobbyState::CONNECTING);
  EXPECT_FALSE(Harness::IsOpen(UIID::MESSAGE));
  EXPECT_TRUE(Harness::FindControl("ModeCampaign"));
  // Nothing but the setting changes, so the page has to read the address again at its next try.
  Settings::SetText("server", here);
  EXPECT_TRUE(Reaches(LobbyState::CHOOSING)) << "it tries again by itself";
}

TEST_F(DuelTest, NobodyIsFoundInAMinute) {
  game.Tap("Stake1");
  ASSERT_TRUE(IsInRoom());
  // 58 and then 62 in all lie on either side of the minute, with some room for the time the search
  // took to start.
  game.Wait(58);
  EXPECT_EQ(Lobby()->GetState(), LobbyState::SEARCHING);
  game.Wait(4);
  EXPECT_EQ(Lobby()->GetState(), LobbyState::CHOOSING);
  EXPECT_TRUE(Harness::IsOpen(UIID::MESSAGE));
  EXPECT_FALSE(PhotonNetworkManager::Instance()->IsInRoom());
}

// The stake of a friend's room is his word, and may be anything.
TEST_F(DuelTest, AFriendsStakeIsLookedAt) {
  // With 55000 gold, 20000 can be paid and 60000 can't. A negative stake would pass a plain
  // comparison with the balance, so it has to be refused as well. The gold stays the same in all
  // three rounds, because the accepted room is left before a match begins.
  for (const auto& [stake, isPlayed] : {std::pair(20000, true), {60000, false}, {-60000, false}}) {
    Opponent bo(side, here);
    bo.Publish({{"betting_mode", 1}, {"betting_amount", stake}});
    bo.rooms->Create({.name = "friends" + std::to_string(stake), .maxPlayers = 2, .isListed = false});
    ASSERT_TRUE(bo.Hears(Kind::ROOM_JOINED));
    Hub().pvpNextMatch = std::make_shared<PvPNextMatch>();
    Hub().pvpNextMatch->code = "friends" + std::to_string(stake);
    PhotonGUIManager::Enter(RoomMode::AUTO_JOIN);
    ASSERT_TRUE(bo.Hears(Kind::MEMBER_JOINED));
    EXPECT_TRUE(Reaches(isPlayed ? LobbyState::FOUND : LobbyState::CHOOSING)) << stake;
    if (isPlayed) {
      EXPECT_EQ(ProfileManager::Instance()->playerData->betting_amount, stake);
      game.Wait(1);
      Lobby()->LeaveRoomUI();
    } else {
      EXPECT_TRUE(bo.Hears(Kind::MEMBER_LEFT));
      EXPECT_TRUE(Harness::IsOpen(UIID::MESSAGE)) << stake;
      // A message left open would make the check of the next round pass by itself.
      GUIManager::Instance()->HideAllUIPopup();
    }
    game.Wait(0.5);
  }
  EXPECT_EQ(Gold(), 55000);
}

TEST_F(DuelTest, WhoIsSentAwayWaitsForNobody) {
  Opponent bo(side, here);
  bo.Publish({{"betting_mode", 1}, {"betting_amount", 5000}});
  bo.rooms->Create({.name = "friends", .maxPlayers = 2, .isListed = false});
  ASSERT_TRUE(bo.Hears(Kind::ROOM_JOINED));
  Hub().pvpNextMatch = std::make_shared<PvPNextMatch>();
  Hub().pvpNextMatch->code = "friends";
  Network().JoinLobby(); // as the world boss's page does
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Network().IsJoinedLobby(); }));
  PhotonGUIManager::Enter(RoomMode::AUTO_JOIN);
  ASSERT_TRUE(Reaches(LobbyState::FOUND));
  // Bo made the room and the game came second, so 2 is the game's player.
  bo.rooms->Remove(2);
  ASSERT_TRUE(Reaches(LobbyState::CHOOSING));
  EXPECT_TRUE(Harness::IsOpen(UIID::MESSAGE));
}

TEST_F(DuelTest, WhoCantPayAgainSearchesNothing) {
  // The next match asks for 60000 and the player has 55000, so the menu must offer the shop
  // instead of a search.
  Hub().pvpNextMatch = std::make_shared<PvPNextMatch>(PvPNextMatch{2, 60000, BettingMode::GOLD, {}, {}});
  GUIManager::Instance()->ShowUIInPanel(UIID::PANEL_MAIN_MENU, *Hub().pvpNextMatch);
  game.Wait(1);
  EXPECT_EQ(Lobby()->GetState(), LobbyState::CHOOSING);
  EXPECT_TRUE(Harness::IsOpen(UIID::MESSAGE)) << "the way to the shop";
}

TEST_F(DuelTest, AnArenaRunIsPaidAndPaysOnce) {
  const auto gems = [] { return Profile().m_Diamond; };
  const std::shared_ptr<ArenaMatch> run = Profile().m_ArenaMatch;
  Scene::FindOne<UISelectPlayModeController>()->OnChangeToPVPArena();
  ASSERT_TRUE(Reaches(LobbyState::ARENA_ENTRY));
  game.Wait(1);
  game.Picture("arena-free");
  game.Tap("ButtonUnlock");
  EXPECT_TRUE(run->isRegistered) << "the first run is free";
  EXPECT_EQ(gems(), 1000);
  // The run is shared with the profile, so the test can write its results directly. SwitchMode
  // then makes the page show them.
  run->win = 5;
  run->lose = 3;
  Lobby()->SwitchMode();
  game.Wait(4);
  game.Picture("arena-run");
  EXPECT_FALSE(Harness::FindControl("BTN_FindGame")) << "three losses end it";
  game.Tap("BTN_Retire");
  game.Wait(0.5);
  game.Picture("arena-question");
  game.Tap("RightButton");
  game.Wait(4);
  game.Picture("arena-reward");
  const int paid = gems();
  // Only a lower limit, because the packs drawn at random beside the fixed gems may hold gems too.
  EXPECT_GE(paid, 1000 + Catalogue().GetArenaWinRewardConfig(5)->point);
  EXPECT_FALSE(run->isRegistered);
  Lobby()->GetInChildren<PhotonArenaGUIManager>()->OnRetire();
  game.Wait(0.5);
  EXPECT_FALSE(Harness::IsOpen(UIID::MESSAGE)) << "there is no run to end";

  ASSERT_TRUE(game.Tap("BTN_Claim"));
  game.Wait(0.5);
  game.Picture("arena-entry");
  // The second run isn't free: this button alone doesn't register it, and only paying 150 gems
  // does.
  game.Tap("ButtonUnlock");
  EXPECT_FALSE(run->isRegistered);
  game.Tap("ButtonPay");
  EXPECT_TRUE(run->isRegistered);
  EXPECT_EQ(gems(), paid - 150);

  // Twelve wins complete a run. Their fixed reward is 500 gems, so after the 150 for the entry at
  // least 350 more than before must be there.
  run->win = 12;
  Lobby()->SwitchMode();
  ASSERT_TRUE(game.Tap("BTN_Retire"));
  game.Wait(0.5);
  EXPECT_FALSE(Harness::IsOpen(UIID::MESSAGE)) << "who has won them all isn't asked";
  EXPECT_FALSE(run->isRegistered);
  EXPECT_GE(gems(), paid - 150 + 500);
}

TEST_F(DuelTest, AnArenaMatchIsLostUntilItIsWon) {
  const std::shared_ptr<ArenaMatch> run = Profile().m_ArenaMatch;
  run->Start();
  Scene::FindOne<UISelectPlayModeController>()->OnChangeToPVPArena();
  Opponent bo(side, here);
  ASSERT_TRUE(StartMatch({&bo}, "BTN_FindGame"));
  // The loss is booked at the start and taken back on a win, so a player who breaks off the match
  // keeps it.
  EXPECT_EQ(run->lose, 1);
  bo.Publish({{"pvp_life", 0}});
  ASSERT_TRUE(Opens(UIID::PVP_ARENA_RESULT));
  EXPECT_EQ(run->win, 1);
  EXPECT_EQ(run->lose, 0);
  EXPECT_EQ(Gold(), 55000) << "nothing is staked";
  game.Wait(2);
  game.Picture("arena-won");
  ASSERT_TRUE(game.Tap("ButtonHome"));
  ASSERT_TRUE(Reaches(LobbyState::ARENA_READY));
}

TEST_F(DuelTest, ArenaRewardsGrowWithTheWins) {
  const ArenaManager& arena = *Hub().GetArenaManager();
  // Each row holds the wins, the fixed gems, the number of packs and the least gems and gold in a
  // random pack. For 12 wins a pack of gems holds 92 to 107 and one of gold 95000 to 104000. The
  // draws are random, so each row is tried 50 times.
  for (const auto& [win, gems, packs, leastGems, leastGold] :
       {std::tuple(0, 50, 2u, 2, 5000), {12, 500, 5u, 92, 95000}})
    for (int draw = 0; draw < 50; ++draw) {
      const std::vector<ItemPackage> reward = arena.GetRewardByPoint(win);
      // Has to stop the test on failure, as reward[0] and subspan(1) need at least one pack.
      ASSERT_EQ(reward.size(), packs);
      EXPECT_EQ(reward[0].amount, gems);
      for (const ItemPackage& pack : std::span(reward).subspan(1)) {
        if (pack.item == Item::GEM) EXPECT_TRUE(pack.amount >= leastGems && pack.amount <= leastGems + 15);
        if (pack.item == Item::GOLD) EXPECT_TRUE(pack.amount >= leastGold && pack.amount <= leastGold + 9000);
        EXPECT_GT(pack.amount, 0);
      }
    }
}

}
