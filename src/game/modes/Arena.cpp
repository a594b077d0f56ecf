// A run of duels, one against one, until the third is lost.

#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"

extern constexpr ModeInfo kArenaMode{
    .title = 238,
    .panels = {"PanelDuelMission"},
    .opensAfter = 30,
    .scene = "EndlessPvPMode",
    .isLifeSeen = true,
    .pay =
        [] {
          AnalyticsManager::LogEventArenaPvP();
          return true;
        },
    .sky = [] { return 1; },
    .isDuel = true,
    .isOnline = true,
    .isEndless = true,
};
