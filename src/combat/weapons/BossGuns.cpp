/*
 * Gives boss and enemy guns their own aiming, swinging, warnings and firing effects on top of
 * MainPart. Effects hang on callbacks from the patterns, for each bullet or for the end of a shot,
 * and so keep time with the shooting. Guns that turn do so step by step in OnRunning, and two of
 * them fire only once they have reached a starting angle. Several override Destroy to put out
 * effects or pictures of their own.
 */
#include "combat/weapons/BossGuns.h"

#include "combat/weapons/MultiGunPatterns.h"
#include "combat/weapons/SingleFilePatterns.h"
#include "core/Utilss.h"
#include "data/BulletInfo.h"
#include "engine/Animator.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"

REGISTER(WeaponBoss1BigSideGun)
REGISTER(WeaponBoss1MiniGun)
REGISTER(WeaponBoss2BigCenterGun)
REGISTER(WeaponConnector)
REGISTER(WeaponEnemy109)
REGISTER(WeaponEnemyMini)
REGISTER(BarrelGun)
REGISTER(WeaponBoss1BigCenterGun)
REGISTER(WeaponBoss1MiniCenterGun)
REGISTER(WeaponBoss2BigSideGun)
REGISTER(WeaponBoss2State1AoeGun)
REGISTER(WeaponBoss2State1MiniGun)
REGISTER(WeaponBoss3CenterGun)
REGISTER(WeaponBoss3MissileGun)
REGISTER(WeaponBoss5MiniSideGun)
REGISTER(WeaponBoss5MiniGun)
REGISTER(WeaponEnemy117)
REGISTER(WeaponEnemy110)
REGISTER(WeaponEnemy117CenterGun)
REGISTER(WeaponEnemy125)
REGISTER(WeaponEnemyShield)
REGISTER(WeaponSideEnemy107)
REGISTER(WarningGun)
REGISTER(WeaponBoss3BigSideGun)
REGISTER(WeaponBoss5BigCenterGun2)
REGISTER(WeaponTower2)
REGISTER(WeaponTower3)
REGISTER(WeaponTower4)

namespace {

// The angle at which an object's lower end points along a way.
double Hanging(Vec2 way) { return way.Angle() - 180; }

// Rounding down also brings in negative angles: -90 becomes 270, and 450 becomes 90.
double BroughtInto360(double angle) { return angle - 360 * std::floor(angle / 360); }

}

void WeaponBoss1BigCenterGun::OnInit() {
  OnEachBullet([this] { PlayAnimFire(); });
  m_RotationSpeed = 0.8;
  if (m_DirectionLaser) m_DirectionLaser->SetSorting("Front", 0);
  StopLaserLine();
}

void WeaponBoss1BigCenterGun::EachFrame() {
  MainPart::EachFrame();
  if (!IsLightIn) return;
  // The width is also the timer: it starts at 1.5 and loses 1 per second, so the line thins out
  // and is gone after a second and a half.
  m_CurrentLaserWidth -= Time::Delta;
  if (m_CurrentLaserWidth <= 0) return StopLaserLine();
  if (m_DirectionLaser) m_DirectionLaser->Width = m_DirectionLaser->EndWidth = m_CurrentLaserWidth;
}

void WeaponBoss1BigCenterGun::PlayLaserLine() {
  IsLightIn = true;
  m_CurrentLaserWidth = 1.5;
  if (m_DirectionLaser) m_DirectionLaser->SetEnabled(true);
}

void WeaponBoss1BigCenterGun::StopLaserLine() {
  IsLightIn = false;
  if (m_DirectionLaser) m_DirectionLaser->SetEnabled(false);
}

void WeaponBoss1BigCenterGun::Destroy() {
  StopLaserLine();
  MainPart::Destroy();
}

void WeaponBoss1MiniCenterGun::Fire() {
  Reload();
  if (m_ShootPattern) m_ShootPattern->Shoot();
}

void WeaponBoss2BigSideGun::OnInit() {
  if (auto* pattern = Get<SPBoss2BigSideShoot>()) pattern->SetGunPosisitions(m_GunPositions);
  OnEachBullet([this] { PlayGunAnim("shoot", false); });
  if (m_PartSprite) m_PartSprite->ShowImage(false);
}

void WeaponBoss2BigSideGun::Appear() {
  if (m_PartSprite) m_PartSprite->ShowImage(true);
}

// In place of the muzzle flash.
void WeaponBoss2State1AoeGun::OnInit() {
  if (m_ShootPattern) m_ShootPattern->SetBulletAppearCallback([this] { PlayAnimFire(); });
}

void WeaponBoss2State1MiniGun::OnInit() {
  OnEachBullet([this] { PlayAnimFire(); });
}

void WeaponBoss3CenterGun::OnInit() {
  if (m_ShootPattern2) Connect(*m_ShootPattern2);
}

void WeaponBoss3CenterGun::OnRunning() {
  MainPart::OnRunning();
  if (!_GunShotParent) return;
  // The barrel's lower end follows the player: a way with Angle 180 wants an angle of 0.
  const double wanted = Hanging(PlayerPosition() - _GunShotParent->Position());
  _GunShotParent->SetAngle(Utilss::TurnedBy(_GunShotParent->Angle(), wanted, Time::Delta * 5));
}

void WeaponBoss3CenterGun::Fire() {
  if (IsDead()) return;
  MainPart::Fire();
  if (m_ShootPattern2) m_ShootPattern2->Shoot();
}

void WeaponBoss3CenterGun::Destroy() {
  MainPart::Destroy();
  // Fire starts this pattern directly, so its running routines are stopped here too, or a shot
  // under way could outlast the gun.
  if (m_ShootPattern2) m_ShootPattern2->StopRoutines();
}

void WeaponBoss3MissileGun::OnInit() {
  OnEachBullet([this] { PlayHeadGunEffect(); });
  AddShootDoneEvent([this] { StopHeadGunEffect(); });
}

void WeaponBoss3MissileGun::Destroy() {
  MainPart::Destroy();
  StopHeadGunEffect();
}

Vec2 WeaponBoss3MissileGun::GetGunPos() {
  if (m_GunPoss.empty()) return MainPart::GetGunPos();
  // Picked at random on each call, so two calls in a row may name different muzzles. The upper
  // bound is left out, which keeps the index inside the list.
  return m_GunPoss[size_t(RandomInt(0, int(m_GunPoss.size())))]->Position();
}

void WeaponBoss5MiniSideGun::OnInit() {
  OnEachBullet([this] { PlayHeadGunEffect(); });
}

void WeaponBoss5MiniSideGun::Destroy() {
  MainPart::Destroy();
  if (m_PartSprite) m_PartSprite->ShowImage(false);
}

void WeaponBoss5MiniGun::OnInit() {
  if (m_ShootPattern)
    m_ShootPattern->AddShotDoneCallback([this] {
      // Swaps the ends of the sweep. With m_CurrentRotate -60 and m_TargetRotate 60 the gun turns
      // to 60, fires and sweeps to -60; after the swap the next shot starts at -60 and sweeps to
      // 60. This relies on the two being opposites.
      m_CurrentRotate = m_TargetRotate;
      m_TargetRotate = -m_TargetRotate;
    });
  if (m_PartSprite) m_PartSprite->GetAnimator()->Speed = 0;
}

void WeaponBoss5MiniGun::StartShoot() {
  IsFinishedShoot = false;
  m_ShootingState = 0;
}

void WeaponBoss5MiniGun::OnRunning() {
  MainPart::OnRunning();
  if (IsFinishedShoot) return;
  const bool isSweeping = m_ShootingState == 1;
  const double wanted = isSweeping ? -m_TargetRotate : -m_CurrentRotate;
  SetAngle(Utilss::TurnedBy(Angle(), wanted, Time::Delta * (isSweeping ? 1 : 2)));
  // Firing starts within two degrees of the starting angle, not at an exact match. During the
  // sweep there is nothing more to decide, since Fire must run once per shot.
  if (isSweeping || std::abs(BroughtInto360(Angle()) - BroughtInto360(m_TargetRotate)) > 2) return;
  m_ShootingState = 1;
  MainPart::Fire();
}

void WeaponBoss5MiniGun::OnFacingToTarget() {
  // Aims only between shots; during one, OnRunning owns the angle and the two would pull against
  // each other.
  if (!IsFinishedShoot || !m_Target) return;
  SetAngle(Utilss::TurnedBy(Angle(), Hanging(m_Target->Position() - Position()), Time::Delta * m_RotationSpeed));
}

void WeaponBoss5MiniGun::ActiveStandalone(const BigNumber& maxHP) {
  MainPart::ActiveStandalone(maxHP);
  if (!m_PartSprite) return;
  m_PartSprite->GetAnimator()->Speed = 1;
  PlayGunAnim("1", false, [this] { PlayGunAnim("idle", true); });
}

void WeaponBoss5MiniGun::Destroy() {
  MainPart::Destroy();
  if (m_PartSprite) m_PartSprite->ShowImage(false);
}

// Only the swinging hears of the pattern's end.
void WeaponEnemy117::OnInit() {
  IsFiring = IsRotating = false;
  m_RotatedCallback = nullptr;
  // Clearing the flag doesn't stop the gun at once: it finishes its way to the corner, and
  // TurnToNextCorner then sends it back to 0.
  if (m_ShootPattern) m_ShootPattern->SetShotDoneCallback([this] { IsFiring = false; });
}

void WeaponEnemy117::Fire() {
  if (IsFiring) return;
  IsFiring = true;
  m_CurrentCornerAngle = m_CornerAngle;
  // Shooting waits until the first corner is reached. With a corner angle of 30 the goals are 30,
  // then -30 and 30 in turn for as long as the pattern runs.
  RotateTo(m_CornerAngle, [this] {
    MainPart::Fire();
    TurnToNextCorner();
  });
}

void WeaponEnemy117::TurnToNextCorner() {
  if (!IsFiring) return RotateTo(0);
  RotateTo(m_CurrentCornerAngle, [this] { TurnToNextCorner(); });
  m_CurrentCornerAngle = m_CurrentCornerAngle == m_CornerAngle ? -m_CornerAngle : m_CornerAngle;
}

void WeaponEnemy117::RotateTo(double angle, Call whenThere) {
  IsRotating = true;
  m_EndRotatingAngle = BroughtInto360(angle);
  m_RotatedCallback = std::move(whenThere);
}

void WeaponEnemy117::OnRunning() {
  MainPart::OnRunning();
  if (!IsRotating) return;
  // The local angle aims at the negative of the goal, and remainder picks the shorter way round. A
  // goal of -30 is kept as 330; from a local angle of 350 that leaves 40 degrees, past 360 to 30,
  // not 320 backwards.
  const double left = std::remainder(-m_EndRotatingAngle - GetObject()->LocalAngle(), 360),
               step = m_RotatingSpeed * Time::Delta;
  GetObject()->Rotate(std::clamp(left, -step, step));
  // The distance was taken before this frame's turn, so arrival is noticed one frame after the
  // last step.
  if (std::abs(left) > 0.0002) return;
  // The state is cleared and the callback moved out before the call, because the callback itself
  // uses RotateTo; clearing afterwards would erase the new goal.
  IsRotating = false;
  if (const Call call = std::exchange(m_RotatedCallback, nullptr)) call();
}

void WeaponEnemy117::Reset() {
  MainPart::Reset();
  GetObject()->SetLocalAngle(0);
}

void WeaponEnemy110::OnInit() {
  auto* pattern = dynamic_cast<SPEnemy110Shoot*>(m_ShootPattern.Get());
  if (!pattern) return Log::Error(Name() + " needs the pattern SPEnemy110Shoot");
  pattern->SetLeftSideGunPos(m_LeftSideGunPos);
  pattern->SetRightSideGunPos(m_RightSideGunPos);
}

void WeaponEnemy117CenterGun::ConfigBulletInfo() {
  MainPart::ConfigBulletInfo();
  m_BulletInfo->bulletShape = BulletShape::SQUARE;
}

void WeaponEnemyShield::OnInit() {
  IsHasExplosionEffect = false;
  if (m_ShieldParticles) m_ShieldParticles->Play();
}

void WeaponEnemyShield::Destroy() {
  MainPart::Destroy();
  if (m_ShieldParticles) m_ShieldParticles->Stop();
  if (m_ShieldBreakEffect) m_ShieldBreakEffect->Play();
}

void WeaponSideEnemy107::Fire() {
  m_FireDirection = -Vec2::Up();
  MainPart::Fire();
}

void WarningGun::ReloadWithWarning(double secondsLeft, bool countsExactly) {
  const double before = m_CurrentReloadTime;
  MainPart::OnReloading();
  const bool isPassed = m_CurrentReloadTime < secondsLeft || (countsExactly && m_CurrentReloadTime == secondsLeft);
  // Plays in the one frame that crosses the mark: with 1 second as the mark, going from 1.01 to
  // 0.99 warns and the next frame doesn't. A reload that starts at or below the mark gives no
  // warning.
  if (before > secondsLeft && isPassed) PlayPrefireEffect();
}

void WeaponBoss3BigSideGun::OnReloading() {
  // While fire is held the reload still counts down, but without announcing a shot.
  if (IsHoldingFire)
    MainPart::OnReloading();
  else
    ReloadWithWarning(1, true);
}

void WeaponBoss3BigSideGun::StopFire() {
  MainPart::StopFire();
  // A warning may already be playing when the gun is told to stop.
  StopPrefireEffect();
}

Vec2 WeaponTower2::GetFireDirection() { return (PlayerPosition() - Position()).Normalized(); }

void WeaponTower3::OnInit() {
  OnEachBullet([this] {
    if (m_FireSparklesEffect) m_FireSparklesEffect->Play();
  });
}
