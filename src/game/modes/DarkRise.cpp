// The weekly fight for dark metal.

#include "data/GameData.h"
#include "engine/Random.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayerProgress.h"
#include "profile/PlayerWallet.h"
#include "ui/base/UIID.h"

namespace {

// A ticket is taken only if the wallet holds one, so the count is not pushed below zero.
void StartDarkRise() {
  if (MyWallet().GetDuelTicket() > 0) MyWallet().ConsumeDuelTicket();
  Hub().SetupEndlessMode();
}

// The hub hears of the death before the rewards are drawn.
void DarkRiseBossDrops(Vec2 place) {
  Hub().OnBossDead();
  const int level = Hub().WEEKLY_EVENT_LEVEL_SELECTED;
  // Levels 1 to 3 draw the number with 1 and 3, levels 4 to 6 with 2 and 4, and from level 7 on it
  // is 3 without chance.
  const int rewards = level <= 3 ? RandomInt(1, 3) : level <= 6 ? RandomInt(2, 4) : 3;
  const EventBossReward* table = Catalogue().GetEventDarkRiseBossReward(level);
  // A level without a table drops nothing, and a draw without a package is lost, not repeated.
  for (int i = 0; table && i < rewards; ++i)
    if (const auto package = table->GetRandomReward()) Hub().DropInUnits(*package, place);
}

}

extern constexpr ModeInfo kDarkRiseMode{
    .name = 1376,
    .panels = {"DarkRiseRewards", "PanelWeeklyEventDuelTicket"},
    .hasBoosters = false,
    .scene = "WeeklyMode",
    .isEasiest = true,
    .start = StartDarkRise,
    .bossDrops = DarkRiseBossDrops,
    .reviveGems = {300, 400, 600},
    .win =
        [] {
          // Winning opens the next level: after level 4 it is 5.
          MyProgress().UnlockLevel_WeekyEvent(Hub().WEEKLY_EVENT_LEVEL_SELECTED + 1);
          return LevelResult{.isWin = true};
        },
    .result = UIID::POPUP_WEEKLY_EVENT_RESULT,
};
