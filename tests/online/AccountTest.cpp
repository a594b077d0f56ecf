/*
 * Checks that a player's progress follows his account between devices and the server. A device is
 * a Harness together with a folder for saves: Take starts a new player, TakeUp goes back to a
 * device as it was left, and Login goes through the real form. What has reached the server is read
 * back with IsSaved, which asks for the record anew at each call. Only one game exists at a time,
 * so the old one has to end before the folder changes or the next one starts.
 */
#include <filesystem>

#include "Guest.h"
#include "Harness.h"
#include "ServedTest.h"
#include "data/GameData.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/Pack.h"
#include "game/Shortcuts.h"
#include "online/QuillorDataController.h"
#include "online/ports/SocialPort.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

namespace {

// The whole game on a new device, with a server beside it.
class AccountTest : public ServedTest {
 protected:
  AccountTest() { Take(); }

  // The game ends before the tablet's folder is removed and the path is set back, so that it can't
  // write to either in between. Without the last line the next test would save in the tablet's
  // folder.
  ~AccountTest() override {
    game.reset();
    std::filesystem::remove_all(home + "-tablet");
    Files::SetSaves(home);
  }
  void Take() { // another device
    // Assigning the new game alone would build it before the old one is destroyed, and two would
    // exist for a moment.
    game.reset();
    game = std::make_unique<Harness>();
    SetFetcher({});
    Settings::SetText("server", here);
    EXPECT_TRUE(game->OpenMenu(9));
  }
  // One of the player's two devices, as he has left it.
  void TakeUp(const char* device) {
    game.reset();
    Files::SetSaves(home + device);
    // Without a player file the device has never been used, so it starts as a new player with 9
    // levels.
    if (!Files::Exists(ProfileManager::GetObfuscatePlayerFile())) return Take();
    game = std::make_unique<Harness>(Harness::Options{.isNewPlayer = false});
    SetFetcher({});
    ASSERT_TRUE(game->WaitForScene("StartMenu"));
    // The level comes from the loaded profile, not the fixed 9 of a new device, so that his
    // progress stays as he left it.
    EXPECT_TRUE(game->OpenMenu(Profile().GetLevelPass()));
  }
  // Fills in the login form and waits until the profile is tied to the cloud or the player has to
  // choose between two records. It then takes the server's, so what was played on this device
  // before is given up.
  void Login(const std::string& name) {
    ProfileManager::Instance()->LoginFacebook({});
    ASSERT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("InputName"); }));
    Harness::Type("InputName", name);
    Harness::Type("InputPassword", "secret");
    game->Tap("ButtonLogin");
    const auto isAsked = [] { return ProfileManager::Instance()->HasToChooseAccount(); };
    ASSERT_TRUE(OnlineSide::WaitFor([isAsked] { return Profile().IsSavedDataToCloud || isAsked(); }));
    if (!isAsked()) return; // the account had no record
    game->Wait(1);
    game->Picture("which-game");
    EXPECT_TRUE(game->Tap("ButtonServerAccount"));
  }
  // Stays at -1 until an answer comes, so a server that is silent makes this false for any amount.
  // No record, or one that can't be read, counts as 0, so IsSaved(0) doesn't prove that a record
  // exists.
  static bool IsSaved(int gems) { // at the server
    int saved = -1;
    QuillorDataController::Instance()->LoadPlayerProfile([&saved](const UserDataObject* record) {
      const auto profile = record ? PlayerProfile::FromJsonString(record->data) : nullptr;
      saved = profile ? profile->m_Diamond : 0;
    });
    OnlineSide::WaitFor([&saved] { return saved >= 0; });
    return saved == gems;
  }

  // Set before the constructor's body runs, which already starts a game. The phone uses this
  // folder itself, the tablet the same path with "-tablet" behind it.
  const std::string home = Files::Saves();
  std::unique_ptr<Harness> game;
};

TEST_F(AccountTest, ANewDeviceGetsTheRecordBack) {
  game->Wait(30); // some play
  Login("Ada");
  EXPECT_EQ(Profile().m_FacebookName, "Ada");
  Profile().m_Diamond = 777;
  Profile().m_IndexLevelPass = 30;
  ProfileManager::Instance()->ForceSaveData();
  QuillorDataController::Instance()->SaveGameRankingData();
  // The device is replaced next, so its record has to be at the server by then.
  ASSERT_TRUE(OnlineSide::WaitFor([] { return IsSaved(777); }));

  Take();
  Login("Ben");
  EXPECT_NE(Profile().m_Diamond, 777);
  QuillorDataController::Instance()->SaveGameRankingData();
  std::vector<std::string> names;
  ASSERT_TRUE(OnlineSide::WaitFor([&names] {
    QuillorDataController::Instance()->LoadGameRankingData(
        [&names](const std::vector<GameRankUserJson>* rows) {
          // The list is asked for again until both names are there, and each answer replaces the
          // one before. Otherwise repeated answers would pile up, and Ada alone could count as
          // two.
          names.clear();
          for (const GameRankUserJson& row : *rows) names.push_back(row.up.pName);
        },
        "", true);
    return names.size() == 2;
  }));
  // Ada has passed 30 levels and Ben has the 9 of a new device, so she stands first.
  EXPECT_EQ(names, (std::vector<std::string>{"Ada", "Ben"}));

  Take();
  Login("Ada");
  EXPECT_EQ(Profile().m_Diamond, 777);
  EXPECT_EQ(Profile().m_IndexLevelPass, 30);
}

TEST_F(AccountTest, OneLogsInWithTheKeyboardAlone) {
  // The game gets a step after each change of the key, so that it sees the press and the release
  // apart.
  const auto press = [this](const char* key) {
    Input::Key(key, true);
    game->Steps(1);
    Input::Key(key, false);
    game->Steps(1);
  };
  OpenPopup(UIID::SETTING);
  const auto ask = [this] {
    game->Tap("ButtonLoginFB");
    return OnlineSide::WaitFor([] { return Harness::FindControl("InputName"); });
  };
  ASSERT_TRUE(ask());
  press("Escape");
  game->Wait(1);
  EXPECT_FALSE(Harness::FindControl("InputName")) << "the back key leaves it";
  ASSERT_TRUE(ask());
  ASSERT_TRUE(game->Tap("InputName"));
  // After the tap on the name nothing but keys is used: the first Return has to lead on to the
  // password, the second to send the form.
  TextInput::HearText("Ada");
  press("Return");
  TextInput::HearText("secret");
  press("Return");
  EXPECT_TRUE(OnlineSide::WaitFor([] { return Profile().m_FacebookName == "Ada"; }));
}

TEST_F(AccountTest, WhoPlaysOnTwoDevicesLosesNothing) {
  // Waits for gems and levels together, so that a record taken over only in part doesn't pass.
  const auto holds = [](int gems, int levels) {
    return OnlineSide::WaitFor([=] { return Profile().GetGem() == gems && Profile().GetLevelPass() == levels; });
  };
  // Waits for the new total at the server, not for the amount bought: after 100 the next 7000 have
  // to arrive as 7100.
  const auto buy = [](int gems) {
    ProfileManager::Instance()->AddGem(gems, CURRENCY_CHANNEL::IAP, true);
    const int all = Profile().GetGem();
    ASSERT_TRUE(OnlineSide::WaitFor([all] { return IsSaved(all); }));
  };
  Login("Ada");
  Profile().m_IndexLevelPass = 30;
  buy(100);

  TakeUp("-tablet"); // a guest with 9 levels
  game->Wait(600);   // more time than on the phone
  // The tablet has its own play, so Login meets the question and takes the server's record, though
  // the guest has played longer.
  Login("Ada");
  EXPECT_TRUE(holds(100, 30));
  buy(7000);

  TakeUp(""); // left as it was
  EXPECT_TRUE(holds(7100, 30)) << "without a question";
  // The phone plays and saves again without gaining anything. That mustn't count as going on, or
  // the tablet's next purchase would meet a question.
  game->Wait(600);
  ProfileManager::Instance()->ForceSaveData();
  game->Wait(6);

  TakeUp("-tablet");
  game->Wait(1);
  buy(1); // the phone has added nothing
  // From here the two devices part: the tablet's level 31 can't reach the server, which keeps 7101
  // gems, while the phone adds 500 to its 7100.
  side.StopServer(here);
  Profile().m_IndexLevelPass = 31; // on the way

  TakeUp("");
  ProfileManager::Instance()->AddGem(500, CURRENCY_CHANNEL::IAP, true);
  // The server has to come back at the port that the game knows, which is what follows the last
  // colon: ":8080" gives 8080.
  side.StartServer(std::atoi(here.substr(here.rfind(':') + 1).c_str()));
  App::Pause(true);
  App::Pause(false);
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("ButtonDeviceAccount"); })) << "both have gone on";
  // Until he chooses, neither side is overwritten: the phone has 7100 + 500 = 7600, the server
  // 7100 + 1 = 7101.
  EXPECT_TRUE(holds(7600, 30));
  EXPECT_TRUE(IsSaved(7101));
  game->Tap("ButtonDeviceAccount");
  EXPECT_TRUE(OnlineSide::WaitFor([] { return IsSaved(7600); }));
}

TEST_F(AccountTest, ARunningGameHearsThatAnotherDeviceHasPlayedOn) {
  using namespace QuillorClient;
  Login("Ada");
  // Plays the other device without a second game: it logs in to the same account and sends its
  // requests by hand.
  Guest tablet(side, here);
  ASSERT_TRUE(tablet.Login("Ada"));
  QuillorSingleResponse<UserDataObject> taken;
  // Turns the callback into a plain return value. If no reply comes in time, the result is an
  // empty Data, which the callers then find wanting.
  const auto post = [&tablet](const Data& request) {
    std::optional<Data> reply;
    tablet.link->Post("/api1/ozk/pack", Pack(request),
                      [&](const WebReply& answer) { Unpack(answer.body, reply.emplace()); });
    OnlineSide::WaitFor([&reply] { return reply.has_value(); });
    return reply.value_or(Data());
  };
  // Ada's first record may not be there right after the login, so the request is repeated until
  // one comes.
  ASSERT_TRUE(OnlineSide::WaitFor([&] {
    return FromData(post(ToData(GetPlayerDataRequest{RequestType::LOAD_GAME, {}, Profile().m_FacebookID})), taken) &&
           taken.data;
  }));
  // Changes only the level in the record just taken, so what is sent back builds on the copy that
  // the server has.
  const auto record = PlayerProfile::FromJsonString(taken.data->data);
  record->m_IndexLevelPass = 30;
  const UserDataObject copy{taken.data->id, record->ToJsonString(), 0, record->GetCopyNumber(), taken.data->copy};
  EXPECT_EQ(post(ToData(SavePlayerDataRequest<UserDataObject>{RequestType::SAVE_GAME, copy, {}}))["status"].Int(), 0);

  ProfileManager::Instance()->AddGem(5, CURRENCY_CHANNEL::IAP, true);
  ASSERT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("ButtonServerAccount"); }));
  // The five new gems are only in the running game, and the server still has the other device's
  // record with none.
  EXPECT_TRUE(IsSaved(0)) << "nothing is replaced before he has chosen";
  game->Tap("ButtonServerAccount");
  EXPECT_EQ(Profile().GetLevelPass(), 30);
}

TEST_F(AccountTest, OneLeavesAnAccountWithoutAServer) {
  Login("Ada");
  // Kept before the logout, to compare it with the id that the next login gets.
  const std::string account = Server().PlayerID();
  side.StopServer(here);
  SocialPort::Get().Logout();
  game->Wait(1);
  side.StartServer(std::atoi(here.substr(here.rfind(':') + 1).c_str()));
  UseServer(); // as the next start does
  // Any id will do for the wait. The check below then tells whether the logout was remembered
  // though the server couldn't hear it.
  EXPECT_TRUE(OnlineSide::WaitFor([] { return !Server().PlayerID().empty(); }));
  EXPECT_NE(Server().PlayerID(), account);
}

TEST_F(AccountTest, AGiftCodeWorksOnce) {
  Guest maker(side, here);
  ASSERT_TRUE(maker.Login("Maker"));
  ASSERT_TRUE(side.Run("--operator=Maker"));
  // The first item pays 50 gems. The second has a negative amount, which must leave the gold as it
  // is.
  const Data gift = Data::Table{
      {"listItem", Data::List{Data::Table{{"item", 1}, {"amount", 50}}, Data::Table{{"item", 0}, {"amount", -100}}}}};
  ASSERT_TRUE(maker.Ask("write", Data::List{"UserData/GiftCampaign/SPRING", gift}));

  const auto send = [this](const std::string& code) {
    OpenPopup(UIID::POPUP_GIFT_CODE);
    // A popup that has just refused a code offers ButtonAgain instead of ButtonInsert, so either
    // may lead to the input.
    if (!game->Tap("ButtonInsert")) game->Tap("ButtonAgain");
    Harness::Type("InputGiftCode", code);
    game->Tap("ButtonSend");
  };
  const int before = Profile().m_Diamond;
  const auto gold = Profile().GetGold();
  // The blanks around the code have to be dropped, since the gift is stored as SPRING.
  send("  SPRING ");
  ASSERT_TRUE(OnlineSide::WaitFor([before] { return Profile().m_Diamond == before + 50; }));
  EXPECT_EQ(Profile().GetGold(), gold) << "a gift takes nothing away";
  game->Wait(0.5);
  game->Picture("gift-received");
  game->Tap("ButtonOK");
  EXPECT_TRUE(Profile().GiftCodeCheckExist("SPRING"));
  GUIManager::Instance()->HideAllUIPopup();
  // One code already used, one that doesn't exist, and one that would lead to a record outside the
  // gift campaigns. All three end at ButtonAgain, and the gems stay at the first gift's 50.
  for (const char* wrong : {"SPRING", "NOTHING", "../BossEventData/1"}) {
    send(wrong);
    EXPECT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("ButtonAgain"); })) << wrong;
    GUIManager::Instance()->HideAllUIPopup();
  }
  EXPECT_EQ(Profile().m_Diamond, before + 50);
  side.StopServer(here);
  // A server that can't be reached has to end at the same button, not in endless waiting.
  send("AUTUMN");
  EXPECT_TRUE(OnlineSide::WaitFor([] { return Harness::FindControl("ButtonAgain"); }));
  game->Picture("gift-unreachable");
}

}
