// How a character moves in each of its states.

#include "combat/entities/AIController.h"
#include "combat/entities/Character.h"
#include "combat/entities/CharacterStates.h"
#include "combat/entities/Spline.h"
#include "core/Utilss.h"
#include "engine/Camera.h"
#include "engine/Object.h"
#include "engine/Time.h"

namespace {

constexpr double kAppearHeight = 8; // above the camera

// A way of almost no length gives the zero vector, so a character that already stands on its
// target gets no direction instead of a division by nearly zero.
Vec2 DirectionOf(Vec2 way) { return way.Length() > 0.00001 ? way.Normalized() : Vec2{}; }

}

// Speeds up for a positive direction and slows down for a negative one. The lower bound is applied
// last, so it wins if low is ever above high.
void Character::AdvanceSpeed(double low, double high, double direction) {
  SetSpeed(Speed() + direction * m_Acceleration * Time::Delta);
  SetSpeed(std::max(std::min(Speed(), high), low));
}

// Moves nothing itself: it updates m_Direction and the speed and returns this frame's step, which
// OnHovering adds to before translating. The step is cut to the way left, so it does not
// overshoot: at speed 10 and a delta of 0.02 it is 0.2, but only 0.05 if that is all that remains.
Vec2 Character::moveToTarget(Vec2 target) {
  const Vec2 way = target - Position();
  m_Direction = DirectionOf(way);
  AdvanceSpeed(0, MaxSpeed());
  return m_Direction * std::min(Time::Delta * Speed(), way.Length());
}

// The check comes after the move, so the frame that arrives already returns true.
bool Character::StepTowards(Vec2 target) {
  GetObject()->Translate(moveToTarget(target));
  return HasReached(target);
}

void Character::SetFacingTo(Vec2 direction) {
  m_Direction = direction;
  GetObject()->SetLocalAngle(-Utilss::AngleBetweenVectors(Vec2::Up(), direction));
}

void Character::OnFacingToTarget() {
  if (!m_Target) return;
  const double wanted = (m_Target->Position() - Position()).Angle();
  SetAngle(Utilss::TurnedBy(Angle(), wanted, Time::Delta * m_RotationSpeed));
}

// Only notes the point; OnMoving is what walks to it.
void Character::MoveToTarget(Vec2 targetPos) {
  m_MovingTargetPos = targetPos;
  UpdateFacing();
}

void Character::OnStartMove() {
  m_Speed = m_BaseSpeed;
  // With no acceleration, AdvanceSpeed adds nothing during the steps of OnMoving.
  m_Acceleration = 0;
}

void Character::OnMoving() { StepTowards(m_MovingTargetPos); }

void Character::FollowTarget(Object* target, Vec2 followingOffset) {
  // The target is stored after the state change, so OnStartFollow must not count on finding it.
  m_StateMachine.ChangeState(CharacterFollowState::Instance());
  m_FollowingTarget = target;
  m_FollowingOffset = followingOffset;
}

void Character::OnStartFollow() { m_Speed = m_BaseSpeed; }

void Character::OnFollowingTarget() {
  if (!m_FollowingTarget) return;
  const Vec2 place = m_FollowingTarget->Position() + m_FollowingOffset;
  // While the character is close enough to its place the old point is kept, so small movements of
  // the target do not make it twitch.
  if (!HasReached(place)) m_MovingTargetPos = place;
  const Vec2 way = m_MovingTargetPos - Position();
  m_Direction = DirectionOf(way);
  AdvanceSpeed(m_BaseSpeed, MaxSpeed(), accelDirection);
  GetObject()->Translate(m_Direction * std::min(Time::Delta * Speed(), way.Length()));
  // Measured after the step and used by AdvanceSpeed in the next frame: within 0.3 of the point it
  // brakes towards base speed, further away it gains up to the maximum.
  accelDirection = Vec2::Distance(Position(), m_MovingTargetPos) < 0.3 ? -1 : 1;
}

void Character::ChaseToTarget(Object*) { m_StateMachine.ChangeState(CharacterChasingState::Instance()); }

void Character::MoveByOrbits(const std::vector<Object*>& orbits, Callback doneCallback) {
  // A copy of the list, because OnMovingByOrbits erases each point it has passed.
  m_Orbits.assign(orbits.begin(), orbits.end());
  m_DoneOrbitCallback = std::move(doneCallback);
  m_StateMachine.ChangeState(CharacterMoveByOrbits::Instance());
}

// The order matters. The callback may start a new route, and waiting first keeps that route from
// being cancelled. Emptying the field before the call makes it run once and leaves room for a
// callback that the new route sets.
void Character::EndOrbit() {
  m_StateMachine.ChangeState(CharacterWaitState::Instance());
  if (const Callback call = std::exchange(m_DoneOrbitCallback, nullptr)) call();
}

void Character::OnMovingByOrbits() {
  // Reached after the last point was erased, or when the next one is gone; the latter ends the
  // route even if further points follow.
  if (m_Orbits.empty() || !m_Orbits.front()) return EndOrbit();
  // Read anew each frame, so a point that moves is followed.
  m_MovingTargetPos = m_Orbits.front()->Position();
  const Vec2 way = m_MovingTargetPos - Position();
  const double distance = way.Length();
  m_Direction = DirectionOf(way);
  AdvanceSpeed(0, MaxSpeed());
  const double step = Time::Delta * Speed();
  // A step that is too long is carried round the corner to keep the pace even: with a step of 0.5
  // and 0.3 to go, the character lands 0.2 beyond the point, towards the next. At the last point
  // the step is cut short instead.
  const bool isPassing = step > distance && m_Orbits.size() > 1 && m_Orbits[1];
  if (isPassing) { // the rest of the step leads to the next point
    m_Direction = DirectionOf(m_Orbits[1]->Position() - m_MovingTargetPos);
    SetPosition(m_MovingTargetPos + m_Direction * (step - distance));
  } else {
    GetObject()->Translate(m_Direction * std::min(step, distance));
  }
  // After passing, the character is already beyond the point and HasReached might deny it, hence
  // the separate flag.
  if (isPassing || HasReached(m_MovingTargetPos)) m_Orbits.erase(m_Orbits.begin());
  UpdateFacing();
}

void Character::MoveBySplineOrbit(BezierSpline* spline, Callback doneCallback) {
  m_SplineOrbit = spline;
  m_DoneOrbitCallback = std::move(doneCallback);
  m_StateMachine.ChangeState(CharacterMoveBySplineOrbits::Instance());
}

void Character::MoveBySplineOrbit(Spline* spline, Callback doneCallback) {
  m_Spline = spline;
  m_DoneOrbitCallback = std::move(doneCallback);
  m_StateMachine.ChangeState(CharacterMoveBySplineOrbits::Instance());
}

void Character::OnStartMoveBySplineOrbit() {
  m_CurrentMovedLength = 0;
  m_Speed = m_BaseSpeed;
}

void Character::OnMovingBySplineOrbit() {
  if (!m_Spline) return;
  const double length = m_Spline->Length();
  // This also catches a spline of zero length, before the division by length below.
  if (m_CurrentMovedLength >= length) return EndOrbit();
  AdvanceSpeed(0, MaxSpeed());
  // Capped at the length, so the share given to GetPoint ends at exactly 1. The end point is
  // visited first, and the next frame calls EndOrbit.
  m_CurrentMovedLength = std::min(m_CurrentMovedLength + Time::Delta * Speed(), length);
  m_MovingTargetPos = m_Spline->GetPoint(m_CurrentMovedLength / length);
  // Must come before SetPosition, after which the way to the point would be zero.
  m_Direction = DirectionOf(m_MovingTargetPos - Position());
  if (!IsMovingRotate) {
    MoveTo(GetObject(), m_MovingTargetPos, 1).With(easeType);
    return;
  }
  SetPosition(m_MovingTargetPos);
  const double angle = m_Direction.Angle();
  // The remainder folds the difference into -180 to 180, so 359 and 1 count as 2 degrees apart,
  // not 358. Changes of up to one degree are ignored.
  if (std::abs(std::remainder(angle - GetObject()->LocalAngle(), 360)) > 1) GetObject()->SetLocalAngle(angle);
}

// A followed path is shifted once by the camera's height. Any other path keeps heights relative to
// the camera, which OnMovePathRunning adds in each frame.
void Character::OnMovePathSetup(double, const std::vector<Vec2>& positions, bool IsFollowPath) {
  _IsFollowPath = IsFollowPath;
  PathPositions = positions;
  IsMoveBack = false;
  IsClosePath = !IsFollowPath && RandomInt(0, 2) == 0;
  // Relies on RandomInt leaving out its upper bound; otherwise the index could fall one past the
  // end.
  IndexInPath = IsFollowPath ? 0 : RandomInt(0, int(positions.size()));
  if (IsFollowPath) // from here on it stays where it is in the world
    for (Vec2& position : PathPositions) position.y += Camera::Position().y;
  TargetMove = PathPositions.empty() ? Position() : PathPositions[IndexInPath];
  // Kept as the base for the random speeds at each point, so that they vary around it and do not
  // drift away over a long path.
  _SpeedCurrent = Speed();
  _MaxSpeedCurrent = MaxSpeed();
}

void Character::OnMovePathRunning() {
  if (PathPositions.empty()) return;
  if (!_IsFollowPath) TargetMove.y = Camera::Position().y + PathPositions[IndexInPath].y;
  if (!StepTowards(TargetMove)) return;
  const int last = int(PathPositions.size()) - 1;
  if (_IsFollowPath) {
    SetSpeed(RandomFloat(_SpeedCurrent - 1, _SpeedCurrent + 2));
    SetMaxSpeed(RandomFloat(_MaxSpeedCurrent, _MaxSpeedCurrent + 2));
    // The last point stays the target once it is reached.
    IndexInPath = std::min(IndexInPath + 1, last);
  } else if (IsClosePath) {
    IndexInPath = IndexInPath < last ? IndexInPath + 1 : 0;
  } else {
    // Back and forth. With three points the index runs 0, 1, 2, 1, 0, 0, 1: the far end turns
    // straight back, while the near end is targeted twice. A single point stays at 0.
    const int next = IndexInPath + (IsMoveBack ? -1 : 1);
    if (next < 0 || next > last) IsMoveBack = !IsMoveBack;
    IndexInPath = next > last ? std::max(last - 1, 0) : std::max(next, 0);
  }
  TargetMove = PathPositions[IndexInPath];
}

void Character::OnStartHover() { m_HoveringPosition = FindNewHoveringPosition(); }

// Also resets the speed and rolls a new drift and height. m_HoveringPosition still holds the old
// point here, because the callers assign the result, so the distance test compares new with old.
// After 20 tries the last roll is taken as it is.
Vec2 Character::FindNewHoveringPosition() {
  m_Speed = m_BaseSpeed;
  Vec2 place;
  for (int tries = 0; tries < 20; ++tries) { // a narrow area may hold no point that is far enough
    m_OffsetMovingHover = RandomFloat(-Speed(), Speed());
    m_HoverOffsetCameraY = RandomFloat(2, m_HoverOffsetY);
    place = {RandomFloat(-m_HoverOffsetX, m_HoverOffsetX), Position().y};
    if (Vec2::Distance(place, m_HoveringPosition) >= 1) break;
  }
  return place;
}

void Character::OnHovering() {
  if (IsFollowCamera) {
    const double height = std::max(m_HoverOffsetCameraY, m_HoverMinOffsetCameraY);
    m_HoveringPosition.y = Camera::Position().y + std::min(height, m_HoverMaxOffsetCameraY);
  }
  // The drift fades by one unit per second. A negative roll becomes 0 at once, so such a hover has
  // no drift.
  m_OffsetMovingHover = std::max(m_OffsetMovingHover - Time::Delta, 0.0);
  // The drift pushes equally along both axes and is not covered by the cap in moveToTarget, which
  // pulls the character back in later frames.
  const Vec2 step = moveToTarget(m_HoveringPosition) + Vec2::One() * (Time::Delta * m_OffsetMovingHover);
  GetObject()->Translate(step);
  if (IsUsingFacingMoveInHover) SetFacingTo(step);
  if (HasReached(m_HoveringPosition)) m_HoveringPosition = FindNewHoveringPosition();
}

void Character::OnStartAppear() {
  IsHoldingFire = true;
  m_AppearingOffsetPos = {Position().x, kAppearHeight};
}

void Character::OnAppearing() {
  // Worked out again each frame, so the place of arrival moves with the camera. Fire is held until
  // it is reached.
  m_MovingTargetPos = Camera::Position() + m_AppearingOffsetPos;
  if (!StepTowards(m_MovingTargetPos)) return;
  IsHoldingFire = false;
  if (IsMovePath)
    m_StateMachine.ChangeState(CharacterMovePathState::Instance());
  else
    m_StateMachine.ChangeState(CharacterHoverState::Instance());
}

void Character::OnSetupHoziontalMove(double minX, double maxX, double minY, double maxY) {
  m_StateMachine.ChangeState(CharacterHorizontalState::Instance());
  _minHoziontalX = minX, _maxHoziontalX = maxX;
  _minHoziontalY = minY, _maxHoziontalY = maxY;
  // Makes the next OnHoziontalMoving choose a corner at once.
  _IsGetHoziontalMove = false;
}

void Character::OnHoziontalMoving() {
  if (!_IsGetHoziontalMove) {
    int corner = RandomInt(1, 5);
    while (corner == _indexHoziontalPosition) corner = RandomInt(1, 5);
    _indexHoziontalPosition = corner;
    _TargetHoziontalMove = {corner <= 2 ? _minHoziontalX : _maxHoziontalX,
                            corner % 2 ? _minHoziontalY : _maxHoziontalY};
    _TimeNextMove = RandomFloat(2, 3);
    _IsGetHoziontalMove = true;
  }
  _TimeNextMove -= Time::Delta;
  // Time alone decides when a new corner is chosen, whether or not this one was reached.
  if (_TimeNextMove <= 0) _IsGetHoziontalMove = false;
  SetSpeed(Speed() + m_Acceleration * Time::Delta);
  const Vec2 target = Camera::Position() + _TargetHoziontalMove;
  SetPosition(Vec2::MoveTowards(Position(), target, Time::Delta * Speed() * 0.5));
}

void Character::OnMeteoriteSetup(double angle, double scaleSize) {
  GetObject()->SetLocalScale(scaleSize);
  GetObject()->SetLocalAngle(angle);
}

// Moves along its own lower side and turns by a limited amount per frame, so it curves towards the
// player.
void Character::OnFollowPlayerRunning() {
  const Vec2 from = Position();
  AdvanceSpeed(0, MaxSpeed());
  GetObject()->Translate(GetObject()->Up() * (-Time::Delta * Speed()));
  const double wanted = (from - PlayerPosition()).Angle(); // its lower side leads
  SetAngle(Utilss::TurnedBy(Angle(), wanted, m_RotateSpeed * Time::Delta));
}

void Character::RotateTo(Vec2 targetDirection, double limitedTime, Callback callback) {
  // A request made during a turn is dropped together with its callback.
  if (IsRotating) return;
  m_RotateDoneCallback = std::move(callback);
  m_TargetDirection = targetDirection;
  m_LimitedRotatingTime = limitedTime;
  m_StateMachine.ChangeState(CharacterRotatingState::Instance());
}

void Character::OnRotating() {
  m_LimitedRotatingTime -= Time::Delta;
  RotateStep(Utilss::AngleBetweenVectors(Vec2::Up(), m_TargetDirection));
  // The time limit ends the turn, not the angle: the callback runs even if the wanted facing was
  // not reached.
  if (m_LimitedRotatingTime > 0) return;
  if (const Callback call = m_RotateDoneCallback) call(); // it may set another one
}

// Facings count the opposite way to local angles and run from 0 to below 360, so the local angle
// is converted first: 90 reads as 270, and -90 as 90. The minus in Rotate converts back.
void Character::RotateStep(double facing) {
  const double turn = std::fmod(GetObject()->LocalAngle(), 360);
  const double current = turn > 0 ? 360 - turn : -turn;
  const double step = m_RotateSpeed * Time::Delta;
  GetObject()->Rotate(-std::clamp(facing - current, -step, step));
}
