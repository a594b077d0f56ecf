// The bosses of the last worlds. Each is a table of guns and what is truly its own.

#include "combat/bosses/BigBoss.h"
#include "combat/entities/PartSprite.h"
#include "combat/weapons/MainPart.h"
#include "engine/Animator.h"
#include "engine/Random.h"
#include "engine/Register.h"

namespace {

// Its last shot comes even when it has just died.
class Boss25 : public BigBoss {
 public:
  FIELDS(BigBoss)
  GUNS(.place = {0, 6}, .clip = "idle",
       .groups = {{.id = 1, .guns = {{0, 20}}, .headStart = 0.6, .hidesFallen = true, .then = {3, 5}},
                  {.id = 2, .guns = {{1, 25}, {2, 25}}, .headStart = 0.5, .hidesFallen = true},
                  {.id = 3, .guns = {{3, 20}, {4, 20}}, .headStart = 0.5, .hidesFallen = true},
                  {.id = 5, .guns = {{5, 20}, {6, 20}}, .hidesFallen = true},
                  {.id = 6, .guns = {{7, 35}}, .then = {7, 9}},
                  {.id = 7, .guns = {{8, 20}, {9, 20}}, .headStart = 0.5},
                  {.id = 8, .guns = {{10, 20}, {11, 20}}},
                  {.id = 9, .guns = {{12, 30}}, .headStart = 0.4}},
       .phases = {{0, {1, 2}}, {7, {6, 8}, "idle2"}})

  int CountFiredGuns() const override { return 14; }
  // Dying during the 0.8 seconds before the last shot starts that wait over; dying at another time
  // starts nothing. The flag is read and cleared before the base call, because FireLast raises it
  // again itself.
  void OnStartDead() override {
    const bool isDue = std::exchange(m_IsLastDue, false);
    BigBoss::OnStartDead();
    if (isDue) Start(FireLast());
  }

 protected:
  // Gun 13 stands in no group of the table. It hangs on group 9 instead: once gun 12's volley is
  // through, the same routine goes on into FireLast.
  Routine Volley(const GunGroup& group) override {
    co_await BigBoss::Volley(group);
    if (group.id == 9) co_await FireLast();
  }

 private:
  Routine FireLast() {
    // Raised while the shot is owed. Without the reset after the wait, a later death would fire
    // gun 13 once more.
    m_IsLastDue = true;
    co_await Seconds(0.8);
    m_IsLastDue = false;
    FireGun(13);
  }
  bool m_IsLastDue = false;
};
REGISTER(Boss25)

// Two pairs at its sides take turns.
class Boss26 : public BigBoss {
 public:
  FIELDS(BigBoss)
  GUNS(.place = {0, 4}, .clip = "idle1",
       .groups = {{.id = 1, .guns = {{0, 30}}, .headStart = 0.6},
                  {.id = 2,
                   .guns = {{1, 15}, {2, 15}, {3, 10}, {4, 10}},
                   .volley = {fireInTurn(0.09, 0.09, 1, 2, 3, 4)},
                   .headStart = 0.6},
                  {.id = 4, .guns = {{5, 20}, {6, 20}}, .volley = {fire(5), pause(0.4, 1), fire(6)}},
                  {.id = 5, .guns = {{7, 20}, {8, 20}}, .volley = {fireInTurn(0, 0.5, 7, 8)}, .headStart = 0.5},
                  {.id = 6, .guns = {{9, 20}, {10, 20}}, .volley = {fireInTurn(0, 0.5, 10, 9)}},
                  {.id = 7, .guns = {{11, 20}, {12, 20}}, .headStart = 0.2, .hidesFallen = true},
                  {.id = 8, .guns = {{13, 20}, {14, 20}}, .headStart = 0.2}},
       .phases = {{0, {5, 6, 7}}, {6, {1, 8}, "idle2"}, {9, {2, 4}}})

 protected:
  // Groups 5 and 6 wait for each other's shots to finish, so that their pairs don't fire over one
  // another. Group 5 fires guns 7 and 8 and therefore watches 9 and 10; group 6 does the reverse.
  Routine Volley(const GunGroup& group) override {
    if (group.id == 5 || group.id == 6) {
      const size_t other = group.id == 5 ? 9 : 7;
      const auto hasShot = [this, other] { return Gun(other)->IsShotFinished() && Gun(other + 1)->IsShotFinished(); };
      if (!hasShot()) co_await Until(hasShot);
    }
    co_await BigBoss::Volley(group);
  }
  // Hurry takes a group's id, not a gun's number: the loss of guns 5 and 6 hurries group 2, the
  // loss of 11 and 12 hurries groups 5 and 6.
  void OnGunFallen(int gun) override {
    const auto areGone = [this](int pair) { return !m_Schedule.IsStanding(pair) && !m_Schedule.IsStanding(pair + 1); };
    if ((gun == 5 || gun == 6) && areGone(5)) m_Schedule.Hurry(2, 0.7);
    // Asking which gun fell keeps later losses from hurrying the groups again. If 11 falls while
    // 12 stands, nothing happens; when 12 follows, the calls below run once.
    if ((gun != 11 && gun != 12) || !areGone(11)) return;
    m_Schedule.Hurry(5, 0.8);
    m_Schedule.Hurry(6, 0.9);
  }
};
REGISTER(Boss26)

class Boss27 : public BigBoss {
 public:
  FIELDS(BigBoss, Wp3PartSprite, BossAnimator)
  GUNS(.place = {0, 4}, .clip = "idle1",
       .groups = {{.id = 1, .guns = {{0, 25}}, .headStart = 0.6, .then = {2}},
                  {.id = 2, .guns = {{1, 25}}, .headStart = 0.5, .hidesFallen = true, .then = {4, 6}},
                  {.id = 3, .guns = {{2, 25}}, .volley = {pause(0.4), fire(2)}, .restsMeanwhile = true, .then = {1}},
                  {.id = 4, .guns = {{3, 20}, {4, 20}}, .volley = {fireInTurn(0.5, 0.8, 3, 4)}, .hidesFallen = true},
                  {.id = 5, .guns = {{5, 15}, {6, 15}, {7, 15}, {8, 15}}, .volley = {fireInTurn(0.2, 0.4, 5, 6, 7, 8)}},
                  {.id = 6, .guns = {{9, 25}, {10, 25}}, .headStart = 0.2, .restsMeanwhile = true},
                  {.id = 7, .guns = {{11, 20}, {12, 20}}, .headStart = 0.5, .hidesFallen = true, .then = {8}},
                  {.id = 8, .guns = {{13, 30}}},
                  {.id = 9, .guns = {{14, 15}}, .headStart = 0.5, .hidesFallen = true}},
       .phases = {{0, {3, 9}}, {8, {7, 5}, "idle2"}})

 protected:
  // Group 6 leaves the base volley out and plays a scene of three seconds: an attack type is
  // chosen and announced, both guns fire, and 1.5 seconds later the attack itself is triggered.
  Routine Volley(const GunGroup& group) override {
    // The housing opens as the volley starts, and the table's pause of 0.4 seconds gives it time
    // before gun 2 fires.
    if (group.id == 3 && Wp3PartSprite) Wp3PartSprite->PlayAnimation("open", false);
    if (group.id != 6) co_return co_await BigBoss::Volley(group);
    // The upper end is left out, so the type is 1 or 2. Boss30 depends on the same rule when it
    // picks from an array of three.
    Set("type", RandomInt(1, 3));
    Trigger("IsPreAttack");
    FireGun(10);
    FireGun(9);
    co_await Seconds(1.5);
    Trigger("IsAttack");
    co_await Seconds(1.5);
  }
  void OnGunOpened(int gun) override {
    if (gun == 13) Set("IsActiveWp8", 1);
  }
  // Eight is also the count at which the table's second phase begins, so the two numbers must
  // change together.
  void OnGunFallen(int gun) override {
    if (gun == 13) Set("IsActiveWp8", 0);
    if (m_Schedule.Fallen() == 8) Set("state", 1);
  }

 private:
  void Set(const char* name, int value) {
    if (BossAnimator) BossAnimator->SetInteger(name, value);
  }
  void Trigger(const char* name) {
    if (BossAnimator) BossAnimator->SetTrigger(name);
  }
  Ref<PartSprite> Wp3PartSprite; // the housing of gun 2
  Ref<Animator> BossAnimator;
};
REGISTER(Boss27)

// One of its guns nobody can silence, and six more fire for as long as the two stand that carry them.
class Boss28 : public BigBoss {
 public:
  FIELDS(BigBoss)
  GUNS(.place = {0, 4}, .clip = "idle1",
       .groups = {{.id = 1, .guns = {{0, 15}}, .headStart = 0.6},
                  {.id = 2, .guns = {{1, 25}}, .headStart = 0.5, .hidesFallen = true},
                  {.id = 3, .volley = {fire(2)}, .interval = 2},
                  {.id = 4, .guns = {{3, 20}, {4, 20}}, .volley = {fireInTurn(0.2, 0.5, 3, 4)}},
                  {.id = 5, .guns = {{5, 25}}, .headStart = 0.4},
                  {.id = kEscort, .volley = {fire(6, 7, 8)}, .interval = 6, .livesWith = {3}},
                  {.id = kEscort, .volley = {fire(9, 10, 11)}, .interval = 6, .livesWith = {4}},
                  {.id = 7, .guns = {{12, 30}}, .headStart = 0.4, .hidesFallen = true},
                  {.id = 8, .guns = {{13, 25}}, .headStart = 0.4, .hidesFallen = true},
                  {.id = 9, .guns = {{14, 20}}, .headStart = 0.4},
                  {.id = 10, .guns = {{15, 25}}, .headStart = 0.4},
                  {.id = 11, .guns = {{16, 25}}, .headStart = 0.4, .hidesFallen = true}},
       .phases = {{0, {3, 5, 10}}, {2, {7, 8, 11}}, {5, {1, 2}, "idle2"}, {7, {4, kEscort, 9}}})

 protected:
  static constexpr int kEscort = 6;
  // Takes the gun numbers out of the group's first volley step and fires them one at a time
  // instead of together. With 0.2 to 0.5 seconds after each of the three, an escort volley lasts
  // between 0.6 and 1.5 seconds. An escort group therefore needs a volley that begins with its
  // guns, and a gun in livesWith.
  Routine Volley(const GunGroup& group) override {
    if (group.id != kEscort) co_return co_await BigBoss::Volley(group);
    for (const int gun : group.volley.front().guns) {
      // Asked again before each shot, since the carrier can fall during a pause. If gun 3 goes
      // after gun 6 has fired, guns 7 and 8 stay silent.
      if (!m_Schedule.IsStanding(group.livesWith.front())) co_return;
      FireGun(size_t(gun));
      co_await Seconds(RandomFloat(0.2, 0.5));
    }
  }
};
REGISTER(Boss28)

// Halfway it turns over, and from then on it turns to the ship.
class Boss29 : public BigBoss {
 public:
  FIELDS(BigBoss, BodyTrans)
  GUNS(.place = {0, 4}, .clip = "idle1",
       .groups = {{.id = 1, .guns = {{0, 25}}, .headStart = 0.6, .hidesFallen = true},
                  {.id = 2, .guns = {{1, 20}, {2, 20}}, .headStart = 0.5, .hidesFallen = true},
                  {.id = 3, .guns = {{3, 20}, {4, 20}}, .headStart = 0.5},
                  {.id = 4, .guns = {{5, 20}}, .headStart = 0.5},
                  {.id = 4, .guns = {{6, 20}}, .headStart = 0.5},
                  {.id = 5, .guns = {{7, 20}, {10, 20}}, .headStart = 0.5, .hidesFallen = true},
                  {.id = 5, .guns = {{8, 20}, {9, 20}}, .headStart = 0.5, .hidesFallen = true},
                  {.id = 6, .guns = {{11, 20}, {12, 20}}, .headStart = 0.5},
                  {.id = 7, .guns = {{13, 20}}, .headStart = 0.4, .hidesFallen = true}},
       .phases = {{0, {1, 2}}, {3, {3, 4}}, {7, {5}, "idle2"}, {11, {6, 7}}})

 protected:
  void AttackBehavior() override {
    if (isRotateBody) RotateByPlayer(GetObject(), 3);
    BigBoss::AttackBehavior();
  }
  // Seven is where the table's third phase begins: groups 1 and 2 hold guns 0 to 2, groups 3 and 4
  // hold guns 3 to 6, and 3 + 4 = 7. The turn happens at that one loss, and isRotateBody then
  // stays set.
  void OnGunFallen(int) override {
    if (m_Schedule.Fallen() != 7) return;
    if (BodyTrans) BodyTrans->SetLocalScale({1, -1});
    isRotateBody = true;
  }

 private:
  Ref<Object> BodyTrans;
  bool isRotateBody = false;
};
REGISTER(Boss29)

// Three pairs take turns; six more guns are under its armour.
class Boss30 : public BigBoss {
 public:
  FIELDS(BigBoss)
  GUNS(.place = {0, 4}, .clip = "idle1",
       .groups = {{.id = 1, .guns = {{0, 25}}, .headStart = 0.3, .hidesFallen = true},
                  {.id = 2, .guns = {{1, 15}, {2, 15}}, .headStart = 0.3, .hidesFallen = true},
                  {.id = 3,
                   .guns = {{3, 15}, {4, 15}, {5, 15}, {6, 15}, {7, 15}, {8, 15}},
                   .headStart = 0.3,
                   .hidesFallen = true},
                  {.id = 4, .guns = {{9, 20}, {10, 20}}, .volley = {fireInTurn(0.6, 0.6, 9, 10)}, .headStart = 0.3},
                  {.id = 5,
                   .guns = {{11, 15}, {12, 15}, {13, 15}, {14, 15}},
                   .volley = {fireInTurn(0.3, 0.3, 11, 12, 13, 14)},
                   .headStart = 0.5,
                   .hidesFallen = true},
                  {.id = 6, .guns = {{15, 30}}, .headStart = 0.3, .hidesFallen = true},
                  {.id = 7, .guns = {{16, 30}}, .headStart = 0.4, .hidesFallen = true}},
       .phases = {{0, {1, 2}}, {3, {3, 4}}, {11, {5}}, {15, {6, 7}}}, .hidden = {11, 12, 13, 14, 15, 16})

 protected:
  // Group 6 gets one of three firing animations and then the usual volley. Group 3 bypasses the
  // base and fires one pair of its six guns, moving on to another pair with each volley.
  Routine Volley(const GunGroup& group) override {
    if (group.id == 6) SetTriggerOf(15, std::array{"IsFire1", "IsFire2", "IsFire3"}[size_t(RandomInt(0, 3))]);
    if (group.id != 3) co_return co_await BigBoss::Volley(group);
    for (int tries = 0; tries < 3; ++tries) { // the next pair of which one stands
      // Runs 1, 2, 3 and back to 1, which makes the first gun of the pair 3, 5 or 7. Three tries
      // cover all pairs, so the loop also ends when none of the six stands.
      index3 = index3 % 3 + 1;
      const size_t pair = size_t(index3 * 2 + 1);
      // The result is kept so that the second gun is fired as well; joined the other way round, ||
      // would skip gun 4 whenever gun 3 had fired.
      const bool hasFirst = FireGun(pair);
      if (FireGun(pair + 1) || hasFirst) break;
    }
  }
  // After eleven losses guns 0 to 10 are gone. Guns 15 and 16 show themselves now, although their
  // groups come only at fifteen, when 11 to 14 have fallen too.
  void OnGunFallen(int) override {
    if (m_Schedule.Fallen() == 11)
      for (const size_t gun : {15, 16}) Gun(gun)->SetActive(true);
  }

 private:
  void SetTriggerOf(size_t gun, const char* trigger) {
    if (Animator* animator = Gun(gun)->Get<Animator>()) animator->SetTrigger(trigger);
  }
  int index3 = 0;
};
REGISTER(Boss30)

class Boss31 : public BigBoss {
 public:
  FIELDS(BigBoss, animator)
  GUNS(.place = {0, 4}, .clip = "idle1",
       .groups = {{.id = 1, .guns = {{0, 40}}, .headStart = 0.3, .hidesFallen = true},
                  {.id = 2, .guns = {{1, 20}, {2, 20}}, .headStart = 0.3, .hidesFallen = true, .then = {3}},
                  {.id = 3, .guns = {{3, 20}, {4, 20}}, .headStart = 0.3},
                  {.id = 4, .guns = {{5, 20}, {6, 20}}, .volley = {fireInTurn(0.6, 0.6, 5, 6)}, .headStart = 0.3},
                  {.id = 5, .guns = {{7, 20}, {8, 20}}, .headStart = 0.5, .then = {4}},
                  {.id = 6, .guns = {{9, 60}}, .headStart = 0.3, .hidesFallen = true}},
       .phases = {{0, {1, 2}}, {5, {5, 6}, "idle2"}}, .hidden = {9})

 protected:
  // Five losses are guns 0 to 4, the whole first phase, with group 3 brought in by group 2. From
  // then on it turns before the base attack runs.
  void AttackBehavior() override {
    if (m_Schedule.Fallen() >= 5) RotateByPlayer(GetObject(), 2);
    BigBoss::AttackBehavior();
  }
  Routine Volley(const GunGroup& group) override {
    if (group.id == 2 && animator) animator->SetTrigger(RandomInt(0, 3) == 0 ? "IsAttack1" : "IsAttack2");
    // Gun 9 is looked up for any group, so it has to exist from the start, even while hidden. The
    // random number comes last in the condition and is drawn for group 6 alone, which triggers the
    // animation about every second time.
    if (Animator* look = Gun(9)->Get<Animator>(); look && group.id == 6 && RandomInt(0, 2) == 1)
      look->SetTrigger("IsFire");
    co_await BigBoss::Volley(group);
  }

 private:
  Ref<Animator> animator;
};
REGISTER(Boss31)

}
