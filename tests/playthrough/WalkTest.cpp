#include <gtest/gtest.h>

#include <deque>
#include <map>
#include <set>

#include "Harness.h"
#include "engine/Camera.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Painter.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "ui/base/GUIManager.h"

namespace {

using Steps = std::vector<std::string>; // the buttons on the way from the main menu, each by its place in the tree

std::string PathOf(const Object* object) {
  std::string path;
  for (; object; object = object->Parent()) path = object->Name() + (path.empty() ? "" : "/") + path;
  return path;
}

// A visitor who walks from the main menu through every screen, and taps each button once.
class Walk {
 public:
  Walk() {
    for (const char* seen : {"PopupDroneFeature", "showed_tutorial_device", "Rate_Game"}) Settings::SetInt(seen, 1);
    EXPECT_TRUE(m_Game.OpenMenu(60, 17));
    PlayerProfile& profile = Profile();
    profile.AddGold(500'000'000);
    profile.m_Diamond = 1'000'000;
    for (int device = 1; device <= 150; device += 9) profile.AddDeviceItem(device);
  }

  void Go() {
    std::set<std::string> known, tapped;
    for (std::deque<Steps> ways{{}}; !ways.empty(); ways.pop_front()) {
      const Steps way = ways.front();
      if (!Follow(way)) continue;
      for (const std::string& button : Buttons()) {
        known.insert(button);
        if (tapped.contains(button) || !Follow(way)) continue;
        const auto before = Look();
        Log::Clear();
        if (!Tap(button)) continue; // it is there only once, or for others
        tapped.insert(button);
        const auto after = Look();
        if (after == before && Log::Lines().empty()) m_Dead.push_back(button);
        if (after.contains(GameText(922))) m_Unfinished.push_back(button);
        bool isNew = false;
        for (const std::string& next : Buttons()) isNew |= known.insert(next).second;
        if (!isNew) continue;
        ways.push_back(way);
        ways.back().push_back(button);
      }
    }
  }

  std::vector<std::string> m_Dead, m_Unfinished; // change nothing; say that something is still being built
  std::set<std::string> m_Screens;               // that were reached

 private:
  // As a player would, with the back key; out of another scene at once.
  bool GoHome() {
    const auto isHome = [this] {
      if (!IsInMenu()) return false;
      m_Game.Tap("Outside", 0);      // of an open drawer
      m_Game.Tap("ModeCampaign", 0); // another may have been chosen
      m_Game.Wait(0.5);
      return true;
    };
    for (int i = 0; i < 8 && Scene::Name() == "MainMenu" && !isHome(); ++i) {
      m_Game.Back();
      m_Game.Wait(0.5);
    }
    if (isHome()) return true;
    Hub().OnHome({}, false);
    m_Game.WaitFor([] { return Scene::Name() == "MainMenu" && !Hub().IsChangingScene(); });
    m_Game.Wait(1);
    GUIManager::Instance()->HideAllUIPopup(); // what the menu had to announce
    m_Game.Wait(0.5);
    return isHome();
  }

  bool Follow(const Steps& way) {
    if (!GoHome()) return false;
    for (const std::string& button : way) Tap(button); // some are there only once, such as those of a lesson
    return true;
  }

  static std::map<std::string, Control*> Reachable() {
    std::map<std::string, Control*> found;
    for (Canvas* canvas : std::vector<Canvas*>(Canvas::Active()))
      for (Button* button : canvas->GetObject()->GetAllInChildren<Button>(false))
        if (button->Call != "OnTapBeside" && button->CanBePressed() &&
            Painter::Get().ControlAt(MiddleOf(*button)) == button)
          found.emplace(PathOf(button->GetObject()), button);
    return found;
  }
  static Steps Buttons() {
    Steps names;
    for (const auto& [path, button] : Reachable()) names.push_back(path);
    return names;
  }
  static Vec2 MiddleOf(const Control& control) {
    const Rect& rect = *control.GetRect();
    return control.GetObject()->ToWorld((rect.Low() + rect.High()) / 2);
  }

  bool Tap(const std::string& path) {
    const auto buttons = Reachable();
    const auto button = buttons.find(path);
    if (button == buttons.end()) return false;
    m_Game.TapAt(Camera::ToView(MiddleOf(*button->second)));
    m_Game.Wait(1);
    return true;
  }

  // Whether nothing lies over the main menu.
  bool IsInMenu() {
    size_t open = 0;
    for (const Object* root : Scene::Roots())
      for (const UICanvas* screen : root->GetAllInChildren<UICanvas>(false)) {
        m_Screens.insert(screen->Name());
        ++open;
      }
    return Scene::Name() == "MainMenu" && open == 1 && Buttons().size() > 10;
  }

  // All words and pictures in view, but for clocks.
  static std::multiset<std::string> Look() {
    std::multiset<std::string> look;
    for (Canvas* canvas : Canvas::Active())
      for (const Control* control : canvas->GetObject()->GetAllInChildren<Control>(false)) {
        if (!control->IsActive() || !Camera::Sees(control->GetObject()->Position())) continue;
        const auto* text = dynamic_cast<const Text*>(control);
        const auto* image = dynamic_cast<const Image*>(control);
        if (text && text->Value.find(':') == std::string::npos) look.insert(text->Value);
        if (image) look.insert(control->Name() + " " + image->Source.Name());
      }
    return look;
  }

  Harness m_Game;
};

TEST(PlaythroughOfTheMenus, EveryButtonLeadsSomewhere) {
  // They are chosen already, wait for a word to be typed or for a server, or close a message that comes again.
  constexpr const char* kIdle[] = {"First/Plate", "MiniCard/Card", "Drone1",     "MachineThumb",
                                   "ReplacePart", "SelfRank",      "ButtonSave", "ButtonSend",
                                   "TabNation",   "TabWorld",      "LeftButton"};
  Walk walk;
  walk.Go();
  EXPECT_GT(walk.m_Screens.size(), 40u);
  for (const std::string& button : walk.m_Dead)
    EXPECT_TRUE(std::ranges::any_of(kIdle, [&](const char* name) { return button.ends_with(name); })) << button;
  for (const std::string& button : walk.m_Unfinished)
    if (!button.ends_with("ModeBoss")) ADD_FAILURE() << button << " leads to what isn't there yet";
}

}
