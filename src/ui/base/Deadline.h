#pragma once

#include <functional>

class UICanvas;

// An offer, the hub of a season or a shop whose time runs out while it is open says so and closes, also when it comes
// back from under another screen.
void CloseWhenOver(UICanvas& screen, std::function<bool()> isOver);
void CloseAsOver(UICanvas& screen);
