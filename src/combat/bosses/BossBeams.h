#pragma once

#include "combat/weapons/PhasedBeams.h"

// The beams of single bosses.

// A beam that hurts only when it has reached its full width.
class Boss8LaserTakeDamage : public LaserTakeDamage {
 public:
  FIELDS(LaserTakeDamage, _TimeAppear)
  void Fire() override;
  void StopFire() override;

 private:
  Routine OnFire();
  double _TimeAppear = 1;
};

class Boss9LaserTakeDamage : public Boss8LaserTakeDamage {
 public:
  FIELDS(Boss8LaserTakeDamage)
};

// Three beams. The two at the sides swing, open or closed.
class Boss8ShotPattern1 : public PhasedBeams {
 public:
  FIELDS(PhasedBeams, _TimeAppear)
  Boss8ShotPattern1() : PhasedBeams(1.5, 4, 0) {}
  void Shoot() override;

 private:
  Routine Swing(double from, double to);
  void TurnSides(double angle);
  double _TimeAppear = 1, _RotateTime = 1.4;
};

class Boss9ShotPattern1 : public PhasedBeams {
 public:
  FIELDS(PhasedBeams)
  Boss9ShotPattern1() : PhasedBeams(1.2, 2, 0) {}
};

// Two beams from the eyes. The head turns to the ship or rolls while they burn.
class SPHalloweenWeapon2 : public PhasedBeams {
 public:
  FIELDS(PhasedBeams, _HeadAnimator)
  SPHalloweenWeapon2() : PhasedBeams(1, 3, 0.3) {}
  void OnPreFireDone() override;
  void StopBeams() override;

 private:
  Ref<Animator> _HeadAnimator;
};

// A stream of fire: hurts the ship that stands in it.
class Boss4Gun1Damage : public Component {
 public:
  FIELDS(Component)
  void SetDamage(const BigNumber& damage) { _Damage = damage; }
  void TriggerStayed(Trigger& other) override;

 private:
  BigNumber _Damage = 1;
};

// One beam that is thrown back by the edges of the screen: from the gun to one side, to the other, and out beyond the
// first. Its corners are a little higher or lower with each shot.
class LaserBoss20 : public BeamPattern {
 public:
  FIELDS(BeamPattern, animator, lineRenderer, Points, IsLeftLaser, TargetLayer, _FireEffect, _PrefireTime, _ShootTime,
         _DamagePercent)
  void Created() override;
  void FirstFrame() override;
  void EachFrame() override;
  void Shoot() override { Start(ShootCoroutine()); }
  void StopBeams() override { StopAll(); }
  void StopAll();

 private:
  Routine ShootCoroutine();
  void SetPoints();
  void UpdatePoint();
  void Show(const char* clip, double width, bool isBurning);
  void CheckRaycast(Vec2 start, Vec2 end);

  Ref<Animator> animator;
  Ref<Line> lineRenderer;
  std::vector<Ref<Object>> Points; // the muzzle and three corners
  bool IsLeftLaser = false, IsRaycast = false;
  uint32_t TargetLayer = 1 << 8 | 1 << 13;
  Ref<Particles> _FireEffect;
  double _PrefireTime = 1.2, _ShootTime = 1.5, _DamagePercent = 100;
  BigNumber damage;
};

// Shows an attack that is an object of its own, such as a stream of fire.
class Boss4ShotPattern3 : public ShootPattern {
 public:
  FIELDS(ShootPattern, _BulletParticle, _TimeAttack)
  void Shoot() override { Start(OnShoot()); }
  void StopShot() override { Stop(); }
  void Disabled() override { Stop(); }
  void Reset() override;
  void Stop();

 protected:
  double _TimeAttack = 0;

 private:
  Routine OnShoot();
  Ref<Object> _BulletParticle;
};

class SP1Boss24 : public Boss4ShotPattern3 {
 public:
  FIELDS(Boss4ShotPattern3)
  SP1Boss24() { _TimeAttack = 1.6; }
};
