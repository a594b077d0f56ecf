#include "game/Start.h"

#include "data/ArtKit.h"
#include "engine/App.h"

void StartGame() {
  ArtKit::Install();
  Scene::Load("Boot");
}
