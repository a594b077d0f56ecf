#pragma once

#include <unordered_map>

#include "Harness.h"

class Line;

// Flies as a careful player would: aims at what is above, picks up what is near, and keeps out of the way of shots.
class Pilot {
 public:
  explicit Pilot(Harness& game) : m_Game(game) {}
  void TakeShip(); // with a finger, anew after each return of the ship
  void Step();
  void Fly(double seconds); // or until the level ends

 private:
  struct Danger {
    Vec2 position, velocity;
    double radius, weight;
    double start = 0; // seconds until it hurts
  };
  void Look();
  void AddLine(const Line& line);
  template <class Hazard>
  void AddLinesOf(const Object& root);
  void LeaveWayOf(Vec2 rocket);
  double RiskAt(Vec2 place, Vec2 ship) const;
  Vec2 Wish(Vec2 ship) const;

  Harness& m_Game;
  std::vector<Danger> m_Dangers;
  std::unordered_map<const void*, Vec2> m_Seen; // where a danger was at the last look
};
