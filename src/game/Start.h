#pragma once

// Starts the game in an open app: the boot scene holds the services in the order in which they need each other.
void StartGame();
// In its place, when another game has the saves: says so, and ends a little later.
void StartFarewell();
