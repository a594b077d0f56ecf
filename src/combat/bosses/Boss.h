#pragma once

#include <functional>
#include <vector>

#include "combat/enemies/Enemy.h"

struct GunGroup;

// What all bosses share: the way in, a death of chained explosions before the reward, and what each mode pays and
// records for it. A boss is destroyed when it leaves play, so every fight starts from constructed values.
class Boss : public Enemy {
 public:
  FIELDS(Enemy, m_BossBody, m_ExplosionPositionParent, m_GunPaint)

  void Created() override;
  void Init() override;
  bool HandleMessage(const Telegram& message) override;
  bool IsDead() override { return _IsDie || Enemy::IsDead(); }
  void TriggerStayed(Trigger& other) override; // hurts the ship that touches it
  void OnStartDead() override;
  void OnDying() override;
  void OnHandleGlobalMessage(const Telegram& message) override;
  void OnDrop() override;
  void EnableMovePath(const std::vector<Ref<Spline>>& paths) override;
  void Deactive() override;
  virtual void FlashAll();
  void OnExploding();

 protected:
  void SendAllEnemiesAway();
  // One step on the way in from above, to a place that is seen from the middle of the view. True once, on arrival: from
  // then on it may fire.
  bool FlyInStep(Vec2 place);
  bool HasLost(const std::vector<int>& guns) const; // all of them
  bool IsOpen(int gun) const;                       // has come out by now, also when it has fallen since
  Routine WaitForShot(int gun);                     // that has just begun, with its warning
  static void CeaseFire(MainPart& gun);             // also a shot that it has begun

  // Burning holes in its body, for the share of its strength that is gone.
  void ShowWounds(double lost);
  // For all to see. While it takes on its next shape the wrecks of its guns burst, so many times.
  void ChangeStage(int bursts = 1);

  // Fifteen rockets that dive into the view from above.
  Routine RocketRain();

  // What a boss with a gun schedule adds of its own.
  friend class GunSchedule;
  virtual Routine Volley(const GunGroup& group); // a row of its table
  virtual void OnGunOpened(int gun) {}
  virtual void OnGunFallen(int gun) {}

  void PaintGuns();
  Routine BurstWrecks(int times);
  void ClearShots();
  void ClearRockets();
  void FlyApart();

  Ref<Object> m_BossBody;
  Ref<Object> m_ExplosionPositionParent; // its children mark where the death explodes
  std::vector<Ref<Object>> m_ExplosionPositions;
  int m_GunPaint = 0; // which of the paints of their pictures its guns wear, from 1 on
  bool _IsDie = false, isStageClear = false;
  double m_DyingTime = 2, m_ExplosionTime = 0, m_ExplosionRate = 0.2;
  size_t m_ExplosionCount = 0, m_Wounds = 0;
};

// The catalogue's row of a boss, by its template: 525 for Boss25, 924 for BossMini24.
int RowOfBoss(std::string_view name);
// The templates that are bosses.
std::vector<std::string> BossNames();
