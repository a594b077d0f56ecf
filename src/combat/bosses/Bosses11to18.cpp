// The bosses of worlds 11 to 18. Each is a table of guns and what is truly its own.

#include "combat/bosses/BigBoss.h"
#include "combat/entities/Spline.h"
#include "combat/weapons/Bullet.h"
#include "combat/weapons/MainPart.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "game/LevelPlans.h"

namespace {

// What is left of a pair fires faster.
BIG_BOSS(Boss11, .place = {0, 5.8}, .gate = 8, .isTimedFromOpen = true,
         .groups = {{.id = 1, .guns = {{0, 20}}, .headStart = 0.8, .then = {2}},
                    {.id = 2, .guns = {{1, 15}}, .interval = 0, .headStart = 0.5, .then = {3, 4}},
                    {.id = 3, .guns = {{2, 15}, {3, 15}}, .headStart = 0.7, .hurry = 0.7},
                    {.id = 4, .guns = {{4, 20}, {5, 20}}, .hurry = 0.8},
                    {.id = 5, .guns = {{6, 20}, {7, 20}}, .hurry = 0.8}},
         .phases = {{0, {1, 5}}})

// One of the boss's world, as strong as those that came before him.
void CallHelper(const Boss& boss, int id, Vec2 place) {
  const std::string name = "Enemy" + std::to_string(id);
  // The boss's own level counts only where it is the higher one. In world 12 the other level is
  // looked up for 60.
  const int level = std::max(boss.m_Level, EnemyLevelOf(boss.m_World * 5));
  SpawnEnemy({.name = name, .id = id, .level = level, .position = place, .dropMatchID = id});
}

// Its two last weapons wait for each other. Every now and then a helper flies in.
class Boss12 : public BigBoss {
 public:
  // Phases that begin with a number count fallen guns: groups 3 and 4 open after three falls,
  // which are guns 0, 1 and 2 of the first two groups.
  FIELDS(BigBoss)
  GUNS(.place = {0, 5.8}, .gate = 7, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 30}}, .headStart = 0.8, .hidesFallen = true},
                  {.id = 2, .guns = {{2, 15}, {1, 15}}, .interval = 1, .headStart = 0.5},
                  {.id = 3, .guns = {{3, 25}}, .headStart = 0.7, .waitsFor = {4}},
                  {.id = 4, .guns = {{4, 15}, {5, 15}}, .waitsFor = {3}, .hurry = 0.8},
                  {.id = HELPERS, .seconds = 20}},
       .phases = {{0, {1, 2, HELPERS}}, {3, {3, 4}}})

 protected:
  // The HELPERS group lists no guns. It is in the table for its timing, and its turn is used to
  // call the helper before the common volley runs.
  Routine Volley(const GunGroup& group) override {
    if (group.id == HELPERS) CallHelper(*this, 217, Position() + Vec2{RandomFloat(-1.7, 1.7), 8});
    co_await BigBoss::Volley(group);
  }
  // The table's hurry concerns what is left of the same group. Here a fall speeds up another
  // group: gun 0 hurries group 2, and gun 3 hurries group 4, the partner it took turns with.
  void OnGunFallen(int gun) override {
    if (gun == 0) m_Schedule.Hurry(2, 0.8);
    if (gun == 3) m_Schedule.Hurry(4, 0.8);
  }

 private:
  // Shares its numbers with the gun groups of the table, so it must differ from 1 to 4.
  enum { HELPERS = 5 };
};
REGISTER(Boss12)

// One weapon brings out the next.
class Boss13 : public BigBoss {
 public:
  // Only group 1 opens by phase. Groups 4, 5 and 6 follow one another through .then, and the rest
  // are opened by OnGunOpened.
  FIELDS(BigBoss)
  GUNS(.place = {0, 5.5}, .gate = 7, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 15}}, .headStart = 0.8, .then = {4}},
                  {.id = 2, .guns = {{1, 25}, {2, 25}}, .headStart = 0.8, .hurry = 0.8},
                  {.id = 4, .guns = {{3, 15}}, .headStart = 0.7, .then = {5}},
                  {.id = 5, .guns = {{4, 15}}, .headStart = 0.7, .then = {6}},
                  {.id = 6, .guns = {{5, 15}}, .headStart = 0.7},
                  {.id = HELPERS, .seconds = 17, .headStart = 0.8}},
       .phases = {{0, {1}}})

 protected:
  Routine Volley(const GunGroup& group) override {
    if (group.id == HELPERS) CallHelper(*this, 231, Position());
    co_await BigBoss::Volley(group);
  }
  // These groups come when a gun has opened, not when it falls: group 2 fights beside gun 0, and
  // the helpers begin with gun 3.
  void OnGunOpened(int gun) override {
    if (gun == 0) m_Schedule.Open(2);
    if (gun == 3) m_Schedule.Open(HELPERS);
  }

 private:
  enum { HELPERS = 7 };
};
REGISTER(Boss13)

// Bombs fall where marks at the upper edge have warned of them.
class Boss14 : public BigBoss {
 public:
  FIELDS(BigBoss)
  GUNS(.place = {0, 5.5}, .gate = 7, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 25}}, .headStart = 0.8},
                  {.id = 2, .guns = {{1, 15}, {2, 15}}, .interval = 2, .headStart = 0.5},
                  {.id = 3, .guns = {{3, 15}, {4, 15}}, .interval = 4, .headStart = 0.8},
                  {.id = 4, .guns = {{5, 15}, {6, 15}}, .interval = 6, .headStart = 0.6},
                  {.id = BOMBS, .seconds = 10}},
       .phases = {{0, {1, 2, BOMBS}}, {3, {3, 4}}})

 protected:
  // Each bomb volley starts three marks. Each runs in a routine of its own with its own random
  // place, and the volley doesn't wait for them.
  Routine Volley(const GunGroup& group) override {
    for (int i = 0; group.id == BOMBS && i < 3; ++i) Start(CreatAlertBoom());
    co_await BigBoss::Volley(group);
  }

 private:
  enum { BOMBS = 5 };

  // One mark and its bomb: the first clip runs for 1.5 seconds, the second for 1 more, and the
  // bomb comes at 2.5. The mark goes at 3.2, so it is still seen for 0.7 seconds while the bomb is
  // on its way.
  Routine CreatAlertBoom() {
    const double x = RandomFloat(-4, 4);
    const Ref<Object> mark = Template("AlertBoom").Make(Camera::Main());
    mark->SetPosition({x, Camera::Position().y + 8.7});
    mark->DestroyAfter(3.2);
    const Ref<Animator> look = mark->GetInChildren<Animator>();
    look->Play("idle", false);
    co_await Seconds(1.5);
    look->Play("idle2", true);
    co_await Seconds(1);
    // The x is the one drawn for the mark, but the camera's height is read again, since the camera
    // can have moved during the waits. The bomb starts 3.3 higher than a mark set at the same
    // moment.
    CreatBoom({x, Camera::Position().y + 12});
  }

  void CreatBoom(Vec2 place) {
    Bullet* bomb = Bullet::Take("Bullet_1", place);
    // Without a bullet the mark simply passes and no bomb falls.
    if (!bomb) return;
    constexpr double kSpeed = 11;
    // The damage is taken from gun 0, whether it still stands or not: 100 there makes 130 here.
    bomb->InitBullet(m_MainParts[0]->GetDamage() * 1.3, kSpeed, kSpeed, kSpeed, 0, 0, BulletType::STRAIGHT,
                     ::IngameType::MAIN_FIGHTER, "foe-shell", 0, 0, 0);
    bomb->SetRotate(false);
    bomb->SetMaxLifeTime2(6);
    // The target lies one unit below the start, which gives a straight way down.
    bomb->FireTowardTarget(place - Vec2::Up());
    bomb->FollowCamera(false);
  }
};
REGISTER(Boss14)

// Of its two main guns only one can be hit, which fires every fourth shot; the other one falls with it.
class Boss15 : public BigBoss {
 public:
  // Group 3 follows group 2. Groups 4 and 5 have a condition of their own: guns 0, 4 and 5 must be
  // gone, in whatever order they fell.
  FIELDS(BigBoss)
  GUNS(.place = {0, 5.5}, .gate = 7, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 15}}, .interval = 1, .restsMeanwhile = true},
                  {.id = 2, .guns = {{2, 10}, {3, 10}}, .interval = 3, .headStart = 0.8, .then = {3}},
                  {.id = 3, .guns = {{4, 10}, {5, 10}}, .headStart = 0.8, .hidesFallen = true},
                  {.id = 4, .guns = {{6, 15}, {7, 15}}, .headStart = 0.8},
                  {.id = 5, .guns = {{8, 15}, {9, 15}}, .headStart = 0.2}},
       .phases = {{0, {1, 2}}, {.opens = {4, 5}, .without = {0, 4, 5}}})

 protected:
  Routine Volley(const GunGroup& group) override {
    if (group.id != 1) {
      co_await BigBoss::Volley(group);
      co_return;
    }
    // The count goes up before it is tested, so volleys 1, 2 and 3 fire gun 1 and volley 4 fires
    // gun 0. Gun 1 is in no group of the table and fires only from here.
    const int gun = ++count % 4 == 0 ? 0 : 1;
    FireGun(size_t(gun));
    // Keeps the volley going until the gun has finished its shot, so that guns 0 and 1 don't
    // overlap.
    co_await WaitForShot(gun);
  }
  void OnGunFallen(int gun) override {
    // No group lists gun 1, so it has to be brought down by hand. Its own fall can't lead back
    // here, as only gun 0 is tested.
    if (gun == 0) m_MainParts[1]->Destroy();
  }

 private:
  int count = 0;
};
REGISTER(Boss15)

// Changes between single and double shots.
class Boss16 : public BigBoss {
 public:
  // The table names guns 0 to 4. Guns 5, 6 and 7 are fired by Volley alone, and CountFiredGuns has
  // to include them: 8 stands for guns 0 to 7.
  FIELDS(BigBoss)
  GUNS(.place = {0, 5.5}, .gate = 7, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 50}}},
                  {.id = 2, .guns = {{1, 35}, {2, 35}}, .hurry = 0.5, .hidesFallen = true},
                  {.id = 3, .guns = {{3, 40}}, .headStart = 0.4, .restsMeanwhile = true},
                  {.id = 4, .guns = {{4, 40}}}},
       .phases = {{0, {1, 2}}, {3, {3, 4}}})
  int CountFiredGuns() const override { return 8; }

 protected:
  Routine Volley(const GunGroup& group) override {
    if (group.id == 1) {
      FireGun(_IsAttack1Type1 ? 0 : 6);
      if (!_IsAttack1Type1) FireGun(7);
      // The shape changes when the count runs out: first 5 single shots, then 3 double ones, then
      // 6 single, 3 double and so on. The interval's number goes with the gun: 0 for gun 0, 6 for
      // the pair 6 and 7.
      if (--m_ShotsLeft > 0) co_return;
      _IsAttack1Type1 = !_IsAttack1Type1;
      m_ShotsLeft = _IsAttack1Type1 ? 6 : 3;
      m_Schedule.SetInterval(1, _IsAttack1Type1 ? 0 : 6);
    } else if (group.id == 4) {
      FireGun(_IsAttack4Type1 ? 4 : 5);
      // The flip comes before the interval is set, so the interval belongs to the gun that fires
      // next: after gun 4 it is 5, after gun 5 it is 4.
      _IsAttack4Type1 = !_IsAttack4Type1;
      m_Schedule.SetInterval(4, _IsAttack4Type1 ? 4 : 5);
    } else {
      co_await BigBoss::Volley(group);
      if (group.id == 3) co_await WaitForShot(3);
    }
  }
  void OnGunOpened(int gun) override {
    if (gun == 0) m_Schedule.Delay(1, 1); // a moment's grace
  }

 private:
  bool _IsAttack1Type1 = true, _IsAttack4Type1 = true;
  int m_ShotsLeft = 5; // until the first weapon changes
};
REGISTER(Boss16)

// Each gun that falls in its second shape has another behind it.
class Boss17 : public BigBoss {
 public:
  // Group 31 stands under two conditions, the loss of gun 0 and the loss of gun 2, and group 32
  // likewise under guns 0 and 3. The body changes once guns 0, 2, 3, 4 and 5 are all gone. After
  // that the fall of gun 6 brings group 51, and that of gun 7 brings group 52.
  FIELDS(BigBoss)
  GUNS(.place = {0, 5.5}, .gate = 7, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 30}}},
                  {.id = 2, .guns = {{2, 25}, {3, 25}}, .hidesFallen = true},
                  {.id = 31, .guns = {{4, 25}}},
                  {.id = 32, .guns = {{5, 25}}, .interval = 4},
                  {.id = 4, .guns = {{6, 25}, {7, 25}}},
                  {.id = 51, .guns = {{8, 25}}},
                  {.id = 52, .guns = {{9, 25}}, .interval = 8},
                  {.id = 6, .guns = {{10, 30}}},
                  {.id = 7, .volley = {fire(11)}, .interval = 11}},
       .phases = {{0, {1, 2}},
                  {.opens = {31, 32}, .without = {0}},
                  {.opens = {31}, .without = {2}},
                  {.opens = {32}, .without = {3}},
                  {.opens = {4, 6, 7}, .without = {0, 2, 3, 4, 5}, .change = "change"},
                  {.opens = {51}, .without = {6}},
                  {.opens = {52}, .without = {7}}},
       .hidden = {6, 7, 8, 9, 10})

 protected:
  Routine Volley(const GunGroup& group) override {
    // Guns 0 and 1 fire in turn: a count of 0 gives gun 0, 1 gives gun 1, 2 gives gun 0 again. The
    // group lists gun 0 alone, so gun 1 has no fall of its own in the table.
    if (group.id == 1)
      FireGun(size_t(_Weapon1AttackType++ % 2));
    else
      co_await BigBoss::Volley(group);
  }

 private:
  int _Weapon1AttackType = 0;
};
REGISTER(Boss17)

// In its second shape the main gun and the pair beside it give way to each other.
BIG_BOSS(Boss18, .place = {0, 5}, .gate = 7, .isTimedFromOpen = true,
         .groups = {{.id = 1, .guns = {{0, 30}}, .volley = {fire(0, 11)}, .waitsFor = {3, 4}},
                    {.id = 2, .guns = {{1, 25}}},
                    {.id = 3, .guns = {{2, 25}}, .hidesFallen = true},
                    {.id = 4, .guns = {{3, 25}, {4, 25}}, .waitsFor = {11}},
                    {.id = 5, .guns = {{5, 25}, {6, 25}}, .hidesFallen = true},
                    {.id = 6, .guns = {{7, 25}, {8, 25}}, .hidesFallen = true},
                    {.id = 7, .guns = {{9, 25}, {10, 25}}, .hidesFallen = true, .then = {3, 5}}},
         .phases = {{0, {6, 7}}, {.opens = {1, 2, 4}, .without = {2, 5, 6}, .change = "change"}},
         .hidden = {0, 1, 3, 4})

}
