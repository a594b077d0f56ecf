/*
 * Keeps a beam warning and burning at a steady pace: SetupFire starts Repeat, which launches a
 * separate Burn after each wait if IsFought allows it, so a long burn doesn't stretch the period.
 */
#include "combat/weapons/LaserHazards.h"

#include "combat/player/Fighter.h"
#include "combat/weapons/LaserBeams.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "game/MapGroup.h"
#include "game/Shortcuts.h"

REGISTER(BulletLaserCrazy)

void BulletLaserCrazy::SetupFire(double fireRate, double fireTime, double preFireTime) {
  // Without this, a second setup would leave the old Repeat running beside the new one.
  StopRoutines();
  Start(Repeat(fireRate, fireTime, preFireTime));
}

Routine BulletLaserCrazy::Repeat(double fireRate, double fireTime, double preFireTime) {
  while (true) {
    co_await Seconds(fireRate);
    if (MapGroup::IsFought()) Start(Burn(fireTime, preFireTime));
  }
}

Routine BulletLaserCrazy::Burn(double fireTime, double preFireTime) {
  const Fighter* ship = Ship();
  if (!m_Beam || !ship) co_return;
  GetObject()->SetLocalPosition({m_XSide * RandomFloat(0.5, 5), 0});
  // A ship with 1000 max HP gives a damage of 50.
  m_Beam->SetDamage(ship->GetMaxHP() / 20);
  m_Beam->PreFire();
  co_await Seconds(preFireTime);
  m_Beam->Fire();
  co_await Seconds(fireTime);
  m_Beam->StopFire();
}
