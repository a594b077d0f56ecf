/*
 * Declares the components that aim and send these volleys; the fields hold the geometry, and Shoot
 * starts the volley. Classes under CountedPattern have a bullet count fixed on their first frame,
 * while those under ShootPattern alone ask the gun for it at each shot. Some override
 * GetFireDirection or GetGunPos, which fireFollowing in the base class reads.
 */
#pragma once

#include "combat/weapons/ShootPattern.h"

class Animator;

// Patterns that send their bullets one after another. They differ in where a bullet starts, where it is aimed and
// how it flies. Fields named _Dir, Dir, _TargetDirect are markers that the gun's template places.

class Boos4ShotPatern1 : public CountedPattern {
 public:
  // A distance to either side of _Dir, not an angle.
  double m_RangeRotate = 12;
  Ref<Object> _Dir;
  FIELDS(CountedPattern, m_RangeRotate, _Dir)
  void Shoot() override;
};

class Boos7ShotPatern2 : public ShootPattern {
 public:
  FIELDS(ShootPattern)
  void Shoot() override;
  // Read by fireFollowing for the first heading. It is not normalised, so its length is the
  // distance to the player.
  Vec2 GetFireDirection() override { return PlayerPosition() - Position(); }
};

class Boos7ShotPatern3 : public ShootPattern {
 public:
  Ref<Object> Dir;
  FIELDS(ShootPattern, Dir)
  void Shoot() override;
  Vec2 GetFireDirection() override { return Dir->Position() - Position(); }
};

class Boos7ShotPatern5 : public Boos7ShotPatern3 {
 public:
  FIELDS(Boos7ShotPatern3)
  void Shoot() override;
};

class SPBoss3MissileShoot : public CountedPattern {
 public:
  // Each bullet draws a value between minus and plus this one and gets it along with its downward
  // direction.
  double m_RangeRotate = 10;
  FIELDS(CountedPattern, m_RangeRotate)
  void Shoot() override;
};

class SPBoss5MiniSideGunShoot : public ShootPattern {
 public:
  double m_RotatingHalfChasingSpeed = 120;
  FIELDS(ShootPattern, m_RotatingHalfChasingSpeed)
  void Shoot() override;
};

class BoosMini2ShotPatern1 : public CountedPattern {
 public:
  std::vector<Ref<Object>> _GunTransform;
  Vec2 _BulletScale{1, 1};
  FIELDS(CountedPattern, _GunTransform, _BulletScale)
  void Shoot() override;

 private:
  Routine ShootCoroutine();
  // The muzzle of the next shot. It is kept from shot to shot and, unlike the list, is not among
  // the FIELDS.
  size_t _IndexGun = 0;
};

class BoosMini2ShotPatern3 : public CountedPattern {
 public:
  std::vector<Ref<Object>> _GunTransform;
  Vec2 _BulletScale{1, 1};
  FIELDS(CountedPattern, _GunTransform, _BulletScale)
  void Shoot() override;
};

// Sends its whole volley in one go, so the fire rate plays no part.
class SPEnemy111Shoot : public ShootPattern {
 public:
  FIELDS(ShootPattern)
  void Shoot() override;
};

class SPEnemy110Shoot2 : public ShootPattern {
 public:
  FIELDS(ShootPattern)
  void Shoot() override;
  void ConfigBullet(Bullet& bullet) override;
};

class SPStraight : public CountedPattern {
 public:
  Vec2 _BulletScale{1, 1};
  // Needed when both flags below are false; otherwise it may be missing.
  Ref<Object> _TargetDirect;
  bool IsShootWithRange = false, IsShootWithRangeWay = false;
  double Range = 0;
  FIELDS(CountedPattern, _BulletScale, _TargetDirect, IsShootWithRange, IsShootWithRangeWay, Range)
  void Shoot() override;
};

class SPStraight2 : public ShootPattern {
 public:
  Vec2 _BulletScale{1, 1};
  // Must be set: unlike SPStraight, this pattern has no other aim to fall back on.
  Ref<Object> _TargetDirect;
  double Range = 0;
  Ref<Animator> WpAnimator;
  FIELDS(ShootPattern, _BulletScale, _TargetDirect, Range, WpAnimator)
  void Shoot() override { Start(OnShoot()); }

 private:
  Routine OnShoot();
};

class SPStraightShoot2 : public CountedPattern {
 public:
  FIELDS(CountedPattern)
  void Shoot() override;
};

class SPStraightShoot3 : public ShootPattern {
 public:
  FIELDS(ShootPattern)
  void Shoot() override;
};

// Behaves as its base class and only adds a name to register.
class SPBoss5MiniGunShoot : public SPStraightShoot3 {
 public:
  FIELDS(SPStraightShoot3)
};

class SPStraightShoot4 : public ShootPattern {
 public:
  FIELDS(ShootPattern)
  void Shoot() override;
};

class SpLinearLockon : public ShootPattern {
 public:
  Vec2 _BulletScale{1, 1};
  FIELDS(ShootPattern, _BulletScale)
  void Shoot() override;
  // Keeps the muzzle that others ask for at the object itself, where Shoot starts its bullets.
  Vec2 GetGunPos() override { return Position(); }
};

class SPRandomAimingShoot : public ShootPattern {
 public:
  Vec2 BulletScale{1, 1};
  FIELDS(ShootPattern, BulletScale)
  void Shoot() override;
};

class Boss14ShootPatern4 : public ShootPattern {
 public:
  Vec2 BulletScale{1, 1};
  FIELDS(ShootPattern, BulletScale)
  void Shoot() override;
};

class Boss8ShotPattern4 : public SPStraight {
 public:
  FIELDS(SPStraight)
};

class Boss9ShotPattern4_2 : public CountedPattern {
 public:
  Vec2 _BulletScale{1, 1};
  FIELDS(CountedPattern, _BulletScale)
  void Shoot() override;
};

// A volley from several muzzles at a time, each at its own marker.
class Boss14ShootPatern1 : public CountedPattern {
 public:
  Vec2 _BulletScale{1, 1};
  // Paired by index: bullet j goes from _Pos[j] to _TargetDirect[j], so there must be a marker for
  // each muzzle.
  std::vector<Ref<Object>> _Pos, _TargetDirect;
  FIELDS(CountedPattern, _BulletScale, _Pos, _TargetDirect)
  void Shoot() override;
};
