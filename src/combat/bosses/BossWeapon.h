#pragma once

#include <string>

#include "combat/weapons/MainPart.h"

// A gun that a boss opens, and that can be shot off. It fires when its boss says so: first the warning, then the shots.
class BossWeapon : public MainPart {
 public:
  FIELDS(MainPart, _PreTimeShot, _SkeletonAnimation, _AnimOpen, _AnimIdle, _AnimShoot, _AnimDie, _IsRotateGun,
         _IsRotateAbove, _SpeedRotate, _GunTransform)

  void Enabled() override;
  void EachFrame() override;
  void TriggerStayed(Trigger& other) override; // hurts the ship that touches it
  void Open();
  void Fire() override;
  void Destroy() override;

 private:
  void OpenDone();
  Routine ShootCoroutine();
  void Play(const std::string& clip, bool isLooped, Call onEnd = {});

  double _PreTimeShot = 0; // seconds of warning
  Ref<Animator> _SkeletonAnimation;
  std::string _AnimOpen, _AnimIdle, _AnimShoot, _AnimDie;
  bool _IsRotateGun = false;
  bool _IsRotateAbove = false; // turns only while it is above the ship
  double _SpeedRotate = 4;
  Ref<Object> _GunTransform;
};
