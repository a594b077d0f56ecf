#pragma once

#include "combat/weapons/ShootPattern.h"

// Strikes a chain of targets that its gun has chosen, all at once.
class SPLightningShoot : public ShootPattern {
 public:
  bool IsDivideTwo = false; // each target takes half of what the one before took
  FIELDS(ShootPattern, IsDivideTwo)
  void Shoot() override;
  void AddTarget(IngameObject* target) { m_Targets.emplace_back(target); }
  void ClearTargets() { m_Targets.clear(); }

 protected:
  virtual void Strike(IngameObject& target, const BigNumber& damage) { target.OnHit(damage, Position(), ""); }

  std::vector<Ref<IngameObject>> m_Targets;
};

// A straight beam; its gun calls Shoot every frame while it hurts.
class SPLightningLine : public ShootPattern {
 public:
  uint32_t m_LaserMaskLayer = ~0u;
  bool IsHoldFireDirection = false; // along the markers in place of the gun's direction
  double _DamagePercent = 100;      // of the gun's damage, for each step in the beam
  Ref<Object> m_Start, m_End;
  FIELDS(ShootPattern, m_LaserMaskLayer, IsHoldFireDirection, _DamagePercent, m_Start, m_End)
  void Shoot() override { LaserFire(); }
  void SetLayerMask(uint32_t layers) { m_LaserMaskLayer = layers; }
  void SetHoldDirection(bool isHeld) { IsHoldFireDirection = isHeld; }
  void SetLength(double length) { m_Length = length; }
  static constexpr uint32_t kShip = 1 << 8 | 1 << 13; // the layers of both of its bodies

 private:
  void LaserFire();
  double m_Length = 30;
};
