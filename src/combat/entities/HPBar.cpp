/*
 * Shows the bar for two seconds after a loss of health, then fades it; a gain does not bring it
 * back.
 */
#include "combat/entities/HPBar.h"

#include "engine/Object.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Visuals.h"

REGISTER(HPBar)

void HPBar::EachFrame() {
  constexpr double kShown = 2, kFade = 0.4;
  m_QuietTime += Time::Delta;
  // Opaque up to 2 seconds, half seen at 2.2, gone from 2.4 on.
  const float alpha = float(std::clamp((kShown + kFade - m_QuietTime) / kFade, 0.0, 1.0));
  for (const Ref<Sprite>& part : {m_CurrentHpBar, m_Back})
    if (part) part->Tint.a = alpha;
}

void HPBar::SetCurrentPercentHP(double percent) {
  percent = std::clamp(percent, 0.0, 100.0);
  if (percent < m_CurrentPercent) m_QuietTime = 0;
  m_CurrentPercent = percent;
  if (!m_CurrentHpBar) return;
  constexpr double kHalfWidth = 0.16;
  const double share = m_CurrentPercent / 100;
  // Scaling shrinks the fill around its centre, so the centre moves left to match: at 50 percent
  // it sits at -0.08, and the left end stays at -0.16.
  m_CurrentHpBar->GetObject()->SetLocalPosition({share * kHalfWidth - kHalfWidth, 0});
  m_CurrentHpBar->GetObject()->SetLocalScale({share, 1});
}
