// The first campaign level with a machine that the player doesn't own yet. The hangar starts it.

#include "data/GameData.h"
#include "game/modes/Mode.h"

extern constexpr ModeInfo kTrialMode{
    .title = 299,
    .scene = "Level_Scene",
    .isLaunched = false,
    .sky = [] { return GameData::GetBackgroundWorld(1); },
    .isTrial = true,
};
