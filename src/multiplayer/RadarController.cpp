/*
 * Turns the radar by real time and swaps the fading blips for new ones after each full turn, while
 * the found blip, held apart from their list, pulses until OnEnemyLeave destroys it.
 */
#include "multiplayer/RadarController.h"

#include "core/SoundManager.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"

REGISTER(RadarController)

namespace {

constexpr double kRadius = 230, kLowest = 0.1;
constexpr int kBlipsOfTurn = 7;
constexpr double kSpeed = 180, kFoundSpeed = 360; // degrees a second

}

Image* RadarController::AddBlip() {
  Vec2 place;
  // Draws again until the point lies in the unit circle, which about three draws in four do; y
  // from 0.1 keeps a blip at least 23 above the centre.
  do place = {RandomFloat(-1, 1), RandomFloat(kLowest, 1)};
  while (place.Length() > 1);
  Image* blip = Object::Copy(*m_Blip->GetObject())->Get<Image>();
  blip->SetActive(true);
  blip->GetRect()->SetAnchoredPosition(place * kRadius);
  return blip;
}

void RadarController::EachFrame() {
  const double step = (m_Found ? kFoundSpeed : kSpeed) * Time::RealDelta;
  m_Radar->Rotate(-step);
  m_Turned += step;
  // An alpha of 1 is gone in half a second, while a turn at 180 degrees a second takes two.
  for (const Ref<Image>& blip : m_Blips) blip->Tint.a = std::max(0.0f, blip->Tint.a - float(2 * Time::RealDelta));
  if (m_Found) m_Found->Tint.a = float(0.5 + 0.5 * std::sin(Time::RealNow * 6));
  if (m_Turned < 360) return;
  m_Turned = 0;
  SoundManager::PlayRadarScan();
  for (const Ref<Image>& blip : std::exchange(m_Blips, {})) blip->GetObject()->Destroy();
  for (int i = 0; i < kBlipsOfTurn; ++i) m_Blips.emplace_back(AddBlip());
}

void RadarController::OnEnemyFound() {
  if (!m_Found) m_Found = AddBlip();
}

void RadarController::OnEnemyLeave() {
  if (m_Found) m_Found->GetObject()->Destroy();
  m_Found = nullptr;
}
