#pragma once

#include <random>

#include "engine/Component.h"

// Shakes its object around its place of rest, also while the game runs slowly. Several shakes add up.
class Shaker : public Component {
 public:
  struct Parameters {
    double force = 1, duration = 0.5, damper = 0.98;
  };
  double returnToNormalSpeed = 8;
  FIELDS(Component, returnToNormalSpeed)

  void shake(double force, double duration, double damper) { shake({force, duration, damper}); }
  void shake(Parameters parameters) { Start(Shake(parameters)); }
  void Created() override; // its place of rest; a shake may begin before the first step
  void EachFrame() override;

 private:
  Routine Shake(Parameters parameters);
  Vec2 startPosition;
  std::minstd_rand m_Chance; // not the game's own, or what is only seen would change how the fight goes on
};
