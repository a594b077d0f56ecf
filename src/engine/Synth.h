#pragma once

#include <array>
#include <string_view>
#include <vector>

#include "engine/Data.h"

constexpr int kSampleRate = 44100;
using Wave = std::vector<std::array<int16_t, 2>>; // left and right

// Makes the samples of a patch, as assets/sounds/README.md describes it: an effect, or music that loops when the
// patch has tracks. What it doesn't understand is logged with the patch's name and left out.
Wave MakeSound(std::string_view name, const Data& patch);
