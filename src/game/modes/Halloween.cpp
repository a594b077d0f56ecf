// The pumpkins' boss, behind a level of its own.

#include "game/modes/Mode.h"

extern constexpr ModeInfo kHalloweenMode{
    .title = 484,
    .panels = {"PanelHalloweenBossMission", "PanelHalloweenDuelTicket"},
    .hasBoosters = false,
    .scene = "HalloweenMode",
    .reviveGems = {200, 200, 500},
};
