// Early bosses in a second form.

#include "combat/bosses/WheelBoss.h"
#include "combat/entities/CharacterStates.h"
#include "combat/weapons/MainPart.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Tween.h"

namespace {

// Group 3 opens on arrival. The loss of group 5 opens group 1, and the loss of gun 0 in that group
// opens groups 4 and 6. Group 5 opens two guns at a time in the order of its list, 12 and 14
// before 11 and 13, and takes its interval from gun 11.
class Boss2_New : public WheelBoss {
 public:
  FIELDS(WheelBoss)
  GUNS(.place = {0, 4.5}, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 15}}, .headStart = 0.5, .then = {4, 6}},
                  {.id = 2, .guns = {{1, 15}, {2, 15}}, .atOnce = 1},
                  {.id = 3, .guns = {{3, 8}, {4, 8}, {5, 8}, {6, 8}}, .volley = {fireInTurn(1.1, 1.1, 3, 4, 5, 6)}},
                  {.id = 4, .guns = {{7, 8}, {8, 8}, {9, 8}, {10, 8}}},
                  {.id = 5, .guns = {{12, 8}, {14, 8}, {11, 8}, {13, 8}}, .atOnce = 2, .interval = 11, .then = {1}},
                  {.id = 6, .guns = {{15, 8}}}},
       .phases = {{0, {3}}})

 protected:
  void OnGunFallen(int gun) override {
    WheelBoss::OnGunFallen(gun);
    // Counts the losses of all guns, whichever they are. The phase opens the four guns of group 3
    // first, so the fourth loss is meant to be the last of these.
    if (m_Schedule.Fallen() == 4) RotateBody(270, 2);
    if (gun == 0) Spin(30);
  }
};
REGISTER(Boss2_New)

// The two halves of a gun that slide to the edges of the screen.
class Boss3NewWp1Controller : public Component {
 public:
  FIELDS(Component, animator, w1, w2, w1New, w2New)
  void Enabled() override {
    if (animator) animator->SetInteger("state", 0);
  }
  void ChangeState() {
    if (animator) animator->SetInteger("state", 1);
    // Half a unit inside the edge: a view 10 wide gives 4.5, to the right for w1 and to the left
    // for w2.
    const double edge = Camera::Size().x / 2 - 0.5;
    Slide(w1, w1New, edge);
    Slide(w2, w2New, -edge);
  }

 private:
  static void Slide(const Ref<Object>& half, const Ref<Object>& mark, double side) {
    if (!half || !mark) return;
    // The mark is put at the edge in the world, and its local position then serves as the target
    // of the half. So the half and its mark need the same parent. The height stays that of the
    // mark.
    mark->SetPosition({Camera::Position().x + side, mark->Position().y});
    MoveLocalTo(half.Get(), mark->LocalPosition(), 1).Delay(0.5);
  }
  Ref<Animator> animator;
  Ref<Object> w1, w2, w1New, w2New;
};
REGISTER(Boss3NewWp1Controller)

// Flies to the middle when half of it is gone, and stays there.
class Boss3_New : public BigBoss {
 public:
  // Groups 1 and 3 open on arrival, and the loss of gun 0 opens group 2. Groups 4, 6 and 7 stand
  // in no phase and follow no other group; the routine below opens them.
  FIELDS(BigBoss)
  GUNS(.clip = "idle1", .isTimedFromOpen = true,
       .groups =
           {{.id = 1, .guns = {{0, 30}}, .headStart = 0.6, .then = {2}},
            {.id = 2, .guns = {{1, 20}, {2, 20}}, .hidesFallen = true},
            {.id = 3, .guns = {{3, 20}, {4, 20}}, .hidesFallen = true},
            {.id = 4, .guns = {{5, 20}, {6, 20}}, .hidesFallen = true},
            {.id = 5, .volley = {fire(7, 8)}, .interval = 7, .isTimedFromOpen = true, .livesWith = {0}},
            {.id = 6, .guns = {{9, 30}}},
            {.id = 7, .guns = {{10, 20}, {11, 20}}, .volley = {fire(10), pause(1), fire(11)}, .hidesFallen = true}},
       .phases = {{0, {1, 3}}})

 protected:
  void OnGunFallen(int) override {
    // Groups 1, 2 and 3 have 1 + 2 + 2 = 5 guns to lose, so the fifth loss ends the first half of
    // the fight.
    if (m_Schedule.Fallen() == 5) Start(CheckBossPharse2());
  }

 private:
  Routine CheckBossPharse2() {
    ChangeStage(2);
    // Changed before the flight, so that a state which moves the boss can't pull against the
    // positions set below.
    m_StateMachine.ChangeState(CharacterWaitState::Instance());
    for (bool isThere = false; !isThere;) {
      // Asked for in each step, so that the boss still gets there if the camera moves. The loop
      // ends when it is exactly on the target.
      const Vec2 target = Camera::Position() + Vec2{0, 4};
      SetPosition(Vec2::MoveTowards(Position(), target, 10 * Time::Delta));
      isThere = Position() == target;
      co_await Seconds(0);
    }
    co_await Seconds(1);
    Play("idle2");
    // Gun 0 has fallen by now, but its object must still be there, for it carries the halves.
    if (auto* halves = Gun(0)->Get<Boss3NewWp1Controller>()) halves->ChangeState();
    // The halves need 1.5 seconds, 0.5 of delay and 1 of sliding, so they are in place before the
    // new guns open.
    co_await Seconds(2);
    for (const int group : {4, 7, 6}) m_Schedule.Open(group);
  }
};
REGISTER(Boss3_New)

// Its first gun and the two pairs beside it take turns.
class Boss4_New : public BigBoss {
 public:
  // Groups 1, 2 and 3 each wait for the guns of the other two, so their volleys don't overlap.
  // Guns 1 to 4 can't be shot off; they fire as long as gun 0 stands.
  FIELDS(BigBoss)
  GUNS(.clip = "idle1", .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 40}}, .headStart = 0.8, .waitsFor = {1, 2, 3, 4}},
                  {.id = 2,
                   .volley = {fire(1, 2)},
                   .interval = 1,
                   .isTimedFromOpen = true,
                   .waitsFor = {0, 3, 4},
                   .livesWith = {0}},
                  {.id = 3,
                   .volley = {fire(3, 4)},
                   .interval = 3,
                   .isTimedFromOpen = true,
                   .waitsFor = {0, 1, 2},
                   .livesWith = {0}},
                  {.id = 4, .guns = {{5, 40}}, .volley = {fire(5, 6)}, .headStart = 0.5},
                  {.id = 5, .guns = {{7, 20}, {8, 20}}, .headStart = 0.5, .waitsFor = {5}},
                  {.id = 6, .guns = {{9, 20}, {10, 20}}, .headStart = 0.5}},
       .phases = {{0, {1}}})

 protected:
  void AttackBehavior() override {
    // Without this the second group could go first and make the waiting gun wait again. If gun 0
    // is due and the group has 0.2 seconds left, it gets 0.7. It has to come before the base class
    // takes its step.
    if (m_Schedule.TimeLeft(1) <= 0 && m_Schedule.TimeLeft(2) <= 0.3) m_Schedule.Delay(2, 0.5); // the first gun's turn
    BigBoss::AttackBehavior();
  }
  void OnGunFallen(int gun) override {
    // Gun 0 is the one gun of the first half that can be shot off, and groups 2 and 3 end with it,
    // so its loss alone begins the second half.
    if (gun == 0) Start(CheckBossPharse2());
  }

 private:
  Routine CheckBossPharse2() {
    ChangeStage();
    Play("idle2");
    co_await Seconds(1.5);
    for (const int group : {4, 5, 6}) m_Schedule.Open(group);
  }
};
REGISTER(Boss4_New)

class Boss8_New : public BigBoss {
 public:
  // The groups open in the order 1, 4, then 5 and 7 together, and 3 after 5. Group 6 opens along
  // with 1 and opens nothing itself.
  FIELDS(BigBoss, animator)
  GUNS(.place = {0, 4.5}, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 25}}, .headStart = 0.7, .then = {4}},
                  {.id = 3, .guns = {{1, 20}, {2, 20}}, .headStart = 0.5},
                  {.id = 4,
                   .guns = {{3, 20}, {4, 20}},
                   .volley = {fireInTurn(0.5, 0.5, 3, 4)},
                   .headStart = 0.6,
                   .then = {5, 7}},
                  {.id = 5,
                   .guns = {{5, 10}, {6, 10}},
                   .volley = {fireInTurn(0.7, 0.7, 5, 6)},
                   .headStart = 0.7,
                   .then = {3}},
                  {.id = 6, .guns = {{7, 20}, {8, 20}}, .hidesFallen = true},
                  {.id = 7, .guns = {{9, 20}, {10, 20}}}},
       .phases = {{0, {1, 6}}})

 protected:
  void OnGunFallen(int gun) override {
    if (gun == 0 && animator) animator->SetInteger("state", 1);
  }

 private:
  Ref<Animator> animator;
};
REGISTER(Boss8_New)

// The second of a pair fires faster when it is alone.
class BossNew1 : public BigBoss {
 public:
  // Two groups share the id 4, so that one entry in the second phase opens both while each keeps
  // an interval of its own. That phase waits for the loss of guns 0, 1 and 2. A hurry of 0.8 turns
  // an interval of 2 seconds into 1.6.
  FIELDS(BigBoss)
  GUNS(.place = {0, 6}, .gate = 8.5,
       .groups = {{.id = 1, .guns = {{0, 20}}, .headStart = 0.8},
                  {.id = 2, .guns = {{1, 20}, {2, 20}}, .headStart = 0.5, .hurry = 0.8},
                  {.id = 3, .guns = {{3, 20}}, .isTimedFromOpen = true},
                  {.id = 4, .guns = {{4, 20}}, .headStart = 0.8, .isTimedFromOpen = true, .hurry = 0.8},
                  {.id = 4, .guns = {{5, 20}}, .headStart = 0.8, .isTimedFromOpen = true, .hurry = 0.8}},
       .phases = {{0, {1, 2}}, {.opens = {3, 4}, .without = {0, 1, 2}}})

 protected:
  void OnGunOpened(int gun) override {
    // A negative delay brings the volley forward by 0.4 seconds. The first 3 is a gun, the second
    // the id of its group.
    if (gun == 3) m_Schedule.Delay(3, -0.4);
  }
};
REGISTER(BossNew1)

}
