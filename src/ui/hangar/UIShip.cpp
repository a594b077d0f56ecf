/*
 * Flies pooled shots with a state machine and gives ships their firing clock. InitBullet loads the
 * speeds and clears the age, a Fire call aims the shot and moves it from waiting into one of two
 * flights, and Destroy hands it back to the pool. InitBullet has to come before the Fire call,
 * because entering a flight copies the base speed into the current one.
 */
#include "ui/hangar/UIShip.h"

#include "combat/weapons/Bullet12ColorController.h"
#include "core/EventManager.h"
#include "core/SimplePool.h"
#include "core/Utilss.h"
#include "engine/Camera.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"
#include "ui/play/PopupMapDetails.h"

REGISTER(UIBullet)
REGISTER(UIShip)

namespace {

constexpr double kLife = 3, kTurnAfter = 0.25;

template <void (UIBullet::*Fly)()>
struct UIBulletFlightState : State<UIBullet> {
  void Enter(UIBullet& bullet) override { bullet.StartSpeed(); }
  void Execute(UIBullet& bullet) override { (bullet.*Fly)(); }
};
struct UIBulletGlobalState : State<UIBullet> {
  void Execute(UIBullet& bullet) override { bullet.OnRunning(); }
};

State<UIBullet> g_Waiting;
UIBulletGlobalState g_Global;
UIBulletFlightState<&UIBullet::OnMovingFoward> g_MoveFoward;
UIBulletFlightState<&UIBullet::OnMovingMainShip4> g_MoveMainShip4;

}

void UIBullet::Created() {
  m_StateMachine.SetCurrentState(&g_Waiting);
  m_StateMachine.SetGlobalState(&g_Global);
}

void UIBullet::InitBullet(double speed, double maxSpeed, double minSpeed, double accel, Picture spriteName,
                          bool isHasTrail) {
  m_Speed = m_BaseSpeed = speed;
  m_MaxSpeed = maxSpeed;
  m_MinSpeed = minSpeed;
  m_Accel = accel;
  m_LifeTime = 0;
  IsChangedDirection = false;
  if (spriteName) m_Image->SetPicture(spriteName);
  m_Trail->SetActive(isHasTrail);
}

void UIBullet::Fire(Vec2 target, State<UIBullet>& flight) {
  m_Direction = (target - Position()).Normalized();
  UpdateFacing();
  m_StateMachine.ChangeState(&flight);
}
void UIBullet::FireTowardTarget(Vec2 target) { Fire(target, g_MoveFoward); }
void UIBullet::FireMainShip4(Vec2 target) { Fire(target, g_MoveMainShip4); }

void UIBullet::SetBullet12Color(int level) {
  if (auto* colors = Get<Bullet12ColorController>()) colors->SetBulletLevel(level);
}

void UIBullet::Reset() { m_StateMachine.ChangeState(&g_Waiting); }
void UIBullet::Destroy() {
  // The callback is copied before it runs, so it may replace m_DestroyCallback without destroying
  // the function that is still executing.
  if (const auto callback = m_DestroyCallback) callback();
  Reset();
  SimplePool::Despawn(GetObject());
}

void UIBullet::TriggerEntered(Trigger& other) {
  if (other.GetObject()->Tag() == "BorderWall") Destroy();
}

void UIBullet::OnRunning() {
  m_LifeTime += Time::Delta;
  if (m_LifeTime >= kLife) Destroy();
}

Vec2 UIBullet::moveToTarget(Vec2 target) {
  const Vec2 way = target - Position();
  m_Direction = way.Normalized();
  // The lower bound is applied first, so the maximum wins if the two conflict. With speed 10,
  // acceleration 20 and a frame of 0.1, the speed becomes 12 and the step 1.2, unless the target
  // is nearer than that.
  m_Speed = std::min(std::max(m_Speed + m_Accel * Time::Delta, m_MinSpeed), m_MaxSpeed);
  return m_Direction * std::min(Time::Delta * m_Speed, way.Length());
}

void UIBullet::OnMovingFoward() {
  SetPosition(Position() + moveToTarget(Position() + m_Direction));
  UpdateFacing();
}

void UIBullet::OnMovingMainShip4() {
  SetPosition(Position() + moveToTarget(Position() + m_Direction));
  // This vector is not normalized: its length is the distance still to go, which caps the next
  // step in moveToTarget and keeps the shot from overshooting the point.
  if (m_LifeTime > kTurnAfter && !IsChangedDirection) m_Direction = Camera::Position() + Vec2{0, 9.6} - Position();
  UpdateFacing();
}

void UIBullet::UpdateFacing() {
  if (!IsRotate) m_Image->GetObject()->SetLocalAngle(-Utilss::AngleBetweenVectors({0, 1}, m_Direction));
}

void UIShip::Init() {
  EventManager::StartListening("StopFire", this, &UIShip::StopFire);
  EventManager::StartListening("ResumeFire", this, &UIShip::ResumeFire);
}

void UIShip::OnRunning() {
  m_CurrentTime += Time::Delta;
  if (m_CurrentTime < m_FireRate) return;
  // The interval is subtracted instead of zeroing the clock, so the surplus counts toward the next
  // shot: at a rate of 1, a clock of 1.02 goes on from 0.02.
  m_CurrentTime -= m_FireRate;
  Shoot();
}

void UIShip::ClearBullet() {
  IsStopFire = true;
  // The list is emptied before the first Destroy, so a destroy callback that changes m_Bullets
  // can't disturb this loop.
  for (const Ref<UIBullet>& bullet : std::exchange(m_Bullets, {}))
    if (bullet) bullet->Destroy();
}

PopupMapDetails* UIShip::GetPopupMapDetails() const {
  return GUIManager::Instance()->Get<PopupMapDetails>(UIID::MAP_DETAILS);
}
