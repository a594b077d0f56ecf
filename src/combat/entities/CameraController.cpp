/*
 * Moves its own object a step each frame and, for the main camera, copies the new place to the
 * engine's Camera. Created hands the main one to the GameManager, where others find it.
 * GetMovement is worked out afresh from direction, speed and frame time, so followers that ask in
 * the same frame get the same step.
 */
#include "combat/entities/CameraController.h"

#include "engine/Camera.h"
#include "engine/Object.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Visuals.h"
#include "game/GameManager.h"

REGISTER(CameraController)

void CameraController::Created() {
  // The visuals change layer but keep their own order, so they stay stacked as before among
  // themselves.
  if (m_Background)
    for (Visual* visual : m_Background->GetAllInChildren<Visual>()) visual->SetSorting("Background", visual->Order);
  if (!IsMainCamera) return;
  if (GameManager* hub = GameManager::Instance()) hub->SetCameraController(this);
  Camera::SetPosition(Position());
  PlaceBorders();
}

void CameraController::PlaceBorders() {
  // A view of 10 by 20 puts the borders 6 to each side and 11 above and below.
  const Vec2 half = Camera::Size() / 2 + Vec2::One(); // one unit outside the view
  const std::pair<Ref<Object>, Vec2> places[] = {{m_TopBorder, {0, half.y}},
                                                 {m_BottomBorder, {0, -half.y}},
                                                 {m_LeftBorder, {-half.x, 0}},
                                                 {m_RightBorder, {half.x, 0}}};
  for (const auto& [border, place] : places)
    if (border) border->SetLocalPosition(place);
}

void CameraController::EachFrame() {
  if (IsMainCamera) PlaceBorders(); // the window may change its shape at any time
  if (m_Shaker) Camera::Shaking = m_Shaker->GetObject()->LocalPosition();
  if (!IsMoving) return;
  GetObject()->Translate(GetMovement());
  if (IsMainCamera) Camera::SetPosition(Position());
}

bool CameraController::IsBorder(const Object& object) {
  return object.Tag() == "BorderWall" || object.Tag() == "TopBorderWall";
}

Vec2 CameraController::GetMovement() const {
  const GameManager* hub = GameManager::Instance();
  if (hub && (hub->IsPauseGame() || hub->IsLoss() || hub->IsPreLoseGame())) return {};
  // The length of the direction doesn't change the speed, and one close to zero gives no movement
  // because it can't be normalized.
  return m_Direction.Length() > 1e-5 ? m_Direction.Normalized() * (m_Speed * Time::Delta) : Vec2{};
}

// The offset belongs to the shared Camera, so the last shake would otherwise stay in it.
void CameraController::Disabled() { Camera::Shaking = {}; }

void CameraController::Shake(double force) {
  m_ShakerParameters.force = force;
  if (m_Shaker) m_Shaker->shake(m_ShakerParameters);
}
