#pragma once

#include "combat/enemies/Enemy.h"
#include "combat/entities/CharacterStates.h"

// One of a formation in the weekly alien event. It keeps its place until its spawner tells it to jump at the ship, to
// chase it or to open fire, and from then on it fires whatever else it does. Touching the ship doesn't kill it.
class EnemyAlien : public Enemy {
 public:
  FIELDS(Enemy)

  void Created() override;
  void InitWeaponPart(const PartInfos& partInfos, int level) override;
  void InitSpecification(const BigNumber& maxHp, int damage, double speed, double maxSpeed, double accel,
                         int level) override;
  void OnWeaponRunning() override;
  void OnStartAlienJumping() override;
  void OnStartAlienChasing() override;
  void OnAlienChasing() override;

  void SetSke(int id); // its look, of ten, counted from 0
  void Setup(double jump_drn, double chasing_stop_time, double alien_chasing_speed);
  void Jump();
  void Chase();
  void Attack();

  Vec2 posEnemyFirstLocal; // its place in the formation, to which it jumps back

 private:
  Routine Wake();
  void JumpBack();
  Vec2 PlayerAhead() const; // where the ship is when the camera has moved on

  double JUMP_DURATION = 2;       // seconds, of each half
  double CHASING_STOP_TIME = 3;   // for which it keeps to one target
  double ALIEN_CHASING_SPEED = 1; // the share of its way that it covers in a second
  bool attacking = false;
  Vec2 currentPos; // that it chases
  double interval = 0;
};

// clang-format off
struct EnemyAlienAttackState : CharacterState<EnemyAlienAttackState, &Character::OnStartAlienJumping, &Character::OnAlienJumping, &Character::OnExitAlienJumping> {};
struct EnemyAlienChasingState : CharacterState<EnemyAlienChasingState, &Character::OnStartAlienChasing, &Character::OnAlienChasing, &Character::OnExitAlienChasing> {};
struct EnemyAlienFightState : CharacterState<EnemyAlienFightState, &Character::OnStartAlienFighting, &Character::OnAlienFighting, &Character::OnEndAlienFighting> {};
