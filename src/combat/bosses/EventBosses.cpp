// Bosses of the seasons and of the stages that three players fly together.

#include "combat/bosses/WheelBoss.h"
#include "combat/entities/PartSprite.h"
#include "combat/weapons/MainPart.h"
#include "engine/Register.h"
#include "engine/Trigger.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"

namespace {

class BossEvent2 : public WheelBoss {
 public:
  // Of these groups, 1 and 3 open first and hold five guns between them.
  FIELDS(WheelBoss)
  GUNS(.place = {0, 4.5}, .isTimedFromOpen = true,
       .groups =
           {{.id = 1,
             .guns = {{0, 30}},
             .volley = {fireInTurn(0.55, 0.55, 0, 0, 0, 0)},
             .headStart = 0.5,
             .hidesFallen = true},
            {.id = 2, .guns = {{1, 20}, {2, 20}}, .atOnce = 1},
            {.id = 3, .guns = {{3, 10}, {4, 10}, {5, 20}, {6, 20}}, .volley = {fireInTurn(0.6, 1, 3, 4, 5, 6)}},
            {.id = 4, .guns = {{7, 20}, {8, 20}, {9, 20}, {10, 20}}},
            {.id = 5, .guns = {{12, 15}, {14, 15}, {11, 15}, {13, 15}}, .atOnce = 2, .interval = 11, .then = {4, 6}},
            {.id = 6, .guns = {{15, 30}}}},
       .phases = {{0, {1, 3}}})

 protected:
  // The schedule has counted the gun before it makes this call, so 5 and 11 include the one that
  // has just fallen.
  void OnGunFallen(int gun) override {
    WheelBoss::OnGunFallen(gun);
    if (m_Schedule.Fallen() == 5) RotateBody(270, 2);
    if (m_Schedule.Fallen() == 11) Spin(40);
  }
};
REGISTER(BossEvent2)

// Turns to the ship all the time.
class BossEvent3 : public BigBoss {
 public:
  // Each phase waits for as many losses as the phases before it have guns: groups 2 and 4 hold
  // four, 3 and 5 bring that to 8, 1 and 6 to 11, and the last two groups make 15.
  FIELDS(BigBoss)
  GUNS(.clip = "idle", .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 20}}, .headStart = 0.6},
                  {.id = 2, .guns = {{2, 25}, {1, 25}}, .hidesFallen = true},
                  {.id = 3, .guns = {{3, 25}, {4, 25}}, .interval = 4, .hidesFallen = true},
                  {.id = 4, .guns = {{5, 18}, {6, 18}}, .interval = 6, .hidesFallen = true},
                  {.id = 5, .guns = {{7, 18}, {8, 18}}, .interval = 8, .hidesFallen = true},
                  {.id = 6, .guns = {{9, 25}, {10, 25}}, .interval = 10},
                  {.id = 7,
                   .guns = {{11, 20}, {12, 20}},
                   .volley = {fire(11), pause(1), fire(12)},
                   .interval = 12,
                   .hidesFallen = true},
                  {.id = 8,
                   .guns = {{13, 20}, {14, 20}},
                   .volley = {fire(13), pause(1), fire(14)},
                   .interval = 14,
                   .hidesFallen = true}},
       .phases = {{0, {2, 4}}, {4, {3, 5}}, {8, {1, 6}}, {11, {7, 8}}})

  void OnWeaponRunning() override {
    BigBoss::OnWeaponRunning();
    RotateByPlayer(GetObject(), 3);
  }
};
REGISTER(BossEvent3)

// Two of its guns take another's place when they are half broken, and one shares its turns with a gun that nobody can
// hit.
class HalloweenBoss : public BigBoss {
 public:
  // Group 2 only pauses: gun 1 shoots through kTurns, which runs from the first phase on, before
  // group 2 makes that gun a target. Volley also fires guns 6, 7 and 8, which the table doesn't
  // name.
  FIELDS(BigBoss, _BodySpine)
  GUNS(.groups = {{.id = 1, .guns = {{0, 20}}, .restsMeanwhile = true},
                  {.id = 2, .guns = {{1, 50}}, .volley = {pause(0)}},
                  {.id = 3, .guns = {{2, 20}}, .restsMeanwhile = true},
                  {.id = 4, .guns = {{3, 20}}},
                  {.id = 5, .guns = {{4, 20}, {5, 20}}},
                  {.id = kTurns, .interval = 1, .restsMeanwhile = true, .livesWith = {1}}},
       .phases = {{0, {3, 1, kTurns}}, {.opens = {4, 5, 2}, .without = {0, 2}}})

  int CountFiredGuns() const override { return 9; }
  void OnDrop() override { Mode().bossDrops(Position()); } // the season's own loot

 protected:
  static constexpr int kTurns = 6;

  void InitBigBoss() override {
    BigBoss::InitBigBoss();
    GetObject()->SetLocalScale(0.8);
    // Scales an interval that Begin must have filled by now: 3 seconds become 6.
    m_Schedule.Hurry(kTurns, 2); // at first it takes its time
    for (const Ref<MainPart>& gun : m_MainParts)
      if (Trigger* touch = gun->Get<Trigger>()) touch->SetHears(0); // a ship may brush against them
  }

  Routine Volley(const GunGroup& group) override {
    switch (group.id) {
      case 1: return Shoot(0, m_Schedule.IsStanding(2) ? "shoot1" : "shoot-left");
      case 3: return Shoot(Healthier(2, 7, 3), m_Schedule.IsStanding(0) ? "shoot1" : "shoot-right");
      case 4: return Shoot(Healthier(3, 6, 4), "");
      case kTurns: return TakeTurns();
      default: return BigBoss::Volley(group);
    }
  }

  void OnGunFallen(int gun) override {
    // Holds once, when the second of the two falls, and takes back the doubling of InitBigBoss.
    if ((gun == 0 || gun == 2) && !m_Schedule.IsStanding(0) && !m_Schedule.IsStanding(2)) m_Schedule.Hurry(kTurns, 0.5);
    if (gun == 0 || gun == 2) CalmBody();
  }

 private:
  // At 50 percent the gun still fires itself, at 49 the other takes over. The group's interval
  // then becomes that of the other gun, replacing whatever Hurry had made of it.
  size_t Healthier(int gun, int other, int group) {
    if (Gun(size_t(gun))->GetCurrentHpPercentage() >= 50) return size_t(gun);
    m_Schedule.SetInterval(group, other);
    return size_t(other);
  }

  // Until its shot is done.
  Routine Shoot(size_t index, const char* clip) {
    if (!FireGun(index)) co_return;
    if (*clip && _BodySpine) _BodySpine->PlayAnimationWithMix(clip, true, 0.4);
    co_await WaitForShot(int(index));
    if (*clip) CalmBody();
  }

  Routine TakeTurns() {
    const bool isOther = std::exchange(indexAttack2, 1 - indexAttack2) == 1;
    co_await Shoot(isOther ? 8 : 1, "");
    // Tick has set the clock to 0 and a resting group's clock stands still, so about the whole
    // interval is left here. A negative delay moves the clock on: of 6 seconds 3 remain until gun
    // 1, while gun 8 waits all 6.
    if (isOther) m_Schedule.Delay(kTurns, -m_Schedule.TimeLeft(kTurns) / 2);
  }

  void CalmBody() {
    // These are the guns whose shots move the body. While one of them still fires its clip has to
    // go on, so the last to finish brings back the idle one.
    for (const size_t gun : {0, 2, 7})
      if (!Gun(gun)->IsShotFinished()) return;
    if (_BodySpine) _BodySpine->PlayAnimationWithMix("idle", true, 0.4);
  }

  Ref<PartSprite> _BodySpine;
  // 0 when gun 1 is next, 1 for gun 8.
  int indexAttack2 = 0;
};
REGISTER(HalloweenBoss)

}
