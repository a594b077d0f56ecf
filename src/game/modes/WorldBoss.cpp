// One boss for all players of the world, while an operator runs the event.

#include "core/ToInt.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "multiplayer/PhotonBossEventManager.h"
#include "online/AnalyticsManager.h"
#include "profile/ProfileManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

namespace {

// Used both for the check before the start and as the lives that the Play button takes, so that
// the two agree.
constexpr int kLives = 3;

bool PayForWorldBoss() {
  // A player with too few lives gets the popup that asks for some, and false keeps the start from
  // going on. The event flag and the report come after this check, so a refused start leaves no
  // trace in them.
  if (!ProfileManager::Instance()->IsEnoughLifeToPlayBossMode(kLives)) {
    OpenPopup(UIID::ASK_LIFE, {}, false);
    return false;
  }
  Hub().isPlayingBossEvent = true;
  AnalyticsManager::LogPlayBossMode();
  return true;
}

// They count for the room, which shares the boss, until the match is decided and paid.
void HitGun(const BigNumber& damage) {
  // Once the flight is won or lost, late hits no longer change the points from which the gold is
  // worked out.
  if (Hub().IsWon() || Hub().IsLoss()) return;
  const int points = damage.ToInt();
  Hub().Level().m_bossEventPointPerTurn += points;
  // The player's own points were counted above, so they grow even when there is no match to share
  // them with.
  if (PhotonBossEventManager* match = PhotonBossEventManager::Instance()) match->totalDamageTakenTemp += points;
}

// The gold for the damage of this flight.
int PayGold() {
  // 200 points make one gold and the rest is dropped: 1999 points bring 9, and 199 bring none.
  const int gold = ToInt(Hub().Level().m_bossEventPointPerTurn) / 200;
  ProfileManager::Instance()->AddGold(gold, CURRENCY_CHANNEL::ONLINE, true);
  return gold;
}

LevelResult WinWorldBoss() {
  PayGold();
  // The amount is the damage here, while LoseWorldBoss gives the gold that was paid.
  return {.isWin = true, .amount = ToInt(Hub().Level().m_bossEventPointPerTurn)};
}

LevelResult LoseWorldBoss() {
  // The match is settled first, where there is one, and the flight's gold is paid after that.
  if (PhotonBossEventManager* match = PhotonBossEventManager::Instance()) match->Settle();
  return {.amount = PayGold()};
}

}

extern constexpr ModeInfo kWorldBossMode{
    .name = 2010,
    .panels = {"PanelBossModeMission"},
    .portrait = [] { return std::string("ico-boss"); },
    .hasBoosters = false,
    .opensAfter = 25,
    .scene = "BossEventMode",
    .livesAtPlay = kLives,
    .pay = PayForWorldBoss,
    .sky = [] { return 1; },
    .hasFewPools = true,
    .start = [] { Hub().SetupEndlessMode(); },
    .isOnline = true,
    .isLedByRoom = true,
    .gunDropChance = 4,
    .hitGun = HitGun,
    .revives = 0,
    .win = WinWorldBoss,
    .lose = LoseWorldBoss,
    .result = UIID::BOSS_MODE_RESULT,
};
