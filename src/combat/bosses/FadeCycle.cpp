/*
 * Fades a boss out and in by a clock: Step gives all its sprites one opacity and tells whether it
 * is out of reach, which Cover then applies to a gun.
 */
#include "combat/bosses/FadeCycle.h"

#include <algorithm>

#include "combat/entities/PartSprite.h"
#include "combat/weapons/MainPart.h"
#include "engine/Time.h"
#include "engine/Tween.h"

namespace {

constexpr double kShadow = 0.2;

}

bool FadeCycle::Step(Object& boss, const FadeTimes& times) {
  m_Time += Time::Delta;
  if (m_Time < times.hide) return m_IsOut;
  const bool isComing = m_Time >= times.show;
  // The clamp returns the bound itself, so the exact test against kShadow below can succeed.
  m_Alpha = std::clamp(m_Alpha + (isComing ? times.up : -times.down), kShadow, 1.0);
  for (PartSprite* look : boss.GetAllInChildren<PartSprite>()) SetAlpha(*look->GetObject(), m_Alpha);
  if (times.isOutAtOnce)
    m_IsOut = !isComing;
  else if (m_Alpha == kShadow)
    m_IsOut = true;
  if (m_Alpha < 1 || !isComing) return m_IsOut;
  m_Time = 0;
  return m_IsOut = false;
}

void FadeCycle::Cover(MainPart& gun, bool isOutOfReach) {
  if (gun.IsDead()) return;
  gun.ActiveCollider(!isOutOfReach);
  gun.ActiveHpBar(!isOutOfReach);
  gun.IsHideOnRadar = isOutOfReach;
}
