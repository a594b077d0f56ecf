// A run of duels, one against one, until the third is lost.

#include "game/GameManager.h"
#include "game/MapGroup.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"
#include "online/QuillorDataController.h"
#include "profile/MissionEvents.h"
#include "profile/ProfileManager.h"
#include "ui/base/UIID.h"

namespace {

// Nothing is charged here: the entry is logged and the answer is yes in each case.
bool PayForArena() {
  AnalyticsManager::LogEventArenaPvP();
  return true;
}

// A duel uses the hub's endless setup, as the mode has no level prefab of its own.
void StartArena() {
  Hub().SetupEndlessMode();
  AnalyticsManager::LogSelectContent(6, 1);
}

// The streak and the losses are brought up to date first and the ranking is saved last, so the
// save follows both changes.
LevelResult WinArena() {
  Hub().ArenaUpgradeWinStreak();
  Hub().ArenaRevertLose();
  ProfileManager::Instance()->NotifiAchievement(MissionTargetID::WON_ARENA, "1");
  QuillorDataController::Instance()->SaveArenaRankingData();
  return {.isWin = true};
}

}

// No lose function is named, so a defeat is left to the default of ModeInfo.
extern constexpr ModeInfo kArenaMode{
    .title = 238,
    .panels = {"PanelDuelMission"},
    .opensAfter = 30,
    .scene = "EndlessPvPMode",
    .isLifeSeen = true,
    .pay = PayForArena,
    .sky = [] { return 1; },
    .isEasiest = true,
    .hasFewPools = true,
    .start = StartArena,
    .hazards = [](MapGroup& map) { map.SendRockets(9); },
    .isDuel = true,
    .isOnline = true,
    .isEndless = true,
    .goldFactor = 0,
    .win = WinArena,
    .result = UIID::PVP_ARENA_RESULT,
};
