#pragma once

#include "combat/bosses/Boss.h"

class BossWeapon;

// A boss whose hit points are those of its guns. It flies in, opens guns with a share of its own hit points, and dies
// when enough of them are shot off. A kind of big boss says in InitBigBoss how many guns it has and how many must fall,
// opens the first ones in AppearDoneCallback, and fires the open ones in AttackBehavior.
class BigBoss : public Boss {
 public:
  FIELDS(Boss, _paths)

  void Battlecry() override;
  void OnAppearing() override;
  void OnWeaponRunning() override;

 protected:
  using Callback = std::function<void()>;
  virtual void InitBigBoss();
  virtual void AppearDoneCallback() = 0;
  virtual void AttackBehavior() = 0;
  virtual void CheckBossDead(); // after each destroyed gun
  void WeaponOpen(int id, Callback openCallback, int hpPercent, Callback deadCallback);

  std::vector<Ref<BossWeapon>> _BossWeapons; // in the order of the template
  std::vector<double> _TimeAttack, _CountDownTime;
  std::vector<bool> _IsOpenWeapon;
  int _CountWeaponDestroy = 0, _TotalWeaponDie = 0;
  std::vector<Ref<Spline>> _paths;
  Vec2 _AppearPos; // from the middle of the view
};
