#pragma once

#include "combat/weapons/BurstBullets.h"
#include "combat/weapons/ShootPattern.h"

// Patterns that fire shells which burst. Each says where a shell goes and how it bursts.
class BurstShoot : public CountedPattern {
 public:
  FIELDS(CountedPattern, _BulletScale, _BulletColor)

 protected:
  // A shell, ready to be launched; from the pool of shells, or from that of the gun. Null when it is empty.
  BulletExplode* emitShell(Vec2 at, const char* pool = "BulletExplode");
  bool launch(BulletExplode* shell, Vec2 target, const Burst& burst);
  // One that bends a little and turns to the ship between these seconds.
  bool launchTurning(BulletExplode* shell, Vec2 way, double start, double end, const Burst& burst);

  Vec2 _BulletScale{1, 1};
  Color _BulletColor;
};

// Shells that turn to the ship for a moment.
class SPExplode : public BurstShoot {
 public:
  FIELDS(BurstShoot, _ExplodeType, _ExplodeAmountClone, BulletPrefabName, BulletCloneSprite, _TargetDirect)
  void Shoot() override;

 private:
  BulletExplodeType _ExplodeType = BulletExplodeType::CircleExplode;
  int _ExplodeAmountClone = 4;
  std::string BulletPrefabName = "Bullet_5", BulletCloneSprite = "bullet_14";
  Ref<Object> _TargetDirect;
};

// Straight down, into three.
class BoosMini2ShotPatern2 : public BurstShoot {
 public:
  FIELDS(BurstShoot)
  void Shoot() override;
};

// Into a ring or a spray.
class Boss12ShotPattern1 : public BurstShoot {
 public:
  FIELDS(BurstShoot, _damageRate, _speed, _minSpeed, _maxSpeed, _accelSpeed, _TargetDirect)
  void Shoot() override;

 private:
  double _damageRate = 0.5, _speed = 6, _minSpeed = 0, _maxSpeed = 6, _accelSpeed = 0;
  Ref<Object> _TargetDirect;
};

// The gun's own bullets, at a point that wanders from bullet to bullet.
class SpEnemy203ShootPatern2 : public BurstShoot {
 public:
  FIELDS(BurstShoot, Range, _TargetDirect)
  void Shoot() override;

 protected:
  Vec2 FindAim() const;
  bool launchStar(Vec2 target);
  double Range = 0;
  Ref<Object> _TargetDirect; // none: the player's ship
};

// The same at one point a shot.
class Boss18ShotPatern10_11 : public SpEnemy203ShootPatern2 {
 public:
  FIELDS(SpEnemy203ShootPatern2)
  void Shoot() override;
};

// At the ship or a marker, in any way that a designer likes.
class SpStraightExplode : public BurstShoot {
 public:
  FIELDS(BurstShoot, ExplodeType, ExplodeAmountClone, _ExplodeTime, BulletPrefabName, BulletCloneSprite, damageRate,
         speed, minSpeed, maxSpeed, accelSpeed, TargetDirect, IsFollowPlayer)
  void Shoot() override;

 private:
  BulletExplodeType ExplodeType = BulletExplodeType::CircleExplode;
  int ExplodeAmountClone = 4;
  double _ExplodeTime = 1, damageRate = 0.5, speed = 6, minSpeed = 0, maxSpeed = 6, accelSpeed = 0;
  std::string BulletPrefabName = "Bullet_1", BulletCloneSprite = "bullet_14";
  Ref<Object> TargetDirect;
  bool IsFollowPlayer = false;
};

// From any of its muzzles; the shells turn to the ship for a moment.
class SPStraightMultiPos : public BurstShoot {
 public:
  FIELDS(BurstShoot, _Pos, _TargetDirect, _ExplodeType, _ExplodeAmountClone, _damageRate, _speed, _minSpeed, _maxSpeed,
         _accelSpeed)
  void Shoot() override;

 private:
  std::vector<Ref<Object>> _Pos, _TargetDirect;
  BulletExplodeType _ExplodeType = BulletExplodeType::CircleExplode;
  int _ExplodeAmountClone = 4;
  double _damageRate = 0.5, _speed = 6, _minSpeed = 0, _maxSpeed = 6, _accelSpeed = 0;
};

// A ring and a spiral in turn.
class Boss9ShotPattern3_2 : public BurstShoot {
 public:
  FIELDS(BurstShoot, _GunDir)
  void Shoot() override;

 private:
  Ref<Object> _GunDir;
  int _IndexType = 0;
};
