/*
 * Pushes its object about at random while a shake lasts, and in EachFrame draws it back towards
 * the position it had in Created.
 */
#include "combat/weapons/Shaker.h"

#include "engine/Register.h"
#include "engine/Time.h"

REGISTER(Shaker)

void Shaker::Created() { startPosition = GetObject()->LocalPosition(); }

void Shaker::EachFrame() {
  // The share of the way back: 0.02 s at speed 8 gives 0.16, and the limit of 1 keeps a long frame
  // from overshooting.
  const double share = std::clamp(Time::RealDelta * returnToNormalSpeed, 0.0, 1.0);
  GetObject()->SetLocalPosition(Vec2::Lerp(GetObject()->LocalPosition(), startPosition, share));
}

Routine Shaker::Shake(Parameters parameters) {
  double force = parameters.force;
  for (double time = 0; time <= parameters.duration; time += Time::RealDelta) {
    const Vec2 push{std::uniform_real_distribution(-force, force)(m_Chance),
                    std::uniform_real_distribution(-force, force)(m_Chance)};
    GetObject()->SetLocalPosition(GetObject()->LocalPosition() + push);
    force *= parameters.damper;
    co_await NextFrame();
  }
}
