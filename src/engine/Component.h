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
  uint32_t index = 0, generation = 0;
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

  const ClassInfo* Class() const { return m_Class; }
  // Calls a method that HANDLERS lists; false when there is none of that name.
  bool Call(std::string_view method, const Data& value = {});

 private:
  friend class Object;
  friend class World;
  friend class Routines;
  friend class Templates;

  Object* m_Object = nullptr;
  const ClassInfo* m_Class = nullptr;
  bool m_IsEnabled = true;
  bool m_IsLive = false; // between its Enabled and its Disabled
  bool m_IsCreated = false;
  bool m_HasHadFirstFrame = false;
  bool m_HasRoutines = false;
  bool m_HasTimers = false;
  int32_t m_TickIndex = -1;
};
