#pragma once

#include <array>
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

// The numbers behind a row's name: the rank and level of a machine; of its shots the level in tens, within them, and
// the rank.
using ArtStages = std::array<int, 3>;

// Where a row puts a part: "wing-swept -30 12 s1.2 r15 a2 gold one".
struct ArtPlacing {
  std::string part, paint;
  std::string_view motion; // what the game moves: a "wing" on each side, or a "rotor"
  Vec2 position, scale{1, 1};
  double angle = 0;
  ArtStages stages{}, lastStages{999, 999, 999}; // shown from these on, and up to those
  bool isAlone = false;

  explicit ArtPlacing(const std::string& text);
  bool IsShown(const ArtStages& now) const {
    for (size_t i = 0; i < now.size(); ++i)
      if (now[i] < stages[i] || now[i] > lastStages[i]) return false;
    return true;
  }
};
