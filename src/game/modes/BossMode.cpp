// A boss that was beaten in the campaign, again, in a chosen difficulty.

#include "data/GameData.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayerProfile.h"

extern constexpr ModeInfo kBossMode{
    .title = 517,
    .panels = {"PanelBossModeMission", "PanelBossModeInfo"},
    .hasBoosters = false,
    .opensAfter = 25,
    .scene = "BossMode",
    .lifeCost = 3,
    .isPaidAtStart = true,
    .bossDrops =
        [](Vec2) {
          Hub().OnBossDead();
          if (const auto& match = Hub().GetBossMatchInfo()) Profile().DefeatChallengeBoss(match->world, match->mode);
        },
    .firstRevive =
        [] {
          const auto& match = Hub().GetBossMatchInfo();
          if (!match) return RevivePrice{};
          return RevivePrice{GameData::GetBossModeRevivePrice(match->world, match->mode),
                             GameData::GetFirstReviveBossModePriceByGem(match->world, int(match->mode))};
        },
};
