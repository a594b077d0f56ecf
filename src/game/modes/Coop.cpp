// Three players beat three stages together. Their room starts each of them.

#include "core/EnumName.h"
#include "core/EventManager.h"
#include "data/GameData.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "multiplayer/MatchRecords.h"
#include "profile/PlayerProgress.h"
#include "ui/base/UIID.h"

namespace {

// Without data of a shared match the stage is 0, which fits none of the three stages: no pass is
// counted for it.
int Stage() { return Hub().coopData ? Hub().coopData->stage : 0; }

// Items are collected in the running level's list, in the order of picking up; equal items stay
// separate entries.
void PickUpForTeam(const ItemPackage& package) {
  Log::Info("Get item " + EnumName(package.item) + ", amount = " + std::to_string(package.amount));
  Hub().Level().currentIngameItemList.push_back(package);
}

// The change to waiting is announced before the key is added. GiveUp begins with the same event
// and ends with the failed stage instead.
void CoopBossFalls() {
  EventManager::TriggerEvent("ChangeToWait");
  EventManager::TriggerEvent("AddKeyCoop");
}

// The pass is counted for the stage just beaten, then its table is drawn from.
void CoopBossDrops(Vec2 place) {
  const int stage = Stage();
  Log::Info("Boss drop coop stage = " + std::to_string(stage));
  PlayerProgress& profile = MyProgress();
  if (stage == 1) ++profile.Stage1_coop_pass;
  if (stage == 2) ++profile.Stage2_coop_pass;
  if (stage == 3) ++profile.Stage3_coop_pass;
  const CoopBossReward* table = Catalogue().GetCoopReward(stage);
  // Up to four draws. A stage without a table drops nothing, and a draw that yields no package is
  // skipped without another try, so fewer than four items can fall.
  for (int i = 0; table && i < 4; ++i) {
    const auto package = table->GetRandomReward();
    if (!package) continue;
    // Asked for once and kept, so that the log and the drop name the same amount.
    const int amount = package->GetAmount();
    Log::Info("Item " + EnumName(package->item) + ", amount = " + std::to_string(amount));
    // Each item flies off in its own random direction from the place of the boss.
    Hub().DropItem(package->item, amount, place, Vec2::FromAngle(RandomFloat(0, 360)), true);
  }
}

// Listeners are told to wait before they hear that the stage has failed.
void GiveUp() {
  EventManager::TriggerEvent("ChangeToWait");
  EventManager::TriggerEvent("CallFailedStage");
}

// The same for all three, whose progress differs.
int EnemyWorld(int reached) {
  const int stage = Stage();
  // The world reached matters only in the third stage, where 25 is the least: 18 gives 25 and 31
  // stays 31. Stage 2 draws with 15 and 20, the rest, stage 0 included, with 10 and 12.
  return stage > 2 ? std::max(25, reached) : stage == 2 ? RandomInt(15, 20) : RandomInt(10, 12);
}

}

// No win or lose function is named here, so both are left to the defaults of ModeInfo.
extern constexpr ModeInfo kCoopMode{
    .opensAfter = 50,
    .scene = "CoopMode",
    .isLaunched = false,
    .isEasiest = true,
    .hasFewPools = true,
    .start = [] { Hub().SetupEndlessMode(); },
    .isOnline = true,
    .hasBoss = true,
    .bossFalls = CoopBossFalls,
    .bossDrops = CoopBossDrops,
    .enemyWorld = EnemyWorld,
    .goldFactor = 0,
    .pickUp = PickUpForTeam,
    .reviveGems = {100, 200, 500},
    .giveUp = GiveUp,
    .result = UIID::POPUP_RESULT_COOP,
};
