#pragma once

#include "combat/weapons/Shaker.h"
#include "engine/Component.h"

// Scrolls the battle's camera, with the four borders just outside its view. Whatever must keep its place on the
// screen adds GetMovement to its own movement.
class CameraController : public Component {
 public:
  FIELDS(Component, IsMainCamera, m_TopBorder, m_BottomBorder, m_LeftBorder, m_RightBorder, m_Background, m_Speed,
         m_Direction, m_Shaker)

  void Created() override;
  void EachFrame() override;
  void Disabled() override;

  void Go() { IsMoving = true; }
  void Stop() { IsMoving = false; }
  Vec2 GetMovement() const; // of this step; none while the game is paused or being lost
  void Shake(double force);
  void PlaceBorders();
  static bool IsBorder(const Object& object);

  Object* TopBorder() const { return m_TopBorder.Get(); }
  Object* BottomBorder() const { return m_BottomBorder.Get(); }
  Object* LeftBorder() const { return m_LeftBorder.Get(); }
  Object* RightBorder() const { return m_RightBorder.Get(); }

  bool IsMoving = true;
  double m_Speed = 1; // units a second
  Vec2 m_Direction{0, 1};
  Ref<Shaker> m_Shaker;
  Shaker::Parameters m_ShakerParameters{.damper = 0.9}; // hard, and soon over

 private:
  bool IsMainCamera = true;
  Ref<Object> m_TopBorder, m_BottomBorder, m_LeftBorder, m_RightBorder;
  Ref<Object> m_Background; // moves with the camera
};
