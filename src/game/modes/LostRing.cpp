// The bosses of the Lost Ring, one after the other.

#include "core/EventManager.h"
#include "data/GameData.h"
#include "engine/Random.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayerProfile.h"

namespace {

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
    .hasBoosters = false,
    .scene = "ChallengeLostRingBoss",
    .bossFalls = [] { EventManager::TriggerEvent("BossDead"); },
    .bossDrops = BossDrops,
    .reviveGems = {200, 200, 300},
};
