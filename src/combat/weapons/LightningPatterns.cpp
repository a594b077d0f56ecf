/*
 * Deals damage straight to what it reaches: one pattern strikes its stored targets in order, the
 * other casts a ray on each call and either hurts what the ray meets or moves the end marker.
 */
#include "combat/weapons/LightningPatterns.h"

#include "combat/entities/Character.h"
#include "data/BulletInfo.h"
#include "engine/Register.h"
#include "engine/Trigger.h"

REGISTER(SPLightningShoot)
REGISTER(SPLightningLine)

void SPLightningShoot::Shoot() {
  Start(singleFile({.count = 0, .finish = m_FireRate}, [](int) { return true; }));
  BigNumber damage = GetDamage();
  for (size_t i = 0; i < m_Targets.size(); ++i) { // a hit may end the gun's owner, which clears the list
    if (const Ref<IngameObject> target = m_Targets[i]) Strike(*target, damage);
    // A target that is gone still halves the damage for those after it: 100, then 50, then 25.
    if (IsDivideTwo) damage = damage / 2;
  }
}

void SPLightningLine::LaserFire() {
  const Vec2 gun = GetGunPos();
  if (m_Start) m_Start->SetPosition(gun);
  // Taken before m_End moves below. The marker is then put along this same line, so a held
  // direction stays the same.
  const Vec2 way = (IsHoldFireDirection && m_End ? m_End->Position() - gun : GetFireDirection()).Normalized();
  const RayHit hit = CastRay(gun, way, m_Length, m_LaserMaskLayer);
  if (!hit) {
    if (m_End) m_End->SetPosition(gun + way * m_Length);
  } else if (Character* character = hit.trigger->Get<Character>()) {
    character->OnHit(GetDamage() * (_DamagePercent / 100), hit.point, "");
  } else if (MainPart* part = hit.trigger->Get<MainPart>()) {
    part->OnHit(m_BulletInfo->GetDamage(), hit.point, "");
  } else if (m_End) {
    m_End->SetPosition(hit.point);
  }
}
