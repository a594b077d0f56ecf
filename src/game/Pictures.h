#pragma once

#include <string>

// Plays without a display, as a player who has come some way, and saves a picture of every screen and of a fight.
// Uses no saved record. False when the game doesn't get that far.
bool SavePictures(const std::string& folder);
