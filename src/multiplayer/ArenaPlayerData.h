#pragma once

#include <string>
#include <vector>

// Whom an arena player meets: those with about as many wins. Each room is marked with a window of three, such as
// "w_0_1_2".
struct ArenaPlayerData {
  static std::vector<std::string> GetCustomOption(); // to try in order
  static std::string myTarget();                     // of the room that he opens himself
};
