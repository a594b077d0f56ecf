#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Vec2.h"

// The plain shapes that drawings are put together from. They have y downwards.
using ArtPoints = std::vector<Vec2>;

struct ArtShape {
  std::string fill, finish;
  ArtPoints points;
  bool isClosed = true, isTwin = false; // a twin is drawn again on the other side
  double bevel = 4, width = 2, alpha = 1;
};
using ArtPart = std::vector<ArtShape>;
using ArtParts = std::map<std::string, ArtPart, std::less<>>;

// Adds those of a file of assets/art/parts/, by the ids of their groups.
void ReadArtParts(const std::string& path, ArtParts& parts);

// Where a row puts a part: "wing-swept -30 12 s1.2 r15 a2 gold one".
struct ArtPlacing {
  std::string part, paint;
  std::string_view motion; // what the game moves: a "wing" on each side, or a "rotor"
  Vec2 position, scale{1, 1};
  double angle = 0;
  int stages[2] = {0, 0}; // shown from this rank and level on
  int lastStages[2] = {999, 999};
  bool isAlone = false;

  explicit ArtPlacing(const std::string& text);
  bool IsShown(const int (&now)[2]) const {
    return now[0] >= stages[0] && now[1] >= stages[1] && now[0] <= lastStages[0] && now[1] <= lastStages[1];
  }
};
