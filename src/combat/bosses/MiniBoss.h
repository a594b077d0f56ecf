#pragma once

#include <optional>
#include <string>

#include "combat/bosses/Boss.h"
#include "combat/bosses/FadeCycle.h"

// One turn of a mini boss's attacks.
struct MiniTurn {
  std::vector<EnemyStep> attack;
  int interval = -1;           // the gun whose attack speed is the time to the next turn; -1: as before
  bool isSetLast = false;      // when the attack has ended, else when it begins
  bool restsMeanwhile = false; // the next turn's time begins when the attack has ended
  int next = -1;               // of a special attack: the gun whose attack speed is from then on the time between turns
};

struct MiniTable {
  Vec2 place{0, 6}; // where it fights, from the middle of the view
  double gate = 8;  // it fires when it is no higher above the middle of the view
  double headStart = 0;
  std::vector<MiniTurn> turns;    // one after the other
  std::vector<MiniTurn> specials; // each on a time of its own, beside the turns
  std::vector<int> done = {};     // the guns after whose shots it calms down
  const char* calm = "idle";
  std::optional<FadeTimes> fade = {};
};

// A smaller boss, which has its hit points in its body and fires its guns in turns. In boss mode it only opens the way
// to the big one, and pays nothing.
class MiniBoss : public Boss {
 public:
  FIELDS(Boss, paths)
  MiniBoss() { m_HpBarOffset = 2.5; }

  void Battlecry() override;
  void OnAppearing() override;
  void OnWeaponRunning() override;
  using Boss::OnHit;
  void OnHit(const BigNumber& damage, Vec2 hitPos, const std::string& info) override;
  void OnStartDead() override;
  void OnDrop() override;
  void OnShootDoneEvent() override;
  int CountFiredGuns() const override;

 protected:
  virtual const MiniTable& GetTable() const = 0;
  virtual void OnArrived() {}                   // on its place in the view
  virtual void AttackBehavior();                // each step in which it may fire
  virtual Routine Attack(const MiniTurn& turn); // a row of its table

  std::vector<Ref<Spline>> paths;
  size_t IndexAttack = 0;
  double m_Pace = 1; // of all its waits

 private:
  double SpeedOf(int gun) const; // the time between turns when there is none
  Routine Take(const MiniTurn& turn);

  double CountDownTime = 0, TimeAttack = 0;
  bool m_IsResting = false;
  std::vector<double> m_SpecialTimes;
  FadeCycle m_Fading;
};

#define TURNS(...)                             \
  const MiniTable& GetTable() const override { \
    static const MiniTable table{__VA_ARGS__}; \
    return table;                              \
  }
