#pragma once

#include "combat/entities/RolledLooks.h"
#include "engine/Component.h"

class MainPart;
class Particles;
class Sprite;

// The look of an enemy's body. It banks into its curves and shows its flank; its wings open while it fires, its rotor
// turns, and a badly hit ship has holes, smokes and loses a wing. The kit in assets/art/README.md draws all of this by
// rule; a ship that is a drawing of its own keeps its whole picture.
class EnemyHull : public Component {
 public:
  FIELDS(Component, m_Wings, m_Rotor, m_Smoke)
  void Show(bool canRoll);                              // whole again, with what its sprite shows
  void Mount(const std::vector<Ref<MainPart>>& guns);   // on arms, where they stand beside it
  double Top() const { return m_Body.Size().y * 0.42; } // without the margin of its picture
  void Open() { m_OpenFor = 0.8; }
  void SetHealth(double percent);
  void EachFrame() override;

 private:
  const RolledLooks& Looks() const { return m_IsHurt ? m_Hurt : m_Whole; }
  void LoseWing();
  void Roll();

  std::vector<Ref<Sprite>> m_Wings; // to its right, and to its left
  Ref<Sprite> m_Rotor;
  Ref<Particles> m_Smoke;
  Picture m_Body;
  RolledLooks m_Whole, m_Hurt;
  bool m_CanRoll = false, m_IsHurt = false, m_HasArms = false;
  double m_OpenFor = 0, m_Open = 0, m_Lean = 0, m_Beat = 0, m_LastX = 0, m_LastAngle = 0;
};
