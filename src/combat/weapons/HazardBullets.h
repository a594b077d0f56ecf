#pragma once

#include "combat/weapons/Bullet.h"

class Animator;

// Bullets that fly by rules of their own and are meant for the player's ship. A pattern takes one, configures it as any
// other, and hands it over with InitBullet. Their step runs twice a frame, as the global and the current state, so all
// of their times and speeds count double.
class SteppedBullet : public Bullet {
 public:
  FIELDS(Bullet)

 protected:
  void Begin();
  void Accelerate(double lowest, int direction = 1); // -1 brakes
  void AdvanceUp(int direction = 1);
  bool Approach(Vec2 target, double distance); // true when it is there
  void TurnTowards(Vec2 way);
  void HurtShip(IngameObject& ship);
};

// A bullet that burns for a while where it lies, and hurts the ship for as long as it stays inside.
class BurningBullet : public SteppedBullet {
 public:
  FIELDS(SteppedBullet, Alert, BulletEffect, BulletAnimator)
  HANDLERS(SteppedBullet, ActiveDamage)
  void Disabled() override { IsActiveDamage = false; }
  void TriggerEntered(Trigger& other) override {}
  void TriggerStayed(Trigger& other) override;
  void ActiveDamage(); // called by the clip that bursts it
  void SetDamageRate(double rate) { m_Damage = m_Damage * rate; }

 protected:
  void BeginUnlit(double burningTime);
  bool HasBurntOut(); // one step of the fire
  void Explode();     // plays that clip

  Ref<Object> Alert; // shown until it burns
  Ref<Particles> BulletEffect;
  Ref<Animator> BulletAnimator;
  bool IsActiveDamage = false, IsExplode = false;
  double m_BurningTime = 0, TimeActiveDamage = 0;
};

// A bat that drifts down and then hunts the ship.
class BulletBat : public SteppedBullet {
 public:
  FIELDS(SteppedBullet)
  using Bullet::InitBullet;
  void InitBullet();
  void OnRunning() override;
  void TriggerEntered(Trigger& other) override;

 private:
  bool IsFindPlayer = false;
  double TimeRun = 0;
  Vec2 Dir;
};

// A shell that flies out and dives on the place where the ship then is.
class BulletBoss26 : public SteppedBullet {
 public:
  FIELDS(SteppedBullet, animator)
  using Bullet::InitBullet;
  void InitBullet(const Object& marker);
  void OnRunning() override;
  void TriggerEntered(Trigger& other) override;

 private:
  void GoOff();
  Vec2 Target;
  double TimeRunning = 0;
  Ref<Animator> animator;
  bool IsExplode = false;
};

// A mine that shadows the ship, the longer the later it comes in its salvo, and then burns.
class Bullet_14 : public BurningBullet {
 public:
  FIELDS(BurningBullet)
  void SetState(int place); // from 1
  void OnRunning() override;

 private:
  int index = 1;
  bool IsFindPlayer = false;
  double TimeRun = 0;
};

// A mark on the screen, on which a meteor falls.
class Bullet_19 : public SteppedBullet {
 public:
  FIELDS(SteppedBullet)
  using Bullet::InitBullet;
  void InitBullet();
  void OnRunning() override;

 private:
  void SendMeteor();
  Vec2 Target; // from the middle of the view
  bool IsCreatBoom = false;
};

class Bullet_20 : public Bullet {
 public:
  FIELDS(Bullet)
  void SetBulletContain(Bullet_19& mark) { _BulletTarget = &mark; }
  void OnMovingFoward() override;
  void Destroy() override; // with its mark

 private:
  Ref<Bullet_19> _BulletTarget;
};

// A shell that brakes, stops, and comes for the ship.
class Bullet_21 : public SteppedBullet {
 public:
  FIELDS(SteppedBullet)
  using Bullet::InitBullet;
  void InitBullet(const Object& marker, ::IngameType targetType);
  void OnRunning() override;

 private:
  Vec2 _Target;
  bool IsSpeedDown = false;
};

// A missile that always faces the ship.
class Bullet_22 : public SteppedBullet {
 public:
  FIELDS(SteppedBullet)
  using Bullet::InitBullet;
  void InitBullet() { Begin(); }
  void OnRunning() override;
};

// A bomb that drifts down the screen and burns when the ship touches it.
class Bullet_24 : public BurningBullet {
 public:
  FIELDS(BurningBullet)
  using Bullet::InitBullet;
  void InitBullet() { BeginUnlit(3); }
  void OnRunning() override;
  void TriggerEntered(Trigger& other) override;
};

// A strike on the place where the ship is now.
class Bullet_27 : public BurningBullet {
 public:
  FIELDS(BurningBullet)
  using Bullet::InitBullet;
  void InitBullet();
  void OnRunning() override;

 private:
  Vec2 TargetPlayer;
};

// Takes half of the ship.
class BulletRocket1 : public Bullet {
 public:
  FIELDS(Bullet)
  void TriggerEntered(Trigger& other) override;
};

// A bullet with a tail, which leaves the screen only with all of it.
class BulletTrail : public Bullet {
 public:
  FIELDS(Bullet)
  void TriggerEntered(Trigger& other) override;
};
