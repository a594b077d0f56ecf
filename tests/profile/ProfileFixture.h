#pragma once

#include <gtest/gtest.h>

#include <filesystem>

#include "Play.h"
#include "core/EventManager.h"
#include "engine/App.h"
#include "engine/DateTime.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Template.h"
#include "engine/Time.h"
#include "engine/Web.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/ports/OnServer.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"

// The player's record with the services behind it, and no screens. Each test begins as a new player on a new device,
// on a Wednesday at noon.
class ProfileTest : public testing::Test {
 protected:
  ProfileTest() {
    std::filesystem::remove_all(Files::Saves());
    SetFetcher([](const WebRequest&) { return WebReply{.error = "offline"}; });
    Open(DateTime(2026, 5, 13, 12));
  }
  ~ProfileTest() override {
    App::Close();
    Clock::UseDevice();
    SetFetcher({});
  }

  static void Open(DateTime now) {
    Log::Clear();
    App::Open({.hasWindow = false});
    Clock::Set(now);
    UseServer(); // which isn't there; the last game's may still be waited for
    Object::Make("EventManager")->Add<EventManager>();
    Object::Make("GameManager")->Add<GameManager>()->SetEnabled(false); // no level is played
    Templates::Add(
        "TestProfile",
        Data::Table{{"name", "ProfileManager"},
                    {"ProfileManager", Data::Table{{"m_TutorialManager", "Gates"}}},
                    {"children", Data::List{Data::Table{{"name", "Gates"}, {"TutorialManager", Data::Table{}}}}}});
    Template("TestProfile").Make();
  }
  // The game is closed, and opened again after a while.
  static void ComeBack(double secondsLater = 0) {
    const DateTime then = Clock::Utc().AddSeconds(secondsLater);
    App::Close();
    Open(then);
  }
  static void Pass(double seconds) { Clock::Set(Clock::Utc().AddSeconds(seconds)); } // in no time
  static ProfileManager& Service() { return *ProfileManager::Instance(); }
};
