#pragma once

#include "combat/weapons/Bullet.h"

// Bullets that differ in their looks. A tail is a Trail in the template.

class Bullet_5 : public Bullet {
 public:
  FIELDS(Bullet, m_BulletTail)
  void SetTailColor(Color color);
  void SetTailTime(double seconds);

 private:
  Ref<Trail> m_BulletTail;
};

// Has a picture for each shape that a gun may ask for.
class Bullet_7 : public Bullet {
 public:
  std::vector<Picture> m_ShapeTexture2Ds; // by BulletShape
  FIELDS(Bullet, m_ShapeTexture2Ds)
  void SetBulletShape(BulletShape shape) override;
};

// Its particles rest while it is off the screen.
class Bullet_9 : public Bullet {
 public:
  FIELDS(Bullet)
  void Reset() override;
  void OnRunning() override;

 private:
  bool isPlayingParticle = false;
};

// Lives for a moment only.
class Bullet_16 : public Bullet {
 public:
  FIELDS(Bullet)
  void InitBullet(const BigNumber& damage, double speed, double maxSpeed, double minSpeed, double accel,
                  double accelTurn, BulletType type, ::IngameType targetType, const std::string& spriteName, int side,
                  int criticalChance, int criticalDamage) override;
};

// Hits with its plain damage only, and leaves the screen by the top alone.
class Bullet_Test : public Bullet {
 public:
  FIELDS(Bullet)
  void TriggerEntered(Trigger& other) override;
};

// Spins the object it sits on.
class RotateBullet : public Component {
 public:
  double m_RotateSpeed = 1000; // degrees a second
  FIELDS(Component, m_RotateSpeed)
  void EachFrame() override;
};
