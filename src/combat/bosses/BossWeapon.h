#pragma once

#include <string>

#include "combat/weapons/MainPart.h"

// A gun that a boss opens, and that can be shot off. It fires when its boss says so: first the warning, then the shots.
// What differs from gun to gun are its fields, set by the template or by the constructor of a named kind. Its trigger,
// its clips and what turns are those of its own object unless the template says otherwise.
class BossWeapon : public MainPart {
 public:
  FIELDS(MainPart, _PreTimeShot, _SkeletonAnimation, _AnimOpen, _AnimIdle, _AnimShoot, _AnimDie, _IsRotateGun,
         _IsRotateAbove, _SpeedRotate, _SpinSpeed, _IsSteady, _GunTransform)

  void Created() override;
  void Enabled() override;
  void OnRunning() override;
  void TriggerStayed(Trigger& other) override; // hurts the ship that touches it
  void Shut();                                 // how it looks until it opens
  virtual void Open();                         // ends in OpenDone
  void SetTurning(bool isTurning) { _IsRotateGun = isTurning; }
  void Fire() override;
  bool IsFiring() const { return m_Shot.IsRunning(); } // from its warning to the end of the shot
  void Destroy() override;

 protected:
  void OpenDone();
  void Play(const std::string& clip, bool isLooped, Call onEnd = {});

  double _PreTimeShot = 0; // seconds of warning; less than 0 fires in the same step
  Ref<Animator> _SkeletonAnimation;
  std::string _AnimOpen, _AnimIdle, _AnimShoot, _AnimDie;
  bool _IsRotateGun = false;
  bool _IsRotateAbove = false; // turns only while it is above the ship
  double _SpeedRotate = 4;
  double _SpinSpeed = 0;  // degrees a second, without end
  bool _IsSteady = false; // doesn't turn while it shoots, only while it warns
  Ref<Object> _GunTransform;

 private:
  void TellOpened();
  Routine ShootCoroutine();
  RoutineHandle m_Shot;
};
