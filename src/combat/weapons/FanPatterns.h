#pragma once

#include "combat/weapons/ShootPattern.h"

// Patterns whose bullets leave at fixed angles from one another: fans, rings, spirals and cones.

// Four bullets at right angles, turning with the gun.
class SP4WayShoot : public ShootPattern {
 public:
  FIELDS(ShootPattern)
  void Shoot() override;
};

// Bullets that curve away, one a frame.
class SPArcShoot : public ShootPattern {
 public:
  FIELDS(ShootPattern)
  void Shoot() override { Start(OnArcFiring()); }

 private:
  Routine OnArcFiring();
};

// A cone in one frame, around the fire direction.
class SPConeShoot1 : public ShootPattern {
 public:
  bool IsFixedBulletAmount = false;
  int m_FixedBulletAmount = 6;
  double m_AngleBetweenFire = 5;
  FIELDS(ShootPattern, IsFixedBulletAmount, m_FixedBulletAmount, m_AngleBetweenFire)
  void Shoot() override;
  int GetBulletAmount() override { return IsFixedBulletAmount ? m_FixedBulletAmount : ShootPattern::GetBulletAmount(); }
};

class SPSatelliteConeShoot : public SPConeShoot1 {
 public:
  FIELDS(SPConeShoot1)
};

// A cone of fixed width with staggered starts.
class SPConeShoot2 : public ShootPattern {
 public:
  int m_AngleRatio = 1; // the whole width, in tens of degrees
  FIELDS(ShootPattern, m_AngleRatio)
  void Shoot() override;
};

// Two rings that fly out, come back and spiral in.
class SPEnemy116CircleShoot : public ShootPattern {
 public:
  double m_StartAngle = 0;
  FIELDS(ShootPattern, m_StartAngle)
  void Shoot() override { Start(OnShooting()); }

 private:
  Routine OnShooting();
};

// A four-armed spiral, one bullet at a time.
class SPBoss5BigCenterGunShoot2 : public ShootPattern {
 public:
  double m_ShiftAngle = 10;
  FIELDS(ShootPattern, m_ShiftAngle)
  void Shoot() override { Start(OnFourWayShoot()); }

 private:
  Routine OnFourWayShoot();
};

// Lines of bullets that fly in waves.
class SPEnemy112Shoot : public ShootPattern {
 public:
  int _WayNum = 4;
  double _CenterAngle = 180, _WaveRangeSize = 40, _WaveSpeed = 10, _BetweenAngle = 10, _NextLineDelay = 0.1;
  FIELDS(ShootPattern, _WayNum, _CenterAngle, _WaveRangeSize, _WaveSpeed, _BetweenAngle, _NextLineDelay)
  void Shoot() override { Start(ShotCoroutine()); }

 private:
  Routine ShotCoroutine();
};

// Whole fans, line after line.
class SPNWayPattern : public ShootPattern {
 public:
  int _WayNum = 5;
  double _CenterAngle = 180, _BetweenAngle = 10, _NextLineDelay = 0.1, _WaitFinishShoot = 0;
  bool _IsLock = false; // centred on the player's ship
  Vec2 _BulletScale{1, 1};
  FIELDS(ShootPattern, _WayNum, _CenterAngle, _BetweenAngle, _NextLineDelay, _WaitFinishShoot, _IsLock, _BulletScale)
  void Shoot() override { Start(ShotCoroutine()); }

 protected:
  Routine ShotCoroutine();
};

// The same, centred on the gun's fire direction.
class SPNWayLockPattern : public SPNWayPattern {
 public:
  FIELDS(SPNWayPattern)
  void Shoot() override;
};

// One fan laid out bullet by bullet; the bullets brake, turn to the player's ship and go on.
class SPNWayPattern2 : public ShootPattern {
 public:
  int _WayNum = 5; // only whether it is odd or even counts
  double _CenterAngle = 180, _BetweenAngle = 10;
  Vec2 _BulletScale{1, 1};
  FIELDS(ShootPattern, _WayNum, _CenterAngle, _BetweenAngle, _BulletScale)
  void Shoot() override;
};

// Fans that swing to and fro.
class SPWaving4WayShoot : public ShootPattern {
 public:
  enum class FireDirection { Down, Up, Follow };
  int m_WayNum = 1;
  double _NextLineDelay = 0.075, _WaveRangeSize = 45, _BetweenAngle = 20, _WaveSpeed = 5, _WaitFinishShoot = 0;
  Vec2 _BulletScale{1, 1};
  FireDirection _FireDirection = FireDirection::Down;
  FIELDS(ShootPattern, m_WayNum, _NextLineDelay, _WaveRangeSize, _BetweenAngle, _WaveSpeed, _WaitFinishShoot,
         _BulletScale, _FireDirection)
  void Shoot() override { Start(OnWaving4WayShoot()); }
  Vec2 GetFireDirection() override;

 private:
  Routine OnWaving4WayShoot();
};

// The swinging line of a boss's gun, always downwards.
class Boos7ShotPatern1 : public ShootPattern {
 public:
  int m_WayNum = 1; // only whether it is odd or even counts
  FIELDS(ShootPattern, m_WayNum)
  void Shoot() override;
};

// One bullet a step, each turned further than the last, also from shot to shot.
class SPRotatingShoot : public ShootPattern {
 public:
  double m_StartAngle = 60, m_ShiftAngle = 10, m_Angle = 0;
  FIELDS(ShootPattern, m_ShiftAngle, m_Angle)
  void Shoot() override;

 protected:
  int m_CurrentAngleIndex = 0;
};

// Begins again at its own first angle in each life of its gun.
class SPTurnCircleShoot : public SPRotatingShoot {
 public:
  FIELDS(SPRotatingShoot, m_StartAngle)
  SPTurnCircleShoot() { m_StartAngle = 0; }
  void Reset() override { m_CurrentAngleIndex = 0; }
  void ConfigBullet(Bullet& bullet) override;
};

// Two spirals at once, one clockwise and one against it. Each of them reports the shot as done.
class SPMixSpiralMultiShoot : public ShootPattern {
 public:
  int _SpiralWayNum = 3;
  double _BetweenDelay = 0.05, _StartAngle = 0, _ShiftAngle = -5;
  Vec2 _BulletScale{1, 1};
  FIELDS(ShootPattern, _SpiralWayNum, _BetweenDelay, _StartAngle, _ShiftAngle, _BulletScale)
  void Shoot() override;

 private:
  Routine Spiral(double turn);
};
