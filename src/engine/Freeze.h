#pragma once

// While it is on, all of the scene that isn't on a screen stands still: no component has its EachFrame, and routines,
// timers, tweens and clips wait. Each scene begins without it.
class Freeze {
 public:
  static void Set(bool isOn) { s_IsOn = isOn; }
  static bool IsOn() { return s_IsOn; }

 private:
  static inline bool s_IsOn = false;
};
