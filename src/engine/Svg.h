#pragma once

#include <string_view>

class Sheet;

// Draws SVG text onto the sheet, as large as fits into that many pixels. assets/art/README.md lists what it knows.
// False when the text has no size.
bool DrawSvg(std::string_view text, int width, int height, Sheet& sheet);
