/*
 * Builds and paces levels in which only bosses are fought. Created prepares the bosses or the
 * queue of them, and FirstFrame sends the player home when there is none, else it sets up rocket
 * and laser. After that the boss match polls in EachFrame for the moment of its big boss, while
 * the challenge moves on with each "BossDead" event. The special event does its whole work in
 * Created.
 */
#include "game/BossMaps.h"

#include "combat/entities/IngameEntityManager.h"
#include "core/EventManager.h"
#include "data/LevelRecords.h"
#include "data/ModeConfigs.h"
#include "engine/Camera.h"
#include "engine/Log.h"
#include "engine/Object.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "game/Spawner.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProgress.h"

REGISTER(BossModeMapGroup)
REGISTER(SpecialEventMapGroup)
REGISTER(ChallengeLostRingBoss)

namespace {

constexpr double kAboveView = 15, kMiniAboveView = 13;
constexpr int kLevelsOfDifficulty = 10;

void LeaveEmptyLevel(const char* what) {
  Log::Error(std::string("This ") + what + " has no boss");
  Hub().OnHome({}, false);
}

}

void BossModeMapGroup::Created() {
  GameManager& hub = Hub();
  hub.Level().m_MapGroup = this;
  const auto& chosen = hub.GetBossMatchInfo();
  if (!chosen) return;
  const BossMatchInfo match{chosen->world, chosen->mode, false}; // it may be flown again
  hub.SetBossMatchInfo(match);
  m_BigBoss = Make("levels/BossMode/Boss/Boss", match);
  m_MiniBoss = Make("levels/BossMode/BossMini/BossMini", match);
  // On NORMAL the big boss starts at once and the small one stays inactive. FirstFrame still
  // handles a big boss that couldn't be made.
  if (match.mode == GameMode::NORMAL) return ActiveBoss();
  if (m_MiniBoss) m_MiniBoss->SetActive(true);
}

Object* BossModeMapGroup::Make(const char* path, const BossMatchInfo& match) {
  Object* boss = Template(path + std::to_string(match.world)).Make(GetObject());
  if (!boss) return nullptr;
  boss->SetActive(false);
  boss->SetPosition({0, Camera::Position().y + kMiniAboveView});
  // The level follows from the number of the mode: 0 gives (0 + 1) * 10 = 10, and 1 gives 20.
  if (Spawner* spawner = boss->Get<Spawner>()) spawner->m_Level = (int(match.mode) + 1) * kLevelsOfDifficulty;
  return boss;
}

void BossModeMapGroup::ActiveBoss() {
  // Set even when there is no big boss, so that IsMoreToCome doesn't hold the level open for one.
  bossSpawned = true;
  if (!m_BigBoss) return;
  m_BigBoss->SetPosition({0, Camera::Position().y + kAboveView});
  m_BigBoss->SetActive(true);
}

void BossModeMapGroup::FirstFrame() {
  if (!m_BigBoss) return LeaveEmptyLevel("boss match");
  SetupRocketAndLaser();
}

// Whoever stands in for a small boss doesn't tell the hub of its death.
void BossModeMapGroup::EachFrame() {
  // Once bossSpawned is set this ends early, so the big boss is placed and activated a single
  // time.
  if (bossSpawned || !m_BigBoss) return;
  if (Hub().GetBossMatchInfo()->miniIsDead || (!m_MiniBoss && !IngameEntityManager::Instance()->HasAnyEnemyLive()))
    ActiveBoss();
}

void SpecialEventMapGroup::Created() {
  MapGroup::Created();
  // Entries that are already null are skipped, and the one at the selected index is left standing.
  for (int i = int(m_BossList.size()) - 1; i >= 0; --i)
    if (i != Hub().SPECIAL_EVENT_SELECTED_BOSS_ID && m_BossList[size_t(i)]) m_BossList[size_t(i)]->Destroy();
}

void ChallengeLostRingBoss::Created() {
  Hub().Level().m_MapGroup = this;
  const auto chosen =
      std::ranges::find(eventBossConfigs, MyProgress().GetSelectedLostRingBoss(), &EventBossConfig::bossID);
  // A challenge that isn't configured leaves the queue empty, which FirstFrame takes as the sign
  // to leave.
  if (chosen != eventBossConfigs.end()) m_Remaining = chosen->m_SpawningBossIDs;
  EventManager::StartListening("BossDead", this, &ChallengeLostRingBoss::UpdateNextBoss);
}

void ChallengeLostRingBoss::FirstFrame() {
  if (m_Remaining.empty()) return LeaveEmptyLevel("challenge");
  SetupRocketAndLaser();
  ActiveBoss();
}

void ChallengeLostRingBoss::ActiveBoss() {
  // Needs a queue that isn't empty, which both callers here check first. The entry is copied, as
  // erase would leave a reference to it dangling.
  const BossConfig boss = m_Remaining.front();
  m_Remaining.erase(m_Remaining.begin());
  Object* made = m_BossSpawnerPrefab.Make({0, Camera::Position().y + kAboveView});
  Spawner* spawner = made ? made->Get<Spawner>() : nullptr;
  if (!spawner) return;
  made->SetParent(GetObject());
  // One prefab serves for all bosses; template, ID and level are filled in from the entry.
  spawner->m_SpawnerObject = Template(AllBossConfigData::Read().GetBossPrefabByID(boss.id));
  spawner->m_ID = boss.id;
  spawner->m_Level = boss.level;
}

// With two bosses, FirstFrame sends the first, the first "BossDead" sends the second, and the next
// one finds the queue empty and calls WinAfter.
void ChallengeLostRingBoss::UpdateNextBoss() { m_Remaining.empty() ? Hub().WinAfter(6) : ActiveBoss(); }
