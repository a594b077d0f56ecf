#pragma once

#include "combat/weapons/Bullet.h"
#include "data/BulletInfo.h"

enum class BulletExplodeType { SpiralMultiExplode, CircleExplode, RandomExplode, PaintExplode };

// How a bullet bursts, and into what.
struct Burst {
  BulletExplodeType type = BulletExplodeType::CircleExplode;
  int amount = 4;
  Name pool = "Bullet_1", sprite = "bullet_14"; // of the fragments
  double fuse = 1, longestFuse = 0;             // seconds; drawn between the two when the second is greater

  // The fragments' own numbers. Without a damage rate they hit and fly as the bullet did.
  double damageRate = 0, speed = 0, minSpeed = 0, maxSpeed = 0, accel = 0;

  int ways = 1; // of a spiral
  double shiftAngle = -5, delay = 0.03;
  Name figure = ""; // of a painted burst, see PaintFigure
};

// A shell that stops and bursts at the end of its fuse. Its fragments are described by the shell, since the gun may be
// gone by then.
class BulletExplode : public Bullet {
 public:
  FIELDS(Bullet, _BaseParticle)
  void InitBullet(const BigNumber& damage, double speed, double maxSpeed, double minSpeed, double accel,
                  double accelTurn, BulletType type, ::IngameType targetType, const std::string& spriteName, int side,
                  int criticalChance, int criticalDamage) override;
  void Reset() override;
  void OnRunning() override;
  void SetColor(Color color);                          // of its glow
  virtual void SetupBulletExplode(const Burst& burst); // lights the fuse

 protected:
  virtual void OnFuseEnd();
  void DescribeFragments();
  Routine Spread(Vec2 at);        // all fragments
  bool Throw(Vec2 at, int index); // one of them; false when its pool is empty

  Burst m_Burst;
  BulletInfo m_Fragments;

 private:
  Routine Explode();
  Routine Paint(Vec2 at);
  double AngleOf(int fragment) const; // clockwise from straight up
  Bullet* Fragment(Vec2 at);

  double _CountdownTime = 0; // of the fuse; 0 without one
  double m_StartAngle = 0;   // of a ring
  int spiralWayIndex = 0;    // the way of the next fragment, also from salvo to salvo
  Ref<Particles> _BaseParticle;
};

// A star that goes on flying while it throws its salvos.
class Bullet_8 : public BulletExplode {
 public:
  int _SpiralWayNum = 8, _bulletNum = 18, _totalWay = 1;
  double _BetweenDelay = 0.05, _ShiftAngle = -5, m_FireRate = 0.2;
  FIELDS(BulletExplode, m_CoreParticle, _SpiralWayNum, _bulletNum, _totalWay, _BetweenDelay, _ShiftAngle, m_FireRate)
  void InitBullet(const BigNumber& damage, double speed, double maxSpeed, double minSpeed, double accel,
                  double accelTurn, BulletType type, ::IngameType targetType, const std::string& spriteName, int side,
                  int criticalChance, int criticalDamage) override;
  void Reset() override;

 protected:
  void OnFuseEnd() override;

 private:
  Routine Shoot();
  Ref<Object> m_CoreParticle;
};

// Bursts with the end of its second life, which runs at double pace.
class Bullet_29 : public BulletExplode {
 public:
  FIELDS(BulletExplode)
  void EachFrame() override;
  void Execute2() override;
  void SetupBulletExplode(const Burst& burst) override;
};
