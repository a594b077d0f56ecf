/*
 * Drives a ball of lightning around the ship that burns enemies and destroys bullets. A ball
 * appears at setup, by the core's skill, or once enough damage has been counted, and lasts 5
 * seconds. Then its closing animation starts, and DisappearEnd has to follow: it switches off the
 * ball's trigger and makes the next ball possible.
 */
#include "combat/player/ElectricCore.h"

#include "combat/entities/IngameObject.h"
#include "combat/weapons/Effect.h"
#include "engine/Animator.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"
#include "engine/Visuals.h"

REGISTER(ElectricCore)
REGISTER(ShieldAura)

void ElectricCore::Animate(const char* trigger) {
  if (m_Animator) m_Animator->SetTrigger(trigger);
}

void ElectricCore::EnableBall(bool isBurning) {
  if (Trigger* ball = Get<Trigger>()) ball->SetEnabled(isBurning);
}

void ElectricCore::SetupElectricBall(const BigNumber& releaseBallDamage, const BigNumber& ballDamage) {
  // A release damage of 0 means that there is no skill. Otherwise the ready flag must be set here,
  // or ActiveBall below would refuse.
  m_IsActive = IsReadyToActiveBall = HasSkill = releaseBallDamage > 0;
  if (!HasSkill) return Animate("ForceDisappear");
  m_ReleaseBallDamage = releaseBallDamage;
  m_BallDamage = ballDamage;
  ActiveBall();
}

void ElectricCore::ActiveBall() {
  // While a ball is out, another call neither restarts nor prolongs it.
  if (!IsReadyToActiveBall) return;
  IsReadyToActiveBall = false;
  EnableBall(true);
  Animate("AppearBall");
  m_BallTime = 5;
}

void ElectricCore::DeactiveBall() { Animate("DisappearBall"); }

void ElectricCore::DisappearEnd() {
  EnableBall(false);
  SetReadyActiveBall(true);
}

void ElectricCore::EachFrame() {
  if (!m_IsActive || m_BallTime <= 0) return;
  m_BallTime -= Time::Delta;
  if (m_BallTime <= 0) DeactiveBall();
}

void ElectricCore::SpendingDamage(const BigNumber& amount) {
  // Damage counts only while no ball is out. What goes beyond the mark is lost: with a mark of
  // 100, 80 and then 50 release a ball, and the count starts again from 0.
  if (!IsReadyToActiveBall) return;
  m_SpendingDamage += amount;
  if (m_SpendingDamage < m_ReleaseBallDamage) return;
  m_SpendingDamage = 0;
  ActiveBall();
}

void ElectricCore::ActiveCore() {
  if (HasSkill) ActiveBall();
  ActiveArmor(true);
}

void ElectricCore::ActiveArmor(bool isShown) {
  if (m_Armor) m_Armor->SetActive(isShown);
}

void ElectricCore::Deactive() {
  m_IsActive = false;
  EnableBall(false);
  Animate("ForceDisappear");
  ActiveArmor(false);
  // Keeps EachFrame from closing a ball that is already gone. The ready flag stays as it was until
  // SetupElectricBall sets it anew.
  m_BallTime = 0;
}

void ElectricCore::TriggerEntered(Trigger& other) {
  const std::string& tag = other.GetObject()->Tag();
  // Called by its name as text, so the compiler won't notice if that method is renamed.
  if (tag == "Bullet") other.GetObject()->Call("DestroyByAquaBall");
  if (tag == "Enemy" || tag == "BossBody") Burn(other);
}

void ElectricCore::Burn(Trigger& other) {
  const Vec2 place = other.Position();
  IngameObject* target = other.Get<IngameObject>();
  // A target that is dead or out of view falls through to the next case, which makes no such
  // checks. With no receiver either, there is no spark.
  if (target && !target->IsDead() && !target->IsOutCamera()) {
    target->OnHit(m_BallDamage, place, "Destroy");
  } else if (ITakenDamage* receiver = other.Get<ITakenDamage>()) {
    receiver->OnHit(m_BallDamage, place, "");
  } else {
    return;
  }
  Effect::Put("EffectSpark2", place, 1);
}

void ShieldAura::UpdateColor(Color color) {
  // The last two colours lower only the alpha, so the row ends transparent in the same hue.
  for (const Ref<Particles>& particles : m_Particles)
    if (particles) particles->Colors = {Color{}, color, color, color.WithAlpha(0.5f), color.WithAlpha(0)};
}
