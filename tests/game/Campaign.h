#pragma once

#include "Harness.h"
#include "combat/enemies/Enemy.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"

// A fight of the real game, without the way through the menus.
class Campaign : public Harness {
 public:
  explicit Campaign(uint64_t seed = 1, bool isNewPlayer = true) : Harness({.seed = seed, .isNewPlayer = isNewPlayer}) {
    Scene::Load("Boot", true, [] { GUIManager::Instance()->m_FirstScene.clear(); });
    WaitFor([] { return GameManager::Instance() && ProfileManager::Instance(); });
    Steps(2);
  }

  // Goes into a level, and on until it runs. Modes without a scene are played in the campaign's.
  bool Play(int level, GameMode difficulty = GameMode::NORMAL, PlayMode mode = PlayMode::PM_CAMPAIGN) {
    PlayerProfile& profile = Profile();
    profile.SetSelectedLevel(level);
    profile.SetCurrentGameMode(difficulty);
    profile.SetSelectedGameModeByLevel(level, difficulty);
    profile.SetPlayMode(mode);
    bool isThere = false;
    const char* scene = ModeOf(mode).scene;
    Hub().ChangeScene(Scene::Exists(scene) ? scene : "Level_Scene", [&isThere] { isThere = true; });
    if (!WaitFor([&isThere] { return isThere; }, 20)) return false;
    Steps(2);
    const bool isRunning = WaitFor([] { return !Hub().IsPauseGame(); });
    Steps(1); // the level's first
    return isRunning;
  }
};
