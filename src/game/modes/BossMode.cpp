// A boss that was beaten in the campaign, again, in a chosen difficulty.

#include "core/ToInt.h"
#include "data/GameData.h"
#include "game/GameManager.h"
#include "game/MapGroup.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"
#include "online/QuillorDataController.h"
#include "profile/PlayerProgress.h"
#include "ui/base/UIID.h"

namespace {

// The boss fight runs on the hub's endless setup; the log gets a fixed 1 in place of a level
// number.
void StartBoss() {
  Hub().SetupEndlessMode();
  AnalyticsManager::LogSelectContent(8, 1);
}

// NORMAL sends nothing up to world 6 and rockets with 10 from world 7 on. HARD sends rockets with
// 9 and adds SpawnRocket2, CRAZY sends the same rockets and adds lasers. Without a chosen match
// there are no hazards.
void BossHazards(MapGroup& map) {
  const auto& match = Hub().GetBossMatchInfo();
  if (!match) return;
  if (match->mode != GameMode::NORMAL) map.SendRockets(9);
  if (match->mode == GameMode::CRAZY) map.SendLasers();
  if (match->mode == GameMode::HARD) map.SpawnRocket2();
  if (match->mode == GameMode::NORMAL && match->world > 6) map.SendRockets(10);
}

// The hub hears of the death first; the victory is then entered for this world and difficulty, if
// a match is set. The place of the fall is not used.
void BossModeDrops(Vec2) {
  Hub().OnBossDead();
  if (const auto& match = Hub().GetBossMatchInfo()) MyProgress().DefeatChallengeBoss(match->world, match->mode);
}

// Both prices hang on world and difficulty; without a match the price stays at its defaults.
RevivePrice BossRevive() {
  const auto& match = Hub().GetBossMatchInfo();
  if (!match) return {};
  return {GameData::GetBossModeRevivePrice(match->world, match->mode),
          GameData::GetFirstReviveBossModePriceByGem(match->world, int(match->mode))};
}

// The defeat of the boss is already entered by BossModeDrops, so only the ranking is saved here.
LevelResult WinBoss() {
  QuillorDataController::Instance()->SaveGameRankingData();
  return {.isWin = true};
}

// The points of the turn are turned into the result's amount, one for each full 200: 1150 points
// give 5, and fewer than 200 give 0.
LevelResult LoseBoss() {
  QuillorDataController::Instance()->SaveGameRankingData();
  return {.amount = ToInt(Hub().Level().m_bossEventPointPerTurn) / 200};
}

}

// The portrait is asked for through a function since the match is known only at run time; without
// one it shows the boss of world 1.
extern constexpr ModeInfo kBossMode{
    .title = 517,
    .panels = {"PanelBossModeMission", "PanelBossModeInfo"},
    .portrait = [] { return "boss_" + std::to_string(Hub().GetBossMatchInfo() ? Hub().GetBossMatchInfo()->world : 1); },
    .hasBoosters = false,
    .opensAfter = 25,
    .scene = "BossMode",
    .lifeCost = 3,
    .isPaidAtStart = true,
    .start = StartBoss,
    .hazards = BossHazards,
    .hasBoss = true,
    .bossDrops = BossModeDrops,
    .isMiniBossPaid = false,
    .firstRevive = BossRevive,
    .win = WinBoss,
    .lose = LoseBoss,
    .result = UIID::BOSS_MODE_RESULT,
};
