/*
 * Changes the sky's picture with the open season and lets its flakes fall. Dress runs in the first
 * frame and at each "UpdateSeason", and builds the flakes anew only if the season differs.
 * EachFrame computes every position from the time and the flake's own numbers, so no position is
 * stored.
 */
#include "events/SeasonDecor.h"

#include "core/EventManager.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "events/GameEventManager.h"
#include "events/Season.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(SeasonDecor)

void SeasonDecor::Created() {
  // Kept before Dress first replaces it, to be put back when no season is open.
  m_PlainSky = Need<Image>(*this).Source;
  EventManager::StartListening("UpdateSeason", this, &SeasonDecor::Dress);
}

void SeasonDecor::Dress() {
  constexpr int kFlakes = 30;
  const Season* season = GameEventManager::Instance()->GetOpenSeason();
  if (season == m_Season) return;
  m_Season = season;
  Need<Image>(*this).SetPicture(season ? Picture(season->sky) : m_PlainSky);
  for (const Flake& flake : std::exchange(m_Flakes, {})) flake.rect->GetObject()->Destroy();
  if (!season) return;
  m_Sample->SetPicture(Picture(season->decor));
  for (int i = 0; i < kFlakes; ++i) {
    Object* copy = Object::Copy(*m_Sample->GetObject());
    copy->SetActive(true);
    copy->SetLocalScale(RandomFloat(0.5, 1.2));
    m_Flakes.push_back({copy->Get<Rect>(), RandomFloat(-540, 540), RandomFloat(50, 120), RandomFloat(0, 100)});
  }
}

void SeasonDecor::EachFrame() {
  // The extra 200 let a flake start 100 above the view and jump back up only 100 below it.
  const double height = Canvas::Size().y + 200;
  for (const Flake& flake : m_Flakes) {
    const double time = Time::RealNow + flake.phase;
    const double fallen = std::fmod(time * flake.speed, height);
    flake.rect->SetAnchoredPosition({flake.x + 40 * std::sin(time), height / 2 - fallen});
  }
}
