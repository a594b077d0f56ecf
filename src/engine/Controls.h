#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Visuals.h"

// The rectangle of an object on a screen, in canvas units (1080 across a 9:16 phone), laid out from its
// parent's. In a template a node's "rect" makes it:
//   "rect": [x, y, width, height]                   centred on its anchor, y upwards
//   "anchor": "center" (unless said otherwise), "top", "bottom", "left", "right", "topLeft", …, or
//   "anchor": "fill", with "rect": [left, top, right, bottom] as margins; "fillX" and "fillY" stretch one way:
//             the rect is [left, y, right, height] or [x, top, width, bottom]
class Rect : public Component {
 public:
  Vec2 AnchorMin{0.5, 0.5}, AnchorMax{0.5, 0.5}, Pivot{0.5, 0.5};
  Vec2 OffsetMin, OffsetMax; // from the anchors to the lower left and the upper right corner
  FIELDS(Component, AnchorMin, AnchorMax, Pivot, OffsetMin, OffsetMax)

  Vec2 Size() const; // as laid out now
  void SetSize(Vec2 size);
  Vec2 AnchoredPosition() const; // of the pivot, from the anchors' middle
  void SetAnchoredPosition(Vec2 position);
  Vec2 Low() const; // the lower left corner, in the object's own space
  Vec2 High() const;
  bool Contains(Vec2 world) const;
  void Layout(); // now, with everything below it
  void Created() override;

 private:
  friend class Canvas;
  friend class Grid;
  friend class Column;
  void Fit();
  void Spread();           // Layout without what an Arranger does here
  void Stretch(Vec2 size); // SetSize without it: an Arranger asks for the size itself
  Vec2 m_Size, m_Laid;     // where Layout put it: a difference means that the object was moved since
  bool m_IsLaid = false;
};

// The root of a screen's controls. It fills the view, follows the camera and scales canvas units to world units.
// Below another canvas it is a part of that screen with an order of its own.
class Canvas : public Component {
 public:
  std::string SortingLayer = "Screen"; // "Popup" lies above, "Top" above all
  int Order = 0;
  FIELDS(Component, SortingLayer, Order)
  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void SetOrder(int order); // canvases of higher order are drawn above and pressed first
  static Vec2 Size();       // in canvas units: 1080 x 1920 at 9:16
  static const std::vector<Canvas*>& Active();
  bool IsRoot() const; // below no other
  void Follow();       // the view and the camera
};

// Fades, hides from presses or disables everything below it.
class Group : public Component {
 public:
  double Alpha = 1;
  bool IsInteractable = true, TakesPresses = true;
  FIELDS(Component, Alpha, IsInteractable, TakesPresses)
};

// What a screen shows. Drawn in the order of the tree.
class Control : public Component {
 public:
  Color Tint;
  bool TakesPresses = false; // stops presses from reaching what lies below
  FIELDS(Component, Tint, TakesPresses)
  Rect* GetRect() const;

  // A finger that came down here. A list around it may take the finger over to scroll; then it ends without a tap.
  virtual void TouchBegan(Vec2 world) {}
  virtual void TouchMoved(Vec2 world) {}
  virtual void TouchEnded(Vec2 world, bool isTap) {}
  // Whether no Group above keeps it from being used.
  bool IsUsable() const;

 protected:
  friend class Painter;
  virtual void Draw(Painter& painter) {}
};

class Image : public Control {
 public:
  Picture Source; // nothing is drawn without one, but a plain rectangle when IsPlain
  bool IsPlain = false;
  double Border = 0; // in pixels of the drawing: the corners keep their size when it is stretched
  bool KeepsShape = false;
  double Fill = 1;
  enum class FillWay { LEFT, RIGHT, UP, DOWN, AROUND } Way = FillWay::LEFT;
  double Flash = 0;
  FIELDS(Control, Source, IsPlain, Border, KeepsShape, Fill, Way, Flash)
  void SetPicture(Picture picture) { Source = picture; }
  void SetNativeSize();

 protected:
  void Draw(Painter& painter) override;
};

class Text : public Control {
 public:
  std::string Value;
  double Size = 40; // of the letters, in canvas units
  enum class Align { CENTER, LEFT, RIGHT } Side = Align::CENTER;
  enum class Stand { MIDDLE, TOP, BOTTOM } Height = Stand::MIDDLE;
  bool IsWrapped = true, IsBold = false;
  bool IsShrunkToFit = true; // down to a third of Size
  Color Outline{0, 0, 0, 0};
  int VisibleLetters = -1; // -1 is all
  FIELDS(Control, Value, Size, Side, Height, IsWrapped, IsBold, IsShrunkToFit, Outline, VisibleLetters)
  void Set(std::string_view text) { Value = text; }
  Vec2 Measure() const; // of the text as it stands
  bool IsCut() const;   // doesn't fit even when shrunk

 protected:
  void Draw(Painter& painter) override;

 private:
  const TextLayout& Layout() const;
  mutable TextLayout m_Layout;
};

class Button : public Control {
 public:
  bool IsInteractable = true;
  std::string Call; // a handler of a component above it, with Value
  Data Value;
  bool HasFeedback = true; // gives under the finger; a second tap meanwhile is swallowed
  Color DisabledTint{0.6f, 0.6f, 0.6f, 1};
  FIELDS(Control, IsInteractable, Call, Value, HasFeedback, DisabledTint)
  Button() { TakesPresses = true; }
  void AddListener(std::function<void()> onClick);
  void ClearListeners();
  void Press(); // as a finger would, when it can be pressed
  bool CanBePressed() const;
  void TouchBegan(Vec2 world) override;
  void TouchEnded(Vec2 world, bool isTap) override;
  void Disabled() override;

 private:
  void Give(bool isPressed);
  std::vector<std::function<void()>> m_Listeners;
  Vec2 m_ScaleBefore, m_ScalePressed;
  bool m_IsGiving = false;
  double m_BusyUntil = 0;
};

class Toggle : public Control {
 public:
  bool IsOn = false, IsInteractable = true;
  std::string GroupName; // one of a group is on at a time
  Ref<Object> m_Mark;    // shown while on
  std::string Call;
  FIELDS(Control, IsOn, IsInteractable, GroupName, m_Mark, Call)
  Toggle() { TakesPresses = true; }
  void Set(bool isOn, bool tellsListeners = true);
  void AddListener(std::function<void(bool)> onChange);
  void FirstFrame() override;
  void TouchEnded(Vec2 world, bool isTap) override;

 private:
  std::vector<std::function<void(bool)>> m_Listeners;
};

class Slider : public Control {
 public:
  double Value = 0, Min = 0, Max = 1;
  bool IsInteractable = true;
  Ref<Image> m_Fill;
  Ref<Object> m_Handle;
  std::string Call;
  FIELDS(Control, Value, Min, Max, IsInteractable, m_Fill, m_Handle, Call)
  Slider() { TakesPresses = true; }
  void Set(double value, bool tellsListeners = true);
  void AddListener(std::function<void(double)> onChange);
  void EachFrame() override;
  void TouchBegan(Vec2 world) override { TouchMoved(world); }
  void TouchMoved(Vec2 world) override;

 private:
  std::vector<std::function<void(double)>> m_Listeners;
};

// Text that the player types.
class TextInput : public Control {
 public:
  std::string Value, Hint;
  int MaxLetters = 64;
  double Size = 40;
  bool IsWrapped = false; // in as many lines as its letters need
  std::string Call;       // when the player is done
  FIELDS(Control, Value, Hint, MaxLetters, Size, IsWrapped, Call)
  TextInput() { TakesPresses = true; }
  void Focus();
  void Leave();
  bool IsFocused() const;
  static bool IsTyping(); // in any of them
  void AddListener(std::function<void(const std::string&)> onDone);
  void TouchEnded(Vec2 world, bool isTap) override;
  void Disabled() override;
  static void HearText(std::string_view text);
  static void HearKey(std::string_view key); // "Return", "Escape" and "Backspace"

 protected:
  void Draw(Painter& painter) override;

 private:
  std::vector<std::function<void(const std::string&)>> m_Listeners;
  TextLayout m_Layout;
};

// A window onto content that is larger: drag, fling, and an end that gives a little.
class ScrollList : public Control {
 public:
  Ref<Object> m_Content;
  bool IsHorizontal = false, IsVertical = true;
  FIELDS(Control, m_Content, IsHorizontal, IsVertical)
  ScrollList() { TakesPresses = true; }
  double Share() const; // 0 at the start, 1 at the end
  void ScrollTo(double share, double seconds = 0);
  void ScrollTo(const Object* row, double seconds = 0); // until the row stands in the middle, as far as it can
  void Push(double units);                              // as a mouse wheel does
  bool Takes(Vec2 way) const;                           // whether a finger that moves this way scrolls it
  void Disabled() override { m_IsHeld = false; }        // its screen can close under the finger
  void EachFrame() override;
  void TouchBegan(Vec2 world) override;
  void TouchMoved(Vec2 world) override;
  void TouchEnded(Vec2 world, bool isTap) override;

 private:
  Vec2 Room() const; // how far the content can be scrolled
  void Put();
  void Glide(Vec2 goal, double seconds);
  Vec2 m_Scroll, m_Velocity, m_Finger, m_Placed;
  Vec2 m_From, m_Goal;
  double m_GlideStart = 0, m_GlideEnd = -1;
  bool m_IsHeld = false, m_HasPlaced = false;
};

// Lays out the active children, in every frame and whenever its own size changes.
class Arranger : public Component {
 public:
  FIELDS(Component)
  void EachFrame() override { Arrange(); }
  virtual void Arrange() {}
};

// In rows of equal cells, and grows with them.
class Grid : public Arranger {
 public:
  Vec2 Cell{100, 100}, Gap{10, 10};
  int Columns = 1; // 0 is one row
  double Margin = 0;
  bool IsGrowing = true, IsCentered = true;
  FIELDS(Arranger, Cell, Gap, Columns, Margin, IsGrowing, IsCentered)
  void Arrange() override;
};

// One below the other, each as high as it is, and grows with them. A text that isn't shrunk to fit is as high as its
// lines, and a scroll list as high as its content; when all together would be higher than Highest, the list gives way
// and scrolls. What is anchored to the top or the bottom keeps its place.
class Column : public Arranger {
 public:
  double Gap = 10, Top = 0, Bottom = 0; // free room between them, above and below
  double Highest = 0;                   // 0 is without limit
  FIELDS(Arranger, Gap, Top, Bottom, Highest)
  void Arrange() override;
};
