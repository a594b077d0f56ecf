#pragma once

#include <functional>

#include "engine/Component.h"

enum class Ease;

// A reward icon that bursts out, flies to its counter, returns to its pool and then reports its arrival.
class Flyer : public Component {
 public:
  using FlyerCallback = std::function<void()>;

  void FlyToTargetOneSide(Vec2 target, FlyerCallback callback = {}, bool rotate = false, int side = 1,
                          double scaleTo = 1);
  // First along y with a short pull backwards, and along x at the same time.
  void FlyToTargetType1(Vec2 target, FlyerCallback callback = {});
  void FlyToTargetEXP(Vec2 target, FlyerCallback callback, bool rotate, int side, double scaleTo, double range,
                      double flyTime1);

 private:
  Wait Fly(Vec2 target, double seconds, Ease ease);
  void Arrive(const FlyerCallback& callback);
  Routine OneSide(Vec2 target, FlyerCallback callback);
  Routine Type1(Vec2 target, FlyerCallback callback);
  Routine Exp(Vec2 target, FlyerCallback callback, bool rotate, double range, double flyTime1);
};
