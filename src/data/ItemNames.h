#pragma once

#include <array>
#include <string_view>

#include "data/Item.h"

// What tables and operators call the kinds of rewards, in their order.
extern const std::array<std::string_view, kItemCount> kItemNames;
