#include "combat/bosses/Bosses6to10.h"

#include "combat/entities/CharacterStates.h"
#include "combat/entities/Spline.h"
#include "core/Yielders.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "multiplayer/PhotonBossEventManager.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"

REGISTER(Boss6)
REGISTER(Boss6_ShotPatern1Weapon1)
REGISTER(Boss6_ShotPaternWeapon2)
REGISTER(Boss7)
REGISTER(Boss7_Weapon5)
REGISTER(Boss8)
REGISTER(Boss9)
REGISTER(Boss10)

void Boss6::InitBigBoss() {
  BigBoss::InitBigBoss();
  for (const int gun : {4, 5, 6, 7}) m_MainParts[gun]->SetActive(false);
}

void Boss6::OnGunFallen(int) {
  if (!HasLost({1, 2, 3})) return;
  for (const int gun : {4, 5, 6, 7})
    if (!HasLost({gun})) m_MainParts[gun]->SetActive(true);
  m_Schedule.Open(3);
  m_Schedule.Open(4);
}

Routine Boss6_ShotPatern1Weapon1::OnShoot() {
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

void Boss6_ShotPaternWeapon2::Shoot() {
  Start(singleFile({.count = _bulletNum, .wait = m_FireRate}, [this](int) {
    const int muzzle = RandomInt(0, int(_PosTransform.size()));
    return fire({.from = At(_PosTransform, muzzle)->Position(),
                 .at = At(_TargetTransform, muzzle)->Position(),
                 .scale = _BulletScale,
                 .followsCamera = true});
  }));
}

void Boss7::OnGunFallen(int gun) {
  if (gun <= 1)
    for (const int id : {2, 4}) m_Schedule.Open(id);
  if (HasLost({0, 1, 2, 3, 6, 7}) && !std::exchange(IsHoldingFire, true)) Start(Leave());
}

Routine Boss7::Leave() {
  m_StateMachine.ChangeState(CharacterWaitState::Instance());
  while (!StepTowards(Camera::Position() + Vec2{0, 1})) co_await Yielders::InFight(0);
  m_Passenger->Play("1 to 2", false, [this] { Release(); });
  m_Speed = ++m_MaxSpeed;
  while (!StepTowards(Camera::Position() - Vec2{0, 20})) co_await Yielders::InFight(0);
  Release();
  Deactive();
}

// At the latest when the boss is out of sight, or the level would have no end.
void Boss7::Release() {
  if (!m_Passenger->GetObject()->IsActive()) return;
  const Vec2 place = m_Passenger->Position();
  m_Passenger->SetActive(false);
  constexpr int kRow = 154;
  SpawnEnemy({.name = "Boss7_Gun5", .id = kRow, .level = m_Level, .position = place, .dropMatchID = kRow});
}

void Boss7_Weapon5::Battlecry() {
  MiniBoss::Battlecry();
  IsHoldingFire = false;
  IsInSideCamera = true;
  m_Collider->SetEnabled(true);
  m_StateMachine.ChangeState(CharacterMovePathState::Instance());
}

const GunTable& Boss8::GetTable() const {
  enum { CORE, FIRST_OF_ROW, FIRST_OF_RING = 7, FIRST_OF_RIM = 13, END = 19 };
  static const GunTable table = [] {
    GunTable guns{.place = {0, 2},
                  .gate = 4,
                  .isTimedFromOpen = true,
                  .phases = {{0, {FIRST_OF_ROW, FIRST_OF_RING, FIRST_OF_RIM}}}};
    guns.groups = {{.id = CORE, .guns = {{CORE, 20}}, .headStart = 0.8},
                   {.id = FIRST_OF_RING, .then = {CORE}},
                   {.id = FIRST_OF_RIM, .headStart = 0.8, .then = {CORE}}};
    GunGroup &ring = guns.groups[1], &rim = guns.groups[2];
    for (int gun = FIRST_OF_RING; gun < FIRST_OF_RIM; ++gun) ring.guns.push_back({gun, 8});
    for (int gun = FIRST_OF_RIM; gun < END; ++gun) rim.guns.push_back({gun, 10});
    std::vector<int> row, others;
    for (int gun = FIRST_OF_ROW; gun < FIRST_OF_RING; ++gun) row.push_back(gun);
    for (const auto& share : ring.guns) others.push_back(share.gun);
    ring.waitsFor = row;
    for (const int gun : row)
      guns.groups.push_back({.id = gun,
                             .guns = {{gun, 7}},
                             .headStart = 0.9,
                             .waitsFor = others,
                             .then = {gun == row.back() ? CORE : gun + 1}});
    return guns;
  }();
  return table;
}

void Boss9::FirstFrame() {
  BigBoss::FirstFrame();
  if (Profile().GetCurrentPlayMode() == PlayMode::PM_BOSS_EVENT)
    PhotonBossEventManager::Instance()->Boss9Instance = this;
}

void Boss9::OnGunFallen(int gun) {
  if (gun == 5) m_Schedule.Hurry(32, 0.8);
  if ((gun != 5 && gun != 6) || !HasLost({5, 6})) return;
  m_Schedule.Hurry(2, 0.7);
  ChangeBody("open", {41});
}

namespace {

// By group and turn. Each gun stands on the side of one that can be shot off.
struct Partner {
  int gun, side;
};
const std::vector<std::vector<Partner>> kTurns[] = {
    {}, {{{0, 0}}, {{1, 0}}}, {{{2, 2}}, {{3, 2}}}, {{{4, 4}, {7, 7}}, {{5, 4}, {8, 7}}, {{6, 4}, {9, 7}}}};

}

Routine Boss10::Volley(const GunGroup& group) {
  if (size_t(group.id) >= std::size(kTurns)) {
    co_await BigBoss::Volley(group);
    co_return;
  }
  const auto& turns = kTurns[group.id];
  const std::vector<Partner>& turn = turns[m_Turns[group.id]++ % turns.size()];
  m_Schedule.SetInterval(group.id, turn.front().gun);
  for (const auto& [gun, side] : turn)
    if (!HasLost({side})) FireGun(size_t(gun));
}

void Boss10::OnGunFallen(int gun) {
  if (gun == 4) m_Schedule.Open(41);
  if (gun == 7) m_Schedule.Open(42);
}
