// A frame of the workshop while a finger scrolls through 200 devices.

#include "Figure.h"
#include "Harness.h"
#include "engine/Painter.h"
#include "game/Shortcuts.h"
#include "profile/PlayerDevices.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

FIGURE(device_scroll_ms, 6) {
  Harness game;
  game.OpenMenu(40);
  // Ids run from 1 to 140 and begin again, so the first 60 are there twice.
  for (int i = 0; i < 200; ++i) MyDevices().AddDeviceItem(i % 140 + 1);
  OpenPopup(UIID::POPUP_CRAFTING_ITEM);
  game.Wait(1);
  Painter::Get().Paint(); // what is drawn once
  double slowest = 0;
  for (int drag = 0; drag < 12; ++drag) {
    game.Press({0.5, 0.15});
    for (int step = 0; step < 10; ++step) {
      const double start = Now(Count::WORK);
      // The finger goes from 0.15 to 0.42 in ten steps, the first without a move. Input, game step
      // and painting are measured together, and the slowest of 120 frames is the figure.
      game.Move({0.5, 0.15 + 0.03 * step});
      game.Steps(1);
      Painter::Get().Paint();
      slowest = std::max(slowest, Now(Count::WORK) - start);
    }
    game.Release();
  }
  return slowest;
}
