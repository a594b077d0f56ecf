/*
 * Declares the projectile shared by all sides, with its settings, flights, endings and the state
 * they all work on. A caller takes a bullet, runs InitBullet or Load, applies setters and then
 * starts one flight. Setters must follow the initialisation, which puts many of them back to
 * defaults. Many settings last for one shot only, since Destroy resets the object and returns it
 * to its pool. A pointer kept after that may already belong to another shot.
 */
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "combat/entities/IngameObject.h"
#include "core/StateMachine.h"
#include "engine/Object.h"
#include "engine/Picture.h"
#include "engine/Visuals.h"

class Bullet12ColorController;
class CircleTrigger;
struct BuffInfo;
struct BulletInfo;

enum class BulletType { STRAIGHT, CHASER, EXPLOSION, CURVE_MIX, Wave };
// The order matters: the value is passed to Effect::Put as an int, so a colour inserted in the
// middle shifts those after it.
enum class BulletExplosionColor { NORMAL, BLUE, YELLOW, GREEN, PURPLE, PINK };
enum class BulletShape { CIRCLE, SQUARE };

// The pooled projectile of every side. A shot pattern takes one from its pool, configures it from the gun's
// description and starts one of its flights; from then on it moves, ages, hits and goes back by itself.
class Bullet : public IngameObject {
 public:
  FIELDS(IngameObject, m_Image, m_Collider, m_ParticleSystem, IsClearBullet, IsCannotBeDestroy,
         IsDestroyImmediateByWall, IsDestroyByPlayer, IsRotateY, IsDestroySmallEnemy, IsShakeCam, IsFixedTarget,
         maxScale, minScale, pantingSpeed)
  HANDLERS(IngameObject, DestroyByClearBullet, DestroyByEnemyShield, DestroyByAquaBall)

  // One from a pool, placed and registered; the caller configures it and starts its flight. Null without such a pool.
  static Bullet* Take(std::string_view pool, Vec2 at, Vec2 scale = {1, 1});

  void Created() override;
  void EachFrame() override;
  void TriggerEntered(Trigger& other) override;
  void TriggerExited(Trigger& other) override;
  void Reset() override;

  // Resets the first life, the colours, the collider radius and several flags, but not the area
  // share, the unit bonuses or the health share, which Reset clears.
  virtual void InitBullet(const BigNumber& damage, double speed, double maxSpeed, double minSpeed, double accel,
                          double accelTurn, BulletType type, ::IngameType targetType, const std::string& spriteName,
                          int side, int criticalChance, int criticalDamage);
  // Takes over what a description says of every bullet; `faster` is a factor of its speeds. Bullets that burst fill
  // their fragments with it, which have no gun.
  void Load(const BulletInfo& info, const BigNumber& damage, double faster = 1);
  // Does nothing here, yet Load calls it for each bullet, so a derived bullet with several shapes
  // only has to override it.
  virtual void SetBulletShape(BulletShape) {}
  // Both are percentages added once, with the first receiver: 20 and 50 turn 100 damage into 120
  // against a creep or 150 against a boss.
  void InitUnitDamage(double creepDamage, double bossDamage) {
    m_CreepDamage = creepDamage, m_BossDamageAddition = bossDamage;
  }
  void SetTargetPlayerType() { SetTargetType(::IngameType::MAIN_FIGHTER); }
  void SetTargetEnemy() { SetTargetType(::IngameType::ENEMY); }
  void SetFixedChasingTarget(bool isFixed) { IsFixedTarget = isFixed; }
  // Also switches the pulsing, so a differing SetPanting has to come afterwards.
  void SetScaling(bool isScaling) { IsScaling = IsPanting = isScaling; }
  void SetPanting(bool isPanting) { IsPanting = isPanting; }
  void SetMaxSpeed(double speed) { m_MaxSpeed = speed; }
  void LimitSpeed(double share); // of the highest one so far
  void SetBullet12Color(int level);
  void SetMaxHPDamage(double percent) { m_MaxHPDamage = percent; }
  void UpdateImage(const std::string& spriteName);
  void SetSprite(const std::string& spriteName) { UpdateImage(spriteName); }
  void UpdateImageAndAlpha(const std::string& spriteName, double alpha);
  // When off, a border neither destroys the bullet nor shortens its life as it leaves the view.
  void SetAffectByBorder(bool isAffected) { IsAffectByBorder = isAffected; }
  // Has an effect only while the bullet is also affected by borders.
  void SetDestroyImmediateByWall(bool isDestroyed) { IsDestroyImmediateByWall = isDestroyed; }
  // Counted from the start of the shot, not from the end of the first life. Without this call it
  // is 6 seconds.
  void SetMaxLifeTime2(double seconds) { m_MaxLifeTime2 = seconds; }
  void SetBulletInfo(std::shared_ptr<BulletInfo> info) { m_BulletInfo = std::move(info); }
  void SetColliderSize(double scale);
  void SetColliderSize2(double radius);
  // A percentage of the damage at the time of the explosion. Zero turns exploding off; another
  // value makes the first Execute end the bullet, even one that passes through targets.
  void SetAoeDamage(double percent) { m_AoeDamage = percent, IsAoeExplode = percent != 0; }
  void SetGlowParticleColor(Color color);
  void SetSortingOrder(const std::string& layer);
  void SetSize(double size);
  void SetSide(int side) { m_XSide = side; }
  void SetEndEffect(std::string_view name) { m_EndEffectName = name; }
  void ApplyEffect(std::shared_ptr<BuffInfo> buff) { m_BuffInfo = std::move(buff); }
  void SetRotate(bool isRotating) { IsRotate = isRotating; }
  void SetShakeCamBullet(bool isShaking) { IsShakeCam = isShaking; }
  // The flag stays set until the next InitBullet, so a target of 0 differs from having none.
  void SetTargetX(double x) { m_TargetX = x, IsUseTargetX = true; }
  void SetExplosionColor(BulletExplosionColor color) { m_ExplosionColor = color; }
  // Runs at the start of both Execute and Execute2, so a bullet that survives its hits calls it
  // several times. It gets the object while that is still in place.
  void SetExecuteCallback(std::function<void(Object*)> call) { m_ExecuteCallback = std::move(call); }
  // Runs only after a hit on an enemy that was alive and survived it, never for a hit on the
  // player.
  void SetImpactCallback(std::function<void()> call) { m_ImpactCallback = std::move(call); }
  // Restarts the count of targets passed, so the next hit has the full share again.
  void SetThroughTarget(bool isPassing) { countRs = 0, IsThroughTarget = isPassing; }
  // Execute2, an explosion and DestroyByClearBullet still end such a bullet.
  void SetCannotBeDestroy(bool isProtected) { IsCannotBeDestroy = isProtected; } // by hits and the end of its life
  // Hits on targets of sub type 0 are then reported as "dead" instead of "crit".
  void SetDestroySmallEnemy(bool isDeadly) { IsDestroySmallEnemy = isDeadly; }
  // Adds the camera's movement on top of the flight in each frame; Reset turns it off.
  void FollowCamera(bool isFollowing) { IsFollowCamera = isFollowing; }
  const BigNumber& GetDamage() const { return m_Damage; }
  // Replaces the damage but not the mark that the unit bonus was added, so after a first hit the
  // new value gets no bonus.
  void SetDamage(const BigNumber& damage) { m_Damage = damage; }
  void AmplifyDamage(double percent);

  // The flights. A pattern starts exactly one after the configuration.
  virtual void FireTowardTarget(Vec2 point);
  void ChaseToTarget(IngameObject* target, double rotateSpeed, double startChasingTime, int ySide);
  void ChargeAndChaseToTarget(IngameObject* target, double startChasingTime);
  void FireArcFoward(Vec2 firstDirection, int side, double rotateSpeed);
  void FireMix(Object* target);
  void FireBouncingType(Vec2 target, Vec2 centerPoint, double range);
  void ShotWave(double angle, double waveSpeed, double waveRangeSize);
  void OnMoveRotate(Vec2 beginDirection, Vec2 range);
  void SetFollowMoveRotate(double timeStart, double timeEnd);
  void OnBulletMainShip4Setup(double angle);
  void FireHalfMoon(double angle);
  void FireHalfMoon(Vec2 direction); // its length scales the speed
  void OnBulletMovePathSetup(const std::vector<Vec2>& positions);
  void FireHalfChaseTarget(IngameObject* target, double rotateHalfChaseSpeed);
  void OnPaintSetup(double angleStart);
  void OnBulletState2Setup(Vec2 target, double waitIdleTime);

  Object* GetTransform() const { return GetObject(); }
  ::IngameType GetTargetType() const { return m_TargetType; }
  StateMachine<Bullet>& GetFSM() { return m_StateMachine; }
  bool IsInsideCamera() const;
  bool IsDestroyedByPlayer() const { return IsDestroyByPlayer; }
  const std::shared_ptr<BulletInfo>& GetBulletInfo() const { return m_BulletInfo; }

  // Ends the first life, the second life, and the object.
  virtual void Execute();
  virtual void Execute2();
  // Returns the object to its pool instead of freeing it. Callers that go on afterwards have to
  // check IsActive first.
  virtual void Destroy();
  // Another bullet calls this by its name as text, so renaming it means changing HANDLERS and the
  // string in TriggerEntered too.
  void DestroyByClearBullet();
  void DestroyByEnemyShield();
  // Spares protected bullets, which DestroyByClearBullet on its own does not.
  void DestroyByAquaBall();

  // What the shared flight states run.
  virtual void OnRunning();
  virtual void OnMovingFoward();
  virtual void OnStartHalfChase();
  virtual void OnHalfChasing();
  void OnStartChase();
  void OnChasing();
  void OnStartChargeAndChase();
  void OnChargeAndChasing();
  void OnStartMoveFoward();
  void OnStartArcMove();
  void OnArcMoving();
  void OnStartFireMix();
  void OnFireMixing();
  void OnStartBouncingType();
  void OnDoingBouncingType();
  void OnWaveStart();
  void OnWaveRunning();
  void OnMoveRotateRunning();
  void OnPaintRunning();
  void OnBulletMainShip4Running();
  void OnBulletMainShip5Running();
  void OnBulletMovePathRunning();
  void OnBulletState2Running();

 protected:
  void SetTargetType(::IngameType type);
  void OnHitEnemySide(Trigger& other);
  void OnHitPlayer(IngameObject& player);
  void AddDamageOnce(ITakenDamage& receiver);
  double GetAdditionDamageRate(ITakenDamage& receiver) const;
  void ApplyEffectOnShoot(IngameObject& target);
  void HitByMaxHP(IngameObject* target);
  void Explode();
  void ShowEndEffect();
  void ClearWithExplosion();
  void ChooseChaseDirection();
  void UpdateSpeed(double change, double lowest);
  void Advance();
  Vec2 moveToTarget(Vec2 point);
  void UpdateFacing(); // of the picture
  void FindNewTarget();
  void ReplaceDummyTarget();

  // These references may be empty; the methods that use them check first, so a bullet without a
  // picture or collider still flies and ages.
  Ref<Sprite> m_Image;
  Ref<CircleTrigger> m_Collider;
  Ref<Particles> m_ParticleSystem;
  Ref<Bullet12ColorController> m_Bullet12ColorController;
  bool IsClearBullet = false, IsCannotBeDestroy = false, IsDestroyImmediateByWall = false, IsDestroyByPlayer = true;
  bool IsRotateY = false, IsExecuteAddition = false, IsDestroySmallEnemy = false, IsRotate = false,
       IsFollowCamera = false;
  bool IsScaling = true, IsShakeCam = false, IsUseTargetX = false, IsPanting = true, IsAffectByBorder = true,
       IsAoeExplode = false;
  // IsImpactBullet holds back the end effect in Execute but not in Execute2.
  bool IsImpactBullet = false, IsFixedTarget = false, IsThroughTarget = false, _isFollow = false, _IsSpeedDown = false;
  BulletType m_BulletType = BulletType::STRAIGHT;
  ::IngameType m_TargetType{};
  BulletExplosionColor m_ExplosionColor = BulletExplosionColor::NORMAL;
  int m_CriticalChance = 0, m_XSide = 0, m_YSide = 0, m_ArcSide = 0, m_StateIndex = 0, IndexInPath = 0,
      m_ChaseState = 0, countRs = 0;
  // The base values are what Reset returns to; speed changes during a flight belong in the others.
  double m_Speed = 0, m_BaseSpeed = 0, m_MaxSpeed = 0, m_BaseMaxSpeed = 0, m_MinSpeed = 0, m_BaseMinSpeed = 0,
         m_Accel = 0;
  double m_AccelTurn = 0, m_RotateSpeed = 960, m_AoeDamage = 0, m_CreepDamage = 0, m_BossDamageAddition = 0,
         m_MaxHPDamage = 0;
  // The two lifetimes are seconds and run side by side from the start of the shot;
  // m_ColliderRadius is the unscaled radius.
  double m_ColliderRadius = 0.1, m_CriticalDamage = 0, m_Size = 1, m_LifeTime = 0, m_LifeTime2 = 0, m_MaxLifeTime2 = 0,
         m_TargetX = 0;
  double maxScale = 1.1, minScale = 1.0, pantingSpeed = 30;
  double m_StartChasingTime = 0.35, m_CurrentChasingTime = 0, _timeRunCircle = 0, _timeRunNormal = 0, _timerun = 0,
         _angleZ = 0;
  double _selfFrameCnt = 0, _waveSpeed = 0, _waveRangeSize = 0, _TimeFollowStart = 0, _TimeFollowEnd = 0,
         _timeBeforeFollow = 0;
  double m_HalfChasingTargetTime = 1, m_RotatingHalfChasingSpeed = 120, _WaitIdleTime = 0, _IdleTimeRunning = 0;
  Vec2 m_Direction, m_CenterPoint, m_StartPoint, m_FarthesPoint, m_RangeVector, _DirectMoveStart, _DirectMoveEnd, dir,
      TargetMove;
  std::vector<Vec2> _TargetPositions;
  // Working value, not the gun's figure: critical hits, the unit bonus and passing through targets
  // all write their result back here.
  BigNumber m_Damage;
  std::shared_ptr<BulletInfo> m_BulletInfo;
  std::shared_ptr<BuffInfo> m_BuffInfo;
  std::string m_SpriteName, m_EndEffectName = "None";
  // Both callbacks are emptied by Reset, so they have to be set again for each shot.
  std::function<void(Object*)> m_ExecuteCallback;
  std::function<void()> m_ImpactCallback;
  // m_HitObject is the last live enemy hit, which the explosion receives. Reset drops these three
  // so that a pooled bullet does not follow an old target.
  Ref<IngameObject> m_ChasingTarget, m_HitObject, _TargetBulletMS4;
  Ref<Object> _targetMix;
  // Bound to this very object, so a bullet must not be copied or moved to another place.
  StateMachine<Bullet> m_StateMachine{this};
};
