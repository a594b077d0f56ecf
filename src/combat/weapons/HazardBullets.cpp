/*
 * Steers the bullets that find their own way and decides when they hurt the ship, burst or end. A
 * pattern starts one with its InitBullet or SetState, which clears what the last flight left
 * behind, and from then on OnRunning moves it step by step. SteppedBullet supplies the shared
 * motion. BurningBullet adds a fire that starts with ActiveDamage and is timed by HasBurntOut.
 * Bullet_19 and Bullet_20 work as a pair: the mark sends the meteor, and the meteor takes the mark
 * away with it.
 */
#include "combat/weapons/HazardBullets.h"

#include "combat/entities/AIController.h"
#include "combat/entities/CameraController.h"
#include "combat/weapons/BulletStates.h"
#include "core/Utilss.h"
#include "data/BulletInfo.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"
#include "game/Shortcuts.h"

REGISTER(SteppedBullet)
REGISTER(BurningBullet)
REGISTER(BulletBat)
REGISTER(BulletBoss26)
REGISTER(Bullet_14)
REGISTER(Bullet_19)
REGISTER(Bullet_20)
REGISTER(Bullet_21)
REGISTER(Bullet_22)
REGISTER(Bullet_24)
REGISTER(Bullet_27)
REGISTER(BulletRocket1)
REGISTER(BulletTrail)

namespace {

// Counted in steps of Time::Delta, two a frame, so 6 is reached after about 3 seconds of play.
constexpr double kLongestLife = 6;

void Show(const Ref<Object>& object, bool isShown) {
  if (object) object->SetActive(isShown);
}

void RideWithCamera(Object& object) {
  if (const CameraController* camera = BattleCamera()) object.Translate(camera->GetMovement());
}

}

void SteppedBullet::Begin() {
  SetTargetPlayerType();
  m_LifeTime = 0;
  m_StateMachine.ChangeState(&BulletGlobalState::Instance());
}

void SteppedBullet::Accelerate(double lowest, int direction) { UpdateSpeed(Time::Delta * m_Accel * direction, lowest); }

void SteppedBullet::AdvanceUp(int direction) {
  GetObject()->Translate(GetObject()->Up() * (m_Speed * Time::Delta * direction));
}

// Moves by at most the distance and lands exactly on the target instead of passing it. With 2 left
// and a distance of 0.5 it goes a quarter of the way; with 0.3 left it is set on the target. The
// tiny lower bound keeps the division away from a length of zero.
bool SteppedBullet::Approach(Vec2 target, double distance) {
  const Vec2 way = target - Position();
  const double left = way.Length();
  const bool isThere = left <= std::max(distance, 0.00001);
  SetPosition(isThere ? target : Position() + way / left * distance);
  return isThere;
}

void SteppedBullet::TurnTowards(Vec2 way) {
  SetAngle(Utilss::TurnedBy(Angle(), way.Angle(), Time::Delta * m_RotateSpeed));
}

void SteppedBullet::HurtShip(IngameObject& ship) {
  ApplyEffectOnShoot(ship);
  ship.OnHit(m_Damage, Position(), "");
}

void BurningBullet::BeginUnlit(double burningTime) {
  Begin();
  m_BurningTime = burningTime;
  TimeActiveDamage = 0;
  IsActiveDamage = IsExplode = false;
  if (BulletEffect) BulletEffect->Stop();
  Show(Alert, true);
}

void BurningBullet::ActiveDamage() {
  IsActiveDamage = true;
  Show(Alert, false);
  if (BulletEffect) BulletEffect->Play();
}

// Each call advances the fire, so call it once a step. The time stands still until ActiveDamage,
// which means an unlit bullet does not burn out however long it flies.
bool BurningBullet::HasBurntOut() {
  if (IsActiveDamage) TimeActiveDamage += Time::Delta;
  return TimeActiveDamage >= m_BurningTime;
}

// A second call does nothing. With an animator the damage waits until the clip calls ActiveDamage;
// without one it starts at once.
void BurningBullet::Explode() {
  if (std::exchange(IsExplode, true)) return;
  if (BulletAnimator)
    BulletAnimator->SetTrigger("IsExplode");
  else
    ActiveDamage();
}

void BurningBullet::TriggerStayed(Trigger& other) {
  IngameObject* ship = IsActiveDamage && !IsGamePaused() ? PlayerOf(other) : nullptr;
  if (ship) HurtShip(*ship);
}

void BulletBat::InitBullet() {
  Begin();
  TimeRun = 0;
  IsFindPlayer = false;
  // The sideways part is at most 2.2 against 2 downwards, so the bat leaves within about 48
  // degrees of straight down.
  Dir = Vec2{RandomFloat(-2.2, 2.2), -2}.Normalized();
}

// Drifts along Dir until TimeRun passes 2, then follows the ship until 5.5 and ends. At two steps
// a frame that is about 1 second of drifting and 1.75 of hunting.
void BulletBat::OnRunning() {
  constexpr double kDrift = 2, kHunt = 5.5;
  TimeRun += Time::Delta;
  Accelerate(0);
  if (!IsFindPlayer) {
    IsFindPlayer = TimeRun > kDrift;
    if (!IsFindPlayer) GetObject()->Translate(Dir * (m_Speed * Time::Delta));
  } else if (TimeRun > kHunt) {
    Execute2();
  } else {
    Approach(PlayerPosition(), m_Speed * Time::Delta);
  }
}

void BulletBat::TriggerEntered(Trigger& other) {
  IngameObject* ship = PlayerOf(other);
  if (!ship) return;
  HurtShip(*ship);
  // The hit runs the ship's own code first, so the bat is ended here only if it is still active.
  if (IsActive()) Execute2();
}

void BulletBoss26::InitBullet(const Object& marker) {
  Begin();
  SetAngle((marker.Position() - Position()).Angle());
  TimeRunning = 0;
  IsExplode = false;
}

void BulletBoss26::OnRunning() {
  constexpr double kFlyOut = 0.3;
  Accelerate(m_MinSpeed);
  if (TimeRunning <= kFlyOut) {
    TimeRunning += Time::Delta;
    // The aim is renewed while the shell flies out and stays fixed afterwards, so a ship that
    // moves on can escape the dive.
    Target = PlayerPosition() + Vec2{0, 0.4};
    AdvanceUp();
  } else if (!IsExplode) {
    const Vec2 step = moveToTarget(Target);
    GetObject()->Translate(step);
    if ((Target - Position()).Length() < 0.00001) GoOff();
  }
}

void BulletBoss26::TriggerEntered(Trigger& other) {
  // A shell that is already going off ignores further touches, so it hits once.
  IngameObject* ship = IsExplode ? nullptr : PlayerOf(other);
  if (!ship) return;
  GoOff();
  ship->OnHit(m_Damage, Position(), "");
}

void BulletBoss26::GoOff() {
  IsExplode = true;
  if (animator) animator->SetTrigger("IsExplode");
  After(1, [this] { Execute2(); });
}

void Bullet_14::SetState(int place) {
  BeginUnlit(4);
  index = place;
  TimeRun = 0;
  IsFindPlayer = true;
}

// Chases for 1.7, shadows for index times 0.5, then burns where it lies. The third mine shadows
// for 1.5 and lights at 3.2, about 1.6 seconds of play, so the mines of a salvo light one after
// another. HasBurntOut must come before the return for a burning mine, or the fire would not end.
void Bullet_14::OnRunning() {
  constexpr double kChase = 1.7, kShadow = 0.5, kPace = 2.5;
  TimeRun += Time::Delta;
  if (HasBurntOut()) return Execute2();
  if (IsActiveDamage) return;
  if (IsFindPlayer) {
    Approach(PlayerPosition(), m_Speed * Time::Delta);
    if (TimeRun <= kChase) return;
    IsFindPlayer = false;
    TimeRun = 0;
  } else if (TimeRun < index * kShadow) {
    Approach(PlayerPosition(), kPace * Time::Delta);
  } else {
    ActiveDamage();
  }
}

void Bullet_19::InitBullet() {
  Begin();
  if (m_Collider) m_Collider->SetEnabled(false);
  Target = {double(RandomInt(-4, 4)), double(RandomInt(-7, -1))};
  IsCreatBoom = false;
}

void Bullet_19::OnRunning() {
  // Target is added to the camera's place in each step, which holds the mark still in the view.
  // Approach stays true after arrival; the exchange lets only the first arrival send a meteor.
  if (Approach(Camera::Position() + Target, m_Speed * Time::Delta) && !std::exchange(IsCreatBoom, true)) SendMeteor();
}

void Bullet_19::SendMeteor() {
  const int side = RandomInt(0, 3);
  // Side 1 starts above the view, the others 11 to the left or right of its middle.
  const Vec2 start = side == 1 ? Vec2{RandomFloat(-7, 7), 15} : Vec2{side == 0 ? -11.0 : 11.0, RandomFloat(2, 10)};
  Bullet* bullet = Bullet::Take("Bullet_20", Camera::Position() + start);
  Bullet_20* meteor = bullet ? bullet->As<Bullet_20>() : nullptr;
  if (!meteor) return;
  // A copy, so the changes below leave the mark's own info as it was.
  BulletInfo info = m_BulletInfo ? *m_BulletInfo : BulletInfo();
  info.bulletSpeed = info.bulletMaxSpeed = float(2 * m_Speed);
  info.bulletMinSpeed = info.bulletAccel = info.bulletAccelTurn = 0;
  // Must be set before the meteor moves, because one without an active mark ends in its first
  // step.
  meteor->SetBulletContain(*this);
  meteor->Load(info, m_Damage);
  meteor->SetAoeDamage(info.aoeDamage);
  meteor->SetAffectByBorder(false); // it comes in through it
  meteor->FireTowardTarget(Position());
  meteor->FollowCamera(true);
}

void Bullet_20::OnMovingFoward() {
  if (!_BulletTarget || !_BulletTarget->IsActive()) return Execute();
  const Vec2 step = moveToTarget(_BulletTarget->Position());
  GetObject()->Translate(step);
  if ((_BulletTarget->Position() - Position()).Length() < 0.00001) Execute();
}

void Bullet_20::Destroy() {
  // The reference is cleared before anything is destroyed, so a repeated call finds no mark and
  // the next flight does not inherit one.
  const Ref<Bullet_19> mark = std::exchange(_BulletTarget, nullptr);
  Bullet::Destroy();
  if (mark && mark->IsActive()) mark->Destroy();
}

void Bullet_21::InitBullet(const Object& marker, ::IngameType targetType) {
  Begin();
  // Has to follow Begin, which sets the target to the player.
  SetTargetType(targetType);
  SetAngle((marker.Position() - Position()).Angle());
  m_RotateSpeed = 5;
  // Braking must be able to reach zero, since OnRunning waits for that before it turns the shell
  // round.
  m_MinSpeed = 0;
  IsSpeedDown = true;
}

void Bullet_21::OnRunning() {
  Accelerate(m_MinSpeed, IsSpeedDown ? -1 : 1);
  if (IsSpeedDown && m_Speed <= 0) {
    IsSpeedDown = false;
    // A direction, not a place: from the shell to a point 2 above the ship, taken once at the
    // stop. Later moves of the ship do not change it.
    _Target = PlayerPosition() - Position() + Vec2{0, 2};
  }
  AdvanceUp();
  if (!IsSpeedDown) TurnTowards(_Target);
  m_LifeTime += Time::Delta;
  if (m_LifeTime >= kLongestLife) Execute2();
}

// It flies along its own nose and turns by a limited amount a step, so it follows the ship in
// curves.
void Bullet_22::OnRunning() {
  Accelerate(m_MinSpeed);
  AdvanceUp();
  TurnTowards(PlayerPosition() - Position());
  m_LifeTime += Time::Delta;
  if (m_LifeTime >= kLongestLife) Execute2();
}

// Both signs are reversed: it brakes, and it moves against its own Up. It keeps drifting while it
// burns, and ends when the fire is over or it is more than 12 below the middle of the view.
void Bullet_24::OnRunning() {
  Accelerate(m_MinSpeed, -1);
  AdvanceUp(-1);
  if (HasBurntOut() || Position().y < Camera::Position().y - 12) Execute2();
}

void Bullet_24::TriggerEntered(Trigger& other) {
  // The touch only sets it off; the damage comes from TriggerStayed once the fire is lit.
  if (PlayerOf(other)) Explode();
}

void Bullet_27::InitBullet() {
  BeginUnlit(1.7);
  TargetPlayer = PlayerPosition() + Vec2{0, 0.5};
}

// The flight goes to the spot stored at launch. Explode sets IsExplode on arrival, and from then
// on the steps just wait for the fire to end.
void Bullet_27::OnRunning() {
  if (IsExplode) {
    RideWithCamera(*GetObject());
    if (HasBurntOut()) Execute2();
    return;
  }
  Accelerate(0);
  if (Approach(TargetPlayer, m_Speed * Time::Delta)) Explode();
}

void BulletRocket1::TriggerEntered(Trigger& other) {
  IngameObject* ship = PlayerOf(other);
  if (!ship) return;
  // No damage is passed; the hit is told apart by its name.
  ship->OnHit(0, Position(), "Rocket1");
  ShakeCamera(0.075);
  if (IsActive()) Execute();
}

void BulletTrail::TriggerEntered(Trigger& other) {
  if (other.GetObject()->Tag() == "TopBorderWall") {
    // The head meets the wall before the tail has left, so the bullet is destroyed only if it is
    // out of view 0.3 later.
    After(0.3, [this] {
      if (!IsInsideCamera()) Destroy();
    });
  } else if (IngameObject* ship = m_TargetType == ::IngameType::MAIN_FIGHTER ? PlayerOf(other) : nullptr) {
    ApplyEffectOnShoot(*ship);
    ship->OnHit(m_Damage, Position(), "");
    if (IsActive()) Execute();
  }
}
