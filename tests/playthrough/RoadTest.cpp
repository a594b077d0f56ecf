/*
 * Plays the campaign through its buttons, with a Pilot at the stick, and checks that a player can
 * get on by these means. The first test alternates between PlayLevel and the menu, where gifts are
 * taken, the ship is upgraded and the game is once restarted; the second wins a hard level with
 * strong parts, and the last begins with the demo. The helpers use ASSERT, which leaves only the
 * helper itself, so the tests' loops ask HasFatalFailure before they go on.
 */
#include <gtest/gtest.h>

#include "Harness.h"
#include "Pilot.h"
#include "combat/player/Fighter.h"
#include "combat/player/Player.h"
#include "data/PartType.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/ports/RemoteConfigPort.h"
#include "profile/MachinePart.h"
#include "profile/PlayerProfile.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"

// A new player's first minutes, with taps alone.
class PlaythroughRoad : public testing::Test {
 protected:
  // Plays the level that has started, through lessons and repairs, to its result.
  void PlayLevel(int level) {
    // Each turn looks at what is on the screen and answers just that. The order matters: a lesson
    // or the question of a revival lies over the fight and has to be dealt with before anyone
    // flies.
    const std::string name = "level-" + std::to_string(level);
    ASSERT_TRUE(game.WaitForScene("Level_Scene"));
    ASSERT_TRUE(game.WaitFor([] { return Hub().GetInStageTime() > 0; }, 20));
    Pilot pilot(game);
    // The limit of 100 turns makes a level that never ends fail at the check below instead of
    // hanging the test.
    for (int turn = 0; turn < 100 && !Harness::IsOpen(UIID::RESULT); ++turn) {
      if (Harness::IsOpen(UIID::Tutorial)) {
        game.Picture(name + "-lesson");
        game.TapAt({0.5, 0.5});
      } else if (Harness::IsOpen(UIID::ASK_REVIVE)) {
        game.Picture(name + "-revive");
        game.Tap("ButtonCancel");
        // Declining a revival in any level sets this, and from then on level 6 is flown in
        // earnest.
        m_HasLost = true;
      } else if (Hub().IsWon() || Hub().IsLoss() || Hub().IsPreLoseGame()) {
        // The fight is decided but the result isn't open yet, so there is nothing to steer or tap.
        game.Wait(1);
      } else if (level == kLostLevel && !m_HasLost) {
        Dawdle(3);
        game.Picture(name + "-lost-" + std::to_string(int(Hub().GetInStageTime())));
      } else {
        pilot.Fly(3);
        UseHelp();
        // Once in the whole test, when level 2 has been running for more than 20 seconds.
        if (level == 2 && Hub().GetInStageTime() > 20 && !m_HasPaused) Pause();
        game.Picture(name + "-" + std::to_string(int(Hub().GetInStageTime())));
      }
    }
    ASSERT_TRUE(Harness::IsOpen(UIID::RESULT)) << "level " << level << " doesn't end";
    game.Wait(5);
    game.Picture(name + "-result");
  }

  // The finger stays where it is, whatever comes.
  void Dawdle(double seconds) {
    game.Press({0.5, 0.3});
    game.Wait(seconds);
    game.Release();
  }

  // A shield when the ship is in trouble, and the bomb when it is in more.
  void UseHelp() {
    const Player* player = Hub().GetPlayer();
    // Between lives and at the end of a fight there may be no ship to ask for its health.
    if (!player || !player->Fighter() || Hub().IsWon() || Hub().IsPreLoseGame()) return;
    const double health = player->Fighter()->GetCurrentHpPercentage();
    // The limits add up: at 60 percent only the first button is tried, at 25 all three. A button
    // that can't be tapped is no failure, as the results are ignored.
    if (health < 70) game.Tap("ButtonSkill", 0);
    if (health < 50) game.Tap("ButtonSuperShield", 0);
    if (health < 30) game.Tap("ButtonSuperBoom", 0);
  }

  void Pause() {
    // Set before the first check, so a pause that fails isn't tried again on the next turn.
    m_HasPaused = true;
    ASSERT_TRUE(game.Tap("ButtonPause"));
    game.Wait(1);
    game.Picture("pause");
    EXPECT_TRUE(Harness::IsOpen(UIID::PAUSE) && Hub().IsPauseGame());
    ASSERT_TRUE(game.Tap("ButtonResume"));
    game.Wait(1);
    EXPECT_FALSE(Hub().IsPauseGame());
  }

  void StartLevel() {
    ASSERT_TRUE(game.Tap("PopupMapDetails/ButtonPlay"));
    // The change has to be seen to begin first. Waiting only for its end would succeed at once,
    // while the old scene is still there.
    ASSERT_TRUE(game.WaitFor([] { return Hub().IsChangingScene(); }));
    ASSERT_TRUE(game.WaitFor([] { return !Hub().IsChangingScene(); }, 30));
  }

  // The lesson that follows the second level ends at the hangar's door.
  void FollowThePointer() {
    // Taps at each check until the lesson has closed, however many pages it has.
    ASSERT_TRUE(game.WaitFor([this] {
      game.TapAt({0.5, 0.9});
      return !Harness::IsOpen(UIID::Tutorial);
    }));
    game.Wait(1);
    game.Picture("upgrade-pointer");
  }

  void TakeGift() {
    ASSERT_TRUE(game.Tap("ButtonClaim"));
    game.Wait(1);
    game.Picture("gift-flies");
    ASSERT_TRUE(game.WaitFor([] { return !Harness::IsOpen(UIID::DAILY_GIFT); }));
    game.Wait(0.5);
  }

  // Spends the gold as most players do: on the ship, until the next step takes more stars than there are.
  void Upgrade() {
    ASSERT_TRUE(game.Tap("MainUpgrade"));
    game.Wait(1);
    const auto level = [] { return Profile().GetPartLevelByID(1, PartType::MAIN); };
    const int before = level();
    // Goes on while the last tap raised the level and the gold suffices. From level 5 a successful
    // tap gives 6, which differs from current, so the loop pays again; if a message opens instead,
    // the level stays 5, equals current and ends it. The -1 lets the first round in.
    for (int current = -1; current != level() && IsGoodToPay(level());) {
      current = level();
      ASSERT_TRUE(game.Tap("ButtonUseGold"));
      // Either outcome ends the wait. Its result isn't checked, because the loop's condition
      // notices a level that didn't rise.
      game.WaitFor([&] { return level() > current || Harness::IsOpen(UIID::MESSAGE); }, 2);
    }
    game.Picture("hangar-" + std::to_string(before));
    // The message lies over the hangar and has to go before the hangar's own close button can be
    // reached.
    if (Harness::IsOpen(UIID::MESSAGE)) {
      game.Wait(0.5);
      game.Back();
      game.Wait(0.5);
    }
    ASSERT_TRUE(game.Tap("PopupUpgrade2/ButtonClose"));
    game.Wait(1);
  }
  // The price depends on the level the ship has now, so it is asked anew before each payment.
  static bool IsGoodToPay(int level) { return Profile().IsEnoughGold(Hub().GetUpgradePrice(1, level, PartType::MAIN)); }

  void GoHome(const char* button) {
    ASSERT_TRUE(game.Tap(button));
    game.Wait(1);
    // The request to rate the game may come or not; when it does, it stands in the way of the
    // menu.
    if (Harness::IsOpen(UIID::RateGame)) {
      game.Picture("rate");
      ASSERT_TRUE(game.Tap("ButtonLater"));
    }
    LeaveOffer();
    ASSERT_TRUE(game.WaitForScene("MainMenu"));
    game.Wait(2);
    // Asked a second time, since an offer may also open only after the menu has appeared.
    LeaveOffer();
  }

  // The menu makes an offer when the game has started, and every few games there is one on the way home.
  void LeaveOffer() {
    if (!Harness::IsOpen(UIID::IAPStarterPack)) return;
    game.Picture("offer");
    ASSERT_TRUE(game.Tap("PopupStarterPack/ButtonClose"));
    game.Wait(1);
  }

  // What the player left is there on the next day.
  void QuitAndComeBack() {
    // Copied before the restart, to be compared with what the new game loads.
    const std::string gold = Profile().GetGold().ToString();
    const int passed = Profile().GetLevelPass(), level = Profile().GetPartLevelByID(1, PartType::MAIN);
    game.Restart();
    ASSERT_TRUE(game.WaitForScene("StartMenu"));
    EXPECT_EQ(Profile().GetGold().ToString(), gold);
    EXPECT_EQ(Profile().GetLevelPass(), passed);
    EXPECT_EQ(Profile().GetPartLevelByID(1, PartType::MAIN), level);
    ASSERT_TRUE(game.WaitFor([this] {
      game.TapAt({0.5, 0.5});
      return Scene::Name() == "MainMenu";
    }));
    game.Wait(2);
    LeaveOffer();
  }

  static constexpr int kLostLevel = 6; // at the first try
  Harness game;
  // They last for one test, as each gets a fixture of its own, and the first test ends by checking
  // that both happened.
  bool m_HasPaused = false, m_HasLost = false;
};

TEST_F(PlaythroughRoad, ANewPlayerReachesLevelTen) {
  ASSERT_TRUE(game.WaitFor([] { return Scene::Name() != "Boot"; }));
  game.Wait(1);
  game.Picture("start");
  int losses = 0;
  // The first level starts by itself, so it is played before the loop; the later ones are opened
  // from the menu. After a loss the count of passed levels doesn't grow, and the same level comes
  // again: with 5 passed, level 6 is repeated until it is won.
  for (PlayLevel(1); Profile().GetLevelPass() < 10;) {
    const int passed = Profile().GetLevelPass();
    // Adds 1 for a lost fight and 0 for a won one. Seven losses are borne, the eighth ends the
    // test.
    ASSERT_LT(losses += Hub().IsLoss(), 8) << "stuck at level " << passed + 1;
    GoHome(Hub().IsWon() ? "ButtonNext" : "ButtonHome");
    game.Picture("menu-after-" + std::to_string(passed));
    if (passed == 2 && Harness::IsOpen(UIID::Tutorial)) FollowThePointer();
    if (Harness::IsOpen(UIID::DAILY_GIFT)) TakeGift();
    if (passed >= 2) Upgrade();
    if (passed == 3) QuitAndComeBack();
    ASSERT_TRUE(game.Tap("ButtonPlay"));
    game.Wait(1);
    game.Picture("details-" + std::to_string(passed + 1));
    StartLevel();
    PlayLevel(passed + 1);
    // Without this a failed step in a helper would be followed by another round.
    if (HasFatalFailure()) return;
  }
  EXPECT_TRUE(m_HasPaused && m_HasLost);
}

// Who has passed a level comes back for the next difficulty, and again when a rocket has hit.
TEST_F(PlaythroughRoad, AnOldHandWinsAHardLevel) {
  constexpr int kLevel = 7;
  ASSERT_TRUE(game.OpenMenu(20, kLevel));
  PlayerProfile& profile = Profile();
  // The normal level has to count as passed before its hard mode is tried.
  profile.SetStar(0, true, kLevel, GameMode::NORMAL);
  for (const PartType type : {PartType::MAIN, PartType::SUB, PartType::COREPOWER})
    for (const auto& part : *profile.GetAllMachinePart(type)) part->level = 40;
  game.TapAt({0.5, 0.5}); // the menu announces something new
  game.Wait(1);
  for (int tries = 0; tries < 3 && !profile.IsPassedModeByLevel(kLevel, GameMode::HARD); ++tries) {
    ASSERT_TRUE(game.Tap("ButtonPlay"));
    game.Wait(1);
    ASSERT_TRUE(game.Tap("PopupMapDetails/ButtonHardMode"));
    game.Wait(1);
    game.Picture("details-hard");
    StartLevel();
    EXPECT_EQ(Hub().GetCurrentGameMode(), GameMode::HARD);
    PlayLevel(kLevel);
    // Profile and fight have to agree either way: a win is recorded, and a loss must not be.
    EXPECT_EQ(Hub().IsWon(), profile.IsPassedModeByLevel(kLevel, GameMode::HARD));
    GoHome(Hub().IsWon() ? "ButtonNext" : "ButtonHome");
    if (HasFatalFailure()) return;
  }
  EXPECT_TRUE(profile.IsPassedModeByLevel(kLevel, GameMode::HARD));
}

TEST(PlaythroughOfTheDemo, ComesFirstWhereItIsWanted) {
  class Wanted : public RemoteConfigPort {
    void Fetch(std::function<void(std::optional<Values>)> answer) override {
      PostToFrameLoop([answer = std::move(answer)] { answer(Values{{"tutorial_type", "2"}}); });
    }
  };
  // Put in place before the game is built, so that the answer is there for its start. It arrives
  // through the frame loop, not inside Fetch.
  RemoteConfigPort::Use(std::make_unique<Wanted>());
  Harness game;
  ASSERT_TRUE(game.WaitForScene("Level_Scene"));
  Pilot pilot(game);
  for (int turn = 0; turn < 100 && !Harness::IsOpen(UIID::POPUP_EARNING); ++turn) {
    game.Picture("demo-" + std::to_string(turn * 3));
    if (Harness::IsOpen(UIID::Tutorial)) game.TapAt({0.5, 0.5});
    // A message with two buttons gets the left one; the right one is tapped only where there is no
    // left.
    if (!game.Tap("PopupMessage/LeftButton", 0)) game.Tap("PopupMessage/RightButton", 0);
    game.Tap("ButtonSuperBoom", 0);
    game.Tap("ButtonSkill", 0);
    pilot.Fly(3);
    game.Wait(1);
  }
  EXPECT_TRUE(game.Tap("ButtonOk"));
  EXPECT_TRUE(game.WaitForScene("MainMenu"));
  game.Wait(1);
  EXPECT_TRUE(game.Tap("ButtonPlay")); // the campaign, not the demo again
  EXPECT_TRUE(game.Tap("PopupMapDetails/ButtonPlay"));
  EXPECT_TRUE(game.WaitForScene("Level_Scene"));
  RemoteConfigPort::Use(nullptr);
}
