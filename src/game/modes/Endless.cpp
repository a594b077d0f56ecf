// Waves without end, for the best flight.

#include "data/GameData.h"
#include "events/GameEventManager.h"
#include "game/GameManager.h"
#include "game/MapGroup.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"
#include "profile/MissionEvents.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProgress.h"
#include "profile/PlayerWallet.h"
#include "profile/ProfileManager.h"
#include "ui/base/UIID.h"

namespace {

// Uses the hub's endless set-up, which other modes of this folder share, then tells the quests and
// the analytics that an endless flight was chosen.
void StartEndless() {
  Hub().SetupEndlessMode();
  ProfileManager::Instance()->NotifOutsideQuest(MissionTargetID::PLAY_ENDLESS, "1");
  AnalyticsManager::LogSelectContent(1, 1);
}

// One kill count is read once and handed to both price lookups, so the gold and the gem price
// answer to the same flight. They stand in for the first price of 0 that a mode has by default.
RevivePrice EndlessRevive() {
  const int killed = MyProgress().GetLastDestroyedEnemyEndlessMode();
  return {GameData::GetEndlessRevivePrice(killed), GameData::GetFirstReviceEndlessPriceByGem(killed)};
}

LevelResult LoseEndless() {
  AnalyticsManager::LogPlayEndlessTotalWave(Hub().GetTotalPassedWave());
  AnalyticsManager::LogGoldChannel(CURRENCY_CHANNEL::ENDLESS, MyWallet().GetInStageGoldEarn());
  if (GameEventManager::Instance()->IsInChristmasEvent())
    AnalyticsManager::LogEarningSocksEndless(Hub().GetInstageNoelShocks());
  // Nothing is set, so the result is neither a win nor does it carry an amount of its own.
  return {};
}

// This takes the place of the default end, which is ShowResult itself. It must therefore call
// ShowResult, or the flight would end without a result screen.
void EndEndless(const LevelResult& result) {
  AnalyticsManager::LogEarnEventItem(MyWallet().GetInStageEventItemEarn(), PlayMode::PM_ENDLESS,
                                     MyProgress().GetLevelPass(), GameMode::NORMAL);
  AnalyticsManager::LogEventLoseEndless(Hub().GetInStageTime());
  ShowResult(result);
}

}

extern constexpr ModeInfo kEndlessMode{
    .title = 163,
    .panels = {"PanelEndlessMission"},
    .opensAfter = 10,
    .scene = "EndlessMode",
    .livesAtPlay = 1,
    .isLifeSeen = true,
    .sky = [] { return 1; },
    .isEasiest = true,
    .hasFewPools = true,
    .start = StartEndless,
    .hazards = [](MapGroup& map) { map.SendRockets(9); },
    .isEndless = true,
    .isKillRecorded = true,
    .visits =
        [] {
          // At most 20 visitors in a level, with a chance of 5 percent that one comes with others.
          return Visits{20, 5};
        },
    .hasPlacedDrops = false,
    .hasSeason = true,
    .firstRevive = EndlessRevive,
    .lose = LoseEndless,
    .result = UIID::RESULT_ENDLESS,
    .end = EndEndless,
};
