#pragma once

class UICanvas;

// Fills a screen as the game does before it shows it, with what a player may well see there. Screens that need to be
// told nothing only set themselves up.
void FillAsInGame(UICanvas& screen);
