/*
 * Steps the app by hand, taps like a player and writes PNG files along the way. SavePictures
 * redirects the saves and seeds the random numbers before it opens the app; Play then goes from
 * the start menu through the popups into a fight. The first stage that doesn't come in time ends
 * the walk with false, and the clean-up runs either way.
 */
#include "game/Pictures.h"

#include <filesystem>

#include "engine/App.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/Start.h"
#include "profile/PlayerProfile.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"

namespace {

// The fraction of a step is cut off, so a wait shorter than one step does nothing.
void Wait(double seconds) {
  for (int steps = int(seconds / Time::kStep); steps > 0; --steps) App::Step(false);
}

// Gives up after 80 halves, 40 seconds of game time. The condition is asked once more for the
// result, so one that acts, like the tap in isInMenu, acts again after it came true.
bool WaitFor(const std::function<bool()>& condition) {
  for (int half = 0; half < 80 && !condition(); ++half) Wait(0.5);
  return condition();
}

void Tap(Vec2 view) {
  Input::Press(view);
  Wait(0.05);
  Input::Release();
}

void ShowEveryPopup(const std::string& folder) {
  GUIManager* screens = GUIManager::Instance();
  // Walks the ids in the order of the enum; those without a screen are skipped.
  for (int id = int(UIID::UPGRADE); id <= int(UIID::POPUP_ASKING_ATT); ++id) {
    UICanvas* popup = FindScreen(UIID(id));
    if (!popup || popup->ID() == UIID::LOADING) continue;
    popup->Call("Setup");
    screens->ShowUIPopup(popup, true);
    Wait(0.6);
    App::SavePicture(folder + popup->Name() + ".png");
    screens->HideAllUIPopup();
    Wait(0.1);
  }
}

bool Play(const std::string& folder) {
  for (const char* lesson : {"key_tutorial_demo", "IsShowTutButtonUpgrade", "PopupDroneFeature"})
    Settings::SetInt(lesson, 1);
  if (!WaitFor([] { return Scene::Name() == "StartMenu"; })) return false;
  Profile().m_IndexLevelPass = 23;
  Profile().m_SelectedLevel = 17;
  Wait(1);
  App::SavePicture(folder + "start.png");
  const auto isInMenu = [] {
    Tap({0.5, 0.5});
    return Scene::Name() == "MainMenu";
  };
  if (!WaitFor(isInMenu)) return false;
  Wait(1);
  GUIManager::Instance()->HideAllUIPopup();
  Wait(0.5);
  App::SavePicture(folder + "menu.png");
  ShowEveryPopup(folder);

  Profile().SetPlayMode(PlayMode::PM_CAMPAIGN); // some of them have chosen another
  Hub().ChangeScene("Level_Scene");
  if (!WaitFor([] { return Scene::Name() == "Level_Scene" && Hub().GetInStageTime() > 0; })) return false;
  for (int i = 1; i <= 6; ++i) {
    Wait(4);
    App::SavePicture(folder + "fight-" + std::to_string(i) + ".png");
  }
  return true;
}

}

bool SavePictures(const std::string& folder) {
  // The process id keeps two runs at the same time out of each other's saves.
  const auto saves = std::filesystem::temp_directory_path() / ("emberwing-pictures-" + std::to_string(getpid()));
  Files::SetSaves(saves.string());
  Random::Seed(1);
  App::Open({.hasWindow = false, .width = 720, .height = 1280});
  StartGame();
  const bool hasPlayed = Play(folder + "/");
  App::Close();
  std::filesystem::remove_all(saves);
  Log::Info(hasPlayed ? "The pictures are in " + folder : "The game didn't get to its screens and fights");
  return hasPlayed;
}
