#include "game/Start.h"

#include "data/ArtKit.h"
#include "data/GameData.h"
#include "engine/App.h"
#include "engine/Controls.h"
#include "engine/Log.h"
#include "engine/Picture.h"
#include "engine/Window.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"

namespace {

// The scenes on the way into the game, and what leads on from there.
bool LeadsOn(const std::string& scene) {
  GUIManager* screens = GUIManager::Instance();
  if (scene == "StartMenu") return screens->GetUICanvasByID(UIID::PANEL_START_MENU);
  if (scene == "MainMenu") return screens->GetUICanvasByID(UIID::PANEL_MAIN_MENU);
  return screens;
}

// Made without a template, which may be what is damaged; and so may be the texts.
void TellDamage() {
  if (!GameManager::Instance()) GameManager::GameData().Load();
  const std::string& text = GameText(1942);
  Object* canvas = Object::Make("Damage");
  canvas->Add<Canvas>()->SortingLayer = "Top";
  Object* notice = Object::Make("Text", canvas);
  notice->Add<Rect>()->SetSize({900, 600});
  notice->Add<Text>()->Set(text.empty() ? "Some of the game's files are damaged." : text);
}

void CheckWay(const std::string& scene) {
  if (!LeadsOn(scene)) TellDamage();
}

void InstallArt() {
  ArtKit::Install();
  Window::SetIcon(Picture("main_352_2_5")); // the ship of the start screen
}

}

void StartGame() {
  InstallArt();
  Scene::OnActive(CheckWay);
  Scene::Load("Boot");
}

void StartOperator() {
  InstallArt();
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
