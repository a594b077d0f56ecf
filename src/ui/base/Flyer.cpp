/*
 * Moves an icon along one of three paths, each a routine that awaits its stages in turn and ends
 * in Arrive. Two of them burst out in a random direction before heading for the target; the third
 * goes there in one curved move.
 */
#include "ui/base/Flyer.h"

#include "core/SpriteManager.h"
#include "engine/Random.h"
#include "engine/Register.h"
#include "engine/Tween.h"

REGISTER(Flyer)

namespace {

Vec2 RandomWay(double range) {
  const double dy = RandomFloat(-range, range);
  return {RandomFloat(-range, range), dy};
}

}

void Flyer::FlyToTargetOneSide(Vec2 target, FlyerCallback callback, bool, int, double) {
  Start(OneSide(target, std::move(callback)));
}

void Flyer::FlyToTargetType1(Vec2 target, FlyerCallback callback) { Start(Type1(target, std::move(callback))); }

void Flyer::FlyToTargetEXP(Vec2 target, FlyerCallback callback, bool rotate, int, double, double range,
                           double flyTime1) {
  Start(Exp(target, std::move(callback), rotate, range, flyTime1));
}

// Starts the move and returns a wait of the same length, so awaiting it resumes when the move is
// due to end.
Wait Flyer::Fly(Vec2 target, double seconds, Ease ease) {
  MoveTo(GetObject(), target, seconds).With(ease);
  return Seconds(seconds);
}

// Back to the pool first: the callback may take the same icon out again.
void Flyer::Arrive(const FlyerCallback& callback) {
  SpriteManager::DespawnPool(GetObject());
  if (callback) callback();
}

Routine Flyer::OneSide(Vec2 target, FlyerCallback callback) {
  const Vec2 way = RandomWay(3);
  // The time grows with the distance: a way of length 1.5 takes half a second.
  co_await Fly(Position() + way, way.Length() / 3, Ease::IN_OUT);
  co_await Fly(target, 1, Ease::IN_OUT);
  Arrive(callback);
}

Routine Flyer::Type1(Vec2 target, FlyerCallback callback) {
  constexpr double kSeconds = 1.5;
  const Vec2 start = Position();
  Change(GetObject(), 0, 1, kSeconds, [this, start, target](double t) {
    SetPosition(
        {std::lerp(start.x, target.x, Eased(Ease::IN, t)), std::lerp(start.y, target.y, Eased(Ease::IN_BACK, t))});
  });
  // Change doesn't hold up the routine, so this wait keeps Arrive from coming early.
  co_await Seconds(kSeconds);
  Arrive(callback);
}

Routine Flyer::Exp(Vec2 target, FlyerCallback callback, bool rotate, double range, double flyTime1) {
  const Vec2 way = RandomWay(range);
  // Here flyTime1 works as a speed: length 2 at 4 takes half a second.
  co_await Fly(Position() + way, way.Length() / flyTime1, Ease::IN_OUT);
  co_await Seconds(0.3);
  if (rotate) TurnTo(GetObject(), GetObject()->LocalAngle() + 360, 1);
  co_await Fly(target, 0.5, Ease::IN);
  Arrive(callback);
}
