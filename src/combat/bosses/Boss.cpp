#include "combat/bosses/Boss.h"

#include "combat/bosses/GunSchedule.h"
#include "combat/entities/AIController.h"
#include "combat/entities/CharacterStates.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/entities/Spline.h"
#include "combat/weapons/MainPart.h"
#include "core/EnumName.h"
#include "core/EventManager.h"
#include "core/SoundManager.h"
#include "data/CharacterInfo.h"
#include "data/GameData.h"
#include "data/LevelRecords.h"
#include "engine/Camera.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "multiplayer/MatchRecords.h"
#include "profile/MissionEvents.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"

REGISTER(Boss)

namespace {

int LostRingRolls(int boss) { return boss == 3 ? 2 : boss == 4 ? 3 : boss == 5 ? RandomInt(3, 5) : 1; }
int DarkRiseRolls(int level) { return level <= 3 ? RandomInt(1, 3) : level <= 6 ? RandomInt(2, 4) : 3; }

void DropEventRewards(const EventBossReward* table, int rolls, Vec2 position) {
  for (int i = 0; table && i < rolls; ++i)
    if (const auto package = table->GetRandomReward()) Hub().DropInUnits(*package, position);
}

void DropCoopRewards(Vec2 position) {
  const int stage = Hub().coopData ? Hub().coopData->stage : 0;
  Log::Info("Boss drop coop stage = " + std::to_string(stage));
  PlayerProfile& profile = Profile();
  if (stage == 1) ++profile.Stage1_coop_pass;
  if (stage == 2) ++profile.Stage2_coop_pass;
  if (stage == 3) ++profile.Stage3_coop_pass;
  const CoopBossReward* table = GameManager::GameData().GetCoopReward(stage);
  for (int i = 0; table && i < 4; ++i) {
    const auto package = table->GetRandomReward();
    if (!package) continue;
    const int amount = package->GetAmount();
    Log::Info("Item " + EnumName(package->item) + ", amount = " + std::to_string(amount));
    Hub().DropItem(package->item, amount, position, Vec2::FromAngle(RandomFloat(0, 360)), true);
  }
}

}

void Boss::Created() {
  Init();
  m_StateMachine.ChangeState(CharacterWaitState::Instance());
}

void Boss::Init() {
  Enemy::Init();
  IsAI = IsFollowCamera = true;
  m_EnemyType = EnemyType::BOSS;
  Hub().SetActiveWinDetectingCollider(false);
  m_ExplosionPositions.clear();
  if (!m_ExplosionPositionParent) return;
  for (Object* place : m_ExplosionPositionParent->Children()) m_ExplosionPositions.emplace_back(place);
}

void Boss::Deactive() {
  Reset();
  GetObject()->Destroy();
}

void Boss::EnableMovePath(const std::vector<Ref<Spline>>& paths) {
  IsHoldingFire = true;
  GetObject()->SetLocalScale(1);
  SetupRandomPath(paths);
  if (m_Collider) m_Collider->SetEnabled(false);
  m_StateMachine.ChangeState(CharacterAppearState::Instance());
}

void Boss::SendAllEnemiesAway() {
  IngameEntityManager::Instance()->SendMessageToAllEnemy({.Msg = MessageTypes::Msg_MoveOut, .DispatchTime = 0});
}

bool Boss::FlyInStep(Vec2 place) {
  m_MovingTargetPos = Camera::Position() + place;
  return StepTowards(m_MovingTargetPos) && std::exchange(IsHoldingFire, false);
}

Routine Boss::Volley(const GunGroup& group) {
  if (group.volley.empty())
    for (const auto& share : group.guns) FireGun(size_t(share.gun));
  co_await Perform(group.volley);
}

void Boss::FlashAll() {
  if (m_Image) m_Image->Flash();
  for (const Ref<MainPart>& part : m_MainParts)
    if (part) part->Flash();
}

void Boss::TriggerStayed(Trigger& other) {
  if (IngameObject* ship = PlayerOf(other)) ship->OnHit(0, other.Position(), "BossBody");
}

bool Boss::HandleMessage(const Telegram& message) {
  Character::HandleMessage(message);
  if (message.Msg != MessageTypes::Msg_Dead || message.Sender != kStageClear) return true;
  isStageClear = true;
  Dead();
  return true;
}

void Boss::OnHandleGlobalMessage(const Telegram& message) {
  if (message.Msg == MessageTypes::Msg_BossMoveOut) MoveOut();
}

void Boss::OnStartDead() {
  if (std::exchange(_IsDie, true)) return;
  for (const Ref<MainPart>& part : m_MainParts) // nobody aims at what is left of them
    if (part) part->EndStandalone();
  if (m_BossBody) m_BossBody->SetActive(false);
  const PlayMode mode = Profile().GetCurrentPlayMode();
  Hub().Level().Killed.Raise(*this);
  m_EnragePoint = 3; // no more stages
  m_DyingTime = 4;
  m_ExplosionTime = 0;
  m_ExplosionCount = 0;
  if (isStageClear) return;
  if (mode == PlayMode::PM_EVENT_LOST_RING) EventManager::TriggerEvent("BossDead");
  if (mode != PlayMode::PM_COOP) return;
  EventManager::TriggerEvent("ChangeToWait");
  EventManager::TriggerEvent("AddKeyCoop");
}

void Boss::OnDying() {
  OnExploding();
  if (m_DyingTime > 0) {
    m_DyingTime -= Time::Delta;
    FlashAll();
  }
  if (m_DyingTime > 0) return;
  OnDrop();
  Hub().ActiveWinDetectingCollider(Camera::Position() - Vec2::Up());
  Hub().PutEffect("Explosion_7", Position());
  SoundManager::BossExplode();
  Deactive();
  if (Profile().GetCurrentPlayMode() == PlayMode::PM_ALIEN) Hub().SetCheckingWin(true);
}

void Boss::OnExploding() {
  if (m_ExplosionTime < m_ExplosionRate) m_ExplosionTime += Time::Delta;
  if (m_ExplosionTime < m_ExplosionRate) return;
  m_ExplosionTime -= m_ExplosionRate;
  if (m_ExplosionCount < m_ExplosionPositions.size())
    if (const Ref<Object>& place = m_ExplosionPositions[m_ExplosionCount++]) Hub().PutEffect(place->Position(), 3);
  m_IsDeactive = true; // dead for everyone who looks for a target
}

void Boss::OnDrop() {
  Hub().DeadDropItem(this, Position(), 30, true, true);
  const PlayMode mode = Profile().GetCurrentPlayMode();
  if (mode == PlayMode::PM_BOSS_MODE || mode == PlayMode::PM_EVENT_DARK_RISE) Hub().OnBossDead();
  if (mode == PlayMode::PM_BOSS_MODE) {
    if (const auto& match = Hub().GetBossMatchInfo()) Profile().DefeatChallengeBoss(match->world, match->mode);
  } else if (mode == PlayMode::PM_COOP) {
    DropCoopRewards(Position());
  } else if (mode == PlayMode::PM_EVENT_LOST_RING) {
    const int boss = Profile().GetSelectedLostRingBoss();
    DropEventRewards(GameManager::GameData().GetEventLostRingBossReward(boss), LostRingRolls(boss), Position());
  } else if (mode == PlayMode::PM_EVENT_DARK_RISE) {
    const int level = Hub().WEEKLY_EVENT_LEVEL_SELECTED;
    DropEventRewards(GameManager::GameData().GetEventDarkRiseBossReward(level), DarkRiseRolls(level), Position());
  }
  Hub().ForceCheckWin();
}
