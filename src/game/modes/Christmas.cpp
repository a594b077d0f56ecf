// One of four Christmas bosses, for duel tickets.

#include "core/ToInt.h"
#include "data/GameData.h"
#include "events/GameEventManager.h"
#include "game/GameManager.h"
#include "game/MapGroup.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProgress.h"
#include "profile/PlayerWallet.h"
#include "ui/base/UIID.h"

namespace {

// Returns false, with nothing taken, when no boss is chosen or the tickets do not suffice.
bool PayForChristmas() {
  // The cast turns -1 into the largest size_t, so the one comparison with the array's size below
  // catches both no choice and a number past the end.
  const size_t boss = size_t(Hub().SPECIAL_EVENT_SELECTED_BOSS_ID); // -1 for none
  if (boss >= GameData::m_BossDuelTicketArray.size()) return false;
  // HARD costs double: a boss listed at 3 tickets takes 6.
  const int price = GameData::m_BossDuelTicketArray[boss] * (Hub().GetCurrentGameMode() == GameMode::HARD ? 2 : 1);
  // Tested before anything is consumed, and a balance equal to the price is enough.
  if (MyWallet().GetDuelTicket() < price) return false;
  MyWallet().ConsumeDuelTicket(price);
  return true;
}

// The log names the event boss by its type, after the endless setup has run.
void StartChristmas() {
  Hub().SetupEndlessMode();
  AnalyticsManager::LogChristmasBoss(Hub().GetBossNoelEventType(), Hub().GetCurrentLevel());
}

// The socks are logged only while the event lasts, but the boss's death is confirmed either way.
// The amount is the turn's points in full, not divided as in the boss mode.
LevelResult WinChristmas() {
  if (GameEventManager::Instance()->IsInChristmasEvent())
    AnalyticsManager::LogEarningSocksBoss(Hub().GetInstageNoelShocks());
  Hub().ConfirmNoelBossDead();
  return {.isWin = true, .amount = ToInt(Hub().Level().m_bossEventPointPerTurn)};
}

// The event items are logged under the player's pass count and NORMAL, whatever difficulty was
// flown, and then the result is shown.
void EndChristmas(const LevelResult& result) {
  AnalyticsManager::LogEarnEventItem(MyWallet().GetInStageEventItemEarn(), PlayMode::PM_BOSS_EVENT_CHRISTMAS,
                                     MyProgress().GetLevelPass(), GameMode::NORMAL);
  ShowResult(result);
}

// The result lists the gold. While the season lasts, its tally counts everything anyway.
void PickUpForChristmas(const ItemPackage& package) {
  // Only gold is added by hand, and only outside the event; adding it during the event would count
  // it twice.
  if (package.item == Item::GOLD && !GameEventManager::Instance()->IsInChristmasEvent())
    Hub().AddInstageNoelItem(package);
}

}

// Boss ids count from 0 and the portraits from 1, so id 0 shows "boss_noel1".
extern constexpr ModeInfo kChristmasMode{
    .name = 2010,
    .panels = {"PanelBossModeMission"},
    .portrait = [] { return "boss_noel" + std::to_string(Hub().SPECIAL_EVENT_SELECTED_BOSS_ID + 1); },
    .hasBoosters = false,
    .scene = "ChristmasMode",
    .pay = PayForChristmas,
    .hasFewPools = true,
    .start = StartChristmas,
    .hazards = [](MapGroup& map) { map.SendRockets(10); },
    .hasBoss = true,
    .gunDropChance = 2,
    .bossFalls =
        [] {
          // The hub is told to wait on the dead boss before the rewards begin to drop.
          Hub().OnWaitingBossDead();
          Hub().StartDropNoelRewards();
        },
    .hasGoldBonus = false,
    .pickUp = PickUpForChristmas,
    .revives = 1,
    .reviveGems = {100, 70, 200},
    .reviveIsWatched = AnalyticsManager::ReviveChristmasBossMode,
    .win = WinChristmas,
    .result = UIID::BOSS_MODE_RESULT,
    .end = EndChristmas,
};
