/*
 * Decides when the player's main guns shoot, how hard they hit and which shots are special, and
 * leaves the bullets themselves to a pattern object. The special skill runs on its own cooldown:
 * OnRunning counts it down and starts the charge effect, then Fire marks the next shot as special
 * and restarts the count. Derived guns replace the skill setup, the super-mode reload or the
 * bullet data. The damage and bomb helpers also serve the wingmen's guns.
 */
#include "combat/player/WeaponMainShip.h"

#include "combat/player/Fighter.h"
#include "combat/player/MainShipPatterns.h"
#include "core/SoundManager.h"
#include "data/BuffInfo.h"
#include "data/BulletInfo.h"
#include "data/GameData.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Time.h"

REGISTER(WeaponMainShip)
REGISTER(SuperFastGun)
REGISTER(WeaponMainShip1)
REGISTER(WeaponMainShip2)
REGISTER(WeaponMainShip3_2)
REGISTER(WeaponMainShip4)
REGISTER(WeaponMainShip5)
REGISTER(WeaponMainShip6)
REGISTER(WeaponMainShip7)
REGISTER(SkilledGun)
REGISTER(WeaponMainShip7_2)
REGISTER(WeaponMainShip8)
REGISTER(WeaponMainShip8_2)
REGISTER(WeaponMainShip8_3)
REGISTER(WeaponMainShip101)
REGISTER(WeaponMainShip101_2)
REGISTER(WeaponMainShip102)
REGISTER(WeaponMainShip102_2)

BigNumber LateLevelDamage(const PartInfo& row, int level) {
  // The first bonus grows from level 81 to 100 and the second from 101 to 140, then each stands
  // still. Level 110 adds 20 times the first rate and 10 times the second.
  return row.SSS_IncreaseDamage * float(std::clamp(level - 80, 0, 20)) +
         row.L_IncreaseDamge * float(std::clamp(level - 100, 0, 40));
}

BigNumber LeveledDamage(Character& owner, const PartInfo* row, int level) {
  if (!row) return 0;
  // A percentage of m_BaseDamage, with the bare row damage at level 1. Damage 50 and
  // increaseDamage 2 make 70 at level 11, so a base of 200 hands 140 to CountDamage.
  const float percent = float(row->damage) + row->increaseDamage * float(level - 1);
  return owner.CountDamage(owner.m_BaseDamage * (BigNumber(percent) + LateLevelDamage(*row, level)) / 100);
}

void LoadBombs(BulletInfo& info, int level, double areaDamage) {
  // The picture changes every ten levels up to the fifth: level 10 gives Bom_1, level 11 gives
  // Bom_2, level 41 and beyond Bom_5.
  info.bulletSpriteName = "Bom_" + std::to_string(std::min((level - 1) / 10 + 1, 5));
  info.bulletType = BulletType::CHASER;
  info.isAoeExplosion = true;
  info.aoeDamage = float(areaDamage);
}

void MainWeaponSkill::Setup(const Skill* skill) {
  IsHasActiveSkill = skill;
  if (!skill) return;
  // One number of the skill is both the cooldown's length and m_Value. The cooldown starts full,
  // so a new skill has to be waited for.
  m_MaxCooldownTime = m_CurrentCooldownTime = m_Value = skill->currentValue;
  level = skill->level;
}

void MainWeaponSkill::UpdateCooldown() {
  if (IsHasActiveSkill && m_CurrentCooldownTime > 0) m_CurrentCooldownTime -= Time::Delta;
}

void MainWeaponSkill::Reload() {
  // Without the return to COOLDOWN, IsGoodToStartEffect would stay false and the charge effect
  // would play for the first special shot only.
  m_SkillState = SkillState::COOLDOWN;
  m_CurrentCooldownTime = m_MaxCooldownTime;
}

void WeaponMainShip::OnInit() {
  IsSuper = IsLaserOn = false;
  if (m_ShootPattern) m_ShootPattern->SetBulletImpactCallback([this] { OnBulletImpactCallback(); });
  InitSkill();
}

void WeaponMainShip::ChangePart(int id, int level, int rank, double value1, double value2) {
  CharacterPart::ChangePart(id, level, rank, value1, value2);
  m_BuffInfo->Init(BuffTypeID::NONE, 0, false);
  m_BuffInfo->SetOwnerID(m_Owner->IsSub && m_Owner->m_Owner ? m_Owner->m_Owner->ID() : m_Owner->ID());
  if (m_Owner->GetCurrentBooster() <= 4) UpdateImage();
  IsLaserOn = false;
  IsFinishedShoot = true;
  m_FireType = m_PartInfo ? m_PartInfo->shootType : 0;
  ConfigBulletInfo();
  InitSkill();
}

Fighter* WeaponMainShip::GetFighter() const { return dynamic_cast<Fighter*>(m_Owner.Get()); }
SPMainShipShoot* WeaponMainShip::GetMainShipSP() const { return dynamic_cast<SPMainShipShoot*>(m_ShootPattern.Get()); }
const Skill* WeaponMainShip::GetSpecialSkill_1() { return m_Owner->GetSpecialMainShipSkill_1(); }

void WeaponMainShip::OnRunning() {
  MainPart::OnRunning();
  m_WeaponSkill.UpdateCooldown();
  // Holds once per cooldown, when less than a second is left; the move to CHARGE below keeps the
  // effect from starting again each frame.
  if (!m_WeaponSkill.IsGoodToStartEffect()) return;
  m_WeaponSkill.m_SkillState = SkillState::CHARGE;
  if (Fighter* ship = GetFighter()) ship->PlaySkillChargeEffect();
}

void WeaponMainShip::Fire() {
  m_CurrentReloadTime = GetReloadTime();
  if (Log::IsVerbose) Log::Debug(Name() + " ReloadTime " + std::to_string(m_CurrentReloadTime));
  SPMainShipShoot* pattern = GetMainShipSP();
  if (!pattern) return Log::Once("No main-ship pattern on the gun " + Name());
  // The pattern needs the flag and the level before Shoot. It gets them at each shot, so a normal
  // shot clears the flag that a special one left, and only a special shot restarts the cooldown.
  const bool isSpecial = m_WeaponSkill.IsGoodToDoSkill();
  pattern->SetSpecialShoot(isSpecial);
  pattern->SetSpecialShootLevel(m_WeaponSkill.level);
  pattern->Shoot();
  if (!isSpecial) return;
  m_WeaponSkill.Reload();
  if (Fighter* ship = GetFighter()) ship->StopSkillChargeEffect();
}

void WeaponMainShip::PlayFireEffect() {
  MainPart::PlayFireEffect();
  const PartSprite* ship = m_Owner->GetImageController();
  if (Object* figure = ship ? ship->GetImageObj() : nullptr) figure->Call("Kick");
}

void WeaponMainShip::ConfigBulletInfo() {
  MainPart::ConfigBulletInfo();
  m_BulletInfo->glowColor = GameData::GetExplosionColor(int(m_BulletInfo->explosionColor));
}

int WeaponMainShip::GetBulletAmount() {
  SPMainShipShoot* pattern = GetMainShipSP();
  return pattern ? pattern->CountingBulletAmountByBooster(m_Owner->GetCurrentBooster()) : 0;
}

BigNumber WeaponMainShip::GetDamage() { return LeveledDamage(*m_Owner, m_PartInfo, m_Level); }

double WeaponMainShip::GetReloadTime() {
  const double reload = MainPart::GetReloadTime();
  if (Log::IsVerbose)
    Log::Debug("Main Reload " + std::to_string(m_ReloadTime) + " BonusPer " +
               std::to_string(m_Owner->GetAllAttackSpeedBuff()) + " IsSuper " + (IsSuper ? "True" : "False"));
  return IsSuper ? GetReloadTimeForSuper(reload) : reload;
}

void WeaponMainShip::OnBulletImpactCallback() {
  if (const CharacterInfo* ship = m_Owner->GetCharacterInfo()) SoundManager::PlayShootingSound(ship->id, Position());
}

void SkilledGun::InitSkill() {
  const Skill* skill = GetSpecialSkill_1();
  if (!skill) return StopFire();
  // Setup is not called, so IsHasActiveSkill stays false and neither cooldown nor charge effect
  // runs. The level is still copied, because Fire passes it to the pattern.
  m_WeaponSkill.level = skill->level;
  ResumeFire();
}

void SkilledGun::ResumeFire() {
  if (GetSpecialSkill_1()) WeaponMainShip::ResumeFire();
}

void WeaponMainShip6::InitSkill() {
  WeaponMainShip::InitSkill();
  // Must follow the base call, which sets the flag copied here. When the skill is gone, this turns
  // false again too.
  m_WeaponSkill.IsNoCondition = m_WeaponSkill.IsHasActiveSkill;
  auto* pattern = dynamic_cast<SPMainShipShoot6*>(m_ShootPattern.Get());
  if (!pattern || !m_WeaponSkill.IsHasActiveSkill) return;
  pattern->MinBulletAmount = 3;
  pattern->SetSkillValue(m_WeaponSkill.m_Value);
}

void WeaponMainShip7_2::ConfigBulletInfo() {
  WeaponMainShip::ConfigBulletInfo();
  LoadBombs(*m_BulletInfo, m_Level, m_AoeDamage);
}
