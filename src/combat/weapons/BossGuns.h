#pragma once

#include "combat/weapons/MainPart.h"

class Line;
class SpLinearLockon;

// The guns of the first bosses, of several enemies and of the towers. Each is the plain gun with a small change: where
// its bullets go, what moves or lights up with a shot. Their patterns stand in the templates.

class WeaponBoss1BigSideGun : public MainPart {
 public:
  FIELDS(MainPart)
};

class WeaponBoss1MiniGun : public MainPart {
 public:
  FIELDS(MainPart)
};

class WeaponBoss2BigCenterGun : public MainPart {
 public:
  FIELDS(MainPart)
};

class WeaponConnector : public MainPart {
 public:
  FIELDS(MainPart)
};

class WeaponEnemy109 : public MainPart {
 public:
  FIELDS(MainPart)
};

class WeaponEnemyMini : public MainPart {
 public:
  FIELDS(MainPart)
};

// Fires along its barrel, from its own place through its muzzle.
class BarrelGun : public MainPart {
 public:
  FIELDS(MainPart)
  Vec2 GetFireDirection() override { return GetGunPos() - Position(); }
};

// Shows with a line where it aims.
class WeaponBoss1BigCenterGun : public BarrelGun {
 public:
  FIELDS(BarrelGun, m_DirectionLaser)
  void OnInit() override;
  void EachFrame() override;
  void Destroy() override;
  void PlayLaserLine();
  void StopLaserLine();

 private:
  Ref<Line> m_DirectionLaser;
  bool IsLightIn = false;
  double m_CurrentLaserWidth = 1;
};

class WeaponBoss1MiniCenterGun : public MainPart {
 public:
  FIELDS(MainPart)
  void Fire() override;
  Vec2 GetFireDirection() override { return -Vec2::Up(); }
};

class WeaponBoss2BigSideGun : public BarrelGun {
 public:
  FIELDS(BarrelGun, m_GunPositions)
  HANDLERS(BarrelGun, Appear) // the clip of what it hides behind
  void OnInit() override;
  void Appear();

 private:
  std::vector<Ref<Object>> m_GunPositions;
};

class WeaponBoss2State1AoeGun : public MainPart {
 public:
  FIELDS(MainPart)
  WeaponBoss2State1AoeGun() { m_ShootAnimName = "shoot"; }
  void OnInit() override;
};

class WeaponBoss2State1MiniGun : public BarrelGun {
 public:
  FIELDS(BarrelGun)
  WeaponBoss2State1MiniGun() { m_ShootAnimName = "shoot"; }
  void OnInit() override;
};

// A turret that follows the ship and fires a second pattern with the first.
class WeaponBoss3CenterGun : public MainPart {
 public:
  FIELDS(MainPart, m_ShootPattern2, _GunShotParent)
  void OnInit() override;
  void OnRunning() override;
  void Fire() override;
  void Destroy() override;

 private:
  Ref<SpLinearLockon> m_ShootPattern2;
  Ref<Object> _GunShotParent; // the turret
};

// Every bullet may leave from another muzzle.
class WeaponBoss3MissileGun : public MainPart {
 public:
  FIELDS(MainPart, m_GunPoss)
  void OnInit() override;
  void Destroy() override;
  Vec2 GetGunPos() override;
  Vec2 GetFireDirection() override { return (GetGunPos() - Position()).Normalized(); }

 private:
  std::vector<Ref<Object>> m_GunPoss;
};

class WeaponBoss5MiniSideGun : public MainPart {
 public:
  FIELDS(MainPart)
  void OnInit() override;
  void Destroy() override;
  Vec2 GetFireDirection() override { return (GetGunPos() - Position()).Normalized(); }
};

// Sweeps from one angle to another while it fires, and back with the next shot.
class WeaponBoss5MiniGun : public BarrelGun {
 public:
  FIELDS(BarrelGun, m_TargetRotate, m_CurrentRotate)
  void OnInit() override;
  void OnRunning() override;
  void Fire() override { StartShoot(); }
  void StartShoot();
  void OnFacingToTarget() override;
  void ActiveStandalone(const BigNumber& maxHP) override;
  void Destroy() override;

 private:
  double m_TargetRotate = 240, m_CurrentRotate = 120; // clockwise
  int m_ShootingState = 0;                            // 0 turning to the start, 1 sweeping
};

// Swings to both sides for as long as its pattern fires.
class WeaponEnemy117 : public BarrelGun {
 public:
  FIELDS(BarrelGun, m_CornerAngle, m_RotatingSpeed)
  void OnInit() override;
  void OnRunning() override;
  void Fire() override;
  void Reset() override;
  void RotateTo(double angle, Call whenThere = {}); // clockwise from up

 private:
  void TurnToNextCorner();

  double m_CornerAngle = 30, m_RotatingSpeed = 60, m_CurrentCornerAngle = 0, m_EndRotatingAngle = 0;
  bool IsRotating = false, IsFiring = false;
  Call m_RotatedCallback;
};

class WeaponEnemy110 : public MainPart {
 public:
  FIELDS(MainPart, m_LeftSideGunPos, m_RightSideGunPos)
  void OnInit() override;

 private:
  std::vector<Ref<Object>> m_LeftSideGunPos, m_RightSideGunPos;
};

class WeaponEnemy117CenterGun : public MainPart {
 public:
  FIELDS(MainPart)
  void ConfigBulletInfo() override;
};

class WeaponEnemy125 : public WeaponEnemy117CenterGun {
 public:
  FIELDS(WeaponEnemy117CenterGun)
};

// A shield that can be broken. It never fires.
class WeaponEnemyShield : public MainPart {
 public:
  FIELDS(MainPart, m_ShieldParticles, m_ShieldBreakEffect)
  void OnInit() override;
  void Fire() override {}
  void Destroy() override;

 private:
  Ref<Particles> m_ShieldParticles, m_ShieldBreakEffect;
};

class WeaponSideEnemy107 : public MainPart {
 public:
  FIELDS(MainPart)
  void Fire() override;
};

// Guns that light up shortly before they are loaded.
class WarningGun : public MainPart {
 public:
  FIELDS(MainPart)

 protected:
  void ReloadWithWarning(double secondsLeft, bool countsExactly);
};

class WeaponBoss3BigSideGun : public WarningGun {
 public:
  FIELDS(WarningGun)
  void OnReloading() override;
  void StopFire() override;
};

class WeaponBoss5BigCenterGun2 : public WarningGun {
 public:
  FIELDS(WarningGun)
  void OnReloading() override { ReloadWithWarning(0.5, true); }
};

class WeaponTower2 : public WarningGun {
 public:
  FIELDS(WarningGun, m_PreEffectTime)
  void OnReloading() override { ReloadWithWarning(m_PreEffectTime, false); }
  Vec2 GetFireDirection() override;

 private:
  double m_PreEffectTime = 0.7;
};

class WeaponTower3 : public WarningGun {
 public:
  FIELDS(WarningGun, m_PreEffectTime, m_FireSparklesEffect)
  void OnReloading() override { ReloadWithWarning(m_PreEffectTime, false); }
  void OnInit() override;

 private:
  double m_PreEffectTime = 0.7;
  Ref<Particles> m_FireSparklesEffect;
};

class WeaponTower4 : public WeaponTower3 {
 public:
  FIELDS(WeaponTower3)
};
