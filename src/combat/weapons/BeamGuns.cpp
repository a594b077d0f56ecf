/*
 * Runs two guns that hurt along a line instead of sending out bullets. The eye laser is a small
 * state machine: PlayStartEffect begins a charge, OnRunning turns it into a burning beam, and
 * EndBeam brings timers, effects and flags back to rest from any state. The lightning gun aims at
 * another part before each shot.
 */
#include "combat/weapons/BeamGuns.h"

#include "combat/enemies/Enemy.h"
#include "combat/weapons/LaserBeams.h"
#include "combat/weapons/LightningPatterns.h"
#include "combat/weapons/ShootPattern.h"
#include "engine/Register.h"
#include "engine/Time.h"

REGISTER(WeaponEyeLaser)
REGISTER(WeaponLightning)

void WeaponEyeLaser::OnInit() {
  m_SPLightingLine = Get<SPLightningLine>();
  if (m_SPLightingLine) m_SPLightingLine->SetLayerMask(SPLightningLine::kShip);
  if (m_LaserController) m_LaserController->ResetLaser();
  EndBeam(true);
}

void WeaponEyeLaser::Enabled() {
  if (m_LaserController) m_LaserController->StopPreCharge();
}

void WeaponEyeLaser::EndBeam(bool isStopped) {
  IsFinishedShoot = IsReadyNextShoot = true;
  IsCharging = IsShooting = false;
  m_ShootingTime = 0;
  if (m_LaserController) {
    m_LaserController->StopLaser();
    m_LaserController->StopPreCharge();
  }
  if (m_Owner) Reload();
  ShowTail(true);
  const auto* owner = dynamic_cast<const Enemy*>(m_Owner.Get());
  // Only a beam that was stopped or reset puts a boss part into "idle1"; one that burned out plays
  // "fly" there too.
  const bool isBossPart = isStopped && owner && owner->IsBossPart;
  PlayGunAnim(isBossPart ? "idle1" : "fly", isBossPart);
}

void WeaponEyeLaser::ShowTail(bool isShown) {
  if (m_Tail) isShown ? m_Tail->Play() : m_Tail->Stop();
}

void WeaponEyeLaser::Fire() {
  // The first call uses up the readiness, and later ones do nothing until EndBeam restores it.
  if (!std::exchange(IsReadyNextShoot, false)) return;
  ShowTail(false);
}

void WeaponEyeLaser::PlayStartEffect() {
  m_ChargeTime = 1;
  IsCharging = true;
  if (m_LaserController) m_LaserController->PlayPreCharge();
}

void WeaponEyeLaser::PlayLaser() {
  DoStartShootEvent();
  IsFinishedShoot = false;
  if (m_LaserController) m_LaserController->PlayLaser();
}

void WeaponEyeLaser::OnRunning() {
  MainPart::OnRunning();
  if (IsHoldingFire || IsDead()) return;
  if (IsCharging) {
    m_ChargeTime -= Time::Delta;
    if (m_ChargeTime > 0) return;
    IsCharging = false;
    IsShooting = true;
    m_ShootingTime = 2;
    PlayLaser();
  } else if (IsShooting) {
    m_ShootingTime -= Time::Delta;
    // The beam is seen for 0.3 seconds before it hurts: the time runs down from 2, and the line
    // shoots each frame once it is below 1.7.
    if (m_ShootingTime > 0 && m_ShootingTime < 1.7 && m_SPLightingLine) m_SPLightingLine->Shoot();
    if (m_ShootingTime > 0) return;
    // The gun is at rest before listeners hear of the end. The other way round, EndBeam would wipe
    // out a new charge begun by a listener.
    EndBeam(false);
    DoShootDoneEvent();
  }
}

void WeaponEyeLaser::StopFire() {
  MainPart::StopFire();
  EndBeam(true);
  DoShootDoneEvent();
}

void WeaponEyeLaser::Reset() {
  MainPart::Reset();
  EndBeam(true);
}

Vec2 WeaponEyeLaser::GetFireDirection() { return -m_Owner->GetObject()->Up(); }

void WeaponLightning::OnInit() {
  m_SPLightningLine = Get<SPLightningLine>();
  if (m_SPLightningLine) m_SPLightningLine->SetLayerMask(SPLightningLine::kShip);
}

void WeaponLightning::Fire() {
  if (!m_EndPointPart) return;
  // Measured anew for each shot, so direction and length fit wherever the two parts are now.
  const Vec2 way = m_EndPointPart->GetGunPos() - GetGunPos();
  SetFireDirection(way);
  if (m_SPLightningLine) m_SPLightningLine->SetLength(way.Length());
  MainPart::Fire();
}
