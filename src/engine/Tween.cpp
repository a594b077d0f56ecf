/*
 * Carries a property of an object, or a number handed to a function, from one value to another
 * over time. Tweens::Add puts a tween into the list g_Tweens, the caller refines it through With,
 * Delay, Loop and the like, and Tweens::Step advances those whose targets aren't frozen. Advance
 * counts the time, calls Begin once the delay is over and Put from then on. Ended tweens are only
 * marked, and Step erases them after its loop, so a call made by a tween may add or stop others in
 * the middle of it.
 */
#include "engine/Tween.h"

#include "engine/Controls.h"
#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/Steps.h"
#include "engine/Time.h"
#include "engine/World.h"

namespace {

// Held by pointer, so that a Tween& stays good when the list grows while that very tween is
// advancing.
std::vector<std::unique_ptr<Tween>> g_Tweens; // in the order in which they were made

// Four pieces of one parabola that meet at 1. As k is 2.75 squared, the first reaches 1 at t = 1 /
// 2.75; the second dips to 0.75 at 1.5 / 2.75 and is back at 1 at 2 / 2.75.
double Bounce(double t) {
  constexpr double k = 7.5625, part = 1 / 2.75;
  if (t < part) return k * t * t;
  const auto hop = [t](double middle, double height) { return k * (t - middle * part) * (t - middle * part) + height; };
  return t < 2 * part ? hop(1.5, 0.75) : t < 2.5 * part ? hop(2.25, 0.9375) : hop(2.625, 0.984375);
}

// Looks in the same order as SetAlpha, so that a fade starts from the very value it will write. An
// object with none of the three counts as fully seen.
double AlphaOf(const Object& object) {
  if (const Group* group = object.Get<Group>()) return group->Alpha;
  if (const Control* control = object.Get<Control>()) return control->Tint.a;
  const Visual* visual = object.Get<Visual>();
  return visual ? visual->Tint.a : 1;
}

}

// Expects t from 0 to 1 and leads from 0 to 1, but not always between them: BACK rises to about
// 1.1 near t = 0.58, and IN_BACK first dips below 0.
double Eased(Ease ease, double t) {
  constexpr double kBack = 1.70158;
  switch (ease) {
    case Ease::LINEAR: return t;
    case Ease::IN: return t * t;
    case Ease::OUT: return t * (2 - t);
    case Ease::IN_OUT: return t < 0.5 ? 2 * t * t : 1 - 2 * (1 - t) * (1 - t);
    case Ease::BACK: return 1 + (t - 1) * (t - 1) * ((kBack + 1) * (t - 1) + kBack);
    case Ease::IN_BACK: return t * t * ((kBack + 1) * t - kBack);
    case Ease::BOUNCE: return Bounce(t);
    case Ease::ELASTIC: return t <= 0 ? 0 : t >= 1 ? 1 : 1 + std::exp2(-10 * t) * std::sin((t * 10 - 0.75) * 2.0943951);
  }
  return t;
}

// The place in the list is cast to Ease, so the names must keep the order of the enum. An unknown
// name is logged and gives LINEAR; an empty one gives it silently.
Ease EaseByName(std::string_view name) {
  constexpr std::string_view names[] = {"linear", "in", "out", "inOut", "back", "bounce", "inBack", "elastic"};
  const auto found = std::ranges::find(names, name);
  if (found != std::end(names)) return Ease(found - names);
  if (!name.empty()) Log::Once("There is no ease called " + std::string(name));
  return Ease::LINEAR;
}

void SetAlpha(Object& object, double alpha) {
  if (Group* group = object.Get<Group>())
    group->Alpha = alpha;
  else if (Control* control = object.Get<Control>())
    control->Tint.a = float(alpha);
  else if (Visual* visual = object.Get<Visual>())
    visual->Tint.a = float(alpha);
}

Tween& Tween::With(Ease ease) {
  m_Ease = ease;
  return *this;
}

// The clock starts below 0: after Delay(0.5) it runs from -0.5, and Advance does nothing more
// until it reaches 0.
Tween& Tween::Delay(double seconds) {
  m_Elapsed = -seconds;
  return *this;
}

Tween& Tween::Real() {
  m_IsReal = true;
  return *this;
}

// Each way counts as a run, so Loop(2, true) goes there and back once. A count of 0 still makes
// one run, as the count is looked at when a run ends.
Tween& Tween::Loop(int times, bool isBackAndForth) {
  m_Runs = times;
  m_IsBackAndForth = isBackAndForth;
  return *this;
}

Tween& Tween::OnEnd(std::function<void()> call) {
  m_OnEnd = std::move(call);
  return *this;
}

void Tween::Stop(Object* target) {
  for (const auto& tween : g_Tweens)
    if (tween->m_Target == target) tween->m_IsOver = true;
}

void Tween::Stop(Object* target, Property property) {
  for (const auto& tween : g_Tweens)
    if (tween->m_Target == target && tween->m_Property == property) tween->m_IsOver = true;
}

// A tween that still waits out its delay, or hasn't had its first step, doesn't count.
bool Tween::IsMoving(const Object* target) {
  return std::ranges::any_of(g_Tweens, [target](const auto& tween) {
    return !tween->m_IsOver && tween->m_HasBegun && tween->m_Target == target;
  });
}

// Ends only rivals that have begun. One that is still delayed stays, so several moves of one
// object can be queued by their delays, each starting where the object then is. Both kinds of
// position count as one property.
void Tween::Begin() {
  const auto isPlace = [](Property property) {
    return property == Property::POSITION || property == Property::LOCAL_POSITION;
  };
  for (const auto& other : g_Tweens)
    if (other.get() != this && other->m_HasBegun && m_Property != Property::OTHER && other->m_Target == m_Target &&
        (other->m_Property == m_Property || (isPlace(other->m_Property) && isPlace(m_Property))))
      other->m_IsOver = true;
  m_HasBegun = true;
  switch (m_Property) {
    case Property::POSITION: m_From = m_Target->Position(); break;
    case Property::LOCAL_POSITION: m_From = m_Target->LocalPosition(); break;
    case Property::ANGLE: m_From = {m_Target->LocalAngle(), 0}; break;
    case Property::SCALE: m_From = m_Target->LocalScale(); break;
    case Property::ALPHA: m_From = {AlphaOf(*m_Target), 0}; break;
    case Property::OTHER: break;
  }
}

void Tween::Put(double t) {
  // The end is taken as it is, since the sum in Lerp may miss it by a rounding error.
  const Vec2 value = t == 1 ? m_To : Vec2::Lerp(m_From, m_To, t);
  switch (m_Property) {
    case Property::POSITION: return m_Target->SetPosition(value);
    case Property::LOCAL_POSITION: return m_Target->SetLocalPosition(value);
    case Property::ANGLE: return m_Target->SetLocalAngle(value.x);
    case Property::SCALE: return m_Target->SetLocalScale(value);
    case Property::ALPHA: return SetAlpha(*m_Target, value.x);
    case Property::OTHER: return m_Set(value.x);
  }
}

void Tween::Advance() {
  // In the step in which it was made a tween gets no time, but without a delay it still begins and
  // puts its first value.
  if (m_Step != Time::Step) m_Elapsed += m_IsReal ? Time::RealDelta : Time::Delta;
  constexpr double kRounding = 1e-9; // the clock is a sum of steps
  if (m_Elapsed < -kRounding) return;
  if (!m_HasBegun) Begin();
  // Ten steps of 0.1 add up to slightly less than 1, and without the tolerance a run of one second
  // would take an eleventh. A length of 0 is through at once, which also keeps it out of the
  // division.
  const bool isThrough = m_Elapsed >= m_Seconds - kRounding;
  const double share = isThrough ? 1 : std::max(0.0, m_Elapsed / m_Seconds);
  Put(Eased(m_Ease, m_IsBackwards ? 1 - share : share));
  // The setter called by Put may have stopped this tween; then OnEnd isn't called.
  if (!isThrough || m_IsOver) return;
  if (m_Runs > 0) --m_Runs;
  m_IsOver = m_Runs == 0;
  if (m_IsOver && m_OnEnd && m_Target) m_OnEnd();
  // What the step overshot goes to the next run, so loops don't drift: 1.03 of 1 second leaves
  // 0.03.
  m_Elapsed = std::max(0.0, m_Elapsed - m_Seconds);
  m_IsBackwards = m_IsBackAndForth && !m_IsBackwards;
}

Tween& Tweens::Add(Object* target, Tween::Property property, Vec2 to, double seconds) {
  Tween& tween = *g_Tweens.emplace_back(std::make_unique<Tween>());
  tween.m_Target = target;
  tween.m_Property = property;
  tween.m_To = to;
  tween.m_Seconds = seconds;
  tween.m_Step = Time::Step;
  return tween;
}

Tween& Tweens::Add(Object* target, double from, double to, double seconds, std::function<void(double)> set) {
  Tween& tween = Add(target, Tween::Property::OTHER, {to, 0}, seconds);
  tween.m_From = {from, 0};
  tween.m_Set = std::move(set);
  return tween;
}

void Tweens::Step() {
  // By index and with the size read anew, as a call may add tweens and move the list's storage.
  for (size_t i = 0; i < g_Tweens.size(); ++i) { // with those that the calls make
    Tween& tween = *g_Tweens[i];
    if (!tween.m_IsOver && tween.m_Target && !World::IsFrozen(*tween.m_Target)) {
      const std::string& name = tween.m_Target->Name();
      // A tween whose call fails is ended, or it would fail again at the next step.
      if (!Guarded(name, [&tween] { tween.Advance(); })) tween.m_IsOver = true;
    }
  }
  std::erase_if(g_Tweens, [](const auto& tween) { return tween->m_IsOver || !tween->m_Target; });
}

Tween& MoveTo(Object* target, Vec2 position, double seconds) {
  return Tweens::Add(target, Tween::Property::POSITION, position, seconds);
}

Tween& MoveLocalTo(Object* target, Vec2 position, double seconds) {
  return Tweens::Add(target, Tween::Property::LOCAL_POSITION, position, seconds);
}

Tween& TurnTo(Object* target, double localAngle, double seconds) {
  return Tweens::Add(target, Tween::Property::ANGLE, {localAngle, 0}, seconds);
}

Tween& ScaleTo(Object* target, Vec2 scale, double seconds) {
  return Tweens::Add(target, Tween::Property::SCALE, scale, seconds);
}

Tween& FadeTo(Object* target, double alpha, double seconds) {
  return Tweens::Add(target, Tween::Property::ALPHA, {alpha, 0}, seconds);
}

// The start is given here, as there is no property to read it from. Several of these can run on
// one target, since OTHER replaces nothing; stopping the target ends them all.
Tween& Change(Object* target, double from, double to, double seconds, std::function<void(double)> set) {
  return Tweens::Add(target, from, to, seconds, std::move(set));
}
