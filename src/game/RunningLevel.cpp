/*
 * Keeps the level's clock, asks in each frame whether the level is won, and turns a kill into
 * score, mission progress, experience and perhaps the victory. Created ties the listeners to the
 * two signals, so whoever raises them needs to know none of them. OnBossFalls may set IsDecided,
 * which CalmDown reads to leave the music alone.
 */
#include "game/RunningLevel.h"

#include "combat/enemies/Enemy.h"
#include "combat/entities/IngameEntityManager.h"
#include "core/SoundManager.h"
#include "data/CharacterInfo.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/MapGroup.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "multiplayer/PhotonPlayerExtension.h"
#include "profile/MissionEvents.h"
#include "profile/PlayerProgress.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/play/PanelIngame.h"

REGISTER(RunningLevel)

namespace {

bool IsBoss(const Enemy& enemy) { return enemy.m_EnemyType == EnemyType::BOSS; }

void CountScore(Enemy& enemy) {
  if (enemy.GetMaxHP() > 0) Hub().AddScoresByHP(enemy.GetMaxHP());
}

// A boss returns early and is counted as a boss only, not as a destroyed enemy. A part of a boss
// counts for nothing, or one boss would bring several kills.
void CountForMissions(Enemy& enemy) {
  ProfileManager& missions = *ProfileManager::Instance();
  PlayerProgress& profile = MyProgress();
  if (IsBoss(enemy)) {
    profile.IncreaseKilledBoss(1);
    return missions.NotifIngameQuest(MissionTargetID::DESTROY_ALL, "");
  }
  if (enemy.IsBossPart) return;
  if (Mode().isKillRecorded) profile.AddEndlessEnemyDestroyed(1);
  profile.IncreaseDestroyedEnemy(1);
  if (const CharacterInfo* info = enemy.GetCharacterInfo(); info && MapGroup::IsCounted(info->id))
    missions.NotifIngameQuest(MissionTargetID::DESTROY_ALL, enemy.Name());
  missions.NotifOutsideQuestKillEnemy(enemy.m_EnemyType, 1);
}

void LearnFrom(Enemy& enemy) {
  if (!IsBoss(enemy)) Hub().SaveEnemyExp(enemy.GetEnemyExp());
}

// While the level has a boss, the last ordinary enemy doesn't start the win.
void EndWithTheLast(Enemy& enemy) {
  if (enemy.IsLastEnemy && !Hub().IsHasBoss()) Hub().StartWin();
}

void CalmDown(Enemy& enemy) {
  if (IsBoss(enemy) && !Hub().Level().IsDecided) SoundManager::PlayIngameBG(Mode().sky()); // else the fanfare follows
}

// The fraction is cut off: 99.9 is sent as 99, and 0.4 as 0.
void PublishHealth(double percent) { PhotonPlayerExtension::UpdateInDuel(&PhotonPlayerData::shipHP, int(percent)); }

}

void RunningLevel::Created() {
  for (const auto hear : {CountScore, CountForMissions, LearnFrom, EndWithTheLast, CalmDown}) Killed.Listen(hear);
  ShipHealth.Listen(PublishHealth);
}

void RunningLevel::EachFrame() {
  const bool isFlying = !IsWon && !IsLoss && !IsPreLose; // else a question or the result is open
  if (IsReadyToCountTime && isFlying) m_InStageTime += Time::Delta;
  // Asked even while the clock stands still.
  Hub().OnCheckingWin();
}

// With the last one the level is won, and nothing can take that back: the ship can't be hurt, no hazard comes any more,
// and a ship that was lost a moment before returns without a price.
void RunningLevel::OnBossFalls() {
  // The boss that falls must already count as dead or be off the list, else it would find itself
  // still fighting and the level would stay undecided.
  const auto isFighting = [](IngameObject* enemy) {
    return enemy->GetSubType() == int(EnemyType::BOSS) && !enemy->IsDead();
  };
  if (Mode().isEndless || IsLoss || (m_MapGroup && m_MapGroup->IsMoreToCome())) return;
  if (std::ranges::any_of(IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY), isFighting)) return;
  // Online, a ship that is down isn't brought back here, though the level is still decided.
  // Otherwise the open popups go first, then the ship returns.
  if (IsPreLose && !Mode().isOnline) {
    GUIManager::Instance()->HideAllUIPopup();
    Hub().ReviveCoop();
  }
  IsDecided = true;
  if (PanelIngame* display = GUIManager::Instance()->GetPanelIngame()) display->ActiveSlowMode(false);
}

// The call is taken by value, so that it lives in the routine until the wait is over; a reference
// could outlive what it refers to.
Routine RunningLevel::Wait(double seconds, std::function<void()> call) {
  co_await Seconds(seconds);
  call();
}

// Whatever is neither MAIN nor SUB lands in the core's table.
OrderedMap<int, int64_t>& RunningLevel::Exp(PartType type) {
  return type == PartType::MAIN ? mainExpInStage : type == PartType::SUB ? subExpInStage : coreExpInStage;
}

MachineExp& RunningLevel::ExpForAds(PartType type) {
  return type == PartType::MAIN  ? mainExpInStageForAds
         : type == PartType::SUB ? subExpInStageForAds
                                 : coreExpInStageForAds;
}
