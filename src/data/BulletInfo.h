#pragma once

#include <memory>

#include "core/BigNumber.h"
#include "data/Name.h"
#include "engine/Vec2.h"

struct BuffInfo;
enum class BulletExplosionColor;
enum class BulletShape;
enum class BulletType;
enum class IngameType;

// The bullets that one gun fires. The gun owns it and fills it again whenever its numbers change.
struct BulletInfo {
  Name bulletName; // a template
  Name endEffectName;
  Name bulletSpriteName;
  float bulletMaxSpeed = 0, bulletMinSpeed = 0, bulletSpeed = 0;
  float bulletAccel = 0, bulletAccelTurn = 0;
  BigNumber damage;
  int percentage = 0; // of the damage, when it is divided
  float criticalChance = 0, criticalDamage = 0;
  float explodeTime = 2;
  float aoeDamage = 0;
  int bulletSide = 0;
  float creepDamage = 0, bossDamage = 0; // the owner's bonuses against each
  float maxHPDamage = 0;                 // as a share of the target's
  bool isRotate = false;
  bool isShakeCam = false;
  bool isDivideDamage = false;
  bool isFollowingCamera = false;
  bool isAoeExplosion = false;
  BulletExplosionColor explosionColor{};
  BulletType bulletType{};
  BulletShape bulletShape{};
  IngameType enemyTarget{}; // what it hurts
  std::shared_ptr<BuffInfo> buffInfo;
  Color glowColor;

  void init(Name name, Name spriteName, float maxSpeed, float minSpeed, float speed, float accel, float accelTurn,
            const BigNumber& newDamage, float newCriticalChance, float newCriticalDamage);
  void init2(Name endEffect, bool rotate, bool shakeCam, bool followingCamera, bool divideDamage, int percent);
  void init3(BulletExplosionColor color, BulletType type, IngameType target, std::shared_ptr<BuffInfo> buff, int side);
  void initUnitDamage(float creep, float boss) { creepDamage = creep, bossDamage = boss; }
  void initMaxHPDamage(float share) { maxHPDamage = share; }
  void SetDivideDamage(int percent) { isDivideDamage = true, percentage = percent; }
  void SetDivideDamage(bool isDivided) { isDivideDamage = isDivided; }
  BigNumber GetDamage() const;
  float GetAoeDamage() const { return aoeDamage; }
};
