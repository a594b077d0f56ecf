#pragma once

#include "combat/bosses/BigBoss.h"

class Enemy121;
class WeaponBoss5BigCenterGun;

// The early bosses, which have stages of their own. Nothing hurts their bodies: each part that is shot off may bring
// the next stage.
class ArmouredBoss : public Boss {
 public:
  FIELDS(Boss)
  void Created() override;
  void InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                         int level) override;
  void Battlecry() override;
  void Damaged(const BigNumber&) override {}

 protected:
  enum Bar { NO_BAR, SMALL_BAR, MEDIUM_BAR };
  virtual void OnPartLost() = 0;
  // Can be shot off from now on; with a share of the boss's hit points, in percent.
  void Expose(MainPart& part, double percent, Bar bar = MEDIUM_BAR);
};

// Six small guns take turns. When they are gone it sinks, raises plates around itself and opens its sides, behind which
// the big guns wait.
class Boss2 : public ArmouredBoss {
 public:
  FIELDS(ArmouredBoss, m_LeftPanel, m_RightPanel, m_BorderBody, m_Barriers, m_BodySprites)
  void InitWeaponPart(const PartInfos& partInfos, int level) override;
  void InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                         int level) override;
  void OnStartAppear() override;
  void OnExitAppear() override;
  void OnStartTransform() override;
  void OnRunning() override;
  void OnWeaponRunning() override;
  void FlashAll() override;
  int CountFiredGuns() const override { return 9; }

 private:
  void OnPartLost() override;
  Routine OnTransform();

  Ref<Animator> m_LeftPanel, m_RightPanel;
  Ref<Object> m_BorderBody;
  std::vector<Ref<MainPart>> m_Barriers;
  std::vector<Ref<PartSprite>> m_BodySprites;
  double m_WaitingNextShootTime = 2;
  size_t m_CurrentSkillIndex = 1;
  bool IsPreFiring = false;
};

// Has six eyes, which wake up when its big guns are gone. Everything else falls silent while it launches its missiles.
class Boss3 : public ArmouredBoss {
 public:
  FIELDS(ArmouredBoss, m_Eyes)
  void InitWeaponPart(const PartInfos& partInfos, int level) override;
  void InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                         int level) override;
  void Reset() override;
  void OnStartAppear() override;
  void OnAppearing() override;
  void OnStartHover() override;
  Vec2 FindNewHoveringPosition() override;
  void OnWeaponRunning() override;
  void OnStartMissileState();
  void OnShootingMissileState();
  void OnExitMissileState();
  int CountFiredGuns() const override { return 5; }

 private:
  void OnPartLost() override;
  void WakeEyes();
  std::vector<Enemy121*> LivingEyes() const;

  std::vector<Ref<Enemy121>> m_Eyes;
  int m_MissileState = 0; // 0 charging, 1 fired
  double m_CountdownMissileTime = 1;
  bool IsSideGunSpeedUp = false;
};

// Fires its guns in groups. Now and then they all give way to a volley of the two at its flanks.
class Boss4 : public BigBoss {
 public:
  FIELDS(BigBoss)
  GUNS(.place = {0, 5.2}, .gate = 20,
       .groups = {{.id = 1, .guns = {{0, 15}, {1, 15}}, .headStart = 0.3},
                  {.id = 2, .guns = {{2, 25}}, .headStart = 0.3},
                  {.id = 3, .guns = {{3, 25}, {4, 25}}, .headStart = 0.7},
                  {.id = 4, .guns = {{5, 40}}, .headStart = 0.7},
                  {.id = VOLLEY, .guns = {{6, 5}, {7, 5}}, .volley = {pause(0.5), fire(6, 7)}},
                  {.id = EARLY_VOLLEY, .volley = {pause(0.5), fire(6, 7)}, .interval = 6, .livesWith = {0, 1, 2}}},
       .phases = {{0, {1, 2, EARLY_VOLLEY}}, {3, {3, 4, VOLLEY}}})

 protected:
  void InitBigBoss() override;
  void AttackBehavior() override;
  Routine Volley(const GunGroup& group) override;
  void OnGunFallen(int gun) override;

 private:
  enum { VOLLEY = 5, EARLY_VOLLEY };
  double _HoldingFireTime = 0; // for which all times stand still
};

// Six side guns and a beam; then it unfolds, and what comes out are four sweeping guns around a big one.
class Boss5 : public ArmouredBoss {
 public:
  FIELDS(ArmouredBoss)
  void InitWeaponPart(const PartInfos& partInfos, int level) override;
  void OnAppearing() override;
  void OnRunning() override;
  void OnWeaponRunning() override;
  void OnStartTransform() override;
  int CountFiredGuns() const override { return 12; }

 private:
  void OnPartLost() override;
  bool ChargesLaser();
  Routine OnTransform();

  Ref<WeaponBoss5BigCenterGun> m_WeaponBigCenterGun;
};
