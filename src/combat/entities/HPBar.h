#pragma once

#include "engine/Component.h"

class Sprite;

// The small bar above a character or a gun. HpBarManager lends them. It is seen when it appears and when something
// hits, not else: a boss would be hidden behind the bars of its guns.
class HPBar : public Component {
 public:
  FIELDS(Component, m_CurrentHpBar, m_Back)
  void Enabled() override { m_QuietTime = 0; }
  void EachFrame() override;
  void SetCurrentPercentHP(double percent); // 0 to 100; the left end stays where it is
  double GetCurrentPercentHP() const { return m_CurrentPercent; }

 private:
  Ref<Sprite> m_CurrentHpBar, m_Back; // the fill, and what it lies on
  double m_CurrentPercent = 100, m_QuietTime = 0;
};
