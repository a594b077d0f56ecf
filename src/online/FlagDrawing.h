#pragma once

#include <string>
#include <string_view>

// A flag as SVG, from a line such as "h 111 d00 fc0 star:fff:20:32:9": "h" or "v" and the colours of its stripes, then
// figures with a colour and their numbers. A flag is 96 wide and 64 high; y runs downwards.
//   box:x:y:width:height  disc:x:y:radius  star:x:y:radius  moon:x:y:radius  cross:x:y:width
//   saltire:width  band:width (from the lower left)  hoist:width (a triangle)  union (no numbers; the upper quarter)
std::string DrawFlag(std::string_view line);
