#pragma once

#include "core/BigNumber.h"
#include "engine/Component.h"

class Animator;
class Fighter;

// What on and around the ship acts on touch.

// Collects pickups, for the ship or for its drone. Both fill the ship's pockets.
class ItemBody : public Component {
 public:
  FIELDS(Component, isDrone)
  void TriggerEntered(Trigger& other) override;

 private:
  bool isDrone = false;
};

// Pulls boosters and goods in.
class MagnetAura : public Component {
 public:
  FIELDS(Component)
  void TriggerEntered(Trigger& other) override;
  void TriggerExited(Trigger& other) override;
};

// A second body of the ship, which passes its hits on.
class FighterBody : public Component {
 public:
  FIELDS(Component, fighter)
  void OnHit(const BigNumber& damage, Vec2 position);

 private:
  Ref<Fighter> fighter;
};

// The super bomb: clears bullets and hits every enemy in its blast.
class SuperBoom : public Component {
 public:
  FIELDS(Component, m_Animator)
  HANDLERS(Component, Deactive)
  void Trigger();  // once it is in its place: pools switch it on and off, too
  void Deactive(); // back to its pool
  void TriggerEntered(::Trigger& other) override;

 private:
  Ref<Animator> m_Animator;
};

// Wards off the bullets that a protecting drone could destroy.
class Pet4Guard : public Component {
 public:
  FIELDS(Component)
  void Deactive();
  void TriggerEntered(Trigger& other) override;
};
