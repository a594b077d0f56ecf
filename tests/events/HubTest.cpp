/*
 * Plays the events of the menu from the outside: seasons, seven days of recharging, the aliens'
 * week, boss fights and invitations. A test decides what the makers announce and what time it is,
 * then taps through screens with the Harness and compares the profile, the bought packs and the
 * open screens. Announced values travel through the frame loop, so frames have to pass between an
 * announcement and a check; Fetch and Go see to that. Makers has to be in place before the game
 * starts, which is why the fixture starts the game itself.
 */
#include <gtest/gtest.h>

#include "Harness.h"
#include "combat/entities/Character.h"
#include "combat/entities/IngameEntityManager.h"
#include "data/GameData.h"
#include "data/LevelRecords.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "events/Event7DayManager.h"
#include "events/EventShop.h"
#include "events/GameEventManager.h"
#include "events/Makers.h"
#include "events/Season.h"
#include "events/WeeklyEventManager.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/Start.h"
#include "game/modes/Mode.h"
#include "multiplayer/MatchRecords.h"
#include "online/DateTimeManager.h"
#include "online/FirebaseManager.h"
#include "online/ports/CloudDatabasePort.h"
#include "online/ports/SocialPort.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"
#include "profile/PlayerSeasons.h"
#include "profile/ProfileManager.h"
#include "shop/PackRecords.h"
#include "social/PlayerMessageData.h"
#include "ui/base/GUIManager.h"
#include "ui/base/Price.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/menus/PanelMainMenu.h"

namespace {

// A player in the menu while the makers start and end events.
class HubTest : public testing::Test {
 protected:
  // The member game is built before this body runs, with startsGame off, so the makers and the
  // setting are there when StartGame looks for them. Popups that came with the menu are hidden, as
  // they would lie over the buttons that the tests tap.
  HubTest() {
    Makers::Begin();
    Settings::SetInt("PopupDroneFeature", 1);
    StartGame();
    game.OpenMenu(55);
    GUIManager::Instance()->HideAllUIPopup();
  }
  // Members are destroyed after this body, so the harness still exists when the makers' port is
  // taken away.
  ~HubTest() override { Makers::End(); }

  void Fetch(RemoteConfigPort::Values values) {
    Makers::Announce(std::move(values));
    game.Wait(0.2);
  }
  // The clock is set first, so that the reload takes up the new time; the frames after it let
  // managers and open screens react to the change.
  void Go(DateTime now) {
    Clock::Set(now);
    DateTimeManager::Instance()->LoadTimeCurrent();
    game.Wait(0.5);
  }

  Harness game{{.startsGame = false}};
};

class SeasonHubTest : public HubTest, public testing::WithParamInterface<GAME_EVENT_TYPE> {
 protected:
  // Whoever comes falls at once, but may take the ship along.
  void ClearLevel() {
    // Wins the running level in at most 200 rounds of about a second. On failure ASSERT_TRUE
    // leaves this method alone, and the test that called it goes on.
    Hub().Level().isImmortal = true; // hits hardly hurt
    for (int second = 0; second < 200 && !Hub().IsWon(); ++second) {
      // The ship can still be lost, and the level would then wait for an answer. The second button
      // is tried if the first cannot be tapped.
      if (Harness::IsOpen(UIID::ASK_REVIVE)) game.Tap("ButtonGemRevive", 1) || game.Tap("ButtonGemRevive2", 1);
      game.Press({0.5, 0.2}); // or time runs slowly
      game.Wait(1);
      game.Release();
      // New enemies keep arriving, so those present are felled once a round. Entities that are no
      // Character or are dead already are passed over.
      for (IngameObject* enemy : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY))
        if (auto* character = dynamic_cast<Character*>(enemy); character && !character->IsDead()) character->Dead();
    }
    ASSERT_TRUE(Hub().IsWon());
    EXPECT_TRUE(IsBossWritten(GetParam())); // before any result is shown
  }
  // What the first victory over the season's first boss leaves in the record.
  static bool IsBossWritten(GAME_EVENT_TYPE season) {
    // Seasons keep their victories in different places: a card, a flag, the first entry of a list
    // or a count. Dark Rise is the default branch, and its count has to be exactly 1, so a victory
    // written twice fails as well.
    const PlayerProfile& profile = Profile();
    switch (season) {
      case GAME_EVENT_TYPE::HALLOWEEN: return profile.IsHasCard(8, 1);
      case GAME_EVENT_TYPE::CHRISMAS: return profile.IsNoelBossKilled(BossNoelEventType::BOSS_1);
      case GAME_EVENT_TYPE::LOST_RING: return profile.GetLostRingBossProcess().front() == 1;
      default: return profile.m_DarkRiseLevelPassed == 1;
    }
  }
};

TEST_P(SeasonHubTest, ASeasonFromItsAnnouncementToItsEnd) {
  const Season& season = *SeasonOf(GetParam());
  PlayerProfile& profile = Profile();
  // The end names the first day without the event: with "2024,5,20" it is over when the 20th
  // begins, as the last part of this test checks.
  Fetch({{"game_event", std::to_string(int(GetParam()))}, {"game_event_end", "2024,5,20"}});
  OpenPopup(UIID::POPUP_EVENT_MANAGER);
  game.Wait(0.5);
  ASSERT_TRUE(game.Tap("ButtonOpen"));
  game.Wait(0.5);
  ASSERT_TRUE(game.IsOpen(season.hub));

  ASSERT_TRUE(game.Tap("TabShop"));
  game.Wait(0.3);
  EventShop& shop = *GameEventManager::Instance()->GetCurrentEventShop();
  const EventShopPackage dear = shop.GetPackages().back();
  // A refused purchase must not be recorded, or a package that is sold once would be lost without
  // having been paid for.
  EXPECT_FALSE(shop.BuyItemPackage(dear, dear.item)); // without the means
  EXPECT_FALSE(shop.IsBoughtOnetimePackage(dear));
  EXPECT_TRUE(game.IsOpen(UIID::MESSAGE));
  game.Back();
  game.Wait(0.3);
  profile.AddEventItem(season.type, 20000);
  game.Picture("season-shop-" + std::to_string(int(GetParam())));
  const int saved = profile.GetEventItem(season.type);
  ASSERT_TRUE(game.Tap("ButtonTrade"));
  game.Wait(0.3);
  // Compares what the tap really cost with the price of the first package, whose trade button is
  // the one that the tap finds.
  const int paid = saved - profile.GetEventItem(season.type);
  EXPECT_EQ(paid, shop.GetPackages().front().price);
  EXPECT_TRUE(shop.BuyItemPackage(dear, dear.item));
  // The second purchase has to succeed exactly when the package is not limited to one, so the line
  // holds for either kind.
  EXPECT_EQ(shop.BuyItemPackage(dear, dear.item), !dear.isOneTime);
  GUIManager::Instance()->HideAllUIPopup();
  season.OpenHub();
  game.Wait(0.5);

  // Seasons take different tickets. One of each is given and the sum of both is compared, so the
  // test needs no case for each season: exactly one must be gone after the fight.
  profile.AddDuelTicket(1);
  profile.AddLostRingDuelTicket(1);
  ASSERT_TRUE(game.Tap("TabFight"));
  game.Wait(0.3);
  ASSERT_TRUE(game.Tap("ButtonFight") || game.Tap("ButtonBossDuel"));
  game.Wait(0.5);
  EXPECT_TRUE(game.IsOpen(UIID::MAP_DETAILS));
  game.Picture("season-details-" + std::to_string(int(GetParam())));
  const int tickets = profile.GetDuelTicket() + profile.GetLostRingDuelTicket(),
            before = profile.GetEventItem(season.type);
  ASSERT_TRUE(game.Tap("PopupMapDetails/ButtonPlay"));
  ASSERT_TRUE(game.WaitForScene(Mode().scene));
  ClearLevel();
  EXPECT_EQ(profile.GetDuelTicket() + profile.GetLostRingDuelTicket(), tickets - 1);
  // Checked before the result opens, so the items must have reached the profile during the level,
  // in the same number that the hub has counted for the result.
  EXPECT_EQ(profile.GetEventItem(season.type) - before, Hub().GetInstageEventItem(season.type));
  ASSERT_TRUE(game.WaitFor([] { return Harness::IsOpen(Mode().result); }, 20));
  game.Wait(5);
  // The result must not write the victory again: a second entry would put Dark Rise at 2 and fail
  // here.
  EXPECT_TRUE(IsBossWritten(season.type));
  game.Picture("season-result-" + std::to_string(int(GetParam())));
  ASSERT_TRUE(game.Tap("ButtonHome", 0) || game.Tap("ButtonNext"));
  ASSERT_TRUE(game.WaitForScene("MainMenu"));
  game.Wait(1);
  GUIManager::Instance()->HideAllUIPopup();

  // Midnight at the start of the named day is already too late, and the list of events must no
  // longer hold the season's name.
  Go(DateTime(2024, 5, 20));
  OpenPopup(UIID::POPUP_EVENT_MANAGER);
  game.Wait(0.5);
  for (const Text* text : FindScreen(UIID::POPUP_EVENT_MANAGER)->GetObject()->GetAllInChildren<Text>())
    EXPECT_NE(text->Value, GameText(season.name));
}

INSTANTIATE_TEST_SUITE_P(Seasons, SeasonHubTest,
                         testing::Values(GAME_EVENT_TYPE::HALLOWEEN, GAME_EVENT_TYPE::CHRISMAS,
                                         GAME_EVENT_TYPE::LOST_RING, GAME_EVENT_TYPE::DARK_RISE));

TEST_F(HubTest, ADuelPaidWithAVideoWaitsForWhoGoesBack) {
  Settings::SetText("test_ads", "watch");
  // The game starts anew after the setting is written, so that the whole run plays with it.
  game.Restart();
  StartGame();
  ASSERT_TRUE(game.OpenMenu(55));
  GUIManager::Instance()->HideAllUIPopup();
  Fetch({{"game_event", "1"}, {"game_event_end", "2024,5,20"}});
  Profile().AddDuelTicket(1);
  SeasonOf(GAME_EVENT_TYPE::HALLOWEEN)->OpenHub();
  // The first visit may take 60 seconds, as the video comes before the details, and is then left
  // without a fight. The second has 1 second, so the details must open without another video.
  for (int visit = 0; visit < 2; ++visit) {
    ASSERT_TRUE(game.Tap("ButtonFreeBossDuel"));
    ASSERT_TRUE(game.WaitFor([] { return Harness::IsOpen(UIID::MAP_DETAILS); }, visit == 0 ? 60 : 1));
    game.Wait(0.5);
    if (visit == 0) game.Back();
    game.Wait(0.5);
  }
  ASSERT_TRUE(game.Tap("PopupMapDetails/ButtonPlay"));
  ASSERT_TRUE(game.WaitForScene("HalloweenMode"));
  game.Wait(1);
  // The video has paid for this fight, so the ticket from above is still there, while the free
  // duel is used up once the level has begun.
  EXPECT_EQ(Profile().GetDuelTicket(), 1);
  EXPECT_EQ(ProfileManager::Instance()->GetFreeBossDuelTime(), 0);
}

TEST_F(HubTest, DarkRiseIsFoughtForATicket) {
  Fetch({{"game_event", "5"}, {"game_event_end", "2024,5,20"}});
  SeasonOf(GAME_EVENT_TYPE::DARK_RISE)->OpenHub();
  game.Wait(0.5);
  for (const bool hasTicket : {false, true}) {
    if (hasTicket) Profile().AddDuelTicket(1);
    // One frame lets the hub take notice of the new ticket before the button is tapped.
    game.Steps(1);
    game.Tap("ButtonFight");
    game.Wait(0.5);
    EXPECT_EQ(game.IsOpen(UIID::MAP_DETAILS), hasTicket);
  }
}

TEST_F(HubTest, WithoutAWordFromTheMakersSeasonsFollowTheCalendar) {
  // Rows stand on both sides of a border, such as 14 and 15 October. Those without a year fall
  // back to 2026, the year that the clock is set to; Christmas in December names 2027, because its
  // edition is counted by the year in which it ends.
  struct {
    int month, day;
    GAME_EVENT_TYPE season;
    int endYear = 2026;
  } const cases[] = {{10, 14, GAME_EVENT_TYPE::NONE},
                     {10, 15, GAME_EVENT_TYPE::HALLOWEEN},
                     {11, 5, GAME_EVENT_TYPE::NONE},
                     {12, 1, GAME_EVENT_TYPE::CHRISMAS, 2027},
                     {12, 31, GAME_EVENT_TYPE::CHRISMAS, 2027},
                     {1, 7, GAME_EVENT_TYPE::CHRISMAS},
                     {1, 8, GAME_EVENT_TYPE::NONE}};
  for (const auto& row : cases) {
    Go(DateTime(2026, row.month, row.day, 12));
    Fetch({});
    EXPECT_EQ(GameEventManager::Instance()->GetCurrentEventType(), row.season) << row.month << "/" << row.day;
    // The division drops the last four digits of the edition's number and leaves its year. 31
    // December 2026 must give 2027, and 7 January 2026 must give 2026.
    if (row.season != GAME_EVENT_TYPE::NONE)
      EXPECT_EQ(GameEventManager::Instance()->GetEdition().number / 10000, row.endYear);
    // Of the rows above, these two days pick 15 October and 31 December, one for each season. The
    // main menu is entered afresh so that it is built with the season running.
    if (row.day == 31 || row.day == 15) { // the menu is dressed for it
      Hub().ChangeScene("MainMenu", [] { GUIManager::Instance()->ShowUIPanel(UIID::PANEL_MAIN_MENU); });
      game.Wait(2);
      GUIManager::Instance()->HideAllUIPopup();
      game.Wait(0.5);
      game.Picture("menu-season-" + std::to_string(int(row.season)));
    }
  }
}

// What an event sells only so often can be bought again when it comes again, whichever came between.
TEST_F(HubTest, EachEditionOfAnEventSellsItsPacksAnew) {
  ProfileManager& service = *ProfileManager::Instance();
  const GameData& data = Catalogue();
  const std::string ring = data.GetLostRingSalePackage().front()->productID,
                    metal = data.GetDarkMetalSalePackage().front()->productID;
  // Four ways in which an edition becomes known: by the calendar when nothing is announced, by an
  // end date, by a counter, or by the event's number alone.
  const RemoteConfigPort::Values calendar, byHand{{"game_event", "3"}, {"game_event_end", "2026,3,20"}},
      counted{{"game_event", "3"}, {"game_event_time", "1"}}, endless{{"game_event", "3"}};
  struct {
    int year, month, day;
    RemoteConfigPort::Values makers;
    std::string pack;
  } const editions[] = {{2026, 3, 10, calendar, ring},  {2026, 3, 11, byHand, ring},  {2026, 3, 21, counted, ring},
                        {2026, 7, 10, calendar, metal}, {2026, 8, 10, endless, ring}, {2027, 3, 10, calendar, ring},
                        {2027, 7, 10, calendar, metal}};
  // Counts the Lost Ring rows so far. Each leaves the first boss beaten and unclaimed, and the
  // next one pays 250 for it and empties the list: the profile holds 0, 250, 500, 750 and 1000 in
  // turn. The two rows with the other pack do not count.
  int forgotten = 0;
  for (const auto& [year, month, day, makers, pack] : editions) {
    Go(DateTime(year, month, day, 12));
    Fetch(makers);
    EXPECT_EQ(service.GetBoughtLimitedPackageTime(pack), 0) << year << " " << month << " " << day;
    if (pack == ring) { // a boss whose reward was forgotten the last time pays now
      EXPECT_EQ(Profile().GetLostRingBossProcess(), std::vector<int>(5));
      EXPECT_EQ(Profile().GetEventItem(GAME_EVENT_TYPE::LOST_RING), 250 * forgotten++);
      Profile().DefeatLostRingBoss(1);
    }
    service.MarkLimitedPackage(5, pack);
    // Hearing the same announcement again is not a new edition. The five purchases must stay, or a
    // limit would be lifted with each fetch.
    Fetch(makers);
    EXPECT_EQ(service.GetBoughtLimitedPackageTime(pack), 5) << year << " " << month << " " << day;
  }
}

TEST_F(HubTest, EditionsThatOlderGamesCountedTogetherAreTakenOver) {
  ProfileManager& service = *ProfileManager::Instance();
  const std::string pack = Catalogue().GetLostRingSalePackage().front()->productID;
  service.MarkLimitedPackage(5, pack);
  Settings::SetInt("game_event_time", 202604); // the calendar's
  // Leaves the event's number without the day that belongs to it, the state of a save from an
  // older game. The running calendar edition has to be recognised all the same, so the purchases
  // survive the first fetch; the counted edition after it is a new one and clears them.
  Settings::Delete("calendar_event_day");
  Go(DateTime(2026, 3, 10, 12));
  Fetch({});
  EXPECT_EQ(service.GetBoughtLimitedPackageTime(pack), 5);
  Fetch({{"game_event", "3"}, {"game_event_time", "1"}});
  EXPECT_EQ(service.GetBoughtLimitedPackageTime(pack), 0);
}

// A season ends over a screen that sells, and over the way into its fight.
TEST_F(HubTest, WhatRunsOutOfTimeSaysSoAndCloses) {
  const UIID hub = UIID::POPUP_EVENT_LOST_RING_SHOP;
  // The menu's sky changes with the season. Comparing its picture with the plain one shows whether
  // the menu has noticed the beginning and the end.
  const Image& sky = *GUIManager::Instance()->GetPanelMainMenu()->GetObject()->Find("Sky")->Get<Image>();
  const Picture plain = sky.Source;
  Profile().AddLostRingDuelTicket(1);
  for (const auto& [way, screen] :
       {std::pair("OnFight", UIID::MAP_DETAILS), {"OnOpenIAPShop", UIID::POPUP_EVENT_IAP}}) {
    Go(DateTime(2024, 5, 19, 12));
    Fetch({{"game_event", "3"}, {"game_event_end", "2024,5,20"}});
    EXPECT_NE(sky.Source, plain);
    OpenPopup(hub);
    game.Wait(0.5);
    // Calls the hub's handler by its name, once for the way into the fight and once for the shop.
    FindScreen(hub)->Call(way);
    game.Wait(0.5);
    ASSERT_TRUE(game.IsOpen(screen));
    // Time runs out while the screen is open over the hub. Both have to close and a message has to
    // stay, so that the player is not left with an offer that is over.
    Go(DateTime(2024, 5, 20));
    game.Wait(1);
    game.Picture(std::string("season-over-") + way);
    EXPECT_FALSE(game.IsOpen(screen) || game.IsOpen(hub)) << way;
    EXPECT_TRUE(game.IsOpen(UIID::MESSAGE)) << way;
    EXPECT_EQ(sky.Source, plain);
    GUIManager::Instance()->HideAllUIPopup();
  }
  // The way into the fight was cut off at its details, so the ticket must not have been spent.
  EXPECT_EQ(Profile().GetLostRingDuelTicket(), 1);

  MySeasons().AddWeeklyEventItem(1000, int(WeeklyEvent::ALIEN_MODE));
  OpenPopup(UIID::POPUP_ALIEN_MODE_SHOP);
  game.Wait(0.5);
  // The aliens' shop has to close as well when its stock is reset beneath it.
  ProfileManager::Instance()->ResetAlienShop();
  game.Wait(0.5);
  EXPECT_FALSE(game.IsOpen(UIID::POPUP_ALIEN_MODE_SHOP));
}

class LoggedIn : public SocialPort {
  bool IsLoggedIn() const override { return true; }
};

// A cloud database in memory. Answers are posted to the frame loop, so they arrive after the call
// has returned. Take hands out the value and leaves an empty one in the same exchange, so a second
// Take finds nothing. The values are static because the port is handed over to its owner and the
// test still has to fill them.
class Prizes : public CloudDatabasePort {
 public:
  static inline std::map<std::string, Data> values;
  void Read(const std::string& path, int, std::function<void(const CloudAnswer&)> onRead) override {
    PostToFrameLoop([path, onRead] { onRead({true, values[path]}); });
  }
  void Take(const std::string& path, std::function<void(const CloudAnswer&)> onTaken) override {
    PostToFrameLoop([path, onTaken] { onTaken({true, std::exchange(values[path], {})}); });
  }
};

TEST_F(HubTest, TheBestOfTheAliensRankingTakesThePrizeOnce) {
  SocialPort::Use(std::make_unique<LoggedIn>());
  CloudDatabasePort::Use(std::make_unique<Prizes>());
  Profile().m_FacebookID = "42";
  // The prize lies under the player's id, a comma and the week, so the path has to be built from
  // the same week that the game uses.
  const std::string path = "UserData/GiftCampaign/42," + PlayerSeasons::GetWeekOfYearString();
  Prizes::values[path] = Data::Table{{"listItem", Data::List{Data::Table{{"item", 1}, {"amount", 300}}}}};
  const int gems = Profile().m_Diamond;
  OpenPopup(UIID::POPUP_ALIEN_MENU);
  game.Wait(0.5);
  game.Picture("alien-prize");
  ASSERT_TRUE(game.Tap("ButtonClaimTop"));
  game.Wait(1);
  game.Picture("alien-prize-taken");
  EXPECT_EQ(Profile().m_Diamond, gems + 300);
  // The prize is put back into the database, so an empty entry cannot be what stops the second
  // claim; the player's own record for this week has to.
  Prizes::values[path] = Data::Table{{"listItem", Data::List{Data::Table{{"item", 1}, {"amount", 300}}}}};
  GUIManager::Instance()->HideAllUIPopup();
  OpenPopup(UIID::POPUP_ALIEN_MENU);
  game.Wait(0.5);
  EXPECT_FALSE(Harness::FindControl("ButtonClaimTop")); // this week's is his already
  // The button is gone, but its handler can still be called, and it must refuse by itself.
  FindScreen(UIID::POPUP_ALIEN_MENU)->Call("OnClaimTop");
  game.Wait(0.5);
  EXPECT_EQ(Profile().m_Diamond, gems + 300);
  CloudDatabasePort::Use(nullptr);
  SocialPort::Use(nullptr);
}

// Five days of seven are paid for, the fourth and the last are not.
TEST_F(HubTest, SevenDaysOfRechargingPayByTheDayAndByTheStreak) {
  Event7DayManager& event = *Event7DayManager::Instance();
  Go(DateTime(2024, 5, 13, 12));
  Makers::Prepare({{"event_7day", "1"}});
  // Makers::Announce updates the seasons and not the seven days, so this event is fetched with a
  // callback of its own.
  FirebaseManager::Instance()->FetchData([] { Event7DayManager::Instance()->UpdateRemoteConfig(); });
  game.Wait(0.2);
  PlayerProfile& profile = Profile();
  for (int day = 1; day <= 6; ++day) {
    Go(DateTime(2024, 5, 12 + day, 13));
    // A day needs 500. On the fourth 499 falls one short, while the other days reach it in two
    // parts, 300 and 200, which shows that purchases of one day are added up.
    event.Purchase(day == 4 ? 499 : 300);
    if (day != 4) event.Purchase(200);
  }
  // The longest run counts: days 1 to 3 give three, and after the gap days 5 and 6 give two.
  // Neither the total of five nor the current run is meant.
  EXPECT_EQ(event.GetConsecutiveDays(), 3);
  OpenPopup(UIID::POPUP_EVENT7DAY);
  game.Wait(0.5);
  if (Harness::IsOpen(UIID::MESSAGE)) game.Back(); // tells of the lost reward
  game.Wait(0.5);
  game.Picture("seven-days");
  const int gems = profile.m_Diamond;
  ASSERT_TRUE(game.Tap("ButtonClaim"));
  game.Wait(0.5);
  game.Picture("seven-days-claimed");
  EXPECT_EQ(profile.m_Diamond, gems + 100);
  // An empty result means that nothing was given. Day 1 was claimed with the button, day 4 was not
  // paid for, and day 5 is claimed here.
  EXPECT_TRUE(event.OnClaimDaily(1).empty());
  EXPECT_TRUE(event.OnClaimDaily(4).empty());
  EXPECT_FALSE(event.OnClaimDaily(5).empty());
  // Rounds 0 and 1 can be claimed, and a second claim of them gives nothing. Round 2 is closed but
  // not yet missed, whereas round 3 can no longer be reached.
  for (const auto& [round, isOpen] : {std::pair(0, true), {1, true}, {2, false}, {3, false}}) {
    EXPECT_EQ(event.GetMissFinalRound(round), round == 3);
    EXPECT_NE(event.OnClaimFinal(round).empty(), isOpen) << round;
    EXPECT_TRUE(event.OnClaimFinal(round).empty()) << round;
  }
  const int left = profile.m_Diamond;
  Go(DateTime(2024, 5, 20, 13));
  event.Update();
  EXPECT_FALSE(event.IsOnEvent());
  // Days 1 and 5 are claimed and day 4 was not earned. That leaves days 2, 3 and 6, which are paid
  // at the end with 150, 200 and 400.
  EXPECT_EQ(profile.m_Diamond, left + 150 + 200 + 400); // the days that nobody has claimed
  EXPECT_TRUE(event.OnClaimDaily(6).empty());
  for (const auto& [edition, isOn] : {std::pair("1", false), {"2", true}}) { // not one week after the other
    Makers::Prepare({{"event_7day", edition}});
    FirebaseManager::Instance()->FetchData([] { Event7DayManager::Instance()->UpdateRemoteConfig(); });
    game.Wait(0.2);
    EXPECT_EQ(event.IsOnEvent(), isOn) << edition;
  }
}

TEST_F(HubTest, ABossOfTheCampaignIsFoughtAgainForThreeLives) {
  for (const bool isWon : {true, false}) {
    ASSERT_TRUE(game.Tap("EntryChallenge"));
    ASSERT_TRUE(game.Tap("ButtonChallenge"));
    ASSERT_TRUE(game.Tap("ButtonPlayBoss"));
    game.Wait(0.5);
    const int lives = Profile().GetCurrentLife();
    ASSERT_TRUE(game.Tap("PopupMapDetails/ButtonPlay"));
    ASSERT_TRUE(game.WaitForScene("BossMode"));
    ASSERT_TRUE(game.WaitFor([] { return Hub().GetInStageTime() > 0; }, 20));
    // The lives are taken when the level starts, so both the round that is won and the one that is
    // lost pay the same three.
    EXPECT_EQ(Profile().GetCurrentLife(), lives - 3);
    isWon ? Hub().Win() : Hub().Lose(0);
    ASSERT_TRUE(game.WaitFor([] { return Harness::IsOpen(UIID::BOSS_MODE_RESULT); }, 20));
    game.Wait(4);
    game.Picture(isWon ? "boss-won" : "boss-lost");
    ASSERT_TRUE(game.Tap("ButtonHome"));
    ASSERT_TRUE(game.WaitForScene("MainMenu"));
    game.Wait(1);
    GUIManager::Instance()->HideAllUIPopup();
  }
}

TEST_F(HubTest, TheAliensComeFromMondayToThursdayAndTheirMapOpensLevelByLevel) {
  struct {
    // Thursday the 16th is open at 22 and closed at 23. The last row also sets the clock for the
    // rest of the test, which needs a Monday with the aliens there.
    int day, hour;
    bool isOpen;
  } const cases[] = {{13, 0, true}, {16, 22, true}, {16, 23, false}, {19, 12, false}, {20, 0, true}}; // a Monday first
  for (const auto& row : cases) {
    Go(DateTime(2024, 5, row.day, row.hour));
    EXPECT_EQ(WeeklyEventManager::Instance()->IsInAlienModeEvent(), row.isOpen) << row.day << " " << row.hour;
  }
  PlayerProfile& profile = Profile();
  profile.Seasons().AddCurrentWeeklyEventItem(800);
  OpenPopup(UIID::POPUP_ALIEN_MENU);
  game.Wait(0.5);
  ASSERT_TRUE(game.Tap("ButtonClaim"));
  // Claims again directly after the tap, before frames have passed. The coins must come once, 200
  // and not 400.
  FindScreen(UIID::POPUP_ALIEN_MENU)->Call("OnClaim");
  EXPECT_EQ(HeldOf(Item::ALIEN_COIN).ToInt(), 200);
  game.Wait(1);
  ASSERT_TRUE(game.Tap("ButtonPlay"));
  ASSERT_TRUE(game.WaitForScene("AlienMenu"));
  game.Wait(1.5);
  game.Picture("alien-map");
  ASSERT_TRUE(game.Tap("LevelSample"));
  game.Wait(1);
  game.Picture("alien-details");
  EXPECT_TRUE(game.IsOpen(UIID::MAP_DETAILS));
  // Read after the claim and before the start, so the reward for the level can be told apart from
  // the 200 coins.
  const int lives = profile.GetCurrentLife(), points = HeldOf(Item::ALIEN_COIN).ToInt();
  ASSERT_TRUE(game.Tap("PopupMapDetails/ButtonPlay"));
  ASSERT_TRUE(game.WaitForScene("Level_Alien_Scene"));
  ASSERT_TRUE(game.WaitFor([] { return Hub().GetInStageTime() > 0; }, 20));
  EXPECT_EQ(profile.GetCurrentLife(), lives - 3); // as the button says
  Hub().Win();
  ASSERT_TRUE(game.WaitFor([] { return Harness::IsOpen(UIID::POPUP_RESULT_ALIEN); }, 20));
  game.Wait(4);
  game.Picture("alien-result");
  const int paid = Catalogue().GetAlienRewardPointByLevel(1, AlienDifficultLevel::ONE_STAR);
  EXPECT_EQ(HeldOf(Item::ALIEN_COIN).ToInt(), points + paid);
  ASSERT_TRUE(game.Tap("ButtonHome", 0) || game.Tap("ButtonNext"));
  EXPECT_TRUE(game.WaitForScene("AlienMenu"));
}

TEST_F(HubTest, AnInvitationInTheHubLeadsToItsRoom) {
  Hub().listInviteBoss = {{.type = CommandInviteType::INVITE_COOP, .fbid = "7", .plrName = "Ada"}};
  // The invitation's room code has to reach the hub's multiplayer record as roomPass; without it
  // the menu would open but not know which room to join.
  Hub().listInviteBoss[0].plrRequestCOOP.emplace().roomCode = "amber-falcon";
  Profile().AddCoopTicket(1);
  OpenPopup(UIID::POPUP_COOP_SHOP);
  game.Wait(1);
  game.Picture("coop-hub");
  ASSERT_TRUE(game.Tap("BtnJoin"));
  ASSERT_TRUE(game.WaitFor([] { return Scene::Name() == "MultiPlayerMenu"; }));
  EXPECT_EQ(Hub().GetMultiPlayerInfo()->roomPass, "amber-falcon");
  EXPECT_FALSE(Hub().GetMultiPlayerInfo()->isKey);
}

}
