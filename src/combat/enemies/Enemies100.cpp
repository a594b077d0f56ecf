// The enemies with numbers up to 186.

#include "combat/enemies/NumberedEnemy.h"
#include "combat/entities/AIController.h"
#include "combat/entities/CharacterStates.h"
#include "combat/entities/Spline.h"
#include "combat/weapons/MainPart.h"
#include "core/Utilss.h"
#include "engine/Camera.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayMode.h"

// A cross of barrels that turns all the time and fires where they point.
class Enemy106 : public NumberedEnemy {
 public:
  FIELDS(NumberedEnemy)
  ROW(.kind = TOWER, .entry = STAY, .gate = kInRange, .death = PLAIN)
  Enemy106() { m_RotationSpeed = 45; }

  void Battlecry() override {
    NumberedEnemy::Battlecry();
    for (const Ref<MainPart>& gun : m_MainParts)
      if (gun) gun->GetGunSprite()->SetLocalAngle(0);
  }

  void OnRunning() override {
    NumberedEnemy::OnRunning();
    // The step is scaled by the frame time, so the turn doesn't depend on the frame rate: 45 a
    // second, or 0.9 in a frame of 0.02.
    for (const Ref<MainPart>& gun : m_MainParts)
      if (gun) gun->GetGunSprite()->Rotate(Time::Delta * m_RotationSpeed);
  }

  void Fire() override {
    for (const Ref<MainPart>& gun : m_MainParts) {
      // A gun that isn't ready is passed over without holding up the others, and one that fires
      // starts its own reload.
      if (!gun || !gun->IsReadyToShoot()) continue;
      gun->Fire();
      gun->Reload();
    }
  }
};
REGISTER(Enemy106)

// Its side guns wait for the harder levels.
class Enemy107 : public NumberedEnemy {
 public:
  FIELDS(NumberedEnemy)
  ROW(.attacks = {{fire(0), rest(0)}, {fire(1, 2), rest(1)}}, .reading = EACH_ENTRY, .speedOf = {0, 1})

  size_t ChooseAttack() override {
    // NORMAL counts as easy only where the mode has difficulties; elsewhere the base chooses.
    // Attack 0 is gun 0 alone, so guns 1 and 2 stay silent on the easy level.
    const bool isEasy = Mode().hasDifficulties && Hub().GetCurrentGameMode() == GameMode::NORMAL;
    return isEasy ? 0 : NumberedEnemy::ChooseAttack();
  }
};
REGISTER(Enemy107)

// Two guns that take turns from the moment it appears.
class Enemy108 : public NumberedEnemy {
 public:
  FIELDS(NumberedEnemy)
  ROW(.y = whole(2, 5), .death = PLAIN, .guns = 2)

  void InitWeaponPart(const PartInfos& partInfos, int level) override {
    NumberedEnemy::InitWeaponPart(partInfos, level);
    // Both guns share one clock, taken from gun 0. Filling the current time as well puts the first
    // shot a full interval after the weapons start to run, not at once.
    if (MainPart* gun = Gun(0)) m_SelfLoadTime = m_CurrentSelfLoadTime = gun->GetReloadTime();
  }

  void OnWeaponRunning() override {
    // Tested again after the subtraction, so the shot falls in the frame in which the time runs
    // out. The overshoot is dropped: with an interval of 1 and frames of 0.4 the time goes 0.6,
    // 0.2, -0.2, fires, and starts from 1 again.
    if (m_CurrentSelfLoadTime > 0) m_CurrentSelfLoadTime -= Time::Delta;
    if (m_CurrentSelfLoadTime > 0) return;
    Fire();
    m_CurrentSelfLoadTime = m_SelfLoadTime;
  }

  void Fire() override {
    MainPart* gun = IsAI && !m_MainParts.empty() ? Gun(m_CurrentShootIndex) : nullptr;
    if (!gun) return;
    gun->SetFireDirection(GetFireDirection());
    gun->Fire();
    m_CurrentShootIndex = 1 - m_CurrentShootIndex;
  }

 private:
  double m_SelfLoadTime = 0, m_CurrentSelfLoadTime = 0;
  // Stays 0 or 1, as 1 - index flips between the two. This goes with .guns = 2; a third gun would
  // never get a turn.
  int m_CurrentShootIndex = 0;
};
REGISTER(Enemy108)

ENEMY(109, .gate = kInRange, .death = PLAIN)
ENEMY(110, .attacks = {{fire(0), rest(0)}, {fire(1, 2), rest(1)}}, .reading = EACH_ENTRY, .speedOf = {0, 1},
      .angle = 180)
ENEMY(111, .entry = HOVER, .gate = kInRange, .death = PLAIN)
ENEMY(112, .y = real(2.5, 6), .gate = 9, .attacks = {{charge(0.4, 0, 1), rest(0), fire(2), rest(1)}}, .speedOf = {0, 2},
      .death = PLAIN)

// Flies to its place, hovers there and keeps an eye on the ship.
class Enemy116 : public NumberedEnemy {
 public:
  FIELDS(NumberedEnemy)
  ROW(.entry = APPEAR, .y = whole(3, 6),
      .attacks = {{play("shoot"), pause(0.3), prefire(0, 1), fire(0, 1), rest(0)}, {play("shoot"), fire(2), rest(1)}},
      .speedOf = {0, 2}, .done = {0, 2}, .turnSpeed = 5)

  void OnAppearing() override {
    NumberedEnemy::OnAppearing();
    FlyIn(5, 7);
  }
};
REGISTER(Enemy116)

// Turns upside down while it moves.
class Enemy117 : public NumberedEnemy {
 public:
  FIELDS(NumberedEnemy)
  ROW(.x = kOwn, .y = kOwn, .gate = kInRange, .death = PLAIN)

  void Battlecry() override {
    NumberedEnemy::Battlecry();
    // Set after the base's Battlecry, so nothing the base puts there can replace the 120, and
    // before RotateSameTime, so the half turn starts with the new speed in place.
    m_RotateSpeed = 120;
    RotateSameTime(180);
  }
};
REGISTER(Enemy117)

ENEMY(118, .kind = TOWER, .entry = STAY, .gate = kInRange, .done = {0}, .start = "idle", .turnSpeed = 4,
      .death = RUMBLE)
ENEMY(120, .y = real(2.5, 6), .gate = 9,
      .attacks = {{play("shoot"), fire(0, 1), prefire(0, 1), rest(0)}, {play("shoot"), fire(2), rest(1)}},
      .speedOf = {0, 2}, .done = {0, 2})

// Keeps its place on the screen once the way has brought it there; its outer and inner guns take turns, straight down.
class Enemy122 : public NumberedEnemy {
 public:
  FIELDS(NumberedEnemy)
  ROW(.entry = WAIT, .speedOf = {0, 2}, .seconds = {3, 2}, .angle = 180, .guns = 4)

  void InitWeaponPart(const PartInfos& partInfos, int level) override {
    NumberedEnemy::InitWeaponPart(partInfos, level);
    for (const Ref<MainPart>& gun : m_MainParts)
      if (gun) gun->SetFixedFireDirection(-Vec2::Up());
  }

  void OnRunning() override {
    NumberedEnemy::OnRunning();
    // Worked out afresh on each call, so the enemy goes with the camera while it is within the
    // margin of 6 and lets go when it isn't.
    IsFollowCamera = !IsOutCamera(6);
  }

  void OnWeaponRunning() override {
    // While fire is held or the enemy is out of view, the clock stands still too, so the pause
    // goes on later from where it stopped.
    if (IsHoldingFire || IsOutCamera(9)) return;
    // The exact test works because the clock is put to 0 by assignment. A pair fires at 0, and its
    // own time in _TimeAttack runs before the index moves on. The clock starts at 3, so nothing
    // fires at first: were _TimeAttack[0] 3, the first frame would only switch the index to 1, and
    // the next would fire guns 2 and 3.
    if (_timeCur == 0) Fire();
    _timeCur += Time::Delta;
    if (_timeCur < _TimeAttack[_m_CurrentShootIndex]) return;
    _timeCur = 0;
    _m_CurrentShootIndex = 1 - _m_CurrentShootIndex;
  }

  void Fire() override {
    // Index 0 gives guns 0 and 1, index 1 gives guns 2 and 3. If one of a pair is missing, the
    // other still fires.
    for (int i = 0; i < 2; ++i)
      if (MainPart* gun = Gun(2 * _m_CurrentShootIndex + i)) gun->Fire();
  }

 private:
  double _timeCur = 3;
  int _m_CurrentShootIndex = 0;
};
REGISTER(Enemy122)

ENEMY(124, .kind = TOWER, .entry = STAY, .gate = kInRange, .turnSpeed = kAtOnce, .death = RUMBLE)

// A shield and three guns: the side ones keep quiet while the centre one fires.
class Enemy125 : public NumberedEnemy {
 public:
  // These three have to be set before InitWeaponPart runs, as they are used from there on as if
  // present.
  Ref<MainPart> m_LeftGun, m_RightGun, m_CenterGun;
  FIELDS(NumberedEnemy, m_LeftGun, m_RightGun, m_CenterGun)
  ROW(.y = real(2.5, 6), .gate = kInRange, .angle = 180)

  void InitWeaponPart(const PartInfos& partInfos, int level) override {
    NumberedEnemy::InitWeaponPart(partInfos, level);
    m_LeftGun->SetFixedFireDirection(Utilss::RotateVector(-Vec2::Up(), 30));
    m_RightGun->SetFixedFireDirection(Utilss::RotateVector(-Vec2::Up(), -30));
    // The side guns start to reload when the centre one has finished its shot, so their wait is
    // counted from that moment. The handler keeps the this pointer and mustn't be called once the
    // enemy is gone.
    m_CenterGun->AddShootDoneEvent([this] {
      m_LeftGun->Reload();
      m_RightGun->Reload();
    });
  }

  void Battlecry() override {
    m_RotateSpeed = 60;
    NumberedEnemy::Battlecry();
  }

  void Fire() override {
    // A ready centre gun goes first and is aimed for each shot. While its shot is still going on,
    // neither branch runs, which keeps the sides quiet. Once the shot is over and until the gun is
    // ready again, the base's Fire gets its turn.
    if (m_CenterGun->IsReadyToShoot()) {
      m_CenterGun->SetFireDirection(GetFireDirection());
      m_CenterGun->Fire();
    } else if (m_CenterGun->IsShotFinished()) {
      NumberedEnemy::Fire();
    }
  }
};
REGISTER(Enemy125)

ENEMY(126, .kind = TOWER, .entry = STAY, .gate = kInRange, .turnSpeed = 6, .turning = BETWEEN_SHOTS, .death = RUMBLE)
ENEMY(128, .y = real(2.5, 6), .attacks = {{charge(0.3, 0, 1), rest(0)}, {charge(0.3, 2, 3), rest(1)}},
      .speedOf = {0, 2}, .done = {0, 2})
ENEMY(129, .gate = 8.2, .attacks = {{play("shoot"), fire(0, 1), rest(0)}, {play("shoot"), fire(2), rest(1)}},
      .reading = NEVER, .seconds = {4, 4, 4}, .done = {0, 2, 3})
ENEMY(133, .kind = TOWER, .entry = STAY, .gate = kInRange, .death = PLAIN)
ENEMY(134, .kind = TOWER, .entry = STAY, .gate = kInRange, .death = PLAIN)
ENEMY(135, .y = real(2.5, 6),
      .attacks = {{fireEffect(0, 1), pause(0.3), play("shoot"), fire(0, 1), rest(0)},
                  {fireEffect(2), pause(0.3), play("shoot"), fire(2), rest(1)}},
      .speedOf = {0, 2}, .done = {0, 1, 2}, .calm = "move2", .start = "move2", .death = RING)

// Flies to the middle and then from side to side.
class Enemy136 : public NumberedEnemy {
 public:
  FIELDS(NumberedEnemy)
  ROW(.entry = APPEAR, .x = real(0, 0), .y = real(6.2, 6.2), .gate = kInRange,
      .attacks = {{fire(0, 1), rest(0), fire(2), rest(1), pause(2)}}, .speedOf = {0, 2}, .done = {0, 2})

  void OnAppearing() override {
    // The goal is worked out from the camera on each call, so it moves along with the view. Until
    // StepTowards reports arrival, fire isn't released here and the move from side to side doesn't
    // start.
    if (!StepTowards(Camera::Position() + m_AppearingOffsetPos)) return;
    IsHoldingFire = false;
    OnSetupHoziontalMove(-3.3, 3.3, 4, 6);
  }
};
REGISTER(Enemy136)

// Its hull follows the ship as long as the ship is well below it.
class Enemy137 : public NumberedEnemy {
 public:
  // The numbers in the row belong together: rest(2) follows gun 4, and position 2 of .speedOf
  // holds 4. Changing gun numbers in .attacks means looking at .speedOf and .done too.
  FIELDS(NumberedEnemy)
  ROW(.y = whole(2, 5),
      .attacks = {{fire(0, 3), play("shoot"), rest(0)},
                  {fire(1, 2), play("shoot"), rest(1)},
                  {fire(4), play("shoot"), rest(2)}},
      .reading = EACH_SHOT, .speedOf = {0, 1, 4}, .done = {0, 1, 4}, .turnSpeed = 3, .turning = WHEN_FIRING,
      .death = RING)

  void RotateByPlayer(Object* hull, double speed) override {
    // The limit is 2 below the enemy: with the enemy at y 5 the ship is followed at y 3 and lower,
    // while at 3.5 the hull goes back towards angle 0.
    if (PlayerPosition().y <= Position().y - 2)
      NumberedEnemy::RotateByPlayer(hull, speed);
    else if (hull)
      hull->SetAngle(Utilss::TurnedBy(hull->Angle(), 0, Time::Delta * speed));
  }
};
REGISTER(Enemy137)

ENEMY(142, .kind = TOWER, .entry = STAY, .gate = 8, .attacks = {{delay(), play("shoot"), fire(0), rest(0)}},
      .speedOf = {0}, .done = {0})
ENEMY(143, .y = whole(2, 5), .gate = 8.2, .attacks = {{delay(), fire(0), rest(0)}}, .speedOf = {0}, .done = {0},
      .calm = "idle2", .death = RING)
ENEMY(144, .kind = TOWER, .entry = SLIDE, .gate = kInRange, .attacks = {{delay(), fire(0, 1, 2), rest(0)}},
      .speedOf = {0}, .done = {0})

ENEMY(145, .entry = HOVER, .gate = kInRange, .attacks = {{delay(), fire(0), rest(0)}}, .speedOf = {0}, .done = {0},
      .turnSpeed = 5)

// Leaves two smaller ones when it dies.
class Enemy146 : public NumberedEnemy {
 public:
  // Both salvos stand in one attack, so gun 0 comes first and guns 1 and 2 after it. In Enemy107
  // they are two attacks, of which ChooseAttack picks one.
  FIELDS(NumberedEnemy)
  ROW(.gate = kInRange, .attacks = {{delay(), fire(0), rest(0), fire(1, 2), rest(1), pause(1)}}, .reading = EACH_ENTRY,
      .speedOf = {0, 1}, .death = RING, .isDelayedOnce = true)

  void EnableMovePath(const std::vector<Ref<Spline>>&) override {
    // The paths handed in are ignored and the base isn't called. A drawn 1 makes the enemy hover
    // at once; anything else sends it through OnAppearing first, which ends in the same hover
    // state.
    _IsChangeSpeed = false;
    IsFollowCamera = true;
    if (RandomInt(0, 2) == 1)
      m_StateMachine.ChangeState(CharacterHoverState::Instance());
    else
      m_StateMachine.ChangeState(CharacterAppearState::Instance());
  }

  void OnAppearing() override {
    // Calls Character's version by name and so passes over NumberedEnemy's. The change to hovering
    // waits until FlyIn returns true.
    Character::OnAppearing();
    if (FlyIn(5, 8)) m_StateMachine.ChangeState(CharacterHoverState::Instance());
  }

  void OnStartDead() override {
    // Both are placed before the base's OnStartDead runs, so its work can't affect the position
    // they are given. A parent at x 1 leaves them at 3 and -1.
    InstanceChil(Position() + Vec2{2, 0});
    InstanceChil(Position() - Vec2{2, 0});
    NumberedEnemy::OnStartDead();
  }

 private:
  static void InstanceChil(Vec2 position) {
    // Name, id and drop id stand for the same enemy and have to be changed together. SpawnEnemy
    // may give nothing back, so the flag is set only on a child that exists.
    Enemy* child = SpawnEnemy({.name = "Enemy145", .id = 145, .position = position, .dropMatchID = 145});
    if (child) child->IsInSideCamera = true;
  }
};
REGISTER(Enemy146)

ENEMY(150, .gate = 8.6, .attacks = {{fire(0, 1), rest(0)}}, .speedOf = {0}, .done = {0})
ENEMY(151, .attacks = {{fire(0), rest(0), fire(1, 2), rest(1)}}, .speedOf = {0, 1}, .done = {0, 1}, .death = RING)
ENEMY(152, .y = whole(2, 5), .attacks = {{fire(0), rest(0), fire(1, 2), rest(1)}}, .speedOf = {0, 1}, .done = {0, 1})

// A tower on rails through the level.
class Enemy155 : public NumberedEnemy {
 public:
  FIELDS(NumberedEnemy)
  ROW(.kind = TOWER, .gate = 8.1, .attacks = {{fire(0, 1), rest(0)}}, .speedOf = {0}, .done = {0}, .turnSpeed = kAtOnce)

  void EnableMovePath(const std::vector<Ref<Spline>>& rails) override {
    // The path is picked before the state changes, so the path state has one to follow from the
    // start. The row names no .entry; this override sets the state itself.
    SetupRandomPath(rails, true);
    m_StateMachine.ChangeState(CharacterMovePathState::Instance());
  }
};
REGISTER(Enemy155)

ENEMY(156, .y = real(2.5, 6), .gate = 8.2, .attacks = {{fire(0, 1), rest(0)}}, .speedOf = {0}, .done = {0},
      .death = RING)
ENEMY(157, .gate = 8, .attacks = {{fire(0, 1), rest(0)}}, .speedOf = {0}, .done = {0})
ENEMY(158, .y = real(2.5, 6), .gate = 8, .attacks = {{fire(0, 1), rest(0)}}, .speedOf = {0}, .done = {0},
      .turnSpeed = 4, .death = RING)
ENEMY(161, .kind = TOWER, .entry = STAY, .attacks = {{delay(), fire(0), rest(0)}}, .speedOf = {0}, .done = {0})
ENEMY(165, .y = real(2.5, 6), .gate = 8, .attacks = {{pause(0, 0.3), fire(0), rest(0), fire(1), rest(1)}},
      .speedOf = {0, 1}, .done = {0, 1})
ENEMY(166, .y = whole(1, 5), .attacks = {{fire(0), rest(0)}, {fire(1, 2), rest(1)}}, .speedOf = {0, 1}, .done = {0, 1})
ENEMY(167, .y = real(2, 6), .gate = 8,
      .attacks = {{play("shoot2"), fire(0), rest(0), play("shoot3"), fire(1), rest(1)}}, .speedOf = {0, 1},
      .done = {0, 1})
ENEMY(168, .kind = TOWER, .entry = SLIDE, .gate = kInRange, .attacks = {{delay(), fire(0, 1, 2), rest(0)}},
      .reading = EACH_ENTRY, .speedOf = {0}, .death = RUMBLE)

// Takes any of its paths, and can be hit on the way to it.
class Enemy169 : public NumberedEnemy {
 public:
  FIELDS(NumberedEnemy)
  ROW(.y = real(2, 6), .gate = 8, .attacks = {{pause(0, 0.3), fire(0), rest(0), fire(1), rest(1)}}, .speedOf = {0, 1},
      .death = PLAIN)

  void EnableMovePath(const std::vector<Ref<Spline>>& all) override {
    _IsChangeSpeed = false;
    IsFollowCamera = true;
    // The path is picked in both cases, since OnAppearing also ends in the path state. A drawn 1
    // puts the enemy on it at once; anything else lets it fly in first.
    SetupRandomPath(all);
    if (RandomInt(0, 2) == 1)
      m_StateMachine.ChangeState(CharacterMovePathState::Instance());
    else
      m_StateMachine.ChangeState(CharacterAppearState::Instance());
  }

  void OnAppearing() override {
    Character::OnAppearing();
    if (FlyIn(5, 7)) m_StateMachine.ChangeState(CharacterMovePathState::Instance());
  }
};
REGISTER(Enemy169)

ENEMY(170, .y = real(2, 6), .gate = 8, .attacks = {{pause(0, 0.3), fire(0), rest(0), fire(1), rest(1)}},
      .speedOf = {0, 1}, .done = {0, 1})

ENEMY(174, .kind = TOWER, .entry = STAY, .gate = 8.7, .attacks = {{fire(0), rest(0)}}, .speedOf = {0}, .done = {0},
      .turnSpeed = 3, .turning = WHEN_FIRING)
ENEMY(175, .kind = TOWER, .entry = STAY, .gate = 8.6, .attacks = {{charge(0.2, 0, 1), rest(0)}}, .speedOf = {0},
      .done = {0}, .death = RING)
ENEMY(176, .y = real(3, 6), .gate = 8.7, .attacks = {{charge(0.2, 0), rest(0)}}, .speedOf = {0}, .done = {0},
      .death = RING)
ENEMY(177, .y = real(3, 6), .gate = 8.7, .attacks = {{prefire(0, 1), pause(0.2), play("shoot"), fire(0, 1), rest(0)}},
      .speedOf = {0}, .done = {0}, .death = RING)
ENEMY(178, .kind = TOWER, .entry = STAY, .gate = 9, .attacks = {{delay(), fire(), rest(0)}}, .speedOf = {0})
ENEMY(180, .y = real(4, 6), .attacks = {{fire(0), rest(0)}, {fire(1), rest(1)}, {fire(2), rest(2)}},
      .speedOf = {0, 1, 2}, .death = RING)
// Its last gun comes twice as often as the others.
ENEMY(181, .y = real(3, 6), .gate = 8.7,
      .attacks = {{fire(0, 1), rest(0)}, {charge(0.3, 2), rest(1)}, {fire(3), rest(2)}, {fire(3), rest(2)}},
      .speedOf = {0, 2, 3}, .done = {2}, .calm = "animation", .turnSpeed = kAtOnce, .death = RING)
ENEMY(182, .y = real(3, 6), .gate = 8, .attacks = {{fire(0), rest(0)}, {fire(1), rest(1)}, {fire(2), rest(2)}},
      .speedOf = {0, 1, 2}, .turnSpeed = kAtOnce, .death = RING)
ENEMY(185, .kind = TOWER, .entry = STAY, .gate = 9, .attacks = {{charge(0.3, 0), rest(0)}}, .speedOf = {0}, .done = {0},
      .turnSpeed = kAtOnce)
ENEMY(186, .kind = TOWER, .entry = STAY, .gate = 9, .attacks = {{fire(0, 1), rest(0)}}, .speedOf = {0},
      .turnSpeed = kAtOnce)
