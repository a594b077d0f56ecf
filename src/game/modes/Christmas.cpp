// One of four Christmas bosses, for duel tickets.

#include "data/GameData.h"
#include "events/GameEventManager.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"

namespace {

bool Pay() {
  const size_t boss = size_t(Hub().SPECIAL_EVENT_SELECTED_BOSS_ID); // -1 for none
  if (boss >= GameData::m_BossDuelTicketArray.size()) return false;
  const int price = GameData::m_BossDuelTicketArray[boss] * (Hub().GetCurrentGameMode() == GameMode::HARD ? 2 : 1);
  if (Profile().GetDuelTicket() < price) return false;
  Profile().ConsumeDuelTicket(price);
  return true;
}

// The result lists the gold. While the season lasts, its tally counts everything anyway.
void PickUp(const ItemPackage& package) {
  if (package.item == Item::GOLD && !GameEventManager::Instance()->IsInChristmasEvent())
    Hub().AddInstageNoelItem(package);
}

}

extern constexpr ModeInfo kChristmasMode{
    .name = "Boss Event Campaign",
    .panels = {"PanelBossModeMission"},
    .hasBoosters = false,
    .scene = "ChristmasMode",
    .pay = Pay,
    .hasGoldBonus = false,
    .gunDropChance = 2,
    .pickUp = PickUp,
    .reviveGems = {100, 70, 200},
    .reviveIsWatched = AnalyticsManager::ReviveChristmasBossMode,
};
