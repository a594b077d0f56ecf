#include "combat/bosses/BossLean.h"

#include "engine/Atlas.h"
#include "engine/Object.h"
#include "engine/Painter.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Visuals.h"

REGISTER(BossLean)

namespace {

constexpr double kFullLean = 24, kFullLeanSpeed = 2; // degrees, units a second
constexpr double kHeight = 0.7;                      // of what stands on the body, in units

}

void BossLean::FirstFrame() {
  m_LastX = Position().x;
  for (const Ref<Object>& part : m_High) m_Places.push_back(part->LocalPosition().x);
}

// Pictures as large as these take a while: better now and then on its way in than in the middle of the fight. Each has
// a white one for its flashes.
Routine BossLean::DrawAhead() {
  for (const Picture look : m_Looks.Within(kFullLean))
    for (const bool isWhite : {false, true}) {
      co_await Seconds(0.3);
      Drawings::Find(look.Index(), Painter::Get().World().Scale() / 100, isWhite);
    }
}

void BossLean::EachFrame() {
  if (Time::Delta <= 0) return;
  Sprite& body = *Get<Sprite>();
  if (!m_Looks.Has(body.Image)) {
    m_Looks.Take(body.Image.Name());
    Start(DrawAhead());
  }
  const double x = Position().x, aside = (x - std::exchange(m_LastX, x)) * std::cos(Angle() / kDegrees) / Time::Delta;
  m_Lean += (std::clamp(aside / kFullLeanSpeed, -1.0, 1.0) - m_Lean) * std::min(Time::Delta * 3, 1.0);
  m_Looks.Show(body, m_Lean * kFullLean);
  for (size_t i = 0; i < m_High.size(); ++i)
    m_High[i]->SetLocalPosition(
        {m_Places[i] + kHeight * std::sin(m_Lean * kFullLean / kDegrees), m_High[i]->LocalPosition().y});
}
