// The enemies with numbers from 400 on, which new ones join at the end: so far a mini boss and its drones.

#include "combat/bosses/MiniBoss.h"
#include "combat/enemies/NumberedEnemy.h"
#include "combat/entities/AIController.h"
#include "combat/entities/HPBar.h"
#include "combat/entities/Spline.h"
#include "combat/weapons/MainPart.h"
#include "data/PartInfo.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/Spawner.h"

// Follows the ship at one of its sides until somebody shoots it down.
class Enemy404 : public Enemy {
 public:
  FIELDS(Enemy)

  void Created() override { AwakeEnemyMedium(); }
  void Battlecry() override {
    if (MainPart* gun = Gun(0)) gun->AddShootDoneEvent([this] { OnShootDoneEvent(); });
    for (const Ref<MainPart>& gun : m_MainParts) gun->ChangeReloadTime(gun->GetReloadTime() / 2);
    GetObject()->SetLocalScale(0.7);
    ActiveHpBar(true);
    IsInSideCamera = true;
  }
  void OnRunning() override {
    constexpr double kSpeed = 2;
    OnWeaponRunning();
    SetPosition(Vec2::MoveTowards(Position(), PlayerPosition() + Vec2{0.8 * Side(), 1}, kSpeed * Time::Delta));
    if (m_HpBar) m_HpBar->SetPosition(Position() + Vec2{0, m_HpBarOffset});
  }
  bool IsBursting() const override { return true; }
  void OnStartDead() override {
    Enemy::OnStartDead();
    OnDeadEnemyMedium(IsBursting());
  }
};
REGISTER(Enemy404)

// Lets out a pair of drones for each twentieth of its hit points that it loses.
class Enemy403 : public MiniBoss {
 public:
  FIELDS(MiniBoss)
  TURNS(.place = {0, 5.5}, .turns = {{{fire(0)}, 0}, {{fire(1)}, 1}})

  void Battlecry() override {
    MiniBoss::Battlecry();
    DamageTaken = 0;
    GetObject()->SetLocalScale(1.5);
  }

  void Damaged(const BigNumber& damage) override {
    MiniBoss::Damaged(damage);
    DamageTaken += CountTakenDamage(damage);
    if (DamageTaken < m_MaxHp / 20) return;
    DamageTaken = 0;
    for (const int side : {1, -1}) InstanceEnemy(side);
  }

 private:
  void InstanceEnemy(int side) {
    constexpr int kDrone = 404;
    Enemy* drone = SpawnEnemy({.name = "Enemy404",
                               .id = kDrone,
                               .position = Position() + Vec2{2.0 * side, 1},
                               .dropMatchID = kDrone,
                               .hp = Spawner::GetHpByWorld(kDrone),
                               .strength = Spawner::GetPartInfoByWorld(kDrone)});
    if (drone) drone->SetSide(side);
  }

  BigNumber DamageTaken;
};
REGISTER(Enemy403)
