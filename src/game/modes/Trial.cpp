// The first campaign level with a machine that the player doesn't own yet. The hangar starts it.

#include "data/GameData.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"

extern constexpr ModeInfo kTrialMode{
    .title = 299,
    .scene = "Level_Scene",
    .isLaunched = false,
    .level = [] { return Hub().GetLevelPrefabByName("Level_" + std::to_string(Profile().GetSelectedLevel())); },
    .sky = [] { return GameData::GetBackgroundWorld(Profile().GetSelectedLevel()); },
    .isEasiest = true,
    .start =
        [] {
          Hub().SetupCampaignMode();
          AnalyticsManager::LogSelectContent(4, 1);
        },
    .isTrial = true,
};
