// The work of opening a popup for the first time: its template, its set-up and its drawings.

#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include "Figure.h"
#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Painter.h"
#include "game/Start.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

namespace {

using PopupTimes = std::array<double, size_t(UIID::END)>;

double WorkOfSteps(int count) {
  const double start = Now(Count::WORK);
  while (count-- > 0) {
    App::Step(false);
    Painter::Get().Paint();
  }
  return Now(Count::WORK) - start;
}

// Beyond what the same steps cost once the popup stands still.
double WorkToOpen(UIID id) {
  constexpr int kSteps = 4; // it begins to show in the first ones
  const double start = Now(Count::WORK);
  UICanvas* popup = FindScreen(id);
  if (!popup) return 0;
  popup->Call("Setup");
  GUIManager::Instance()->ShowUIPopup(popup, true);
  const double taken = Now(Count::WORK) - start + WorkOfSteps(kSteps);
  WorkOfSteps(30);
  const double usual = WorkOfSteps(kSteps);
  GUIManager::Instance()->HideAllUIPopup();
  WorkOfSteps(1);
  return taken - usual;
}

void OpenAll(PopupTimes& best) {
  App::Open({.hasWindow = false});
  Settings::SetInt("key_tutorial_demo", 1); // no new player: the start screen waits
  StartGame();
  for (int i = 0; i < 1200 && Scene::Name() != "StartMenu"; ++i) App::Step(false);
  WorkOfSteps(60);
  for (size_t id = size_t(UIID::UPGRADE); id < best.size(); ++id)
    best[id] = std::min(best[id], WorkToOpen(static_cast<UIID>(id)));
}

// A popup opens for the first time only once in a process, so each round has one of its own.
FIGURE(popup_open_ms, 22) {
  constexpr int kRounds = 4;
  void* shared = mmap(nullptr, sizeof(PopupTimes), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  PopupTimes& best = *static_cast<PopupTimes*>(shared);
  best.fill(1e9);
  for (int round = 0; round < kRounds; ++round) {
    if (fork() == 0) {
      OpenAll(best);
      _exit(0);
    }
    wait(nullptr);
  }
  const auto slowest = std::max_element(best.begin() + size_t(UIID::UPGRADE), best.end());
  std::printf("the slowest popup is %s\n",
              GUIManager::GetPrefab(static_cast<UIID>(slowest - best.begin())).Name().c_str());
  return *slowest;
}

}
