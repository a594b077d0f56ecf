/*
 * Runs a mini boss from its table: it flies in to its place, and in each step in which it may fire
 * it counts up the time to the next turn and starts that turn's attack as a routine. Specials
 * count beside the turns, each for itself. Both set the shared wait TimeAttack, so a special can
 * change how soon the next turn comes. Battlecry has to run before the first attack step, as it
 * sets the first wait and makes the counters of the specials.
 */
#include "combat/bosses/MiniBoss.h"

#include "combat/entities/CharacterStates.h"
#include "combat/entities/Spline.h"
#include "combat/weapons/MainPart.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"

REGISTER(MiniBoss)

void MiniBoss::Battlecry() {
  const MiniTable& table = GetTable();
  EnableMovePath(paths);
  if (!table.turns.empty()) TimeAttack = SpeedOf(table.turns.front().interval);
  m_SpecialTimes.assign(table.specials.size(), 0);
  for (const int index : table.done)
    if (MainPart* gun = Gun(size_t(index))) gun->AddShootDoneEvent([this] { OnShootDoneEvent(); });
}

double MiniBoss::SpeedOf(int index) const {
  // TimeAttack already contains m_Pace, so it is handed back as it is; multiplying again would
  // slow the boss at each such turn.
  if (index < 0) return TimeAttack;
  MainPart* gun = Gun(size_t(index));
  return m_Pace * (gun ? gun->GetAttackSpeed() : 1);
}

Routine MiniBoss::Attack(const MiniTurn& turn) { co_await Perform(turn.attack); }

Routine MiniBoss::Take(const MiniTurn& turn) {
  // With isSetLast the old wait stays in force until the attack has ended.
  if (!turn.isSetLast) TimeAttack = SpeedOf(turn.interval);
  m_IsResting = turn.restsMeanwhile;
  co_await Attack(turn);
  m_IsResting = false;
  if (turn.isSetLast) TimeAttack = SpeedOf(turn.interval);
}

void MiniBoss::OnAppearing() {
  SendAllEnemiesAway();
  if (!FlyInStep(GetTable().place)) return;
  IsInSideCamera = true;
  IsHideOnRadar = false;
  ActiveHpBar(true);
  if (m_Collider) m_Collider->SetEnabled(true);
  // With a wait of 2 seconds and a head start of 0.8 the count begins at 1.6, and the first turn
  // comes 0.4 seconds later.
  CountDownTime = TimeAttack * GetTable().headStart;
  OnArrived();
  m_StateMachine.ChangeState(CharacterMovePathState::Instance());
}

void MiniBoss::OnWeaponRunning() {
  if (IsHoldingFire || IsDead() || IsOutCamera(GetTable().gate)) return;
  if (const auto& fade = GetTable().fade; fade && m_Collider) {
    const bool isOut = m_Fading.Step(*GetObject(), *fade);
    // True in the step in which the fade changes sides, as the collider still has its former
    // state; nothing is switched in the steps between.
    if (m_Collider->IsEnabled() == isOut) {
      m_Collider->SetEnabled(!isOut);
      ActiveHpBar(!isOut);
      IsHideOnRadar = isOut;
    }
  }
  AttackBehavior();
}

void MiniBoss::AttackBehavior() {
  const MiniTable& table = GetTable();
  if (!m_IsResting) CountDownTime += Time::Delta;
  if (CountDownTime >= TimeAttack && !table.turns.empty()) {
    const MiniTurn& turn = table.turns[IndexAttack];
    CountDownTime = 0;
    IndexAttack = (IndexAttack + 1) % table.turns.size();
    // The routine keeps a reference to the turn while it waits, so the table must outlive it, as
    // the static one of TURNS does.
    Start(Take(turn));
  }
  for (size_t i = 0; i < m_SpecialTimes.size(); ++i) {
    m_SpecialTimes[i] += Time::Delta;
    const MiniTurn& special = table.specials[i];
    if (m_SpecialTimes[i] < SpeedOf(special.interval)) continue;
    m_SpecialTimes[i] = 0;
    TimeAttack = SpeedOf(special.next);
    Start(Attack(special));
  }
}

void MiniBoss::OnHit(const BigNumber& damage, Vec2, const std::string&) {
  if (IsDead()) return;
  Damaged(damage);
  ShowWounds(1 - GetCurrentHpPercentage() / 100);
}

void MiniBoss::OnStartDead() {
  // Taken before the base class runs, so that a repeated call doesn't report the death again.
  const bool isFirst = !_IsDie;
  Boss::OnStartDead();
  if (!isFirst) return;
  Hub().SetMiniDead();
  OnDeadEnemyMedium(false);
}

void MiniBoss::OnDrop() {
  if (Mode().isMiniBossPaid) Boss::OnDrop();
}

// One more than the highest gun index, including guns that serve for their attack speed alone.
int MiniBoss::CountFiredGuns() const {
  int count = 0;
  for (const auto* turns : {&GetTable().turns, &GetTable().specials})
    for (const MiniTurn& turn : *turns) count = std::max({count, turn.interval + 1, CountGuns(turn.attack)});
  return count;
}

void MiniBoss::OnShootDoneEvent() { CalmDown(GetTable().calm); }
