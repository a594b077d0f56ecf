#pragma once

#include <array>

// What sets a world's levels apart with the sky switched off: how its small ships fly, how long it waits between two
// waves, and the groups that it is known for.
struct WorldStyle {
  enum Row { WEDGE, FORK, STAIRS, TEETH, LINE };

  const char* name;
  std::array<const char*, 3> ways;   // of its streams: Stream… in spawners.json
  Row row;                           // how a falling row stands
  double speed;                      // of its small ships
  double beat;                       // seconds between two waves
  std::array<const char*, 6> groups; // by rising demand; LevelWriter.h explains the letters

  static const WorldStyle& Of(int world);
};
