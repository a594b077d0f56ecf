#pragma once

// Starts the game in an open app: the boot scene holds the services in the order in which they need each other.
void StartGame();
// The same services, then the operators' tools instead of the game.
void StartOperator();
// In its place, when another game has the saves: says so, and ends a little later.
void StartFarewell();
