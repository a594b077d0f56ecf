#include "Guest.h"
#include "ServedTest.h"
#include "engine/App.h"

namespace {

using Kind = RoomEvent::Kind;
using State = RoomsPort::State;

// What players can't do to each other, whatever their games send.
class StrangersTest : public ServedTest {
 protected:
  StrangersTest() { App::Open({.hasWindow = false}); }
  ~StrangersTest() override { App::Close(); }
};

TEST_F(StrangersTest, OnlyOperatorsGatherACrowd) {
  Guest ada(side, here), bo(side, here);
  for (Guest* guest : {&ada, &bo}) guest->Connect();
  const Data boss = Data::Table{{"EventID", 7}, {"BossHP", 1}};
  ada.rooms->Create({.lobby = "BossLobby", .properties = boss});
  ASSERT_TRUE(ada.Hears(Kind::CREATE_FAILED));
  ada.rooms->Create({.maxPlayers = 16, .lobby = "BossLobby", .properties = boss});
  ASSERT_TRUE(ada.Hears(Kind::ROOM_JOINED));
  bo.rooms->JoinRandom(0, boss, "BossLobby");
  EXPECT_TRUE(bo.Hears(Kind::RANDOM_JOIN_FAILED)) << "a small room isn't taken for the boss's";
  bo.rooms->JoinLobby("BossLobby");
  ASSERT_TRUE(bo.Hears(Kind::LOBBY_JOINED));
  EXPECT_TRUE(bo.rooms->Rooms().empty());
}

TEST_F(StrangersTest, NobodyBuriesAnothersLetters) {
  Guest ada(side, here), bo(side, here);
  ASSERT_TRUE(ada.Login("Ada") && bo.Login("Ben"));
  EXPECT_FALSE(ada.Ask("letter", Data::List{"nobody", "x"}));
  int written = 0;
  while (written < 100 && ada.Ask("letter", Data::List{bo.link->PlayerID(), "x"})) ++written;
  EXPECT_EQ(written, 60);
  EXPECT_TRUE(bo.Ask("letter", Data::List{ada.link->PlayerID(), "Stop it"}));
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
  for (int tries = 0; tries < 30 && cy.rooms->GetState() != State::IN_ROOM; ++tries) {
    cy.rooms->Join("room");
    OnlineSide::WaitFor([] { return false; }, 0.5);
  }
  EXPECT_EQ(cy.rooms->GetState(), State::IN_ROOM);
}

}
