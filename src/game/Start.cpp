#include "game/Start.h"

#include "data/ArtKit.h"
#include "engine/App.h"
#include "engine/Controls.h"
#include "engine/Log.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "ui/base/GUIManager.h"

void StartGame() {
  ArtKit::Install();
  Scene::Load("Boot");
}

void StartOperator() {
  ArtKit::Install();
  Scene::Load("Boot", true, [] {
    constexpr double kServicesStart = 0.1;
    GUIManager::Instance()->m_FirstScene.clear();
    GUIManager::Instance()->After(kServicesStart, [] { Hub().ChangeScene("Operator"); });
  });
}

void StartFarewell() {
  Log::Error("The game is already running.");
  Scene::Load("AlreadyRunning", true, [] { Scene::FindOne<Canvas>()->After(8, App::Quit); });
}
