/*
 * Checks how a season is decided by remote values, the local date and the player's progress, and
 * what it sells and drops. Set stores the values in g_Remote, fetches them through Remote, lets
 * GameEventManager take them up and plays 0.1 seconds, so a test may look at the outcome right
 * after it. The port has to be installed before the first Set and is removed last.
 */
#include "../profile/ProfileFixture.h"
#include "combat/Battle.h"
#include "combat/player/Pickups.h"
#include "core/EnumName.h"
#include "core/SpriteManager.h"
#include "data/ItemPackage.h"
#include "events/EventShop.h"
#include "events/GameEventManager.h"
#include "online/FirebaseManager.h"

namespace {

RemoteConfigPort::Values g_Remote;

class Remote : public RemoteConfigPort {
  void Fetch(std::function<void(std::optional<Values>)> onFetched) override {
    PostToFrameLoop([onFetched] { onFetched(g_Remote); });
  }
};

void Set(RemoteConfigPort::Values values) {
  g_Remote = std::move(values);
  FirebaseManager::Instance()->FetchData([] { GameEventManager::Instance()->UpdateEventRemoteConfig(); });
  Play(0.1);
}

class SeasonTest : public ProfileTest {
 protected:
  SeasonTest() { RemoteConfigPort::Use(std::make_unique<Remote>()); }
  ~SeasonTest() override {
    // Takes the values back through the port while it is still installed, so that the season of
    // one test does not last into the next.
    Set({});
    RemoteConfigPort::Use(nullptr);
  }
};

TEST_F(SeasonTest, AnEventEndsAtMidnightWhereThePlayerIs) {
  GameEventManager& season = *GameEventManager::Instance();
  for (const int hours : {7, -8}) {
    // The clock takes universal time and an offset in seconds. One minute before midnight on the
    // 30th is 16:59 of the same day for +7 hours, and 07:59 on the 31st for -8.
    Clock::Set(DateTime(2026, 10, 30, 23, 59, 0).AddHours(-hours), hours * 3600);
    Set({{"game_event", "3"}, {"game_event_end", "2026,10,31"}});
    EXPECT_EQ(season.GetCurrentEventType(), GAME_EVENT_TYPE::LOST_RING);
    EXPECT_TRUE(season.IsInLostRingEvent());
    EXPECT_FALSE(season.IsInHalloweenEvent());
    EXPECT_TRUE(season.GetCurrentEventShop());
    // Set has let 0.1 seconds pass since 23:59:00, so a little under a minute is left and the
    // fraction is cut off.
    EXPECT_EQ(season.GetRemainingTimeEvent(GAME_EVENT_TYPE::LOST_RING), "00:00:59");
    Clock::Set(DateTime(2026, 10, 31).AddHours(-hours), hours * 3600);
    // Asking for one kind of event compares its end with the clock, while IsInEvent keeps the last
    // decision until SetupEvent makes a new one.
    EXPECT_FALSE(season.IsInLostRingEvent());
    EXPECT_TRUE(season.IsInEvent()); // until it is decided anew
    EXPECT_EQ(season.GetRemainingTimeEvent(GAME_EVENT_TYPE::LOST_RING), "00:00:00");
    season.SetupEvent();
    EXPECT_FALSE(season.IsInEvent());
  }
}

TEST_F(SeasonTest, RemoteValuesDecide) {
  struct {
    const char *event, *end;
    GAME_EVENT_TYPE type;
  } const cases[] = {{"5", "2027,1,1", GAME_EVENT_TYPE::DARK_RISE},
                     {"4", "2027, 1, 1", GAME_EVENT_TYPE::COOP},
                     {"4", "soon", GAME_EVENT_TYPE::COOP}, // keeps the end that it had
                     {"4", "2027,13,45", GAME_EVENT_TYPE::COOP},
                     {"Halloween", "2027,1,1", GAME_EVENT_TYPE::NONE},
                     {"1", "2020,1,1", GAME_EVENT_TYPE::NONE},
                     {"1", "", GAME_EVENT_TYPE::HALLOWEEN}, // until it is changed
                     {"0", "", GAME_EVENT_TYPE::NONE}};
  // The rows build on each other and must keep their order: "soon" and "2027,13,45" cannot be read
  // as dates, so the end from the second row stays in force.
  for (const auto& row : cases) {
    Set({{"game_event", row.event}, {"game_event_end", row.end}});
    EXPECT_EQ(GameEventManager::Instance()->GetCurrentEventType(), row.type) << row.event << " " << row.end;
  }
}

TEST_F(SeasonTest, ItIsOpenOnlyForWhoIsFarEnough) {
  Set({{"game_event", "3"}, {"game_event_end", "2999,1,1"}});
  ASSERT_TRUE(GameEventManager::Instance()->GetRunningSeason());
  // The season runs for all three, but it opens at 20 passed levels; 19 is the last number that is
  // too few.
  for (const int passed : {0, 19, 20}) {
    Profile().m_IndexLevelPass = passed;
    EXPECT_EQ(GameEventManager::Instance()->GetOpenSeason() != nullptr, passed == 20) << passed;
  }
}

TEST_F(SeasonTest, TheHubHearsTheFirstValuesAndAMisspeltOneIsNamed) {
  Set({{"k_number_iap_config", "3"}, {"game_evnt", "3"}});
  EventManager::TriggerEvent("UpdateRemoteConfigs"); // no frame of the hub's own has run
  EXPECT_EQ(Hub().GetKIAPConfig(), 3);
  EXPECT_TRUE(Log::Has("There is no remote value \"game_evnt\"; is it \"game_event\"?"));
}

// Records know what was bought by these numbers.
TEST_F(SeasonTest, OffersThatAreSoldOnceKeepTheirNumbers) {
  struct {
    GAME_EVENT_TYPE season;
    int number;
    Item item;
  } const cases[] = {{GAME_EVENT_TYPE::CHRISMAS, 1, Item::LEGEND_BOX},
                     {GAME_EVENT_TYPE::CHRISMAS, 2, Item::ION_ONE},
                     {GAME_EVENT_TYPE::CHRISMAS, 3, Item::CARD},
                     {GAME_EVENT_TYPE::HALLOWEEN, 1, Item::LEGEND_BOX},
                     {GAME_EVENT_TYPE::HALLOWEEN, 2, Item::ION_ONE}};
  for (const auto& row : cases) {
    EventShop shop(row.season);
    shop.Setup();
    // Writes the purchase straight into the record, by the season's name and the offer's number.
    // Of all packages just the one-time offer with the expected item may then count as bought, so
    // a changed number shows up as a wrong match.
    Profile().boughtEventPackages = {{EnumName(row.season), {row.number}}};
    for (const EventShopPackage& offer : shop.GetPackages())
      EXPECT_EQ(shop.IsBoughtOnetimePackage(offer), offer.isOneTime && offer.item.item == row.item);
  }
}

TEST(SeasonPickupTest, WhatFallsReachesTheRecordAndTheResultOnce) {
  RemoteConfigPort::Use(std::make_unique<Remote>());
  {
    // The battle lives in a block of its own, so that it is over before the port is removed.
    Battle battle;
    const Fighter& ship = battle.GetShip();
    GameManager& hub = Hub();
    using enum GAME_EVENT_TYPE;
    for (const GAME_EVENT_TYPE season : {HALLOWEEN, CHRISMAS, LOST_RING, DARK_RISE}) {
      Set({{"game_event", std::to_string(int(season))}, {"game_event_end", "2999,1,1"}});
      const int before = Profile().GetEventItem(season);
      // Dropped where the ship is, so it is picked up without steering. The record must grow by 3
      // and the hub's count for this season must be 3, although all four seasons share one battle.
      hub.DropEventItem(3, ship.Position(), {});
      EXPECT_TRUE(battle.WaitFor([&] { return Profile().GetEventItem(season) == before + 3; })) << int(season);
      EXPECT_EQ(hub.GetInstageEventItem(season), 3) << int(season);
    }
    Set({{"game_event", "2"}, {"game_event_end", "2999,1,1"}});
    hub.DropItem(Item::GEM, 7, ship.Position(), {}, true);
    const auto* collected = hub.GetInstageNoelSockDic();
    EXPECT_TRUE(battle.WaitFor([&] { return collected->contains(Item::GEM); }));
    // Exactly the 7 that were dropped: a pickup that was counted twice would give 14.
    EXPECT_EQ(collected->at(Item::GEM).amount, 7);
    Set({});
  }
  RemoteConfigPort::Use(nullptr);
}

}
