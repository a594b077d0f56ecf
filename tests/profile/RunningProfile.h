/*
 * Starts a whole game for each test and lets the test body begin only once the profile manager has
 * a profile.
 */
#pragma once

#include <gtest/gtest.h>

#include "Harness.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"

// A new player in the running game.
class RunningProfile : public testing::Test {
 protected:
  RunningProfile() {
    game.WaitFor([] { return ProfileManager::Instance() && ProfileManager::Instance()->GetMyProfile(); });
  }
  ProfileManager& Service() { return *ProfileManager::Instance(); }

  Harness game;
};
