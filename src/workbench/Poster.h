#pragma once

#include <string>

// The picture that the README opens with: a first fight, a boss, the hangar and a duel. Each run makes the same one.
bool SavePoster(const std::string& file);
