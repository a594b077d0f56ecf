// What a level's start takes beside the waits that belong to it: the steps that are too long for a frame, and the first
// picture with all its drawings.

#include "Figure.h"
#include "game/Campaign.h"

FIGURE(level_start_ms, 1000) {
  Campaign game;
  Hub().OnHome();
  game.WaitForScene("MainMenu");
  game.Wait(1);
  App::Step();
  bool isThere = false;
  Hub().ChangeScene("Level_Scene", [&isThere] { isThere = true; });
  double late = 0;
  const auto add = [&late](bool isDrawing) {
    const double start = Now(Count::WORK);
    App::Step(isDrawing);
    late += std::max(Now(Count::WORK) - start - 1000.0 / 60, 0.0);
  };
  while (!isThere) add(false);
  for (int i = 0; i < 5; ++i) add(i == 4);
  return late;
}
