#pragma once

#include <functional>

// Paces cloud saves: one per cooldown, with one more held back until it has run out.
class SavingMachine {
 public:
  double cooldown = 0, maxCooldown = 5;
  std::function<void()> saveFunction;

  void Setup(double maxSaveCooldown, std::function<void()> function);
  void Save();
  void ForceSave();
  void Update();
  bool IsReady() const { return cooldown <= 0; }

 private:
  void Run();

  bool m_HasDebt = false;
};
