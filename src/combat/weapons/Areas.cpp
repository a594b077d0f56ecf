/*
 * Handles areas that hurt or clear what enters them, along with two short-lived visual effects.
 * The areas sort what comes in by its tag or by whether it is the player, then deal damage or call
 * a destroy method on the bullet by name. Explosions come from a pool and need Setup before each
 * use, while lightning only redraws a line between two objects and touches nothing.
 */
#include "combat/weapons/Areas.h"

#include "combat/entities/AIController.h"
#include "combat/weapons/Bullet.h"
#include "core/SpriteManager.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"
#include "engine/Visuals.h"

REGISTER(AoeExplosion)
REGISTER(PetClearBullet)
REGISTER(ProtectZone)
REGISTER(BossShield)
REGISTER(WeaponDamage)
REGISTER(MetalImpactScript)
REGISTER(ThunderEffect)

namespace {

constexpr double kFlicker = 0.05;
constexpr double kBlast = 0.6; // seconds; then only embers are left

bool IsBullet(const Trigger& other) { return other.GetObject()->Tag() == "Bullet"; }

}

void AoeExplosion::Setup(const BigNumber& damage, Vec2 position, ::IngameType targetType, IngameObject* ignore) {
  SetPosition(position);
  // A pooled explosion comes back with its old age. Without this reset it would be past kBlast and
  // past its end, so it would neither hurt nor return to the pool.
  m_LifeTime = 0;
  m_Damage = damage;
  m_TargetType = targetType;
  m_IgnoreCharacter = ignore;
}

void AoeExplosion::Destroy() { Start(ReturnToPool()); }

Routine AoeExplosion::ReturnToPool() {
  co_await Seconds(1);
  SpriteManager::DespawnPool(GetObject());
}

void AoeExplosion::EachFrame() {
  // The age goes on counting during the one-second wait in ReturnToPool. Comparing before and
  // after makes Destroy run only in the frame that crosses two seconds, not in each one after it.
  const bool wasOver = m_LifeTime >= 2;
  m_LifeTime += Time::Delta;
  if (!wasOver && m_LifeTime >= 2) Destroy();
}

void AoeExplosion::TriggerEntered(Trigger& other) {
  if (m_LifeTime > kBlast) return;
  ITakenDamage* receiver = nullptr;
  // Only the side the bullet was meant for is hurt; with another target type receiver stays null
  // and nothing happens.
  if (m_TargetType == ::IngameType::MAIN_FIGHTER) {
    receiver = PlayerOf(other);
  } else if (m_TargetType == ::IngameType::ENEMY && other.GetObject()->Tag() == "Enemy") {
    IngameObject* target = other.Get<IngameObject>();
    receiver = target && !target->IsDead() ? target : other.Get<ITakenDamage>();
  }
  if (receiver) receiver->OnHit(m_Damage, Position(), "");
}

void PetClearBullet::Created() { GetObject()->DestroyAfter(1.1); }

void PetClearBullet::TriggerEntered(Trigger& other) {
  if (IsBullet(other)) other.GetObject()->Call("DestroyByClearBullet");
}

void ProtectZone::TriggerEntered(Trigger& other) {
  if (!IsBullet(other)) return;
  other.GetObject()->Call("DestroyByClearBullet");
  other.GetObject()->Call("DestroyByProtectZone");
}

void BossShield::TriggerEntered(Trigger& other) {
  if (IsBullet(other)) other.GetObject()->Call("DestroyByEnemyShield");
}

void WeaponDamage::TriggerEntered(Trigger& other) {
  if (IngameObject* player = PlayerOf(other)) player->OnHit(_Damage, Position(), "");
}

void MetalImpactScript::Created() {
  if (lightObject) lightObject->SetActive(true);
  GetObject()->DestroyAfter(despawnTime);
  After(lightDuration, [this] {
    if (lightObject) lightObject->SetActive(false);
  });
}

void ThunderEffect::Created() {
  if (m_StartObject && m_EndObject) Setup(m_StartObject->Position(), m_EndObject->Position());
}

void ThunderEffect::Setup(Vec2 start, Vec2 end) {
  if (m_StartObject) m_StartObject->SetPosition(start);
  if (m_EndObject) m_EndObject->SetPosition(end);
  if (m_LineRenderer) {
    m_LineRenderer->IsInWorldSpace = true;
    m_LineRenderer->Points.assign({start, end});
  }
  m_Timer = kFlicker;
  ShowFrame(RandomInt(0, 3));
  SetOrderLayer("Effect", 5);
}

void ThunderEffect::SetOrderLayer(const std::string& layer, int order) {
  if (m_LineRenderer) m_LineRenderer->SetSorting(layer, order);
}

void ThunderEffect::ShowStartPoint(bool isShown) {
  if (m_StartObject) m_StartObject->SetActive(isShown);
}

void ThunderEffect::ShowEndPoint(bool isShown) {
  if (m_EndObject) m_EndObject->SetActive(isShown);
}

void ThunderEffect::ShowFrame(int index) {
  currentIndex = index;
  // With fewer than three pictures, an index past the end keeps the current one.
  if (m_LineRenderer && size_t(index) < m_SpriteList.size()) m_LineRenderer->Image = m_SpriteList[size_t(index)];
}

void ThunderEffect::EachFrame() {
  m_Timer -= Time::Delta;
  // The ends may move, so the line follows them each frame, while the picture changes only every
  // kFlicker seconds.
  if (m_LineRenderer && m_StartObject && m_EndObject)
    m_LineRenderer->Points.assign({m_StartObject->Position(), m_EndObject->Position()});
  if (m_Timer > 0) return;
  m_Timer = kFlicker;
  // RandomInt leaves out its upper bound, so the step is 1 or 2 and the same picture never comes
  // twice running: from 1 it goes to 2 or 0.
  ShowFrame((currentIndex + RandomInt(1, 3)) % 3);
}
