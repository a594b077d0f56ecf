#include "StrongPilot.h"

#include "combat/entities/IngameEntityManager.h"
#include "data/PartType.h"
#include "engine/Camera.h"
#include "profile/MachinePart.h"

void StrongPilot::GiveShip() {
  PlayerProfile& profile = Profile();
  profile.m_MaxReviveTime = 1000;
  profile.SetControlMode(0); // the ship goes where the finger is
  for (const PartType type : {PartType::MAIN, PartType::SUB, PartType::COREPOWER})
    for (const auto& part : *profile.GetAllMachinePart(type)) part->level = 160;
}

// Stays low and sways below an enemy: a boss is hit at its guns, which are left and right of its middle.
void StrongPilot::Step() {
  const auto enemies = IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY);
  const double target = enemies.empty() ? 0 : enemies.back()->Position().x;
  const double sway = 1.5 * std::sin(2 * Hub().GetInStageTime());
  m_Game.Move({std::clamp(Camera::ToView({target + sway, 0}).x, 0.05, 0.95), 0.2});
  m_Game.Steps(1);
  if (!Hub().IsPreLoseGame()) return;
  Hub().Revive();
  m_Game.Release();
  m_Game.Steps(1);
  m_Game.Press({0.5, 0.2});
}
