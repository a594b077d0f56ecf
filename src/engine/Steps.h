#pragma once

#include "engine/Component.h"

// What App::Step calls, part by part.
class Scenes {
 public:
  static void Step(); // starts a prepared scene that may start
};

class Timers {
 public:
  static void Step();
  static Timer Add(Component& owner, double first, double period, std::function<void()> call);
  static void Cancel(Timer timer);
  static void CancelAll(const Component& owner);
};

class Routines {
 public:
  static void Step();
  static void EndOfStep();
  static RoutineHandle Start(Component& owner, Routine routine);
  static void StopAll(const Component& owner);
  static void Stop(Routine::Task& task);
  static Routine::Task* Find(const RoutineHandle& handle);

 private:
  static void Resume(Routine::Task& task);
  static void End(Routine::Task& task);
  template <class IsDue>
  static void ResumeAll(IsDue isDue);
};
