#pragma once

#include <coroutine>
#include <functional>
#include <memory>
#include <utility>

#include "engine/Ref.h"

class Component;

// A sequence that waits across steps, written as a member coroutine of the component that starts it:
//   Routine Salvo() { for (int i = 0; i < 3; ++i) { Fire(); co_await Seconds(0.2); } }
// Parameters are taken by value. It ends when its object is deactivated or destroyed.
class Routine {
 public:
  struct Task;
  struct promise_type {
    Routine get_return_object() { return Routine(std::coroutine_handle<promise_type>::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { throw; }   // logged by whoever resumes it
    static void* operator new(size_t size); // frames come from a free list: a shot allocates nothing
    static void operator delete(void* frame, size_t size);

    Task* task = nullptr;
    std::coroutine_handle<promise_type> outer; // the routine that waits for this one
  };

  Routine(Routine&& other) noexcept : m_Handle(std::exchange(other.m_Handle, nullptr)) {}
  Routine& operator=(Routine&& other) noexcept {
    std::swap(m_Handle, other.m_Handle);
    return *this;
  }
  ~Routine() {
    if (m_Handle) m_Handle.destroy();
  }

  // Awaiting a routine runs it as part of the one that waits.
  struct Inner;
  Inner operator co_await() &&;

 private:
  friend class Routines;
  friend class Component;
  explicit Routine(std::coroutine_handle<promise_type> handle) : m_Handle(handle) {}
  std::coroutine_handle<promise_type> m_Handle;
};

// Names a started routine. Stopping one that has ended does nothing.
class RoutineHandle {
 public:
  RoutineHandle() = default;
  bool IsRunning() const;
  void Stop();

 private:
  friend class Routines;
  friend class Component;
  uint32_t m_Index = 0, m_Generation = 0;
};

struct Wait {
  enum class Kind { SECONDS, REAL_SECONDS, STEP, END_OF_STEP, CONDITION };
  Kind kind;
  double seconds = 0;
  std::function<bool()> condition = {};

  bool await_ready() const noexcept { return false; }
  void await_suspend(std::coroutine_handle<Routine::promise_type> handle);
  void await_resume() const noexcept {}
};

inline Wait Seconds(double seconds) { return {Wait::Kind::SECONDS, seconds}; }
inline Wait RealSeconds(double seconds) { return {Wait::Kind::REAL_SECONDS, seconds}; }
inline Wait NextFrame() { return {Wait::Kind::STEP}; }
inline Wait EndOfFrame() { return {Wait::Kind::END_OF_STEP}; }
inline Wait Until(std::function<bool()> condition) { return {Wait::Kind::CONDITION, 0, std::move(condition)}; }

struct Routine::Inner {
  Routine routine;
  bool await_ready() const noexcept { return !routine.m_Handle; }
  void await_suspend(std::coroutine_handle<Routine::promise_type> outer);
  void await_resume() const noexcept {}
};
