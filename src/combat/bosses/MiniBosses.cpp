// The mini bosses. Most are their table alone.

#include "combat/bosses/BigBoss.h"
#include "combat/bosses/BossWeapon.h"
#include "combat/bosses/MiniBoss.h"
#include "combat/entities/AIController.h"
#include "combat/entities/PartSprite.h"
#include "combat/entities/Spline.h"
#include "combat/weapons/MainPart.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Trigger.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"

// Makes and registers a class that is its table and nothing else. The table comes as variadic
// arguments, because commas within braces would split it if the macro took it as one.
#define MINI_BOSS(NAME, ...)     \
  class NAME : public MiniBoss { \
   public:                       \
    FIELDS(MiniBoss)             \
    TURNS(__VA_ARGS__)           \
  };                             \
  REGISTER(NAME)

// A mini boss whose guns are its hit points.
class BreakableMini : public BigBoss {
 public:
  FIELDS(BigBoss)

  void OnStartDead() override {
    // Taken before the base class runs, so that the death of this boss is reported to the hub
    // once, however often the call is repeated.
    const bool isFirst = !_IsDie;
    BigBoss::OnStartDead();
    if (isFirst) Hub().SetMiniDead();
  }
  void OnDrop() override {
    if (Mode().isMiniBossPaid) BigBoss::OnDrop();
  }
};
REGISTER(BreakableMini)

// Each gun of the second pair covers another one.
class Boss1_Mini : public BreakableMini {
 public:
  // Groups 1 and 2 open on arrival. Gun 4 lies behind gun 2 and opens when that has fallen, gun 5
  // behind gun 3 likewise, through the phases that name the fallen gun. Gun 5 fires at the attack
  // speed of gun 4. All times begin when a gun has opened, so the head starts hold for the late
  // guns too.
  FIELDS(BreakableMini)
  GUNS(.place = {0, 6.5}, .gate = 8.5, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 20}, {1, 20}}, .headStart = 0.8},
                  {.id = 2, .guns = {{2, 20}, {3, 20}}, .headStart = 0.3},
                  {.id = 3, .guns = {{4, 20}}, .headStart = 0.8},
                  {.id = 4, .guns = {{5, 20}}, .interval = 4, .headStart = 0.8}},
       .phases = {{0, {1, 2}}, {0, {3}, "", {2}}, {0, {4}, "", {3}}})
};
REGISTER(Boss1_Mini)

class Boss2_Mini : public BreakableMini {
 public:
  // Two chains run side by side: the loss of gun 0 opens group 4, and the loss of both guns 1 and
  // 2 opens group 3. The shares add up to the whole boss: 30 + 2 x 10 + 2 x 10 + 30 = 100.
  FIELDS(BreakableMini)
  GUNS(.place = {0, 6}, .gate = 8.5, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 30}}, .headStart = 0.8, .then = {4}},
                  {.id = 2, .guns = {{1, 10}, {2, 10}}, .headStart = 0.7, .then = {3}},
                  {.id = 3, .guns = {{3, 10}, {4, 10}}, .headStart = 0.9},
                  {.id = 4, .guns = {{5, 30}}, .headStart = 0.5}},
       .phases = {{0, {1}}})

  void OnGunOpened(int gun) override {
    // Group 2 stands in no phase and in no list of followers, so this call is what starts the
    // second chain. It waits until the first gun is really open.
    if (gun == 0) m_Schedule.Open(2);
  }
};
REGISTER(Boss2_Mini)

MINI_BOSS(Boss3_Mini, .place = {0, 5}, .gate = 7.5,
          .turns = {{{fire(0)}, 0}, {{fire(1)}, 1}, {{fire(2)}, 2}, {{fire(3)}, 3}})
MINI_BOSS(Boss4_Mini, .place = {0, 5}, .gate = 7.5, .turns = {{{fire(0, 1)}, 0}, {{fire(2, 3)}, 2}, {{fire(4)}, 4}})
MINI_BOSS(Boss5_Mini, .place = {0, 5}, .gate = 7.5, .headStart = 0.8,
          .turns = {{{fire(0)}, 0}, {{fire(1)}, 1}, {{fire(2, 3)}, 2}})
MINI_BOSS(Boss6_Mini, .place = {0, 5.5}, .gate = 7.5, .headStart = 0.8,
          .turns = {{{fire(0, 1)}, 0}, {{fire(2, 3)}, 2}, {{fire(4, 5)}, 4}})

// Slides out four more guns when it is hurt. They take turns with those that it has, and two others keep their own
// time.
class Boss7_Mini : public MiniBoss {
 public:
  Ref<Object> _Weapon1; // the slide
  FIELDS(MiniBoss, _Weapon1)
  TURNS(.place = {0, 3.5}, .gate = 6, .headStart = 0.8,
        .turns = {{{fire(2, 5)}, 2}, {{fire(7, 8)}, 7}, {{fire(3, 4)}, 3}, {{fire(6, 9)}, 6}},
        .specials = {{{fire(0, 1)}, 0}})

  void AttackBehavior() override {
    // The odd turns belong to the guns on the slide and are passed over until it is out: after
    // turn 0 the index is 1 and becomes 2, after turn 2 it is 3 and becomes 0. The 4 is the number
    // of turns in the table and has to change with it.
    if (!_IsOpenWeapon3 && IndexAttack % 2 == 1) IndexAttack = (IndexAttack + 1) % 4;
    MiniBoss::AttackBehavior();
    // The slide starts at 70 percent of the hit points or less. Until then, and again once it is
    // out, the step ends here.
    if (_IsOpenWeapon3 || !_Weapon1 || m_HP > m_MaxHp * 0.7) return;
    const Vec2 place = _Weapon1->LocalPosition(), out{place.x, kOut};
    _Weapon1->SetLocalPosition(Vec2::MoveTowards(place, out, 2 * Time::Delta));
    // The comparison is exact, so it counts on the last move ending on the target itself and not
    // just near it. From then on all four turns are taken.
    _IsOpenWeapon3 = _Weapon1->LocalPosition() == out;
  }

 private:
  // Local height of the slide when it is fully out; its x stays as it was.
  static constexpr double kOut = 3;
  bool _IsOpenWeapon3 = false;
};
REGISTER(Boss7_Mini)

MINI_BOSS(Boss8_Mini, .gate = 7.5, .headStart = 0.8, .turns = {{{fire(0)}, 0}, {{fire(1)}, 1}, {{fire(2)}, 2}})
MINI_BOSS(Boss9_Mini, .place = {0, 6.3}, .gate = 7.5, .headStart = 0.8,
          .turns = {{{fire(0, 1)}, 0}, {{fire(5)}, 5}, {{fire(2, 3)}, 2}, {{fire(4)}, 4}})

// Can't be hit before its first gun has opened.
class Boss10_Mini : public MiniBoss {
 public:
  FIELDS(MiniBoss)
  TURNS(.gate = 7.5, .headStart = 0.8,
        .turns = {{{fire(0)}, 0}, {{fire(1, 4)}, 1}, {{fire(5)}, 5}, {{fire(6, 7, 8, 9)}, 6}, {{fire(2, 3)}, 3}})

  void Battlecry() override {
    MiniBoss::Battlecry();
    // Shut from the beginning, so that there is something to open on arrival.
    if (BossWeapon* gun = MainGun()) gun->Shut();
  }
  void OnArrived() override {
    BossWeapon* gun = MainGun();
    if (!gun) return;
    // While this is set, OnWeaponRunning returns before it counts, so neither the turns nor their
    // head start run on during the opening.
    IsHoldingFire = true;
    // OnAppearing has switched the collider on just before it calls OnArrived, so it has to be
    // switched off here and not earlier.
    m_Collider->SetEnabled(false);
    // Set before Open is called, so that even an opening that ends at once finds it. It lets the
    // boss fire, makes the body open to hits, and takes the gun's own collider away.
    gun->_OpenWeaponDone = [this, gun] {
      IsHoldingFire = false;
      m_Collider->SetEnabled(true);
      gun->ActiveCollider(false);
    };
    gun->Open();
  }

 private:
  // Null if there is no gun 0 or if it is of another kind. Both callers then leave out the
  // opening, and the boss can be hit and fires from its arrival on.
  BossWeapon* MainGun() const { return Gun(0) ? Gun(0)->As<BossWeapon>() : nullptr; }
};
REGISTER(Boss10_Mini)

// Its last two guns ride on escorts, which circle as soon as it has arrived.
class Boss11_Mini : public MiniBoss {
 public:
  std::vector<Ref<Animator>> Pets;
  FIELDS(MiniBoss, Pets)
  TURNS(.headStart = 0.8, .turns = {{{fire(0)}, 0}, {{fire(1, 2)}, 1}, {{fire(3, 4)}, 3}})

  void OnArrived() override {
    for (const Ref<Animator>& pet : Pets) pet->Play("circle", true);
  }
  void OnStartDead() override {
    MiniBoss::OnStartDead();
    // The escorts have animators of their own, which are stopped here by hand.
    for (const Ref<Animator>& pet : Pets) pet->Stop();
  }
};
REGISTER(Boss11_Mini)

MINI_BOSS(Boss12_Mini, .headStart = 0.8,
          .turns = {{{fire(0)}, 0}, {{fire(1, 2, 3, 4)}, 1}, {{fire(5)}, 5}, {{fire(1, 2, 3, 4)}, 1}})
MINI_BOSS(Boss13_Mini, .place = {0, 5}, .headStart = 0.8,
          .turns = {{{fire(0, 1)}, 0}, {{fire(2)}, 2}, {{fire(3)}, 3}, {{fire(4, 5)}, 4}})
MINI_BOSS(Boss14_Mini, .place = {0, 5}, .headStart = 0.8,
          .turns = {{{fire(0, 1)}, 0}, {{fire(2, 3)}, 2}, {{fire(4, 5)}, 4}, {{fire(6, 7)}, 6}})

// Opens for three volleys in a row.
class Boss15_Mini : public MiniBoss {
 public:
  FIELDS(MiniBoss)
  TURNS(.gate = 7.5, .turns = {{{prefire(0, 1, 2, 3), pause(1), fire(0, 1, 2, 3)}, 0},
                               {{pause(1.5), fire(4, 5)}, 4},
                               {{pause(0.5), fire(6, 7)}, 6}})

  void AttackBehavior() override {
    // Sets the flag and starts a round if none is running. The base class isn't called, so its
    // count to the next turn plays no part here; the routine walks through the table by itself.
    if (!std::exchange(IsShoot, true)) Start(Volleys());
  }

 private:
  Routine Volleys() {
    for (const MiniTurn& turn : GetTable().turns) {
      Play("shoot");
      co_await Perform(turn.attack);
      MainPart* gun = Gun(size_t(turn.interval));
      // The interval of a row is here the time for which the boss stays open after the volley, 1
      // second if the gun is missing. Then it shuts, and the next row opens it again.
      co_await Seconds(gun ? gun->GetAttackSpeed() : 1);
      Play("idle");
    }
    // Cleared after the last row, so the next step in which the boss may fire begins a new round
    // with the first.
    IsShoot = false;
  }
  bool IsShoot = false;
};
REGISTER(Boss15_Mini)

MINI_BOSS(Boss16_Mini, .gate = 7.5, .headStart = 0.8,
          .turns = {{{fire(0), prefire(0)}, 0},
                    {{fire(1, 2, 6), prefire(1, 2, 6)}, 1},
                    {{fire(3, 4), prefire(3, 4)}, 3},
                    {{fire(5), prefire(5)}, 5}},
          .done = {0, 1, 3, 5})

class Boss17_Mini : public MiniBoss {
 public:
  Ref<Object> BossTransform;
  FIELDS(MiniBoss, BossTransform)
  TURNS(.gate = 7.5, .headStart = 0.5,
        .turns = {{{fire(0), play("shoot")}, 0}, {{fire(1, 2), play("shoot")}, 1}, {{fire(3, 4), play("shoot")}, 3}},
        .done = {0, 1, 3})

  void OnRunning() override {
    MiniBoss::OnRunning();
    // Turns BossTransform and not the boss's own object, as Boss21_Mini does.
    RotateByPlayer(BossTransform.Get(), 2);
  }
};
REGISTER(Boss17_Mini)

MINI_BOSS(Boss18_Mini, .headStart = 0.5,
          .turns = {{{fire(0), prefire(0), play("shoot")}, 0},
                    {{fire(1, 2), prefire(1, 2), play("shoot")}, 1},
                    {{fire(3), prefire(3), play("shoot")}, 3}},
          .specials = {{{fire(4)}, 4}}, .done = {0, 1, 3})
MINI_BOSS(Boss19_Mini, .headStart = 0.5,
          .turns = {{{fire(0, 1), prefire(0, 1), play("shoot")}, 0},
                    {{fire(2), prefire(2), play("shoot")}, 2},
                    {{fire(3, 4), play("shoot")}, 3}},
          .done = {0, 2, 3})
MINI_BOSS(Boss20_Mini,
          .turns = {{{play("shoot"), fire(0, 1)}, 0}, {{play("shoot"), fire(2, 3)}, 2}, {{play("shoot"), fire(6)}, 6}},
          .specials = {{{fire(4, 5)}, 4}}, .done = {0, 2, 4})

class Boss21_Mini : public MiniBoss {
 public:
  FIELDS(MiniBoss)
  TURNS(.headStart = 0.7,
        .turns = {{{play("shoot"), fire(0, 1)}, 0}, {{play("shoot"), fire(2, 3)}, 2}, {{play("shoot"), fire(5, 6)}, 6}},
        .specials = {{{fire(4)}, 4}}, .done = {0, 2, 5}, .fade = kLongShadow)

  void OnRunning() override {
    MiniBoss::OnRunning();
    RotateByPlayer(GetObject(), 4);
  }
  // Public because Boss22_Mini fades by the same times; a change here changes both.
  static constexpr FadeTimes kLongShadow{15, 22, 0.015, 0.02, true};
};
REGISTER(Boss21_Mini)

MINI_BOSS(Boss22_Mini, .turns = {{{fire(4, 5, 6)}, 4}, {{fire(7, 8)}, 7}}, .specials = {{{fire(0, 1, 2, 3)}, 0}},
          .done = {0, 4, 7}, .fade = Boss21_Mini::kLongShadow)

// Doesn't wander: it vanishes, and comes back on the other side of the screen.
class Boss23Mini : public MiniBoss {
 public:
  // A head start of 1 fills the whole first wait, so the first turn comes in the first step in
  // which the boss may fire.
  FIELDS(MiniBoss)
  TURNS(.place = {0, 5.5}, .headStart = 1,
        .turns = {{{fire(0)}, 0}, {{fire(5)}, 5}, {{play("shoot"), fire(1, 2, 3, 4)}, 1}},
        .specials = {{{fire(6, 7)}, 6}, {{fire(8, 9)}, 8}}, .done = {1})

  void OnMovePathRunning() override {
    // Stands in for the movement along a path. IsHideBody tells which half of the cycle is
    // running: waiting and fading out, or fading in at the new place until it is fully visible.
    if (IsDead()) return;
    if (IsHideBody)
      HideBody();
    else if (Fade(kStep) == 1)
      Show(true);
  }

 private:
  static constexpr double kStep = 0.06;

  double Fade(double step) {
    // The clamp makes the ends exactly 0 and 1, which the callers test for. With 0.06 a step, a
    // full fade takes 17 steps: 16 of them reach 0.96, and the next is cut off at 1. The step is
    // not scaled by time.
    m_Alpha = std::clamp(m_Alpha + step, 0.0, 1.0);
    for (PartSprite* look : GetObject()->GetAllInChildren<PartSprite>()) SetAlpha(*look->GetObject(), m_Alpha);
    return m_Alpha;
  }
  void Show(bool isShown) {
    ActiveHpBar(isShown);
    m_Collider->SetEnabled(isShown);
    IsHideOnRadar = !isShown;
    // What has just been shown is to be hidden next, and the other way round.
    IsHideBody = isShown;
    CountDownTimeHide = 0;
  }
  void HideBody() {
    // Guns 6 and 8 stand for the two pairs of the specials, and both must exist. While one of them
    // is still shooting, neither the count nor a fade that has begun goes on, so the boss doesn't
    // vanish in the middle of their shots.
    if (!Gun(6)->IsShotFinished() || !Gun(8)->IsShotFinished()) return;
    CountDownTimeHide += Time::Delta;
    if (CountDownTimeHide < 4) return;
    IsHideOnRadar = true;
    // It has left the radar already, but its collider and hit point bar stay until it is wholly
    // faded; Show(false) then removes them, and the move follows unseen.
    if (Fade(-kStep) > 0) return;
    Show(false);
    const double x = RandomFloat(1, 3.5);
    // From x = -2 it comes back between 1 and 3.5, from x = 2 between -3.5 and -1; exactly 0
    // counts as left. The side goes by the sign of x, the height by the camera: from its middle up
    // to 6.5 above.
    SetPosition({Position().x <= 0 ? x : -x, Camera::Position().y + RandomFloat(0, 6.5)});
  }

  double CountDownTimeHide = 0, m_Alpha = 1;
  bool IsHideBody = true; // the next time; else it is coming back
};
REGISTER(Boss23Mini)

class Boss25Mini : public MiniBoss {
 public:
  FIELDS(MiniBoss)
  TURNS(.place = {0, 5.5}, .turns = {{{fire(0, 1, 2)}, 0}, {{fire(3, 4)}, 3}, {{fire(6)}, 6}},
        .specials = {{{fire(5)}, 5}}, .fade = kShadow)

  void OnRunning() override {
    MiniBoss::OnRunning();
    RotateByPlayer(GetObject(), 1.4);
  }
  // Shared with Boss26Mini, so it has to stay public.
  static constexpr FadeTimes kShadow{10, 14, 0.05, 0.05};
};
REGISTER(Boss25Mini)

MINI_BOSS(Boss26Mini, .place = {0, 5.5}, .turns = {{{fire(0)}, 0}, {{fire(3, 2)}, 3}, {{fire(1)}, 1}},
          .specials = {{{fire(4, 5)}, 5}}, .fade = Boss25Mini::kShadow)

// Swings its beams round before they burn.
class Boss27Mini : public MiniBoss {
 public:
  // The two rows marked true keep the former wait while their guns fire one after the other; the
  // speed of gun 2 counts from the end of the volley.
  FIELDS(MiniBoss)
  TURNS(.place = {0, 5.5},
        .turns = {{{fire(0)}, 0},
                  {{fireInTurn(0.2, 0.5, 2, 3, 4, 5, 6, 7)}, 2, true},
                  {{fire(1)}, 1},
                  {{fireInTurn(0.2, 0.5, 2, 3, 4, 5, 6, 7)}, 2, true}},
        .specials = {{{fire(8, 9)}, 8}})

  Routine Attack(const MiniTurn& turn) override {
    // Tells the special from the turns by its address. That works because each call of GetTable
    // gives the same static table; a copied turn would not be recognised.
    if (&turn != &GetTable().specials.front()) co_return co_await MiniBoss::Attack(turn);
    for (const size_t gun : {8, 9}) {
      constexpr double kSpeed = 100; // degrees a second
      Object* arm = Gun(gun)->GetObject();
      // The shorter way round, between -180 and 180 degrees. From 10 to 350 the difference is 340,
      // which becomes -20, so the arm turns back 20 degrees in 0.2 seconds.
      const double way = std::remainder(RandomInt(0, 360) - arm->LocalAngle(), 360);
      // Each arm has its own way and so its own time, and its gun fires when that arm is there.
      // The routine doesn't wait for either of them.
      TurnTo(arm, arm->LocalAngle() + way, std::abs(way) / kSpeed).OnEnd([this, gun] {
        // The boss may have died while the arm was turning.
        if (!IsDead()) FireGun(gun);
      });
    }
  }
};
REGISTER(Boss27Mini)

MINI_BOSS(Boss28Mini, .place = {0, 4},
          .turns = {{{fire(0, 3), pause(0, 0.3), fireInTurn(0, 0.3, 4, 5, 6, 7, 8)}, 0, true}, {{fire(1, 2)}, 2}, {{}}},
          .specials = {{{fire(9)}, 9}})
MINI_BOSS(Boss29Mini, .place = {0, 4}, .turns = {{{fire(0)}, 0}, {{fire(1, 2)}, 1}, {{fire(3, 4)}, 3}},
          .specials = {{{fire(5, 6)}, 5}})
MINI_BOSS(Boss30Mini, .place = {0, 4},
          .turns = {{{fire(0)}, 0},
                    {{fire(1, 2), pause(0.5), fire(3, 5), pause(0.6), fire(4, 6)}, 6, true},
                    {{fire(7), pause(1), fire(8)}}},
          .specials = {{.attack = {fire(9, 10)}, .interval = 9, .next = 10}})
MINI_BOSS(Boss31Mini, .place = {0, 4}, .turns = {{{fire(0)}, 0}, {{fire(1, 2)}, 1}, {{fire(5)}, 5}, {{fire(3, 4)}, 3}},
          .specials = {{{fire(6)}, 6}})
