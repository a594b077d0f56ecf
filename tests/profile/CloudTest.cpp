/*
 * Checks what happens to the player's record when an account's copy of it arrives: it is taken,
 * dropped, or put to the player as a question. A scripted login answers at once, and the copies
 * are handed straight to the service, so no server takes part. Which way it goes depends on the
 * account the record is tied to and on whether one copy has grown from the other. The events that
 * the service raises are counted in a shared map, which the tests set back to zero where they need
 * a fresh count.
 */
#include "../online/OnlineSide.h"
#include "ProfileFixture.h"
#include "data/LevelRecords.h"
#include "online/QuillorDataController.h"
#include "online/ports/SocialPort.h"

namespace {

class OwnLogin : public SocialPort {
 public:
  bool isLoggedIn = false;
  bool IsLoggedIn() const override { return isLoggedIn; }
  // The login holds at once, but the reply comes through the frame loop. Code that waits for the
  // reply therefore sees a logged-in player a little before it knows the id.
  void Login(std::function<void(const SocialReply&)> onReply) override {
    isLoggedIn = true;
    PostToFrameLoop([onReply] { onReply({.result = Data::Table{{"id", "77"}, {"name", "Ada"}}}); });
  }
  void Logout() override { isLoggedIn = false; }
  void Request(const std::string&, std::function<void(const SocialReply&)> onReply) override {
    PostToFrameLoop([onReply] { onReply({.result = Data::Table{{"first_name", "Ada"}, {"last_name", "Moon"}}}); });
  }
};

}

class CloudTest : public ProfileTest {
 protected:
  CloudTest() {
    SocialPort::Use(std::make_unique<OwnLogin>());
    // The map is static and keeps its counts from one test to the next, so each is cleared before
    // the listeners start.
    for (const char* event : {"TurnOffLoading", "ShowConfirmPopupServer", "ShowConfirmPopupNew", "Synchronize done"})
      heard[event] = 0;
    // The plus turns the lambda into a plain function pointer. It can't capture, which is why the
    // counts are static.
    EventManager::StartListening(
        "TurnOffLoading", +[] { ++heard["TurnOffLoading"]; });
    EventManager::StartListening(
        "ShowConfirmPopupServer", +[] { ++heard["ShowConfirmPopupServer"]; });
    EventManager::StartListening(
        "ShowConfirmPopupNew", +[] { ++heard["ShowConfirmPopupNew"]; });
    EventManager::StartListening(
        "Synchronize done", +[] { ++heard["Synchronize done"]; });
    Service().LoginFacebook({});
    // Gives the replies of the login time to arrive. What they did to the loading count is wiped
    // afterwards, so the tests count from zero.
    Play(0.1);
    heard["TurnOffLoading"] = 0;
  }
  // Runs before the base class closes the app, so the port is gone by then and doesn't reach the
  // next test.
  ~CloudTest() override { SocialPort::Use(nullptr); }

  // A null copy means that the account has no record yet, so this device's record becomes the
  // account's.
  static void Tie() { Service().OnStartingSynchronizeCloudnLocal(nullptr); }
  // The account's copy after another device has taken this one's record and gone on with it.
  static UserDataObject OfAnotherDevice(const std::function<void(PlayerProfile&)>& change) {
    Profile().PrepareDataToSave();
    // Going through JSON gives a separate record, so the change made below leaves the running one
    // alone.
    const auto record = PlayerProfile::FromJsonString(Profile().ToJsonString());
    const int64_t here = Profile().GetCopyNumber();
    // Names this device's present number as an ancestor of the copy. That is how a later state of
    // the same record can be told from a rival one. The copy's own number is read only after the
    // change.
    record->GrowFrom(here);
    change(*record);
    return {"77", record->ToJsonString(), 0, record->GetCopyNumber(), here, "another"};
  }
  static bool Hears(const std::string& event, int times) {
    // Waits for exactly this count; an event that comes once too often fails as well.
    return OnlineSide::WaitFor([&] { return heard[event] == times; });
  }
  static inline std::map<std::string, int> heard;
};

TEST_F(CloudTest, WithoutAnAnswerNothingIsTied) {
  EXPECT_EQ(Profile().m_LinkedFacebook, "");
  Service().OnSynchronizeFailed();
  EXPECT_EQ(heard["TurnOffLoading"], 1);
  EXPECT_FALSE(Profile().IsSavedDataToCloud);
  Profile().m_FacebookID = "77"; // since an earlier login
  EXPECT_FALSE(Service().IsReadyToCloudSave()) << "another device may have left a better record";
  // Coming back from a pause makes the service ask again. That attempt has to end the loading too,
  // hence the second count.
  App::Pause(true);
  App::Pause(false);
  EXPECT_TRUE(Hears("TurnOffLoading", 2)) << "asked again";
}

TEST_F(CloudTest, AFirstLoginTiesTheRecord) {
  Tie();
  EXPECT_EQ(Profile().m_LinkedFacebook, "77");
  EXPECT_TRUE(Profile().IsSavedDataToCloud);
  EXPECT_EQ(heard["Synchronize done"], 1);
  EXPECT_TRUE(Service().IsReadyToCloudSave());
}

TEST_F(CloudTest, WhatAnotherDeviceHasEarnedIsTakenAndTheTimersStay) {
  Tie();
  Profile().ConsumeLife(3);
  Play(600); // an open menu is no progress
  const UserDataObject cloud = OfAnotherDevice([](PlayerProfile& record) {
    record.m_Diamond = 8;
    record.SetMaxLife(30);
  });
  // During a battle the copy has to wait. It is taken only after the state is back at the menu and
  // some frames have run.
  Hub().SetGameState(GameState::INGAME);
  Service().OnStartingSynchronizeCloudnLocal(&cloud);
  Play(0.1);
  EXPECT_EQ(Profile().GetGem(), 0) << "not in a battle";
  Hub().SetGameState(GameState::MENU);
  Play(0.1);
  EXPECT_EQ(Profile().GetGem(), 8);
  // The copy raises the maximum to 30, but the lives at hand stay at 17 and aren't filled up.
  EXPECT_EQ(Profile().GetCurrentLife(), 17);
  EXPECT_EQ(Profile().GetMaxLife(), 30);
  EXPECT_EQ(heard["ShowConfirmPopupServer"], 0);
  // The record now descends from the copy and has one gem more, 8 + 1 = 9. Offered again, the same
  // copy is the older one and is dropped.
  Profile().AddGem(1);
  Service().OnStartingSynchronizeCloudnLocal(&cloud);
  EXPECT_EQ(Profile().GetGem(), 9) << "it has grown from there";
}

TEST_F(CloudTest, WhatBothDevicesHaveEarnedIsThePlayersChoice) {
  Tie();
  const UserDataObject cloud = OfAnotherDevice([](PlayerProfile& record) { record.m_IndexLevelPass = 30; });
  // The copy was made before these gems, so each side has something that the other lacks and
  // neither is the successor. Until the player has chosen, nothing may be saved to the cloud.
  Profile().AddGem(7000);
  for (const bool isKept : {true, false}) {
    Service().OnStartingSynchronizeCloudnLocal(&cloud);
    EXPECT_EQ(heard["ShowConfirmPopupServer"], 1);
    EXPECT_TRUE(Service().HasToChooseAccount());
    EXPECT_FALSE(Service().IsReadyToCloudSave());
    isKept ? Service().ConfirmLocalProfile() : Service().ConfirmCloudAccount();
    EXPECT_EQ(Profile().GetGem(), isKept ? 7000 : 0);
    EXPECT_EQ(Profile().GetLevelPass(), isKept ? 0 : 30);
    EXPECT_TRUE(Service().IsLoggedInFB() && Service().IsReadyToCloudSave());
    heard["ShowConfirmPopupServer"] = 0;
    Service().OnStartingSynchronizeCloudnLocal(&cloud);
    EXPECT_EQ(heard["ShowConfirmPopupServer"], 0) << "once is enough";
    // Without its ancestors the record no longer knows of the first answer, so the same copy
    // raises the question again and the second round can choose the cloud.
    if (isKept) Profile().grewFrom.clear(); // had he not been asked
  }
}

TEST_F(CloudTest, AGuestIsAlwaysAsked) {
  const UserDataObject cloud = OfAnotherDevice([](PlayerProfile& record) {
    record.m_LinkedFacebook = "77";
    record.m_Diamond = 8;
    record.m_sTotalPlayTime = "1000000";
    record.IsOverride = true;
  });
  // The record isn't tied to an account here. Neither the override mark nor the long play time
  // lets the copy in without a question.
  Service().OnStartingSynchronizeCloudnLocal(&cloud);
  EXPECT_EQ(heard["ShowConfirmPopupServer"], 1);
  EXPECT_EQ(Profile().GetGem(), 0);
  Service().ConfirmLocalProfile();
  EXPECT_FALSE(Service().IsLoggedInFB()) << "the account keeps its own";
  EXPECT_EQ(Profile().m_LinkedFacebook, "");
}

TEST_F(CloudTest, CopiesWithoutNumbersAreTheOldest) {
  Tie();
  struct {
    bool isEqual, hasNumber; // this device's
    int asked;
  } const cases[] = {{true, false, 0}, {false, false, 1}, {false, true, 0}};
  // Without numbers on either side the contents decide: equal ones need no question, while 0
  // against 8 gems does. If only this device has a number, the copy counts as older and is
  // dropped. In no row is it taken unasked.
  for (const auto& row : cases) {
    UserDataObject cloud = OfAnotherDevice([&row](PlayerProfile& record) {
      record.grewFrom.clear();
      record.m_Diamond = row.isEqual ? 0 : 8;
    });
    cloud.copy = 0;
    Profile().grewFrom.clear();
    if (row.hasNumber) Profile().GrowFrom(1);
    heard["ShowConfirmPopupServer"] = 0;
    Service().OnStartingSynchronizeCloudnLocal(&cloud);
    EXPECT_EQ(heard["ShowConfirmPopupServer"], row.asked);
    EXPECT_EQ(Profile().GetGem(), 0);
  }
}

TEST_F(CloudTest, AnOperatorsCopyWinsOnceUnlessItIsBehind) {
  Tie();
  // With 40 levels here, a copy with 39 is behind and leads to the question, while one with 40 is
  // taken silently. The count isn't reset between the rounds, so it stays at 1.
  for (const int levels : {39, 40}) {
    const UserDataObject cloud = OfAnotherDevice([levels](PlayerProfile& record) {
      record.IsOverride = true;
      record.m_IndexLevelPass = levels;
      record.m_Diamond = 8;
    });
    Profile().m_IndexLevelPass = 40;
    Service().OnStartingSynchronizeCloudnLocal(&cloud);
    EXPECT_EQ(Profile().GetGem(), levels == 40 ? 8 : 0);
    EXPECT_EQ(heard["ShowConfirmPopupServer"], 1) << "the other has nothing to say";
    // The mark must not stay in the record that was taken, or it would win again later.
    EXPECT_FALSE(Profile().IsOverride);
    Profile().grewFrom.clear();
  }
}

TEST_F(CloudTest, ARecordThatCannotBeSetUpLeavesTheOldOne) {
  Tie();
  heard["Synchronize done"] = 0;
  Profile().m_GoldenTicket = 5;
  // A star text that can't be read makes the setup fail. The old record has to stay whole, and the
  // silence of "Synchronize done" tells that the copy was refused.
  const UserDataObject cloud =
      OfAnotherDevice([](PlayerProfile& record) { record.m_StarByLevelStrings.assign(1, "x"); });
  Service().OnStartingSynchronizeCloudnLocal(&cloud);
  EXPECT_EQ(Profile().GetGoldenTicket(), 5);
  EXPECT_EQ(heard["Synchronize done"], 0);
}

TEST_F(CloudTest, OfTwoAccountsThePlayerChooses) {
  Profile().AddGem(5);
  // The record belongs to account 66 while the login is 77, so neither side may replace the other
  // without an answer.
  Profile().m_LinkedFacebook = "66";
  Profile().IsSavedDataToCloud = true;
  const UserDataObject cloud = OfAnotherDevice([](PlayerProfile& record) {
    record.m_LinkedFacebook = "77";
    record.m_Diamond = 8;
  });
  Service().OnStartingSynchronizeCloudnLocal(&cloud);
  EXPECT_EQ(heard["ShowConfirmPopupServer"], 1);
  EXPECT_EQ(Profile().GetGem(), 5);
  EXPECT_TRUE(Service().HasToChooseAccount());
  Service().ConfirmCloudAccount();
  EXPECT_FALSE(Service().HasToChooseAccount());
  EXPECT_EQ(Profile().GetGem(), 8);
  EXPECT_EQ(Profile().m_FacebookName, "Ada Moon");

  Profile().m_LinkedFacebook = "66";
  // This time account 77 has no record. Another question is raised, and its answer starts an empty
  // record tied to 77 and doesn't carry over the one of 66.
  Service().OnStartingSynchronizeCloudnLocal(nullptr);
  EXPECT_EQ(heard["ShowConfirmPopupNew"], 1);
  Service().ConfirmNewAccount();
  EXPECT_EQ(Profile().GetGem(), 0);
  EXPECT_EQ(Profile().m_LinkedFacebook, "77");
}
