#include <gtest/gtest.h>

#include "Harness.h"
#include "core/GUIManager.h"
#include "engine/Log.h"
#include "game/GameManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"

// A new player's first minutes, with taps alone.
TEST(Playthrough, TheGameStarts) {
  Harness game;
  EXPECT_TRUE(game.WaitFor([] { return Scene::Name() != "Boot"; }));
  game.Wait(1);
  EXPECT_TRUE(game.Picture("01-start"));
  EXPECT_TRUE(game.WaitForScene("Level_Scene"));
  game.Wait(5);
  EXPECT_TRUE(game.Picture("02-first-level"));
}
