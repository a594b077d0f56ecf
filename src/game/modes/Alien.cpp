// The levels of the weekly alien event, each for up to three stars.

#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayerProfile.h"

extern constexpr ModeInfo kAlienMode{
    .title = 86,
    .number = [] { return Profile().GetSelectedLevelAlien() + 1; },
    .panels = {"PanelCampaignMissionAlien", "PanelButtonSelectAlienMode"},
    .isResumedAtOnce = true,
    .scene = "Level_Alien_Scene",
    .lifeCost = 3,
    .livesAtPlay = 1,
    .isPaidAtStart = true,
    .needsStrongShip = true,
    .sky = [] { return (Profile().GetSelectedLevelAlien() - 1) / 5 + 22; },
    .isShotSpent = true,
    .isHitAtBorder = false,
    .bossDrops = [](Vec2) { Hub().SetCheckingWin(true); },
    .reviveGems = {50, 120, 250},
};
