#include "Figure.h"
#include "data/GameData.h"

// The whole catalogue, with the texts, as each start of the game reads it.
FIGURE(catalogue_load_ms, 150) {
  return Milliseconds(Count::TIME, 1, [] { GameData().Load(); });
}
