#pragma once

#include <string>
#include <string_view>
#include <vector>

class Harness;

// Any ship against any enemies, in the real battle scene without a level around them. The finger keeps the ship below
// the enemy that is nearest.
struct Duel {
  int ship = 1, wingman = 1, core = 1;
  int level = 1;      // of the machines
  int world = 1;      // whose sky is shown, and whose level the enemies have
  int difficulty = 0; // 0 normal, 1 hard, 2 crazy
  std::vector<int> enemies = {109};
  double seconds = 20; // at most

  // Words and numbers: "ship 4 level 12 enemy 107 109".
  static Duel FromText(std::string_view text);

  struct Result {
    double seconds = 0;          // until the last enemy was dead
    double hpLeft = 0;           // of the ship, in percent
    double enemyHpLeft = 0;      // of all enemies, in percent
    int bullets = 0;             // most in the air at once
    double stepMilliseconds = 0; // on average
    std::string ToText() const;
  };
  // Saves pictures `name`-1, -2, … on the way. It fails when the ship doesn't get into the scene.
  Result Fight(Harness& game, const std::string& name) const;
};
