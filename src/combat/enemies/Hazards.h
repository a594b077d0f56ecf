#pragma once

#include "combat/enemies/Enemy.h"
#include "engine/Template.h"

class Animator;
class Sprite;

// Small ships that never fire: they hurt by touch.
class EnemyFighter : public Enemy {
 public:
  FIELDS(Enemy)
  void Created() override;
  void Fire() override {}
};

class EnemyFighter1 : public EnemyFighter {
 public:
  FIELDS(EnemyFighter)
};

// Carries a saw, which its look has as a drawing of its own.
class EnemyFighter2 : public EnemyFighter {
 public:
  FIELDS(EnemyFighter, m_CenterSprite, m_SawSprite)
  void UpdateImage() override;

 private:
  Ref<Sprite> m_CenterSprite, m_SawSprite;
};

// Falls straight down and takes the ship with it. A mark at the upper edge warns of it.
class EnemyRocket : public Enemy {
 public:
  Template AlertBoom;
  FIELDS(Enemy, AlertBoom)
  HANDLERS(Enemy, DestroyByProtectZone)

  void Created() override;
  void Battlecry() override;
  void OnWeaponRunning() override {}
  void OnTransforming() override { FallDown(0); }
  void TriggerEntered(Trigger& other) override;
  void DestroyByProtectZone();

 private:
  Routine Warn();
};

// Beams across the whole screen, in one of fifteen patterns at a time; none comes again before all have been shown.
class EnemyLaser : public Component {
 public:
  FIELDS(Component, animator)
  void Enabled() override;
  void EachFrame() override;
  void Disabled() override;
  void Fire();

 private:
  Ref<Animator> animator;
  std::vector<int> lists; // the patterns that are still to come
  Timer m_Fire;
};

// Launchers at the edges of the screen. Every few seconds they take aim and play their clip, whose events launch the
// rockets.
class RocketBattery : public Component {
 public:
  FIELDS(Component, animator)
  void SetUpFireTime(int time);
  void ReadyFire();

 protected:
  virtual void Aim(double leftAngle, double rightAngle) = 0;
  void Launch(const std::vector<Ref<Object>>& positions, const std::vector<Ref<Object>>& directions, double speed);

  Ref<Animator> animator;

 private:
  Timer m_Ready;
};

class EnemySpecial1 : public RocketBattery {
 public:
  FIELDS(RocketBattery, BotL_1, BotL_2, BotR_1, BotR_2, BulletPositions, BulletDirections)
  HANDLERS(RocketBattery, Fire)
  void FirstFrame() override;
  void Fire() { Launch(BulletPositions, BulletDirections, 14); }

 private:
  void Aim(double leftAngle, double rightAngle) override;
  Ref<Object> BotL_1, BotL_2, BotR_1, BotR_2;
  std::vector<Ref<Object>> BulletPositions, BulletDirections;
};

class EnemySpecial2 : public RocketBattery {
 public:
  FIELDS(RocketBattery, L1, L2, L3, R1, R2, R3, C1, C2, C3, LPositions, LDirections, RPositions, RDirections,
         CPositions, CDirections)
  HANDLERS(RocketBattery, LCreatBullet, RCreatBullet, CCreatBullet)
  void FirstFrame() override;
  void LCreatBullet() { Launch(LPositions, LDirections, 15); }
  void RCreatBullet() { Launch(RPositions, RDirections, 15); }
  void CCreatBullet() { Launch(CPositions, CDirections, 15); }

 private:
  void Aim(double leftAngle, double rightAngle) override;
  Ref<Object> L1, L2, L3, R1, R2, R3, C1, C2, C3;
  std::vector<Ref<Object>> LPositions, LDirections, RPositions, RDirections, CPositions, CDirections;
};
