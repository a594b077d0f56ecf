#include <gtest/gtest.h>

#include "Harness.h"
#include "Pilot.h"
#include "core/GUIManager.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"

// A new player's first minutes, with taps alone.
class Road : public testing::Test {
 protected:
  static GameManager& Hub() { return *GameManager::Instance(); }
  static PlayerProfile& Profile() { return ProfileManager::MyProfile(); }

  // Plays the level that has started, through lessons and repairs, to its result.
  void PlayLevel(int level) {
    const std::string name = "level-" + std::to_string(level);
    ASSERT_TRUE(game.WaitForScene("Level_Scene"));
    ASSERT_TRUE(game.WaitFor([] { return Hub().IsReadyToCountTime; }, 20));
    Pilot pilot(game);
    for (int turn = 0; turn < 100 && !Harness::IsOpen(UIID::RESULT); ++turn) {
      if (Harness::IsOpen(UIID::Tutorial)) {
        game.Picture(name + "-lesson");
        game.TapAt({0.5, 0.5});
      } else if (Harness::IsOpen(UIID::ASK_REVIVE)) {
        game.Picture(name + "-revive");
        game.Tap("ButtonCancel");
      } else if (Hub().IsWon || Hub().IsLoss || Hub().IsPreLose) {
        game.Wait(1);
      } else {
        pilot.Fly(5);
        game.Picture(name + "-" + std::to_string(int(Hub().GetInStageTime())));
      }
    }
    ASSERT_TRUE(Harness::IsOpen(UIID::RESULT)) << "level " << level << " doesn't end";
    game.Wait(5);
    game.Picture(name + "-result");
  }

  Harness game;
};

TEST_F(Road, ANewPlayerReachesLevelTen) {
  ASSERT_TRUE(game.WaitFor([] { return Scene::Name() != "Boot"; }));
  game.Wait(1);
  game.Picture("start");
  for (int level = 1; level <= 10; ++level) {
    PlayLevel(level);
    ASSERT_EQ(Profile().GetLevelPass(), level);
    game.Tap("ButtonNext");
    ASSERT_TRUE(game.WaitForScene("MainMenu"));
    game.Wait(3);
    game.Picture("menu-after-" + std::to_string(level));
    ASSERT_TRUE(game.Tap("ButtonPlay"));
    game.Wait(1);
    game.Picture("details-" + std::to_string(level + 1));
    ASSERT_TRUE(game.Tap("PopupMapDetails/ButtonPlay"));
  }
}
