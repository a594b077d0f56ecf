#pragma once

#include "Harness.h"
#include "combat/enemies/Enemy.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"

// A fight of the real game, without the way through the menus.
class Campaign : public Harness {
 public:
  explicit Campaign(uint64_t seed = 1) : Harness({.seed = seed}) {
    Scene::Load("Boot", true, [] { GUIManager::Instance()->m_FirstScene.clear(); });
    WaitFor([] { return GameManager::Instance() && ProfileManager::Instance(); });
    Steps(2);
  }

  // Goes into a campaign level, and on until it runs.
  bool Play(int level, GameMode mode = GameMode::NORMAL) {
    PlayerProfile& profile = Profile();
    profile.SetSelectedLevel(level);
    profile.SetCurrentGameMode(mode);
    profile.SetSelectedGameModeByLevel(level, mode);
    profile.SetPlayMode(PlayMode::PM_CAMPAIGN);
    bool isThere = false;
    Hub().ChangeScene("Level_Scene", [&isThere] { isThere = true; });
    if (!WaitFor([&isThere] { return isThere; }, 20)) return false;
    Steps(2);
    return WaitFor([] { return !Hub().IsPauseGame(); });
  }
};
