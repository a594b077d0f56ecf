/*
 * Runs coroutines as part of the game's steps. Start gives a routine a task and runs it at once
 * until it waits or ends. Awaiting a Wait records in the task what it waits for; Step and
 * EndOfStep go through the started tasks in order and resume those that are due. A task that ends
 * loses its owner and frames immediately, but its place is reused only after a round has cleaned
 * the list.
 */
#include "engine/Routine.h"

#include <deque>

#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Steps.h"
#include "engine/Time.h"
#include "engine/World.h"

using CoroutineFrame = std::coroutine_handle<Routine::promise_type>;

struct Routine::Task {
  Component* owner = nullptr; // null once it has ended
  // The task owns the outermost frame, which keeps the routines it awaits; the innermost is
  // resumed next.
  CoroutineFrame outermost, innermost;
  uint32_t index = 0, generation = 0;
  bool isRunning = false, isStopped = false, isWaiting = false;
  Wait::Kind kind = Wait::Kind::STEP;
  double time = 0;
  int64_t step = 0; // in which the wait began
  std::function<bool()> condition;
};

namespace {

std::deque<Routine::Task> g_Tasks; // at fixed places
std::vector<uint32_t> g_Free;
std::vector<Routine::Task*> g_Started; // in the order in which they were started
std::vector<Routine::Task*> g_Ended;   // leave that order after the next round

constexpr size_t kFrameUnit = 64, kLargest = 4096;
std::array<std::vector<void*>, kLargest / kFrameUnit + 1> g_Frames; // free ones by size

// Ten steps of 0.1 add up to 0.9999999999999999, so without the tolerance a wait until 1.0 would
// take one step more.
bool IsOver(double time, double now) { return time <= now + 1e-9; } // the clock is a sum of steps

}

void* Routine::promise_type::operator new(size_t size) {
  if (size > kLargest) return ::operator new(size);
  // Rounds up: 100 bytes take 2 units, or 128 bytes. The delete below must reach the same index
  // from the same size.
  const size_t units = (size + kFrameUnit - 1) / kFrameUnit;
  std::vector<void*>& free = g_Frames[units];
  if (free.empty()) return ::operator new(units* kFrameUnit);
  void* frame = free.back();
  free.pop_back();
  return frame;
}

void Routine::promise_type::operator delete(void* frame, size_t size) {
  if (size > kLargest) return ::operator delete(frame);
  g_Frames[(size + kFrameUnit - 1) / kFrameUnit].push_back(frame);
}

void Wait::await_suspend(CoroutineFrame handle) {
  Routine::Task& task = *handle.promise().task;
  task.isWaiting = true;
  task.kind = kind;
  task.step = Time::Step;
  task.time = seconds + (kind == Kind::SECONDS ? Time::Now : Time::RealNow);
  task.condition = std::move(condition);
}

// Only redirects the task: control returns to the loop in Resume, which sees no wait and runs the
// inner routine.
void Routine::Inner::await_suspend(CoroutineFrame outer) {
  CoroutineFrame inner = routine.m_Handle;
  inner.promise().task = outer.promise().task;
  inner.promise().outer = outer;
  inner.promise().task->innermost = inner; // Resume goes on with it
}

Routine::Inner Routine::operator co_await() && { return {std::move(*this)}; }

RoutineHandle Routines::Start(Component& owner, Routine routine) {
  if (g_Free.empty()) {
    g_Free.push_back(uint32_t(g_Tasks.size()));
    g_Tasks.emplace_back().index = g_Free.back();
  }
  Routine::Task& task = g_Tasks[g_Free.back()];
  g_Free.pop_back();
  task.owner = &owner;
  task.outermost = task.innermost = std::exchange(routine.m_Handle, nullptr);
  task.outermost.promise().task = &task;
  task.isStopped = false;
  owner.m_HasRoutines = true;
  g_Started.push_back(&task);
  RoutineHandle handle;
  handle.m_Index = task.index;
  // Set before the first stretch: if the routine ends within it, End raises the generation again
  // and the handle is already out of date.
  handle.m_Generation = ++task.generation;
  Resume(task);
  return handle;
}

void Routines::Resume(Routine::Task& task) {
  task.isWaiting = false;
  task.isRunning = true;
  bool hasFailed = false;
  while (!hasFailed && !task.isWaiting && !task.isStopped) {
    const CoroutineFrame frame = task.innermost;
    hasFailed = !Guarded(task.owner->Name(), [frame] { frame.resume(); });
    if (!frame.done() || hasFailed) continue;
    // The awaiting routine goes on in the same step; without one, the task is over.
    task.innermost = frame.promise().outer;
    if (!task.innermost) break;
  }
  task.isRunning = false;
  if (hasFailed || task.isStopped || !task.innermost) End(task);
}

void Routines::End(Routine::Task& task) {
  // Cleared before the frames are destroyed, so that destructors which stop routines find this one
  // ended.
  task.owner = nullptr;
  ++task.generation;
  task.condition = nullptr;
  g_Ended.push_back(&task);
  std::exchange(task.outermost, nullptr).destroy();
}

void Routines::Stop(Routine::Task& task) {
  if (!task.owner) return;
  task.isStopped = true; // a running stretch finishes first
  if (!task.isRunning) End(task);
}

void Routines::StopAll(const Component& owner) {
  for (size_t i = 0; i < g_Started.size(); ++i)
    if (g_Started[i]->owner == &owner) Stop(*g_Started[i]);
}

Routine::Task* Routines::Find(const RoutineHandle& handle) {
  if (handle.m_Index >= g_Tasks.size()) return nullptr;
  Routine::Task& task = g_Tasks[handle.m_Index];
  return task.owner && task.generation == handle.m_Generation ? &task : nullptr;
}

template <class IsDue>
void Routines::ResumeAll(IsDue isDue) {
  // Routines started during the round stand behind this count and wait for the next.
  const size_t count = g_Started.size();
  for (size_t i = 0; i < count; ++i) {
    Routine::Task& task = *g_Started[i];
    if (task.owner && task.isWaiting && !task.isRunning && isDue(task)) Resume(task);
  }
  if (g_Ended.empty()) return;
  // This must precede the freeing of indices, or a reused task would stand in the list twice.
  std::erase_if(g_Started, [](const Routine::Task* task) { return !task->owner; });
  for (const Routine::Task* task : g_Ended) g_Free.push_back(task->index);
  g_Ended.clear();
}

void Routines::Step() {
  ResumeAll([](Routine::Task& task) {
    // A wait begun in step 7 is first examined in step 8, even Seconds(0).
    if (task.step == Time::Step) return false;
    if (World::IsFrozen(*task.owner->m_Object)) {
      // Keeps the remaining time while frozen: due at 5.0, ten frozen steps of 0.02 make it 5.2.
      if (task.kind == Wait::Kind::SECONDS) task.time += Time::Delta;
      return false;
    }
    switch (task.kind) {
      case Wait::Kind::SECONDS: return IsOver(task.time, Time::Now);
      case Wait::Kind::REAL_SECONDS: return IsOver(task.time, Time::RealNow);
      case Wait::Kind::STEP: return true;
      case Wait::Kind::END_OF_STEP: return false;
      case Wait::Kind::CONDITION: break;
    }
    bool isTrue = false;
    // Makes a Stop from inside the condition only leave a mark; End would destroy the function
    // during its own call.
    task.isRunning = true;
    const bool hasFailed = !Guarded(task.owner->Name(), [&] { isTrue = task.condition(); });
    task.isRunning = false;
    if (!hasFailed && !task.isStopped) return isTrue;
    End(task);
    return false;
  });
}

void Routines::EndOfStep() {
  ResumeAll([](Routine::Task& task) {
    return task.kind == Wait::Kind::END_OF_STEP && !World::IsFrozen(*task.owner->m_Object);
  });
}

bool RoutineHandle::IsRunning() const { return Routines::Find(*this); }

void RoutineHandle::Stop() {
  if (Routine::Task* task = Routines::Find(*this)) Routines::Stop(*task);
}

RoutineHandle Component::Start(Routine routine) {
  if (m_Object && m_Object->IsActive()) return Routines::Start(*this, std::move(routine));
  Log::Once(Name() + " is not active and starts no routine of " + (m_Class ? m_Class->name : "its own"));
  return {};
}

void Component::StopRoutines() {
  // The flag spares components without routines the walk through all tasks; it may still be set
  // after they have ended.
  if (std::exchange(m_HasRoutines, false)) Routines::StopAll(*this);
}
