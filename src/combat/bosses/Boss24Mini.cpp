/*
 * Runs a small boss that fights with volleys, rockets and two claws. Each frame it turns to the
 * ship and moves two clocks on, one for the shield and one for the rockets. Its turns arrive in
 * Attack, which starts a routine for each claw or hands the turn to the base. IsShield ties the
 * two together: while it is set, the volley is left out.
 */
#include "combat/bosses/Boss24Mini.h"

#include "combat/weapons/MainPart.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"

REGISTER(Boss24Mini)

namespace {

constexpr double kFlight = 13; // units a second

// The test for equality relies on MoveTowards landing exactly on the place with its last step.
bool HasFlownTo(MainPart& claw, Vec2 place) {
  claw.SetPosition(Vec2::MoveTowards(claw.Position(), place, kFlight * Time::Delta));
  return claw.Position() == place;
}

}

void Boss24Mini::OnRunning() {
  MiniBoss::OnRunning();
  RotateByPlayer(GetObject(), 2);
  ProtectBody();
  SpawnUlti();
}

void Boss24Mini::OnArrived() {
  if (animator) animator->SetInteger("state", 1);
}

// The clock runs up and starts over: with 6 and 3 seconds the shield is down from 0 to 6 and up
// from 6 to 9. The animator hears only of changes.
void Boss24Mini::ProtectBody() {
  CountDownTimeShield += Time::Delta;
  if (CountDownTimeShield >= TimeActiveShield + TimelifeShield) CountDownTimeShield = 0;
  const bool isUp = CountDownTimeShield >= TimeActiveShield;
  if (std::exchange(IsShield, isUp) != isUp && animator) animator->SetBool("IsShield", isUp);
}

void Boss24Mini::SpawnUlti() {
  CountDownTimeUlti += Time::Delta;
  if (CountDownTimeUlti < TimeActiveUlti || IsDead()) return;
  CountDownTimeUlti = 0;
  Start(RocketRain());
}

Routine Boss24Mini::Attack(const MiniTurn& turn) {
  // The volley is known by its address, so turn has to be the entry of the table itself, not a
  // copy.
  const bool isFlight = turn.attack.empty(), isVolley = &turn == &GetTable().turns.front();
  if (isFlight) {
    Start(FlyOut(4, 6, -1, Weapon4_5Parent1));
    Start(FlyOut(5, 7, 1, Weapon4_5Parent2));
  } else if (!isVolley || !IsShield) {
    co_await MiniBoss::Attack(turn);
  }
}

// It stays a part of the boss, and keeps its place on the screen.
Routine Boss24Mini::FlyOut(size_t index, size_t other, double side, Ref<Object> home) {
  const Ref<MainPart> claw = Gun(index);
  if (!claw || !home) co_return;
  const Vec2 place{side * RandomFloat(1, 3), RandomFloat(-4, 0)};
  while (!HasFlownTo(*claw, Camera::Position() + place)) co_await Seconds(0);
  bool hasFired = false;
  for (double time = 0; time < 1.8; time += Time::Delta) {
    // Half a second after it arrives the claw fires once, with its own gun or the other one.
    if (time >= 0.5 && !std::exchange(hasFired, true)) FireGun(RandomInt(0, 2) == 1 ? other : index);
    co_await Seconds(0);
    claw->SetPosition(Camera::Position() + place);
  }
  while (!HasFlownTo(*claw, home->Position())) co_await Seconds(0);
}

void Boss24Mini::OnStartDead() {
  MiniBoss::OnStartDead();
  if (MainPart* claw = Gun(4); claw && Weapon4_5Parent1) claw->SetPosition(Weapon4_5Parent1->Position());
  if (MainPart* claw = Gun(5); claw && Weapon4_5Parent2) claw->SetPosition(Weapon4_5Parent2->Position());
}
