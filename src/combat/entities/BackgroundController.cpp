/*
 * Scrolls one tiled picture, wrapping it after a full height so that it never drifts away, and
 * sets its variant and tint for a level.
 */
#include "combat/entities/BackgroundController.h"

#include "engine/Object.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Visuals.h"

REGISTER(BackgroundController)

void BackgroundController::ShowPart(int number) {
  // Part 1 is the picture as it stands, while part 3 of "sky" is "sky_3".
  if (number < 2 || !m_BackgroundPlane) return;
  m_BackgroundPlane->Image = Picture(m_BackgroundPlane->Image.Name() + "_" + std::to_string(number));
}

void BackgroundController::InitColor(int index) {
  if (index < int(m_BlendColors.size()) && m_BackgroundPlane) m_BackgroundPlane->Tint = GetColorIndex(index);
}

Color BackgroundController::GetColorIndex(int index) const {
  return index >= 0 && index < int(m_BlendColors.size()) ? m_BlendColors[index] : Color();
}

void BackgroundController::OnBackgroundMoving(double speed) {
  if (!m_BackgroundPlane) return;
  Object* plane = m_BackgroundPlane->GetObject();
  const double before = m_Offset, height = m_BackgroundPlane->Image.Size().y * plane->LocalScale().y;
  // fmod wraps the offset: 0.95 plus 0.1 gives 0.05, so the plane moves by -0.9 heights, which on
  // a tiled picture looks like 0.1 upwards.
  m_Offset = std::fmod(m_Offset + Time::Delta * speed, 1);
  plane->SetLocalPosition(plane->LocalPosition() + Vec2{0, (m_Offset - before) * height});
}
