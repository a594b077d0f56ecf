/*
 * Turns the body to another side as guns fall and opens a further group of guns when the turn
 * ends, or at once if there is no body.
 */
#include "combat/bosses/WheelBoss.h"

#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Tween.h"

REGISTER(WheelBoss)

void WheelBoss::AttackBehavior() {
  if (m_Spin > 0 && BodyTransform) BodyTransform->SetLocalAngle(BodyTransform->LocalAngle() + m_Spin * Time::Delta);
  BigBoss::AttackBehavior();
}

void WheelBoss::Spin(double speed) {
  m_Spin = speed;
  ChangeStage();
}

bool WheelBoss::AreGone(std::initializer_list<int> guns) const {
  return std::ranges::none_of(guns, [this](int gun) { return m_Schedule.IsStanding(gun); });
}

void WheelBoss::OnGunFallen(int gun) {
  if (gun >= 3 && gun <= 6) m_Schedule.Hurry(3, 1, 0.5);
  if (gun == 1) RotateBody(90, 2);
  if (gun == 2) RotateBody(0, 5);
  if ((gun == 12 || gun == 14) && AreGone({12, 14})) RotateBody(180, 5);
}

void WheelBoss::RotateBody(double angle, int opens) {
  if (!BodyTransform) return m_Schedule.Open(opens);
  ChangeStage();
  // std::remainder gives -180 to 180, so the body takes the shorter way: from 350 to 0 it goes 10
  // on to 360, not 350 back.
  const double from = BodyTransform->LocalAngle(), way = std::remainder(angle - from, 360);
  TurnTo(BodyTransform.Get(), from + way, std::abs(way) / 70).OnEnd([this, opens] { m_Schedule.Open(opens); });
}
