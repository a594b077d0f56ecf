/*
 * Takes the angle and size stored by Setup into Battlecry, which starts the fall with a random
 * spin, and then turns the picture each frame and switches the tails.
 */
#include "combat/enemies/Meteorite.h"

#include "combat/entities/CharacterStates.h"
#include "combat/weapons/MainPart.h"
#include "data/CharacterInfo.h"
#include "engine/Camera.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Visuals.h"

REGISTER(Meteorite)

void Meteorite::Created() {
  Init();
  m_EnemyType = EnemyType::METEORITE;
  m_StateMachine.ChangeState(MeteoriteState::Instance());
  ShowTails(false);
}

void Meteorite::Setup(double Angle, double ScaleSize) {
  _Angle = Angle;
  _ScaleSize = ScaleSize;
}

void Meteorite::Battlecry() {
  OnMeteoriteSetup(_Angle, _ScaleSize);
  Enemy::Battlecry();
  m_StateMachine.ChangeState(MeteoriteState::Instance());
  // Between 30 and 110 degrees a second, with an even chance of either direction.
  m_Tumbling = RandomFloat(30, 110) * (RandomInt(0, 2) == 0 ? -1 : 1);
  Look().Turn = RandomFloat(0, 360);
}

Sprite& Meteorite::Look() { return *m_Image->Get<Sprite>(); }

void Meteorite::OnRunning() {
  Enemy::OnRunning();
  Look().Turn += m_Tumbling * Time::Delta;
  const double height = Camera::ToView(Position()).y;
  // Compares with the last state, so the tails are switched when the rock crosses the upper or
  // lower edge and not on each frame.
  if (const bool isSeen = height > 0 && height < 1; isSeen != m_IsTailShown) ShowTails(isSeen);
}

void Meteorite::ShowTails(bool isShow) {
  m_IsTailShown = isShow;
  for (const Ref<Object>& tail : m_Tails)
    if (tail) tail->SetActive(isShow);
}
