#pragma once

#include <string_view>

#include "engine/Vec2.h"

// One finger, or the mouse that stands for it; and keys, for the back key and developers.
class Input {
 public:
  static bool IsTouching();
  static bool HasTouchBegun(); // in this step
  static bool HasTouchEnded();
  static Vec2 TouchPosition();    // in the world
  static bool IsTouchOnControl(); // the finger came down on a control of a screen

  // Keys by their common names: "Escape", "Return", "A", "F1".
  static bool IsKeyDown(std::string_view key);
  static bool HasKeyBegun(std::string_view key); // in this step; never while text is being typed

  // What the window hears, and what tests do in its place. Points are shares of the view, from the lower left.
  static void Press(Vec2 view);
  static void Move(Vec2 view);
  static void Release();
  static void Key(std::string_view key, bool isDown);
  static void Type(std::string_view text);
  static void Wheel(double notches);

  static void Step();  // takes in what was heard; screens come first
  static void Reset(); // nothing is held any more
};
