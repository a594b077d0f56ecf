// The bosses of the Lost Ring, one after the other.

#include "core/EventManager.h"
#include "data/GameData.h"
#include "engine/Random.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"
#include "ui/base/UIID.h"

namespace {

void Start() {
  if (Profile().GetLostRingDuelTicket() > 0) Profile().ConsumeLostRingDuelTicket(1);
  Hub().SetupEndlessMode();
  AnalyticsManager::LogSelectContent(12, Profile().GetSelectedLostRingBoss());
}

void BossDrops(Vec2 place) {
  const int boss = Profile().GetSelectedLostRingBoss();
  const int rewards = boss == 3 ? 2 : boss == 4 ? 3 : boss == 5 ? RandomInt(3, 5) : 1;
  const EventBossReward* table = GameManager::GameData().GetEventLostRingBossReward(boss);
  for (int i = 0; table && i < rewards; ++i)
    if (const auto package = table->GetRandomReward()) Hub().DropInUnits(*package, place);
}

}

extern constexpr ModeInfo kLostRingMode{
    .title = 343,
    .number = [] { return Profile().GetSelectedLostRingBoss(); },
    .panels = {"PanelLostRingBossMission", "PanelLostRingDuelTicket"},
    .portrait = [] { return "boss_ring" + std::to_string(Profile().GetSelectedLostRingBoss()); },
    .hasBoosters = false,
    .scene = "ChallengeLostRingBoss",
    .start = Start,
    .hasBoss = true,
    .bossFalls = [] { EventManager::TriggerEvent("BossDead"); },
    .bossDrops = BossDrops,
    .goldFactor = 5,
    .reviveGems = {200, 200, 300},
    .win =
        [] {
          Profile().DefeatLostRingBoss(Profile().GetSelectedLostRingBoss());
          return LevelResult{.isWin = true};
        },
    .result = UIID::POPUP_LOST_RING_RESULT,
};
