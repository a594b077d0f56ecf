#include "combat/enemies/EnemyHull.h"

#include "engine/Object.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Visuals.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"

REGISTER(EnemyHull)

namespace {

constexpr double kSmokes = 60, kLosesWing = 35; // percent of its health

}

void EnemyHull::Show() {
  if (m_Smoke) m_Smoke->Stop();
  m_Open = m_OpenFor = m_Lean = 0;
  m_LastX = Position().x;
  Sprite& sprite = *Get<Sprite>();
  if (sprite.Image != m_Body && sprite.Image != m_Hull) {
    m_Body = sprite.Image;
    const auto part = [this](const char* name) {
      const std::string full = m_Body.Name() + name;
      return Picture::Exists(full) ? Picture(full) : Picture();
    };
    m_Hull = part(".hull");
    if (m_Rotor) m_Rotor->Image = part(".rotor");
    for (size_t i = 0; i < m_Wings.size(); ++i) m_Wings[i]->Image = part(i == 0 ? ".wing" : ".wing2");
  }
  if (m_Hull) sprite.Image = m_Hull;
  if (m_Rotor) m_Rotor->SetActive(bool(m_Rotor->Image));
  for (const Ref<Sprite>& wing : m_Wings) wing->SetActive(bool(wing->Image));
}

void EnemyHull::SetHealth(double percent) {
  if (percent < kSmokes && m_Smoke && !m_Smoke->IsPlaying()) m_Smoke->Play();
  if (percent < kLosesWing) LoseWing();
}

void EnemyHull::LoseWing() {
  if (m_Wings.size() < 2 || !m_Wings[0]->GetObject()->IsSelfActive() || !m_Wings[1]->GetObject()->IsSelfActive())
    return;
  const int side = m_LastX > 0 ? 0 : 1; // the outer one
  m_Wings[size_t(side)]->SetActive(false);
  Hub().PutEffect("Breakage", Position() + Vec2{side == 0 ? 0.7 : -0.7, 0});
}

void EnemyHull::EachFrame() {
  if (!m_Hull || Time::Delta <= 0) return;
  m_OpenFor -= Time::Delta;
  m_Open = std::clamp(m_Open + (m_OpenFor > 0 ? 6 : -3) * Time::Delta, 0.0, 1.0);
  m_Beat += Time::Delta * 4;
  const double x = Position().x, way = std::clamp((x - std::exchange(m_LastX, x)) / Time::Delta / 4, -1.0, 1.0);
  m_Lean += (way - m_Lean) * std::min(Time::Delta * 5, 1.0);
  Sprite& hull = *Get<Sprite>();
  hull.Zoom.x = 1 - 0.2 * std::abs(m_Lean);
  for (size_t i = 0; i < m_Wings.size(); ++i) {
    const double side = i == 0 ? 1 : -1;
    const double folded = 14 * (1 - m_Open) + 4 * std::sin(m_Beat);
    m_Wings[i]->Turn = hull.Turn + side * (folded - 8 * m_Open);
    m_Wings[i]->Zoom.x = (0.86 + 0.16 * m_Open) * (1 - 0.3 * std::max(0.0, side * m_Lean));
  }
  if (m_Rotor) m_Rotor->Turn += (60 + 300 * m_Open) * Time::Delta;
}
