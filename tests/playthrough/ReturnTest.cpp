/*
 * Checks what a profile holds after the game is ended and started again. Start replaces the
 * running game with a fresh one, as a new player or as one who returns, and waits until the
 * profile is loaded. The tests read the profile, start again with false and compare. Since each
 * start ends the game before it, values to compare are copied out first.
 */
#include <gtest/gtest.h>

#include <optional>

#include "Harness.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"

namespace {

// The game is left and started again, as players do.
class Return : public testing::Test {
 protected:
  void Start(bool isNewPlayer) {
    // The old game has to be gone before the next one is built, so that two never run side by
    // side.
    game.reset();
    game.emplace(Harness::Options{.isNewPlayer = isNewPlayer});
    ASSERT_TRUE(game->WaitFor([] { return ProfileManager::Instance() && ProfileManager::Instance()->GetMyProfile(); }));
  }
  void WinLevel() {
    ASSERT_TRUE(game->WaitForScene("Level_Scene"));
    game->Wait(2);
    Hub().Win();
    game->Steps(1);
  }
  std::optional<Harness> game;
};

TEST_F(Return, ANewPlayerHasWhatTheFirstLevelTakes) {
  Start(true);
  EXPECT_EQ(Profile().GetGold().ToInt(), 5000);
  EXPECT_EQ(Profile().GetGem(), 0);
  EXPECT_EQ(Profile().GetCurrentLife(), 20);
  EXPECT_EQ(ProfileManager::Instance()->GetUsingPart(), (std::vector{1, 1, 1}));
  // The default of 1 differs from the expected 0, so a value that was never stored fails here.
  EXPECT_EQ(Settings::GetInt("key_tiny_ship_helper", 1), 0);
  game->Steps(1);
  EXPECT_EQ(Files::List(ProfileManager::GetDataFolderPath()), (std::vector<std::string>{"mi.dat", "mi.key"}));

  ASSERT_TRUE(game->WaitForScene("Level_Scene"));
  game->Wait(1);
  EXPECT_FALSE(Profile().IsNewPlayer);
  Start(false);
  EXPECT_EQ(Profile().GetLevelPass(), 0);
  EXPECT_TRUE(game->WaitForScene("Level_Scene")) << "the first level begins again";
}

TEST_F(Return, WhatAWonLevelGaveIsThere) {
  Start(true);
  WinLevel();
  // Copied by value, since the profile it comes from belongs to the game that Start ends.
  const std::string gold = Profile().sGold;
  const int stars = Profile().GetTotalStar(), lives = Profile().GetCurrentLife();
  EXPECT_EQ(Profile().GetLevelPass(), 1);
  EXPECT_GT(stars, 0);
  EXPECT_GT(Profile().GetGold().ToInt(), 5000);

  Start(false);
  EXPECT_EQ(Profile().GetLevelPass(), 1);
  EXPECT_EQ(Profile().sGold, gold);
  EXPECT_EQ(Profile().GetTotalStar(), stars);
  EXPECT_EQ(Profile().GetCurrentLife(), lives);
  EXPECT_EQ(Profile().GetRookieQuest().size(), 15u);
  EXPECT_TRUE(game->WaitForScene("StartMenu"));
  game->Wait(3);
  EXPECT_EQ(Scene::Name(), "StartMenu") << "it waits for a tap";
  // The tap is part of the condition and is repeated at each check until the main menu is there.
  EXPECT_TRUE(game->WaitFor([this] {
    game->TapAt({0.5, 0.5});
    return Scene::Name() == "MainMenu";
  }));
}

}
