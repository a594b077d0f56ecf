#pragma once

#include "combat/weapons/BurstPatterns.h"
#include "combat/weapons/FanPatterns.h"
#include "combat/weapons/SpiralPatterns.h"
#include "combat/weapons/TurningPatterns.h"

// Patterns that are named after the enemy whose guns have them.

// Spread evenly, in random order.
class Enemy126Shoot : public TurningShoot {
 public:
  FIELDS(TurningShoot)
  void Shoot() override;
};

class Enemy129ShootPattern1 : public CountedPattern {
 public:
  double m_RangeRotate = 15; // to each side of the marker
  FIELDS(CountedPattern, m_RangeRotate, _Dir)
  void Shoot() override;

 protected:
  Ref<Object> _Dir;
};

class Enemy161ShotPattern : public Enemy129ShootPattern1 {
 public:
  FIELDS(Enemy129ShootPattern1)
  Enemy161ShotPattern() { m_RangeRotate = 0.3; }
};

class Enemy146ShotPatern : public TurningShoot {
 public:
  FIELDS(TurningShoot, _Pos, _Target)
  void Shoot() override;

 private:
  Ref<Object> _Pos, _Target;
};

class Enemy150ShotPattern : public TurningShoot {
 public:
  FIELDS(TurningShoot)
  void Shoot() override;
};

class Enemy184ShootPartern : public TurningShoot {
 public:
  FIELDS(TurningShoot, _TargetDirect)
  void Shoot() override;

 private:
  Ref<Object> _TargetDirect;
};

// Shells towards a marker, which burst into a spray or a ring.
class Enemy175ShootPattern : public BurstShoot {
 public:
  FIELDS(BurstShoot, _TargetDirect)
  void Shoot() override;

 protected:
  virtual const Burst& GetBurst() const;
  Ref<Object> _TargetDirect;
};

class Enemy176ShootPattern : public Enemy175ShootPattern {
 public:
  FIELDS(Enemy175ShootPattern)

 protected:
  const Burst& GetBurst() const override;
};

class Enemy177ShootPattern : public Enemy175ShootPattern {
 public:
  FIELDS(Enemy175ShootPattern)
  void Shoot() override;
};

class BossMini9ShotPatern1 : public Enemy175ShootPattern {
 public:
  FIELDS(Enemy175ShootPattern)

 protected:
  const Burst& GetBurst() const override;
};

class Enemy112ShotPattern : public SPEnemy112Shoot {
 public:
  FIELDS(SPEnemy112Shoot)
};

// Fans that follow the ship from bullet to bullet.
class Enemy150ShotPattern1 : public SPNWayShoot {
 public:
  FIELDS(SPNWayShoot)
  Enemy150ShotPattern1() { _IsLock = true; }
};

class Enemy150ShotPattern2 : public SPNWayPattern {
 public:
  FIELDS(SPNWayPattern)
  void Shoot() override { Start(FollowingFans()); }

 private:
  Routine FollowingFans();
};

class BossMini2ShotPatern1 : public BoosMini2ShotPatern1 {
 public:
  FIELDS(BoosMini2ShotPatern1)
};

class BossMini2ShotPatern2 : public BoosMini2ShotPatern2 {
 public:
  FIELDS(BoosMini2ShotPatern2)
};

class BossMini2ShotPatern3 : public BoosMini2ShotPatern3 {
 public:
  FIELDS(BoosMini2ShotPatern3)
};

// From any of its muzzles towards that one's marker.
class BossMini5ShotPatern3 : public TurningShoot {
 public:
  FIELDS(TurningShoot, _GunPos, _GunDir, _IsRangeX, _IsRangeY, _RangeDelta, _TimeStart, _TimeEnd)
  void Shoot() override;

 private:
  std::vector<Ref<Object>> _GunPos, _GunDir;
  bool _IsRangeX = false, _IsRangeY = false; // y wins
  double _RangeDelta = 0, _TimeStart = 0, _TimeEnd = 0;
};

// A muzzle lights up with each of its bullets.
class FlashingShoot : public TurningShoot {
 public:
  FIELDS(TurningShoot, _GunPos, _GunDir, _PrefireEffect)
  void Shoot() override { Start(OnShoot()); }
  void Reset() override; // the lights go out with the gun
  void StopEffect();

 protected:
  virtual bool FireNext() = 0; // false when the pool is empty
  size_t LightAny();           // of the muzzles
  void PlayEffect(size_t muzzle);

  std::vector<Ref<Object>> _GunPos, _GunDir;
  std::vector<Ref<Particles>> _PrefireEffect; // by muzzle

 private:
  Routine OnShoot();
};

class Boss9ShotPattern3 : public FlashingShoot {
 public:
  FIELDS(FlashingShoot)

 protected:
  bool FireNext() override;
};

// Straight down.
class BossNew1Wp2ShootPattern : public FlashingShoot {
 public:
  FIELDS(FlashingShoot)

 protected:
  bool FireNext() override;
};

class BossNew1Wp4ShootPattern : public BossNew1Wp2ShootPattern {
 public:
  FIELDS(BossNew1Wp2ShootPattern)
};

// Pairs that open outwards and turn to the ship.
class BossNew1Wp3ShootPattern : public FlashingShoot {
 public:
  FIELDS(FlashingShoot)

 protected:
  bool FireNext() override;
};
