#pragma once

#include <set>
#include <string>

class Campaign;

// A player's days: ten minutes of fights in each, and beside them what the game gives and what that buys.
class Calendar {
 public:
  static constexpr double kMinutes = 10;

  Calendar();                // goes on where the saved player is
  void Play(double seconds); // after each flight
  void Sleep(int level);     // that he has come to
  bool IsDayOver() const { return m_Seconds >= kMinutes * 60; }
  int Day() const { return m_Day; }
  int DullDays() const { return m_DullDays; } // that brought nothing new, and no other world

  // The saves of the last career, from the beginning of each world and from before its boss.
  static void Keep(Campaign& game, int level);
  static bool TakeKept(int level);

  static std::set<std::string> Possessions(); // all that makes him stronger, by name

 private:
  int m_Day, m_DullDays = 0, m_World = 0;
  double m_Seconds = 0;
  std::set<std::string> m_Had;
};
