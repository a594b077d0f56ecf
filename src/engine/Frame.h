#pragma once

#include "engine/App.h"

// Where the window, the painter and the sound join the steps of App without being known to it. They register
// once, from their own sources:
//   [[maybe_unused]] static const bool Joined = Frame::OnInput(ReadEvents) && Frame::OnDraw(Paint);
// Calls of one kind run in the order in which they were registered.
class Frame {
 public:
  static bool OnOpen(void (*call)(const App::Options& options));
  static bool OnInput(void (*call)()); // first in every step, and alone while the program is paused
  static bool OnDraw(void (*call)());  // after all logic of a step that is drawn
  static bool OnPause(void (*call)(bool isPaused));
  static bool OnClose(void (*call)()); // after the last object is gone
};
