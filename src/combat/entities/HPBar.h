#pragma once

#include "engine/Component.h"

class Sprite;

// The small bar above a character. HpBarManager lends them.
class HPBar : public Component {
 public:
  FIELDS(Component, m_CurrentHpBar)
  void SetCurrentPercentHP(double percent); // 0 to 100; the left end stays where it is
  double GetCurrentPercentHP() const { return m_CurrentPercent; }

 private:
  Ref<Sprite> m_CurrentHpBar; // the fill
  double m_CurrentPercent = 100;
};
