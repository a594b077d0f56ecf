// The pumpkins' boss, behind a level of its own.

#include "engine/Random.h"
#include "events/GameEventManager.h"
#include "events/Season.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/UIID.h"

namespace {

void Start() {
  PlayerProfile& profile = Profile();
  if (!ProfileManager::Instance()->IsFreeWatchDuelBoss && profile.GetDuelTicket() > 0) profile.ConsumeDuelTicket();
  Hub().SetupEndlessMode();
}

void EnemyDrops(Vec2 place) {
  if (RandomInt(0, 100) <= 8 && SeasonOf(GAME_EVENT_TYPE::HALLOWEEN)->IsUnlocked())
    Hub().DeadDropEventItem(RandomInt(1, 3), place, 1);
}

}

extern constexpr ModeInfo kHalloweenMode{
    .title = 484,
    .panels = {"PanelHalloweenBossMission", "PanelHalloweenDuelTicket"},
    .hasBoosters = false,
    .scene = "HalloweenMode",
    .start = Start,
    .enemyDrops = EnemyDrops,
    .reviveGems = {200, 200, 500},
    .win = [] { return LevelResult{.isWin = true, .amount = Hub().GetInstageHalloweenPumpkin()}; },
    .lose = [] { return LevelResult{.amount = Hub().GetInstageHalloweenPumpkin()}; },
    .result = UIID::HALLOWEEN_MODE_RESULT,
};
