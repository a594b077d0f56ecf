// The enemies with numbers from 201 to 277.

#include "combat/enemies/NumberedEnemy.h"
#include "combat/entities/AIController.h"
#include "combat/entities/CharacterStates.h"
#include "combat/entities/IngameEntityManager.h"
#include "combat/entities/Spline.h"
#include "combat/weapons/MainPart.h"
#include "data/GameData.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayMode.h"

// In these rows an inner pair of braces is one attack, with its steps in order. The rest numbers
// line up with .speedOf: in enemy 202, guns 2 and 3 are followed by rest(1), and position 1 of
// .speedOf holds 2. A change of gun numbers means looking at .speedOf and .done as well.
ENEMY(201, .y = real(4, 6), .gate = 9, .attacks = {{play("shoot"), fire(0, 1), prefire(0, 1), rest(0)}}, .speedOf = {0},
      .done = {0}, .turnSpeed = kAtOnce, .death = RING, .scale = {0.75, 0.75})
ENEMY(202, .y = real(4.5, 7.5), .attacks = {{fire(0, 1), play("shoot"), rest(0)}, {fire(2, 3), play("shoot"), rest(1)}},
      .speedOf = {0, 2}, .done = {0, 2}, .scale = {0.75, 0.75})
ENEMY(203, .x = kOwn, .y = real(5, 7),
      .attacks = {{fire(0, 1), play("shoot"), rest(0)}, {fire(2, 3), play("shoot"), rest(1)}}, .speedOf = {0, 2},
      .done = {0, 2}, .death = RING, .scale = {0.75, 0.75})
ENEMY(204, .kind = TOWER, .entry = STAY, .gate = 8.6, .attacks = {{charge(0.3, 0, 1), rest(0)}}, .speedOf = {0},
      .done = {0}, .turnSpeed = 2.5, .turning = BETWEEN_SHOTS)
ENEMY(205, .y = real(5, 7.5), .gate = 8.6,
      .attacks = {{fire(0), play("shoot"), rest(0)},
                  {fire(1), play("shoot"), rest(1)},
                  {fire(2), play("shoot"), rest(2)}},
      .speedOf = {0, 1, 2}, .done = {0, 1, 2})
ENEMY(206, .y = real(5.5, 7.8),
      .attacks = {{fire(0), play("shoot"), rest(0)},
                  {fire(1), play("shoot"), rest(1)},
                  {fire(2), play("shoot"), rest(2)}},
      .speedOf = {0, 1, 2}, .done = {0, 1, 2})
ENEMY(207, .y = real(5, 7.5),
      .attacks = {{fire(0), play("shoot"), rest(0)},
                  {fire(1), play("shoot"), rest(1)},
                  {fire(2), play("shoot"), rest(2)}},
      .reading = EACH_SHOT, .speedOf = {0, 1, 2}, .done = {0, 1, 2}, .death = RING)
ENEMY(208, .kind = TOWER, .entry = STAY, .gate = 10,
      .attacks = {{prefire(0), pause(0.3), play("shoot"), fire(0), rest(0)},
                  {prefire(1), pause(0.3), play("shoot"), fire(1), rest(1)}},
      .speedOf = {0, 1}, .done = {0, 1}, .turnSpeed = kAtOnce)
ENEMY(209, .kind = TOWER, .entry = STAY, .gate = 10, .attacks = {{play("shoot"), fire(0), rest(0)}}, .speedOf = {0},
      .done = {0}, .turnSpeed = 1.9)

ENEMY(216, .kind = TOWER, .entry = STAY, .gate = 9.5, .attacks = {{charge(0.3, 0, 1), rest(0)}}, .speedOf = {0},
      .done = {0}, .death = RING)
ENEMY(217, .kind = TOWER, .entry = STAY, .gate = 9,
      .attacks = {{fireEffect(0, 1, 2), pause(0.2), fire(0, 1, 2), rest(0)}}, .speedOf = {0}, .done = {0},
      .death = RING, .scale = {0.8, 0.8})
ENEMY(220, .kind = TOWER, .entry = STAY, .gate = 10, .attacks = {{fire(0), rest(0)}}, .speedOf = {0}, .done = {0},
      .isHidden = true)

// Its guns keep sliding apart and together once it can be hit.
class Enemy221 : public NumberedEnemy {
 public:
  FIELDS(NumberedEnemy, GunAnim)
  ROW(.kind = TOWER, .entry = STAY, .gate = 9.7, .attacks = {{charge(0.3, 0, 1, 2, 3), rest(0)}}, .speedOf = {0},
      .done = {0}, .death = RING, .isHidden = true)

  void OnWeaponRunning() override {
    NumberedEnemy::OnWeaponRunning();
    // The enabled collider is taken as the sign that the enemy can be hit. As this runs again and
    // again, the IsPlaying test keeps the slide from being started anew each time.
    if (m_Collider->IsEnabled() && !GunAnim->IsPlaying()) GunAnim->Play("Slide", true);
  }
  void OnStartDead() override {
    // Stopped before the base starts the death, so the guns don't go on sliding through it.
    GunAnim->Stop();
    NumberedEnemy::OnStartDead();
  }

 private:
  Ref<Animator> GunAnim;
};
REGISTER(Enemy221)

ENEMY(222, .y = real(3.5, 6.5), .gate = 9,
      .attacks = {{play("shoot"), charge(0.3, 0, 1), rest(0)}, {play("shoot"), fire(2), rest(1)}},
      .order = IN_TURN_FROM_SECOND, .reading = EACH_SHOT, .speedOf = {0, 2}, .done = {0, 2})
ENEMY(223, .y = real(3.5, 6.5), .gate = 9.5,
      .attacks = {{play("shoot"), charge(0.3, 0), rest(0)},
                  {play("shoot"), charge(0.3, 1, 2), rest(1)},
                  {play("shoot"), charge(0.3, 3, 4), rest(2)}},
      .order = IN_TURN_FROM_SECOND, .reading = EACH_SHOT, .speedOf = {0, 1, 3}, .done = {0, 1, 3}, .scale = {0.7, 0.7})
ENEMY(224, .y = real(3.5, 6.5), .gate = 9.5, .attacks = {{charge(0.3, 0), rest(0)}, {charge(0.3, 1, 2), rest(1)}},
      .order = IN_TURN_FROM_SECOND, .reading = EACH_SHOT, .speedOf = {0, 1}, .done = {0, 1}, .scale = {0.7, 0.7})
ENEMY(225, .y = real(3.5, 6.5), .gate = 9.5,
      .attacks = {{play("shoot"), fire(0), rest(0)},
                  {play("shoot"), fire(1, 2), rest(1)},
                  {play("shoot"), fire(3), rest(2)}},
      .reading = EACH_SHOT, .speedOf = {0, 1, 3}, .done = {0, 1, 3}, .turnSpeed = kAtOnce, .death = RING,
      .scale = {0.7, 0.7})
ENEMY(226, .x = real(-2.5, 2.5), .y = real(4, 6.5), .gate = 9,
      .attacks = {{play("shoot"), fire(0, 1), prefire(0, 1), rest(0)}, {play("shoot"), fire(2, 3), rest(1)}},
      .reading = EACH_SHOT, .speedOf = {0, 2}, .done = {0, 2}, .death = RING)

ENEMY(227, .x = real(-2.5, 2.5), .y = real(5, 7.5), .gate = 9,
      .attacks = {{play("shoot"), fire(0, 1), rest(0)}, {play("shoot"), fire(2, 3), rest(1)}}, .reading = EACH_SHOT,
      .speedOf = {0, 2}, .done = {0, 2})
ENEMY(228, .kind = TOWER, .entry = STAY, .gate = 9.5, .attacks = {{play("shoot"), fire(0), rest(0)}}, .speedOf = {0},
      .done = {0}, .turnSpeed = kAtOnce, .turning = BETWEEN_SHOTS, .death = RING, .scale = {0.8, 0.8}, .isHidden = true)
ENEMY(229, .kind = TOWER, .entry = STAY, .gate = 10,
      .attacks = {{prefire(0, 1), pause(0.2), play("shoot"), fire(0, 1), rest(0)}}, .speedOf = {0}, .done = {0},
      .turnSpeed = kAtOnce, .scale = {0.8, 0.8}, .isHidden = true)

// Waits at one side of the screen.
class Enemy231 : public NumberedEnemy {
 public:
  FIELDS(NumberedEnemy)
  ROW(.entry = APPEAR, .y = real(8, 8), .gate = 9, .attacks = {{fire(0), play("shoot"), rest(0)}}, .speedOf = {0},
      .done = {0})

  void OnStartAppear() override {
    // The base goes first: x is replaced below, but y is only lowered from the value already
    // there.
    NumberedEnemy::OnStartAppear();
    m_AppearingOffsetPos.x = RandomInt(0, 2) == 0 ? -3.8 : 3.8;
    int twins = 0;
    // Looks at the living enemies of this class other than itself. Each one found puts this enemy
    // on the side opposite to it, so the last in the list decides, and the random side stands only
    // if there is none. With one at 3.8, this one goes to -3.8.
    for (IngameObject* other : IngameEntityManager::Instance()->GetAllEnemyByType(::IngameType::ENEMY)) {
      const Enemy231* twin = other->As<Enemy231>();
      if (!twin || twin == this || other->IsDead()) continue;
      m_AppearingOffsetPos.x = -twin->m_AppearingOffsetPos.x; // takes the other side
      ++twins;
    }
    // The division is of whole numbers: 0 or 1 others keep the height, 2 or 3 lower it by 2.5, and
    // 4 lower it by 5. Dividing by 2.0 would already move the second enemy down by 1.25.
    m_AppearingOffsetPos.y -= 2.5 * (twins / 2); // a third one stands below
  }

  void OnAppearing() override {
    NumberedEnemy::OnAppearing();
    // The place is counted from the camera on each call, as the view may move during the flight.
    // What follows waits for the arrival, and the state changes last, so the wait state begins
    // with fire released and the slow speed set.
    if (!StepTowards(Camera::Position() + m_AppearingOffsetPos)) return;
    IsInSideCamera = true;
    IsHoldingFire = false;
    m_Speed = 0.3;
    m_StateMachine.ChangeState(CharacterWaitState::Instance());
  }

  void OnShootDoneEvent() override {
    // The base's handler isn't called, so its reaction to the end of a shot is replaced: gun 0 is
    // told to stop, and the idle animation takes over.
    if (MainPart* gun = Gun(0)) gun->StopFire();
    Play("idle2");
  }
};
REGISTER(Enemy231)

ENEMY(243, .y = real(3.5, 6.5), .gate = 9.5,
      .attacks = {{play("shoot"), fire(0), prefire(0), rest(0)}, {play("shoot"), fire(1, 2), prefire(1, 2), rest(1)}},
      .reading = EACH_SHOT, .speedOf = {0, 1}, .done = {0, 1}, .death = RING, .scale = {0.8, 0.8})
ENEMY(244, .y = real(3.5, 6.5), .gate = 9.5,
      .attacks = {{play("shoot"), fire(0), rest(0)}, {play("shoot"), fire(1, 2), rest(1)}}, .reading = EACH_SHOT,
      .speedOf = {0, 1}, .done = {0, 1}, .turnSpeed = kAtOnce, .scale = {0.7, 0.75})
ENEMY(245, .y = real(3.5, 6.5), .gate = 9.5, .attacks = {{charge(0.3, 0, 1), play("shoot"), rest(0)}},
      .reading = EACH_SHOT, .speedOf = {0}, .done = {0}, .death = RING, .scale = {0.7, 0.7})
ENEMY(246, .kind = TOWER, .entry = STAY, .gate = 9.5, .attacks = {{fire(0), rest(0)}}, .reading = EACH_ENTRY,
      .speedOf = {0}, .death = RING, .scale = {0.85, 0.85})
ENEMY(247, .kind = TOWER, .entry = STAY, .gate = 9.5, .attacks = {{fire(0), prefire(0), play("shoot"), rest(0)}},
      .reading = EACH_ENTRY, .speedOf = {0}, .done = {0}, .scale = {0.85, 0.85})
ENEMY(249, .y = real(3.5, 6.5), .gate = 9.5, .attacks = {{charge(0.3, 0), rest(0)}, {charge(0.3, 1), rest(1)}},
      .reading = EACH_SHOT, .speedOf = {0, 1}, .done = {0, 1}, .death = RING, .scale = {0.7, 0.7})
ENEMY(250, .y = real(3.5, 6.5), .gate = 9.5,
      .attacks = {{play("shoot"), charge(0.3, 0, 1), rest(0)}, {play("shoot"), charge(0.3, 2, 3), rest(1)}},
      .order = IN_TURN, .reading = EACH_SHOT, .speedOf = {0, 2}, .done = {0, 2}, .death = RING, .scale = {0.7, 0.7})

// Its three attacks take turns from a random one.
class Enemy251 : public NumberedEnemy {
 public:
  FIELDS(NumberedEnemy)
  ROW(.y = real(3.5, 6.5), .gate = 9.3,
      .attacks = {{charge(0.3, 0), rest(0)}, {charge(0.3, 1), rest(1)}, {charge(0.3, 2, 3), rest(2)}},
      .order = IN_TURN_AFTER_REST, .reading = EACH_SHOT, .speedOf = {0, 1, 2}, .done = {0, 1, 2}, .death = RING,
      .scale = {0.7, 0.7})

  void Battlecry() override {
    // The 3 is the number of attacks in the row and has to change with it. The draw comes before
    // the base's Battlecry, so whatever the base starts there already finds the new index.
    _IndexAttack = RandomInt(0, 3);
    NumberedEnemy::Battlecry();
  }
};
REGISTER(Enemy251)

ENEMY(258, .kind = TOWER, .entry = STAY, .gate = 9, .attacks = {{fire(0, 1, 2, 3), play("shoot"), rest(0)}},
      .reading = NEVER, .done = {0}, .death = RING)
ENEMY(259, .kind = TOWER, .entry = STAY, .gate = 9, .attacks = {{play("shoot"), fire(0), prefire(0), rest(0)}},
      .reading = EACH_ENTRY, .speedOf = {0}, .done = {0}, .turnSpeed = 3, .turning = BETWEEN_SHOTS, .death = RING)
ENEMY(263, .y = real(3.5, 6.5), .gate = 8.7,
      .attacks = {{play("shoot"), charge(0.3, 0), rest(0)},
                  {play("shoot"), charge(0.3, 1, 2), rest(1)},
                  {play("shoot"), charge(0.3, 3, 4), rest(2)}},
      .order = IN_TURN, .reading = EACH_SHOT, .speedOf = {0, 1, 3}, .done = {0, 1, 3}, .death = RING)
ENEMY(264, .y = real(3.5, 6.5),
      .attacks = {{play("shoot"), charge(0.3, 0), rest(0)},
                  {play("shoot"), charge(0.3, 1, 2), rest(1)},
                  {play("shoot"), charge(0.3, 3, 4), rest(2)}},
      .order = IN_TURN, .reading = EACH_SHOT, .speedOf = {0, 1, 3}, .done = {0, 1, 3}, .death = RING)

// Opens first. Its shots aren't held back meanwhile, so the first one comes twice.
class Enemy266 : public NumberedEnemy {
 public:
  FIELDS(NumberedEnemy)
  ROW(.kind = TOWER, .entry = STAY, .gate = 8.7, .attacks = {{charge(0.3, 0), rest(0)}}, .reading = EACH_ENTRY,
      .speedOf = {0}, .done = {0}, .calm = "idle2", .start = "idle1", .scale = {0.7, 0.7})

  void Battlecry() override {
    // Closed again on each Battlecry, so the opening is played anew if the enemy is started a
    // second time.
    IsOpen = false;
    NumberedEnemy::Battlecry();
  }

  void OnWeaponRunning() override {
    // The base takes over when the enemy is already open, holds its fire or is out of view. The
    // margin of 8.7 is the same as .gate, and the two should stay equal. IsOpen is set before the
    // routine starts, or the next call would start another one.
    if (IsOpen || IsHoldingFire || IsOutCamera(8.7)) return NumberedEnemy::OnWeaponRunning();
    IsOpen = true;
    Start(OpenAndShoot());
  }

 private:
  Routine OpenAndShoot() {
    // Runs over several frames: the animation gets 0.7 seconds, then an attack is run directly,
    // without going through OnWeaponRunning. The code after the wait uses this enemy, so it has to
    // exist until then.
    Play("idle2");
    co_await Seconds(0.7);
    co_await ShotBehaviour();
  }
  bool IsOpen = false;
};
REGISTER(Enemy266)

ENEMY(269, .y = real(3.5, 6.5), .gate = 8,
      .attacks = {{play("shoot"), charge(0.3, 0), rest(0)}, {play("shoot"), charge(0.3, 1, 2), rest(1)}},
      .order = IN_TURN, .reading = EACH_SHOT, .speedOf = {0, 1}, .done = {0, 1}, .turnSpeed = 2, .death = RING)
ENEMY(270, .y = real(3.5, 6.5), .gate = 8.3,
      .attacks = {{play("shoot"), fire(0), rest(0)}, {play("shoot"), fire(1, 2), rest(1)}}, .order = IN_TURN,
      .reading = EACH_SHOT, .speedOf = {0, 1}, .done = {0, 1}, .turnSpeed = 2)

// Leaves its path every few seconds to dive at the ship, and goes back.
class Enemy271 : public NumberedEnemy {
 public:
  FIELDS(NumberedEnemy)
  ROW(.y = real(3.5, 6.5), .gate = 8,
      .attacks = {{play("shoot"), charge(0.3, 0), rest(0)}, {play("shoot"), charge(0.3, 1), rest(1)}},
      .reading = EACH_SHOT, .speedOf = {0, 1}, .done = {0, 1}, .turnSpeed = 2)

  void Battlecry() override {
    // Back to the path with the clock at 0, so a dive that was cut short doesn't go on after a new
    // start.
    _TimeRun = 0;
    m_Phase = ON_PATH;
    NumberedEnemy::Battlecry();
  }

  void OnMovePathRunning() override {
    // One callback serves three phases that go round in order: ON_PATH, DIVING, RETURNING. The
    // clock runs only on the path, so a long dive doesn't bring the next one closer. The base's
    // movement is left out of the other two, where StepTowards moves the enemy.
    if (m_Phase == ON_PATH) {
      NumberedEnemy::OnMovePathRunning();
      _TimeRun += Time::Delta;
      if (_TimeRun >= _TimeMoveToPlayer) Dive();
    } else if (m_Phase == DIVING) {
      m_MovingTargetPos = Camera::Position() + m_Goal; // the ship moves on with the view, also when it rests
      if (StepTowards(m_MovingTargetPos)) m_Phase = RETURNING;
    } else if (StepTowards(_WaitPosPath)) {
      // Dive left both speeds tripled, so they are reset before the path goes on. Fire is released
      // only now, which keeps it held on the way out and on the way back. The first dive comes
      // after 4 seconds on the path, the one after this return after 6.
      ResetSpeed();
      IsHoldingFire = false;
      m_Phase = ON_PATH;
      _TimeMoveToPlayer = 6;
    }
  }

 private:
  void Dive() {
    IsHoldingFire = true;
    m_Phase = DIVING;
    _TimeRun = 0;
    // Both are raised, as a higher speed alone could be held back by the old maximum.
    m_Speed = Speed() * 3;
    m_MaxSpeed = MaxSpeed() * 3;
    // The goal is 2 above the ship and is taken once, so the ship can still move out of the way.
    // With the ship at (1, 6) and the camera at (0, 10) it is (1, -2); when the camera has come to
    // (0, 11), the target is (1, 9).
    m_Goal = PlayerPosition() + Vec2{0, 2} - Camera::Position();
    // A point in the world, 2 above the place where the path was left. Unlike the goal of the dive
    // it doesn't move with the camera.
    _WaitPosPath = Position() + Vec2{0, 2};
  }

  enum { ON_PATH, DIVING, RETURNING } m_Phase = ON_PATH;
  double _TimeMoveToPlayer = 4, _TimeRun = 0;
  Vec2 m_Goal; // of the dive, from the middle of the view
  Vec2 _WaitPosPath;
};
REGISTER(Enemy271)

ENEMY(272, .y = real(4, 7), .gate = 9,
      .attacks = {{play("shoot"), charge(0.3, 0, 1), rest(0)}, {play("shoot"), charge(0.3, 2), rest(1)}},
      .order = IN_TURN, .reading = EACH_SHOT, .speedOf = {0, 2}, .done = {0, 2}, .death = RING)
ENEMY(273, .y = real(4, 7), .gate = 9.5,
      .attacks = {{play("shoot"), charge(0.3, 0, 1), rest(0)}, {play("shoot"), fire(2), rest(1)}}, .order = IN_TURN,
      .reading = EACH_SHOT, .speedOf = {0, 2}, .done = {0, 2})

// Visitors of an event: as strong as the world they come to, and they drop what the event collects.
class EventEnemy : public NumberedEnemy {
 public:
  FIELDS(NumberedEnemy)

  int GetEarningGold() override {
    const GameManager& hub = Hub();
    // Without difficulties the amount is a flat 2 and no table is asked; otherwise world and game
    // mode decide.
    if (!Mode().hasDifficulties) return 2;
    return GameData::GetEventEnemyDropItem(hub.GetCurrentWorld(), hub.GetCurrentGameMode());
  }
  void OnDrop() override {
    // Replaces the base's drop instead of adding to it. The full amount is handed over, and beside
    // it the same number held between 0 and 5: an amount of 3 gives 3 and 3, an amount of 12 gives
    // 12 and 5.
    const int amount = GetEarningGold();
    Hub().DeadDropEventItem(amount, Position(), std::clamp(amount, 0, 5));
  }
  BigNumber CountDamage(const BigNumber&) override {
    // The damage passed in is ignored; world and game mode alone decide.
    const GameManager& hub = Hub();
    return GameData::GetEventEnemyDamage(hub.GetCurrentWorld(), hub.GetCurrentGameMode());
  }
};
REGISTER(EventEnemy)

class Enemy275 : public EventEnemy {
 public:
  // Gold, drop and damage come from EventEnemy, and only the row is its own. The two pauses of 0.3
  // put 0.6 between the start of the animation and the shot of guns 0 and 1.
  FIELDS(EventEnemy)
  ROW(.y = real(4, 7), .gate = 8,
      .attacks = {{play("shoot"), pause(0.3), prefire(0), pause(0.3), fire(0, 1), rest(0)},
                  {play("shoot"), pause(0.3), charge(0.3, 2), rest(1)}},
      .order = IN_TURN, .reading = EACH_SHOT, .speedOf = {0, 2}, .done = {0, 2})
};
REGISTER(Enemy275)

class Enemy276 : public EventEnemy {
 public:
  // Shares the rules of EventEnemy with Enemy275 and differs in its row: a smaller .gate, and no
  // separate pauses, as guns 0 and 1 go through charge and gun 2 fires right after the animation
  // starts.
  FIELDS(EventEnemy)
  ROW(.y = real(4, 7), .gate = 7,
      .attacks = {{play("shoot"), charge(0.3, 0, 1), rest(0)}, {play("shoot"), fire(2), rest(1)}}, .order = IN_TURN,
      .reading = EACH_SHOT, .speedOf = {0, 2}, .done = {0, 2})
};
REGISTER(Enemy276)

ENEMY(277, .y = real(4, 7),
      .attacks = {{play("shoot"), charge(0.3, 0), rest(0)}, {play("shoot"), charge(0.3, 1), rest(1)}}, .order = IN_TURN,
      .reading = EACH_SHOT, .speedOf = {0, 1}, .done = {0, 1}, .death = RING)
