#pragma once

#include <vector>

#include "core/BigNumber.h"
#include "engine/Component.h"

class Animator;
class Particles;

// The armour and the ball of lightning of the fourth power core. The ball comes back after the ship has taken enough
// damage; it burns what it touches and clears bullets. The trigger of its object is the ball's.
class ElectricCore : public Component {
 public:
  FIELDS(Component, m_Animator, m_Armor)
  HANDLERS(Component, DisappearEnd)

  void SetupElectricBall(const BigNumber& releaseBallDamage, const BigNumber& ballDamage);
  void ActiveCore();
  void ActiveBall();
  void DeactiveBall();
  void ActiveArmor(bool isShown);
  void Deactive();
  void SpendingDamage(const BigNumber& amount);
  void SetReadyActiveBall(bool isReady) { IsReadyToActiveBall = isReady; }
  void DisappearEnd();

  void Created() override { EnableBall(false); }
  void EachFrame() override;
  void TriggerEntered(Trigger& other) override;

 private:
  void Burn(Trigger& other);
  void EnableBall(bool isBurning);
  void Animate(const char* trigger);

  Ref<Animator> m_Animator;
  Ref<Object> m_Armor;
  BigNumber m_SpendingDamage, m_ReleaseBallDamage = 100, m_BallDamage = 100;
  double m_BallTime = 5;
  bool m_IsActive = false, IsReadyToActiveBall = false, HasSkill = false;
};

// The particles around a shield, in the colour of its core.
class ShieldAura : public Component {
 public:
  FIELDS(Component, m_Particles)
  void UpdateColor(Color color);

 private:
  std::vector<Ref<Particles>> m_Particles;
};
