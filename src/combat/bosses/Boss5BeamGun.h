#pragma once

#include "combat/weapons/MainPart.h"

class LaserController;
class SPLightningLine;

// The big gun of a boss: between its salvos it charges for three seconds and burns a beam. Its boss asks whether the
// beam is ready, and orders it in place of everything else.
class WeaponBoss5BigCenterGun : public MainPart {
 public:
  FIELDS(MainPart, m_LaserController)
  void OnInit() override;
  void OnReloading() override;
  void OnRunning() override;
  void Fire() override;
  void StopFire() override;
  void Destroy() override;
  Vec2 GetFireDirection() override;

  bool IsLaserReady() { return !IsDestroyed() && m_LaserReloadTime <= 0; }
  void PlayStartLaserEffect();

 private:
  void StopLaser();

  Ref<LaserController> m_LaserController;
  Ref<SPLightningLine> m_SPLightingLine; // hurts where the beam runs
  double m_ChargeTime = 0, m_ShootingTime = 0, m_LaserReloadTime = 0;
};
