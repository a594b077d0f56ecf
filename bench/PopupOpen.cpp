// The work of opening a popup for the first time: its template, its set-up and its drawings.

#include "Figure.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Painter.h"
#include "game/Start.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

namespace {

double WorkOfSteps(int count) {
  const double start = Now(Count::WORK);
  while (count-- > 0) {
    App::Step(false);
    Painter::Get().Paint();
  }
  return Now(Count::WORK) - start;
}

// Beyond what the same steps cost once the popup is open.
double WorkToOpen(UIID id) {
  constexpr int kSteps = 4; // it begins to show in the first ones
  const double start = Now(Count::WORK);
  UICanvas* popup = FindScreen(id);
  if (!popup) return 0;
  popup->Call("Setup");
  GUIManager::Instance()->ShowUIPopup(popup, true);
  const double taken = Now(Count::WORK) - start + WorkOfSteps(kSteps), usual = WorkOfSteps(kSteps);
  GUIManager::Instance()->HideAllUIPopup();
  WorkOfSteps(1);
  return taken - usual;
}

FIGURE(popup_open_ms, 30) {
  App::Open({.hasWindow = false});
  Settings::SetInt("key_tutorial_demo", 1); // no new player: the start screen waits
  StartGame();
  for (int i = 0; i < 1200 && Scene::Name() != "StartMenu"; ++i) App::Step(false);
  WorkOfSteps(60);
  double slowest = 0;
  for (int id = int(UIID::UPGRADE); id < int(UIID::END); ++id)
    slowest = std::max(slowest, WorkToOpen(static_cast<UIID>(id)));
  App::Close();
  return slowest;
}

}
