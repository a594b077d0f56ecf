#include <gtest/gtest.h>

#include "Harness.h"
#include "engine/Log.h"
#include "engine/Register.h"

// A new player's first minutes, with taps alone.
TEST(Playthrough, TheGameStarts) {
  for (const char* part : {"ProfileManager", "IngamePrefabManager"})
    if (!ClassInfo::Find(part)) GTEST_SKIP() << part << " isn't there yet";
  Harness game;
  EXPECT_TRUE(game.WaitFor([] { return Scene::Name() != "Boot"; }));
  game.Wait(1);
  EXPECT_TRUE(game.Picture("01-start"));
}
