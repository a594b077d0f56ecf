#pragma once

// One running game has the saves for itself: a second one would wipe out what the first has earned.
bool LockSaves();          // for the rest of the run; false when another game has them
void TellSavesAreLocked(); // to a player who may have started the game from an icon
