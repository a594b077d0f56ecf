#include <gtest/gtest.h>

#include "Harness.h"
#include "OnlineSide.h"
#include "core/BigNumber.h"
#include "engine/Files.h"
#include "engine/Object.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/ArenaPlayerData.h"
#include "multiplayer/PhotonEndlessPvPManager.h"
#include "multiplayer/PhotonGUIManager.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "online/ServerLink.h"
#include "online/ports/OnServer.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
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

  static PhotonGUIManager* Lobby() {
    for (Object* root : Scene::Roots())
      for (PhotonGUIManager* lobby : root->GetAllInChildren<PhotonGUIManager>())
        if (lobby->IsActive()) return lobby;
    return nullptr;
  }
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
}

}
