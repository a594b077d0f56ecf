#pragma once

#include "combat/weapons/SingleFilePatterns.h"

class Spline;

// Patterns whose bullets leave along one way and turn to the player's ship for a while, or follow a path.
class TurningShoot : public CountedPattern {
 public:
  FIELDS(CountedPattern, _BulletScale)

 protected:
  struct Turn {
    Vec2 from, way;
    Vec2 range;                // bends the way
    double start = 0, end = 0; // the seconds between which it turns to the ship
    bool followsCamera = true; // as the description says, else not at all
    bool isTurning = true;     // else it only bends
  };
  static Vec2 Bent(bool isSideways, bool isUpright, double range); // a random bend; upright wins
  bool fireTurning(const Turn& shot);                              // false when the pool is empty

  Vec2 _BulletScale{1, 1};
};

// With a random bend.
class SPShootMoveRotate : public TurningShoot {
 public:
  FIELDS(TurningShoot, _GunDir, _IsRangeX, _IsRangeY, _RangeDelta, _TimeStart, _TimeEnd, _WaitFinishShot)
  void Shoot() override;
  Vec2 GetFireDirection() override;

 private:
  Ref<Object> _GunDir;
  bool _IsRangeX = false, _IsRangeY = false; // y wins
  double _RangeDelta = 0, _TimeStart = 0, _TimeEnd = 0, _WaitFinishShot = 0.1;
};

// Upwards and to one side, from any of its muzzles.
class Boss4ShotPattern5 : public TurningShoot {
 public:
  FIELDS(TurningShoot, _Side, _Pos)
  void Shoot() override;

 private:
  int _Side = 0;
  std::vector<Ref<Object>> _Pos;
};

// Towards a marker; the three differ in how they bend and when they turn.
class Boss8ShotPattern3 : public TurningShoot {
 public:
  FIELDS(TurningShoot, _DirBegin, _TimeStartFollow, _TimeEndFollow)
  void Shoot() override;

 protected:
  virtual Vec2 Bend();
  Ref<Object> _DirBegin;
  double _TimeStartFollow = 0.1, _TimeEndFollow = 1;
};

class Boss9ShotPattern2 : public Boss8ShotPattern3 {
 public:
  FIELDS(Boss8ShotPattern3)
  Boss9ShotPattern2() { _TimeStartFollow = 0.5, _TimeEndFollow = 0.8; }

 protected:
  Vec2 Bend() override;
};

class Boss9ShotPattern4 : public Boss8ShotPattern3 {
 public:
  FIELDS(Boss8ShotPattern3)
  Boss9ShotPattern4() { _TimeStartFollow = 0.3, _TimeEndFollow = 2; }

 protected:
  Vec2 Bend() override { return {}; }
};

// In pairs.
class BossMini1Wp3ShootPattern : public TurningShoot {
 public:
  FIELDS(TurningShoot, Pos1, Pos2, Dir1, Dir2)
  void Shoot() override;

 private:
  Ref<Object> Pos1, Pos2, Dir1, Dir2;
};

// From all muzzles in turn, each with a marker of its own.
class SPBulletTrailMultiPos : public TurningShoot {
 public:
  FIELDS(TurningShoot, GunPos, GunDir, IsRangeX, IsRangeY, RangeDelta, TimeStart, TimeEnd, DelayFire, WaitFinishShot)
  void Shoot() override { Start(OnShoot()); }

 protected:
  Routine OnShoot();
  std::vector<Ref<Object>> GunPos, GunDir;
  bool IsRangeX = false, IsRangeY = false; // y wins
  double RangeDelta = 0, TimeStart = 0, TimeEnd = 0, DelayFire = 0, WaitFinishShot = 0.1;
};

// From all of them at once.
class SPBoss17Weapon4 : public SPBulletTrailMultiPos {
 public:
  FIELDS(SPBulletTrailMultiPos)
  SPBoss17Weapon4() { WaitFinishShot = 0; }
};

class SPBoss17Weapon5 : public Boss14ShootPatern1 {
 public:
  FIELDS(Boss14ShootPatern1)
};

// Two streams side by side. Each of them reports the shot.
class Boss12ShotPattern3 : public TurningShoot {
 public:
  FIELDS(TurningShoot, GunPos, GunDir)
  void Shoot() override;

 private:
  std::vector<Ref<Object>> GunPos, GunDir;
};

// Each bullet of a shot has a muzzle of its own.
class Boos7ShotPatern4 : public TurningShoot {
 public:
  FIELDS(TurningShoot, _GunPos)
  void Shoot() override;
  Vec2 GetFireDirection() override { return -Vec2::Up(); }

 private:
  std::vector<Ref<Object>> _GunPos;
};

// Along its paths, one for each shot.
class SPMovePath : public CountedPattern {
 public:
  Vec2 _BulletScale{1, 1};
  double _WaitFinishShoot = 0;
  FIELDS(CountedPattern, paths, _BulletScale, _WaitFinishShoot)
  void Shoot() override { Start(OnShoot()); }

 private:
  Routine OnShoot();
  std::vector<Ref<Spline>> paths;
  size_t _IndexPath = 0;
};
