#pragma once

#include "combat/weapons/MainPart.h"

class LaserController;
class SPLightningLine;

// A gun whose beam hurts where its pattern's line runs. Its owner orders a shot with Fire and PlayStartEffect; the gun
// charges, burns and reports the end of the shot.
class WeaponEyeLaser : public MainPart {
 public:
  FIELDS(MainPart, m_LaserController, m_Tail)
  void OnInit() override;
  void Enabled() override;
  void Fire() override;
  void OnRunning() override;
  void StopFire() override;
  void Reset() override;
  Vec2 GetFireDirection() override; // along its owner's lower side
  void PlayStartEffect();
  void PlayLaser();
  void ShowTail(bool isShown);

 private:
  void EndBeam(bool isStopped);

  Ref<LaserController> m_LaserController;
  Ref<SPLightningLine> m_SPLightingLine;
  Ref<Particles> m_Tail; // between shots
  double m_ChargeTime = 1, m_ShootingTime = 3;
  bool IsCharging = false, IsShooting = false, IsReadyNextShoot = true;
};

// Sends lightning to another part of its owner.
class WeaponLightning : public MainPart {
 public:
  FIELDS(MainPart, m_EndPointPart)
  void OnInit() override;
  void Fire() override;

 private:
  Ref<MainPart> m_EndPointPart;
  Ref<SPLightningLine> m_SPLightningLine;
};
