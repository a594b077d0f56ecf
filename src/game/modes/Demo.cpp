// What a new player may see first: a flight with machines that take months to earn.

#include "game/modes/Mode.h"

extern constexpr ModeInfo kDemoMode{
    .title = 299,
    .scene = "Level_Scene",
    .isLaunched = false,
    .sky = [] { return 24; },
    .isDemo = true,
};
