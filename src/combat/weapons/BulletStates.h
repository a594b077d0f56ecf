/*
 * Turns pairs of Bullet methods into states, so that a flight is one alias here plus its methods
 * in Bullet. A method that fires a bullet hands the instance of its state to ChangeState; Enter
 * then prepares the flight and Execute runs one step of it. Flights with a null first argument
 * prepare their fields in the firing method instead.
 */
#pragma once

#include "combat/weapons/Bullet.h"

// How bullets fly. The states hold no data, so one instance of each serves every bullet.
template <void (Bullet::*OnEnter)(), void (Bullet::*OnExecute)()>
class BulletState : public State<Bullet> {
 public:
  // Each pair of methods is a type of its own and so has its own static object, which lives on
  // while bullets point to it.
  static BulletState& Instance() {
    static BulletState state;
    return state;
  }
  void Enter(Bullet& bullet) override {
    // A null hook is dropped at compile time, since a call through a null member pointer is
    // undefined.
    if constexpr (OnEnter != nullptr) (bullet.*OnEnter)();
  }
  void Execute(Bullet& bullet) override {
    if constexpr (OnExecute != nullptr) (bullet.*OnExecute)();
  }
};

using BulletGlobalState = BulletState<nullptr, &Bullet::OnRunning>;
using BulletWaitingState = BulletState<nullptr, nullptr>;
using BulletChasingState = BulletState<&Bullet::OnStartChase, &Bullet::OnChasing>;
using BulletChargeAndChasingState = BulletState<&Bullet::OnStartChargeAndChase, &Bullet::OnChargeAndChasing>;
using BulletMoveFowardState = BulletState<&Bullet::OnStartMoveFoward, &Bullet::OnMovingFoward>;
using BulletArcMoveState = BulletState<&Bullet::OnStartArcMove, &Bullet::OnArcMoving>;
using BulletMixState = BulletState<&Bullet::OnStartFireMix, &Bullet::OnFireMixing>;
using BulletBouncingType = BulletState<&Bullet::OnStartBouncingType, &Bullet::OnDoingBouncingType>;
using BulletWaveState = BulletState<&Bullet::OnWaveStart, &Bullet::OnWaveRunning>;
using BulletMoveRotateState = BulletState<nullptr, &Bullet::OnMoveRotateRunning>;
using BulletPaintState = BulletState<nullptr, &Bullet::OnPaintRunning>;
using BulletMainShip4State = BulletState<nullptr, &Bullet::OnBulletMainShip4Running>;
using BulletHalfChaseState = BulletState<&Bullet::OnStartHalfChase, &Bullet::OnHalfChasing>;
using BulletMainShip5State = BulletState<nullptr, &Bullet::OnBulletMainShip5Running>;
using BulletMoveByPath = BulletState<nullptr, &Bullet::OnBulletMovePathRunning>;
using BulletState2 = BulletState<nullptr, &Bullet::OnBulletState2Running>;
