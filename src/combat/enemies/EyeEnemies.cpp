/*
 * Runs the cycle of an eye that hovers, turns to the ship, and sweeps its lasers. Fire starts the
 * turn, and FireLasers counts the lasers and slows the turning down. A gun's start event then sets
 * m_SweepLeft, which OnRunning uses up, and its done event leads back to hovering or out of the
 * fight. While m_TotalFiringGun is above 0, no new attack begins and MoveOut is put off. Enemy121
 * can also be put to sleep and woken.
 */
#include "combat/enemies/EyeEnemies.h"

#include "combat/entities/AIController.h"
#include "combat/entities/CharacterStates.h"
#include "combat/entities/Spline.h"
#include "combat/weapons/BeamGuns.h"
#include "core/Utilss.h"
#include "data/CharacterInfo.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/Shortcuts.h"

REGISTER(EyeEnemy)
REGISTER(Enemy121)
REGISTER(Enemy123)

namespace {

constexpr double kQuickTurn = 240; // degrees a second

}

void EyeEnemy::Created() {
  Init();
  IsAI = true;
  m_EnemyType = EnemyType::MEDIUM;
}

void EyeEnemy::InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                                 int level) {
  Enemy::InitSpecification(maxHp, damage, speed, maxSpeed, accel, level);
  m_TotalFiringGun = 0;
  m_SweepLeft = 0;
  m_RotateSpeed = kQuickTurn; // the last life may have ended in a slow sweep
  IsLeaving = false;
}

void EyeEnemy::InitWeaponPart(const PartInfos& partInfos, int level) {
  Enemy::InitWeaponPart(partInfos, level);
  for (const Ref<MainPart>& gun : m_MainParts) {
    gun->AddStartShootEvent([this] { StartSweep(); });
    gun->AddShootDoneEvent([this] { OnLaserDone(); });
  }
}

void EyeEnemy::Battlecry() {
  IsFollowCamera = true;
  m_StateMachine.ChangeState(CharacterHoverState::Instance());
}

void EyeEnemy::OnRunning() {
  Enemy::OnRunning();
  // Takes one frame's worth off the sweep and keeps its sign: with most at 1.2, a rest of -2
  // becomes -0.8 and then 0.
  const double most = m_RotateSpeed * Time::Delta, step = std::clamp(m_SweepLeft, -most, most);
  m_SweepLeft -= step;
  GetObject()->Rotate(-step);
}

bool EyeEnemy::IsAiming() const { return m_StateMachine.isInState(CharacterRotatingState::Instance()); }

void EyeEnemy::Fire() {
  // IsAiming covers the time between the start of the turn and the shot, when the count is still
  // 0.
  if (!IsAI || m_TotalFiringGun > 0 || IsAiming()) return;
  ReloadAll();
  RotateTo(Position() - PlayerPosition(), 2, [this] { FireLasers(); });
}

void EyeEnemy::FireLasers() {
  for (const Ref<MainPart>& gun : m_MainParts) {
    WeaponEyeLaser* laser = gun ? gun->As<WeaponEyeLaser>() : nullptr;
    if (!laser) continue;
    // Counted before Fire, so that a gun's report of its end has something to take off.
    ++m_TotalFiringGun;
    laser->PlayGunAnim("fly2", false);
    laser->Fire();
    laser->PlayStartEffect();
  }
  m_RotateSpeed = m_SweepSpeed;
  m_StateMachine.ChangeState(CharacterWaitState::Instance());
}

void EyeEnemy::StartSweep() {
  // The side is chosen once, when the shot starts; a ship that crosses over doesn't turn the sweep
  // round.
  const bool isLeft = Utilss::isLeft(Position(), Position() + GetObject()->Up(), PlayerPosition());
  m_SweepLeft = isLeft ? m_Sweep : -m_Sweep;
}

void EyeEnemy::OnLaserDone() {
  m_RotateSpeed = kQuickTurn;
  m_SweepLeft = 0;
  m_TotalFiringGun = std::max(m_TotalFiringGun - 1, 0); // a held gun reports a shot that it never began
  // A boss's part stays in its state here, and neither hovers nor leaves by itself.
  if (IsBossPart || IsDeactive()) return;
  m_StateMachine.ChangeState(IsLeaving ? static_cast<State<Character>*>(CharacterMoveOutState::Instance())
                                       : CharacterHoverState::Instance());
}

void EyeEnemy::MoveOut() {
  // The lasers finish first; OnLaserDone then reads IsLeaving and sends it out.
  if (m_TotalFiringGun > 0)
    IsLeaving = true;
  else
    Enemy::MoveOut();
}

void EyeEnemy::OnStartDead() {
  Enemy::OnStartDead();
  ShakeCamera(0.075);
}

void Enemy121::Battlecry() {
  // Undoes Sleep as well, so an eye that was asleep enters with its collider and guns on.
  IsAI = true;
  IsSleeping = false;
  m_Collider->SetEnabled(true);
  IsUsingFacingMoveInHover = true;
  ResumeFire();
  EyeEnemy::Battlecry();
}

void Enemy121::OnStartHover() {
  m_HoverMinOffsetCameraY = 3;
  m_HoverMaxOffsetCameraY = 5;
  EyeEnemy::OnStartHover();
}

void Enemy121::OnRotating() {
  // A stop of the fire also holds a turn that has begun; it goes on after ResumeFire.
  if (!IsPauseGun) EyeEnemy::OnRotating();
}

void Enemy121::OnWeaponRunning() {
  if (!IsSleeping) EyeEnemy::OnWeaponRunning();
}

void Enemy121::OnChangeEnragePoint(int point) {
  if (IsBossPart) return;
  if (point != 2) return EyeEnemy::OnChangeEnragePoint(point);
  m_EnragePoint = point;
  // It doesn't leave at once but when a laser is done. Fire doesn't look at IsLeaving, so an idle
  // eye still shoots once before it goes.
  IsLeaving = true;
}

void Enemy121::StopFire() {
  EyeEnemy::StopFire();
  IsPauseGun = true;
}

void Enemy121::ResumeFire() {
  EyeEnemy::ResumeFire();
  IsPauseGun = false;
}

void Enemy121::Sleep() {
  StopFire();
  IsSleeping = true;
  m_Collider->SetEnabled(false);
  m_StateMachine.ChangeState(CharacterWaitState::Instance());
}

void Enemy121::WakeUp() {
  IsAI = IsInSideCamera = IsUsingFacingMoveInHover = true;
  // Sleep may have cut off a slow sweep.
  m_RotateSpeed = kQuickTurn;
  IsSleeping = false;
  m_Collider->SetEnabled(true);
  ResumeFire();
  m_StateMachine.ChangeState(CharacterWaitState::Instance());
}

void Enemy121::SpeedUp() {
  for (const Ref<MainPart>& gun : m_MainParts) gun->ChangeReloadTime(gun->GetReloadTime() * 0.5);
}

// Without a first gun this stays false.
bool Enemy121::IsFinishedShoot() const { return Gun(0) && Gun(0)->IsShotFinished(); }

void Enemy121::HideEye() {
  if (MainPart* eye = Gun(0)) eye->PlayGunAnim("idle2", true);
}
