/*
 * Checks the game's templates and screens as data, inside a game that a Harness has opened. One
 * test goes through the levels and canvases for names that nothing answers; a control's call has
 * to be a handler on its own object or on one above it. The other puts changed templates in place
 * of the real ones, reloads the main menu, opens the popups one by one and then puts the real ones
 * back.
 */
#include <gtest/gtest.h>

#include "Harness.h"
#include "engine/Controls.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "game/ContentCheck.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "workbench/ScreenSamples.h"

namespace {

bool IsAnswered(const Control& control, const std::string& call) {
  for (const Object* at = control.GetObject(); at; at = at->Parent())
    for (const auto& part : at->Components())
      if (part->Class()->handlers.contains(call)) return true;
  // Nobody up to the root has the handler, which is fine only for a control that calls nothing.
  return call.empty();
}

// Every control of that name below the node; false when there is none.
bool Rename(Data& node, std::string_view name) {
  if (!node.Has("children")) return false;
  Data::List children = node["children"].Items();
  bool isFound = false;
  for (Data& child : children) {
    // Goes down before the name is compared, so matches inside a match are renamed too.
    isFound |= Rename(child, name);
    if (child["name"].Text() != name) continue;
    child.Set("name", "Renamed");
    isFound = true;
  }
  // The renames were made in the list taken out above, so it has to go back into the node.
  node.Set("children", std::move(children));
  return isFound;
}

template <class Kind>
void ExpectAnswers(const Object& screen) {
  // EXPECT lets the loop go on, so one run names every unanswered control of the screen.
  for (const Kind* control : screen.GetAllInChildren<Kind>())
    EXPECT_TRUE(IsAnswered(*control, control->Call))
        << screen.Name() << "/" << control->Name() << ": " << control->Call;
}

}

// A mistake in a level or a screen doesn't wait for a player to get there.
TEST(TemplateTest, AllNameOnlyWhatTheGameHas) {
  Harness game;
  ASSERT_TRUE(game.OpenMenu(23));
  for (int level = 1; level <= 200; ++level) EXPECT_TRUE(Template("levels/Level_" + std::to_string(level))) << level;
  EXPECT_EQ(CheckContent(), 0);

  for (int id = 0; id < int(UIID::END); ++id) {
    const UICanvas* canvas = GUIManager::Instance()->GetUICanvasByID(id);
    if (!canvas) continue;
    ExpectAnswers<Button>(*canvas->GetObject());
    ExpectAnswers<Toggle>(*canvas->GetObject());
    ExpectAnswers<Slider>(*canvas->GetObject());
    ExpectAnswers<TextInput>(*canvas->GetObject());
  }
}

// Makers rename controls, and a screen that they work on has to open all the same: here without those that sources look
// for by themselves, in all templates at once.
TEST(TemplateTest, AScreenOpensWithoutTheControlsThatItLooksFor) {
  Harness game;
  ASSERT_TRUE(game.OpenMenu(36));
  Profile().AddDeviceItem(1);
  GUIManager* root = GUIManager::Instance();
  for (const char* name : {"Chosen", "Lock", "Defeated", "Notice", "Lit", "Value", "ButtonClose", "SelfRank"}) {
    std::vector<std::pair<std::string, Data>> whole, renamed;
    for (const std::string& known : Templates::Names())
      if (Data node = Templates::Get(known); Rename(node, name)) {
        // Rename has already changed node, so the real template is fetched a second time.
        whole.emplace_back(known, Templates::Get(known));
        renamed.emplace_back(known, std::move(node));
      }
    // Added only after the walk over Names() is done, and before the scene change that builds the
    // menu from them.
    for (auto& [known, node] : renamed) Templates::Add(known, std::move(node));
    Hub().ChangeScene("MainMenu", [] { GUIManager::Instance()->ShowUIPanel(UIID::PANEL_MAIN_MENU); });
    game.Wait(3);
    for (int id = int(UIID::UPGRADE); id < int(UIID::END); ++id) {
      UICanvas* screen = FindScreen(static_cast<UIID>(id));
      if (!screen) continue;
      FillAsInGame(*screen);
      root->ShowUIPopup(screen, false);
      game.Steps(3);
      EXPECT_TRUE(screen->IsActive()) << screen->Name() << " without " << name;
      root->HideUIPopupImmediate(screen);
    }
    // Without this the next name would be tried with the controls of this one still missing.
    for (auto& [known, node] : whole) Templates::Add(known, std::move(node));
  }
}
