/*
 * Flies a boss in and then lets its gun table fight: the schedule begins before the flight, hears
 * of the arrival, and is ticked in each step in which fire is allowed and the boss is inside the
 * gate.
 */
#include "combat/bosses/BigBoss.h"

#include "combat/entities/CharacterStates.h"
#include "combat/entities/Spline.h"
#include "combat/weapons/MainPart.h"
#include "engine/Register.h"

REGISTER(BigBoss)

void BigBoss::Battlecry() {
  InitBigBoss();
  SetupRandomPath(_paths);
  m_StateMachine.ChangeState(CharacterAppearState::Instance());
}

void BigBoss::InitBigBoss() {
  IsHoldingFire = IsHideOnRadar = true; // its guns are the targets
  if (m_Collider) m_Collider->SetEnabled(false);
  GetObject()->SetLocalScale(1);
  m_Schedule.Begin(GetTable());
  if (*GetTable().clip) Play(GetTable().clip);
}

void BigBoss::OnAppearing() {
  SendAllEnemiesAway();
  // True in one step only, because it clears the hold on fire that InitBigBoss has set.
  if (!FlyInStep(GetTable().place)) return;
  AppearDoneCallback();
  m_StateMachine.ChangeState(CharacterMovePathState::Instance());
}

void BigBoss::AppearDoneCallback() { m_Schedule.Arrive(); }

void BigBoss::OnWeaponRunning() {
  if (!IsHoldingFire && !IsDead() && !IsOutCamera(GetTable().gate)) AttackBehavior();
}

void BigBoss::AttackBehavior() { m_Schedule.Tick(); }
