#pragma once

#include "combat/enemies/NumberedEnemy.h"

class ThunderEffect;

// A gate of lightning between two heads, which are shot one by one. Without one of them there is no lightning, and
// without both no gate.
class Enemy119 : public NumberedEnemy {
 public:
  FIELDS(NumberedEnemy, m_Head1, m_Head2, m_LightningLine)
  ROW(.kind = TOWER, .entry = STAY, .gate = kInRange, .death = PLAIN)

  void SetHeadPoints(Vec2 headPoint1, Vec2 headPoint2); // in the world
  void InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                         int level) override;
  bool IsReadyToShoot() override { return true; }
  void StopFire() override;
  void OnRunning() override;

 private:
  void OnHeadDestroyed(MainPart& head);

  Ref<MainPart> m_Head1, m_Head2;
  Ref<ThunderEffect> m_LightningLine;
};
