// Up to four players, a stake, and the same waves for each of them.

#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"

extern constexpr ModeInfo kDuelMode{
    .title = 238,
    .panels = {"PanelDuelMission"},
    .opensAfter = 20,
    .scene = "EndlessPvPMode",
    .livesAtPlay = 1,
    .isLifeSeen = true,
    .pay =
        [] {
          AnalyticsManager::LogEventPvP();
          return true;
        },
    .sky = [] { return 1; },
    .isDuel = true,
    .isOnline = true,
    .isEndless = true,
};
