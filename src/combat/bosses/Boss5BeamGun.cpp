/*
 * Takes the beam of a big gun through charge, burn and pause, each with a countdown of its own.
 * The boss asks IsLaserReady and then calls PlayStartLaserEffect. OnRunning counts the charge and
 * the burn, StopLaser ends the burn and sets the pause, and OnReloading counts that down. Ordinary
 * fire is refused while the beam charges or burns.
 */
#include "combat/bosses/Boss5BeamGun.h"

#include "combat/entities/AIController.h"
#include "combat/weapons/LaserBeams.h"
#include "combat/weapons/LightningPatterns.h"
#include "engine/Register.h"
#include "engine/Time.h"

REGISTER(WeaponBoss5BigCenterGun)

namespace {

constexpr double kCharge = 3, kBurn = 2, kHarmless = 0.3, kPause = 6; // seconds

}

void WeaponBoss5BigCenterGun::OnInit() {
  OnEachBullet([this] { PlayHeadGunEffect(); });
  m_RotationSpeed = 0.8;
  FaceToTarget(AIController::Instance()->FindingPlayer());
  m_SPLightingLine = Get<SPLightningLine>();
  if (m_SPLightingLine && m_SPLightingLine.Get() != m_ShootPattern.Get()) Connect(*m_SPLightingLine);
  if (m_SPLightingLine) m_SPLightingLine->SetLayerMask(SPLightningLine::kShip);
  if (m_LaserController) {
    m_LaserController->ResetLaser();
    m_LaserController->SetMinSize(2);
    m_LaserController->SetMaxSize(2.5);
  }
  m_ChargeTime = 0;
  // This also sets the pause, so the first beam is not ready at once.
  StopLaser();
}

void WeaponBoss5BigCenterGun::OnReloading() {
  MainPart::OnReloading();
  if (m_LaserReloadTime > 0) m_LaserReloadTime -= Time::Delta;
}

void WeaponBoss5BigCenterGun::PlayStartLaserEffect() {
  // Another order during a beam would start the charge over. The pause is not checked here; the
  // caller has to ask IsLaserReady first.
  if (m_ChargeTime > 0 || m_ShootingTime > 0) return;
  m_ChargeTime = kCharge;
  if (m_LaserController) m_LaserController->PlayPreCharge();
}

void WeaponBoss5BigCenterGun::OnRunning() {
  MainPart::OnRunning();
  if (m_ChargeTime > 0) {
    m_ChargeTime -= Time::Delta;
    if (m_ChargeTime > 0) return;
    m_ShootingTime = kBurn;
    DoStartShootEvent();
    if (m_LaserController) m_LaserController->PlayLaser();
  } else if (m_ShootingTime > 0) {
    m_ShootingTime -= Time::Delta;
    if (m_ShootingTime <= 0) return StopLaser();
    // The first 0.3 seconds do no harm: of the 2 seconds, fewer than 1.7 must be left before Shoot
    // is called.
    if (m_ShootingTime < kBurn - kHarmless && m_SPLightingLine) m_SPLightingLine->Shoot();
  }
}

void WeaponBoss5BigCenterGun::StopLaser() {
  m_ShootingTime = 0;
  m_LaserReloadTime = kPause;
  if (m_LaserController) {
    m_LaserController->StopLaser();
    m_LaserController->StopPreCharge();
  }
  Reload();
}

void WeaponBoss5BigCenterGun::Fire() {
  if (m_ChargeTime <= 0 && m_ShootingTime <= 0) MainPart::Fire();
}

void WeaponBoss5BigCenterGun::StopFire() {
  MainPart::StopFire();
  StopLaser();
  DoShootDoneEvent();
}

void WeaponBoss5BigCenterGun::Destroy() {
  MainPart::Destroy();
  // StopLaser ends the burn but leaves the charge as it is, so that is cleared here.
  m_ChargeTime = 0;
  StopLaser();
  if (m_PartSprite) m_PartSprite->ShowImage(false);
}

Vec2 WeaponBoss5BigCenterGun::GetFireDirection() { return GetGunPos() - Position(); }
