// Towers that can't be hit themselves: each of their guns has hit points of its own, and with the last one they fall.

#include "combat/enemies/NumberedEnemy.h"
#include "combat/entities/AIController.h"
#include "combat/entities/Spline.h"
#include "combat/weapons/MainPart.h"
#include "combat/weapons/PhasedBeams.h"
#include "core/Utilss.h"
#include "data/CharacterInfo.h"
#include "engine/Camera.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/RunningLevel.h"
#include "game/Shortcuts.h"

namespace {

double Edge(double side) { return Camera::Position().y + side * Camera::Size().y / 2; } // 1 is the top

void StopBeams(MainPart* gun) {
  if (auto* beams = gun ? dynamic_cast<PhasedBeams*>(gun->GetShootPattern()) : nullptr) beams->StopAll();
}

}

class GunTower : public NumberedEnemy {
 public:
  FIELDS(NumberedEnemy)

  void Battlecry() override {
    NumberedEnemy::Battlecry();
    IsHideOnRadar = true;
    m_Collider->SetEnabled(false);
    for (size_t i = 0; i < m_MainParts.size(); ++i) {
      m_MainParts[i]->SetActive(true);
      MakeTarget(*m_MainParts[i], m_MaxHp * m_HpShare, [this, i] { MainPartDestroy(i); });
    }
  }

 protected:
  GunTower(double hpShare, double scoreShare) : m_HpShare(hpShare), m_ScoreShare(scoreShare) {}
  virtual void OnGunFallen(size_t gun) {}
  bool IsFallen(size_t gun) const { return gun >= m_MainParts.size() || m_MainParts[gun]->IsDead(); }

 private:
  void MainPartDestroy(size_t index) {
    MainPart& gun = *m_MainParts[index];
    OnGunFallen(index);
    gun.SetActive(false);
    PutEffect(gun.Position(), int(Size()));
    ShakeCamera(0.075);
    Hub().AddScoresByHP(m_MaxHp * m_ScoreShare);
    if (std::ranges::all_of(m_MainParts, [](const Ref<MainPart>& part) { return part->IsDead(); })) Dead();
  }

  double m_HpShare, m_ScoreShare; // of each gun, in the tower's hit points
};
REGISTER(GunTower)

// A beam across the middle, and the mirror that it needs: without either there is no more fire.
class Enemy265 : public GunTower {
 public:
  FIELDS(GunTower)
  ROW(.kind = TOWER, .entry = STAY, .gate = 9.5, .attacks = {{fire(0), rest(0)}}, .reading = EACH_ENTRY, .speedOf = {0},
      .death = PLAIN, .guns = 2)
  Enemy265() : GunTower(0.5, 1) {}

  void Battlecry() override {
    SetPosition({0, Position().y});
    GunTower::Battlecry();
  }
  void OnWeaponRunning() override {
    if (!IsFallen(0) && !IsFallen(1)) GunTower::OnWeaponRunning();
  }
  void OnGunFallen(size_t) override { StopBeams(Gun(0)); }
};
REGISTER(Enemy265)

// Four emitters in a chain of beams, which stands in another figure each time. Each beam needs both of its ends.
class Enemy280 : public GunTower {
 public:
  FIELDS(GunTower, BotsTransformSpawn)
  ROW(.kind = TOWER, .entry = STAY, .death = PLAIN, .guns = 4)
  Enemy280() : GunTower(1, 1) {}

  void Battlecry() override {
    const Ref<Object>& figure = BotsTransformSpawn.at(size_t(RandomInt(0, int(BotsTransformSpawn.size()))));
    for (size_t i = 0; i < m_MainParts.size(); ++i) {
      m_MainParts[i]->SetPosition(figure->Children().at(i)->Position());
      m_MainParts[i]->PlayPrefireEffect();
    }
    GunTower::Battlecry();
    for (size_t i = 0; i + 1 < m_MainParts.size(); ++i) m_MainParts[i]->GetShootPattern()->Shoot();
  }
  void OnWeaponRunning() override {}

  void OnGunFallen(size_t fallen) override {
    if (fallen > 0)
      if (auto* beam = dynamic_cast<BeamPattern*>(m_MainParts[fallen - 1]->GetShootPattern())) beam->StopBeams();
    for (size_t i = 0; i < m_MainParts.size(); ++i)
      if (!IsLinked(i)) m_MainParts[i]->StopPrefireEffect();
  }

 private:
  bool IsLinked(size_t gun) const { return !IsFallen(gun) && ((gun > 0 && !IsFallen(gun - 1)) || !IsFallen(gun + 1)); }
  std::vector<Ref<Object>> BotsTransformSpawn; // the figures
};
REGISTER(Enemy280)

// Two stations at the sides of the screen with three beams each, which either look for the ship or cut across the way.
class Enemy285 : public GunTower {
 public:
  FIELDS(GunTower, _StationBots, _StationGuns)
  ROW(.kind = TOWER, .entry = STAY, .speedOf = {0}, .done = {0, 1, 2, 3, 4, 5}, .death = PLAIN, .guns = 6)
  Enemy285() : GunTower(0.5, 1.0 / 6) {}

  void Battlecry() override {
    SetPosition({0, Position().y});
    GunTower::Battlecry();
    const double edge = Camera::Position().x + Camera::Size().x / 2 - 0.45;
    for (const Ref<Object>& station : _StationBots)
      station->SetPosition({station->Position().x > 0 ? edge : -edge, station->Position().y});
    m_IsAimed = RandomInt(0, 2) == 1;
  }

  void OnRunning() override {
    GunTower::OnRunning();
    if (IsDeactive()) return;
    m_MinLifeTime = m_MainParts.front()->Position().y < Edge(-1) ? 0 : 2;
    if (!m_IsAimed || !_IsRotateGun) return;
    for (const Ref<Object>& mount : _StationGuns) {
      const double wanted = (mount->Position() - PlayerPosition() - Vec2::Up()).Angle(); // its lower side fires
      mount->SetAngle(Utilss::TurnedBy(mount->Angle(), wanted, 3 * Time::Delta));
    }
  }

  void OnWeaponRunning() override {
    if (!IsHoldingFire && _EnableShot) Start(Attack());
  }
  void OnShootDoneEvent() override { _IsRotateGun = true; }
  void OnGunFallen(size_t gun) override { StopBeams(Gun(gun)); }

  // There is nothing left to pay for: its guns were, one by one.
  void OnStartDead() override {
    Character::OnStartDead();
    m_MaxHp = 0;
    m_Exp = 0;
    Hub().Level().Killed.Raise(*this);
    Deactive();
  }

 private:
  Routine Attack() {
    constexpr double kFollowing = 0.6;
    _EnableShot = false;
    if (!m_IsAimed) TurnAtRandom();
    for (size_t i = 0; i < m_MainParts.size(); ++i)
      if (const double y = m_MainParts[i]->Position().y; y > Edge(-1) && y < Edge(1) + 0.5) FireGun(i);
    co_await Seconds(kFollowing);
    if (m_IsAimed) _IsRotateGun = false;
    co_await Seconds(_TimeAttack[0] - kFollowing);
    _EnableShot = true;
    m_IsAimed = RandomInt(0, 2) == 1;
  }

  // Inwards, and up or down to where the ship is.
  void TurnAtRandom() {
    const bool isAbove = PlayerPosition().y > Position().y;
    for (const Ref<Object>& mount : _StationGuns) {
      const double slope = isAbove ? RandomInt(30, 60) : RandomInt(-60, -30);
      mount->SetAngle(mount->Position().x < Position().x ? 90 + slope : -90 - slope);
    }
  }

  std::vector<Ref<Object>> _StationBots, _StationGuns; // the stations, and what turns on them
  bool m_IsAimed = false;
};
REGISTER(Enemy285)
