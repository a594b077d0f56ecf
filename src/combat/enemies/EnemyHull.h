#pragma once

#include "engine/Component.h"
#include "engine/Picture.h"

class Particles;
class Sprite;

// The moving parts of an enemy's body. Its wings open while it fires and lean into its curves, its rotor turns, and a
// badly hit ship smokes and loses a wing. They are pictures of their own beside the body's: see the kit in
// assets/art/README.md. A ship without them keeps its whole picture.
class EnemyHull : public Component {
 public:
  FIELDS(Component, m_Wings, m_Rotor, m_Smoke)
  void Show();                                          // whole again, with what its sprite shows
  double Top() const { return m_Body.Size().y * 0.42; } // without the margin of its picture
  void Open() { m_OpenFor = 0.8; }
  void SetHealth(double percent);
  void EachFrame() override;

 private:
  void LoseWing();

  std::vector<Ref<Sprite>> m_Wings; // to its right, and to its left
  Ref<Sprite> m_Rotor;
  Ref<Particles> m_Smoke;
  Picture m_Body, m_Hull;
  double m_OpenFor = 0, m_Open = 0, m_Lean = 0, m_Beat = 0, m_LastX = 0;
};
