#pragma once

#include "combat/bosses/Boss.h"

class WeaponBoss1BigCenterGun;

// The first boss. Three small guns take turns until half of its hit points are gone; then it throws off its armour, and
// what is left are three big guns that have to be shot off.
class Boss1 : public Boss {
 public:
  FIELDS(Boss)

  void Created() override;
  void InitWeaponPart(const PartInfos& partInfos, int level) override;
  void InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                         int level) override;
  void Battlecry() override;
  void OnStartAppear() override;
  void OnAppearing() override;
  void OnStartHover() override;
  void OnStartTransform() override { IsHoldingFire = true; }
  void OnTransforming() override;
  void OnRunning() override;
  void OnWeaponRunning() override { AttackBehavior(); }
  void Fire() override;
  using Boss::OnHit;
  void OnHit(const BigNumber& damage, Vec2 hitPos, const std::string& info) override;
  void Damaged(const BigNumber& damage) override;
  int CountFiredGuns() const override { return 6; }

 private:
  void AttackBehavior();
  void DoSkill1();
  void DoSkill2();
  void DoSkill3();
  void DoSkill4();
  Routine OnDoingSkill1();
  Routine OnDoingSkill3();
  void HandleGunShoot(int index, MainPart& gun);
  void EnrageUp(const BigNumber& damage);
  void ThrowOffArmour();
  void OnBigGunDestroyed(MainPart& gun, double share); // of the boss's hit points
  void UpdateIdleAnim();
  void PlayIdleAnim();

  double m_IdleTime = 0, m_WaitingNextShootTime = 2, m_TransformingTime = 2;
  double m_MiniSideGunReloadTime = 1, m_MiniCenterGunReloadTime = 5;
  double m_BigSideGunReloadTime = 2, m_BigCenterGunReloadTime = 2;
  int m_CurrentIdleState = 1, m_CurrentSkillIndex = 1;
  bool IsShooting = false; // a skill waits for its shots
  Ref<MainPart> m_PreviousWeapon, m_MiniCenterGun, m_MiniLeftSideGun, m_MiniRightSideGun;
  Ref<WeaponBoss1BigCenterGun> m_BigCenterGun;
  Ref<MainPart> m_BigLeftSideGun, m_BigRightSideGun;
  std::vector<Ref<MainPart>> m_Phase2WeaponList; // the big guns that still stand
};
