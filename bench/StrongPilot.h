#pragma once

#include "game/Campaign.h"

// Dodges nothing: its machines are at their highest level, and it comes back as often as it takes.
class StrongPilot {
 public:
  static void GiveShip(); // before the fight
  explicit StrongPilot(Campaign& game) : m_Game(game) { game.Press({0.5, 0.2}); }
  void Step();

 private:
  Campaign& m_Game;
};
