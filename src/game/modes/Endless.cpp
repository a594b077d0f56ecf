// Waves without end, for the best flight.

#include "data/GameData.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayerProfile.h"

extern constexpr ModeInfo kEndlessMode{
    .title = 163,
    .panels = {"PanelEndlessMission"},
    .opensAfter = 10,
    .scene = "EndlessMode",
    .livesAtPlay = 1,
    .isLifeSeen = true,
    .sky = [] { return 1; },
    .isEndless = true,
    .hasPlacedDrops = false,
    .isKillRecorded = true,
    .firstRevive =
        [] {
          const int killed = Profile().GetLastDestroyedEnemyEndlessMode();
          return RevivePrice{GameData::GetEndlessRevivePrice(killed),
                             GameData::GetFirstReviceEndlessPriceByGem(killed)};
        },
};
