/*
 * Moves a pickup towards one goal at a time: the ship in a won fight, the object that absorbs it,
 * or its hovering place. OnRunning picks the goal, and Accelerate makes the step from speed, limit
 * and acceleration, which the other methods set to suit the goal. Reset leaves the hovering place
 * alone, so a reused pickup needs StartCharge to get a new one.
 */
#include "combat/player/IngameItem.h"

#include "combat/entities/AIController.h"
#include "combat/entities/ItemManager.h"
#include "core/SpriteManager.h"
#include "core/StateMachine.h"
#include "data/LevelRecords.h"
#include "engine/Camera.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"
#include "engine/Visuals.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"

REGISTER(IngameItem)

namespace {

// The walls beside the view swallow what touches them.
Vec2 BesideNoWall(Vec2 place) {
  // Half a unit of margin: in a view 10 wide around 0, an x of 6 becomes 4.5.
  const double half = Camera::Size().x / 2 - 0.5, middle = Camera::Position().x;
  return {std::clamp(place.x, middle - half, middle + half), place.y};
}

}

void IngameItem::Created() {
  IngameObject::Created();
  if (!m_SpriteRenderer) m_SpriteRenderer = GetInChildren<Sprite>();
  if (!m_Collider) m_Collider = Get<Trigger>();
  Init();
}

void IngameItem::Init() {
  IngameObject::Init();
  SetIngameType(::IngameType::ITEM);
  Reset();
}

void IngameItem::Reset() {
  IngameObject::Reset();
  IsAbsorbing = IsAutoAbsorbing = false;
  m_AbsorbTarget = nullptr;
  SetSpeed(1);
  m_Acceleration = 10;
  m_HoverOffset = 2;
}

void IngameItem::Enabled() {
  if (!m_Collider) return;
  m_Collider->SetEnabled(false);
  Start(HearFromNextFrame());
}

// So that nobody collects it in the frame in which it appears.
Routine IngameItem::HearFromNextFrame() {
  co_await EndOfFrame();
  m_Collider->SetEnabled(true);
}

void IngameItem::StartCharge(Vec2 direction) {
  m_ChargeDirection = direction;
  SetPosition(BesideNoWall(Position()));
  FindNewHoveringPosition();
}

// Without a direction it drifts a random way. Direction (0, 3) is shortened to length 1, so with
// an offset of 2 the goal lies two units higher.
void IngameItem::FindNewHoveringPosition() {
  const Vec2 way = m_ChargeDirection.SqrLength() < 1e-10 ? Vec2{RandomFloat(-1, 1), RandomFloat(-1, 1)}
                                                         : m_ChargeDirection.Normalized();
  m_HoveringPosition = BesideNoWall(Position() + way * m_HoverOffset);
}

void IngameItem::OnRunning() {
  if (IsGamePaused()) return;
  if (m_ItemType == ItemType::MISC && Hub().IsWon()) return FlyHome();
  const bool isFreeToFly = m_ItemType != ItemType::FIGHER_PART && m_ItemType != ItemType::PET_BOOSTER;
  // Parts and drones change the ship, so they aren't pulled in. If no player is found, the target
  // is null and the pickup goes on hovering.
  if (isFreeToFly && (IsAutoAbsorbing || Hub().IsUsingPreBooster(PreBoosterType::MAGNET)))
    Absorb(AIController::Instance()->FindingPlayer());
  if (IsAbsorbing && m_AbsorbTarget) return Accelerate(m_AbsorbTarget->Position());
  OnHovering();
  GetObject()->Translate({0, -m_FallSpeed * Time::Delta});
}

// Nothing that the player has earned is left behind in a won fight: it is there before the ship is gone.
void IngameItem::FlyHome() {
  m_Acceleration = 60;
  m_MaxSpeed = 90;
  if (const Object* ship = AIController::Instance()->FindingPlayer()) Accelerate(ship->Position());
}

void IngameItem::OnHovering() {
  Accelerate(m_HoveringPosition);
  SetAngle(0);
  if ((Position() - m_HoveringPosition).SqrLength() >= 1e-10) return;
  // On arrival the glide is over: offset and acceleration are 0, and a slow random speed remains.
  m_Speed = RandomFloat(0.4, 0.8);
  m_MaxSpeed = 0.8;
  m_HoverOffset = m_Acceleration = 0;
  FindNewHoveringPosition(); // where it is, from now on
}

void IngameItem::Accelerate(Vec2 target) {
  // From speed 1, FlyHome's acceleration of 60 gives 2.2 after a step of 0.02 seconds, a move of
  // 0.044 units. MoveTowards doesn't overshoot the target.
  m_Speed = std::clamp(m_Speed + Time::Delta * m_Acceleration, 0.0, m_MaxSpeed);
  SetPosition(Vec2::MoveTowards(Position(), target, Time::Delta * m_Speed));
}

void IngameItem::Absorb(Object* target) {
  m_AbsorbTarget = target;
  if (!target) return;
  IsAbsorbing = true;
  SetSpeed(Hub().GetMagnetPowerSpeed());
  // The magnet pulls at a constant speed.
  m_Acceleration = 0;
}

void IngameItem::UnAbsorb() {
  m_AbsorbTarget = nullptr;
  IsAbsorbing = false;
  StartCharge({});
}

void IngameItem::TriggerEntered(Trigger& other) {
  if (other.GetObject()->Tag() != "BorderWall") return;
  OnLost();
  Destroy();
}

void IngameItem::Destroy() {
  Unlist();
  UnregisterInScene();
  ItemManager::Instance()->RemoveActiveItem(this);
  SpriteManager::DespawnPool(GetObject());
  // Clears target and flags, so that the next use from the pool doesn't fly after an old target.
  Reset();
}
