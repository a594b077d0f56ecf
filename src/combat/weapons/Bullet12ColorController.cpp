/*
 * Takes one colour per level from GameData for both sprites, the outer at 0.7 alpha, and skips an
 * unset sprite.
 */
#include "combat/weapons/Bullet12ColorController.h"

#include "data/GameData.h"
#include "engine/Register.h"
#include "engine/Visuals.h"

REGISTER(Bullet12ColorController)

void Bullet12ColorController::SetBulletLevel(int level) {
  const Color color = GameData::GetBullet12MainColor(level);
  if (m_MainSlash) m_MainSlash->Tint = color;
  if (m_OuterSlash) m_OuterSlash->Tint = color.WithAlpha(0.7f);
}
