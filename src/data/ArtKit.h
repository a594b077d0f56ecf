#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Picture.h"

// Draws the ships, enemies, bullets, icons and interface pieces from parts. A part is a group of plain
// shapes in assets/art/parts/; a row of assets/art/kit.json puts parts together and says how they are
// painted. All of it is lit from the upper left here, so that whatever is turned or mirrored still fits.
class ArtKit {
 public:
  static void Install() { Picture::AddSource({Draw, Has, Names}); }
  // SVG text, or "" for a name that no row answers. Numbers behind a row's name are stages:
  // "main_3_2_5" is row "main_3" at its second rank and fifth level.
  static std::string Draw(std::string_view name);
  static bool Has(std::string_view name);
  static const std::vector<std::string>& Names();
};
