/*
 * Declares the static functions that move the engine on by one step, split by what they move:
 * scenes, contacts between triggers, timers, tweens, clips and routines. No object of these
 * classes is needed, so the state behind them is shared by whoever calls. Several functions take
 * the component or object that the work belongs to, so that it can be ended by its owner.
 */
#pragma once

#include "engine/Component.h"
#include "engine/Tween.h"

// What App::Step calls, part by part.
class Scenes {
 public:
  static void Step(); // starts a prepared scene that may start
  static void Reset();
};

class Contacts {
 public:
  static void Reset(); // so that runs repeat exactly
  static void Step();
  static void Add(Trigger& trigger);
  static void Remove(Trigger& trigger);
  static void Hear(const Trigger& trigger);
  static void MoveLayer(Object& object);

  // Only named here: code that calls Place needs the full definition in sight, since it gets an
  // Item by value.
  struct Item;
  static Item Place(const Trigger& trigger);
  static bool Touches(const Item& a, const Item& b);
  static void Meet(Trigger& a, const Item& itemA, Trigger& b, const std::vector<Item>& items);
  template <class Call>
  static void ForEach(uint32_t layers, Call call);
  struct Pair;

 private:
  static void Find();
  // Takes the hook and the flag as member pointers, so that one function can serve several hooks.
  static void Tell(const Pair& pair, void (Component::*hook)(Trigger&), bool ClassInfo::*hears);
};

class Timers {
 public:
  static void Step();
  static Timer Add(Component& owner, double first, double period, std::function<void()> call);
  static void Cancel(Timer timer);
  static void CancelAll(const Component& owner);
};

class Tweens {
 public:
  static void Step();
  static Tween& Add(Object* target, Tween::Property property, Vec2 to, double seconds);
  static Tween& Add(Object* target, double from, double to, double seconds, std::function<void(double)> set);
};

class Clips {
 public:
  static void Step();
  static void StopAll(const Object& object);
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
