#pragma once

#include <set>
#include <string>

// What a player has beside the fights, day by day: gifts, quests and goals, the gems that they bring, and the machines
// that these buy.
class Calendar {
 public:
  static constexpr double kMinutes = 15; // of fights a day

  void Play(int level, double seconds); // after each flight
  int DullDays() const { return m_DullDays; }

 private:
  void Collect();
  void Buy();
  void Sleep(int level);

  int m_Day = 1, m_DullDays = 0, m_World = 1, m_Ranks = 0;
  double m_Seconds = 0;
  std::set<std::string> m_Machines;
};
