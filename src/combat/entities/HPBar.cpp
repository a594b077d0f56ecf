#include "combat/entities/HPBar.h"

#include "engine/Object.h"
#include "engine/Register.h"
#include "engine/Visuals.h"

REGISTER(HPBar)

void HPBar::SetCurrentPercentHP(double percent) {
  m_CurrentPercent = std::clamp(percent, 0.0, 100.0);
  if (!m_CurrentHpBar) return;
  constexpr double kHalfWidth = 0.16;
  const double share = m_CurrentPercent / 100;
  m_CurrentHpBar->GetObject()->SetLocalPosition({share * kHalfWidth - kHalfWidth, 0});
  m_CurrentHpBar->GetObject()->SetLocalScale({share, 1});
}
