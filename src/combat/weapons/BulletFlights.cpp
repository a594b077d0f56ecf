// The flights of a bullet: what starts each one and what it does in a step.

#include "combat/entities/AIController.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/weapons/Bullet.h"
#include "combat/weapons/BulletStates.h"
#include "core/Utilss.h"
#include "engine/Random.h"
#include "engine/Time.h"

namespace {

// Squared, so it stands for 0.00001 units, the same distance below which moveToTarget takes the
// direction for zero.
constexpr double kReached = 1e-10; // squared distance

// Angles are in degrees. The remainder folds the difference into -180 to 180, so the turn takes
// the shorter side: from 350 to 10 gives -340, folded to 20, and with a most of 5 the result is
// 355. A negative most would break std::clamp, whose lower bound must not exceed the upper.
double TurnedTowards(double from, double to, double most) {
  return from + std::clamp(std::remainder(to - from, 360), -most, most);
}

bool IsReached(Vec2 position, Vec2 target) { return (target - position).SqrLength() < kReached; }

}

// Unlike std::clamp, this stays defined when lowest lies above m_MaxSpeed.
void Bullet::UpdateSpeed(double change, double lowest) {
  m_Speed += change;
  m_Speed = m_Speed < lowest ? lowest : std::min(m_Speed, m_MaxSpeed);
}

// Flies along the object's own up, so flights that use this steer by SetAngle; m_Direction has no
// part in it.
void Bullet::Advance() { GetObject()->Translate(GetObject()->Up() * (m_Speed * Time::Delta)); }

// Returns the shift for this step and leaves the moving to the caller, but does update
// m_Direction, the speed and the spin. A step that would pass the point is cut to the exact way:
// at speed 8 and a Delta of 0.02 the step is 0.16, so a point 0.1 away is met, not overshot.
// Callers that aim 1 or 2 units ahead thereby also cap the step at that length.
Vec2 Bullet::moveToTarget(Vec2 point) {
  const double dt = Time::Delta;
  const Vec2 way = point - Position();
  const double distance = way.Length();
  m_Direction = distance > 0.00001 ? way / distance : Vec2{};
  UpdateSpeed(dt * m_Accel, m_MinSpeed);
  if (m_AccelTurn != 0) GetObject()->Rotate(dt * m_AccelTurn);
  const double step = dt * m_Speed;
  return step >= distance ? way : m_Direction * step;
}

void Bullet::UpdateFacing() {
  if (!IsRotate && m_Image) m_Image->Turn = -Utilss::AngleBetweenVectors(Vec2::Up(), m_Direction);
}

void Bullet::FindNewTarget() {
  m_ChasingTarget = IngameEntityManager::Instance()->GetRandomObjectInRanger(GetObject(), m_TargetType, 16);
}

void Bullet::FireTowardTarget(Vec2 point) {
  const Vec2 way = point - Position();
  // A point on top of the bullet gives a zero direction, with which OnMovingFoward leaves it in
  // place unless it drifts to m_TargetX.
  m_Direction = way.Length() > 0.00001 ? way.Normalized() : Vec2{};
  UpdateFacing();
  m_StateMachine.ChangeState(&BulletMoveFowardState::Instance());
}

void Bullet::OnStartMoveFoward() { m_Speed = m_BaseSpeed; }

void Bullet::OnMovingFoward() {
  Vec2 aim = Position() + m_Direction;
  const bool isDrifting = IsUseTargetX;
  if (isDrifting) { // there, and flies on as it then does
    const double left = m_TargetX - aim.x;
    // moveToTarget writes the way to this aim back into m_Direction, so the small sideways shifts
    // add up and the path bends further with each step. From a direction of (0, -1) and a Delta of
    // 0.02, a target to the right puts the aim at (0.02, -1) from the bullet. The drift ends once
    // the aim is within one Delta.
    IsUseTargetX = std::abs(left) > Time::Delta;
    if (IsUseTargetX) aim.x += std::copysign(Time::Delta, left);
  }
  GetObject()->Translate(moveToTarget(aim));
  if (isDrifting) UpdateFacing(); // who flies straight looks there since he was fired
}

// A null target is allowed, as ChooseChaseDirection then looks for one. The fields are set before
// the state changes because OnStartChase reads them.
void Bullet::ChaseToTarget(IngameObject* target, double rotateSpeed, double startChasingTime, int ySide) {
  m_ChasingTarget = target;
  m_RotateSpeed = rotateSpeed;
  m_StartChasingTime = startChasingTime;
  m_YSide = ySide;
  IsAffectByBorder = false;
  m_StateMachine.ChangeState(&BulletChasingState::Instance());
}

// Picks the way for the opening seconds, before any homing. Without a target the two sides limit
// the random draw, and the dummy stands in when the search finds nobody. With a target, a bullet
// that has a side drops towards it, while one without a side rises: m_XSide -1 gives both x and y
// from -1 to -0.1.
void Bullet::ChooseChaseDirection() {
  Vec2 way;
  if (!m_ChasingTarget) {
    FindNewTarget();
    way.y = m_YSide > 0 ? RandomFloat(0, 1) : m_YSide < 0 ? RandomFloat(-1, 0) : RandomFloat(-1, 1);
    way.x = m_XSide == 1 ? RandomFloat(0.1, 1) : m_XSide == -1 ? RandomFloat(-1, -0.1) : RandomFloat(-1, 1);
    if (!m_ChasingTarget) m_ChasingTarget = IngameEntityManager::Instance()->GetDummyTarget();
  } else if (m_XSide == 1 || m_XSide == -1) {
    way = {m_XSide * RandomFloat(0.1, 1), RandomFloat(-1, -0.1)};
  } else {
    way = {RandomFloat(-0.5, 0.5), RandomFloat(0.1, 1)};
  }
  m_Direction = way.Normalized();
  m_CurrentChasingTime = m_StartChasingTime;
}

void Bullet::OnStartChase() {
  m_Speed = m_BaseSpeed;
  ChooseChaseDirection();
}

void Bullet::OnChasing() {
  bool isFacing = true;
  // The order of the branches matters: the opening flight runs out first, a missing target means
  // straight on, and a dead or inactive one is replaced but followed only from the next step.
  if (m_CurrentChasingTime > 0) {
    m_CurrentChasingTime -= Time::Delta;
  } else if (!m_ChasingTarget) {
    isFacing = false;
  } else if (m_ChasingTarget->IsDeactive() || m_ChasingTarget->IsDead()) {
    FindNewTarget();
    isFacing = false;
  } else {
    ReplaceDummyTarget();
    const Vec2 way = (m_ChasingTarget->Position() - Position()).Normalized();
    // An angle below 180 turns one way and a larger one the other, which is the shorter side. At
    // 90 degrees a second and a Delta of 0.02 the step is 1.8 degrees; an angle of 1 cuts it to 1.
    // A negative speed gives no turn.
    if (const double angle = Utilss::AngleBetweenVectors(m_Direction, way); angle != 0) {
      const double step = std::clamp(Time::Delta * m_RotateSpeed, 0.0, angle);
      m_Direction = Utilss::RotateVector(m_Direction, angle < 180 ? step : -step);
    }
  }
  GetObject()->Translate(moveToTarget(Position() + m_Direction * 2));
  if (isFacing) UpdateFacing();
}

// Needs a target on entry and leaves one on return. The dummy is held in a Ref while FindNewTarget
// overwrites m_ChasingTarget, and is put back when the search comes up empty; both callers use the
// target right afterwards without a check.
void Bullet::ReplaceDummyTarget() {
  if (IsFixedTarget || m_ChasingTarget->IngameType() != ::IngameType::DUMMY_TARGET) return;
  const Ref<IngameObject> dummy = m_ChasingTarget;
  FindNewTarget();
  if (!m_ChasingTarget) m_ChasingTarget = dummy;
}

void Bullet::ChargeAndChaseToTarget(IngameObject* target, double startChasingTime) {
  m_ChasingTarget = target;
  m_StartChasingTime = startChasingTime;
  IsAffectByBorder = false;
  m_StateMachine.ChangeState(&BulletChargeAndChasingState::Instance());
}

void Bullet::OnStartChargeAndChase() {
  m_Speed = m_BaseSpeed;
  // Grows from here by 5 a second while the bullet stands still, so the charge time also sets the
  // final size: 0.2 seconds end near scale 1.
  GetObject()->SetLocalScale(0);
  ChooseChaseDirection();
}

void Bullet::OnChargeAndChasing() {
  if (m_CurrentChasingTime > 0) {
    m_CurrentChasingTime -= Time::Delta;
    GetObject()->SetLocalScale(GetObject()->LocalScale() + Vec2::One() * (5 * Time::Delta));
    return;
  }
  if (m_ChasingTarget && (m_ChasingTarget->IsDeactive() || m_ChasingTarget->IsDead())) {
    FindNewTarget();
  } else if (m_ChasingTarget) {
    ReplaceDummyTarget();
    // Points straight at the target in each step, with no limit on the turn as there is in
    // OnChasing.
    m_Direction = (m_ChasingTarget->Position() - Position()).Normalized();
  }
  GetObject()->Translate(moveToTarget(Position() + m_Direction * 2));
}

void Bullet::FireArcFoward(Vec2 firstDirection, int side, double rotateSpeed) {
  m_Direction = firstDirection;
  m_ArcSide = side;
  m_RotateSpeed = rotateSpeed;
  UpdateFacing();
  m_StateMachine.ChangeState(&BulletArcMoveState::Instance());
}

// Side 0 draws one of the two ways. A side other than 1, -1 or 0 is kept, and OnArcMoving then
// flies straight.
void Bullet::OnStartArcMove() { m_XSide = m_ArcSide != 0 ? m_ArcSide : RandomInt(0, 2) == 1 ? 1 : -1; }

void Bullet::OnArcMoving() {
  const double angle = std::max(m_RotateSpeed * Time::Delta, 0.0);
  if (m_XSide == 1 || m_XSide == -1) m_Direction = Utilss::RotateVector(m_Direction, m_XSide * angle);
  GetObject()->Translate(moveToTarget(Position() + m_Direction * 2));
  UpdateFacing();
}

void Bullet::FireMix(Object* target) {
  _targetMix = target;
  m_RotateSpeed = 3;
  IsAffectByBorder = false;
  _angleZ = RandomInt(-3, 3);
  m_StateMachine.ChangeState(&BulletMixState::Instance());
}

void Bullet::OnStartFireMix() {
  _timeRunNormal = RandomFloat(0.2, 0.3);
  _timeRunCircle = RandomFloat(0.5, 1);
  _timerun = 0;
}

// With 0.25 and 0.8 drawn, the bullet flies straight until 0.25, turns towards _angleZ until 0.8,
// homes on _targetMix until 2.2 and then keeps its last heading. The speed changes by m_Accel in
// all parts but the homing one.
void Bullet::OnFireMixing() {
  const double dt = Time::Delta;
  _timerun += dt;
  if (_timerun > _timeRunCircle && _timerun <= 2.2) {
    const Vec2 from = Position();
    Advance();
    if (_targetMix) SetAngle(Utilss::TurnedBy(Angle(), (_targetMix->Position() - from).Angle(), dt * m_RotateSpeed));
    return;
  }
  if (_timerun > _timeRunNormal && _timerun <= _timeRunCircle)
    SetAngle(Utilss::TurnedBy(Angle(), _angleZ, dt * m_RotateSpeed));
  UpdateSpeed(dt * m_Accel, 0);
  Advance();
}

void Bullet::FireBouncingType(Vec2 target, Vec2 centerPoint, double range) {
  m_CenterPoint = centerPoint;
  m_Direction = (target - Position()).Normalized();
  // The way back ends where the circle about the centre begins, so the bullet does not jump. From
  // (0, 0) towards (0, -5) with a range of 3 it turns back at (0, -8) and starts to circle at (0,
  // -3).
  m_FarthesPoint = Position() + m_Direction * 8;
  m_StartPoint = Position() + m_Direction * range;
  m_RangeVector = m_StartPoint - m_CenterPoint;
  UpdateFacing();
  m_StateMachine.ChangeState(&BulletBouncingType::Instance());
}

void Bullet::OnStartBouncingType() {
  m_StateIndex = 0;
  m_Speed = m_BaseSpeed;
}

void Bullet::OnDoingBouncingType() {
  // A goal that is reached lets the loop go on to the next one in the same step, at base speed
  // again. Once m_StateIndex is 2 the loop is skipped and only the circling is left.
  for (; m_StateIndex < 2; ++m_StateIndex) { // out, and back
    const Vec2 goal = m_StateIndex == 0 ? m_FarthesPoint : m_StartPoint;
    GetObject()->Translate(moveToTarget(goal));
    UpdateFacing();
    if (!IsReached(Position(), goal)) return;
    m_Speed = m_BaseSpeed;
  }
  m_RangeVector = m_RangeVector.Rotated(180 * Time::Delta);
  SetPosition(m_CenterPoint + m_RangeVector);
  // Takes the share Delta off the radius, so the circle closes in ever more slowly: with a Delta
  // of 0.02 a radius of 3 falls to 0.3 after 114 steps, about 2.3 seconds.
  m_RangeVector -= m_RangeVector * Time::Delta;
  if (m_RangeVector.Length() <= 0.3) Destroy();
}

void Bullet::ShotWave(double angle, double waveSpeed, double waveRangeSize) {
  _angleZ = angle;
  _waveSpeed = waveSpeed;
  _waveRangeSize = waveRangeSize;
  m_StateMachine.ChangeState(&BulletWaveState::Instance());
}

void Bullet::OnWaveStart() {
  _selfFrameCnt = 0;
  SetAngle(_angleZ);
}

void Bullet::OnWaveRunning() {
  _angleZ += Time::Delta * m_AccelTurn;
  // _angleZ is the middle of the swing and the sine is added to it afresh, so swings do not pile
  // up. A size of 60 swings 30 degrees to each side, and a speed of 10 needs about 63 steps for a
  // full wave. It counts steps, not seconds, so the frame rate shapes the wave.
  if (_waveSpeed > 0 && _waveRangeSize > 0)
    SetAngle(_angleZ + _waveRangeSize * 0.5 * std::sin(_waveSpeed * _selfFrameCnt / 100));
  UpdateSpeed(Time::Delta * m_Accel, m_MinSpeed);
  ++_selfFrameCnt;
  Advance();
}

void Bullet::OnMoveRotate(Vec2 beginDirection, Vec2 range) {
  m_StateMachine.ChangeState(&BulletMoveRotateState::Instance());
  m_RotateSpeed = 4;
  SetAngle(beginDirection.Angle());
  // dir starts as the end direction, so it holds a usable heading even when one long step jumps
  // over the whole follow window.
  _DirectMoveEnd = dir = beginDirection + range;
  _DirectMoveStart = beginDirection;
}

void Bullet::SetFollowMoveRotate(double timeStart, double timeEnd) {
  _TimeFollowStart = timeStart;
  _TimeFollowEnd = timeEnd;
  _isFollow = true;
  _timerun = 0;
}

void Bullet::OnMoveRotateRunning() {
  _timerun += Time::Delta;
  UpdateSpeed(Time::Delta * m_Accel, m_MinSpeed);
  Vec2 wanted = _DirectMoveEnd;
  if (_isFollow && _timerun >= _TimeFollowStart) {
    // After the window dir is no longer renewed, and the bullet keeps turning to where it last saw
    // the player.
    if (_timerun <= _TimeFollowEnd) dir = PlayerPosition() - Position();
    wanted = dir;
  }
  Advance();
  SetAngle(Utilss::TurnedBy(Angle(), wanted.Angle(), Time::Delta * m_RotateSpeed));
}

void Bullet::OnBulletMainShip4Setup(double angle) {
  // This state has no enter hook, so the fields may be filled in after the change.
  m_StateMachine.ChangeState(&BulletMainShip4State::Instance());
  SetAngle(angle);
  _timerun = 0;
  _timeBeforeFollow = RandomFloat(0.25, 0.35);
  _isFollow = false;
  m_RotateSpeed = 40;
  _TargetBulletMS4 = nullptr;
}

void Bullet::OnBulletMainShip4Running() {
  _timerun += Time::Delta;
  UpdateSpeed(Time::Delta * m_Accel, m_MinSpeed);
  if (!_isFollow) {
    Advance();
    if (_timerun <= _timeBeforeFollow) return;
    _timerun = 0;
    _isFollow = true;
    // The only search of this flight. If it finds nobody, or the target later dies or hides, no
    // other is sought and the bullet flies straight on.
    _TargetBulletMS4 = IngameEntityManager::Instance()->GetRandomWeakestEnemyInRanger(GetObject(), 10, nullptr);
  } else if (!_TargetBulletMS4) {
    Advance();
  } else if (_TargetBulletMS4->IsDead() || _TargetBulletMS4->IsHideOnRadar) {
    _TargetBulletMS4 = nullptr;
  } else {
    dir = _TargetBulletMS4->Position() - Position();
    Advance();
    SetAngle(Utilss::TurnedBy(Angle(), dir.Angle(), m_RotateSpeed * Time::Delta));
  }
}

void Bullet::FireHalfChaseTarget(IngameObject* target, double rotateHalfChaseSpeed) {
  m_ChasingTarget = target;
  m_HalfChasingTargetTime = 1;
  m_RotatingHalfChasingSpeed = rotateHalfChaseSpeed;
  m_StateMachine.ChangeState(&BulletHalfChaseState::Instance());
}

void Bullet::OnStartHalfChase() { m_ChaseState = 0; }

void Bullet::OnHalfChasing() {
  if (m_ChaseState == 0) {
    m_HalfChasingTargetTime -= Time::Delta;
    if (m_ChasingTarget) {
      const double bearing = (m_ChasingTarget->Position() - Position()).Angle();
      SetAngle(TurnedTowards(Angle(), bearing, m_RotatingHalfChasingSpeed * Time::Delta));
      // Folded like the turn itself, so a bearing of 1 and an angle of 359 are 2 degrees apart and
      // end the aiming. It ends after a second at the latest, with or without a target, and the
      // bullet then flies straight.
      if (std::abs(std::remainder(bearing - Angle(), 360)) <= 2) m_ChaseState = 1;
    }
    if (m_HalfChasingTargetTime <= 0) m_ChaseState = 1;
  }
  GetObject()->Translate(moveToTarget(Position() + GetObject()->Up()));
}

void Bullet::FireHalfMoon(double angle) {
  m_Direction = Vec2::FromAngle(angle);
  m_StateMachine.ChangeState(&BulletMainShip5State::Instance());
  SetAngle(angle);
}

// The direction is used as it comes, so its length scales the speed: (0, 2) flies twice as fast as
// (0, 1).
void Bullet::FireHalfMoon(Vec2 direction) {
  m_Direction = direction;
  m_StateMachine.ChangeState(&BulletMainShip5State::Instance());
  SetAngle(direction.Angle());
}

void Bullet::OnBulletMainShip5Running() {
  _timerun += Time::Delta;
  UpdateSpeed(Time::Delta * m_Accel, m_MinSpeed);
  GetObject()->Translate(m_Direction * (m_Speed * Time::Delta));
  if (const double scale = GetObject()->LocalScale().x; scale < 1)
    GetObject()->SetLocalScale(std::min(scale + Time::Delta, 1.0));
}

void Bullet::OnBulletMovePathSetup(const std::vector<Vec2>& positions) {
  _TargetPositions = positions;
  IndexInPath = 0;
  // An empty path makes the bullet's own place the goal, so it stays there and the list is never
  // indexed.
  TargetMove = positions.empty() ? Position() : positions.front();
  m_StateMachine.ChangeState(&BulletMoveByPath::Instance());
}

void Bullet::OnBulletMovePathRunning() {
  GetObject()->Translate(moveToTarget(TargetMove));
  if (!IsReached(Position(), TargetMove) || IndexInPath + 1 >= int(_TargetPositions.size())) return;
  TargetMove = _TargetPositions[size_t(++IndexInPath)];
}

void Bullet::OnPaintSetup(double angleStart) {
  SetAngle(angleStart);
  m_StateMachine.ChangeState(&BulletPaintState::Instance());
}

void Bullet::OnPaintRunning() {
  _timerun += Time::Delta;
  UpdateSpeed(Time::Delta * m_Accel, m_MinSpeed);
  Advance();
}

void Bullet::OnBulletState2Setup(Vec2 target, double waitIdleTime) {
  m_Direction = (target - Position()).Normalized();
  SetAngle(m_Direction.Angle());
  m_StateMachine.ChangeState(&BulletState2::Instance());
  // With a floor above 0, UpdateSpeed would hold the speed there and the wait in
  // OnBulletState2Running would never start.
  m_MinSpeed = 0;
  _WaitIdleTime = waitIdleTime;
  _IsSpeedDown = true;
  _IdleTimeRunning = 0;
}

void Bullet::OnBulletState2Running() {
  const double dt = Time::Delta;
  UpdateSpeed(_IsSpeedDown ? -dt * m_Accel : dt * m_Accel, m_MinSpeed);
  if (_IsSpeedDown && m_Speed <= 0) {
    _IdleTimeRunning += dt;
    m_Speed = 0;
    if (_IdleTimeRunning >= _WaitIdleTime) {
      _IsSpeedDown = false;
      // The speed is 0 in this step, so Advance moves nothing under the old angle before SetAngle
      // applies the new one. Restarting m_LifeTime gives the second flight its full 6 seconds,
      // however long braking and waiting took within that limit.
      m_Direction = PlayerPosition() - Position() + Vec2::Up();
      m_LifeTime = 0;
    }
  }
  Advance();
  if (!_IsSpeedDown) SetAngle(m_Direction.Angle());
  m_LifeTime += dt;
  if (m_LifeTime >= 6) Execute2();
}
