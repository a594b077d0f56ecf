#include "game/RunningLevel.h"

#include "combat/enemies/Enemy.h"
#include "core/SoundManager.h"
#include "core/Yielders.h"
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

REGISTER(RunningLevel)

namespace {

bool IsBoss(const Enemy& enemy) { return enemy.m_EnemyType == EnemyType::BOSS; }

void CountScore(Enemy& enemy) {
  if (enemy.GetMaxHP() > 0) Hub().AddScoresByHP(enemy.GetMaxHP());
}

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

void EndWithTheLast(Enemy& enemy) {
  if (enemy.IsLastEnemy && !Hub().IsHasBoss()) Hub().StartWin();
}

void CalmDown(Enemy& enemy) {
  if (IsBoss(enemy)) SoundManager::PlayIngameBG(Mode().sky());
}

void PublishHealth(double percent) { PhotonPlayerExtension::UpdateInDuel(&PhotonPlayerData::shipHP, int(percent)); }

}

void RunningLevel::Created() {
  for (const auto hear : {CountScore, CountForMissions, LearnFrom, EndWithTheLast, CalmDown}) Killed.Listen(hear);
  ShipHealth.Listen(PublishHealth);
}

void RunningLevel::EachFrame() {
  const bool isFlying = !IsPause && !IsWon && !IsLoss && !IsPreLose; // else a question or the result is open
  if (IsReadyToCountTime && isFlying) m_InStageTime += Time::Delta;
  if (!IsPause) Hub().OnCheckingWin();
}

Routine RunningLevel::Wait(double seconds, std::function<void()> call) {
  co_await Yielders::InFight(seconds);
  call();
}

OrderedMap<int, int64_t>& RunningLevel::Exp(PartType type) {
  return type == PartType::MAIN ? mainExpInStage : type == PartType::SUB ? subExpInStage : coreExpInStage;
}

MachineExp& RunningLevel::ExpForAds(PartType type) {
  return type == PartType::MAIN  ? mainExpInStageForAds
         : type == PartType::SUB ? subExpInStageForAds
                                 : coreExpInStageForAds;
}
