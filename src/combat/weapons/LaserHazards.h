#pragma once

#include "engine/Component.h"

class Beam;

// A beam down one side of the screen that warns and burns again and again, as long as the level lasts.
class BulletLaserCrazy : public Component {
 public:
  FIELDS(Component, m_Beam)
  // The time from one warning to the next, and how long it burns and warns.
  void SetupFire(double fireRate, double fireTime, double preFireTime);

  int m_XSide = -1; // 1 is right

 private:
  Routine Repeat(double fireRate, double fireTime, double preFireTime);
  Routine Burn(double fireTime, double preFireTime);
  Ref<Beam> m_Beam;
};
