/*
 * Lays out and draws texts, and takes in what is typed into a field. At most one field has the
 * focus, kept in g_Focus, and HearText and HearKey change that one alone. A tap gives a usable
 * field the focus. Return and Escape both end the typing, and the value then goes to the listeners
 * and up the parents of the object. Each draw sets the layout again from the current fields.
 */
#include "engine/Controls.h"
#include "engine/Crypto.h"
#include "engine/Guard.h"
#include "engine/Painter.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/Window.h"

REGISTER(Text)
REGISTER(TextInput)
REGISTER(WorldText)

namespace {

Ref<TextInput> g_Focus;

Painter::Space MiddleOf(const Painter& painter, const Control& control) {
  const Rect& rect = *control.GetRect();
  return painter.Of(*control.GetObject()).Moved((rect.Low() + rect.High()) / 2);
}

}

const TextLayout& Text::Layout() const {
  // Indexed by the enums' values, so both tables must follow the order of the enumerators; value 0
  // is the middle, 0.5.
  const double sides[] = {0.5, 0, 1}, stands[] = {0.5, 1, 0};
  return m_Layout.Set({.text = Value,
                       .size = Size,
                       .box = GetRect()->Size(),
                       .side = sides[int(Side)],
                       .height = stands[int(Height)],
                       .isBold = IsBold,
                       .isWrapped = IsWrapped,
                       .isShrunkToFit = IsShrunkToFit});
}

Vec2 Text::Measure() const { return Layout().Size(); }
bool Text::IsCut() const { return Layout().IsCut(); }

void Text::Draw(Painter& painter) {
  if (Value.empty() || Tint.a <= 0) return;
  const Painter::Space space = MiddleOf(painter, *this);
  // Half of this length covers a text that runs out of its box. In a box of 4 by 1, a text of 6 by
  // 1 that starts at the left edge ends 4 from the middle, and the radius is about 5.1.
  const Vec2 reach = GetRect()->Size() + Layout().Size();
  if (painter.Sees(space.origin, space.Scale() * reach.Length() / 2))
    m_Layout.Draw(painter, space, Tint, Outline, VisibleLetters);
}

void WorldText::Draw(Painter& painter) {
  if (Value.empty() || Tint.a <= 0) return;
  m_Layout.Set({.text = Value, .size = Height, .isBold = true});
  m_Layout.Draw(painter, painter.Of(*GetObject()), Tint, Outline);
}

void TextInput::AddListener(std::function<void(const std::string&)> onDone) {
  m_Listeners.push_back(std::move(onDone));
}

void TextInput::Focus() {
  if (g_Focus == this) return;
  // The old field leaves first: its SetTyping(false) after the call below would switch typing off
  // for the new one.
  if (g_Focus) g_Focus->Leave();
  g_Focus = this;
  Window::SetTyping(true);
}

void TextInput::Leave() {
  // Disabled comes here for any field, and one without the focus must not end the typing of
  // another.
  if (g_Focus != this) return;
  g_Focus = nullptr;
  Window::SetTyping(false);
}

bool TextInput::IsFocused() const { return g_Focus == this; }
bool TextInput::IsTyping() { return bool(g_Focus); }

void TextInput::TouchEnded(Vec2, bool isTap) {
  if (isTap && IsUsable()) Focus();
}

void TextInput::Disabled() { Leave(); }

void TextInput::HearText(std::string_view text) {
  if (!g_Focus) return;
  // Taken apart into code points, so that MaxLetters counts letters and not bytes. With room for
  // one more, "ab" adds only the "a".
  std::u32string letters = CodePoints(g_Focus->Value);
  for (const char32_t letter : CodePoints(text))
    if (letter >= ' ' && letter != 127 && int(letters.size()) < g_Focus->MaxLetters) letters += letter;
  g_Focus->Value = Utf8(letters);
}

void TextInput::HearKey(std::string_view key) {
  if (!g_Focus) return;
  TextInput& input = *g_Focus;
  if (key == "Backspace") {
    std::u32string letters = CodePoints(input.Value);
    if (!letters.empty()) letters.pop_back();
    input.Value = Utf8(letters);
  }
  if (key != "Return" && key != "Escape") return;
  // Before the listeners, so that one of them may focus a field again and have it stay so.
  input.Leave();
  const Ref<TextInput> self = &input;
  // Copies, as a listener may add others, change the value or do away with the field; self is
  // tested again below for that reason.
  const auto listeners = input.m_Listeners;
  const std::string value = input.Value;
  for (const auto& listener : listeners) Guarded("A text field", [&] { listener(value); });
  for (Object* at = self && !input.Call.empty() ? input.GetObject() : nullptr; at; at = at->Parent())
    if (at->Call(input.Call, value)) break;
}

void TextInput::Draw(Painter& painter) {
  const bool isHint = Value.empty() && !IsFocused();
  m_Layout.Set({.text = isHint ? Hint : Value,
                .size = Size,
                .box = GetRect()->Size(),
                .side = 0,
                .isWrapped = IsWrapped,
                .isShrunkToFit = true});
  const Painter::Space space = MiddleOf(painter, *this);
  m_Layout.Draw(painter, space, isHint ? Tint.WithAlpha(Tint.a * 0.5f) : Tint, {0, 0, 0, 0});
  // The caret shows in the first half of each second of real time, so it blinks on while game time
  // is stopped.
  if (!IsFocused() || std::fmod(Time::RealNow, 1) > 0.5) return;
  const Vec2 end = m_Layout.End();
  const double size = m_Layout.LetterSize();
  painter.DrawPlain(space, end + Vec2{size * 0.06, -size * 0.15}, end + Vec2{size * 0.12, size * 0.85}, {Tint});
}
