/*
 * Turns what the window or a test reports into the state of one step. The reporting methods only
 * queue events; Step clears the flags of the step before, takes events in order and hands them to
 * Hear, which updates the shared state and tells the touched control of a press or release.
 * Movement is told once, after the queue. A control keeps the touch until release, wherever the
 * finger goes, unless a scroll list takes it over.
 */
#include "engine/Input.h"

#include <deque>
#include <set>

#include "engine/Camera.h"
#include "engine/Controls.h"
#include "engine/Frame.h"
#include "engine/Guard.h"
#include "engine/Object.h"
#include "engine/Painter.h"

namespace {

constexpr double kDragStart = 0.18; // units that a finger moves before it scrolls instead of tapping

struct Event {
  enum class Kind { PRESS, MOVE, RELEASE, KEY_DOWN, KEY_UP, TEXT, WHEEL } kind;
  // Read for PRESS and MOVE only; text serves keys and typing, notches the wheel.
  Vec2 view;
  std::string text;
  double notches = 0;
};

std::deque<Event> g_Events;
std::set<std::string, std::less<>> g_Keys, g_NewKeys;
Vec2 g_View{0.5, 0.5}, g_Start; // the start in the world's units from the view's corner
bool g_IsTouching = false, g_HasBegun = false, g_HasEnded = false, g_IsOnControl = false, g_IsScrolling = false;
Ref<Control> g_Touched;

Vec2 InUnits(Vec2 view) { return {view.x * Camera::Size().x, view.y * Camera::Size().y}; }

template <class Call>
void Tell(Call call) {
  if (!g_Touched || !g_Touched->IsActive()) return;
  Control& control = *g_Touched;
  Guarded(control.Name(), [&] { call(control); });
}

void Begin() {
  const Vec2 world = Camera::FromView(g_View);
  g_Touched = Painter::Get().ControlAt(world);
  // Noted before the next line drops a control that isn't seen: such a touch still counts as on a
  // control, though the control hears nothing of it.
  g_IsOnControl = bool(g_Touched);
  if (g_Touched && !Painter::Get().IsSeen(*g_Touched)) g_Touched = nullptr;
  g_IsTouching = g_HasBegun = true;
  g_IsScrolling = false;
  g_Start = InUnits(g_View);
  // The cast of an empty touch gives null, so a press beside all controls also sends Return to the
  // text being typed.
  if (TextInput::IsTyping() && !dynamic_cast<TextInput*>(g_Touched.Get())) TextInput::HearKey("Return");
  Tell([world](Control& control) { control.TouchBegan(world); });
}

// A finger that moves far enough along a list takes hold of it, whatever it came down on.
void LookForList(Vec2 world) {
  // Measured in the view, so a moving camera doesn't count as a drag. In a view 10 units wide,
  // 0.02 of its width is 0.2 units and passes kDragStart.
  const Vec2 way = InUnits(g_View) - g_Start;
  if (g_IsScrolling || !g_Touched || way.Length() < kDragStart) return;
  // From the touched control upwards, so that an inner list gets the first choice and an outer one
  // takes the directions it refuses.
  for (const Object* at = g_Touched->GetObject(); at; at = at->Parent()) {
    auto* list = at->Get<ScrollList>();
    if (!list || !list->Takes(way)) continue;
    g_IsScrolling = true;
    if (list == g_Touched.Get()) return;
    // The old control gets its end, with false for no tap, before the list gets its beginning.
    Tell([world](Control& control) { control.TouchEnded(world, false); });
    g_Touched = list;
    Tell([world](Control& control) { control.TouchBegan(world); });
    return;
  }
}

void End() {
  const Vec2 world = Camera::FromView(g_View);
  // Told before g_Touched is emptied, since Tell reads it. Only a release inside the control and
  // without scrolling passes true.
  Tell([world](Control& control) { control.TouchEnded(world, !g_IsScrolling && control.GetRect()->Contains(world)); });
  g_Touched = nullptr;
  g_IsTouching = false;
  g_HasEnded = true;
}

// Nobody tells a program in the background that the finger or a key went up. What was held is no tap.
void LetGo() {
  g_Events.clear();
  g_Keys.clear();
  // Makes End pass false. The release is queued and works in the next Step, which drops it if
  // nothing was touched.
  g_IsScrolling = true;
  Input::Release();
}

[[maybe_unused]] const bool g_InputHasJoined = Frame::OnPause([](bool isPaused) {
  if (isPaused) LetGo();
});

void Turn(double notches) {
  const Control* control = Painter::Get().ControlAt(Camera::FromView(g_View));
  if (auto* list = control ? control->GetInParents<ScrollList>() : nullptr) list->Push(notches * 120);
}

void Hear(const Event& event) {
  switch (event.kind) {
    case Event::Kind::PRESS:
      g_View = event.view;
      Begin();
      break;
    case Event::Kind::MOVE: g_View = event.view; break;
    case Event::Kind::RELEASE: End(); break;
    case Event::Kind::KEY_DOWN: {
      // False while the key is already held, so repeats reach typed text but don't begin the key
      // again.
      const bool isNew = g_Keys.insert(event.text).second;
      if (TextInput::IsTyping()) {
        TextInput::HearKey(event.text);
      } else if (isNew) {
        g_NewKeys.insert(event.text);
      }
      break;
    }
    case Event::Kind::KEY_UP: g_Keys.erase(event.text); break;
    case Event::Kind::TEXT: TextInput::HearText(event.text); break;
    case Event::Kind::WHEEL: Turn(event.notches); break;
  }
}

}

bool Input::IsTouching() { return g_IsTouching; }
bool Input::HasTouchBegun() { return g_HasBegun; }
bool Input::HasTouchEnded() { return g_HasEnded; }
Vec2 Input::TouchPosition() { return Camera::FromView(g_View); }
bool Input::IsTouchOnControl() { return g_IsOnControl; }

bool Input::IsKeyDown(std::string_view key) { return g_Keys.contains(key); }
bool Input::HasKeyBegun(std::string_view key) { return g_NewKeys.contains(key); }

void Input::Press(Vec2 view) { g_Events.push_back({Event::Kind::PRESS, view, "", 0}); }
void Input::Move(Vec2 view) { g_Events.push_back({Event::Kind::MOVE, view, "", 0}); }
void Input::Release() { g_Events.push_back({Event::Kind::RELEASE, {}, "", 0}); }
void Input::Key(std::string_view key, bool isDown) {
  g_Events.push_back({isDown ? Event::Kind::KEY_DOWN : Event::Kind::KEY_UP, {}, std::string(key), 0});
}
void Input::Type(std::string_view text) { g_Events.push_back({Event::Kind::TEXT, {}, std::string(text), 0}); }
void Input::Wheel(double notches) { g_Events.push_back({Event::Kind::WHEEL, {}, "", notches}); }

void Input::Step() {
  const Vec2 before = g_View;
  g_HasBegun = g_HasEnded = false;
  g_NewKeys.clear();
  // Cleared a step after the touch ends, so that the game can still ask about it in the step of
  // the release.
  if (!g_IsTouching) g_IsOnControl = false;
  while (!g_Events.empty()) {
    const Event event = g_Events.front();
    const bool isTurn = event.kind == Event::Kind::PRESS || event.kind == Event::Kind::RELEASE;
    // PRESS, RELEASE, PRESS heard together take three steps. What stands behind the waiting event
    // waits too, which keeps the order.
    if (isTurn && (g_HasBegun || g_HasEnded)) break; // a quick tap lasts two steps, so that the game can see it
    g_Events.pop_front();
    if (event.kind != Event::Kind::RELEASE || g_IsTouching) Hear(event);
  }
  // Several moves in one step become one call with the last place; the step of the press tells
  // none.
  if (!g_IsTouching || g_HasBegun || g_View == before) return;
  const Vec2 world = Camera::FromView(g_View);
  LookForList(world);
  Tell([world](Control& control) { control.TouchMoved(world); });
}

void Input::Reset() {
  g_Events.clear();
  g_Keys.clear();
  g_NewKeys.clear();
  g_Touched = nullptr;
  g_View = {0.5, 0.5};
  g_IsTouching = g_HasBegun = g_HasEnded = g_IsOnControl = g_IsScrolling = false;
}
