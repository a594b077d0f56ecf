// The bosses of worlds 19 to 24. Each is a table of guns and what is truly its own.

#include "combat/bosses/BigBoss.h"
#include "combat/bosses/BossWeapon.h"
#include "combat/bosses/FadeCycle.h"
#include "combat/weapons/PhasedBeams.h"
#include "engine/Animator.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"

namespace {

// Its last two pairs take turns with the gun between them.
BIG_BOSS(Boss19, .isTimedFromOpen = true,
         .groups = {{.id = 1, .guns = {{0, 40}}, .hidesFallen = true},
                    {.id = 2, .guns = {{1, 25}}, .headStart = 0.5, .hidesFallen = true},
                    {.id = 3, .guns = {{2, 25}}, .hidesFallen = true},
                    {.id = 4, .guns = {{3, 25}}, .hidesFallen = true},
                    {.id = 5, .guns = {{4, 25}}, .hidesFallen = true},
                    {.id = 6, .guns = {{5, 25}, {6, 25}}, .waitsFor = {7}},
                    {.id = 7, .guns = {{7, 20}}, .waitsFor = {5, 6}},
                    {.id = 8, .guns = {{8, 40}}},
                    {.id = 9, .volley = {fire(9)}, .interval = 9, .livesWith = {5}},
                    {.id = 9, .volley = {fire(10)}, .interval = 9, .livesWith = {6}}},
         .phases = {{.opens = {1, 2, 3}},
                    {.opens = {4, 5}, .without = {1, 2}},
                    {.opens = {6, 7, 8, 9}, .clip = "idle2", .without = {0, 3, 4}}})

// One of its two hearts is open at a time, and out of reach while the boss is a shadow.
class Boss20 : public BigBoss {
 public:
  // The hearts are guns 3 and 0. Group 1 holds the first, and its .then brings group 4 with the
  // second. Groups 2 and 3 are tied to gun 3 and group 5 to gun 0 by .livesWith.
  FIELDS(BigBoss, ArmControl)
  GUNS(.gate = 6, .isTimedFromOpen = true,
       .groups =
           {{.id = 1, .guns = {{3, 100}}, .volley = {fire(4, 5)}, .interval = 4, .headStart = 0.5, .then = {4, 5}},
            {.id = 2, .volley = {fire(6, 7)}, .interval = 6, .isTimedFromOpen = true, .livesWith = {3}},
            {.id = 3, .volley = {fire(8, 9)}, .interval = 8, .isTimedFromOpen = true, .livesWith = {3}},
            {.id = 4, .guns = {{0, 100}}, .volley = {fire(1, 2), pause(1), fire(0)}, .interval = 1, .headStart = 0.8},
            {.id = 5, .volley = {pause(0.3), fire(10)}, .interval = 10, .livesWith = {0}}},
       .phases = {{0, {1}}})

 protected:
  void AttackBehavior() override {
    const bool isOut = m_Fading.Step(*GetObject(), {15, 22, 0.015, 0.02, true});
    // The fading acts on the heart of the moment: gun 3 as long as it stands, then gun 0. It is
    // stepped before the common attack, which so meets the heart in its new state.
    FadeCycle::Cover(*Gun(m_Schedule.IsStanding(3) ? 3 : 0), isOut);
    BigBoss::AttackBehavior();
  }
  Routine Volley(const GunGroup& group) override {
    // The arm starts to move before the volley, whose table pauses for 0.3 seconds before gun 10
    // fires.
    if (group.id == 5 && ArmControl) ArmControl->SetTrigger("IsAttack");
    co_await BigBoss::Volley(group);
  }
  void OnGunFallen(int) override {
    // The table lists only guns 3 and 0, and gun 3 comes first, so this marks the second half.
    // Setting it again when gun 0 falls changes nothing.
    if (ArmControl) ArmControl->SetBool("IsState2", true);
  }

 private:
  Ref<Animator> ArmControl;
  FadeCycle m_Fading;
};
REGISTER(Boss20)

BIG_BOSS(Boss21,
         .groups = {{.id = 1, .guns = {{0, 35}}, .headStart = 0.6},
                    {.id = 2, .guns = {{1, 15}, {2, 15}}, .headStart = 0.7, .isTimedFromOpen = true, .then = {1}},
                    {.id = 3, .guns = {{3, 20}, {4, 20}}, .isTimedFromOpen = true, .then = {4}},
                    {.id = 4, .guns = {{5, 30}, {6, 30}}, .headStart = 0.5, .then = {7}},
                    {.id = 5,
                     .guns = {{7, 10}, {8, 10}},
                     .volley = {fireInTurn(1, 1, 7, 8)},
                     .isTimedFromOpen = true,
                     .then = {6}},
                    {.id = 6,
                     .guns = {{9, 10}, {10, 10}},
                     .volley = {fireInTurn(1, 1, 9, 10)},
                     .headStart = 0.6,
                     .isTimedFromOpen = true},
                    {.id = 7, .guns = {{11, 10}, {12, 10}}, .volley = {fireInTurn(1, 1, 11, 12)}, .headStart = 0.6}},
         .phases = {{0, {2, 3, 5}}})

// Behind its side guns two more come to light, which take turns by chance.
class Boss22 : public BigBoss {
 public:
  // Guns 12 and 13 start hidden. Their group opens with the loss of gun 5, but each gun comes to
  // light through the fall of a side gun.
  FIELDS(BigBoss)
  GUNS(.isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 30}}, .headStart = 0.5},
                  {.id = 2, .guns = {{1, 25}, {2, 25}}, .hidesFallen = true, .then = {6}},
                  {.id = 3, .guns = {{3, 20}, {4, 20}}, .headStart = 0.5, .hidesFallen = true},
                  {.id = 4, .guns = {{5, 40}}, .headStart = 0.8, .hidesFallen = true},
                  {.id = 5, .volley = {fire(6, 7)}, .interval = 6, .isTimedFromOpen = true, .livesWith = {5}},
                  {.id = 6, .guns = {{8, 25}, {9, 25}}, .headStart = 0.8, .hidesFallen = true, .then = {4}},
                  {.id = 7, .guns = {{10, 25}, {11, 25}}, .headStart = 0.3},
                  {.id = 8, .guns = {{12, 25}, {13, 25}}}},
       .phases = {{.opens = {2, 3}}, {.opens = {1, 7, 8}, .clip = "idle2", .without = {5}}}, .hidden = {12, 13})

 protected:
  Routine Volley(const GunGroup& group) override {
    if (group.id != 8) co_return co_await BigBoss::Volley(group);
    // The upper bound is left out, so this is 12 or 13. 25 less the one gives the other: 25 - 12 =
    // 13. If the first can't fire, the other takes its turn, so a lone gun fires every time.
    const int first = RandomInt(12, 14);
    if (!FireGun(size_t(first))) FireGun(size_t(25 - first));
  }
  void OnGunFallen(int gun) override {
    // Gun 1 uncovers gun 12, and gun 2 uncovers gun 13.
    if (gun == 1 || gun == 2) Gun(size_t(gun + 11))->SetActive(true);
  }
};
REGISTER(Boss22)

// Two wings with a battery each, which fire beams in place of every fourth volley; behind them a pair that fades, and
// the heart.
class Boss23 : public BigBoss {
 public:
  // Two groups share the id 4, so one phase opens both while each keeps its own volley. Guns 9,
  // 11, 14 and 17 make the four falls that bring the pair 7 and 8, and with these two gone the
  // sixth fall brings the heart, gun 0. The beams are guns 19 to 24, which is why 25 guns are
  // counted.
  FIELDS(BigBoss, WingAniLeft, WingAniRight)
  GUNS(.place = {0, 4}, .gate = 6, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 40}}},
                  {.id = 2,
                   .volley = {fire(1, 2), pause(0.5), fire(3, 4), pause(0.5), fire(5, 6)},
                   .interval = 1,
                   .isTimedFromOpen = true,
                   .livesWith = {0}},
                  {.id = 3, .guns = {{7, 30}, {8, 30}}, .headStart = 0.5},
                  {.id = 4, .guns = {{9, 20}}, .volley = {fire(9, 10)}, .headStart = 0.8, .hidesFallen = true},
                  {.id = 4,
                   .guns = {{11, 20}},
                   .volley = {fire(11, 12)},
                   .interval = 9,
                   .headStart = 0.8,
                   .hidesFallen = true},
                  {.id = kBatteries, .guns = {{14, 40}, {17, 40}}, .interval = 13, .headStart = 0.8}},
       .phases = {{0, {4, kBatteries}}, {4, {3}}, {6, {1}}})

  int CountFiredGuns() const override { return 25; }

 protected:
  static constexpr int kBatteries = 5;

  Routine Volley(const GunGroup& group) override {
    if (group.id != kBatteries) co_return co_await BigBoss::Volley(group);
    // Counted from 0, so the very first volley is beams, then three of shells, then beams again.
    const bool isBeams = CountAttack5++ % 4 == 0;
    const char* clip = CountAttack6 % 2 ? "IsFire2" : "IsFire1";
    // Adds 1 only for beams, so the two clips change from one beam volley to the next: IsFire1,
    // IsFire2, IsFire1.
    CountAttack6 += isBeams;
    for (const int gun : {14, 17}) {
      // The middle gun stands for its whole battery: when 14 has fallen, neither its neighbours
      // nor its beams fire.
      if (!m_Schedule.IsStanding(gun)) continue;
      if (isBeams) SetWing(gun, clip);
      for (const int each : isBeams ? BeamsOf(gun) : GunsOf(gun)) FireGun(size_t(each));
    }
    m_Schedule.SetInterval(kBatteries, isBeams ? 19 : 13);
  }

  void OnGunOpened(int gun) override {
    if (gun == 7) m_Fading.Restart(6);
    // Once set, it must survive the opening of other guns, so it is only added to here.
    // AttackBehavior clears it.
    IsHideBody |= gun == 7;
    if (gun == 0) Start(ActiveShield());
  }

  void OnGunFallen(int gun) override {
    if (gun == 14 || gun == 17) {
      // Guns 13 and 15 have no fall of their own and go with gun 14, as 16 and 18 go with 17.
      // Beams can still be burning from the last volley and have to be stopped.
      for (const int each : GunsOf(gun)) Gun(size_t(each))->SetActive(false);
      for (const int each : BeamsOf(gun))
        if (PhasedBeams* beams = Gun(size_t(each))->Get<PhasedBeams>()) beams->StopAll();
    }
    // Four falls give the wings state 2, six give state 3. Other counts leave them as they are.
    if (m_Schedule.Fallen() != 4 && m_Schedule.Fallen() != 6) return;
    for (const Ref<Animator>& wing : {WingAniLeft, WingAniRight})
      if (wing) wing->SetInteger("state", m_Schedule.Fallen() / 2);
  }

  void AttackBehavior() override {
    BigBoss::AttackBehavior();
    if (!IsHideBody) return;
    const bool isOut = m_Fading.Step(*GetObject(), {10, 14, 0.025, 0.025});
    for (const size_t gun : {7, 8}) FadeCycle::Cover(*Gun(gun), isOut);
    // The fading goes on after both guns of the pair have fallen until its cycle is over, so the
    // boss isn't left half faded.
    IsHideBody = !m_Fading.IsOver() || m_Schedule.IsStanding(7) || m_Schedule.IsStanding(8);
  }

 private:
  // For 14 this gives 13, 14 and 15.
  static std::vector<int> GunsOf(int middle) { return {middle - 1, middle, middle + 1}; }
  static std::vector<int> BeamsOf(int middle) {
    return middle == 14 ? std::vector{19, 20, 21} : std::vector{22, 23, 24};
  }
  void SetWing(int gun, const char* trigger) {
    if (const Ref<Animator>& wing = gun == 14 ? WingAniLeft : WingAniRight) wing->SetTrigger(trigger);
  }
  Routine ActiveShield() {
    // The first wait is 3 seconds, each later one 8. After each, both wings draw for themselves,
    // so both, one or neither may take cover.
    for (double rest = 3; m_Schedule.IsStanding(0); rest = 8) {
      co_await Seconds(rest);
      for (const int gun : {14, 17})
        if (RandomInt(0, 2) == 0) SetWing(gun, "IsProtect");
    }
  }

  Ref<Animator> WingAniLeft, WingAniRight;
  FadeCycle m_Fading;
  bool IsHideBody = false;
  int CountAttack5 = 0, CountAttack6 = 0;
};
REGISTER(Boss23)

class BossEvent4 : public Boss23 {
 public:
  // The same fight as Boss23 under a name of its own; nothing is overridden.
  FIELDS(Boss23)
};
REGISTER(BossEvent4)

// Turns to the ship while its first gun stands, and again at the end; twice it calls rockets.
class Boss24 : public BigBoss {
 public:
  // The table lists eleven guns that can fall; 4 and 5 only fire, as long as gun 3 lives. The
  // sixth fall opens the last stage, when guns 0 to 3, 6 and 7 are gone.
  FIELDS(BigBoss, animator)
  GUNS(.groups = {{.id = 1, .guns = {{0, 30}}, .headStart = 0.5, .hidesFallen = true, .then = {3}},
                  {.id = 2, .guns = {{1, 20}, {2, 20}}, .headStart = 0.5, .hidesFallen = true},
                  {.id = 3, .guns = {{3, 30}}, .isTimedFromOpen = true, .hidesFallen = true},
                  {.id = kEscort, .volley = {fire(4, 5)}, .interval = 4, .isTimedFromOpen = true, .livesWith = {3}},
                  {.id = 5, .guns = {{6, 20}, {7, 20}}, .headStart = 0.8, .hidesFallen = true},
                  {.id = 6, .guns = {{8, 35}}, .then = {8}},
                  {.id = 7,
                   .guns = {{9, 20}, {10, 20}},
                   .volley = {fire(9, 10), pause(0.4), fire(9, 10), pause(0.4), fire(9, 10)}},
                  {.id = 8, .guns = {{11, 15}, {12, 15}}, .interval = 12}},
       .phases = {{0, {1, 2}}, {6, {6, 7}, "idle2"}})

 protected:
  static constexpr int kEscort = 4;

  void AttackBehavior() override {
    // The remainder lies between -180 and 180, so the boss turns back the shorter way: 350 becomes
    // -10. With a step of 0.4 the next angle is -9.6, and what is less than a step ends at exactly
    // 0.
    const double turned = std::remainder(GetObject()->LocalAngle(), 360), step = 20 * Time::Delta;
    if (IsRotateBody)
      RotateByPlayer(GetObject(), 3);
    else
      GetObject()->SetLocalAngle(turned - std::clamp(turned, -step, step));
    BigBoss::AttackBehavior();
  }

  Routine Volley(const GunGroup& group) override {
    if (group.id == 5 && animator) animator->SetTrigger("IsShoot1");
    // Before each escort volley guns 4 and 5 draw separately whether they follow the ship. A gun
    // of another kind gives null here and is left alone.
    if (group.id == kEscort)
      for (const size_t gun : {4, 5})
        if (BossWeapon* weapon = Gun(gun)->As<BossWeapon>()) weapon->SetTurning(RandomInt(0, 2) == 1);
    co_await BigBoss::Volley(group);
  }

  void OnGunFallen(int gun) override {
    if (gun == 0) IsRotateBody = false;
    // The first of the two to fall is enough.
    if (gun == 1 || gun == 2) m_Schedule.Open(5);
    // Comes after the test for gun 0 on purpose: if gun 0 is itself the sixth to fall, the boss
    // must end up turning.
    if (m_Schedule.Fallen() == 6) IsRotateBody = true;
    // The rockets come at six falls and again at ten, when one of the eleven guns is left.
    if (m_Schedule.Fallen() == 6 || m_Schedule.Fallen() == 10) Start(RocketRain());
  }

 private:
  Ref<Animator> animator;
  bool IsRotateBody = true;
};
REGISTER(Boss24)

}
