// The levels of the weekly alien event, each for up to three stars.

#include "game/AlienLevel.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/FlownFleet.h"
#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"
#include "profile/PlayerSeasons.h"
#include "ui/base/UIID.h"

namespace {

// The mode is set up before the log line asks the hub for the current level.
void StartAlien() {
  Hub().SetupAlienMode();
  AnalyticsManager::LogSelectContent(10, Hub().GetCurrentLevel());
}

// Rockets depend on 11 minus the difficulty: 1 sends 10, 2 sends 9 and 3 sends 8, with lasers on
// top. A difficulty of 0 or above 3 gets neither.
void AlienHazards(MapGroup& map) {
  const int difficulty = int(Hub().GetDifficultLevel());
  if (difficulty == 3) map.SendLasers();
  if (difficulty >= 1 && difficulty <= 3) map.SendRockets(11 - difficulty);
}

// The further the player has come, the more it is worth to go on.
int ReviveFee() {
  // The fee is the share of levels times the share of the map, out of kMost. Level 6 at a progress
  // of 0.5 gives 6 / 15 * 500 * 0.5 = 100. Level 3 at 0.25 would give 25 and is raised to kLeast.
  // When the running map is not an alien one, the cast yields null, the progress counts as 0 and
  // the fee is kLeast too.
  constexpr int kLevels = 15, kMost = 500, kLeast = 50;
  const auto* map = dynamic_cast<const MapGroupAlienMode*>(Hub().Level().m_MapGroup.Get());
  const double share = double(MyProgress().GetSelectedLevelAlien()) / kLevels;
  return std::max(int(share * kMost * (map ? map->Progress() : 0)), kLeast);
}

// The level is copied at the start, so the log and the pass below speak of the same one.
LevelResult WinAlien() {
  PlayerProfile& profile = Profile();
  const int level = profile.GetSelectedLevelAlien();
  const FlownFleet flown;
  AnalyticsManager::LogAlienEventWinLevel(level, PlayMode::PM_ALIEN, Hub().GetDifficultLevel(), flown.main, flown.sub,
                                          flown.core, flown.mainLevel, flown.subLevel, flown.coreLevel,
                                          profile.GetFirstWinCountByLevel(level), profile.GetReplayCountByLevel(level));
  // Recorded after the log, whose win and replay counts are therefore read before this pass is
  // entered.
  profile.PassedAlienLevel(level);
  Hub().CalculateWeeklyEventItem();
  profile.Seasons().SetAlienWeekDataOld();
  return {.isWin = true};
}

// The season's week data is marked old after a defeat as well as after a win. CountTry supplies
// the number of replays for the log.
LevelResult LoseAlien() {
  MySeasons().SetAlienWeekDataOld();
  const int level = Hub().GetCurrentLevel(), replays = CountTry(level);
  const FlownFleet flown;
  AnalyticsManager::LogAlienEventLoseLevel(level, PlayMode::PM_ALIEN, Hub().GetDifficultLevel(), flown.main, flown.sub,
                                           flown.core, flown.mainLevel, flown.subLevel, flown.coreLevel, replays,
                                           flown.place);
  // An empty result is a defeat: isWin is set only by the winning side.
  return {};
}

}

// Fields that are not named keep the defaults of ModeInfo, and those named must stand in the order
// of its declaration. The extern is needed because a constexpr object would otherwise be visible
// in this source file only.
extern constexpr ModeInfo kAlienMode{
    .title = 86,
    .number = [] { return Profile().GetSelectedLevelAlien() + 1; },
    .panels = {"PanelCampaignMissionAlien", "PanelButtonSelectAlienMode"},
    .isResumedAtOnce = true,
    .scene = "Level_Alien_Scene",
    .hasOwnMenu = true,
    .lifeCost = 3,
    .isPaidAtStart = true,
    .needsStrongShip = true,
    .level =
        [] {
          // The selected level counts from 0 here while the prefabs count from 1, so a selection
          // of 0 loads "Level_1".
          return Hub().GetAlienLevelPrefabByName("Level_" + std::to_string(Profile().GetSelectedLevelAlien() + 1));
        },
    .sky = [] { return (Profile().GetSelectedLevelAlien() - 1) / 5 + 22; },
    .start = StartAlien,
    .hazards = AlienHazards,
    .isShotSpent = true,
    .isHitAtBorder = false,
    .bossDrops =
        [](Vec2 place) {
          // The hub deals with the dead boss at the place where it fell before the check for a win
          // is switched on.
          Hub().AlienBossDead(place);
          Hub().SetCheckingWin(true);
        },
    .hasDrones = false,
    .reviveFee = ReviveFee,
    .win = WinAlien,
    .lose = LoseAlien,
    .result = UIID::POPUP_RESULT_ALIEN,
};
