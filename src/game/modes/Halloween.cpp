// The pumpkins' boss, behind a level of its own.

#include "engine/Random.h"
#include "events/GameEventManager.h"
#include "events/Season.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerDevices.h"
#include "profile/PlayerWallet.h"
#include "profile/ProfileManager.h"
#include "ui/base/UIID.h"

namespace {

constexpr int kCard = 8;

void StartHalloween() {
  ProfileManager& service = *ProfileManager::Instance();
  // The flag is read and cleared in one step, so a free entry serves for one start. While it is
  // set the free time is used up and the ticket stays. The wallet is asked only when there was no
  // free entry.
  if (std::exchange(service.IsFreeWatchDuelBoss, false))
    service.ConsumeFreeBossDuelTime();
  else if (MyWallet().GetDuelTicket() > 0)
    MyWallet().ConsumeDuelTicket();
  Hub().SetupEndlessMode();
}

// The first time he brings a card.
void HalloweenBossFalls() {
  // A reference into the running level, so the answer stays there after this function has
  // returned.
  bool& isFirst = Hub().Level().IsFirstUnlockHalloweenCard;
  // Must be asked before the card is unlocked. Afterwards the player would have it, and the first
  // time could no longer be told from a later one.
  isFirst = !MyDevices().IsHasCard(kCard, 1);
  if (isFirst) MyDevices().UnlockCard(kCard, 1, true);
}

void HalloweenBossDrops(Vec2 place) {
  AnalyticsManager::LogKillHalloweenBoss();
  Hub().DropItemFromHalloweenBoss(place);
  Hub().OnWaitingBossDead();
}

void EnemyDrops(Vec2 place) {
  // The season is looked up only after a roll of 8 or less, so most enemies cost no more than the
  // roll.
  if (RandomInt(0, 100) <= 8 && SeasonOf(GAME_EVENT_TYPE::HALLOWEEN)->IsUnlocked())
    Hub().DeadDropEventItem(RandomInt(1, 3), place, 1);
}

}

// A win and a defeat both carry the pumpkins gathered in the flight as their amount. With no
// opensAfter given, IsOpen holds from the first level on.
extern constexpr ModeInfo kHalloweenMode{
    .title = 484,
    .panels = {"PanelHalloweenBossMission", "PanelHalloweenDuelTicket"},
    .portrait = [] { return std::string("boss_pumpkin"); },
    .hasBoosters = false,
    .scene = "HalloweenMode",
    .start = StartHalloween,
    .hasBoss = true,
    .bossFalls = HalloweenBossFalls,
    .bossDrops = HalloweenBossDrops,
    .enemyDrops = EnemyDrops,
    .reviveGems = {200, 200, 500},
    .win = [] { return LevelResult{.isWin = true, .amount = Hub().GetInstageHalloweenPumpkin()}; },
    .lose = [] { return LevelResult{.amount = Hub().GetInstageHalloweenPumpkin()}; },
    .result = UIID::HALLOWEEN_MODE_RESULT,
};
