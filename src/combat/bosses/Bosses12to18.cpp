/*
 * Adds to the gun tables of seven bosses what a table can't say. When a group's turn comes, a
 * Volley override fires or calls what is special to it and leaves the other groups to
 * BigBoss::Volley. OnGunOpened and OnGunFallen answer the fight by opening groups, hurrying them
 * or changing the body. Counters and flags kept in the boss carry a pattern from one volley to the
 * next.
 */
#include "combat/bosses/Bosses12to18.h"

#include "combat/entities/Spline.h"
#include "combat/weapons/Bullet.h"
#include "combat/weapons/MainPart.h"
#include "core/Yielders.h"
#include "engine/Animator.h"
#include "engine/Camera.h"
#include "engine/Random.h"
#include "engine/Register.h"

REGISTER(Boss12)
REGISTER(Boss13)
REGISTER(Boss14)
REGISTER(Boss15)
REGISTER(Boss16)
REGISTER(Boss17)
REGISTER(Boss18)

namespace {

void CallHelper(const Boss& boss, int id, Vec2 place) {
  const std::string name = "Enemy" + std::to_string(id);
  SpawnEnemy({.name = name, .id = id, .level = boss.m_Level, .position = place, .dropMatchID = id});
}

}

Routine Boss12::Volley(const GunGroup& group) {
  if (group.id == HELPERS) CallHelper(*this, 217, Position() + Vec2{RandomFloat(-1.7, 1.7), 8});
  co_await BigBoss::Volley(group);
}

void Boss12::OnGunFallen(int gun) {
  if (gun == 0) m_Schedule.Hurry(2, 0.8);
  if (gun == 3) m_Schedule.Hurry(4, 0.8);
}

Routine Boss13::Volley(const GunGroup& group) {
  if (group.id == HELPERS) CallHelper(*this, 231, Position());
  co_await BigBoss::Volley(group);
}

void Boss13::OnGunOpened(int gun) {
  if (gun == 0) m_Schedule.Open(2);
  if (gun == 3) m_Schedule.Open(HELPERS);
}

Routine Boss14::Volley(const GunGroup& group) {
  for (int i = 0; group.id == BOMBS && i < 3; ++i) Start(CreatAlertBoom());
  co_await BigBoss::Volley(group);
}

Routine Boss14::CreatAlertBoom() {
  const double x = RandomFloat(-4, 4);
  const Ref<Object> mark = AlertBoom.Make(Camera::Main());
  mark->SetPosition({x, Camera::Position().y + 8.7});
  mark->DestroyAfter(3.2);
  const Ref<Animator> look = mark->GetInChildren<Animator>();
  look->Play("idle", false);
  co_await Yielders::InFight(1.5);
  look->Play("idle2", true);
  // The bomb comes 2.5 seconds after the mark, which stays until 3.2.
  co_await Yielders::InFight(1);
  CreatBoom({x, Camera::Position().y + 12});
}

void Boss14::CreatBoom(Vec2 place) {
  Bullet* bomb = Bullet::Take(Boom, place);
  if (!bomb) return;
  constexpr double kSpeed = 11;
  bomb->InitBullet(m_MainParts[0]->GetDamage() * 1.3, kSpeed, kSpeed, kSpeed, 0, 0, BulletType::STRAIGHT,
                   ::IngameType::MAIN_FIGHTER, "foe-shell", 0, 0, 0);
  bomb->SetRotate(false);
  bomb->SetMaxLifeTime2(6);
  bomb->FireTowardTarget(place - Vec2::Up());
  bomb->FollowCamera(false);
}

Routine Boss15::Volley(const GunGroup& group) {
  if (group.id != 1) {
    co_await BigBoss::Volley(group);
    co_return;
  }
  const size_t gun = ++count % 4 == 0 ? 0 : 1;
  FireGun(gun);
  co_await Until([this, gun] { return m_MainParts[gun]->IsShotFinished(); });
}

void Boss15::OnGunFallen(int) {
  // Which gun fell doesn't matter: 0, 4 and 5 can go in any order, and the last of them completes
  // the set.
  if (HasLost({0, 4, 5}))
    for (const int id : {4, 5}) m_Schedule.Open(id);
}

Routine Boss16::Volley(const GunGroup& group) {
  if (group.id == 1) {
    for (const int gun : _IsAttack1Type1 ? std::vector{0} : std::vector{6, 7}) FireGun(size_t(gun));
    if (--m_ShotsLeft > 0) co_return;
    _IsAttack1Type1 = !_IsAttack1Type1;
    // Set for the shape that begins now: 6 single volleys or 3 double ones.
    m_ShotsLeft = _IsAttack1Type1 ? 6 : 3;
    m_Schedule.SetInterval(1, _IsAttack1Type1 ? 0 : 6);
  } else if (group.id == 4) {
    FireGun(_IsAttack4Type1 ? 4 : 5);
    _IsAttack4Type1 = !_IsAttack4Type1;
    m_Schedule.SetInterval(4, _IsAttack4Type1 ? 4 : 5);
  } else {
    co_await BigBoss::Volley(group);
    if (group.id == 3) co_await Until([this] { return m_MainParts[3]->IsShotFinished(); });
  }
}

Routine Boss17::Volley(const GunGroup& group) {
  if (group.id == 1)
    FireGun(size_t(_Weapon1AttackType++ % 2));
  else
    co_await BigBoss::Volley(group);
}

void Boss17::OnGunFallen(int gun) {
  // Gun 0 brings out both groups, guns 2 and 3 one each.
  if (gun == 0 || gun == 2) m_Schedule.Open(31);
  if (gun == 0 || gun == 3) m_Schedule.Open(32);
  if (gun == 6) m_Schedule.Open(51);
  if (gun == 7) m_Schedule.Open(52);
  // Once the set is lost it stays lost. Without the test for gun 5 and below, the fall of gun 6 in
  // the second shape would change the body again.
  if (gun <= 5 && HasLost({0, 2, 3, 4, 5})) ChangeBody("state2", {4, 6, 7});
}

void Boss18::OnGunFallen(int gun) {
  // Only a gun of the set can complete it, so later falls of other guns don't repeat the change.
  if ((gun == 2 || gun == 5 || gun == 6) && HasLost({2, 5, 6})) ChangeBody("state2", {1, 2, 4});
}
