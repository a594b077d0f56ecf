// The bosses of the Lost Ring, one after the other.

#include "core/EventManager.h"
#include "data/GameData.h"
#include "engine/Random.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProgress.h"
#include "profile/PlayerWallet.h"
#include "ui/base/UIID.h"

namespace {

void StartLostRing() {
  // One ticket is taken where there is one. The set-up below doesn't depend on it.
  if (MyWallet().GetLostRingDuelTicket() > 0) MyWallet().ConsumeLostRingDuelTicket(1);
  Hub().SetupEndlessMode();
  AnalyticsManager::LogSelectContent(12, MyProgress().GetSelectedLostRingBoss());
}

void LostRingBossDrops(Vec2 place) {
  const int boss = MyProgress().GetSelectedLostRingBoss();
  // Boss 3 gives two draws, boss 4 three and boss 5 a random number from 3 to 5. The others give
  // one.
  const int rewards = boss == 3 ? 2 : boss == 4 ? 3 : boss == 5 ? RandomInt(3, 5) : 1;
  const EventBossReward* table = GameManager::GameData().GetEventLostRingBossReward(boss);
  // A boss without a reward table drops nothing. Each round draws anew, so the same package can
  // fall twice. A draw may also come out empty and isn't repeated, so boss 4 can drop fewer than
  // three packages.
  for (int i = 0; table && i < rewards; ++i)
    if (const auto package = table->GetRandomReward()) Hub().DropInUnits(*package, place);
}

}

// The selected boss gives the number behind the title and the name of the portrait: for boss 3
// these are "3" and "boss_ring3".
extern constexpr ModeInfo kLostRingMode{
    .title = 343,
    .number = [] { return MyProgress().GetSelectedLostRingBoss(); },
    .panels = {"PanelLostRingBossMission", "PanelLostRingDuelTicket"},
    .portrait = [] { return "boss_ring" + std::to_string(MyProgress().GetSelectedLostRingBoss()); },
    .hasBoosters = false,
    .scene = "ChallengeLostRingBoss",
    .start = StartLostRing,
    .hasBoss = true,
    .bossFalls = [] { EventManager::TriggerEvent("BossDead"); },
    .bossDrops = LostRingBossDrops,
    .goldFactor = 5,
    .reviveGems = {200, 200, 300},
    .win =
        [] {
          // The defeat is recorded while the result is being made, and so before a screen can show
          // it. A lost fight uses the default and records nothing here.
          MyProgress().DefeatLostRingBoss(MyProgress().GetSelectedLostRingBoss());
          return LevelResult{.isWin = true};
        },
    .result = UIID::POPUP_LOST_RING_RESULT,
};
