#pragma once

#include "combat/bosses/BigBoss.h"

// A boss with guns on all sides. It turns the next side to the player when one has fallen, and spins at the end.
class WheelBoss : public BigBoss {
 public:
  FIELDS(BigBoss, BodyTransform)

 protected:
  void AttackBehavior() override;
  void OnGunFallen(int gun) override;
  void RotateBody(double angle, int opens); // a group, when it has turned
  void Spin(double speed);                  // degrees a second, from now on
  bool AreGone(std::initializer_list<int> guns) const;

 private:
  double m_Spin = 0;
  Ref<Object> BodyTransform;
};
