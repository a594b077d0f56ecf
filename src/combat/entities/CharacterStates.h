/*
 * Builds each character state from pointers to the character's own methods: one to run on
 * entering, one on executing and optionally one on leaving. The template forwards the three calls,
 * and a state adds code of its own only where it answers messages. States hold no data: what a
 * hook needs is kept in the character, and often has to be set by the method that switches to the
 * state.
 */
#pragma once

#include "combat/entities/Character.h"

// What a character does for the time being. A state only calls the character's hooks.
template <class Self, auto OnEnter, auto OnExecute, auto OnExit = nullptr>
class CharacterState : public State<Character> {
 public:
  // One object per state, made on first use and shared by all characters. A field added to a state
  // would therefore be shared by them too.
  static Self* Instance() {
    static Self state;
    return &state;
  }
  void Enter(Character& character) override { Run<OnEnter>(character); }
  void Execute(Character& character) override { Run<OnExecute>(character); }
  void Exit(Character& character) override { Run<OnExit>(character); }

 private:
  template <auto Hook>
  static void Run(Character& character) {
    // A nullptr hook is dropped at compile time; Call could not deduce a class from it.
    if constexpr (!std::is_null_pointer_v<decltype(Hook)>) Call(character, Hook);
  }
  // Kind is deduced from the hook. The cast is not checked at run time, so a state whose hook
  // belongs to a subclass may only be entered by characters of that subclass. A virtual hook still
  // reaches its override.
  template <class Kind> // a state may belong to one kind of character
  static void Call(Character& character, void (Kind::*hook)()) {
    (static_cast<Kind&>(character).*hook)();
  }
};

struct CharacterGlobalState : CharacterState<CharacterGlobalState, nullptr, &Character::OnRunning> {
  bool OnMessage(Character& character, const Telegram& message) override;
};
struct CharacterWaitState : CharacterState<CharacterWaitState, &Character::OnStartWait, &Character::OnWaiting> {
  bool OnMessage(Character& character, const Telegram& message) override;
};
struct CharacterMoveState : CharacterState<CharacterMoveState, &Character::OnStartMove, &Character::OnMoving> {
  bool OnMessage(Character& character, const Telegram& message) override;
};

// clang-format off
struct CharacterFollowState : CharacterState<CharacterFollowState, &Character::OnStartFollow, &Character::OnFollowingTarget> {};
struct CharacterChasingState : CharacterState<CharacterChasingState, &Character::OnStartChase, &Character::OnChasing> {};
struct CharacterDeadState : CharacterState<CharacterDeadState, &Character::OnStartDead, &Character::OnDying> {};
// Ends itself: when the points run out, EndOrbit switches to waiting and calls back.
struct CharacterMoveByOrbits : CharacterState<CharacterMoveByOrbits, &Character::OnStartMoveByOrbits, &Character::OnMovingByOrbits> {};
struct CharacterMoveBySplineOrbits : CharacterState<CharacterMoveBySplineOrbits, &Character::OnStartMoveBySplineOrbit, &Character::OnMovingBySplineOrbit, &Character::OnEndMoveBySplineOrbit> {};
struct CharacterHoverState : CharacterState<CharacterHoverState, &Character::OnStartHover, &Character::OnHovering, &Character::OnExitHover> {};
// Leaves by itself on arrival, for the path state if IsMovePath is set and for hovering otherwise.
struct CharacterAppearState : CharacterState<CharacterAppearState, &Character::OnStartAppear, &Character::OnAppearing, &Character::OnExitAppear> {};
struct CharacterTransformState : CharacterState<CharacterTransformState, &Character::OnStartTransform, &Character::OnTransforming, &Character::OnExitTransform> {};
// Enter through RotateTo, which stores the direction, time limit and callback first.
struct CharacterRotatingState : CharacterState<CharacterRotatingState, &Character::OnStartRotate, &Character::OnRotating, &Character::OnExitRotate> {};
// Needs no enter hook, as OnSetupHoziontalMove clears the flag that makes the first run pick a
// corner.
struct CharacterHorizontalState : CharacterState<CharacterHorizontalState, nullptr, &Character::OnHoziontalMoving> {};
struct CharacterMoveOutState : CharacterState<CharacterMoveOutState, &Character::OnStartMoveOut, &Character::OnMovingOut, &Character::OnExitMoveOut> {};
// OnMovePathSetup has to supply the points; without any, the running hook does nothing.
struct CharacterMovePathState : CharacterState<CharacterMovePathState, &Character::OnMovePathStart, &Character::OnMovePathRunning> {};
struct MeteoriteState : CharacterState<MeteoriteState, &Character::OnMeteoriteStart, &Character::OnMeteoriteRunning> {};
struct FollowPlayerState : CharacterState<FollowPlayerState, &Character::OnFollowPlayerStart, &Character::OnFollowPlayerRunning> {};
struct CharacterAutoChasingState : CharacterState<CharacterAutoChasingState, &Character::OnStartAutoChasing, &Character::OnAutoChasing, &Character::OnExitAutoChasing> {};
struct CharacterUltimate : CharacterState<CharacterUltimate, &Character::OnStartUltimate, &Character::OnUsingUltimate, &Character::OnExitUltimate> {};
struct CharacterThrowAway : CharacterState<CharacterThrowAway, &Character::OnStartThrowingAway, &Character::OnThrowingAway, &Character::OnExitThrowingAway> {};
// clang-format on
