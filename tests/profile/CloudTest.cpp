#include "ProfileFixture.h"
#include "data/LevelRecords.h"
#include "online/QuillorDataController.h"
#include "online/ports/SocialPort.h"

namespace {

class OwnLogin : public SocialPort {
 public:
  bool isLoggedIn = false;
  bool IsLoggedIn() const override { return isLoggedIn; }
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
    for (const char* event : {"TurnOffLoading", "ShowConfirmPopupServer", "ShowConfirmPopupNew", "Synchronize done"})
      heard[event] = 0;
    EventManager::StartListening(
        "TurnOffLoading", +[] { ++heard["TurnOffLoading"]; });
    EventManager::StartListening(
        "ShowConfirmPopupServer", +[] { ++heard["ShowConfirmPopupServer"]; });
    EventManager::StartListening(
        "ShowConfirmPopupNew", +[] { ++heard["ShowConfirmPopupNew"]; });
    EventManager::StartListening(
        "Synchronize done", +[] { ++heard["Synchronize done"]; });
    Service().LoginFacebook({});
    Play(0.1);
    heard["TurnOffLoading"] = 0;
  }
  ~CloudTest() override { SocialPort::Use(nullptr); }

  static UserDataObject Cloud(const std::string& changes) {
    Data save, changed;
    Data::Parse(PlayerProfile().ToJsonString(), save);
    EXPECT_TRUE(Data::Parse(changes, changed));
    save.Set("sGold", "700");
    for (const auto& [key, value] : changed.Rows()) save.Set(key, value);
    return {"77", save.Write()};
  }
  static void Answer(const std::string& changes) {
    const UserDataObject data = Cloud(changes);
    Service().OnStartingSynchronizeCloudnLocal(&data);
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
  App::Pause(true);
  App::Pause(false);
  Play(0.1);
  EXPECT_EQ(heard["TurnOffLoading"], 2) << "asked again";
}

TEST_F(CloudTest, AFirstLoginTiesTheRecord) {
  Service().OnStartingSynchronizeCloudnLocal(nullptr);
  EXPECT_EQ(Profile().m_LinkedFacebook, "77");
  EXPECT_TRUE(Profile().IsSavedDataToCloud);
  EXPECT_EQ(heard["Synchronize done"], 1);
  EXPECT_TRUE(Service().IsReadyToCloudSave());
}

TEST_F(CloudTest, TheLongerPlayedRecordWinsAndKeepsTheTimers) {
  Profile().ConsumeLife(3);
  Answer(R"({"m_sTotalPlayTime":"200","m_Diamond":8})");
  EXPECT_EQ(Profile().GetGem(), 8);
  EXPECT_EQ(Profile().GetCurrentLife(), 17);
  EXPECT_EQ(Profile().m_LinkedFacebook, "77");
  Answer(R"({"m_sTotalPlayTime":"100","m_Diamond":9,"m_LinkedFacebook":"77"})");
  EXPECT_EQ(Profile().GetGem(), 8);
  Answer(R"({"m_sTotalPlayTime":"100","m_Diamond":9,"m_LinkedFacebook":"77","IsOverride":true})");
  EXPECT_EQ(Profile().GetGem(), 9) << "an operator's copy";
  EXPECT_FALSE(Profile().IsOverride);
}

TEST_F(CloudTest, AnAnswerDuringABattleWaitsForTheMenu) {
  Hub().SetGameState(GameState::INGAME);
  Answer(R"({"m_sTotalPlayTime":"200","m_Diamond":8})");
  Play(0.1);
  EXPECT_EQ(Profile().GetGem(), 0);
  Hub().SetGameState(GameState::MENU);
  Play(0.1);
  EXPECT_EQ(Profile().GetGem(), 8);
}

TEST_F(CloudTest, ANewDeviceKeepsTheLivesOfAVip) {
  PlayerProfile vip;
  vip.SetMaxLife(30);
  vip.m_sTotalPlayTime = "200";
  const UserDataObject data{"77", vip.ToJsonString()};
  Service().OnStartingSynchronizeCloudnLocal(&data);
  EXPECT_EQ(Profile().GetMaxLife(), 30);
}

TEST_F(CloudTest, ARecordThatCannotBeSetUpLeavesTheOldOne) {
  Profile().AddGem(5);
  Answer(R"({"m_sTotalPlayTime":"200","m_StarByLevelStrings":["x"]})");
  EXPECT_EQ(Profile().GetGem(), 5);
  EXPECT_EQ(heard["TurnOffLoading"], 1);
  EXPECT_EQ(heard["Synchronize done"], 0);
}

TEST_F(CloudTest, OfTwoAccountsThePlayerChooses) {
  Profile().AddGem(5);
  Profile().m_LinkedFacebook = "66";
  Profile().IsSavedDataToCloud = true;
  Answer(R"({"m_sTotalPlayTime":"200","m_Diamond":8,"m_LinkedFacebook":"77"})");
  EXPECT_EQ(heard["ShowConfirmPopupServer"], 1);
  EXPECT_EQ(Profile().GetGem(), 5);
  EXPECT_TRUE(Service().HasToChooseAccount());
  Service().ConfirmCloudAccount();
  EXPECT_FALSE(Service().HasToChooseAccount());
  EXPECT_EQ(Profile().GetGem(), 8);
  EXPECT_EQ(Profile().m_FacebookName, "Ada Moon");

  Profile().m_LinkedFacebook = "66";
  Service().OnStartingSynchronizeCloudnLocal(nullptr);
  EXPECT_EQ(heard["ShowConfirmPopupNew"], 1);
  Service().ConfirmNewAccount();
  EXPECT_EQ(Profile().GetGem(), 0);
  EXPECT_EQ(Profile().m_LinkedFacebook, "77");
}
