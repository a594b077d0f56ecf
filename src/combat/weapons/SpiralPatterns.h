#pragma once

#include "combat/weapons/ShootPattern.h"

// Patterns that turn from line to line: rings, spirals, and fans on the arms of a spiral.

// Whole rings, each a little further round than the last.
class SPCircleShoot : public ShootPattern {
 public:
  int m_TotalWave = 1;
  double m_StartAngle = 0, _WaitFinishShoot = 0;
  bool _IsRandomStartAngle = false; // for each ring
  Vec2 _BulletScale{1, 1};
  FIELDS(ShootPattern, m_TotalWave, m_StartAngle, _IsRandomStartAngle, _BulletScale, _WaitFinishShoot)
  void Shoot() override { Start(ShotCoroutine()); }
  void ConfigBullet(Bullet& bullet) override;

 private:
  Routine ShotCoroutine();
};

// One bullet after the other, turning away from the fire direction.
class SPSpiralShoot : public ShootPattern {
 public:
  double _StartAngle = 0, _ShiftAngle = 5, _BetweenDelay = 0.2, _WaitFinishShot = 0.1;
  bool _IsReverse = false; // the next shot turns the other way
  Vec2 _BulletScale{1, 1};
  FIELDS(ShootPattern, _StartAngle, _ShiftAngle, _BetweenDelay, _IsReverse, _BulletScale, _WaitFinishShot)
  void Shoot() override { Start(ShotCoroutine()); }

 private:
  Routine ShotCoroutine();
};

// Several arms at once, pass after pass.
class SPSpiralMultiShoot : public ShootPattern {
 public:
  int _SpiralWayNum = 8, _totalWay = 1;
  double _BetweenDelay = 0.05, _StartAngle = 0, _ShiftAngle = -5, _WaitFinishShot = 0.1;
  bool _IsRandomStartAngle = false, _IsReverse = false; // for each pass
  Vec2 _BulletScale{1, 1};
  FIELDS(ShootPattern, _SpiralWayNum, _BetweenDelay, _IsRandomStartAngle, _StartAngle, _ShiftAngle, _totalWay,
         _BulletScale, _IsReverse, _WaitFinishShot)
  void Shoot() override { Start(ShotCoroutine()); }

 private:
  Routine ShotCoroutine();
  int spiralWayIndex = 0; // the arm of the next bullet, also from pass to pass
};

// A fan on each arm.
class SPSpiralMultiNwayShot : public ShootPattern {
 public:
  int _SpiralWayNum = 3, _WayNum = 2;
  double _StartAngle = 180, _ShiftAngle = 5, _BetweenAngle = 30, _NextLineDelay = 0.1, _WaitFinishShoot = 0;
  bool _IsReverse = false;
  FIELDS(ShootPattern, _SpiralWayNum, _WayNum, _StartAngle, _ShiftAngle, _BetweenAngle, _NextLineDelay, _IsReverse,
         _WaitFinishShoot)
  void Shoot() override { Start(ShotCoroutine()); }

 private:
  Routine ShotCoroutine();
};

// Fans with as many ways as the gun has bullets.
class SPNWayShoot : public ShootPattern {
 public:
  bool isFixDirect = false; // angles from straight down, else from straight up
  int m_TotalWay = 1;       // fans
  double m_ShiftAngle = 13.5, _NextLineDelay = 0.3, _Offset = 0;
  bool _IsLock = false; // each bullet is aimed at the player's ship
  FIELDS(ShootPattern, isFixDirect, m_TotalWay, m_ShiftAngle, _NextLineDelay, _IsLock, _Offset)
  void Shoot() override { Start(ShotCoroutine()); }

 private:
  Routine ShotCoroutine();
};

// A spray around the fire direction.
class SPRandomSpiralShoot : public ShootPattern {
 public:
  FIELDS(ShootPattern)
  void Shoot() override { Start(ShotCoroutine()); }

 private:
  Routine ShotCoroutine();
};

// Fans of bullets that fly in waves.
class SPSinWaveBulletNwayShot : public ShootPattern {
 public:
  int _WayNum = 1;
  double _CenterAngle = 180, _WaveRangeSize = 120, _WaveSpeed = 25, _BetweenAngle = 20, _NextLineDelay = 0.1;
  bool _IsLock = false, _IsFixDirect = false; // centred on the player's ship, or on the marker
  Ref<Object> _FireDirect;
  FIELDS(ShootPattern, _WayNum, _CenterAngle, _WaveRangeSize, _WaveSpeed, _BetweenAngle, _NextLineDelay, _IsLock,
         _FireDirect, _IsFixDirect)
  void Shoot() override { Start(ShotCoroutine()); }

 private:
  Routine ShotCoroutine();
};
