/*
 * Carries a pooled projectile from configuration through flight and hits back to its pool. Take
 * hands one out, InitBullet or Load fills it, and the state machine updated by EachFrame drives it
 * while OnRunning ages it on two clocks. Contacts go either to the enemy path or to the player
 * path; both work on the shared m_Damage and can lead to Execute. Destroy clears the shot's state
 * before pooling, so a new per-shot setting needs clearing in Reset or InitBullet, or the next
 * shot inherits it.
 */
#include "combat/weapons/Bullet.h"

#include "combat/entities/AIController.h"
#include "combat/entities/CameraController.h"
#include "combat/weapons/Areas.h"
#include "combat/weapons/Bullet12ColorController.h"
#include "combat/weapons/BulletStates.h"
#include "combat/weapons/Effect.h"
#include "core/SpriteManager.h"
#include "core/Telegram.h"
#include "data/BuffInfo.h"
#include "data/BulletInfo.h"
#include "engine/Camera.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"

REGISTER(Bullet)

namespace {

// In seconds. TriggerExited sets the clock to a fixed 5, so changing this also changes how long a
// bullet lasts after leaving the view.
constexpr double kFirstLife = 6;

}

Bullet* Bullet::Take(std::string_view pool, Vec2 at, Vec2 scale) {
  Object* object = SpriteManager::SpawnPool(pool);
  Bullet* bullet = object ? object->Get<Bullet>() : nullptr;
  // An object without a Bullet goes straight back, so a wrongly built pool does not lose objects
  // with each shot.
  if (!bullet) {
    SpriteManager::DespawnPool(object);
    return nullptr;
  }
  object->SetPosition(at);
  object->SetLocalScale(scale);
  bullet->RegisterInScene();
  return bullet;
}

void Bullet::Created() {
  IngameObject::Created();
  if (!m_Image) m_Image = Get<Sprite>();
  if (!m_Collider) m_Collider = Get<CircleTrigger>();
  // This radius is the base for SetColliderSize and for the restore in InitBullet, so it is read
  // before anything scales the collider.
  if (m_Collider) m_ColliderRadius = m_Collider->Radius;
  m_StateMachine.SetCurrentState(&BulletWaitingState::Instance());
  m_StateMachine.SetGlobalState(&BulletGlobalState::Instance());
}

void Bullet::InitBullet(const BigNumber& damage, double speed, double maxSpeed, double minSpeed, double accel,
                        double accelTurn, BulletType type, ::IngameType targetType, const std::string& spriteName,
                        int side, int criticalChance, int criticalDamage) {
  m_Damage = damage;
  // The base copies let Reset undo LimitSpeed and SetMaxSpeed, which change only the current
  // values.
  m_Speed = m_BaseSpeed = speed;
  m_MaxSpeed = m_BaseMaxSpeed = maxSpeed;
  m_MinSpeed = m_BaseMinSpeed = minSpeed;
  m_Accel = accel;
  m_AccelTurn = accelTurn;
  m_BulletType = type;
  SetTargetType(targetType);
  m_XSide = side;
  m_CriticalChance = criticalChance;
  m_CriticalDamage = criticalDamage;
  m_BuffInfo = nullptr;
  SetIngameType(::IngameType::BULLET);
  m_RotateSpeed = 240;
  m_TargetX = m_LifeTime = m_LifeTime2 = 0;
  m_MaxLifeTime2 = kFirstLife;
  m_EndEffectName = "None";
  m_ExplosionColor = BulletExplosionColor::NORMAL;
  IsAffectByBorder = IsScaling = true;
  IsUseTargetX = IsImpactBullet = IsExecuteAddition = IsCannotBeDestroy = false;
  if (m_Collider) m_Collider->Radius = m_ColliderRadius;
  if (m_Image) {
    m_Image->Turn = 0;
    m_Image->SetSorting("Bullet", targetType == ::IngameType::ENEMY ? 0 : 10); // nothing hides what hurts the player
  }
  UpdateImage(spriteName);
  SetSize(1);
}

void Bullet::Load(const BulletInfo& info, const BigNumber& damage, double faster) {
  // InitBullet has to run first: it clears the buff, end effect and colour that the setters below
  // fill in. The factor leaves the minimum speed alone: with 1.5, speeds 10, 12 and 4 become 15,
  // 18 and 4.
  InitBullet(damage, info.bulletSpeed * faster, info.bulletMaxSpeed * faster, info.bulletMinSpeed, info.bulletAccel,
             info.bulletAccelTurn, info.bulletType, info.enemyTarget, info.bulletSpriteName, 0,
             int(info.criticalChance), 0);
  ApplyEffect(info.buffInfo);
  SetRotate(info.isRotate);
  SetEndEffect(info.endEffectName.Text());
  SetExplosionColor(info.explosionColor);
  SetShakeCamBullet(info.isShakeCam);
  SetGlowParticleColor(info.glowColor);
  SetBulletShape(info.bulletShape);
}

void Bullet::LimitSpeed(double share) {
  // Works on the current limit, so calls add up: a maximum of 10 and a minimum of 6 become 5 and 5
  // with a share of 0.5, and a second such call gives 2.5 for both.
  m_MaxSpeed *= share;
  m_MinSpeed = std::min(m_MinSpeed, m_MaxSpeed); // or the two limits would win in turn
}

void Bullet::SetTargetType(::IngameType type) {
  constexpr uint32_t kPlayer = 1 << 8 | 1 << 13, kEnemies = 1 << 9, kWalls = 1 << 10, kBullets = 1 << 11;
  m_TargetType = type;
  const uint32_t targets = type == ::IngameType::ENEMY ? kEnemies : kPlayer;
  // The collider hears only what this bullet may hit, plus walls. Only a clearing bullet hears
  // other bullets, so the mask depends on IsClearBullet as well as on the target.
  if (m_Collider) m_Collider->SetHears(targets | kWalls | (IsClearBullet ? kBullets : 0));
}

void Bullet::SetBullet12Color(int level) {
  if (!m_Bullet12ColorController) m_Bullet12ColorController = GetInChildren<Bullet12ColorController>();
  if (m_Bullet12ColorController) m_Bullet12ColorController->SetBulletLevel(level);
}

void Bullet::UpdateImage(const std::string& spriteName) {
  m_SpriteName = spriteName;
  // An unknown name keeps the previous picture on show, although m_SpriteName already holds the
  // new name.
  const Picture picture = SpriteManager::GetBulletSpriteByName(spriteName);
  if (m_Image && picture) m_Image->Image = picture;
}

void Bullet::UpdateImageAndAlpha(const std::string& spriteName, double alpha) {
  UpdateImage(spriteName);
  if (m_Image && SpriteManager::GetBulletSpriteByName(spriteName)) m_Image->Tint.a = float(alpha);
}

void Bullet::SetColliderSize(double scale) {
  // Scales the radius stored by Created, not the current one, so repeated calls do not add up.
  if (m_Collider) m_Collider->Radius = m_ColliderRadius * scale;
}

void Bullet::SetColliderSize2(double radius) {
  if (m_Collider) m_Collider->Radius = radius;
}

void Bullet::SetGlowParticleColor(Color color) {
  if (m_ParticleSystem) m_ParticleSystem->Tint = color;
}

void Bullet::SetSortingOrder(const std::string& layer) {
  if (m_Image) m_Image->SetSorting(layer, m_Image->Order);
}

void Bullet::SetSize(double size) {
  m_Size = size;
  if (m_Image) m_Image->Zoom = {size, size};
}

void Bullet::AmplifyDamage(double percent) {
  if (percent != 0) m_Damage += m_Damage * (percent / 100);
}

bool Bullet::IsInsideCamera() const {
  const Vec2 view = Camera::ToView(Position());
  // The top twentieth of the view counts as outside, so enemies there are not hit and no end
  // effect shows.
  return view.x > 0 && view.x < 1 && view.y > 0 && view.y < 0.95;
}

void Bullet::EachFrame() {
  m_StateMachine.Update();
  // If the update ended the bullet, Reset has cleared this flag, and the pooled object is not
  // moved any more.
  if (!IsFollowCamera) return;
  if (CameraController* camera = BattleCamera()) GetObject()->Translate(camera->GetMovement());
}

void Bullet::OnRunning() {
  const double dt = Time::Delta;
  if (m_Image) {
    if (IsRotate) m_Image->Turn += dt * 360;
    // The sine goes below zero, so minScale is the middle of the swing: with 1.0 and 1.1, a bullet
    // of size 1 pulses between 0.9 and 1.1.
    if (IsPanting && !IsScaling) {
      const double scale = m_Size * (minScale + std::sin(Time::Now * pantingSpeed) * (maxScale - minScale));
      m_Image->Zoom = {scale, scale};
    }
    if (IsScaling) {
      // Grows by 5 per second up to m_Size: from 0.5, a frame of 0.02 s gives 0.6.
      const double scale = std::clamp(m_Image->Zoom.y + dt * 5, 0.0, m_Size);
      m_Image->Zoom = {scale, scale};
      IsScaling = scale != 1;
    }
    // The picture turns about its upright axis, which shows as its width swinging.
    if (IsRotateY) m_Image->Zoom.x = m_Image->Zoom.y * std::cos(Time::Now * 1440 / kDegrees);
  }
  if (m_LifeTime < kFirstLife) {
    m_LifeTime += dt;
    if (m_LifeTime >= kFirstLife) Execute();
  }
  // Execute may have sent the bullet back to its pool; ageing it further could end it a second
  // time.
  if (!IsActive()) return;
  m_LifeTime2 += dt;
  if (m_LifeTime2 > m_MaxLifeTime2) Execute2();
}

void Bullet::TriggerEntered(Trigger& other) {
  const std::string& tag = other.GetObject()->Tag();
  // Borders are tested first, so touching one never counts as a hit, even when the bullet ignores
  // borders.
  if (CameraController::IsBorder(*other.GetObject())) {
    if (IsAffectByBorder && IsDestroyImmediateByWall) Destroy();
  } else if (IsClearBullet && tag == "Bullet") {
    other.GetObject()->Call("DestroyByClearBullet");
  } else if (m_TargetType == ::IngameType::ENEMY && (tag == "Enemy" || tag == "BossBody")) {
    OnHitEnemySide(other);
  } else if (IngameObject* player = m_TargetType == ::IngameType::MAIN_FIGHTER ? PlayerOf(other) : nullptr) {
    OnHitPlayer(*player);
  }
}

void Bullet::TriggerExited(Trigger& other) {
  // Leaves one second of the first life: a bullet that exits at 2 s jumps to 5 and runs Execute at
  // 6.
  if (IsAffectByBorder && CameraController::IsBorder(*other.GetObject()) && !IsInView(GetObject())) m_LifeTime = 5;
}

void Bullet::OnHitEnemySide(Trigger& other) {
  if (!IsInsideCamera()) return;
  std::string info;
  if (m_CriticalChance >= 1 && RandomInt(0, 100) < m_CriticalChance) {
    m_Damage += m_Damage * (m_CriticalDamage / 100);
    info = "crit";
  }
  IngameObject* target = other.Get<IngameObject>();
  const bool isAlive = target && !target->IsDead();
  // Without a live IngameObject, the hit is passed on to whatever else on the object takes damage.
  // Buffs and the impact callback are then left out.
  ITakenDamage* receiver = isAlive ? target : other.Get<ITakenDamage>();
  if (!receiver) return;

  if (isAlive) {
    m_HitObject = target;
    ApplyEffectOnShoot(*target);
  }
  AddDamageOnce(*receiver);
  BigNumber damage = m_Damage;
  if (IsThroughTarget) {
    // A live target takes from the bullet's strength for good, a passed-on hit only from this one.
    constexpr std::array kAlive{1.0, 0.5, 0.25}, kPassedOn{0.75, 0.35, 0.15};
    const auto& shares = isAlive ? kAlive : kPassedOn;
    // For live targets the shares multiply: 100 damage gives 100, 50 and 12.5 on well separated
    // hits, then 0. Passed-on hits take 0.75, 0.35 and 0.15 of the strength that is left without
    // lowering it.
    damage = m_Damage * (countRs < 3 ? shares[size_t(countRs)] : 0.0);
    if (isAlive) m_Damage = damage;
  }
  if (IsDestroySmallEnemy && receiver->GetSubType() == 0 && (isAlive || !IsThroughTarget)) info = "dead";
  // OnHit may end the target, so the later steps ask this reference instead of the raw pointer.
  const Ref<IngameObject> hit = target;
  receiver->OnHit(damage, Position(), info);
  if (IsThroughTarget) {
    // The count rises a moment later, so targets touched together at the start all get the first
    // share.
    After(0.05, [this] { ++countRs; });
  } else if (Mode().isShotSpent) {
    // The halved value is what an explosion from the Execute below works with.
    m_Damage = m_Damage / 2;
  }
  HitByMaxHP(hit.Get());
  if (isAlive && hit && !hit->IsDead())
    if (const auto call = m_ImpactCallback) call(); // it may end the bullet
  if (IsActive()) Execute();
}

void Bullet::OnHitPlayer(IngameObject& player) {
  ApplyEffectOnShoot(player);
  player.OnHit(m_Damage, Position(), "");
  if (IsDestroyByPlayer && IsActive()) Execute();
}

void Bullet::AddDamageOnce(ITakenDamage& receiver) {
  if (IsExecuteAddition) return;
  // Set even when the bonus is 0: the first receiver decides it for the whole flight, so a passing
  // bullet does not grow with each target.
  IsExecuteAddition = true;
  AmplifyDamage(GetAdditionDamageRate(receiver));
}

double Bullet::GetAdditionDamageRate(ITakenDamage& receiver) const {
  const int kind = receiver.GetSubType();
  if (kind == -1) return 0;
  // Sub type 3 takes the boss rate and the others the creep rate, both in percent; a negative rate
  // counts as 0, so it cannot weaken the shot.
  return std::max(0.0, kind == 3 ? m_BossDamageAddition : m_CreepDamage);
}

void Bullet::ApplyEffectOnShoot(IngameObject& target) {
  if (!m_BuffInfo) return;
  switch (m_BuffInfo->BuffType()) {
    case BuffTypeID::SPEED:
    case BuffTypeID::TAKE_DAMAGE:
    case BuffTypeID::SLOW_BULLET:
    case BuffTypeID::EXHAUSTED: target.AddBuff(m_BuffInfo); break;
    default: break;
  }
}

void Bullet::HitByMaxHP(IngameObject* target) {
  // A separate hit that ignores m_Damage: 5 percent of 2000 health adds 100.
  if (m_MaxHPDamage > 0 && target) target->OnHit(target->GetMaxHP() * (m_MaxHPDamage / 100));
}

void Bullet::Execute() {
  // The callback is copied because it may destroy the bullet, and Reset empties the member while
  // the call still runs.
  if (const auto call = m_ExecuteCallback) call(GetObject());
  if (!IsImpactBullet) ShowEndEffect();
  // Exploding comes before the flags below, so even a passing or protected bullet ends with its
  // first Execute.
  if (IsAoeExplode) {
    Explode();
  } else if (!IsClearBullet && !IsThroughTarget && !IsCannotBeDestroy) {
    Destroy();
  }
}

void Bullet::Execute2() {
  if (const auto call = m_ExecuteCallback) call(GetObject());
  ShowEndEffect();
  if (IsAoeExplode) {
    Explode();
  } else {
    // Unlike Execute, this heeds no protecting flag, so it is the final limit for bullets that
    // outlive their hits.
    Destroy();
  }
}

void Bullet::ShowEndEffect() {
  if (!m_EndEffectName.empty() && m_EndEffectName != "None" && IsInsideCamera())
    Effect::Put(m_EndEffectName, Position(), int(m_ExplosionColor));
}

void Bullet::Explode() {
  // Everything the explosion needs is copied before Destroy, since Reset zeroes the area share and
  // drops the hit object. 200 damage at 50 percent explodes with 100.
  const BigNumber damage = m_Damage * (m_AoeDamage / 100);
  const Vec2 position = Position();
  const ::IngameType targetType = m_TargetType;
  const Ref<IngameObject> hit = m_HitObject;
  Destroy();
  if (Object* object = SpriteManager::SpawnPool("AoeExplosionEffect"))
    if (AoeExplosion* explosion = object->Get<AoeExplosion>())
      explosion->Setup(damage, position, targetType, hit.Get());
}

void Bullet::Destroy() {
  // Cleaning and unregistering come before the return, because a despawned object may be handed
  // out again by the next Take.
  Reset();
  UnregisterInScene();
  SpriteManager::DespawnPool(GetObject());
}

void Bullet::Reset() {
  IngameObject::Reset();
  // InitBullet leaves the health share, the area share and the unit bonuses alone; they are
  // cleared only in this method.
  m_LifeTime = m_LifeTime2 = m_MaxHPDamage = 0;
  m_Size = 1;
  GetObject()->SetLocalScale(1);
  m_StateMachine.ChangeState(&BulletWaitingState::Instance());
  m_ChasingTarget = nullptr;
  _TargetBulletMS4 = nullptr;
  m_HitObject = nullptr;
  IsFollowCamera = _isFollow = IsThroughTarget = IsCannotBeDestroy = IsRotateY = IsExecuteAddition =
      IsDestroySmallEnemy = false;
  m_Speed = m_BaseSpeed;
  m_MaxSpeed = m_BaseMaxSpeed;
  m_MinSpeed = m_BaseMinSpeed;
  // Child bullets are set up with less than the full description; they must not keep another gun's.
  m_ExecuteCallback = nullptr;
  m_ImpactCallback = nullptr;
  m_BuffInfo = nullptr;
  m_BulletInfo = nullptr;
  SetAoeDamage(0);
  InitUnitDamage(0, 0);
  IsPanting = true;
}

void Bullet::DestroyByEnemyShield() {
  // Stops only shots aimed at enemies, while DestroyByClearBullet takes only those aimed at the
  // player.
  if (m_TargetType == ::IngameType::ENEMY && !IsClearBullet) ClearWithExplosion();
}

void Bullet::DestroyByClearBullet() {
  if (m_TargetType == ::IngameType::MAIN_FIGHTER && !IsClearBullet) ClearWithExplosion();
}

void Bullet::DestroyByAquaBall() {
  if (!IsCannotBeDestroy) DestroyByClearBullet();
}

void Bullet::ClearWithExplosion() {
  if (const double y = Camera::ToView(Position()).y; y > 0 && y < 1)
    Effect::Put("Explosion_1", Position(), int(m_ExplosionColor));
  // Goes straight to Destroy, so a cleared bullet neither runs its callback nor explodes.
  Destroy();
}
