#pragma once

#include <set>
#include <string>
#include <vector>

#include "core/BigNumber.h"
#include "engine/Data.h"

// Where one enemy or one gun is tried out alone.
class Range {
 public:
  // A level in which the same comes again as soon as nobody is left: the enemy of a row, or a stand that can't be shot
  // down. Its gun is a template, or a bare one with a pattern, and shoots as that row of the guns' table says.
  static Data EnemyLevel(int id);
  static Data GunLevel(const std::string& gun, int row);
  // The row that an enemy has for such a gun, when it needs bullets of its own; else that of a ship's gun.
  static int RowOf(const std::string& gun);

  // By name: the templates of guns, and the patterns.
  static std::vector<std::string> Guns();

  // Counts what is fired at the ship from now on.
  Range();
  void Look(); // after each step
  int Bullets() const { return int(m_Seen.size()); }
  int Hits() const { return m_Hits; }

 private:
  std::set<int> m_Seen; // by entity id
  int m_Hits = 0;
  BigNumber m_Health;
};
