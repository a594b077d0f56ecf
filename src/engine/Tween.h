#pragma once

#include <functional>

#include "engine/Component.h"
#include "engine/Object.h"

enum class Ease { LINEAR, IN, OUT, IN_OUT, BACK, BOUNCE, IN_BACK, ELASTIC };
double Eased(Ease ease, double t);
Ease EaseByName(std::string_view name); // as data names them: "linear", "inOut" …

// A value on its way. It belongs to its target: it replaces another tween of the same property when it starts
// to move, and ends silently when the target is destroyed or returned to its pool.
class Tween {
 public:
  // Names a property of an object; two tweens of one property can't run side by side.
  // Those of OTHER can.
  enum class Property { POSITION, LOCAL_POSITION, ANGLE, SCALE, ALPHA, OTHER };

  Tween& With(Ease ease); // LINEAR unless said otherwise
  Tween& Delay(double seconds);
  Tween& Real();                                            // in real time
  Tween& Loop(int times = -1, bool isBackAndForth = false); // -1 is for ever
  Tween& OnEnd(std::function<void()> call);

  static void Stop(Object* target);
  static void Stop(Object* target, Property property);
  static bool IsMoving(const Object* target);

 private:
  friend class Tweens;
  void Begin();
  void Advance();
  void Put(double t);

  Ref<Object> m_Target;
  Property m_Property = Property::OTHER;
  Ease m_Ease = Ease::LINEAR;
  double m_Elapsed = 0, m_Seconds = 0; // the delay lies before 0
  int64_t m_Step = 0;                  // in which it was made
  int m_Runs = 1;                      // still to go; below 0 for ever
  bool m_IsReal = false, m_IsBackAndForth = false, m_IsBackwards = false, m_HasBegun = false, m_IsOver = false;
  Vec2 m_From, m_To; // the start is taken when it begins to move; numbers are the x of points
  std::function<void(double)> m_Set;
  std::function<void()> m_OnEnd;
};

// Each gives the running tween to be refined in the same statement; don't keep it.
Tween& MoveTo(Object* target, Vec2 position, double seconds);
Tween& MoveLocalTo(Object* target, Vec2 position, double seconds);
Tween& TurnTo(Object* target, double localAngle, double seconds); // may go around more than once
Tween& ScaleTo(Object* target, Vec2 scale, double seconds);
Tween& FadeTo(Object* target, double alpha, double seconds);
Tween& Change(Object* target, double from, double to, double seconds, std::function<void(double)> set);

// How much is seen of an object: by its Group, or by its own visual or control.
void SetAlpha(Object& object, double alpha);
