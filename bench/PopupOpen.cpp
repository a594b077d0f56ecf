// What the player waits for at the first opening of a popup: its template, its set-up and the first frame that shows
// it.

#include "Figure.h"
#include "core/GUIManager.h"
#include "core/ScreenHelpers.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "game/Start.h"

namespace {

FIGURE(popup_open_ms, 30) {
  App::Open({.hasWindow = false});
  Settings::SetInt("key_tutorial_demo", 1); // no new player: the start screen waits
  StartGame();
  for (int i = 0; i < 1200 && Scene::Name() != "StartMenu"; ++i) App::Step(false);
  for (int i = 0; i < 60; ++i) App::Step();
  GUIManager* root = GUIManager::Instance();
  double slowest = 0;
  for (int id = static_cast<int>(UIID::UPGRADE); id <= static_cast<int>(UIID::POPUP_ASKING_ATT); ++id) {
    const double start = Now(Count::WORK);
    UICanvas* popup = FindScreen(static_cast<UIID>(id));
    if (!popup) continue;
    popup->Call("Setup");
    root->ShowUIPopup(popup, true);
    App::Step();
    slowest = std::max(slowest, Now(Count::WORK) - start);
    root->HideAllUIPopup();
    App::Step();
  }
  App::Close();
  return slowest;
}

}
