/*
 * Starts the game once for each window shape, fills the profile with long numbers and many
 * devices, and walks through the popups by their ids. Keep takes a picture of a screen and fails
 * if a text is cut off; KeepPages does the same for the pages behind its tabs. The start and menu
 * screens come first, as they aren't popups. Each shape is paired with one language, which makes
 * four runs and not sixteen.
 */
#include <gtest/gtest.h>

#include "Harness.h"
#include "data/GameData.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/base/Widgets.h"
#include "workbench/ScreenSamples.h"

namespace {

struct ScreenShape {
  const char* name;
  int width, height;
  LANGUAGE_ID language;
};

class Gallery : public testing::TestWithParam<ScreenShape> {};

void Keep(Harness& game, const UICanvas& screen, const std::string& name) {
  game.Wait(1); // until all rows have come
  game.Picture(name);
  EXPECT_EQ(Harness::CutTexts(*screen.GetObject()), "") << name;
}

// The pages behind a screen's other tabs.
void KeepPages(Harness& game, const UICanvas& screen, const std::string& shape) {
  for (Tabs* tabs : screen.GetObject()->GetAllInChildren<Tabs>(false))
    for (size_t i = 0; i < tabs->GetObject()->Children().size(); ++i) {
      const Object* tab = tabs->GetObject()->Children()[i];
      Button* button = tab->Get<Button>();
      // The tab chosen at first is skipped, as the caller has kept its page already. Chosen is
      // read again at each step: if tab 1 was open and pressing tab 0 moves the choice, tab 1 is
      // pressed and kept as well.
      if (!tab->IsActive() || !button || !button->CanBePressed() || tabs->Chosen == int(i)) continue;
      button->Press();
      Keep(game, screen, screen.Name() + "_" + tab->Name() + "-" + shape);
    }
}

// Opens every screen that the main menu can reach, and keeps its picture.
TEST_P(Gallery, EveryTextFits) {
  const ScreenShape& shape = GetParam();
  Harness game({.width = shape.width, .height = shape.height});
  for (const char* seen :
       {"key_tutorial_demo", "IsShowTutButtonUpgrade", "PopupDroneFeature", "showed_tutorial_device"})
    Settings::SetInt(seen, 1);
  ASSERT_TRUE(game.WaitForScene("StartMenu"));
  Catalogue().LoadGameText(shape.language);
  {
    PlayerProfile& profile = Profile();
    profile.m_IndexLevelPass = 23;
    profile.m_SelectedLevel = 17;
    profile.m_Diamond = 1234567;
    // Ids 1, 5, 9 and so on up to 149: 38 devices.
    for (int device = 1; device <= 150; device += 4) profile.AddDeviceItem(device);
    profile.AddGold(999'990'000);
  }
  game.Wait(1);
  game.Picture(std::string("start-") + shape.name);
  // A single tap may come too early, so it is repeated until the scene has changed.
  ASSERT_TRUE(game.WaitFor([&game] {
    game.TapAt({0.5, 0.5});
    return Scene::Name() == "MainMenu";
  }));
  game.Wait(1);
  GUIManager* root = GUIManager::Instance();
  root->HideAllUIPopup();
  game.Wait(0.5);
  game.Picture(std::string("menu-") + shape.name);
  EXPECT_EQ(Harness::CutTexts(*root->GetMainCanvas()), "");

  for (int id = int(UIID::UPGRADE); id < int(UIID::END); ++id) {
    // Not every id needs a screen: those without one give null and are passed over.
    UICanvas* screen = FindScreen(static_cast<UIID>(id));
    if (!screen || screen->ID() == UIID::LOADING) continue;
    FillAsInGame(*screen);
    root->ShowUIPopup(screen, true);
    Keep(game, *screen, screen->Name() + "-" + shape.name);
    KeepPages(game, *screen, shape.name);
    root->HideAllUIPopup();
    game.Steps(2);
  }
}

// The last argument names each run, such as Shape9x16. googletest wants these names to be unique
// and made of letters, digits and underscores, which also binds the name of a new shape.
INSTANTIATE_TEST_SUITE_P(Shapes, Gallery,
                         testing::Values(ScreenShape{"9x16", 540, 960, LANGUAGE_ID::EN},
                                         ScreenShape{"9x19", 540, 1170, LANGUAGE_ID::GR},
                                         ScreenShape{"3x4", 720, 960, LANGUAGE_ID::RU},
                                         ScreenShape{"9x20", 540, 1200, LANGUAGE_ID::JP}),
                         [](const auto& info) { return std::string("Shape") + info.param.name; });

}
