// The bosses of worlds 6 to 10. Each is a table of guns and what is truly its own.

#include "combat/bosses/BigBoss.h"
#include "combat/bosses/MiniBoss.h"
#include "combat/entities/CharacterStates.h"
#include "combat/entities/Spline.h"
#include "combat/weapons/ShootPattern.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "multiplayer/PhotonBossEventManager.h"

namespace {

BIG_BOSS(Boss6, .place = {0, 5.6}, .gate = 20,
         .groups = {{.id = 1, .guns = {{0, 25}}, .headStart = 0.8, .then = {6}},
                    {.id = 2, .guns = {{2, 20}, {3, 20}}, .hurry = 0.85},
                    {.id = 3, .guns = {{4, 25}, {5, 25}}, .headStart = 0.7, .isTimedFromOpen = true, .hurry = 0.7},
                    {.id = 4,
                     .guns = {{6, 40}, {7, 40}},
                     .headStart = 0.7,
                     .isTimedFromOpen = true,
                     .waitsFor = {4, 5},
                     .hurry = 0.7},
                    {.id = 5, .guns = {{8, 15}, {9, 15}}, .hurry = 0.7},
                    {.id = 6, .guns = {{1, 30}}, .headStart = 0.7}},
         .phases = {{0, {1, 2, 5}}, {.opens = {3, 4}, .without = {1, 2, 3}}}, .hidden = {4, 5, 6, 7})

// Rings from several muzzles, each a little further round than the one before.
class Boss6_ShotPatern1Weapon1 : public ShootPattern {
 public:
  int m_TotalWave = 1;
  double m_StartAngle = 0;
  std::vector<Ref<Object>> GunTransform;
  FIELDS(ShootPattern, m_TotalWave, m_StartAngle, GunTransform)
  void Shoot() override { Start(OnShoot()); }

 private:
  Routine OnShoot() {
    OnStartShoot();
    const int count = GetBulletAmount();
    double turn = m_StartAngle;
    for (int wave = 0; wave < m_TotalWave; ++wave) {
      for (const Ref<Object>& muzzle : GunTransform) {
        const Vec2 from = muzzle->Position();
        for (int i = 0; i < count && fire({.from = from, .at = from + FireDirection(turn + 360.0 / count * i)}); ++i)
          OnBulletAppear();
        turn += 6;
      }
      co_await Seconds(m_FireRate);
    }
    OnShotDone();
  }
};
REGISTER(Boss6_ShotPatern1Weapon1)

// One bullet after the other, each from any of its muzzles towards that one's marker.
class Boss6_ShotPaternWeapon2 : public CountedPattern {
 public:
  std::vector<Ref<Object>> _PosTransform, _TargetTransform;
  Vec2 _BulletScale{1, 1};
  FIELDS(CountedPattern, _PosTransform, _TargetTransform, _BulletScale)
  void Shoot() override {
    Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
      const int muzzle = RandomInt(0, int(_PosTransform.size()));
      return fire({.from = At(_PosTransform, muzzle)->Position(),
                   .at = At(_TargetTransform, muzzle)->Position(),
                   .scale = _BulletScale,
                   .followsCamera = true});
    }));
  }
};
REGISTER(Boss6_ShotPaternWeapon2)

// Doesn't die with its guns: it brings out a last one, which fights on by itself, and leaves.
class Boss7 : public BigBoss {
 public:
  FIELDS(BigBoss, m_Passenger)
  GUNS(.place = {0, 8}, .gate = 20, .outlivesGuns = true,
       .groups = {{.id = 1, .guns = {{0, 15}, {1, 15}}, .headStart = 0.8},
                  {.id = 2, .guns = {{2, 10}, {3, 10}}, .headStart = 0.5, .hurry = 0.9},
                  {.id = 3, .guns = {{4, 5}, {5, 5}}},
                  {.id = 4, .guns = {{6, 10}, {7, 10}}, .headStart = 0.5, .isTimedFromOpen = true, .hurry = 0.6}},
       .phases = {{0, {1, 3}}, {.opens = {2, 4}, .without = {0}}, {.opens = {2, 4}, .without = {1}}})

 protected:
  void OnGunFallen(int) override {
    if (HasLost({0, 1, 2, 3, 6, 7}) && !std::exchange(IsHoldingFire, true)) Start(Leave());
  }

 private:
  Routine Leave() {
    ChangeStage(2);
    m_StateMachine.ChangeState(CharacterWaitState::Instance());
    while (!StepTowards(Camera::Position() + Vec2{0, 1})) co_await Seconds(0);
    m_Passenger->Play("1 to 2", false, [this] { Release(); });
    m_Speed = ++m_MaxSpeed;
    while (!StepTowards(Camera::Position() - Vec2{0, 20})) co_await Seconds(0);
    Release();
    Deactive();
  }

  // At the latest when the boss is out of sight, or the level would have no end.
  void Release() {
    if (!m_Passenger->GetObject()->IsActive()) return;
    const Vec2 place = m_Passenger->Position();
    m_Passenger->SetActive(false);
    constexpr int kRow = 154;
    SpawnEnemy({.name = "Boss7_Gun5", .id = kRow, .level = m_Level, .position = place, .dropMatchID = kRow});
  }

  Ref<Animator> m_Passenger;
};
REGISTER(Boss7)

// What boss 7 leaves behind. Two of its guns fire together, the others in turns.
class Boss7_Weapon5 : public MiniBoss {
 public:
  FIELDS(MiniBoss)
  TURNS(.gate = 20, .headStart = 0.5, .turns = {{{fire(2)}, 2}, {{fire(3)}, 2}}, .specials = {{{fire(0, 1)}, 0}})
  void Battlecry() override {
    MiniBoss::Battlecry();
    IsHoldingFire = false; // it is there already
    IsInSideCamera = true;
    m_Collider->SetEnabled(true);
    m_StateMachine.ChangeState(CharacterMovePathState::Instance());
  }
  void OnStartDead() override { Boss::OnStartDead(); } // it is the boss of its level
  void OnDrop() override { Boss::OnDrop(); }
};
REGISTER(Boss7_Weapon5)

// Nineteen guns in rings. Those of the inner one come out one by one; with the first ring that is gone the core opens.
class Boss8 : public BigBoss {
 public:
  FIELDS(BigBoss)
  const GunTable& GetTable() const override {
    static const GunTable table = MakeTable();
    return table;
  }

 private:
  static GunTable MakeTable() {
    enum { CORE, INNER, MIDDLE = 7, OUTER = 13, END = 19 };
    GunTable table{.place = {0, 2}, .gate = 4, .isTimedFromOpen = true, .phases = {{0, {INNER, MIDDLE, OUTER}}}};
    std::vector<int> inner, middle;
    for (int gun = INNER; gun < MIDDLE; ++gun) inner.push_back(gun);
    for (int gun = MIDDLE; gun < OUTER; ++gun) middle.push_back(gun);
    table.groups = {{.id = CORE, .guns = {{CORE, 20}}, .headStart = 0.8},
                    {.id = MIDDLE, .waitsFor = inner, .then = {CORE}},
                    {.id = OUTER, .headStart = 0.8, .then = {CORE}}};
    for (int gun = MIDDLE; gun < OUTER; ++gun) table.groups[1].guns.push_back({gun, 8});
    for (int gun = OUTER; gun < END; ++gun) table.groups[2].guns.push_back({gun, 10});
    for (const int gun : inner)
      table.groups.push_back({.id = gun,
                              .guns = {{gun, 7}},
                              .headStart = 0.9,
                              .waitsFor = middle,
                              .then = {gun + 1 == MIDDLE ? CORE : gun + 1}});
    return table;
  }
};
REGISTER(Boss8)

// Behind its covers more guns wait, which come out one by one. All players of the world may share it.
class Boss9 : public BigBoss {
 public:
  FIELDS(BigBoss, _Cover1, _Cover2)
  GUNS(.place = {0, 5}, .gate = 6, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 40}}, .headStart = 0.5},
                  {.id = 2, .guns = {{1, 15}, {2, 15}, {3, 15}, {4, 15}}, .hurry = 0.8},
                  {.id = 31, .guns = {{5, 15}}, .headStart = 0.8},
                  {.id = 32, .guns = {{6, 15}}},
                  {.id = 41, .guns = {{7, 7}}, .headStart = 0.8, .then = {42}},
                  {.id = 42, .guns = {{8, 7}}, .headStart = 0.8, .then = {43}},
                  {.id = 43, .guns = {{9, 7}}, .headStart = 0.8, .then = {44}},
                  {.id = 44, .guns = {{10, 7}}, .headStart = 0.8}},
       .phases = {{0, {1, 2, 31, 32}}}, .hidden = {7, 8, 9, 10})
  void FirstFrame() override {
    BigBoss::FirstFrame();
    if (PhotonBossEventManager* match = PhotonBossEventManager::Instance()) match->Boss9Instance = this;
  }

 protected:
  void OnGunFallen(int gun) override {
    if (gun == 5) m_Schedule.Hurry(32, 0.8);
    if ((gun != 5 && gun != 6) || !HasLost({5, 6})) return;
    m_Schedule.Hurry(2, 0.7);
    _Cover1->Play("open", false);
    _Cover2->Play("open", false, [this] { m_Schedule.Open(41); });
  }

 private:
  Ref<Animator> _Cover1, _Cover2;
};
REGISTER(Boss9)

// Each of its guns has one or two beside it that take turns with it, and fall silent with it.
class Boss10 : public BigBoss {
 public:
  FIELDS(BigBoss)
  GUNS(.place = {0, 6.5}, .gate = 8.5, .isTimedFromOpen = true,
       .groups = {{.id = 1, .guns = {{0, 30}}, .headStart = 0.5},
                  {.id = 2, .guns = {{2, 25}}, .then = {1}},
                  {.id = 3, .guns = {{4, 20}, {7, 20}}, .headStart = 0.8, .hurry = 0.8},
                  {.id = 41, .guns = {{10, 10}, {13, 10}}},
                  {.id = 42, .guns = {{11, 10}, {12, 10}}}},
       .phases = {{0, {2, 3}}, {.opens = {41}, .without = {4}}, {.opens = {42}, .without = {7}}})

 protected:
  Routine Volley(const GunGroup& group) override {
    struct Partner {
      int gun, side; // the gun that can be shot off
    };
    static const std::vector<std::vector<Partner>> kTurns[] = {
        {{{0, 0}}, {{1, 0}}}, {{{2, 2}}, {{3, 2}}}, {{{4, 4}, {7, 7}}, {{5, 4}, {8, 7}}, {{6, 4}, {9, 7}}}};
    if (size_t(group.id) > std::size(kTurns)) {
      co_await BigBoss::Volley(group);
      co_return;
    }
    const auto& turns = kTurns[group.id - 1];
    const auto& turn = turns[m_Turns[group.id - 1]++ % turns.size()];
    m_Schedule.SetInterval(group.id, turn.front().gun);
    for (const auto& [gun, side] : turn)
      if (!HasLost({side})) FireGun(size_t(gun));
  }

 private:
  size_t m_Turns[3] = {}; // of the first groups
};
REGISTER(Boss10)

}
