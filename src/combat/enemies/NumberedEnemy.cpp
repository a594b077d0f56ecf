/*
 * Drives an enemy from the row of constants that its class returns from GetRow. Created and
 * Battlecry prepare the intervals, shield, guns and way in; then OnRunning handles the dash and
 * the turning, while OnWeaponRunning waits for the gate and starts ShotBehaviour. That routine
 * chooses an attack, performs its steps and gets the length of delays and rests from SecondsOf.
 * _EnableShot is false while it runs, which keeps a second one from starting, and _IsRotateGun
 * tells the turning whether a shot is under way.
 */
#include "combat/enemies/NumberedEnemy.h"

#include "combat/entities/CharacterStates.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/entities/Spline.h"
#include "combat/weapons/MainPart.h"
#include "engine/Camera.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"

REGISTER(NumberedEnemy)

namespace {

constexpr double kRoom = 2.4;                 // units between two ships
constexpr double kAsideSpeed = 2;             // units a second
constexpr double kAtEdge = 4.4, kHighest = 7; // from the middle of the view

}

void NumberedEnemy::Created() {
  const Row& row = GetRow();
  if (row.kind == TOWER)
    AwakeEnemyTower();
  else
    AwakeEnemyMedium();
  // Fills up what is not there yet: if _TimeAttack already holds {5}, the default row makes it {5,
  // 3, 3}.
  for (size_t k = _TimeAttack.size(); k < row.seconds.size(); ++k) _TimeAttack.push_back(row.seconds[k]);
}

void NumberedEnemy::FirstFrame() {
  if (GetRow().reading == ONCE) ReadIntervals();
}

void NumberedEnemy::Reset() {
  Enemy::Reset();
  if (m_Shield) m_Shield->EndStandalone();
}

// Entry k takes the attack speed of the gun that speedOf names at k: {2, 0} reads gun 2 into the
// first interval and gun 0 into the second. A gun that doesn't exist leaves its interval as it
// was. speedOf must not be longer than _TimeAttack, or at() throws.
void NumberedEnemy::ReadIntervals() {
  const std::vector<int>& guns = GetRow().speedOf;
  for (size_t k = 0; k < guns.size(); ++k)
    if (MainPart* gun = Gun(guns[k])) _TimeAttack.at(k) = gun->GetAttackSpeed();
}

void NumberedEnemy::InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                                      int level) {
  Enemy::InitSpecification(maxHp, damage, speed, maxSpeed, accel, level);
  if (!m_Shield) return;
  m_Shield->init(31, level, 1, 0, 0, this, true);
  m_Shield->SetSize(2);
  // While the shield holds, the body can't be hit; the callback that Battlecry gives to MakeTarget
  // turns the collider on again.
  m_Collider->SetEnabled(false);
}

void NumberedEnemy::Battlecry() {
  const Row& row = GetRow();
  Character::Battlecry();
  _EnableShot = _IsRotateGun = true;
  GetObject()->SetLocalScale(row.scale);
  GetObject()->SetLocalAngle(row.angle);
  if (row.isHidden && m_Collider) m_Collider->SetEnabled(false);
  if (m_Shield) MakeTarget(*m_Shield, m_MaxHp / 2, [this] { m_Collider->SetEnabled(true); });
  if (row.reading == EACH_ENTRY) ReadIntervals();
  for (const int index : row.done) {
    MainPart* gun = Gun(index);
    if (!gun) continue;
    gun->AddShootDoneEvent([this] { OnShootDoneEvent(); });
    if (row.attacks.empty()) gun->AddStartShootEvent([this] { Play("shoot"); });
  }
  if (!row.start.empty()) Play(row.start);
  if (row.dash > 0) StartDash();
  Enter(row.entry);
}

void NumberedEnemy::StartDash() {
  IsFastAppear = Hub().GetCurrentLevel() % 2 == 0;
  if (!IsFastAppear) return Play("visible");
  _EnableShot = false;
  SetConstantSpeed(11);
  // Mirrors the place it came in at: from x = 3 with a dash of 4 it heads for 3 left of the camera
  // and 4 above it.
  m_AppearingOffsetPos = {-Position().x, GetRow().dash};
  Play("dash");
}

void NumberedEnemy::FastAppear() {
  // The target is worked out anew from the camera on each call, so the dash keeps up with a moving
  // view. Firing stays blocked until it gets there.
  if (!StepTowards(Camera::Position() + m_AppearingOffsetPos)) return;
  IsFastAppear = false;
  _EnableShot = true;
  Play("visible");
}

void NumberedEnemy::Enter(Row::Entry entry) {
  if (entry == STAY) return;
  if (entry == PATH) return EnableMovePath(paths);
  // A sliding enemy is left behind by the camera, the other states move along with it. STAY and
  // PATH have returned before this and leave the flag alone.
  IsFollowCamera = entry != SLIDE;
  if (entry == APPEAR) m_StateMachine.ChangeState(CharacterAppearState::Instance());
  if (entry == HOVER) m_StateMachine.ChangeState(CharacterHoverState::Instance());
  if (entry == WAIT) m_StateMachine.ChangeState(CharacterWaitState::Instance());
  if (entry == SLIDE) m_StateMachine.ChangeState(CharacterTransformState::Instance());
}

void NumberedEnemy::OnStartAppear() {
  const Row& row = GetRow();
  Character::OnStartAppear();
  if (row.entry == STAY) return;
  // A range whose low end is above its high end, such as kOwn, means no draw: the offset set
  // before stays.
  if (row.x.low <= row.x.high) m_AppearingOffsetPos.x = row.x();
  if (row.y.low <= row.y.high) m_AppearingOffsetPos.y = row.y();
}

void NumberedEnemy::OnAppearing() {
  Character::OnAppearing();
  if (GetRow().entry == PATH) ApearingByMovePath();
}

// Makes room for a ship that came before it, or the two would fly and look like one.
void NumberedEnemy::OnMovePathRunning() {
  for (IngameObject* other : IngameEntityManager::Instance()->GetAllEnemyByType(::IngameType::ENEMY)) {
    // Of two ships that are too close, the one with the higher ID gives way. If both did, they
    // would move apart at double speed and both leave their paths.
    if (other->ID() >= ID() || other->GetSubType() != GetSubType() || other->IsDead()) continue;
    const Vec2 way = Position() - other->Position();
    if (way.Length() >= kRoom) continue;
    const double step = kAsideSpeed * Time::Delta;
    const Vec2 place = Position(), camera = Camera::Position();
    // Sideways comes first, and to the right if both have the same x. At 4.39 from the middle a
    // step of 0.03 outwards would pass kAtEdge, so it moves up or down instead. Either way it
    // returns before the base call, and the path waits for this frame.
    if (const double x = place.x + std::copysign(step, way.x); std::abs(x - camera.x) < kAtEdge)
      return SetPosition({x, place.y});
    return SetPosition({place.x, place.y + (way.y > 0 && place.y < camera.y + kHighest ? step : -step)});
  }
  Enemy::OnMovePathRunning();
}

void NumberedEnemy::OnTransforming() { FallDown(m_BaseSpeed); }

void NumberedEnemy::OnRunning() {
  const Row& row = GetRow();
  Enemy::OnRunning();
  if (IsDeactive()) return;
  if (IsFastAppear) return FastAppear();
  if (row.turnSpeed > 0 && IsTurning()) RotateByPlayer(GunTransform.Get(), row.turnSpeed);
}

// WHEN_FIRING ends up in the default because OnWeaponRunning does that turning itself, behind the
// gate. ShotBehaviour clears _IsRotateGun and OnShootDoneEvent sets it again, so a row with
// attacks that turns between shots needs a gun in done.
bool NumberedEnemy::IsTurning() const {
  switch (GetRow().turning) {
    case ALWAYS: return true;
    case BETWEEN_SHOTS: return _IsRotateGun && Gun(0) && Gun(0)->IsShotFinished();
    case WHILE_SHOOTING: return !_IsRotateGun;
    default: return false;
  }
}

bool NumberedEnemy::IsGateOpen() {
  const double gate = GetRow().gate;
  return gate == kInRange ? IsReadyToShoot() : !IsOutCamera(gate);
}

void NumberedEnemy::OnWeaponRunning() {
  const Row& row = GetRow();
  if (IsHoldingFire || IsFastAppear || !IsGateOpen()) return;
  if (row.isHidden && m_Collider && !m_Collider->IsEnabled()) {
    IsInSideCamera = true;
    m_Collider->SetEnabled(true);
  }
  if (row.turning == WHEN_FIRING) RotateByPlayer(GunTransform.Get(), row.turnSpeed);
  if (row.attacks.empty()) return Enemy::OnWeaponRunning();
  if (_EnableShot) Start(ShotBehaviour());
}

// With three attacks and an index of 0, IN_TURN_FROM_SECOND gives 1, 2, 0, since it counts before
// choosing. The other two orders in turn give 0, 1, 2 and count later, in SecondsOf or at the end
// of ShotBehaviour. The index may run past the end in between and is brought back here.
size_t NumberedEnemy::ChooseAttack() {
  const Row& row = GetRow();
  if (row.order == RANDOM) return RandomInt(0, int(row.attacks.size()));
  if (row.order == IN_TURN_FROM_SECOND) ++_IndexAttack;
  if (_IndexAttack >= row.attacks.size()) _IndexAttack = 0;
  return _IndexAttack;
}

Routine NumberedEnemy::ShotBehaviour() {
  const Row& row = GetRow();
  _EnableShot = _IsRotateGun = false;
  co_await Perform(row.attacks.at(ChooseAttack()));
  if (row.order == IN_TURN_AFTER_REST) ++_IndexAttack;
  _EnableShot = true;
}

double NumberedEnemy::SecondsOf(const Step& step) {
  const Row& row = GetRow();
  // With isDelayedOnce the first call returns _delay and leaves 0 behind, so 0.5 is followed by 0
  // and 0.
  if (step.kind == Step::DELAY) return row.isDelayedOnce ? std::exchange(_delay, 0) : _delay;
  if (step.kind != Step::REST) return Enemy::SecondsOf(step);
  // Each rest step counts, so under IN_TURN an attack with two rests would skip the next one.
  if (row.order == IN_TURN) ++_IndexAttack;
  if (row.reading == EACH_SHOT) ReadIntervals();
  // For a rest, guns holds the index of the interval and not a gun. EACH_SHOT has just read the
  // intervals again, so a changed attack speed already applies to this rest.
  return _TimeAttack.at(step.guns.front());
}

int NumberedEnemy::CountFiredGuns() const {
  const Row& row = GetRow();
  // Takes the largest count and not the sum, because the same gun can stand in several lists.
  int count = std::max({row.guns, CountGuns(row.speedOf), CountGuns(row.done)});
  for (const std::vector<Step>& attack : row.attacks) count = std::max(count, CountGuns(attack));
  return count;
}

void NumberedEnemy::OnShootDoneEvent() {
  _IsRotateGun = true;
  CalmDown(GetRow().calm);
}

void NumberedEnemy::OnStartDead() {
  const auto death = GetRow().death;
  if (m_Shield && !m_Shield->IsDead()) m_Shield->Destroy(); // or it would break at the next entry
  Enemy::OnStartDead();
  if (death == RUMBLE) ShakeCamera(0.075);
  if (death == QUIET || death == RING) OnDeadEnemyMedium(death == RING);
}
