#pragma once

#include "engine/Batches.h"

class Picture;

// The window, or what stands for it without a display.
class Window {
 public:
  static int Width(); // in points
  static int Height();
  // The pixels that show the game: all but the bars beside a very wide window.
  static const Clip& Area();
  static void SetIcon(const Picture& picture); // in the task bar
  static void SetTyping(bool isTyping);        // shows a phone's keyboard
  static void Vibrate();                       // for a moment, where the device can
};
