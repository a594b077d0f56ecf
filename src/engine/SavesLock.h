#pragma once

// One running game has the saves for itself, until it ends: a second one would wipe out what the first has earned.
// False when another game has them.
bool LockSaves();
