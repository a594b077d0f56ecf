/*
 * Moves the satellites of an ultimate and shapes what they fire. StartUltimate sends a satellite
 * from its owner to an offset that it then keeps, and StartThrowingAway ends this with a flight of
 * two seconds, after which it is deactivated. Both work by changing the state of the state
 * machine, whose states drive the matching handlers. The shoot patterns create the bullets; those
 * that stream leave the flight of each one to Launch.
 */
#include "combat/player/Satellite.h"

#include "combat/enemies/Enemy.h"
#include "combat/entities/CharacterStates.h"
#include "combat/entities/IngameEntityManager.h"
#include "data/BulletInfo.h"
#include "data/CharacterInfo.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"

REGISTER(Satellite)
REGISTER(WeaponSatellite5)
REGISTER(WeaponSatellite6)
REGISTER(WeaponSatellite7)
REGISTER(WeaponSatellite101)
REGISTER(SPSatellite_1)
REGISTER(SPSatellite_4)
REGISTER(SatelliteStream)
REGISTER(SPSatellite_101)
REGISTER(SPSatellite_5)
REGISTER(SPSatellite_6)
REGISTER(SPSatellite_7)

Satellite::Satellite() { SetIngameType(::IngameType::SATELLITE); }

// Undoes what an earlier use may have left: the satellite isn't in place yet and faces its target
// again. A fixed direction therefore has to be given with Face after this call, not before.
void Satellite::StartUltimate(Vec2 offsetVector) {
  SetPosition(m_Owner->Position());
  m_OffsetVector = offsetVector;
  m_IsInPlace = false;
  IsFollowCamera = IsFacingToTarget = true;
  m_StateMachine.ChangeState(CharacterUltimate::Instance());
}

void Satellite::Face(Vec2 direction) {
  IsFacingToTarget = false;
  SetFacingTo(direction);
}

void Satellite::OnUsingUltimate() {
  const Vec2 place = m_Owner->Position() + m_OffsetVector;
  // Once in place it is set to the exact spot each time, so it doesn't trail behind a moving ship.
  // Until it has come within 0.1 it travels by steps.
  if (m_IsInPlace) return SetPosition(place);
  StepTowards(place);
  m_IsInPlace = Vec2::Distance(Position(), place) < 0.1;
}

// For a satellite two units to the right of its ship this gives (1, 0).
Vec2 Satellite::GetThrowingDirection() const {
  return m_IsThrownUp ? Vec2::Up() : (Position() - m_Owner->Position()).Normalized();
}

void Satellite::StartThrowingAway(Vec2 target) {
  m_ThrowingTarget = target;
  Face(target);
  m_StateMachine.ChangeState(CharacterThrowAway::Instance());
}

void Satellite::OnStartThrowingAway() {
  // TriggerEntered reads this flag to tell a thrown satellite from one that still fires.
  IsImmortal = true;
  StopFire();
  m_ThrowingTime = 0;
}

void Satellite::OnThrowingAway() {
  constexpr double kFlight = 2;
  StepTowards(m_ThrowingTarget);
  m_ThrowingTime += Time::Delta;
  // The flight ends by time, whether or not the target has been reached.
  if (m_ThrowingTime >= kFlight) Deactive();
}

// Bosses are left alone. An alien is hit for half its full health, 500 out of 1000, whatever it
// has left; other enemies die at once.
void Satellite::TriggerEntered(Trigger& other) {
  Enemy* enemy = IsImmortal && other.GetObject()->Tag() == "Enemy" ? other.Get<Enemy>() : nullptr;
  if (!enemy || enemy->m_EnemyType == EnemyType::BOSS) return;
  if (enemy->m_EnemyType == EnemyType::ALIEN)
    enemy->OnHit(enemy->GetMaxHP() / 2);
  else
    enemy->Dead();
}

Vec2 WeaponSatellite5::GetFireDirection() { return (GetGunPos() - m_Owner->Position()).Normalized(); }

// SPSatellite_4 inherits this, so its hunters get the same damage divisor, layer and size.
void SPSatellite_1::ConfigBullet(Bullet& bullet) {
  m_BulletInfo->SetDivideDamage(50);
  ShootPattern::ConfigBullet(bullet);
  bullet.SetSortingOrder("PlayerBullet");
  bullet.SetSize(0.8);
}

// With no enemy about, the weapon's target is cleared and the shot goes straight up from the
// muzzle.
void SPSatellite_1::Shoot() {
  IngameObject* target = IngameEntityManager::Instance()->GetNearestEnemy(GetObject());
  GetWeapon()->SetTarget(target ? target->GetObject() : nullptr);
  const Vec2 gun = GetGunPos();
  fire({.from = gun, .at = target ? target->Position() : gun + Vec2::Up()});
  OnShotDone();
}

void SPSatellite_4::Shoot() {
  const int count = GetBulletAmount();
  for (int i = 0; i < count; ++i) {
    // Without a bullet the volley is cut short, but the shot still counts as done below. Sides
    // alternate: five bullets go 1, -1, 1, -1, 1.
    Bullet* bullet = emit(GetGunPos());
    if (!bullet) break;
    bullet->SetSide(i % 2 == 0 ? 1 : -1);
    bullet->SetMaxLifeTime2(1);
    bullet->ChaseToTarget(nullptr, 360, 0.15, 1);
    bullet->SetAffectByBorder(true); // unlike other hunters
  }
  OnShotDone();
}

void SatelliteStream::Shoot() {
  constexpr double kRate = 0.033;
  Start(singleFile({.count = GetBulletAmount(), .wait = kRate}, [this](int) {
    Bullet* bullet = emit(GetGunPos());
    if (!bullet) return false;
    // The colour goes up by one every ten levels and stops at 5: levels 1 to 10 give 1, level 35
    // gives 4, level 80 would give 8 and is held at 5.
    bullet->SetBullet12Color(std::min((GetWeapon()->Level() - 1) / 10 + 1, 5));
    Launch(*bullet);
    return true;
  }));
}

void SPSatellite_6::Launch(Bullet& bullet) {
  bullet.FireHalfMoon(GetFireDirection());
  bullet.SetThroughTarget(true);
}

void SPSatellite_101::Launch(Bullet& bullet) {
  SPSatellite_6::Launch(bullet);
  bullet.SetDestroySmallEnemy(true);
}

void SPSatellite_5::Launch(Bullet& bullet) {
  bullet.GetObject()->SetLocalScale(0.2); // it grows on its way
  SPSatellite_6::Launch(bullet);
}

// These chase instead of flying as crescents, so nothing of SPSatellite_6 applies to them.
void SPSatellite_7::Launch(Bullet& bullet) { bullet.ChaseToTarget(nullptr, 360, 0, 1); }
