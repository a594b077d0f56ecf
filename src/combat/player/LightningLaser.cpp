/*
 * Stretches a beam from the gun to its target each frame, with two branches from its end, and
 * hurts enemies that touch them at the pace of the shoot pattern. The sub ship picks the target
 * and passes it on with booster and skill values. The pattern hands itself over when created;
 * without it nothing is hit. Lines and edges share one numbering, 0 for the beam.
 */
#include "combat/player/LightningLaser.h"

#include "combat/entities/Character.h"
#include "combat/entities/IngameEntityManager.h"
#include "core/ToInt.h"
#include "data/SkillInfo.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"
#include "engine/Visuals.h"

REGISTER(LaserThunderEffect)
REGISTER(WeaponSubShip5)
REGISTER(SPSubShipShoot5)

namespace {

constexpr Vec2 kStraightAhead{0, 32};

}

void LaserThunderEffect::Created() {
  // The order of the components decides which edge is the beam; Lay and SetSkillValue count on it
  // being the first.
  for (const auto& component : GetObject()->Components())
    if (auto* edge = component->As<EdgeTrigger>()) m_Edges.emplace_back(edge);
}

void LaserThunderEffect::SetBoosterValue(int booster) {
  BoosterValue = booster;
  for (const Ref<Line>& line : {line1, line2_L, line2_R})
    if (line) line->Width = 0.5 + 0.05 * booster;
}

void LaserThunderEffect::SetSkillValue(int percent) {
  SkillValue = percent;
  for (const Ref<Line>& branch : {line2_L, line2_R})
    if (branch) branch->SetEnabled(IsSkill);
  for (size_t i = 1; i < m_Edges.size(); ++i) m_Edges[i]->SetEnabled(IsSkill);
}

void LaserThunderEffect::EachFrame() {
  m_CurrentAttackRate -= Time::Delta;
  const Vec2 end = Target ? GetObject()->ToLocal(Target->Position()) : kStraightAhead;
  Lay(0, {}, end);
  Lay(1, end, end + TargetLaser2_L);
  Lay(2, end, end + TargetLaser2_R);

  TimeChangeImage += Time::Delta;
  if (TimeChangeImage > 0.15 && !textures.empty()) {
    TimeChangeImage = 0;
    index = (index + 1) % textures.size();
    for (const Ref<Line>& line : {line1, line2_L, line2_R})
      if (line) line->Image = textures[index];
  }
  if (!GunTransform) return;
  // The remainder takes the shorter way round: from 10 to 350 degrees it is -20, not 340.
  const double turn = std::remainder(end.Angle() - GunTransform->LocalAngle(), 360);
  GunTransform->Rotate(turn * std::min(5 * Time::Delta, 1.0));
}

void LaserThunderEffect::Lay(size_t part, Vec2 from, Vec2 to) {
  const Ref<Line> lines[] = {line1, line2_L, line2_R};
  if (lines[part]) lines[part]->Points = {from, to};
  if (part < m_Edges.size()) m_Edges[part]->Points = {from, to};
}

void LaserThunderEffect::TriggerStayed(Trigger& other) {
  if (IsGamePaused() || m_CurrentAttackRate > 0 || !m_ShootParttern || other.GetObject()->Tag() != "Enemy") return;
  IngameObject* enemy = other.Get<IngameObject>();
  if (!enemy || enemy->IsOutCamera()) return;
  // One timer serves all the edges, and an enemy out of view does not use it up.
  m_CurrentAttackRate = m_ShootParttern->GetAttackRate();
  const BigNumber damage = m_ShootParttern->GetDamage();
  // With a skill of 30 and a booster of 4, damage 100 becomes 170.
  enemy->OnHit((damage + damage * (SkillValue + BoosterValue * 10) / 100).max(0), other.Position(), "");
}

void WeaponSubShip5::OnInit() {
  const Skill* skill = GetSpecialSkill_1();
  // Has to come first, as SetSkillValue reads it to switch the branches.
  LaserThunder->IsSkill = skill;
  LaserThunder->SetSkillValue(skill ? ToInt(skill->currentValue) : 0);
}

void WeaponSubShip5::OnRunning() {
  WeaponSubShip::OnRunning();
  LaserThunder->SetActive(!IsHoldingFire);
  // A lost target is only dropped here; the next one is sought on the following call.
  if (TargetEneny && (TargetEneny->IsDead() || TargetEneny->IsOutCamera()))
    TargetEneny = nullptr;
  else if (!TargetEneny)
    TargetEneny = IngameEntityManager::Instance()->GetRandomWeakestEnemyInRanger(GetObject(), 20);
  LaserThunder->UpdateTarget(TargetEneny.Get());
  LaserThunder->SetBoosterValue(m_Owner->GetCurrentBooster());
}
