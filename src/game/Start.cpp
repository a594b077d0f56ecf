#include "game/Start.h"

#include "data/ArtKit.h"
#include "engine/App.h"
#include "engine/Controls.h"
#include "engine/Log.h"

void StartGame() {
  ArtKit::Install();
  Scene::Load("Boot");
}

void StartFarewell() {
  Log::Error("The game is already running.");
  Scene::Load("AlreadyRunning", true, [] { Scene::FindOne<Canvas>()->After(8, App::Quit); });
}
