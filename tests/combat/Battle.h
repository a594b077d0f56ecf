#pragma once

#include "Harness.h"
#include "combat/player/Fighter.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"

// A battle of the real game with a ship of the test's choice, from the moment in which it flies.
class Battle : public Harness {
 public:
  struct Ship {
    int main = 1, sub = 1, core = 1;
    int level = 1, rank = 1; // of all three
    int skill = 0;           // the level of their skills; 0 without
  };

  Battle() : Battle(Ship()) {}
  // `prepare` changes the player's record before the ship is built.
  explicit Battle(const Ship& machines, const std::function<void(PlayerProfile&)>& prepare = {});
  Fighter& GetShip();
};
