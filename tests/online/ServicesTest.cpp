#include "../profile/ProfileFixture.h"
#include "core/MyImageLoader.h"
#include "engine/Controls.h"
#include "engine/Crypto.h"
#include "game/Shortcuts.h"
#include "multiplayer/DataChecker.h"
#include "online/AnalyticsManager.h"
#include "online/DateTimeManager.h"
#include "online/FirebaseManager.h"
#include "online/FlagManager.h"
#include "online/PushNotificationManager.h"
#include "online/ports/NotificationsPort.h"
#include "online/ports/SocialPort.h"
#include "profile/PlayerFriend.h"

namespace {

using ServicesTest = ProfileTest;

TEST_F(ServicesTest, TheClockFollowsTheNetworkAndThenTheGame) {
  Clock::Set(DateTime(2031, 1, 1), 7 * 3600); // a device that is years ahead
  std::string date = "Tue, 05 Mar 2024 10:15:30 GMT";
  SetFetcher([&date](const WebRequest&) { return WebReply{.status = 404, .headers = {{"date", date}}}; });
  DateTimeManager& clock = *DateTimeManager::Instance();
  App::Step(false);
  const DateTime now = DateTimeManager::Now();
  EXPECT_EQ(now.Date(), DateTime(2024, 3, 5));
  EXPECT_EQ(now.Hour(), 17);
  EXPECT_TRUE(clock.IsConnectedTimeToNetwork);
  Play(1);
  EXPECT_NEAR(DateTimeManager::Now() - now, 1, 0.002);
  Time::Scale = 0;
  const DateTime stopped = DateTimeManager::Now();
  Play(1);
  Time::Scale = 1;
  EXPECT_EQ(DateTimeManager::Now(), stopped);

  Clock::Set(Clock::Utc().AddSeconds(3600), 7 * 3600); // the computer sleeps
  date = "Tue, 05 Mar 2024 11:15:40 GMT";
  Play(0.1);
  EXPECT_EQ(DateTimeManager::Now().Hour(), 18);

  date = "yesterday";
  clock.LoadTimeCurrent();
  Play(0.1);
  EXPECT_EQ(DateTimeManager::Now().Date(), DateTime(2024, 3, 5));
  SetFetcher([](const WebRequest&) { return WebReply{.error = "offline"}; });
  clock.LoadTimeCurrent();
  Play(0.1);
  EXPECT_FALSE(clock.IsConnectedTimeToNetwork);
  EXPECT_EQ(DateTimeManager::Now().Year(), 2031);
}

TEST_F(ServicesTest, AGiftThatAWrongClockGaveDoesntTakeTodays) {
  Profile().OnClaimDailyGift(DateTime(2031, 1, 1));
  EXPECT_FALSE(Profile().IsLoginInNewDay(DateTimeManager::Now())); // who is right?
  SetFetcher([](const WebRequest&) {
    return WebReply{.status = 200, .headers = {{"date", "Tue, 05 Mar 2024 10:15:30 GMT"}}};
  });
  DateTimeManager::Instance()->LoadTimeCurrent();
  Play(0.1);
  EXPECT_TRUE(Profile().IsLoginInNewDay(DateTimeManager::Now()));
}

TEST_F(ServicesTest, TheCountryIsAskedOnce) {
  int asked = 0;
  SetFetcher([&asked](const WebRequest&) {
    ++asked;
    return WebReply{.status = 200, .body = R"({"ip": "1.2.3.4", "country": "VN"})"};
  });
  Settings::Delete("countryCode");
  FlagManager& flags = *FlagManager::Instance();
  flags.LoadData();
  Play(0.1);
  EXPECT_EQ(flags.GetMyCountryCode(), "vn");
  EXPECT_EQ(flags.GetMyContryName(), "Vietnam");
  EXPECT_TRUE(flags.GetMyContryFlag());
  flags.LoadData();
  EXPECT_EQ(asked, 1);
  EXPECT_EQ(flags.GetCountryNane("../etc"), "unknown");
  EXPECT_FALSE(flags.GetCountryFlag("zz"));
}

class Pictures : public SocialPort {
  bool IsLoggedIn() const override { return true; }
  std::string PictureHost() const override { return "https://pictures.example"; }
  void Request(const std::string& path, std::function<void(const SocialReply&)> onReply) override {
    Data reply;
    Data::Parse(R"({"data": [{"id": "7", "name": "Ada"}, {"id": "8", "name": "Bo"}]})", reply);
    PostToFrameLoop([onReply, reply] { onReply({.result = reply}); });
  }
};

TEST_F(ServicesTest, AvatarsComeFromOneHostAndCanDoNoHarm) {
  const std::string dot = [] { // one blue pixel
    std::string file;
    Base64Decode("iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAIAAACQd1PeAAAADElEQVR4nGNQcPgPAAHjAWC+U4LtAAAAAElFTkSuQmCC", file);
    return file;
  }();
  std::string huge = dot;
  huge[16] = 0x40; // claims to be a billion pixels wide
  std::vector<std::string> asked;
  std::string answer;
  SetFetcher([&](const WebRequest& request) {
    if (request.url.find("picture") != std::string::npos) asked.push_back(request.url);
    return WebReply{.status = 200, .body = answer};
  });
  SocialPort::Use(std::make_unique<Pictures>());
  Image* avatar = Object::Make("Avatar")->Add<Image>();
  int shown = 0, refused = 0;
  const auto show = [&](const std::string& id, const std::string& file) {
    answer = file;
    Hub().GetProfilePictureById(id, avatar, [&](const Picture& picture) { ++(picture ? shown : refused); });
    Play(0.1);
  };
  show("7/../x", dot);
  EXPECT_EQ(shown, 1);
  EXPECT_TRUE(avatar->Source);
  for (const std::string& bad : {huge, dot.substr(0, 40), std::string("<svg/>"), std::string()}) show("7", bad);
  show("-1", dot);
  show("", dot);
  EXPECT_EQ(refused, 6);
  EXPECT_TRUE(avatar->Source); // keeps what it had, or shows a face of ours
  ASSERT_EQ(asked.size(), 5u); // nobody is asked for a player without an account
  EXPECT_EQ(asked[0], "https://pictures.example/7%2f%2e%2e%2fx/picture?type=large");

  // It is kept as long as anybody shows it.
  show("7/../x", dot);
  const Picture face = avatar->Source;
  Image* card = Object::Make("Card")->Add<Image>();
  EXPECT_TRUE(card->GetObject()->Add<MyImageLoader>()->LoadTextureFromBytesFile(face.Name()));
  EXPECT_EQ(card->Source, face);
  show("8", dot); // another one on the first image
  EXPECT_TRUE(face);
  card->GetObject()->Destroy();
  Play(0.1);
  EXPECT_FALSE(face);
  EXPECT_TRUE(avatar->Source);

  size_t friends = 0;
  Hub().GetFriends(true, [&](const auto& list) { friends = list.size(); }, {});
  Play(0.1);
  EXPECT_EQ(friends, 2u);
  SocialPort::Use(nullptr);
  std::string reason;
  Hub().GetFriends(true, {}, [&](const std::string& why) { reason = why; });
  EXPECT_EQ(reason, "Is not logged in");
}

class Reminders : public NotificationsPort {
 public:
  static inline std::map<int, LocalNotification> pending;
  void Schedule(const LocalNotification& notification) override { pending[notification.id] = notification; }
  void CancelAll() override { pending.clear(); }
};

TEST_F(ServicesTest, TenRemindersLieAhead) {
  NotificationsPort::Use(std::make_unique<Reminders>());
  PushNotificationManager::ScheduleDailyPush();
  Pass(3600);
  PushNotificationManager::ScheduleDailyPush();
  ASSERT_EQ(Reminders::pending.size(), 10u);
  for (const auto& [id, reminder] : Reminders::pending) {
    EXPECT_EQ(reminder.fireTime, Clock::Local().AddDays(id));
    EXPECT_EQ(reminder.channel, "DailyRemind");
    EXPECT_FALSE(reminder.text.empty());
  }
  NotificationsPort::Use(nullptr);
}

TEST_F(ServicesTest, AButtonWithAPriceLooksIntoThePurse) {
  Object* object = Object::Make("ButtonBuy");
  const auto* button = object->Add<Button>();
  object->Add<DataChecker>()->amount = 100;
  for (const int gems : {99, 100}) {
    Profile().m_Diamond = gems;
    object->SetActive(false);
    object->SetActive(true);
    EXPECT_EQ(button->IsInteractable, gems == 100);
  }
}

class Shelf : public CloudDatabasePort {
 public:
  static inline std::vector<std::string> asked;
  void Read(const std::string& path, int last, std::function<void(const CloudAnswer&)>) override {
    asked.push_back(path + " " + std::to_string(last));
  }
  void Write(const std::string& path, const Data& value, std::function<void(bool)>) override {
    asked.push_back(path + "=" + value.Write());
  }
};

TEST_F(ServicesTest, TheCloudDatabaseKeepsItsPaths) {
  CloudDatabasePort::Use(std::make_unique<Shelf>());
  FirebaseDBManager& database = *FirebaseManager::Instance()->GetDatabaseManager();
  const auto ignore = [](const std::vector<Data>*) {};
  const std::string nation = "Nation_v3/" + FlagManager::Instance()->GetMyContryName();
  database.GetPVPGlobalRankingData<Data>(ignore);
  database.GetPVPNationRankingData<Data>(ignore);
  database.GetGameGlobalRankingData<Data>(ignore);
  database.GetGameNationRankingData<Data>(ignore);
  database.GetArenaRankingData<Data>(ignore);
  database.GetFromFirebase<Data>(ignore, DataType::GIFT_CAMPAIGN);
  database.UploadToFirebase(SingleDataType::USER_OTHER_DATA, "7", R"({"a": 1})", {});
  database.UploadToFirebase(SingleDataType::USER_OTHER_DATA, "../7", "{}", {});
  database.UploadToFirebase(SingleDataType::GIFT_CAMPAIGN, "", "half a {", {}); // deletes nothing
  CloudDatabasePort::Use(nullptr);
  const std::string root = "UserData/", ranking = root + "RankingArea/";
  EXPECT_EQ(Shelf::asked,
            (std::vector{ranking + "PvP/Global_v3 30", ranking + "PvP/" + nation + " 30", ranking + "Game/Global_v3 30",
                         ranking + "Game/" + nation + " 30", ranking + "ArenaV2 30", root + "GiftCampaign 30",
                         root + R"(UserProfile/7={"a":1})"}));
}

class SlowStart : public RemoteConfigPort {
  void Fetch(std::function<void(std::optional<Values>)> onFetched) override {
    PostToFrameLoop([onFetched] { onFetched(Values{{"loading_time", "100000"}}); });
  }
};

TEST_F(ServicesTest, ARemoteValueHoldsNobodyUpAtTheStart) {
  FirebaseManager::Instance()->Init();
  Play(0.1);
  RemoteConfigPort::Use(std::make_unique<SlowStart>());
  FirebaseManager::Instance()->FetchData([] {});
  Play(0.1);
  EXPECT_EQ(FirebaseManager::Instance()->getDelayLoadingTime(), 10);
  RemoteConfigPort::Use(nullptr);
  FirebaseManager::Instance()->FetchData([] {});
  Play(0.1);
}

class Reports : public AnalyticsPort {
 public:
  static inline std::vector<std::pair<std::string, AnalyticsParameters>> events;
  void LogEvent(const std::string& name, const AnalyticsParameters& parameters) override {
    events.emplace_back(name, parameters);
  }
};

TEST_F(ServicesTest, ReportsKeepTheirNamesAndKinds) {
  AnalyticsPort::Use(std::make_unique<Reports>());
  FirebaseManager& online = *FirebaseManager::Instance();
  const bool wasLoaded = std::exchange(online.IsLoaded, false);
  AnalyticsManager::LogWinPvP(); // lost: nobody listens yet
  online.IsLoaded = true;
  AnalyticsManager::LogEventWinLevel(7, GameMode::HARD, 1, 2, 3, 4, 5, 6, 1, 0);
  AnalyticsManager::UnlockMachine(3, PartType::DRONE, 2, 60.5, 1);
  AnalyticsManager::LogCoopStage(1, false);
  AnalyticsManager::LogCoopStage(5, true);
  AnalyticsManager::LogArenaFindMatch(12, true);
  AnalyticsManager::LogGoldChannel(CURRENCY_CHANNEL::DAILY_GIFT, 1500);
  online.IsLoaded = wasLoaded;
  AnalyticsPort::Use(nullptr);

  ASSERT_EQ(Reports::events.size(), 5u);
  EXPECT_EQ(Reports::events[0].first, "WinLevel_HARD");
  EXPECT_EQ(Reports::events[0].second[0], AnalyticsParameter("Level", "7"));
  EXPECT_EQ(Reports::events[0].second[1], AnalyticsParameter("MainShipID", 1));
  EXPECT_EQ(Reports::events[1].first, "UnlockMain");
  EXPECT_EQ(Reports::events[1].second[2], AnalyticsParameter("TotalOnlineTime", 60.5));
  EXPECT_EQ(Reports::events[2], std::pair("LoseCoopStage2" + std::string(), AnalyticsParameters{{"blank", 1.0}}));
  EXPECT_EQ(Reports::events[3].second[1], AnalyticsParameter("found", "True"));
  EXPECT_EQ(Reports::events[4].second, (AnalyticsParameters{{"channel", "DAILY_GIFT"}, {"value", "1500"}}));
}

}
