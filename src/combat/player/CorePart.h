#pragma once

#include <memory>
#include <string_view>

#include "combat/entities/CharacterPart.h"

class Animator;
class ElectricCore;
class Particles;
class ShieldAura;

enum class ShieldType { NONE, YELLOW, BLUE };

// The power core of a ship: a passive buff, a skill with a cooldown, and the shields. By its id it mends the ship (1),
// clears bullets (2), shields (3) or charges a ball of lightning (4). A shield that is asked for while
// another holds makes that one last longer, never shorter.
class CorePart : public CharacterPart {
 public:
  FIELDS(CharacterPart, m_ShieldAnimator, m_SuperShield, m_ShieldAura, m_HealingEffect)

  CorePart();
  void init(int id, int level, int rank, double value1, double value2, Character* owner, bool isFixedPosition) override;
  void ChangePart(int id, int level, int rank, double value1, double value2) override;
  void EachFrame() override;

  void OnExecutePowerCore(); // gives the ship its passive buff anew
  void ActiveCorePower(bool isCooldown);
  void ActiveHP();
  void ActiveClearBullet(bool isPassive);
  bool ActiveShield();
  void ActiveShield(double time, bool isPassive);
  void ActiveBlueShield(double time);
  void ActiveElectricBall();

  bool IsBlocking() const { return m_CurrentBlockTime > 0; }
  ShieldType GetShieldType() const { return m_ShieldType; }
  void TriggerShieldAnim(std::string_view name);
  void SetShieldAuraColor(Color color);
  double GetCooldownTime() const;
  virtual double GetRegeneration(); // percent of the ship's HP a second
  double GetValue2() const;
  double GetValue3() const;
  double GetMainBuff() const { return GetValue3(); }

  Ref<ElectricCore> m_ElectricCore; // on ships whose player owns that core

 private:
  void UpdateImage();
  void ShowWave();
  bool UseSkill(); // false when that would change nothing
  bool RaiseShield(ShieldType type, double time);
  void LowerShield();
  bool IsPassiveReady(bool isPassive); // takes the turn when it is

  Ref<Animator> m_ShieldAnimator;
  Ref<Object> m_SuperShield;
  Ref<ShieldAura> m_ShieldAura;
  Ref<Particles> m_HealingEffect;
  ShieldType m_ShieldType = ShieldType::NONE;
  std::shared_ptr<BuffInfo> m_BuffInfo;
  int m_AddedBuffID = -1;
  double m_CurrentBlockTime = 0, m_MaxBlockTime = 0, m_CooldownTime = 60, m_PassiveCooldownTime = 1;
};
