#include "game/modes/Mode.h"

#include <gtest/gtest.h>

#include "Harness.h"
#include "core/EnumName.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "ui/base/GUIManager.h"
#include "ui/play/PopupMapDetails.h"
#include "ui/play/PopupPause.h"

namespace {

std::string ShownPanels(const UICanvas& screen) {
  std::string names;
  for (const Object* panel : screen.GetObject()->Find("ModePanels")->Children())
    if (panel->IsActive()) names += panel->Name() + " ";
  return names;
}

TEST(ModeTest, DetailsAndPauseTellWhatIsPlayed) {
  struct Case {
    PlayMode mode;
    const char *title, *details, *pause;
  };
  Harness game;
  ASSERT_TRUE(game.OpenMenu(30, 5));
  Hub().SetBossMatchInfo({4, GameMode::CRAZY, false});
  GUIManager* root = GUIManager::Instance();
  using enum PlayMode;
  for (const auto& [mode, title, details, pause] :
       {Case{PM_CAMPAIGN, "LEVEL 5", "PanelButtonSelectMode PanelCampaignMission ", "PanelCampaignMission "},
        Case{PM_ENDLESS, "ENDLESS MODE", "PanelEndlessMission ", ""},
        Case{PM_BOSS_MODE, "BOSS FIGHT", "PanelBossModeMission PanelBossModeInfo ",
             "PanelBossModeMission PanelBossModeInfo "},
        Case{PM_ALIEN, "LEVEL 1", "PanelCampaignMissionAlien ", ""},
        Case{PM_EVENT_LOST_RING, "RING GUARDIAN 1", "PanelLostRingBossMission ", "PanelLostRingBossMission "}}) {
    Profile().SetPlayMode(mode);
    auto* popup = root->Get<PopupMapDetails>(UIID::MAP_DETAILS);
    popup->Setup();
    root->ShowUIPopup(popup, true);
    game.Wait(0.5);
    game.Picture("details-" + EnumName(mode));
    EXPECT_EQ(Mode().Title(), title);
    EXPECT_EQ(ShownPanels(*popup), details) << EnumName(mode);
    auto* stop = root->Get<PopupPause>(UIID::PAUSE);
    stop->Setup();
    root->ShowUIPopup(stop, true);
    game.Wait(0.5);
    game.Picture("pause-" + EnumName(mode));
    EXPECT_EQ(ShownPanels(*stop), pause) << EnumName(mode);
    root->HideAllUIPopup();
    game.Steps(2);
  }
}

}
