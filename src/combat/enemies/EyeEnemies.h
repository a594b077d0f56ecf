#pragma once

#include "combat/enemies/Enemy.h"

// Hovering eyes. Before a shot an eye turns its lower side to the ship; then its lasers charge and burn while it stands
// still and sweeps slowly towards the ship.
class EyeEnemy : public Enemy {
 public:
  FIELDS(Enemy)

  void Created() override;
  void InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                         int level) override;
  void InitWeaponPart(const PartInfos& partInfos, int level) override;
  void Battlecry() override;
  void OnRunning() override;
  void Fire() override;
  void MoveOut() override;
  void OnStartDead() override;

 protected:
  EyeEnemy(double sweep, double sweepSpeed) : m_Sweep(sweep), m_SweepSpeed(sweepSpeed) {}
  bool IsAiming() const;
  int m_TotalFiringGun = 0;
  bool IsLeaving = false; // after the shot that is running

 private:
  void FireLasers();
  void StartSweep();
  void OnLaserDone();

  double m_Sweep, m_SweepSpeed; // degrees, and degrees a second
  double m_SweepLeft = 0;       // clockwise
};

// Also serves a boss as one of its eyes, which sleeps until it is needed.
class Enemy121 : public EyeEnemy {
 public:
  FIELDS(EyeEnemy)
  Enemy121() : EyeEnemy(20, 15) {}

  void Battlecry() override;
  void OnStartHover() override;
  void OnRotating() override;
  void OnWeaponRunning() override;
  void OnChangeEnragePoint(int point) override;
  void StopFire() override;
  void ResumeFire() override;
  void Sleep();
  void WakeUp();
  void SpeedUp(); // halves the reload times
  bool IsFinishedShoot() const;
  bool IsBusy() const { return IsAiming() || m_TotalFiringGun > 0; } // with a shot, from its aim to its end
  void HideEye();

 private:
  bool IsSleeping = false, IsPauseGun = false;
};

class Enemy123 : public EyeEnemy {
 public:
  FIELDS(EyeEnemy)
  Enemy123() : EyeEnemy(30, 30) {}
};
