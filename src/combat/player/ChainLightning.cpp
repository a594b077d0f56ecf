/*
 * Lets a gun strike a chain of enemies with lightning. Fire picks the targets and hands them to
 * the pattern, OnRunning redraws a line to each one, and the pattern's callback at the end of the
 * shot hides the lines. The bolts in use are the first ones in m_Bolts, without gaps, and both the
 * search and the drawing rely on that.
 */
#include "combat/player/ChainLightning.h"

#include "combat/entities/Character.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/player/WeaponMainShip.h"
#include "combat/weapons/Areas.h"
#include "core/ToInt.h"
#include "data/PartInfo.h"
#include "data/SkillInfo.h"
#include "engine/Register.h"
#include "game/modes/Mode.h"

REGISTER(ChainLightningGun)
REGISTER(WeaponSubShip3)
REGISTER(WeaponSubShip7_2)
REGISTER(WeaponSubShip101_2)
REGISTER(WeaponSatellite8)
REGISTER(SPSatellite_8)

void ChainLightningGun::OnInit() {
  if (auto* pattern = dynamic_cast<SPLightningShoot*>(m_ShootPattern.Get())) {
    pattern->IsDivideTwo = IsWeaker() && Mode().isShotSpent;
    pattern->AddShotDoneCallback([this] { StopCasting(); });
  }
  if (!m_LightningLine) return;
  // The first bolt uses the given line itself, the others copies of it. Bolts are only added, so a
  // second call keeps those it finds. Without a line there are no bolts, and so no targets.
  if (m_Bolts.empty()) m_Bolts.push_back({m_LightningLine});
  while (int(m_Bolts.size()) < CountLines())
    m_Bolts.push_back({Object::Copy(*m_LightningLine->GetObject(), GetObject())->Get<ThunderEffect>()});
  StopCasting();
}

BigNumber ChainLightningGun::GetDamage() {
  if (!m_PartInfo) return 0;
  const Skill* skill = GetSpecialSkill_1();
  const int percent = m_PartInfo->damage + (skill ? ToInt(skill->currentValue) : 0);
  // The skill adds to the percentage, not to the result: 30 from the part and 20 from the skill
  // make 50% of the base damage, before the late levels.
  return m_Owner->CountDamage(m_Owner->m_BaseDamage * (percent + LateLevelDamage(*m_PartInfo, m_Level)) / 100);
}

void ChainLightningGun::Fire() {
  auto* pattern = dynamic_cast<SPLightningShoot*>(m_ShootPattern.Get());
  if (!pattern) return;
  FindTargets(*pattern);
  // An impatient gun goes on and fires even with no target.
  if (m_ExceptList.empty() && IsPatient()) return;
  WeaponSubShip::Fire();
}

// The weakest enemy in reach, from there the next one, each time a little nearer.
void ChainLightningGun::FindTargets(SPLightningShoot& pattern) {
  StopCasting();
  pattern.ClearTargets();
  m_ExceptList.clear();
  const Object* finder = GetObject();
  double range = 15;
  for (Bolt& bolt : m_Bolts) {
    IngameObject* target =
        range > 0 ? IngameEntityManager::Instance()->GetRandomWeakestEnemyInRanger(finder, range, &m_ExceptList)
                  : nullptr;
    // The reach shrinks from 15 to 11, 7 and 3, and at -1 the search ends, so a chain has four
    // targets at most.
    if (!target) return;
    pattern.AddTarget(target);
    m_ExceptList.push_back(target);
    bolt.target = target;
    bolt.end = target->Position();
    bolt.line->SetActive(true);
    finder = target->GetObject();
    range -= 4;
  }
}

void ChainLightningGun::OnRunning() {
  WeaponSubShip::OnRunning();
  OnCastingToTarget();
}

void ChainLightningGun::OnCastingToTarget() {
  Vec2 start = GetGunPos();
  for (Bolt& bolt : m_Bolts) {
    if (!bolt.line || !bolt.line->IsActive()) return;
    if (bolt.target && bolt.target->IsDead()) bolt.target = nullptr; // its line stays where it fell
    if (bolt.target) bolt.end = bolt.target->Position();
    bolt.line->Setup(start, bolt.end);
    // In a chain the next line starts where this one ends, even if the target there has died.
    if (!IsFan()) start = bolt.end;
  }
}

void ChainLightningGun::StopCasting() {
  for (Bolt& bolt : m_Bolts) {
    bolt.target = nullptr;
    if (bolt.line) bolt.line->SetActive(false);
  }
}

void SPSatellite_8::Strike(IngameObject& target, const BigNumber& damage) {
  SPLightningShoot::Strike(target, damage);
  // Comes on top of the normal strike; with a Value1 of 0 only the lightning hurts.
  if (const double share = GetWeapon()->Value1(); share > 0) target.OnHit(share, Position(), "maxHP");
}
