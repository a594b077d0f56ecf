#pragma once

#include <functional>
#include <vector>

#include "engine/Component.h"
#include "engine/Object.h"

enum class Ease { LINEAR, IN, OUT, IN_OUT, BACK, BOUNCE, IN_BACK, ELASTIC };
double Eased(Ease ease, double t);
Ease EaseByName(std::string_view name);

// A value on its way. It belongs to its target: it replaces another tween of the same property when it starts
// to move, and ends silently when the target is destroyed or returned to its pool.
class Tween {
 public:
  // Names a property of an object; two tweens of one property can't run side by side.
  enum class Property { POSITION, LOCAL_POSITION, X, Y, ANGLE, SCALE, ALPHA, COLOR, OTHER };

  Tween& With(Ease ease);
  Tween& Delay(double seconds);
  Tween& Real();                                            // in real time
  Tween& Loop(int times = -1, bool isBackAndForth = false); // -1 is for ever
  Tween& OnEnd(std::function<void()> call);
  Tween& OnStep(std::function<void(double t)> call);

  static void Stop(Object* target);
  static void Stop(Object* target, Property property);
  static bool IsMoving(const Object* target);
};

// Each gives the running tween to be refined in the same statement; don't keep it.
Tween& MoveTo(Object* target, Vec2 position, double seconds);
Tween& MoveLocalTo(Object* target, Vec2 position, double seconds);
// Through the points in order, on a smooth curve or in straight lines, at an even pace.
Tween& MoveAlong(Object* target, std::vector<Vec2> points, double seconds, bool isCurved = true);
Tween& TurnTo(Object* target, double localAngle, double seconds); // may go around more than once
Tween& ScaleTo(Object* target, Vec2 scale, double seconds);
Tween& FadeTo(Object* target, double alpha, double seconds); // its Group, or its own visual or control
Tween& Change(Object* target, double from, double to, double seconds, std::function<void(double)> set);
