/*
 * Poses a ship's picture, wings, rotor and fuse from a few running values. Show begins each life:
 * it resets the lean, the opening and the damage and finds the pictures that belong to the sprite.
 * EachFrame then moves the values along, and Roll turns them into what is seen. Open only sets a
 * timer that EachFrame runs down, and SetHealth switches to the hurt looks, which stay until the
 * next Show.
 */
#include "combat/enemies/EnemyHull.h"

#include "combat/weapons/MainPart.h"
#include "engine/Object.h"
#include "engine/Register.h"
#include "engine/Template.h"
#include "engine/Time.h"
#include "engine/Visuals.h"
#include "game/Shortcuts.h"

REGISTER(EnemyHull)

namespace {

constexpr double kSmokes = 60, kLosesWing = 35;                     // percent of its health
constexpr double kFullRoll = 54, kFullSpeed = 2.4, kFullTurn = 160; // degrees, units and degrees a second
constexpr double kWingsRise = 12;                                   // degrees

}

void EnemyHull::Show(bool canRoll) {
  if (m_Smoke) m_Smoke->Stop();
  m_Open = m_OpenFor = m_Lean = 0;
  m_LastX = Position().x;
  m_LastAngle = Angle();
  m_IsHurt = false;
  Sprite& sprite = *Get<Sprite>();
  // The sprite may still hold a picture of either set from its last life. Taking that for a new
  // body would make m_Body a rolled view, whose name leads to the wrong parts.
  if (sprite.Image != m_Body && !m_Whole.Has(sprite.Image) && !m_Hurt.Has(sprite.Image)) {
    m_Body = sprite.Image;
    const std::string& name = m_Body.Name();
    const auto part = [&name](const char* part) {
      return Picture::Exists(name + part) ? Picture(name + part) : Picture();
    };
    if (m_Rotor) m_Rotor->Image = part(".rotor");
    for (size_t i = 0; i < m_Wings.size(); ++i) m_Wings[i]->Image = part(i == 0 ? ".wing" : ".wing2");
    // For a body "x" the hull is "x.hull" if that exists, with "x.hull.hurt" as its hurt set;
    // otherwise "x" itself and "x.hurt".
    const std::string hull = part(".hull") != Picture() ? name + ".hull" : name;
    m_Whole.Take(hull);
    m_Hurt.Take(hull + ".hurt");
  }
  m_CanRoll = canRoll && m_Whole.CanRoll();
  Roll();
  if (m_Rotor) m_Rotor->SetActive(bool(m_Rotor->Image));
  // This also brings back a wing that was lost in the last life.
  for (const Ref<Sprite>& wing : m_Wings) wing->SetActive(bool(wing->Image));
}

void EnemyHull::SetFuse(bool isBurning) {
  if (m_Fuse) m_Fuse->SetActive(isBurning);
}

void EnemyHull::Mount(const std::vector<Ref<MainPart>>& guns) {
  constexpr double kThick = 0.2, kNear = 0.3;
  if (!GetObject()->IsSelfActive() || std::exchange(m_HasArms, true)) return; // some are nothing but guns
  Object* ship = GetObject()->Parent();
  for (const Ref<MainPart>& gun : guns) {
    const Sprite* look = gun ? gun->Get<Sprite>() : nullptr;
    if (!look || !look->Image) continue;
    const Vec2 place = ship->ToLocal(gun->Position());
    if (std::abs(place.x) < kNear) continue;
    Object* arm = Template("GunArm").Make(ship);
    // The arm's middle lies halfway to the gun: a gun at x = -1 gets an arm at -0.5 with a length
    // of 1.
    arm->SetLocalPosition({place.x / 2, place.y});
    arm->Get<Sprite>()->Size = {std::abs(place.x), kThick};
  }
}

void EnemyHull::SetHealth(double percent) {
  if (percent < kSmokes) m_IsHurt = true;
  if (percent < kSmokes && m_Smoke && !m_Smoke->IsPlaying()) m_Smoke->Play();
  if (percent < kLosesWing) LoseWing();
}

void EnemyHull::LoseWing() {
  // SetHealth comes here each time it is called with a low percentage, so one missing wing must
  // end it.
  if (m_Wings.size() < 2 || !m_Wings[0]->GetObject()->IsSelfActive() || !m_Wings[1]->GetObject()->IsSelfActive())
    return;
  const int side = m_LastX > 0 ? 0 : 1; // the outer one
  m_Wings[size_t(side)]->SetActive(false);
  PutEffect("Breakage", Position() + Vec2{side == 0 ? 0.7 : -0.7, 0});
}

void EnemyHull::EachFrame() {
  if (Time::Delta <= 0) return;
  m_OpenFor -= Time::Delta;
  // Opens in about 0.17 seconds and closes in twice that.
  m_Open = std::clamp(m_Open + (m_OpenFor > 0 ? 6 : -3) * Time::Delta, 0.0, 1.0);
  m_Beat += Time::Delta * 4;
  const Sprite& hull = *Get<Sprite>();
  const double x = Position().x, angle = Angle();
  const double aside = (x - std::exchange(m_LastX, x)) * std::cos((angle + hull.Turn) / kDegrees) / Time::Delta;
  // The short way round: from 350 to 10 degrees is a turn of 20, not of -340.
  const double turned = std::remainder(angle - std::exchange(m_LastAngle, angle), 360) / Time::Delta;
  // Moving aside at 1.2 units a second without turning gives a lean of 0.5, which Roll makes 27
  // degrees.
  const double lean = m_CanRoll ? std::clamp(aside / kFullSpeed + turned / kFullTurn, -1.0, 1.0) : 0;
  m_Lean += (lean - m_Lean) * std::min(Time::Delta * 5, 1.0);
  Roll();
  if (m_Rotor) m_Rotor->Turn += (60 + 300 * m_Open) * Time::Delta;
}

void EnemyHull::Roll() {
  const double roll = m_Lean * kFullRoll;
  Sprite& hull = *Get<Sprite>();
  Looks().Show(hull, roll);
  if (m_Fuse) { // it stands high on the body
    constexpr double kHeight = 0.25;
    Object* fuse = m_Fuse->GetObject();
    fuse->SetLocalPosition({kHeight * std::sin(roll / kDegrees), fuse->LocalPosition().y});
  }
  const auto widthAt = [](double degrees) { return std::cos(degrees / kDegrees); };
  for (size_t i = 0; i < m_Wings.size(); ++i) {
    const double side = i == 0 ? 1 : -1, folded = 14 * (1 - m_Open) + 4 * std::sin(m_Beat);
    m_Wings[i]->Turn = hull.Turn + side * (folded - 8 * m_Open);
    // Each wing is tilted against the hull, so in a roll one looks wider than the other: at 54
    // degrees the right one keeps about 0.76 of its width and the left one 0.42. The divisor
    // leaves level flight unchanged.
    m_Wings[i]->Zoom.x = (0.86 + 0.16 * m_Open) * widthAt(roll - side * kWingsRise) / widthAt(kWingsRise);
  }
}
