#pragma once

class MainPart;
class Object;

// When a boss fades to a shadow that nobody can hit, and when it comes back: seconds of a cycle that begins again when
// all of it is to be seen, and how much it fades in each step.
struct FadeTimes {
  double hide, show;
  double down, up;
  bool isOutAtOnce = false; // out of reach from the first step on, else when nothing but the shadow is left
};

class FadeCycle {
 public:
  void Restart(double time) { m_Time = time; }
  bool Step(Object& boss, const FadeTimes& times); // whether it is out of reach
  bool IsOver() const { return m_Alpha == 1; }     // for now
  static void Cover(MainPart& gun, bool isOutOfReach);

 private:
  double m_Time = 0, m_Alpha = 1;
  bool m_IsOut = false;
};
