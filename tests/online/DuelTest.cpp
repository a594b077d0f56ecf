#include <gtest/gtest.h>

#include <span>

#include "Harness.h"
#include "OnlineSide.h"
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
#include "online/ServerLink.h"
#include "online/ports/OnServer.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/menus/UISelectPlayModeController.h"

namespace {

using State = PhotonGUIManager::State;
using Kind = RoomEvent::Kind;

// The game in its lobby, and an opponent who is played by the test.
class DuelTest : public testing::Test {
 protected:
  DuelTest() {
    SetFetcher({});
    Settings::SetInt("PopupDroneFeature", 1);
    Settings::SetText("server", here);
    EXPECT_TRUE(game.OpenMenu(30));
    Settings::SetInt("CreatePvPName", 2);
    Profile().m_pvp_name = "Ada";
    Profile().m_Diamond = 1000;
    Profile().m_pvp_point = 40;
    Profile().AddGold(50000);
    Scene::FindOne<UISelectPlayModeController>()->OnChangeToPvPMode();
    rooms->Connect("1.20", "", [this](const RoomEvent& event) { heard.push_back(event); });
    EXPECT_TRUE(OnlineSide::WaitFor([this] {
      return Lobby() && Lobby()->GetState() == State::CHOOSING && rooms->GetState() == RoomsPort::State::CONNECTED;
    }));
  }
  void TearDown() override {
    if (HasFailure()) std::printf("The servers' log:\n%s", side.Log().c_str());
  }

  static PhotonGUIManager* Lobby() { return PhotonGUIManager::Shown(); }
  static bool Reaches(State state) {
    return OnlineSide::WaitFor([state] { return Lobby() && Lobby()->GetState() == state; });
  }
  bool Hears(Kind kind) {
    const auto hasHeard = [this, kind] { return std::ranges::count(heard, kind, &RoomEvent::kind) > 0; };
    if (OnlineSide::WaitFor(hasHeard)) return true;
    for (const RoomEvent& event : heard) std::printf("heard %d\n", int(event.kind));
    return false;
  }

  OnlineSide side;
  std::string here = side.StartServer();
  Harness game;
  std::shared_ptr<ServerLink> link = side.Device(here);
  std::unique_ptr<RoomsPort> rooms = RoomsOver(link);
  std::vector<RoomEvent> heard;
};

TEST_F(DuelTest, TwoPlayersAreBroughtTogether) {
  game.Picture("duel-stakes");
  game.Tap("Stake1");
  ASSERT_TRUE(Reaches(State::SEARCHING));
  ASSERT_TRUE(OnlineSide::WaitFor([] { return PhotonNetworkManager::Instance()->IsInRoom(); }));
  game.Picture("duel-search");
  const Data wish = RoomsPort::Get().RoomProperties();
  rooms->SetMyProperties(Data::Table{{"pvp_name", "Bo"}, {"pvp_level", 5}, {"win_rate", 60}, {"rank_icon_id", 999}});
  rooms->JoinRandom(2, wish);
  ASSERT_TRUE(Hears(Kind::ROOM_JOINED));
  ASSERT_TRUE(Reaches(State::FOUND));
  const auto own = [] { return *ProfileManager::Instance()->playerData; };
  EXPECT_TRUE(OnlineSide::WaitFor([&own] { return own().estimated_point_win == 20 + 5 / 2 - 1; }));
  EXPECT_EQ(own().estimated_point_lose, 15 + 1 - 5 / 2);
  game.Picture("duel-found");
  ASSERT_TRUE(Hears(Kind::MESSAGE)) << "the master gives the sign";

  rooms->Leave(true);
  ASSERT_TRUE(Reaches(State::SEARCHING)) << "who leaves in time costs the other nothing";
  EXPECT_EQ(Profile().m_Diamond, 1000);
  heard = {{Kind::RANDOM_JOIN_FAILED}};
  ASSERT_TRUE(OnlineSide::WaitFor([&] { // the room is being opened again
    if (!heard.empty() && heard.back().kind == Kind::RANDOM_JOIN_FAILED) rooms->JoinRandom(2, wish), heard.clear();
    return rooms->GetState() == RoomsPort::State::IN_ROOM;
  }));
  ASSERT_TRUE(Reaches(State::COUNTDOWN));
  game.Picture("duel-countdown");

  const BigNumber before = Profile().GetGold();
  rooms->SetMyProperties(Data::Table{{"ready", true}, {"pvp_life", 1}, {"shipHP", 80}, {"match_point", 30}});
  const auto hasStarted = [] {
    const PhotonEndlessPvPManager* referee = PhotonEndlessPvPManager::Instance();
    return referee && referee->isGameStarted;
  };
  ASSERT_TRUE(OnlineSide::WaitFor(hasStarted));
  EXPECT_EQ(Profile().GetGold(), before - BigNumber(10000));
  game.Wait(3);
  game.Picture("duel-match");
  rooms->SetMyProperties(Data::Table{{"pvp_life", 0}});
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Harness::IsOpen(UIID::PVP_RESULT); })) << "who is left has won";
  game.Wait(2);
  game.Picture("duel-won");
  EXPECT_EQ(Profile().GetGold(), before + BigNumber(9000));
  EXPECT_EQ(Profile().m_pvp_point, 40 + 21);

  game.Tap("ButtonNext");
  ASSERT_TRUE(Reaches(State::SEARCHING)) << "and on to the next one, with the same stake";
  EXPECT_TRUE(OnlineSide::WaitFor([] { return PhotonNetworkManager::Instance()->IsInRoom(); }));
  EXPECT_EQ(Hub().pvpNextMatch->bettingAmount, 10000);
  game.Back();
  EXPECT_EQ(Lobby()->GetState(), State::SEARCHING) << "only the button ends a search";
  game.Tap("ButtonLeave");
  EXPECT_TRUE(Reaches(State::CHOOSING));
}

TEST_F(DuelTest, WhoCantPayAgainSearchesNothing) {
  Hub().pvpNextMatch = std::make_shared<PvPNextMatch>(PvPNextMatch{2, 60000, BettingMode::GOLD, {}, {}});
  GUIManager::Instance()->ShowUIInPanel(UIID::PANEL_MAIN_MENU, *Hub().pvpNextMatch);
  game.Wait(1);
  EXPECT_EQ(Lobby()->GetState(), State::CHOOSING);
  EXPECT_TRUE(Harness::IsOpen(UIID::MESSAGE)) << "the way to the shop";
}

TEST_F(DuelTest, ThreeOpponentsAreWaitedFor) {
  game.Tap("Three");
  game.Tap("Stake1");
  ASSERT_TRUE(Reaches(State::SEARCHING));
  ASSERT_TRUE(OnlineSide::WaitFor([] { return PhotonNetworkManager::Instance()->IsInRoom(); }));
  game.Picture("duel-search-three");
  rooms->JoinRandom(4, RoomsPort::Get().RoomProperties());
  ASSERT_TRUE(Hears(Kind::ROOM_JOINED));
  game.Wait(1);
  EXPECT_EQ(Lobby()->GetState(), State::SEARCHING);
}

TEST_F(DuelTest, AnArenaRunIsPaidAndPaysOnce) {
  const auto gems = [] { return Profile().m_Diamond; };
  const std::shared_ptr<ArenaMatch> run = Profile().m_ArenaMatch;
  Scene::FindOne<UISelectPlayModeController>()->OnChangeToPVPArena();
  ASSERT_TRUE(Reaches(State::ARENA_ENTRY));
  game.Wait(1);
  game.Picture("arena-free");
  game.Tap("ButtonUnlock");
  EXPECT_TRUE(run->isRegistered) << "the first run is free";
  EXPECT_EQ(gems(), 1000);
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
  EXPECT_GE(paid, 1000 + GameManager::GameData().GetArenaWinRewardConfig(5)->point);
  EXPECT_FALSE(run->isRegistered);
  Lobby()->GetInChildren<PhotonArenaGUIManager>()->OnRetire();
  game.Wait(0.5);
  EXPECT_FALSE(Harness::IsOpen(UIID::MESSAGE)) << "there is no run to end";

  ASSERT_TRUE(game.Tap("BTN_Claim"));
  game.Wait(0.5);
  game.Picture("arena-entry");
  game.Tap("ButtonUnlock");
  EXPECT_FALSE(run->isRegistered);
  game.Tap("ButtonPay");
  EXPECT_TRUE(run->isRegistered);
  EXPECT_EQ(gems(), paid - 150);
}

TEST_F(DuelTest, ArenaRewardsGrowWithTheWins) {
  const ArenaManager& arena = *Hub().GetArenaManager();
  for (const auto& [win, gems, packs, leastGems, leastGold] :
       {std::tuple(0, 50, 2u, 2, 5000), {12, 500, 5u, 92, 95000}})
    for (int draw = 0; draw < 50; ++draw) {
      const std::vector<ItemPackage> reward = arena.GetRewardByPoint(win);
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
