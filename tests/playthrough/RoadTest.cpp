#include <gtest/gtest.h>

#include "Harness.h"
#include "engine/Log.h"

// A new player's first minutes, with taps alone.
TEST(Playthrough, TheGameStarts) {
  Harness game;
  EXPECT_TRUE(game.WaitFor([] { return Scene::Name() != "Boot"; }));
  game.Wait(1);
  EXPECT_TRUE(game.Picture("01-start"));
}
