/*
 * Runs the controls of a screen: images that draw themselves, buttons, toggles and sliders that
 * turn touches into values and calls, and a list that scrolls its content. A press or a change
 * goes first to the listeners, then by handler name up the tree to the nearest component that
 * answers. A listener may end the control, so a Ref to it is checked between the two. The list
 * gathers drags, glides and flings in one scroll offset, which Put turns into the content's place.
 */
#include "engine/Controls.h"

#include "engine/Guard.h"
#include "engine/Log.h"
#include "engine/Painter.h"
#include "engine/Register.h"
#include "engine/Time.h"

REGISTER(Control)
REGISTER(Image)
REGISTER(Button)
REGISTER(Toggle)
REGISTER(Slider)
REGISTER(ScrollList)

namespace {

constexpr double kBusySeconds = 0.12; // the press feedback, during which a second tap is swallowed

// Asks the components above for a handler of that name, the nearest first.
void CallAbove(const Control& control, const std::string& handler, const Data& value) {
  // An empty name means that no handler is wanted, so it must not end in the warning below.
  if (handler.empty()) return;
  for (Object* at = control.GetObject(); at; at = at->Parent())
    if (at->Call(handler, value)) return;
  Log::Warn("Nothing above " + control.Name() + " answers to " + handler);
}

template <class Listeners, class... Values>
void TellAll(const Control& control, const Listeners& listeners, const Values&... values) {
  const Listeners all = listeners; // they may add others, or end the control
  // A copy, since the control that owns the name may be gone after the first listener.
  const std::string name = control.Name();
  for (const auto& listener : all) Guarded(name, [&] { listener(values...); });
}

// The box with its edges on whole pixels, so that what stands still is sharp.
void Sharpen(const Painter::Space& space, Vec2& low, Vec2& high) {
  // On a turned box the edges don't run along the pixel rows, and x and y couldn't be rounded
  // apart from each other.
  if (!space.IsUpright()) return;
  const auto onPixel = [](double at, double origin, double unit) {
    // With origin 10.3 and 2 pixels a unit, 5 lands on 20.3, is rounded to 20 and comes back as
    // 4.85.
    return (std::round(origin + at * unit) - origin) / unit;
  };
  low = {onPixel(low.x, space.origin.x, space.right.x), onPixel(low.y, space.origin.y, space.up.y)};
  high = {onPixel(high.x, space.origin.x, space.right.x), onPixel(high.y, space.origin.y, space.up.y)};
}

// The part of the box that a hand sweeps clockwise from the top, as triangles.
void DrawAround(Painter& painter, const Painter::Space& space, Vec2 low, Vec2 high, Picture picture,
                const Painter::Brush& brush, double share) {
  const Vec2 middle = (low + high) / 2, half = (high - low) / 2;
  const double scale = space.Scale() * (high.x - low.x) / (picture.Size().x * 100);
  const Piece piece = Drawings::Find(picture.Index(), painter.Detail(scale));
  const auto rim = [](double turn) { // on the square from -1 to 1
    const Vec2 way{std::sin(turn * 2 * M_PI), std::cos(turn * 2 * M_PI)};
    // Dividing by the larger part pushes a point of the circle out to the square: an eighth of a
    // turn, (0.71, 0.71), becomes the corner (1, 1).
    return way / std::max(std::abs(way.x), std::abs(way.y));
  };
  const auto point = [&](Vec2 at) {
    return Painter::Point{space.At({middle.x + at.x * half.x, middle.y + at.y * half.y}), brush.tint, (at.x + 1) / 2,
                          (at.y + 1) / 2};
  };
  // The turns at which the hand passes the top, the four corners and the top again. Between two of
  // them the rim is straight, so one triangle fills each stretch. A share of 0.5 draws three,
  // ending at 0.125, 0.375 and 0.5.
  constexpr double kCorners[] = {0, 0.125, 0.375, 0.625, 0.875, 1};
  for (int i = 0; i < 5 && kCorners[i] < share; ++i) {
    const Painter::Point from = point(rim(kCorners[i])), to = point(rim(std::min(share, kCorners[i + 1])));
    // The middle is given twice, which folds the four-pointed shape into a triangle.
    painter.DrawShape(piece, {point({0, 0}), from, to, point({0, 0})}, brush.isGlowing);
  }
}

}

Rect* Control::GetRect() const { return GetObject()->GetOrAdd<Rect>(); }

// The walk starts at the control's own object, and a single Group that isn't interactable is
// enough to block it.
bool Control::IsUsable() const {
  for (const Object* at = GetObject(); at; at = at->Parent())
    if (const Group* group = at->Get<Group>(); group && !group->IsInteractable) return false;
  return true;
}

void Image::SetNativeSize() { GetRect()->SetSize(Source.Size() * 100); }

void Image::Draw(Painter& painter) {
  if ((Source.Index() == 0 && !IsPlain) || Fill <= 0) return;
  const Painter::Space space = painter.Of(*GetObject());
  Vec2 low = GetRect()->Low(), high = GetRect()->High();
  Painter::Brush brush{Tint, false, Flash};
  // A button on the same object dims its image while it can't be used.
  if (const auto* button = Get<Button>(); button && !button->IsInteractable)
    brush.tint = brush.tint * button->DisabledTint;
  if (KeepsShape && Source) {
    const Vec2 size = high - low, shape = Source.Size(), middle = (low + high) / 2;
    // The smaller ratio decides, so that the whole picture fits: a square one in a box of 200 x
    // 100 becomes 100 x 100, in the middle.
    const Vec2 fits = shape * std::min(size.x / shape.x, size.y / shape.y);
    low = middle - fits / 2;
    high = middle + fits / 2;
  }
  // Comes after the fitting above, which would move the edges off the pixels again.
  Sharpen(space, low, high);
  const double radius = (high - low).Length() / 2;
  // For a turned box half the diagonal is taken both ways, which covers it at any angle.
  const Vec2 reach = space.IsUpright() ? (high - low) / 2 : Vec2{radius, radius};
  if (!painter.Sees(space.At((low + high) / 2), reach * space.Scale())) return;
  const double share = std::min(Fill, 1.0);
  if (Way == FillWay::AROUND && share < 1 && !IsPlain) {
    DrawAround(painter, space, low, high, Source, brush, share);
    return;
  }
  // The shares cut the box and the picture alike, so a partly filled image is cropped and not
  // squeezed: LEFT at 0.25 shows the left quarter. A framed image gets only the smaller box, and
  // its whole picture is fitted into that.
  Vec2 from, to{1, 1};
  if (Way == FillWay::LEFT) to.x = share;
  if (Way == FillWay::RIGHT) from.x = 1 - share;
  if (Way == FillWay::UP) to.y = share;
  if (Way == FillWay::DOWN) from.y = 1 - share;
  const Vec2 size = high - low, start{low.x + size.x * from.x, low.y + size.y * from.y},
             end{low.x + size.x * to.x, low.y + size.y * to.y};
  if (IsPlain && Source.Index() == 0) {
    painter.DrawPlain(space, start, end, brush);
  } else if (Border > 0) {
    painter.DrawFramed(space, start, end, Source, Border, brush);
  } else {
    painter.Draw(space, start, end, Source, brush, from, to);
  }
}

void Button::AddListener(std::function<void()> onClick) { m_Listeners.push_back(std::move(onClick)); }
void Button::ClearListeners() { m_Listeners.clear(); }

bool Button::CanBePressed() const { return IsActive() && IsInteractable && IsUsable() && Time::RealNow >= m_BusyUntil; }

void Button::Press() {
  if (!CanBePressed()) return;
  // Set before the listeners run, so that a press from within one of them is already refused.
  if (HasFeedback) m_BusyUntil = Time::RealNow + kBusySeconds;
  const Ref<Button> self = this;
  TellAll(*this, m_Listeners);
  if (self) CallAbove(*this, Call, Value);
}

// The object may be moved by clips and tweens meanwhile: then they have the last word.
void Button::Give(bool isPressed) {
  // A second press without a release must not get through: it would take the shrunken scale for
  // the one to return to.
  if (m_IsGiving == isPressed || !HasFeedback) return;
  m_IsGiving = isPressed;
  if (isPressed) {
    m_ScaleBefore = GetObject()->LocalScale();
    m_ScalePressed = m_ScaleBefore * 0.95;
    GetObject()->SetLocalScale(m_ScalePressed);
  } else if (GetObject()->LocalScale() == m_ScalePressed) {
    GetObject()->SetLocalScale(m_ScaleBefore);
  }
}

void Button::TouchBegan(Vec2) {
  if (CanBePressed()) Give(true);
}

void Button::TouchEnded(Vec2, bool isTap) {
  // The scale is restored first, so that listeners find the button at its usual size.
  Give(false);
  if (isTap) Press();
}

// A button that is switched off under the finger gets its scale back here.
void Button::Disabled() { Give(false); }

void Toggle::AddListener(std::function<void(bool)> onChange) { m_Listeners.push_back(std::move(onChange)); }

void Toggle::FirstFrame() {
  // Brings the mark in line with the starting value, without telling the listeners.
  if (m_Mark) m_Mark->SetActive(IsOn);
}

void Toggle::Set(bool isOn, bool tellsListeners) {
  // The others go off first, so listeners hear of the old one's end before the new one's start.
  // Those calls pass false and so don't search the group again. Without a canvas above, the group
  // has no effect.
  if (isOn && !GroupName.empty())
    if (const auto* canvas = GetInParents<Canvas>())
      for (auto* other : canvas->GetObject()->GetAllInChildren<Toggle>())
        if (other != this && other->GroupName == GroupName && other->IsOn) other->Set(false, tellsListeners);
  const bool isChange = IsOn != isOn;
  IsOn = isOn;
  // Done even without a change, so that a mark which has come out of step is put right.
  if (m_Mark) m_Mark->SetActive(isOn);
  if (!isChange || !tellsListeners) return;
  const Ref<Toggle> self = this;
  TellAll(*this, m_Listeners, isOn);
  if (self) CallAbove(*this, Call, isOn);
}

void Toggle::TouchEnded(Vec2, bool isTap) {
  // The one that is on in a group can't be tapped off, which would leave the group with none.
  if (isTap && IsInteractable && IsUsable() && !(IsOn && !GroupName.empty())) Set(!IsOn);
}

void Slider::AddListener(std::function<void(double)> onChange) { m_Listeners.push_back(std::move(onChange)); }

void Slider::Set(double value, bool tellsListeners) {
  // Min may be the larger one, for a slider that runs backwards; std::clamp needs its bounds in
  // order.
  value = std::clamp(value, std::min(Min, Max), std::max(Min, Max));
  // The exchange stores the new value in any case and compares the old one, so a silent Set still
  // takes effect.
  if (std::exchange(Value, value) == value || !tellsListeners) return;
  const Ref<Slider> self = this;
  TellAll(*this, m_Listeners, value);
  if (self) CallAbove(*this, Call, value);
}

void Slider::TouchMoved(Vec2 world) {
  if (!IsInteractable || !IsUsable()) return;
  const double at = GetObject()->ToLocal(world).x - GetRect()->Low().x;
  // From 0 to 10 on a width of 200, a finger 50 from the left gives 2.5. The least width of 1
  // keeps a slider without width from dividing by zero.
  Set(Min + (Max - Min) * std::clamp(at / std::max(1.0, GetRect()->Size().x), 0.0, 1.0));
}

void Slider::EachFrame() {
  // Also right when Min is the larger: from 10 to 0, a value of 7.5 gives -2.5 / -10, or 0.25.
  const double share = Max == Min ? 0 : (Value - Min) / (Max - Min);
  if (m_Fill) m_Fill->Fill = share;
  if (!m_Handle) return;
  const Rect& rect = *GetRect();
  const double x = GetObject()->ToWorld({rect.Low().x + rect.Size().x * share, 0}).x;
  if (std::abs(m_Handle->Position().x - x) > 1e-6) m_Handle->SetPosition({x, m_Handle->Position().y});
}

Vec2 ScrollList::Room() const {
  const auto* content = m_Content ? m_Content->Get<Rect>() : nullptr;
  if (!content) return {};
  const Vec2 more = content->Size() - GetRect()->Size();
  // Zero where the content is no larger than the window or the direction is switched off, which
  // holds the scroll at the start there.
  return {IsHorizontal ? std::max(0.0, more.x) : 0, IsVertical ? std::max(0.0, more.y) : 0};
}

bool ScrollList::Takes(Vec2 way) const {
  // The larger part of the movement decides; a tie counts as vertical.
  return IsUsable() && (std::abs(way.x) > std::abs(way.y) ? IsHorizontal : IsVertical);
}

double ScrollList::Share() const {
  const Vec2 room = Room();
  const double all = IsVertical ? room.y : room.x, done = IsVertical ? m_Scroll.y : m_Scroll.x;
  return all > 0 ? std::clamp(done / all, 0.0, 1.0) : 0;
}

void ScrollList::Glide(Vec2 goal, double seconds) {
  const Vec2 room = Room();
  m_From = m_Scroll;
  m_Goal = {std::clamp(goal.x, 0.0, room.x), std::clamp(goal.y, 0.0, room.y)};
  m_Velocity = {};
  m_GlideStart = Time::RealNow;
  // A positive end marks a running glide and -1 none; EachFrame relies on this.
  m_GlideEnd = seconds > 0 ? Time::RealNow + seconds : -1;
  if (seconds > 0) return;
  m_Scroll = m_Goal;
  Put();
}

void ScrollList::ScrollTo(double share, double seconds) { Glide(Room() * share, seconds); }

void ScrollList::ScrollTo(const Object* row, double seconds) {
  if (!row || !m_Content) return;
  // The rows must be arranged and the content placed by the present scroll before the row's
  // position is read, or the distance would be measured from an old layout.
  if (auto* grid = m_Content->Get<Grid>()) grid->Arrange();
  Put();
  const Rect& rect = *GetRect();
  const Vec2 off = GetObject()->ToLocal(row->Position()) - (rect.Low() + rect.High()) / 2;
  // The scroll grows downwards but y grows upwards, hence the sign: a row 300 below the middle has
  // off.y -300 and adds 300. Glide then keeps the goal within the room.
  Glide(m_Scroll + Vec2{off.x, -off.y}, seconds);
}

void ScrollList::Push(double units) {
  m_GlideEnd = -1;
  const Vec2 room = Room();
  double& at = IsVertical ? m_Scroll.y : m_Scroll.x;
  // Positive units lead back towards the start.
  at = std::clamp(at - units, 0.0, IsVertical ? room.y : room.x);
  Put();
}

void ScrollList::TouchBegan(Vec2 world) {
  m_Finger = GetObject()->ToLocal(world);
  // A touch stops a fling and a glide where they are.
  m_Velocity = {};
  m_GlideEnd = -1;
  m_IsHeld = true;
}

void ScrollList::TouchMoved(Vec2 world) {
  const Vec2 finger = GetObject()->ToLocal(world), room = Room();
  // The content follows the finger: moving up or to the left scrolls further on.
  Vec2 way{m_Finger.x - finger.x, finger.y - m_Finger.y};
  m_Finger = finger;
  const auto isOutside = [](double at, double end) { return at < 0 || at > end; };
  if (!IsHorizontal) way.x = 0;
  if (!IsVertical) way.y = 0;
  // Past an end the content gives only 0.4 of the way, so 10 units of finger move it by 4.
  if (isOutside(m_Scroll.x, room.x)) way.x *= 0.4;
  if (isOutside(m_Scroll.y, room.y)) way.y *= 0.4;
  m_Scroll += way;
  // Half the old speed and half the newest, in units per second, so that one jerky step doesn't
  // decide the fling.
  m_Velocity = m_Velocity * 0.5 + way * (0.5 / Time::kStep);
}

void ScrollList::TouchEnded(Vec2, bool) { m_IsHeld = false; }

void ScrollList::EachFrame() {
  if (!m_Content) return;
  // The game may have moved the content itself. That the layout moves it with its anchors is no scrolling.
  if (const auto* content = m_Content->Get<Rect>(); content && m_HasPlaced) {
    // Put noted where it left the content, so any difference is a move from elsewhere and is taken
    // into the scroll. Otherwise Put would undo it.
    const Vec2 moved = content->AnchoredPosition() - m_Placed;
    m_Scroll += Vec2{-moved.x, moved.y};
  }
  if (Time::RealNow < m_GlideEnd) {
    // The rest of the way shrinks with the cube of the time left: at half time an eighth remains,
    // so the glide slows towards its goal.
    const double left = (m_GlideEnd - Time::RealNow) / (m_GlideEnd - m_GlideStart);
    m_Scroll = Vec2::Lerp(m_Goal, m_From, left * left * left);
  } else if (m_GlideEnd > 0) {
    // The last frame rarely falls on the exact end, so the goal is set outright.
    m_Scroll = m_Goal;
    m_GlideEnd = -1;
  } else if (!m_IsHeld) {
    const Vec2 room = Room();
    m_Scroll += m_Velocity * Time::kStep;
    // A fling loses 4.5% of its speed each frame and stops below 20 units per second.
    m_Velocity *= m_Velocity.Length() < 20 ? 0 : 0.955;
    const auto settle = [](double& at, double& velocity, double end) {
      const double inside = std::clamp(at, 0.0, end);
      if (at == inside) return;
      velocity *= 0.7;
      // Beyond an end, 18% of the overshoot goes each frame, -10 to -8.2, and the last half unit
      // at once, since the shrinking alone would not reach the end.
      at = std::abs(at - inside) < 0.5 ? inside : inside + (at - inside) * 0.82;
    };
    settle(m_Scroll.x, m_Velocity.x, room.x);
    settle(m_Scroll.y, m_Velocity.y, room.y);
  } else {
    m_Velocity *= 0.9; // a finger that rests takes the swing away
  }
  Put();
}

void ScrollList::Put() {
  const auto* content = m_Content ? m_Content->Get<Rect>() : nullptr;
  if (!content) return;
  const Vec2 low = GetRect()->Low(), high = GetRect()->High();
  Vec2 place = m_Content->LocalPosition();
  if (IsHorizontal) place.x = low.x - content->Low().x - m_Scroll.x;
  // At scroll 0 the content's top meets the window's top. With that top at 500, the content's own
  // at 0 and a scroll of 120, it is placed at 620.
  if (IsVertical) place.y = high.y - content->High().y + m_Scroll.y;
  if (place != m_Content->LocalPosition()) m_Content->SetLocalPosition(place);
  // Read after the move, so that the next EachFrame doesn't take the list's own move for the
  // game's.
  m_Placed = content->AnchoredPosition();
  m_HasPlaced = true;
}
