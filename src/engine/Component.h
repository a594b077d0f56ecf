#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Fields.h"
#include "engine/Ref.h"
#include "engine/Routine.h"
#include "engine/Vec2.h"

class Object;
class Trigger;
struct ClassInfo;

// Names a timer of a component, for Cancel.
struct Timer {
  uint32_t id = 0;
};

// A piece of behaviour on an object. The engine calls the hooks; see the design of one frame for when.
class Component : public Tracked {
 public:
  RECORD()
  using FieldsBase = Component;
  static constexpr std::string_view kOwnFields = "";
  template <class Visitor>
  void VisitOwnFields(Visitor&) {}
  template <class Self, class Visitor>
  static void VisitHandlers(Visitor&) {}

  Component() = default;
  ~Component() override;

  Object* GetObject() const { return m_Object; }
  const std::string& Name() const;
  bool IsEnabled() const { return m_IsEnabled; }
  void SetEnabled(bool isEnabled);
  bool IsActive() const; // switched on, and its object active in the hierarchy

  // Shorthands for the object's own.
  Vec2 Position() const;
  void SetPosition(Vec2 position);
  double Angle() const;
  void SetAngle(double degrees);
  void SetActive(bool isActive);
  template <class T>
  T* Get() const;
  template <class T>
  T* GetInChildren() const;
  template <class T>
  T* GetInParents() const;

  virtual void Created() {}
  virtual void Enabled() {}
  virtual void Disabled() {}
  virtual void FirstFrame() {}
  virtual void EachFrame() {}
  virtual void Destroyed() {}
  virtual void TriggerEntered(Trigger& other) {}
  virtual void TriggerStayed(Trigger& other) {}
  virtual void TriggerExited(Trigger& other) {}
  virtual void AppPaused(bool isPaused) {}
  virtual void AppQuit() {}

  // Runs the routine's first stretch at once. Does nothing on an inactive object.
  RoutineHandle Start(Routine routine);
  void StopRoutines();
  // Timers run in game time. They outlive a deactivation, and end with the object or its return to a pool.
  Timer After(double seconds, std::function<void()> call);
  Timer Every(double first, double period, std::function<void()> call);
  void Cancel(Timer& timer);
  void StopTimers();

  const ClassInfo* Class() const { return m_Class; }
  // dynamic_cast, remembered for each pair of classes.
  template <class T>
  T* As();
  // Calls a method that HANDLERS lists; false when there is none of that name.
  bool Call(std::string_view method, const Data& value = {});

 private:
  friend class Object;
  friend class World;
  friend class Routines;
  friend class Timers;
  friend class Templates;

  Object* m_Object = nullptr;
  const ClassInfo* m_Class = nullptr;
  bool m_IsEnabled = true;
  bool m_IsLive = false; // between its Enabled and its Disabled
  bool m_IsCreated = false;
  bool m_HasHadFirstFrame = false;
  bool m_HasRoutines = false;
  bool m_HasTimers = false;
  uint16_t m_ClassIndex = 0;
  int32_t m_TickIndex = -1;
};

template <class T>
T* Component::As() {
  constexpr int32_t kUnknown = INT32_MIN, kNone = INT32_MAX;
  static std::vector<int32_t> offsets; // from the component to its T, by class
  if (m_ClassIndex >= offsets.size()) offsets.resize(m_ClassIndex + 1, kUnknown);
  int32_t& offset = offsets[m_ClassIndex];
  if (offset == kUnknown) {
    T* found = dynamic_cast<T*>(this);
    offset = found ? int32_t(reinterpret_cast<char*>(found) - reinterpret_cast<char*>(this)) : kNone;
  }
  return offset == kNone ? nullptr : reinterpret_cast<T*>(reinterpret_cast<char*>(this) + offset);
}
