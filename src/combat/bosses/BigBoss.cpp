#include "combat/bosses/BigBoss.h"

#include "combat/bosses/BossWeapon.h"
#include "combat/entities/CharacterStates.h"
#include "combat/entities/Spline.h"
#include "engine/Camera.h"
#include "engine/Register.h"

REGISTER(BigBoss)

void BigBoss::Battlecry() {
  InitBigBoss();
  SetupRandomPath(_paths);
  m_StateMachine.ChangeState(CharacterAppearState::Instance());
}

void BigBoss::InitBigBoss() {
  _CountWeaponDestroy = 0;
  _BossWeapons.clear();
  for (const Ref<MainPart>& part : m_MainParts) _BossWeapons.emplace_back(part ? part->As<BossWeapon>() : nullptr);
  IsHoldingFire = IsHideOnRadar = true;
  if (m_Collider) m_Collider->SetEnabled(false);
  GetObject()->SetLocalScale(1);
}

void BigBoss::OnAppearing() {
  SendAllEnemiesAway();
  m_MovingTargetPos = Camera::Position() + _AppearPos;
  if (!StepTowards(m_MovingTargetPos) || !IsHoldingFire) return;
  IsHoldingFire = false;
  AppearDoneCallback();
  m_StateMachine.ChangeState(CharacterMovePathState::Instance());
}

void BigBoss::OnWeaponRunning() {
  if (!IsHoldingFire && !IsDead() && !IsOutCamera(6.5)) AttackBehavior();
}

void BigBoss::WeaponOpen(int id, Callback openCallback, int hpPercent, Callback deadCallback) {
  BossWeapon& weapon = *At(_BossWeapons, size_t(id));
  weapon._OpenWeaponDone = std::move(openCallback);
  weapon.Open();
  weapon.TakeHpBar();
  weapon.ActiveStandalone(m_MaxHp * (hpPercent / 100.0));
  weapon.AddDestroyEvent(std::move(deadCallback));
}

void BigBoss::CheckBossDead() {
  if (_CountWeaponDestroy >= _TotalWeaponDie) m_StateMachine.ChangeState(CharacterDeadState::Instance());
}
