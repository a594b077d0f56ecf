#pragma once

#include "combat/bosses/Boss.h"
#include "combat/bosses/GunSchedule.h"

// A boss whose hit points are those of its guns: it flies in, and from then on its schedule opens and fires them. A
// kind of big boss is a table of guns and what is truly its own.
class BigBoss : public Boss {
 public:
  FIELDS(Boss, _paths)

  void Battlecry() override;
  void OnAppearing() override;
  void OnWeaponRunning() override;
  int CountFiredGuns() const override { return GetTable().CountFired(); }

 protected:
  virtual const GunTable& GetTable() const = 0;
  virtual void InitBigBoss();        // before it flies in
  virtual void AppearDoneCallback(); // when it has arrived
  virtual void AttackBehavior();     // each step in which it may fire

  GunSchedule m_Schedule{*this};
  std::vector<Ref<Spline>> _paths;
};

// In a class of its own: GUNS(…). A boss that is its table alone: BIG_BOSS(Boss21, …).
#define GUNS(...)                             \
  const GunTable& GetTable() const override { \
    static const GunTable table{__VA_ARGS__}; \
    return table;                             \
  }
#define BIG_BOSS(NAME, ...)     \
  class NAME : public BigBoss { \
   public:                      \
    FIELDS(BigBoss)             \
    GUNS(__VA_ARGS__)           \
  };                            \
  REGISTER(NAME)
