/*
 * Takes a set of beams through warning, fire and cooling in one coroutine, and announces the
 * start, the end of the warning and the end of the shot on the way. FirstFrame sets the damage of
 * the beams once, and two patterns also take the burning time from their gun there. Empty entries
 * among the beams and effects are skipped.
 */
#include "combat/weapons/PhasedBeams.h"

#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Visuals.h"

REGISTER(PhasedBeams)
REGISTER(SPLaser)
REGISTER(SPLaserMulti)
REGISTER(Sp6Boss27)
REGISTER(SPBoss17Weapon6)
REGISTER(Boss13Wp5Patern)
REGISTER(Boss22Wp4Patern)
REGISTER(SPEnemy247)
REGISTER(Enemy273Shoot1)
REGISTER(Enemy280ShotPatern)
REGISTER(SPBoss15Weapon1)
REGISTER(SPBoss16Weapon3)

void PhasedBeams::FirstFrame() {
  const BigNumber damage = GetDamage() * (_DamagePercent / 100);
  for (const Ref<Beam>& beam : Lasers)
    if (beam) beam->SetDamage(damage);
}

Routine PhasedBeams::ShotCoroutine() {
  const auto all = [this](void (Beam::*action)()) {
    for (const Ref<Beam>& beam : Lasers)
      if (beam) (beam.Get()->*action)();
  };
  OnStartShoot();
  for (const Ref<Particles>& effect : FireEffect)
    if (effect) effect->Play();
  all(&Beam::PreFire);
  co_await Seconds(PreFireTime);
  OnPreFireDone();
  all(&Beam::Fire);
  co_await Seconds(FireTime);
  all(&Beam::StopFire);
  co_await Seconds(m_CoolingTime < 0 ? m_FireRate : m_CoolingTime);
  // The beams were told to stop before the cooling; this call is for the effects, which run on
  // through it.
  StopBeams();
  OnShotDone();
}

void PhasedBeams::StopBeams() {
  for (const Ref<Beam>& beam : Lasers)
    if (beam) beam->StopFire();
  for (const Ref<Particles>& effect : FireEffect)
    if (effect) effect->Stop();
}

void PhasedBeams::StopAll() {
  // Routines first: a shot still waiting would otherwise go on to fire the beams just stopped.
  StopRoutines();
  StopBeams();
}

void Enemy273Shoot1::Shoot() {
  for (const Ref<Beam>& beam : Lasers)
    if (beam) beam->GetObject()->SetAngle(RandomInt(-17, 17));
  PhasedBeams::Shoot();
}

void SPBoss15Weapon1::FirstFrame() {
  PhasedBeams::FirstFrame();
  // Replaces the burning time set before; without a MainPart that one stays.
  if (MainPart* gun = GetWeapon()) FireTime = gun->GetAttackSpeed();
}

void SPBoss16Weapon3::FirstFrame() {
  PhasedBeams::FirstFrame();
  if (MainPart* gun = GetWeapon()) FireTime = gun->GetAttackSpeed() / 2;
}
