#pragma once

#include "core/Character.h"

enum class PartType;

// The player's ship in battle.
class Fighter : public Character {
 public:
  FIELDS(Character)

  int GetCurrentUsingID(PartType type) const; // of the machine that flies now
  int GetCurrentPartLevel(PartType type) const;
  bool HasDrone() const;

  void SetActiveControll(bool isActive);
  void ActiveCorePower(bool isCooldown, bool isHoldingSlow);
  void SetControlMode(int mode); // 0 touch, 1 drag
  void Win();
  void Disappear();
  void Revive();
  void ActiveBlueShield(double time);
  void ActiveShield(double time);
  void ActiveUltimate();
  void ActiveSuperBoom();
};
