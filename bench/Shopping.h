#pragma once

#include <array>
#include <utility>

#include "data/PartType.h"

// How a careful player who pays no money spends what he has: first on the machines that he flies, then on what makes
// them better for good, and the rest on the next machine.
constexpr std::array kKinds{PartType::MAIN, PartType::SUB, PartType::COREPOWER};

int BestMachine(PartType type);                  // the one that he flies
std::pair<double, double> StrengthAt(int level); // his fire and his hull, beside a new ship's of that level
void GoShopping();
