// The first campaign level with a machine that the player doesn't own yet. The hangar starts it.

#include "data/GameData.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"

extern constexpr ModeInfo kTrialMode{
    .title = 299,
    .scene = "Level_Scene",
    .isLaunched = false,
    .level = [] { return Hub().GetLevelPrefabByName("Level_1"); },
    .sky = [] { return GameData::GetBackgroundWorld(1); },
    .isEasiest = true,
    .start =
        [] {
          Hub().SetupCampaignMode();
          AnalyticsManager::LogSelectContent(4, 1);
        },
    .isTrial = true,
};
