#pragma once

#include <string>
#include <vector>

#include "combat/enemies/Enemy.h"
#include "data/CharacterInfo.h"

struct EnemyRow {
  enum Entry { STAY, PATH, APPEAR, HOVER, WAIT, SLIDE };
  enum Order { RANDOM, IN_TURN, IN_TURN_FROM_SECOND, IN_TURN_AFTER_REST }; // IN_TURN moves on before its rest
  enum Reading { ONCE, EACH_ENTRY, EACH_SHOT, NEVER };                     // of the seconds between attacks
  enum Turning { ALWAYS, BETWEEN_SHOTS, WHILE_SHOOTING, WHEN_FIRING };     // WHEN_FIRING: while low enough to fire
  enum Death { PLAIN, RUMBLE, QUIET, RING };                               // RING throws bullets

  EnemyType kind = EnemyType::MEDIUM;
  Entry entry = PATH;
  EnemyDraw x{-3, 2, true}, y{3, 5, true};          // where it flies to, from the middle of the view
  double gate = 8.5;                                // it fires when it is no higher above the middle of the view
  std::vector<std::vector<EnemyStep>> attacks = {}; // none: each gun fires by its own reload
  Order order = RANDOM;
  Reading reading = ONCE;
  std::vector<int> speedOf = {};           // rest(k) lasts as long as this gun's attack speed says,
  std::vector<double> seconds = {3, 3, 3}; // else so many seconds
  std::vector<int> done = {};              // the guns after whose shots it calms down
  std::string calm = "idle";               // how it looks then
  std::string start = {};                  // and when it comes in
  double turnSpeed = 0;                    // of GunTransform towards the ship
  Turning turning = ALWAYS;
  Death death = QUIET;
  Vec2 scale{1, 1};
  double angle = 0;
  bool isHidden = false;      // can't be hit before it is low enough to fire
  double dash = 0;            // on even levels it first crosses to the other side, so high above the middle of the view
  bool isDelayedOnce = false; // before its first attack only
  int guns = 0;               // that it fires by code of its own
};

// Most enemies are one pattern with a row of parameters: they come in, repeat their attacks once they are low enough
// on the screen, turn a part of themselves to the player's ship, and go out with a bang. A class of this family is
// named after its id in the catalogue and says only its ROW; those that do more override a hook as well.
class NumberedEnemy : public Enemy {
 public:
  FIELDS(Enemy, paths, GunTransform, m_Shield, _TimeAttack, _delay)

  void Created() override;
  void FirstFrame() override;
  void Reset() override;
  void InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                         int level) override;
  void Battlecry() override;
  void OnStartAppear() override;
  void OnAppearing() override;
  void OnMovePathRunning() override;
  void OnTransforming() override;
  void OnRunning() override;
  void OnWeaponRunning() override;
  void OnShootDoneEvent() override;
  void OnStartDead() override;
  int CountFiredGuns() const override;
  bool IsBursting() const override { return GetRow().death == RING; }

 protected:
  using enum EnemyType;
  using enum EnemyRow::Entry;
  using enum EnemyRow::Order;
  using enum EnemyRow::Reading;
  using enum EnemyRow::Turning;
  using enum EnemyRow::Death;
  using Row = EnemyRow;
  static constexpr double kInRange = -1; // a gate: on the screen and within sight of the ship
  static constexpr Draw kOwn{1, 0};      // a draw: x as it is, y above the view
  virtual const Row& GetRow() const = 0;

  static Step delay() { return {Step::DELAY}; }
  static Step rest(int k) { return {Step::REST, {k}}; }

  virtual size_t ChooseAttack();
  double SecondsOf(const EnemyStep& step) override;
  Routine ShotBehaviour();

  std::vector<Ref<Spline>> paths;
  Ref<Object> GunTransform;
  Ref<MainPart> m_Shield;          // takes the hits until it breaks
  std::vector<double> _TimeAttack; // the seconds of rest(k)
  double _delay = 0.5;
  size_t _IndexAttack = 0; // goes on in the enemy's next life
  bool _EnableShot = true, _IsRotateGun = true;
  bool IsFastAppear = false; // it dashes to its place

 private:
  void Enter(Row::Entry entry);
  void StartDash();
  void FastAppear();
  bool IsTurning() const;
  bool IsGateOpen();
  void ReadIntervals();
};

#define ROW(...)                       \
  const Row& GetRow() const override { \
    static const Row row{__VA_ARGS__}; \
    return row;                        \
  }
#define ENEMY(ID, ...)                     \
  class Enemy##ID : public NumberedEnemy { \
   public:                                 \
    FIELDS(NumberedEnemy)                  \
    ROW(__VA_ARGS__)                       \
  };                                       \
  REGISTER(Enemy##ID)
