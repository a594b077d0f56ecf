/*
 * Runs one real game against a boss room whose operator and second player are driven directly by
 * the test. The fixture opens the game's menu; CallBoss then stores the event and creates its
 * room, and OpenPage shows the page on which the game finds it. The hit points are a number shared
 * in the room, to which everyone adds negative amounts, and the tests compare it with the points
 * the game counts for itself. They also cover who may declare the boss dead, what is paid, and
 * what happens without a room.
 */
#include "Guest.h"
#include "OnlineGame.h"
#include "ServedTest.h"
#include "combat/player/Fighter.h"
#include "core/BigNumber.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Object.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "multiplayer/BossRoom.h"
#include "multiplayer/PhotonBossEventManager.h"
#include "multiplayer/PhotonGUIBossEventManager.h"
#include "multiplayer/PhotonNetworkManager.h"
#include "profile/PlayerProfile.h"
#include "ui/base/UIID.h"
#include "ui/menus/UISelectPlayModeController.h"

namespace {

using Kind = RoomEvent::Kind;

constexpr int64_t kHitPoints = 50'000'000'000; // more than 32 bits hold

// The game, an operator and another player, who are played by the test.
class WorldBossTest : public ServedTest {
 protected:
  WorldBossTest() {
    SetFetcher({});
    Settings::SetInt("PopupDroneFeature", 1);
    Settings::SetText("server", here);
    EXPECT_TRUE(game.OpenMenu(30));
    Profile().m_pvp_name = "Ada";
  }

  // The order matters: Maker needs his account before the command can make him an operator, and
  // the record is stored before the room opens. A failed ASSERT leaves only this method, not the
  // test that called it.
  void CallBoss() {
    ASSERT_TRUE(master.Login("Maker"));
    ASSERT_TRUE(side.Run("--operator=Maker"));
    ASSERT_TRUE(master.Ask("write", Data::List{"UserData/BossEventData/1", ToData(record)}));
    master.Connect();
    // The same marks serve as the filter when the other player joins, so both must come from the
    // same record.
    Data properties = BossRoom::Marks(record);
    // The full value goes in as text, as the record holds it, while the current one is a number
    // that can be added to.
    properties.Set(BossRoom::BossHPDefault, record.mBossMaxHP);
    properties.Set(BossRoom::BossHP, kHitPoints);
    master.rooms->Create({.lobby = "BossLobby",
                          .properties = properties,
                          .listedProperties = {BossRoom::EventId, BossRoom::EventName, BossRoom::EventBossName,
                                               BossRoom::EventBossType, BossRoom::BossHPDefault, BossRoom::BossHP},
                          .sharedNumbers = {BossRoom::BossHP}});
    ASSERT_TRUE(master.Reaches(RoomsPort::State::IN_ROOM));
  }
  // Read from the operator's side of the room, so it shows what has reached him and not what the
  // game believes.
  int64_t HitPoints() const {
    return BossRoom::GetBossRoomByProperty(master.rooms->RoomProperties(), BossRoom::BossHP);
  }
  void OpenPage() { Scene::FindOne<UISelectPlayModeController>()->OnChangeBossEventMode(); }
  static bool IsOffered() {
    const Control* start = Harness::FindControl("EventButtonStart");
    return start && static_cast<const Button*>(start)->IsInteractable;
  }

  Harness game;
  Guest master{side, here}, other{side, here};
  BossInfor record{.id = 7,
                   .isRoomAvailable = true,
                   .mEventName = "Spring",
                   .mBossName = "Sun Mask",
                   .mBossLevel = "Universe",
                   .mBossMaxHP = std::to_string(kHitPoints),
                   .mStartDate = "2024-05-14T10:00:00",
                   .mEndDate = "2024-05-14T20:00:00"};
};

TEST_F(WorldBossTest, AllFightOneBoss) {
  OpenPage();
  game.Wait(1);
  game.Picture("boss-closed");
  EXPECT_FALSE(IsOffered());
  ASSERT_TRUE(Guest::Login(Server(), "Ada"));
  Profile().m_FacebookID = Server().PlayerID();
  // The stored event has the id 7. With 6 remembered here, the game has to take it for a new one
  // and drop the 5000 old points.
  Settings::SetInt("bossEventId", 6);
  BossEvent::Get().m_bossEventPoint = 5000; // of the event before
  CallBoss();
  ASSERT_TRUE(OnlineSide::WaitFor(IsOffered)) << "the page finds the event by itself";
  EXPECT_EQ(BossEvent::Get().m_bossEventPoint, 0);
  game.Picture("boss-open");

  const int lives = Profile().GetCurrentLife();
  ASSERT_TRUE(game.Tap("EventButtonStart"));
  game.Wait(1);
  game.Picture("boss-details");
  ASSERT_TRUE(game.Tap("ButtonPlay"));
  ASSERT_TRUE(OnlineSide::WaitFor([] {
    const PhotonBossEventManager* match = PhotonBossEventManager::Instance();
    return match && match->Boss9Instance;
  }));
  // Entering costs three lives.
  EXPECT_EQ(Profile().GetCurrentLife(), lives - 3);
  other.Connect();
  other.rooms->JoinRandom(0, BossRoom::Marks(record), "BossLobby");
  ASSERT_TRUE(other.Reaches(RoomsPort::State::IN_ROOM));

  // Both hit the boss at the same time, and nothing is lost.
  Ship()->ActiveBlueShield(60); // it stands still
  constexpr int kHits = 20, kDamage = 1000;
  for (int i = 0; i < kHits; ++i) {
    // Adds to the number in the room instead of writing a new one. If each side wrote its own
    // result, a hit made at the same moment would be lost.
    other.rooms->AddToRoom(BossRoom::BossHP, -kDamage);
    game.Wait(1);
    if (i == 8) game.Picture("boss-match");
  }
  // With 3,000 points for the game, 50,000,000,000 - 20 * 1000 - 3,000 = 49,999,977,000 must be
  // left. The first condition makes sure that the game has hit at all. It is polled because hits
  // may still be on their way.
  const auto isSettled = [this] {
    return BossEvent::Get().m_bossEventPointPerEvent > 0 &&
           HitPoints() == kHitPoints - kHits * kDamage - BossEvent::Get().m_bossEventPointPerEvent;
  };
  EXPECT_TRUE(OnlineSide::WaitFor(isSettled)) << HitPoints() << " " << BossEvent::Get().m_bossEventPointPerEvent;

  // What only operators may say.
  other.rooms->Send(int(RoomEventCode::BOSS_DEAD), "dead", true);
  // Sent after the false report, so once its toast shows, the game has had time to fall for the
  // other player's message.
  master.rooms->Send(int(RoomEventCode::BOSS_GIFT), Data::Table{{"pvp_name", "Ada"}, {"number", 2}}, true);
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Scene::Find("ToastMessage"); }));
  EXPECT_FALSE(Hub().IsWon());
  game.Picture("boss-gift");

  // Read after the gift and before the death, so only the prize lies between the two amounts.
  const BigNumber gold = Profile().GetGold();
  other.rooms->AddToRoom(BossRoom::BossHP, -HitPoints()); // which no ship does at once
  // The operator takes what he sees and 5 more: with 1,000 left the number ends at -5. The boss
  // must also fall when zero is passed and not met exactly.
  master.rooms->AddToRoom(BossRoom::BossHP, -HitPoints() - 5);
  ASSERT_TRUE(OnlineSide::WaitFor([] { return !PhotonBossEventManager::Instance()->Boss9Instance; }));
  game.Wait(0.8);
  game.Picture("boss-dies");
  // Sent twice on purpose, for the check of the gold below.
  for (int i = 0; i < 2; ++i) master.rooms->Send(int(RoomEventCode::BOSS_DEAD), "dead", true);
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Hub().IsWon(); }));
  game.Wait(0.1);
  // Whole gold only, as the game pays it: 3,000 points give 15.
  const int earned = int(Hub().Level().m_bossEventPointPerTurn) / 200;
  EXPECT_GT(earned, 0);
  EXPECT_EQ(Profile().GetGold().ToInt(), gold.ToInt() + earned) << "twice dead is paid once";
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Harness::IsOpen(UIID::BOSS_MODE_RESULT); }));
  game.Wait(3);
  game.Picture("boss-won");

  const std::string row = "UserData/RankingArea/Boss/Rank_22/" + Profile().m_FacebookID;
  // Asked again and again, since the game's score may reach the server later than the result
  // screen opens.
  EXPECT_TRUE(OnlineSide::WaitFor([&] {
    return master.Ask("read", Data::List{row}).value["damage"].Whole() == BossEvent::Get().m_bossEventPointPerEvent;
  }));
  ASSERT_TRUE(game.Tap("ButtonHome"));
  ASSERT_TRUE(game.Tap("ShowRank", 30));
  EXPECT_TRUE(OnlineGame::Reads("1ST"));
  game.Wait(0.5);
  game.Picture("boss-rank");
}

TEST_F(WorldBossTest, WhoFindsNoRoomGetsHisLivesBack) {
  CallBoss();
  OpenPage();
  ASSERT_TRUE(OnlineSide::WaitFor(IsOffered));
  // Only after the page has offered the event, so the player can still press start but finds the
  // room gone. The stored record stays, which is why the event goes on.
  master.rooms->Leave(false);
  const int lives = Profile().GetCurrentLife();
  ASSERT_TRUE(game.Tap("EventButtonStart"));
  ASSERT_TRUE(game.Tap("ButtonPlay"));
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Harness::IsOpen(UIID::BOSS_MODE_RESULT); }));
  // The three lives that an entry costs must be back by the time the result is open.
  EXPECT_EQ(Profile().GetCurrentLife(), lives);
  ASSERT_TRUE(game.Tap("ButtonHome"));
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Scene::Find("BossNotification"); })) << "the event still runs";
  game.Wait(1);
  game.Picture("boss-mark");
}

// The boxes are running totals: the first milestone gives 1, the second 3 more and the third 5
// more, so 99999 points lead to 1, 4 and 9. The cases at 2769.9 and 2770 show that points aren't
// rounded up to the first milestone.
TEST_F(WorldBossTest, MilestonesPayOnce) {
  struct Case {
    double points;
    std::vector<int> boxes; // after each tap
  };
  for (const auto& [points, boxes] :
       {Case{2769.9, {0, 0, 0}}, Case{2770, {1, 1, 1}}, Case{5806, {1, 4, 4}}, Case{99999, {1, 4, 9}}}) {
    // Forgets what the case before has claimed. The points are set after it, so that the reset
    // can't touch them.
    PhotonGUIBossEventManager::ResetEvent();
    BossEvent::Get().m_bossEventPoint = points;
    const int before = Profile().m_TotalStorageEpicBox;
    // Leaves the page and enters it again, so that it is shown with the new points.
    Scene::FindOne<UISelectPlayModeController>()->OnChangeToCampaignMode();
    OpenPage();
    game.Wait(0.2);
    if (points == 5806) game.Picture("boss-milestones");
    for (int i = 0; i < 3; ++i) {
      const std::string button = "Milestone" + std::to_string(i + 1);
      // The second tap must add nothing, so the count after both is that of one payment.
      for (int tap = 0; tap < 2; ++tap) game.Tap(button, 0.5);
      EXPECT_EQ(Profile().m_TotalStorageEpicBox - before, boxes[size_t(i)]) << points << " " << i;
    }
  }
}

}
