#pragma once

#include "core/Telegram.h"

bool IsGamePaused(); // the hub's own pause

// What an owner does for the time being. A state keeps no data, so one instance serves every owner.
template <class T>
class State {
 public:
  virtual ~State() = default;
  virtual void Enter(T& owner) {}
  virtual void Execute(T& owner) {}
  virtual void Exit(T& owner) {}
  virtual bool OnMessage(T& owner, const Telegram& message) { return false; } // true when handled
};

// Runs the current state of its owner, and a global state beside it. It stands still while the game is paused.
template <class T>
class StateMachine {
 public:
  explicit StateMachine(T* owner) : m_Owner(owner) {}

  // Plain assignments: nothing is entered or left.
  void SetCurrentState(State<T>* state) { m_CurrentState = state; }
  void SetPreviousState(State<T>* state) { m_PreviousState = state; }
  void SetGlobalState(State<T>* state) { m_GlobalState = state; }
  State<T>* CurrentState() const { return m_CurrentState; }
  State<T>* PreviousState() const { return m_PreviousState; }
  State<T>* NextState() const { return m_NextState; }
  State<T>* GlobalState() const { return m_GlobalState; }
  bool isInState(const State<T>* state) const { return m_CurrentState == state; }

  void Update() {
    if (IsGamePaused()) return;
    if (m_GlobalState) m_GlobalState->Execute(*m_Owner);
    if (m_CurrentState) m_CurrentState->Execute(*m_Owner);
  }

  // The current state is asked first.
  bool HandleMessage(const Telegram& message) {
    if (m_CurrentState && m_CurrentState->OnMessage(*m_Owner, message)) return true;
    return m_GlobalState && m_GlobalState->OnMessage(*m_Owner, message);
  }

  // Also leaves and enters again when the state is the current one.
  void ChangeState(State<T>* state) {
    m_NextState = state;
    m_PreviousState = m_CurrentState;
    if (m_CurrentState) m_CurrentState->Exit(*m_Owner);
    m_CurrentState = state;
    if (state) state->Enter(*m_Owner);
  }
  void RevertToPreviousState() { ChangeState(m_PreviousState); }

 private:
  T* m_Owner;
  State<T>*m_CurrentState = nullptr, *m_PreviousState = nullptr, *m_GlobalState = nullptr, *m_NextState = nullptr;
};
