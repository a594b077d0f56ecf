#pragma once

#include "combat/bosses/MiniBoss.h"

// A boss of the Christmas event. It has more hit points than its row says, loses a pickup every few seconds, and the
// hub asks it for its place and its health.
class BossNoel : public MiniBoss {
 public:
  FIELDS(MiniBoss, TimeDropBooster)

  void Init() override;
  void Battlecry() override;
  void OnRunning() override;
  void OnStartDead() override;
  virtual int GetBossCurrentHpPercent();

 protected:
  BossNoel(double easy, double hard) : m_HpFactors{easy, hard} {}
  bool IsHard() const;

 private:
  void DropBoosterCooldown();

  double m_HpFactors[2];
  int TimeDropBooster = 10; // seconds
  double dt = 0;
};
