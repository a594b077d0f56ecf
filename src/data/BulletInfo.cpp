/*
 * Fills a gun's bullet record in three steps and works out the damage of one bullet. Call init
 * first, because it resets flags that init2 sets.
 */
#include "data/BulletInfo.h"

void BulletInfo::init(Name name, Name spriteName, float maxSpeed, float minSpeed, float speed, float accel,
                      float accelTurn, const BigNumber& newDamage, float newCriticalChance, float newCriticalDamage) {
  bulletName = name;
  bulletSpriteName = spriteName;
  bulletMaxSpeed = maxSpeed;
  bulletMinSpeed = minSpeed;
  bulletSpeed = speed;
  bulletAccel = accel;
  bulletAccelTurn = accelTurn;
  damage = newDamage;
  criticalChance = newCriticalChance;
  criticalDamage = newCriticalDamage;
  // Fields not named in init, such as explodeTime and aoeDamage, keep their values when the record
  // is filled again.
  isRotate = isShakeCam = isAoeExplosion = false;
  percentage = 1;
}

void BulletInfo::init2(Name endEffect, bool rotate, bool shakeCam, bool followingCamera, bool divideDamage,
                       int percent) {
  endEffectName = endEffect;
  isRotate = rotate;
  isShakeCam = shakeCam;
  isFollowingCamera = followingCamera;
  isDivideDamage = divideDamage;
  percentage = percent;
}

void BulletInfo::init3(BulletExplosionColor color, BulletType type, IngameType target, std::shared_ptr<BuffInfo> buff,
                       int side) {
  explosionColor = color;
  bulletType = type;
  enemyTarget = target;
  buffInfo = std::move(buff);
  bulletSide = side;
}

// A divided damage of 200 at 25 percent gives 50.
BigNumber BulletInfo::GetDamage() const { return isDivideDamage ? damage * percentage / 100 : damage; }
