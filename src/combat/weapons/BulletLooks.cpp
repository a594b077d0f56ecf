/*
 * Varies the look, the life or the hit of a bullet and leaves the rest to the methods of Bullet.
 * The setters for tail and shape do nothing when the template lacks the part.
 */
#include "combat/weapons/BulletLooks.h"

#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"

REGISTER(Bullet_5)
REGISTER(Bullet_7)
REGISTER(Bullet_9)
REGISTER(Bullet_16)
REGISTER(Bullet_Test)
REGISTER(RotateBullet)

void Bullet_5::SetTailColor(Color color) {
  if (m_BulletTail) m_BulletTail->Tint = color;
}

void Bullet_5::SetTailTime(double seconds) {
  if (m_BulletTail) m_BulletTail->Seconds = seconds;
}

void Bullet_7::SetBulletShape(BulletShape shape) {
  const size_t index = size_t(shape);
  // A shape without a picture of its own keeps the current one.
  if (m_Image && index < m_ShapeTexture2Ds.size()) m_Image->Image = m_ShapeTexture2Ds[index];
}

void Bullet_9::Reset() {
  Bullet::Reset();
  // Flag and particles are reset together, as OnRunning acts only when the flag changes.
  isPlayingParticle = false;
  if (m_ParticleSystem) m_ParticleSystem->Stop();
}

void Bullet_9::OnRunning() {
  Bullet::OnRunning();
  const bool isSeen = IsActive() && IsInsideCamera();
  // The exchange stores the new state and returns the old one, so Play and Stop are called only on
  // a change.
  if (!m_ParticleSystem || std::exchange(isPlayingParticle, isSeen) == isSeen) return;
  isSeen ? m_ParticleSystem->Play() : m_ParticleSystem->Stop();
}

void Bullet_16::InitBullet(const BigNumber& damage, double speed, double maxSpeed, double minSpeed, double accel,
                           double accelTurn, BulletType type, ::IngameType targetType, const std::string& spriteName,
                           int side, int criticalChance, int criticalDamage) {
  Bullet::InitBullet(damage, speed, maxSpeed, minSpeed, accel, accelTurn, type, targetType, spriteName, side,
                     criticalChance, criticalDamage);
  SetMaxLifeTime2(0.75);
}

void Bullet_Test::TriggerEntered(Trigger& other) {
  if (other.GetObject()->Tag() == "BorderWall") return;
  // Cleared ahead of the base call, which handles the hit.
  IsDestroySmallEnemy = false;
  m_MaxHPDamage = 0;
  Bullet::TriggerEntered(other);
}

void RotateBullet::EachFrame() { GetObject()->Rotate(m_RotateSpeed * Time::Delta); }
