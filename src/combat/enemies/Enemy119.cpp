/*
 * Spans a line of lightning between two heads and makes each head a target of its own. A destroyed
 * head reports to OnHeadDestroyed, which stops the fire and switches the line off; the second one
 * ends the enemy.
 */
#include "combat/enemies/Enemy119.h"

#include "combat/entities/CameraController.h"
#include "combat/weapons/Areas.h"
#include "combat/weapons/MainPart.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"

REGISTER(Enemy119)

void Enemy119::SetHeadPoints(Vec2 headPoint1, Vec2 headPoint2) {
  SetPosition((headPoint1 + headPoint2) / 2);
  m_Head1->SetPosition(headPoint1);
  m_Head2->SetPosition(headPoint2);
  m_LightningLine->Setup(headPoint1, headPoint2);
}

void Enemy119::InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                                 int level) {
  NumberedEnemy::InitSpecification(maxHp, damage, speed, maxSpeed, accel, level);
  for (const Ref<MainPart>& head : m_MainParts) {
    head->SetActive(true);
    MakeTarget(*head, m_MaxHp, [this, head] { OnHeadDestroyed(*head); });
  }
  // The whole is worth two heads: with m_MaxHp at 500 each head gets 500 and the gate 1000.
  // Doubling before the loop would give each head the sum.
  m_MaxHp *= 2;
  m_HP = m_MaxHp;
  m_LightningLine->SetActive(true);
  IsHideOnRadar = true; // the heads are the targets
}

void Enemy119::OnHeadDestroyed(MainPart& head) {
  StopFire();
  PutEffect("Explosion_9", head.Position());
  head.SetActive(false);
  if (m_Head1->IsDestroyed() && m_Head2->IsDestroyed()) Dead();
}

void Enemy119::StopFire() {
  NumberedEnemy::StopFire();
  m_LightningLine->SetActive(false);
}

void Enemy119::OnRunning() {
  NumberedEnemy::OnRunning();
  const CameraController* camera = BattleCamera();
  if (!camera || IsDeactive()) return;
  const double bottom = camera->BottomBorder()->Position().y;
  // Both heads must be below the view, as a slanted gate may still show one.
  if (bottom > m_Head1->Position().y && bottom > m_Head2->Position().y) Deactive();
}
