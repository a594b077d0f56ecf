/*
 * Gives each wingman gun its bullet count, its damage and its use of the sub ship's skill. Counts
 * are worked out from the owner's booster level whenever they are asked for, so a new booster
 * counts at once. OnInit hands skill values to the pattern or the gun, and damage follows the same
 * level formula as the main guns.
 */
#include "combat/player/WeaponSubShip.h"

#include "combat/entities/Character.h"
#include "combat/player/SubShipPatterns.h"
#include "combat/player/WeaponMainShip.h"
#include "core/SoundManager.h"
#include "core/ToInt.h"
#include "data/BulletInfo.h"
#include "data/PartInfo.h"
#include "data/SkillInfo.h"
#include "engine/Register.h"

REGISTER(WeaponSubShip)
REGISTER(WeaponSubShip1)
REGISTER(WeaponSubShip2)
REGISTER(WeaponSubShip4)
REGISTER(WeaponSubShip6)
REGISTER(WeaponSubShip7)
REGISTER(WeaponSubShip8)
REGISTER(WeaponSubShip8_2)

namespace {

// By booster level; the last number for all beyond.
template <size_t N>
int ByBooster(const int (&amounts)[N], int booster) {
  return amounts[std::clamp(booster, 0, int(N) - 1)];
}

}

const Skill* WeaponSubShip::GetSpecialSkill_1() { return m_Owner->GetSpecialSubShipSkill_1(); }

BigNumber WeaponSubShip::GetDamage() { return LeveledDamage(*m_Owner, m_PartInfo, m_Level); }

BigNumber WeaponSubShip::GetSkilledDamage() {
  const Skill* skill = GetSpecialSkill_1();
  // The skill's value is a percentage on top: 100 doubles the damage, and no skill leaves it as it
  // is. The class name in the call is needed, because WeaponSubShip8_2 overrides GetDamage to call
  // this method and a virtual call would never end.
  return WeaponSubShip::GetDamage() * (1 + (skill ? skill->currentValue : 0) / 100);
}

void WeaponSubShip::SoundAtImpact() {
  if (!m_ShootPattern) return;
  m_ShootPattern->SetBulletImpactCallback([gun = Ref<WeaponSubShip>(this)] {
    if (gun) SoundManager::PlayShootingSound(1, gun->Position()); // the wingman may have been exchanged
  });
}

void WeaponSubShip1::OnInit() {
  // ConfigBulletInfo copies this number into the bullet data, so it reaches only bullets
  // configured after this point. Without the skill the field keeps its value.
  if (const Skill* skill = GetSpecialSkill_1()) m_AoeDamage = skill->currentValue;
}

int WeaponSubShip1::GetBulletAmount() { return ByBooster({1, 1, 1, 2, 2, 3, 3, 4}, m_Owner->GetCurrentBooster()); }

void WeaponSubShip1::ConfigBulletInfo() {
  WeaponSubShip::ConfigBulletInfo();
  LoadBombs(*m_BulletInfo, m_Level, m_AoeDamage);
}

void WeaponSubShip2::OnInit() {
  SoundAtImpact();
  const Skill* skill = GetSpecialSkill_1();
  if (auto* pattern = dynamic_cast<SPSubShipShoot2*>(m_ShootPattern.Get()); pattern && skill) {
    pattern->SetSpecialShoot(true);
    pattern->m_SpecialShootDamagePercentage = ToInt(skill->currentValue);
  }
}

int WeaponSubShip2::GetBulletAmount() { return ByBooster({1, 1, 2, 2, 3, 3, 4, 5}, m_Owner->GetCurrentBooster()); }

void WeaponSubShip4::OnInit() {
  SoundAtImpact();
  if (auto* pattern = dynamic_cast<SPSubShipShoot4*>(m_ShootPattern.Get()))
    pattern->SetSpecialShoot(GetSpecialSkill_1());
}

void WeaponSubShip4::FirstFrame() { m_Owner->SetAngle(0); }

int WeaponSubShip4::GetBulletAmount() {
  const Skill* skill = GetSpecialSkill_1();
  // Skill level 3 and booster 5 give 2 + 3 + 2 = 7 bullets; the half booster is dropped.
  return 2 + (skill ? skill->level : 0) + m_Owner->GetCurrentBooster() / 2;
}

void WeaponSubShip6::FirstFrame() { // the two wingmen aim a little inwards
  if (m_Owner->Side() != 0) m_Owner->SetAngle(9 * m_Owner->Side());
}

int WeaponSubShip6::GetBulletAmount() {
  const int booster = m_Owner->GetCurrentBooster();
  // The count falls back beyond the table: booster 7 gives three bullets, booster 8 a single one.
  return booster > 7 ? 1 : ByBooster({1, 1, 1, 2, 2, 2, 2, 3}, booster);
}

int WeaponSubShip7::GetBulletAmount() {
  const int booster = m_Owner->GetCurrentBooster();
  // The table ends at booster 4, so 4 to 7 give three bullets, and anything higher gives one.
  return booster > 7 ? 1 : ByBooster({1, 1, 2, 2, 3}, booster);
}

void WeaponSubShip8_2::OnInit() {
  const bool hasSkill = GetSpecialSkill_1();
  if (!hasSkill) StopFire();
  if (m_ChargingEffect) m_ChargingEffect->SetActive(hasSkill);
}

void WeaponSubShip8_2::ResumeFire() {
  if (GetSpecialSkill_1()) WeaponSubShip::ResumeFire();
}
