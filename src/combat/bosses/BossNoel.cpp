/*
 * Runs an event boss in four forms on a common base. The base sets hit points and pace by game
 * mode when the fight begins, and drops boosters on a clock while the boss runs. Each form has its
 * own table of guns or turns and steps in where firing alone is not enough: the first in Volley,
 * the others in Attack, with the rest passed on to the base. The two forms that dive take the
 * movement away from the path state and must give it back at the end.
 */
#include "combat/bosses/BossNoel.h"

#include "combat/bosses/GunSchedule.h"
#include "combat/entities/CharacterStates.h"
#include "combat/weapons/Areas.h"
#include "combat/weapons/MainPart.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Input.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"
#include "profile/PlayMode.h"

REGISTER(BossNoel)

void BossNoel::Init() {
  MiniBoss::Init();
  Hub().Level().bossEventCurrent = this;
}

bool BossNoel::IsHard() const { return Hub().GetCurrentGameMode() != GameMode::NORMAL; }

void BossNoel::Battlecry() {
  // Worked out from m_BaseMaxHp, so a second call does not raise it again. IsHard serves as the
  // index: 0 in NORMAL, 1 in any other mode.
  m_MaxHp = m_BaseMaxHp * m_HpFactors[IsHard()];
  SetHp(m_MaxHp);
  // A pace below 1 shortens the rests that are multiplied by it. The forms read it after this
  // call.
  if (IsHard()) m_Pace = 0.95;
  MiniBoss::Battlecry();
  IsHideOnRadar = true;
}

void BossNoel::OnRunning() {
  MiniBoss::OnRunning();
  DropBoosterCooldown();
  if (Hub().IsDeveloper() && Input::HasKeyBegun("B") && !IsDead()) Dead();
}

void BossNoel::DropBoosterCooldown() {
  if ((dt += Time::Delta) < TimeDropBooster) return;
  dt = 0;
  Hub().DropRandom(Position());
}

// It pays when it begins to die, and again at the end.
void BossNoel::OnStartDead() {
  if (!_IsDie) OnDrop();
  MiniBoss::OnStartDead();
}

int BossNoel::GetBossCurrentHpPercent() { return int(GetCurrentHpPercentage()); }

namespace {

// Its hit points are those of its guns. Two of them lend their places to others every second time.
class BossNoel1 : public BossNoel {
 public:
  FIELDS(BossNoel)
  TURNS(.place = {0, 5}, .gate = 7)
  BossNoel1() : BossNoel(1.7, 2.05) {}

  // The base call comes first because it settles m_Pace, and Begin hands over the groups before
  // Hurry changes their pace.
  void Battlecry() override {
    BossNoel::Battlecry();
    m_Schedule.Begin(Guns());
    for (const GunGroup& group : Guns().groups) m_Schedule.Hurry(group.id, m_Pace);
  }
  int CountFiredGuns() const override { return 11; }
  // Adds up the guns instead of asking the body. With 300 of 400 points left it gives 75, and
  // fractions are cut off. If the guns have no hit points at all it gives 100, which avoids a
  // division by zero.
  int GetBossCurrentHpPercent() override {
    BigNumber left = 0, whole = 0;
    for (const Ref<MainPart>& gun : m_MainParts) {
      left += gun->GetCurrentHp();
      whole += gun->GetMaxHp();
    }
    return whole > 0 ? int(100 * left.ToDouble() / whole.ToDouble()) : 100;
  }

 protected:
  void OnArrived() override {
    // From here on the body itself can't be hit through this collider; the fight is about the
    // guns.
    if (m_Collider) m_Collider->SetEnabled(false);
    ActiveHpBar(false);
    IsHideOnRadar = true;
    m_Schedule.Arrive();
  }
  void AttackBehavior() override { m_Schedule.Tick(); }
  Routine Volley(const GunGroup& group) override {
    if (group.id != 1) co_return co_await BossNoel::Volley(group);
    // Weapon1AttackType flips between 0 and 1, so the shift is 0 and then 9: guns 0 and 1 fire
    // first, 9 and 10 the next time.
    const size_t shift = std::exchange(Weapon1AttackType, 1 - Weapon1AttackType) * 9;
    // Guns 0 and 1 are asked even when 9 and 10 fire in their places, so losing gun 0 silences gun
    // 9 as well.
    for (const int gun : {0, 1})
      if (m_Schedule.IsStanding(gun)) FireGun(size_t(gun) + shift);
  }

 private:
  static const GunTable& Guns() {
    // Groups 2 and 5 are not in the phase but follow from group 1. Groups 1 and 4 name each
    // other's guns in waitsFor, so whoever renumbers those guns has to change both.
    static const GunTable table{
        .isTimedFromOpen = true,
        .groups = {{.id = 1, .guns = {{0, 20}, {1, 20}}, .headStart = 0.5, .waitsFor = {6, 7}, .then = {2, 5}},
                   {.id = 2, .guns = {{2, 10}, {3, 10}}},
                   {.id = 3, .guns = {{4, 10}, {5, 10}}},
                   {.id = 4, .guns = {{6, 10}, {7, 10}}, .waitsFor = {0, 1}},
                   {.id = 5, .guns = {{8, 10}}}},
        .phases = {{0, {1, 3, 4}}}};
    return table;
  }
  GunSchedule m_Schedule{*this};
  size_t Weapon1AttackType = 0;
};
REGISTER(BossNoel1)

// After each round it dives down the screen, and one gun fires on the way.
class BossNoel2 : public BossNoel {
 public:
  FIELDS(BossNoel)
  TURNS(.place = {0, 4}, .gate = 7,
        .turns = {{{fire(0)}, 0},
                  {{fire(1, 2, 3)}, 3},
                  {},
                  {{fire(5, 6, 7)}, 5},
                  {{fire(8, 9)}, 8},
                  {{fire(10, 11, 12)}, 10},
                  {.restsMeanwhile = true}})
  BossNoel2() : BossNoel(1.5, 1.8) {}

 protected:
  Routine Attack(const MiniTurn& turn) override {
    if (!turn.restsMeanwhile) co_return co_await BossNoel::Attack(turn);
    Play("idle2");
    // The path state would pull against StepTowards, so the boss is set to waiting until the dive
    // is over.
    m_StateMachine.ChangeState(CharacterWaitState::Instance());
    Gun(4)->PlayPrefireEffect();
    co_await Seconds(0.7); // time to get out of its way
    Gun(4)->StopPrefireEffect();
    const double rest = m_Pace * Gun(4)->GetAttackSpeed();
    // Half a rest counts as already spent: with a rest of 2 seconds the first shot falls after 1
    // second and the next one 2 seconds later.
    double time = rest / 2;
    // The goal is worked out anew in each frame, so it follows the camera.
    while (!StepTowards({Position().x, Camera::Position().y - 6})) {
      if ((time += Time::Delta) >= rest) {
        time = 0;
        FireGun(4);
      }
      co_await Seconds(0);
    }
    Play("idle");
    m_StateMachine.ChangeState(CharacterMovePathState::Instance());
  }
};
REGISTER(BossNoel2)

// Four of its guns fire at angles that nobody knows before.
class BossNoel3 : public BossNoel {
 public:
  FIELDS(BossNoel)
  TURNS(.place = {0, 3}, .gate = 7, .turns = {{{fire(0)}, 0}, {{fire(1, 2)}, 1}, {{fire(0)}, 0}, {{fire(7, 8)}, 7}},
        .specials = {{{fire(3, 4, 5, 6)}, 3}})
  BossNoel3() : BossNoel(1.6, 1.9) {}

 protected:
  Routine Attack(const MiniTurn& turn) override {
    // Compared by address: turn has to be the entry of the table itself, as an equal copy would be
    // passed on to the base.
    if (&turn != &GetTable().specials.front()) co_return co_await BossNoel::Attack(turn);
    for (const int index : turn.attack.front().guns) {
      MainPart* gun = Gun(size_t(index));
      const double angle = RandomInt(-30, 30);
      // Each gun draws its own angle. The object and the shot are turned separately, so both must
      // get the same one.
      gun->GetObject()->SetLocalAngle(angle);
      gun->SetFireDirection(-Vec2::FromAngle(angle));
      gun->Fire();
    }
  }
};
REGISTER(BossNoel3)

// Dives with blades, while two guns go on firing. The clip of the blades says when it moves.
class BossNoel4 : public BossNoel {
 public:
  FIELDS(BossNoel, _GunsControl, _WeaponsDamage)
  HANDLERS(BossNoel, EnableMoveBodyAttack, StopMoveBodyAttack)
  TURNS(.place = {0, 4}, .gate = 7,
        .turns = {{{fire(9, 10, 11)}, 9},
                  {{fire(0, 1, 2, 16)}, 16},
                  {{fire(6, 7, 8, 16)}, 16},
                  {{fire(3, 4, 5)}, 3},
                  {{fire(12, 13, 14, 15)}, 12},
                  {.restsMeanwhile = true}},
        .specials = {{{fire(17, 18)}, 17}})
  BossNoel4() : BossNoel(1.8, 2.2) {}

  void Battlecry() override {
    BossNoel::Battlecry();
    // The blades take their damage from gun 0: if that does 100, they do 100 in NORMAL and 115 in
    // other modes.
    for (const Ref<WeaponDamage>& blade : _WeaponsDamage) blade->SetDamage(Gun(0)->GetDamage() * (IsHard() ? 1.15 : 1));
  }
  void EnableMoveBodyAttack() { _IsMoveBodyAttack = true; }
  // Clearing both flags ends the loop in Attack and also makes the next attack stand still until
  // EnableMoveBodyAttack is called.
  void StopMoveBodyAttack() { _IsAttackBody = _IsMoveBodyAttack = false; }

 protected:
  Routine Attack(const MiniTurn& turn) override {
    // Without the animator no clip would call StopMoveBodyAttack and the loop below would not end,
    // so the turn goes to the base.
    if (!turn.restsMeanwhile || !_GunsControl) co_return co_await BossNoel::Attack(turn);
    _IsAttackBody = true;
    _GunsControl->SetTrigger("IsAttack");
    m_StateMachine.ChangeState(CharacterWaitState::Instance());
    while (_IsAttackBody) {
      // Arriving does not end the attack: the boss stays down there until the clip does.
      if (_IsMoveBodyAttack) StepTowards({Position().x, Camera::Position().y - 5.5});
      co_await Seconds(0);
    }
    _GunsControl->SetTrigger("IsStopAttack");
    m_StateMachine.ChangeState(CharacterMovePathState::Instance());
  }

 private:
  Ref<Animator> _GunsControl;
  std::vector<Ref<WeaponDamage>> _WeaponsDamage;
  bool _IsAttackBody = false, _IsMoveBodyAttack = false;
};
REGISTER(BossNoel4)

}
