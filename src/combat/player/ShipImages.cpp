/*
 * Eases a sprite toward the side it is told to lean to, lets its recoil and roll run out over
 * time, and puts one skin on all wing parts.
 */
#include "combat/player/ShipImages.h"

#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Visuals.h"

REGISTER(LeaningBody)
REGISTER(MainSpine4Controller)
REGISTER(MainSpine5Controller)
REGISTER(WingController)

void LeaningBody::EachFrame() {
  // At 60 frames a second this closes a fifth of the gap each frame; the cap of 1 keeps a long
  // frame from overshooting.
  m_Lean += (m_Side - m_Lean) * std::min(12 * Time::Delta, 1.0);
  m_Kick = std::max(m_Kick - 10 * Time::Delta, 0.0);
  Sprite* drawing = Get<Sprite>();
  if (!drawing) return;
  drawing->Turn = -5 * m_Lean;
  drawing->Zoom.y = 1 - 0.05 * m_Kick;
  if (!m_Looks.Has(drawing->Image)) m_Looks.Take(drawing->Image.Name());
  m_Roll = std::max(m_Roll - 420 * Time::Delta, 0.0);
  m_Looks.Show(*drawing, 40 * m_Lean + m_Roll);
}

void WingController::SetSkin(const std::string& name) {
  if (m_WingParts.empty()) m_WingParts.emplace_back(Get<PartSprite>());
  for (const Ref<PartSprite>& part : m_WingParts)
    if (part) part->SetSpineSkin(name);
}
