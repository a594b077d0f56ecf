/*
 * Throws a gun at the player's ship and brings it back to its mount. Shoot starts Ram, which flies
 * out and home, and ComeHome ends the shot, be it flown, stopped or cut off by the gun's
 * destruction. m_IsAway lets that end happen once for each flight, and OnAway tells subclasses
 * when the gun leaves and returns.
 */
#include "combat/bosses/RammingPatterns.h"

#include "combat/bosses/BossWeapon.h"
#include "combat/weapons/Areas.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"

REGISTER(RammingShoot)
REGISTER(Sp4Boss26)
REGISTER(Sp8Boss22)

void RammingShoot::FirstFrame() {
  Damage = GetDamage() * m_Force;
  m_Rest = GetObject()->LocalPosition();
}

void RammingShoot::Reset() {
  m_IsAway = false;
  if (MainPart* gun = GetWeapon()) gun->AddDestroyEvent([this] { ComeHome(); });
}

void RammingShoot::TriggerEntered(Trigger& other) {
  if (IngameObject* ship = PlayerOf(other)) ship->OnHit(Damage, other.Position(), "");
}

void RammingShoot::OnAway(bool isAway) {
  if (MainPart* gun = GetWeapon()) gun->ActiveHpBar(!isAway);
}

void RammingShoot::ComeHome() {
  // StopShot and the destroy event also come when nothing is flying; no shot may be reported as
  // done then.
  if (!std::exchange(m_IsAway, false)) return;
  GetObject()->SetLocalPosition(m_Rest);
  OnAway(false);
  OnShotDone();
}

void RammingShoot::StopShot() {
  // Stopped first, or Ram would go on moving a gun that is home.
  StopRoutines();
  ComeHome();
}

Routine RammingShoot::Ram() {
  const auto flyTo = [this](Vec2 target) {
    const Vec2 way = target - Position();
    const double left = way.Length(), step = m_Speed * Time::Delta;
    // At speed 20 a step of 0.02 seconds covers 0.4. If no more than that is left, it lands on the
    // target itself, which also avoids dividing by a length of 0.
    SetPosition(left <= step ? target : Position() + way / left * step);
    return left <= step;
  };
  // Taken once, so the ship can dodge.
  const Vec2 target = PlayerPosition() + Vec2{0, m_AimHeight};
  m_IsAway = true;
  OnAway(true);
  while (!flyTo(target)) co_await Seconds(0);
  // The way home is worked out anew in each step, since the mount moves with the boss.
  const Object* mount = GetObject()->Parent();
  while (mount && !flyTo(mount->ToWorld(m_Rest))) co_await Seconds(0);
  ComeHome();
}

// Shots look for it among the enemies; it still feels the ship that it hits.
void Sp4Boss26::OnAway(bool isAway) {
  constexpr int kNowhere = 0, kEnemies = 9;
  RammingShoot::OnAway(isAway);
  GetObject()->SetLayer(isAway ? kNowhere : kEnemies);
  if (BossShield) BossShield->SetActive(isAway);
  MainPart* gun = GetWeapon();
  if (!gun) return;
  gun->IsHideOnRadar = isAway;
  if (BossWeapon* weapon = gun->As<BossWeapon>()) weapon->SetTurning(!isAway);
}
