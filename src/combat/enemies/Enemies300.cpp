// The enemies with numbers from 279 on. Those whose hit points are in their guns stand in GunTowers.cpp.

#include "combat/enemies/NumberedEnemy.h"
#include "combat/entities/AIController.h"
#include "combat/entities/CharacterStates.h"
#include "combat/entities/Spline.h"
#include "combat/weapons/MainPart.h"
#include "engine/Camera.h"
#include "engine/Register.h"
#include "engine/Time.h"

// Gives the numbered enemies their rows of settings, which NumberedEnemy acts on. An attack is a
// list of steps that Enemy::Perform runs in order: charge(0.3, 0, 1) warns at guns 0 and 1, waits
// 0.3 seconds and fires both, fire() without numbers means every gun, and pause just waits. Where
// a row is not enough, a class overrides a few hooks, such as the choice of attack or the length
// of a step, and leaves the rest to its base. These classes steer the base through shared fields
// such as _EnableShot, _IsRotateGun and IsHoldingFire.
ENEMY(279, .kind = TOWER, .entry = STAY, .gate = 10.5,
      .attacks = {{charge(0.3, 0, 1), rest(0)}, {charge(0.3, 2, 3), rest(1)}}, .order = IN_TURN_AFTER_REST,
      .reading = EACH_SHOT, .speedOf = {0, 2}, .done = {0}, .turnSpeed = kAtOnce, .isHidden = true)
ENEMY(282, .x = whole(-4, 3), .y = real(5, 7), .gate = 9.5,
      .attacks = {{play("shoot"), charge(0.3, 0, 1), rest(0)}, {play("shoot"), fire(2), rest(1)}}, .order = IN_TURN,
      .reading = EACH_SHOT, .speedOf = {0, 2}, .done = {0, 1}, .turnSpeed = 2.5, .death = RING)
ENEMY(283, .x = whole(-4, 3), .y = real(4, 7), .gate = 9,
      .attacks = {{play("shoot"), fire(0, 1), rest(0)},
                  {play("shoot"), fire(2, 3), rest(1)},
                  {play("shoot"), fire(4, 5), rest(2)}},
      .order = IN_TURN, .reading = EACH_SHOT, .speedOf = {0, 2, 4}, .done = {0, 2, 4}, .death = RING)
ENEMY(284, .y = real(4, 7), .gate = 9,
      .attacks = {{fire(0), play("shoot"), rest(0)},
                  {fire(1), play("shoot"), rest(1)},
                  {fire(2, 3), prefire(2, 3), rest(2)}},
      .order = IN_TURN, .reading = EACH_SHOT, .speedOf = {0, 1, 2}, .done = {0, 1}, .death = RING)
ENEMY(286, .kind = TOWER, .entry = STAY, .gate = 9.5, .attacks = {{fire(0, 1), rest(0)}}, .speedOf = {0}, .done = {0},
      .turnSpeed = 3, .turning = BETWEEN_SHOTS, .death = RING, .isHidden = true)

ENEMY(302, .x = whole(-4, 3), .y = real(5, 7), .gate = 9.5,
      .attacks = {{play("shoot"), fire(0, 1), rest(0)}, {play("shoot"), fire(2, 3), rest(1)}}, .order = IN_TURN,
      .reading = EACH_SHOT, .speedOf = {0, 2}, .done = {0, 2}, .start = "pre_idle", .death = PLAIN, .scale = {0.8, 0.8})

// Stands still for its burst.
class Enemy303 : public NumberedEnemy {
 public:
  FIELDS(NumberedEnemy)
  ROW(.x = whole(-4, 3), .y = real(5, 7), .gate = 9.5,
      .attacks = {{charge(0.3, 0), play("shoot"), rest(0)},
                  {prefire(1), pause(0.3), play("shoot"), fire(1), pause(0.2), fire(1), pause(0.2), fire(1), pause(0.2),
                   rest(1)}},
      .order = IN_TURN, .reading = EACH_SHOT, .speedOf = {0, 1}, .done = {0, 1}, .death = RING, .scale = {0.8, 0.8})

  void OnMovePathRunning() override {
    // The base step along the path is left out only while _EnableShot is false and _IndexAttack is
    // 1, which is the second attack of the row, the burst. During the first attack the enemy keeps
    // moving. The burst takes 0.3 seconds of warning and three pauses of 0.2, so 0.9 seconds
    // before its rest. If the attacks of the row change places, the 1 here has to change with
    // them.
    if (_EnableShot || _IndexAttack != 1) NumberedEnemy::OnMovePathRunning();
  }
};
REGISTER(Enemy303)

ENEMY(304, .x = whole(-4, 3), .y = real(5, 7), .gate = 9.5,
      .attacks = {{play("shoot"), fire(0, 1), rest(0)}, {play("shoot"), fire(2, 3, 4, 5, 6), rest(1)}},
      .order = IN_TURN, .reading = EACH_SHOT, .speedOf = {0, 2}, .done = {0, 2}, .turnSpeed = 2, .death = RING,
      .scale = {0.8, 0.8})
ENEMY(305, .kind = TOWER, .entry = STAY, .gate = 9.3, .attacks = {{fire(), rest(0)}}, .speedOf = {0}, .done = {0},
      .death = RING, .scale = {0.9, 0.9}, .isHidden = true)

// Its guns wheel inwards from the side on which it stands.
class Enemy306 : public NumberedEnemy {
 public:
  // At 12 a full turn takes 30 seconds. Keep it positive: OnRunning chooses the sign from the
  // side, so a negative number would reverse the turn on both sides.
  double _SpeedRotate = 12; // degrees a second
  FIELDS(NumberedEnemy, _SpeedRotate)
  ROW(.kind = TOWER, .entry = STAY, .gate = 9.5, .attacks = {{fire(), rest(0)}}, .speedOf = {0}, .done = {0},
      .death = RING, .scale = {0.9, 0.9}, .isHidden = true)

  void OnRunning() override {
    NumberedEnemy::OnRunning();
    // Rotate gets a step and not an angle: with 12 degrees a second and a frame of 0.02 seconds it
    // is 0.24 degrees, so the pace does not depend on the frame rate. The sign is taken from x
    // anew in each frame, positive on the right half and at exactly 0, negative on the left.
    // Without a GunTransform nothing is turned here.
    if (GunTransform) GunTransform->Rotate(Time::Delta * (Position().x >= 0 ? _SpeedRotate : -_SpeedRotate));
  }
};
REGISTER(Enemy306)

ENEMY(314, .x = whole(-4, 3), .y = real(5, 7), .gate = 8,
      .attacks = {{charge(0.3, 0), rest(0)}, {charge(0.3, 1), rest(1)}, {charge(0.3, 2), rest(2)}}, .order = IN_TURN,
      .reading = EACH_SHOT, .speedOf = {0, 1, 2}, .done = {0, 1, 2}, .death = RING)
ENEMY(315, .x = whole(-4, 3), .y = real(5, 7), .gate = 8, .attacks = {{fire(0, 1, 2), rest(0)}, {fire(3), rest(1)}},
      .order = IN_TURN, .reading = EACH_SHOT, .speedOf = {0, 3}, .done = {0, 3}, .turnSpeed = 1.5, .death = RING)
ENEMY(316, .x = whole(-4, 3), .y = real(5, 7), .gate = 8, .attacks = {{fire(0, 1, 2), rest(0)}, {fire(3), rest(1)}},
      .order = IN_TURN, .reading = EACH_SHOT, .speedOf = {0, 3}, .done = {0, 3})
ENEMY(317, .kind = TOWER, .entry = STAY, .gate = 9, .attacks = {{charge(0.3), rest(0)}}, .speedOf = {0}, .done = {0},
      .death = RING, .isHidden = true)
ENEMY(318, .kind = TOWER, .entry = STAY, .gate = 9, .attacks = {{fire(0), rest(0)}}, .speedOf = {0}, .done = {0},
      .turnSpeed = 3, .turning = BETWEEN_SHOTS, .death = RING, .isHidden = true)

ENEMY(321, .y = real(3.5, 6.5),
      .attacks = {{play("shoot"), charge(0.3, 0), rest(0)}, {play("shoot"), charge(0.3, 1, 2), rest(1)}},
      .order = IN_TURN_FROM_SECOND, .reading = EACH_SHOT, .speedOf = {0, 1}, .done = {0, 1}, .death = RING,
      .scale = {0.65, 0.65})
ENEMY(322, .y = real(3.5, 6.5), .gate = 8, .attacks = {{play("shoot"), fire(0), prefire(0), rest(0)}},
      .reading = EACH_ENTRY, .speedOf = {0}, .done = {0}, .death = RING, .scale = {0.8, 0.8})

// Has three guns and uses the one that its template says.
class Enemy323 : public NumberedEnemy {
 public:
  // ChooseAttack returns it unchanged as the place of the attack in the row, counted from 0, so it
  // must stay between 0 and 2. With 1 the enemy plays its clip, charges gun 1 for 0.3 seconds,
  // fires it and rests.
  size_t index = 0;
  FIELDS(NumberedEnemy, index)
  ROW(.y = real(3.5, 6.5),
      .attacks = {{play("shoot"), charge(0.3, 0), rest(0)},
                  {play("shoot"), charge(0.3, 1), rest(1)},
                  {play("shoot"), charge(0.3, 2), rest(2)}},
      .reading = EACH_SHOT, .speedOf = {0, 1, 2}, .done = {0}, .scale = {0.6, 0.6})

  size_t ChooseAttack() override { return index; }
};
REGISTER(Enemy323)

ENEMY(324, .kind = TOWER, .entry = STAY, .gate = 9, .attacks = {{fire(0), rest(0)}, {fire(1), rest(1)}},
      .order = IN_TURN, .reading = EACH_SHOT, .speedOf = {0, 1}, .done = {0}, .death = RING, .scale = {0.7, 0.7},
      .isHidden = true, .dash = 6)
ENEMY(325, .kind = TOWER, .entry = STAY, .gate = 9.5, .attacks = {{fire(0), rest(0)}}, .speedOf = {0}, .done = {0},
      .turnSpeed = kAtOnce, .turning = BETWEEN_SHOTS, .death = RING, .scale = {0.8, 0.8}, .isHidden = true, .dash = 7)

ENEMY(334, .y = real(3.5, 6.5), .gate = 9, .attacks = {{charge(0.3, 0), rest(0)}, {charge(0.3, 1), rest(1)}},
      .order = IN_TURN_AFTER_REST, .reading = EACH_SHOT, .speedOf = {0, 1}, .done = {0}, .death = RING,
      .scale = {0.7, 0.7})
ENEMY(335, .y = real(3.5, 6.5), .gate = 9,
      .attacks = {{fire(0), play("shoot"), rest(0)}, {charge(0.3, 1, 2), play("shoot"), rest(1)}},
      .order = IN_TURN_AFTER_REST, .reading = EACH_SHOT, .speedOf = {0, 1}, .done = {0}, .death = RING,
      .scale = {0.7, 0.7})
ENEMY(336, .y = real(3.5, 7), .gate = 9, .attacks = {{charge(0.3, 0), rest(0)}, {charge(0.3, 1, 2), rest(1)}},
      .order = IN_TURN_AFTER_REST, .reading = EACH_SHOT, .speedOf = {0, 1}, .done = {0}, .start = "idle", .death = RING,
      .scale = {0.7, 0.7})

ENEMY(337, .kind = TOWER, .entry = STAY, .gate = 9, .attacks = {{fire(0), rest(0)}, {fire(1), rest(1)}},
      .order = IN_TURN, .reading = EACH_SHOT, .speedOf = {0, 1}, .done = {0}, .death = RING, .scale = {0.7, 0.7},
      .isHidden = true, .dash = 6)
ENEMY(338, .kind = TOWER, .entry = STAY, .gate = 9, .attacks = {{fire(0), rest(0)}}, .reading = EACH_SHOT,
      .speedOf = {0}, .done = {0}, .turnSpeed = 4, .death = RING, .scale = {0.7, 0.7}, .isHidden = true, .dash = 6)
ENEMY(339, .x = whole(-4, 3), .y = real(4, 7), .gate = 9,
      .attacks = {{play("shoot"), charge(0.2, 0), rest(0)},
                  {play("shoot2"), charge(0.2, 1, 2), rest(1)},
                  {play("shoot2"), charge(0.2, 3), rest(2)}},
      .order = IN_TURN, .reading = EACH_SHOT, .speedOf = {0, 1, 3}, .done = {0, 1}, .death = RING,
      .scale = {0.75, 0.75})
ENEMY(340, .x = whole(-4, 3), .y = real(4, 7), .gate = 9,
      .attacks = {{play("shoot"), charge(0.2, 0), rest(0)},
                  {play("shoot"), charge(0.2, 1, 2), rest(1)},
                  {play("shoot"), charge(0.2, 3, 4), rest(2)}},
      .order = IN_TURN, .reading = EACH_SHOT, .speedOf = {0, 1, 3}, .done = {0, 1}, .turnSpeed = 3, .death = RING,
      .scale = {0.9, 0.9})
ENEMY(341, .x = whole(-4, 3), .y = real(4, 7), .gate = 9,
      .attacks = {{play("shoot"), fire(1, 2), pause(0.4), fire(0), rest(0)}}, .reading = EACH_SHOT, .speedOf = {1},
      .done = {0}, .turnSpeed = 2, .turning = WHILE_SHOOTING, .death = RING, .scale = {0.85, 0.85})
ENEMY(342, .kind = TOWER, .entry = STAY, .gate = 9,
      .attacks = {{play("shoot"), charge(0.2, 0), rest(0)}, {play("shoot"), charge(0.2, 1), rest(0)}}, .order = IN_TURN,
      .speedOf = {0}, .done = {0, 1}, .turnSpeed = 4, .death = RING, .scale = {1.1, 1.1}, .isHidden = true)
ENEMY(343, .kind = TOWER, .entry = STAY, .gate = 9, .attacks = {{play("shoot"), charge(0.3, 0), rest(0)}},
      .speedOf = {0}, .done = {0}, .turnSpeed = 4, .death = RING, .isHidden = true)

ENEMY(353, .x = whole(-4, 3), .y = real(4, 7), .gate = 9, .attacks = {{play("shoot"), fire(0), rest(0)}},
      .reading = NEVER, .done = {0}, .death = RING)
ENEMY(354, .x = whole(-4, 3), .y = real(4, 7), .gate = 9,
      .attacks = {{play("shoot"), pause(0.1), fire(0), rest(0)}, {play("shoot"), pause(0.1), fire(1), rest(1)}},
      .order = IN_TURN, .reading = EACH_SHOT, .speedOf = {0, 1}, .done = {0, 1}, .death = RING)
ENEMY(355, .x = whole(-4, 3), .y = real(4, 7), .gate = 9,
      .attacks = {{play("shoot"), pause(0.1), fire(0, 1), rest(0)}, {play("shoot"), pause(0.1), fire(2, 3), rest(1)}},
      .order = IN_TURN, .reading = EACH_SHOT, .speedOf = {0, 2}, .done = {0, 1}, .death = RING)
ENEMY(356, .kind = TOWER, .entry = STAY, .gate = 9, .attacks = {{play("shoot"), fire(0), rest(0)}}, .speedOf = {0},
      .done = {0}, .turnSpeed = 3.2, .death = RING, .scale = {0.95, 0.95}, .isHidden = true)
ENEMY(357, .kind = TOWER, .entry = STAY, .gate = 9,
      .attacks = {{play("shoot"), charge(0.2, 0), rest(0)}, {play("shoot"), charge(0.2, 1), rest(0)}}, .order = IN_TURN,
      .speedOf = {0}, .done = {0, 1}, .death = RING, .isHidden = true)

ENEMY(368, .x = whole(-4, 3), .y = real(2, 6.5), .gate = 9,
      .attacks = {{play("shoot"), pause(0.2), fire(0), rest(0)}, {play("shoot"), pause(0.2), fire(1, 2), rest(1)}},
      .order = IN_TURN, .reading = EACH_SHOT, .speedOf = {0, 2}, .done = {0, 2}, .death = RING)
ENEMY(369, .x = whole(-4, 3), .y = real(2, 6.5), .gate = 9,
      .attacks = {{pause(0.2), fire(0), pause(0.2), fire(1), rest(0)}, {pause(0.2), fire(2), rest(1)}},
      .order = IN_TURN, .reading = EACH_SHOT, .speedOf = {0, 2}, .done = {0, 2}, .death = RING)

// Holds its aim for a moment when it fires.
class Enemy370 : public NumberedEnemy {
 public:
  FIELDS(NumberedEnemy)
  ROW(.x = whole(-4, 3), .y = real(2, 6.5), .gate = 9, .attacks = {{pause(0.2), fire(0, 1), pause(kHold), rest(0)}},
      .reading = EACH_ENTRY, .speedOf = {0}, .done = {0}, .turnSpeed = 5, .turning = WHEN_FIRING, .death = RING)

  void RotateByPlayer(Object* hull, double speed) override {
    // Leaving out the call freezes the hull at its last angle. The flag is raised again in
    // SecondsOf, when the rest begins.
    if (_IsRotateGun) NumberedEnemy::RotateByPlayer(hull, speed);
  }

 private:
  // The row spends this time in a pause of its own and SecondsOf takes it off the rest, so both
  // places must use the same constant. Otherwise a longer hold would also slow down the rate of
  // fire.
  static constexpr double kHold = 0.15;
  // Has a side effect besides its result: the rest step lets the aim go. Perform asks for the
  // length of a step once, as the step begins, so the flag rises just when the hold is over. A
  // further call from elsewhere would release the aim too early.
  double SecondsOf(const Step& step) override {
    const double seconds = NumberedEnemy::SecondsOf(step);
    if (step.kind != Step::REST) return seconds;
    _IsRotateGun = true;
    // The hold has already used up part of the rest. With a rest of 2 seconds the enemy waits 0.15
    // and then 1.85, which keeps the interval at 2. A rest shorter than the hold gives a negative
    // number, and Perform then goes on without waiting.
    return seconds - kHold;
  }
};
REGISTER(Enemy370)

// The same shots behind three different gestures.
ENEMY(371, .kind = TOWER, .entry = STAY, .gate = 9,
      .attacks = {{play("shoot"), pause(0.45), fire(), prefire(), pause(0.5), play("idle"), rest(0)},
                  {play("shoot2"), pause(0.45), fire(), prefire(), pause(0.5), play("idle"), rest(0)},
                  {play("shoot3"), pause(0.45), fire(), prefire(), pause(0.5), play("idle"), rest(0)}},
      .speedOf = {0}, .done = {0}, .death = RING, .isHidden = true)
ENEMY(372, .kind = TOWER, .entry = STAY, .gate = 9, .attacks = {{fire(0), rest(0)}}, .speedOf = {0}, .done = {0},
      .turnSpeed = 2.5, .turning = WHEN_FIRING, .death = RING, .isHidden = true)
ENEMY(378, .x = whole(-4, 3), .y = real(2, 6.5), .gate = 9, .done = {0, 1}, .turnSpeed = 3, .turning = WHEN_FIRING,
      .death = RING)
ENEMY(379, .x = whole(-4, 3), .y = real(2, 6.5), .gate = 9, .done = {0}, .death = RING)
ENEMY(380, .x = whole(-4, 3), .y = real(2, 6.5), .gate = 9, .done = {0, 2}, .turnSpeed = 3, .turning = WHEN_FIRING,
      .death = RING, .guns = 3)
ENEMY(382, .kind = TOWER, .entry = STAY, .gate = 9, .attacks = {{charge(0.3, 0), rest(0)}}, .speedOf = {0}, .done = {0},
      .turnSpeed = 3, .turning = WHEN_FIRING, .death = RING, .isHidden = true)

// Leaves its path while it reloads, and leaps from place to place.
class Enemy392 : public NumberedEnemy {
 public:
  FIELDS(NumberedEnemy)
  ROW(.y = real(2.5, 6), .gate = 8.2, .attacks = {{fire(0), pause(0.5), fire(1), rest(0)}, {fire(2), rest(1)}},
      .order = IN_TURN, .reading = EACH_SHOT, .speedOf = {0, 2}, .done = {0}, .death = RING)

  void Battlecry() override {
    // Enemies come out of a pool, and one that was taken away in the middle of a leap may still
    // carry the -1. Without this line OnRunning would then return early in each frame and the
    // enemy would not leap again.
    timeFastMove = 0;
    NumberedEnemy::Battlecry();
  }

  // Counts the time since the last leap and starts the next one after 1.5 seconds, but not while
  // _EnableShot is true. The count goes on meanwhile, so an enemy that is already 2 seconds past
  // its last leap jumps in the first frame in which the flag is false.
  void OnRunning() override {
    NumberedEnemy::OnRunning();
    // Checked after the base call, which may itself have ended the enemy or sent it away. A leap
    // at that point would put a leaving enemy back into the waiting state.
    if (timeFastMove < 0 || IsDeactive() || m_StateMachine.isInState(CharacterMoveOutState::Instance())) return;
    timeFastMove += Time::Delta;
    if (timeFastMove >= 1.5 && !_EnableShot) FastMove();
  }

 private:
  // Flies to a random place at a steady pace. The timer and the hold on fire that are set here are
  // set back when the flight ends; otherwise the enemy would start no more shots and no more
  // leaps.
  void FastMove() {
    constexpr double kSpeed = 10;
    // The waiting state keeps the movement along the path from working against MoveTo.
    m_StateMachine.ChangeState(CharacterWaitState::Instance());
    timeFastMove = -1;
    // Stops OnWeaponRunning from reloading the guns and starting shots. An attack already under
    // way is not stopped by it, since Perform does not look at this flag.
    IsHoldingFire = true;
    // The height is counted from the camera, the width from the middle of the world. With the
    // camera at y 100 the target lies between 99 and 106.5. It is fixed when the leap starts and
    // does not follow the camera during the flight.
    const Vec2 target{RandomFloat(-3.5, 3.5), Camera::Position().y + RandomFloat(-1, 6.5)};
    // The time comes from the distance, which makes long and short leaps equally fast: 5 units at
    // a speed of 10 take half a second.
    MoveTo(GetObject(), target, Vec2::Distance(Position(), target) / kSpeed).OnEnd([this] {
      IsHoldingFire = false; // the shot that it has interrupted goes on, and lets the next one begin
      timeFastMove = 0;
    });
  }

  double timeFastMove = 0; // since the last leap; below 0 during one
};
REGISTER(Enemy392)

ENEMY(393, .y = whole(3, 5), .gate = 8, .attacks = {{fire(0, 1), rest(0)}}, .speedOf = {0}, .done = {0})
ENEMY(394, .y = real(2.5, 6), .gate = 8, .attacks = {{fire(0, 1), rest(0)}}, .speedOf = {0}, .done = {0},
      .turnSpeed = 4, .death = RING)
ENEMY(395, .kind = TOWER, .entry = STAY, .gate = 8.7, .attacks = {{fire(0), rest(0)}}, .speedOf = {0}, .done = {0},
      .turnSpeed = 3, .turning = WHEN_FIRING, .death = RING)
ENEMY(396, .kind = TOWER, .entry = STAY, .gate = 8.6, .attacks = {{charge(0.2, 0, 1, 2, 3), rest(0)}}, .speedOf = {0},
      .done = {0}, .death = RING)

// For what only looks like an enemy.
class Enemy381 : public Component {
 public:
  // It is a bare Component and no Enemy, so Get<Enemy>() does not find it. PrepareEnemy would log
  // an object that has only this and give it back to the pool, and a medium enemy that touches one
  // counts it as SMALL and keeps its place.
  FIELDS(Component)
};
REGISTER(Enemy381)
