/*
 * Counts a pooled effect down and hands it back to its pool at zero. Setup must run on each use
 * before the first frame, since a spent lifetime would send the effect straight back.
 */
#include "combat/weapons/Effect.h"

#include "core/SpriteManager.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Visuals.h"
#include "game/Shortcuts.h"

REGISTER(Effect)
REGISTER(EffectBulletImpact)
REGISTER(EffectCritical)

void Effect::Setup(double lifeTime) {
  m_LifeTime = lifeTime;
  if (m_ShakeForce > 0) ShakeCamera(m_ShakeForce);
}

void Effect::Put(std::string_view name, Vec2 position, int colorIndex) {
  const Object* object = PutEffect(name, position);
  if (Effect* effect = object ? object->Get<Effect>() : nullptr) effect->SetColor(colorIndex);
}

void Effect::OnRunning() {
  m_LifeTime -= Time::Delta;
  if (m_LifeTime <= 0) SpriteManager::DespawnPool(GetObject());
}

void EffectBulletImpact::Setup(double lifeTime) {
  Effect::Setup(lifeTime);
  SetColor(0); // not that of its last use
}

void EffectBulletImpact::SetColor(int colorIndex) {
  // With three glows, index 5 lights the last one, 2; a negative index lights none.
  const int shown = std::min(colorIndex, int(m_Glows.size()) - 1);
  for (int i = 0; i < int(m_Glows.size()); ++i) m_Glows[size_t(i)]->SetActive(i == shown);
}

void EffectCritical::Setup(double time, const std::string& damage) {
  Setup(time);
  if (m_Text) m_Text->Value = damage;
}
