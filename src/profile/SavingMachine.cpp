/*
 * Runs the save function at once when the cooldown is over, or else notes a single debt, however
 * many calls come, which a regularly called Update pays later.
 */
#include "profile/SavingMachine.h"

#include <utility>

#include "engine/Time.h"

void SavingMachine::Setup(double maxSaveCooldown, std::function<void()> function) {
  maxCooldown = maxSaveCooldown;
  cooldown = 0;
  saveFunction = std::move(function);
}

void SavingMachine::Save() {
  if (IsReady())
    Run();
  else
    m_HasDebt = true;
}

void SavingMachine::ForceSave() {
  if (saveFunction) Run();
}

void SavingMachine::Update() {
  if (cooldown > 0) cooldown -= Time::RealDelta;
  // IsReady must stand first: otherwise the debt would be cleared while the cooldown still runs.
  if (IsReady() && std::exchange(m_HasDebt, false)) Run();
}

void SavingMachine::Run() {
  cooldown = maxCooldown;
  if (saveFunction) saveFunction();
}
