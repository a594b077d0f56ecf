/*
 * Plays the real game through a harness to check that each tested mode keeps its rules: which
 * panels the popups show, how many lives a flight costs, what follows a win or a loss, and how
 * often a ship may come back. A test picks the mode with Profile().SetPlayMode or Campaign::Play,
 * and Mode() then answers for it. So the mode has to be set before a popup is set up or a rule is
 * read.
 */
#include "game/modes/Mode.h"

#include <gtest/gtest.h>

#include "core/EnumName.h"
#include "game/Campaign.h"
#include "game/RunningLevel.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/play/PopupMapDetails.h"
#include "ui/play/PopupPause.h"
#include "ui/play/ResultPopup.h"

namespace {

// Takes only the direct children of ModePanels, in their order, and puts a space behind each name.
// So the expected lists end with a space too, and a popup without active panels gives an empty
// text.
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
        Case{PM_ALIEN, "LEVEL 1", "PanelCampaignMissionAlien PanelButtonSelectAlienMode ", ""},
        Case{PM_EVENT_LOST_RING, "RING GUARDIAN 1", "PanelLostRingBossMission PanelLostRingDuelTicket ",
             "PanelLostRingBossMission "}}) {
    Profile().SetPlayMode(mode);
    auto* popup = root->Get<PopupMapDetails>(UIID::MAP_DETAILS);
    // Has to follow SetPlayMode, as the panels are chosen for the mode that the profile has now.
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
    // Both popups go before the next mode, so that each round starts without one open.
    root->HideAllUIPopup();
    game.Steps(2);
  }
}

TEST(ModeTest, AFlightTakesAsManyLivesAsItsButtonTells) {
  Harness game;
  ASSERT_TRUE(game.OpenMenu(30));
  Hub().SetBossMatchInfo({4, GameMode::NORMAL, false});
  for (const PlayMode mode : {PlayMode::PM_CAMPAIGN, PlayMode::PM_BOSS_MODE, PlayMode::PM_ALIEN}) {
    SCOPED_TRACE(EnumName(mode));
    // Filled up again in each round, so that the sum below doesn't depend on what the round before
    // has taken.
    Profile().m_LifeRefill.m_CurrentValue = 20;
    Profile().SetPlayMode(mode);
    OpenPopup(UIID::MAP_DETAILS);
    ASSERT_TRUE(game.Tap("PopupMapDetails/ButtonPlay"));
    ASSERT_TRUE(game.WaitForScene(Mode().scene));
    // The lives are compared only once the stage's clock runs, when the flight has surely begun.
    ASSERT_TRUE(game.WaitFor([] { return Hub().GetInStageTime() > 0; }));
    EXPECT_EQ(Profile().GetCurrentLife(), 20 - Mode().lifeCost);
    Hub().OnHome({}, false);
    ASSERT_TRUE(game.WaitForScene("MainMenu"));
    game.Wait(0.5);
  }
}

// Whoever wins or loses gets a result, comes home, or flies again.
TEST(ModeTest, NoLevelEndsInADeadEnd) {
  Campaign game;
  // Counts through the enum's numbers, so a mode placed behind PM_EVENT_DARK_RISE isn't tried
  // until this bound moves.
  for (int id = 0; id <= int(PlayMode::PM_EVENT_DARK_RISE); ++id)
    for (const bool isWon : {true, false}) {
      const PlayMode mode = static_cast<PlayMode>(id);
      ASSERT_TRUE(game.Play(1, GameMode::NORMAL, mode)) << EnumName(mode);
      isWon ? Hub().Win() : Hub().Lose(0);
      EXPECT_TRUE(game.WaitFor([] {
        UICanvas* top = GUIManager::Instance()->GetCurrentPopup();
        return Hub().IsChangingScene() || (top && (top->As<ResultPopup>() || top->ID() == UIID::Tutorial));
      })) << EnumName(mode)
          << (isWon ? " won" : " lost");
      // A scene change has to end before the next Play. If it doesn't, the test stops here, while
      // a missing result above is only noted and the loop goes on.
      ASSERT_TRUE(game.WaitFor([] { return !Hub().IsChangingScene(); }, 30));
    }
}

TEST(ModeTest, AShipComesBackAsOftenAsModeAndRankAllow) {
  struct Case {
    PlayMode mode;
    int rank, revives;
  };
  Campaign game;
  ASSERT_TRUE(game.Play(1));
  using enum PlayMode;
  for (const auto& [mode, rank, revives] : {Case{PM_CAMPAIGN, 1, 1}, Case{PM_CAMPAIGN, 3, 3},
                                            Case{PM_BOSS_EVENT_CHRISTMAS, 3, 1}, Case{PM_BOSS_EVENT, 3, 0}}) {
    Profile().SetPlayMode(mode);
    Profile().m_MaxReviveTime = rank;
    int count = 0;
    // All four cases share one running level, so the revives of the case before would count
    // against this one.
    Hub().Level().m_TotalReviveThisGame = 0;
    // Revives until the game refuses. In the campaign rank 3 gives three rounds, but
    // PM_BOSS_EVENT_CHRISTMAS stops after one and PM_BOSS_EVENT refuses at once, whatever the
    // rank.
    for (; Hub().IsGoodToRevive(); ++count) Hub().Revive();
    EXPECT_EQ(count, revives) << EnumName(mode) << " at rank " << rank;
  }
}

}
