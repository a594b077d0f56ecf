/*
 * Plays the way from the menu into a level, through the revive offer and the powers in flight, to
 * the result, and compares what the player would see with what his profile holds. A test first
 * builds its Harness or Battle, then writes the starting state straight into the profile, the
 * settings or the hub, opens a popup through GUIManager and acts by taps or direct calls. Waits
 * between the steps let popups and scenes move on before anything is read. Where a test walks
 * through a table, its rows share one running game, so what a row leaves in the profile is still
 * there for the next.
 */
#include <gtest/gtest.h>

#include "Harness.h"
#include "combat/Battle.h"
#include "core/EventManager.h"
#include "data/GameData.h"
#include "engine/Camera.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/UIID.h"
#include "ui/play/PanelIngame.h"
#include "ui/play/PopupAskRevive.h"
#include "ui/play/PopupMapDetails.h"
#include "ui/play/PopupResult.h"
#include "ui/play/ResultPopup.h"

namespace {

using enum PlayMode;

// Setup takes no mode, so the mode has to be in the profile before it is called. Callers that
// don't tap use the returned popup to call its handlers directly.
PopupMapDetails* Details(PlayMode mode) {
  Profile().SetPlayMode(mode);
  auto* details = GUIManager::Instance()->Get<PopupMapDetails>(UIID::MAP_DETAILS);
  details->Setup();
  GUIManager::Instance()->ShowUIPopup(details, true);
  return details;
}

TEST(LaunchTest, ADoubleTapTakesOneLife) {
  Harness game;
  ASSERT_TRUE(game.OpenMenu(1, 2));
  Details(PM_CAMPAIGN);
  game.Wait(0.5);
  // Read after the popup has opened and before the first tap, so that the difference at the end is
  // what the two taps took together.
  const int lives = Profile().GetCurrentLife();
  ASSERT_TRUE(game.Tap("PopupMapDetails/ButtonPlay"));
  // The result of this tap isn't asserted, as the first one may already have put the button out of
  // reach.
  game.Tap("PopupMapDetails/ButtonPlay", 0);
  game.Back(); // refused while the level starts
  EXPECT_TRUE(game.WaitForScene("Level_Scene"));
  EXPECT_EQ(Profile().GetCurrentLife(), lives - 1);
}

TEST(LaunchTest, TwoQuickTapsOnPlayLeadToTheLevelsPage) {
  Harness game;
  ASSERT_TRUE(game.OpenMenu(1, 2));
  ASSERT_TRUE(game.Tap("ButtonPlay"));
  for (int tap = 0; tap < 3; ++tap) game.TapAt({0.5, 0.2}); // where its own Play comes up
  game.Wait(2);
  EXPECT_TRUE(Harness::IsOpen(UIID::MAP_DETAILS));
  // Had one of the three taps gone through to the popup's own Play, the scene would be changing by
  // now.
  EXPECT_FALSE(Hub().IsChangingScene());
  EXPECT_TRUE(game.Tap("PopupMapDetails/ButtonPlay"));
}

TEST(LaunchTest, AShieldThatWasSwitchedOffStaysOffWithAnotherShip) {
  Harness game;
  ASSERT_TRUE(game.OpenMenu(30, 5));
  Profile().AddSuperPrebooster(SuperPreBoosterType::SUPER_SHIELD, 3);
  Details(PM_CAMPAIGN);
  game.Wait(0.5);
  // Asks the profile anew at each call, so the same lambda serves before the tap, after it and
  // after the event.
  const auto taken = [] { return Profile().GetUsingSuperPreBooster().at(SuperPreBoosterType::SUPER_SHIELD); };
  // With shields in stock one is taken without a tap, which is why the tap below switches it off
  // and not on.
  EXPECT_GT(taken(), 0);
  ASSERT_TRUE(game.Tap("SuperShield/Slot"));
  EXPECT_EQ(taken(), 0);
  EventManager::TriggerEvent("Resetup"); // another ship
  EXPECT_EQ(taken(), 0);
}

// Once the menu has three entries, its map lives in a popup.
TEST(LaunchTest, TheCampaignIsThereEachTimeItIsOpened) {
  Harness game;
  // Set before the menu opens, so that the menu finds it when it is built.
  Settings::SetInt("PopupDroneFeature", 1);
  ASSERT_TRUE(game.OpenMenu(45, 42));
  GUIManager::Instance()->HideAllUIPopup();
  EventManager::TriggerEvent("PopupClose"); // the menu is free
  // The second visit shows whether the first closing left the popup fit to be opened again.
  for (int visit = 0; visit < 2; ++visit) {
    ASSERT_TRUE(game.Tap("EntryCampaign"));
    game.Wait(0.5);
    EXPECT_TRUE(Harness::FindControl("PopupCampaignMode/LevelSample"));
    ASSERT_TRUE(game.Tap("PopupCampaignMode/ButtonClose"));
    game.Wait(0.5);
  }
}

TEST(LaunchTest, ModesAskForTheirLives) {
  struct Case {
    PlayMode mode;
    int lives;
    bool isRefused;
  };
  Harness game;
  ASSERT_TRUE(game.OpenMenu(30, 5));
  // The rows stand on both sides of the limit: boss mode is refused with 2 lives and let through
  // with 3, while a trial starts with none.
  for (const auto& [mode, lives, isRefused] :
       {Case{PM_CAMPAIGN, 0, true}, Case{PM_BOSS_MODE, 2, true}, Case{PM_ALIEN, 2, true}, Case{PM_TRIAL, 0, false},
        Case{PM_BOSS_MODE, 3, false}}) {
    Profile().m_LifeRefill.m_CurrentValue = lives;
    Details(mode)->OnPlay();
    game.Wait(0.3);
    EXPECT_EQ(Harness::IsOpen(UIID::ASK_LIFE), isRefused) << int(mode) << " with " << lives;
    GUIManager::Instance()->HideAllUIPopup();
    game.Wait(0.5);
    // The number is the same after a refusal and after a start: boss mode with 3 lives still has 3
    // here.
    EXPECT_EQ(Profile().GetCurrentLife(), lives);
  }
}

TEST(LaunchTest, DifficultiesOpenWithTheStarsBeforeThem) {
  Harness game;
  ASSERT_TRUE(game.OpenMenu(5, 3));
  struct Case {
    GameMode passed;
    bool hasHard, hasCrazy;
  };
  // No star has been set by this test yet, so asking for the hard mode must leave the level at
  // normal.
  Details(PM_CAMPAIGN)->HardModeSelect();
  EXPECT_EQ(Profile().GetSelectedGameModeByLevel(3), GameMode::NORMAL);
  // The second row builds on the first, whose star stays in the profile. A star in normal opens
  // hard but not crazy; one more in hard opens crazy too.
  for (const auto& [passed, hasHard, hasCrazy] :
       {Case{GameMode::NORMAL, true, false}, Case{GameMode::HARD, true, true}}) {
    Profile().SetStar(0, true, 3, passed);
    // The popup is set up again after the star is written, so that it works with the new state.
    PopupMapDetails* details = Details(PM_CAMPAIGN);
    details->HardModeSelect();
    EXPECT_EQ(Profile().GetSelectedGameModeByLevel(3) == GameMode::HARD, hasHard);
    // Follows the hard choice on the same popup, so a refused crazy choice shows as a selected
    // mode other than CRAZY.
    details->CrazyModeSelect();
    EXPECT_EQ(Profile().GetSelectedGameModeByLevel(3) == GameMode::CRAZY, hasCrazy);
  }
}

TEST(ReviveTest, EachReviveHasItsPrice) {
  Harness game;
  ASSERT_TRUE(game.OpenMenu(30, 5));
  struct Case {
    PlayMode mode;
    int revives;
    const char *label, *price;
  };
  auto* offer = GUIManager::Instance()->Get<PopupAskRevive>(UIID::ASK_REVIVE);
  // Gives the text on the button of that name, or a word in place of a price: "hidden" for an
  // inactive button, "missing" if no button has the name. A renamed button thus fails the
  // comparison with a readable message.
  const auto shown = [offer](const char* button) {
    for (Button* each : offer->GetObject()->GetAllInChildren<Button>())
      if (each->Name() == button) return each->IsActive() ? each->GetInChildren<Text>()->Value : std::string("hidden");
    return std::string("missing");
  };
  GUIManager::Instance()->ShowUIPopup(offer, true);
  // The rows for events and co-op fit 100 gems times one more than the revives so far: 2 revives
  // make 300. The campaign has its own steps, 70, then 200, and no gem button after the third.
  for (const auto& [mode, revives, button, price] :
       {Case{PM_BOSS_EVENT_CHRISTMAS, 0, "ButtonGemRevive2", "100"}, Case{PM_COOP, 0, "ButtonGemRevive", "100"},
        Case{PM_EVENT_LOST_RING, 2, "ButtonGemRevive", "300"}, Case{PM_EVENT_HALLOWEEN, 1, "ButtonGemRevive", "200"},
        Case{PM_CAMPAIGN, 1, "ButtonGemRevive", "70"}, Case{PM_CAMPAIGN, 2, "ButtonGemRevive", "200"},
        Case{PM_CAMPAIGN, 3, "ButtonGemRevive", "hidden"}}) {
    Profile().SetPlayMode(mode);
    offer->Setup(revives);
    EXPECT_EQ(shown(button), price) << int(mode) << " after " << revives;
  }
  // The last row has left the campaign as the mode, so Setup(1) makes the offer for 70 gems. It
  // counts on a purse with fewer than that; adding exactly 70 must enable the button without
  // another Setup.
  const Button* button = offer->GetObject()->Find("ButtonGemRevive")->Get<Button>();
  offer->Setup(1);
  EXPECT_FALSE(button->IsInteractable);
  ProfileManager::Instance()->AddGem(70, CURRENCY_CHANNEL::NONE, true); // from the shop, while the offer is open
  EXPECT_TRUE(button->IsInteractable);
  // Setup runs again after each change of msc, because the buttons are chosen there. With 1 the
  // one button has to be gone, with 0 the other.
  Profile().msc = 1;
  offer->Setup(0);
  EXPECT_EQ(shown("ButtonBuyRevive"), "hidden");
  Profile().msc = 0;
  offer->Setup(0);
  EXPECT_EQ(shown("ButtonGemRevive2"), "hidden");
}

// It ends on all that the flight has paid: what was picked up, and what its stars are worth.
TEST(ResultTest, ItCountsAllGoldAndItsClockStandsStill) {
  Battle game;
  game.Press({0.5, 0.2});
  game.Wait(3);
  // Taken before the 250 are added, so that the change in the purse can be told from the gold of
  // the flight.
  const BigNumber before = Profile().GetGold();
  Profile().AddGoldEarn(250);
  Hub().Win();
  // Read right after the win; the same value must come back after the result has been open for 6
  // seconds.
  const double flown = Hub().GetInStageTime();
  ASSERT_TRUE(game.WaitFor([] { return Harness::IsOpen(UIID::RESULT); }, 20));
  game.Wait(6);
  const BigNumber stars = Profile().GetGold() - before;
  EXPECT_GT(stars, 0);
  const auto text = [](const char* name) { return Scene::Find(name)->Get<Text>()->Value; };
  // The purse has grown by the stars' worth alone, and the text must show that plus the 250. If
  // the stars bring 100, it reads 350.
  EXPECT_EQ(text("TextGold"), std::to_string(std::lround(stars.ToDouble()) + 250));
  EXPECT_EQ(Hub().GetInStageTime(), flown);
  // The fixed "00:0" is right for flights under ten seconds, as this short one is: 3.4 seconds are
  // shown as 00:03.
  EXPECT_EQ(text("TextTime"), "00:0" + std::to_string(int(flown)));
}

// The game stands nearly still while the finger is up, but not for what was just set off.
TEST(PowerTest, ItWorksInFullLightAndAtFullSpeed) {
  Battle game;
  auto& display = *GUIManager::Instance()->GetPanelIngame();
  // A press at the left edge brings the ship there, the hardest place for a button that stands
  // beside it.
  game.Press({0.02, 0.2});
  game.Wait(1);
  game.Release();
  game.Wait(0.3);
  const auto& dark = *display.GetObject()->Find("BlackPanel");
  const auto& button = *display.GetObject()->Find("ButtonSkill");
  EXPECT_TRUE(dark.IsActive());
  EXPECT_LT(Time::Scale, 1);
  // A point 0.75 left of the button's position must still be inside the view, where x starts at 0.
  EXPECT_GT(Camera::ToView(button.Position() - Vec2{0.75, 0}).x, 0) << "beside a ship at the edge";
  // Pointers to the three handlers let one loop try them all. A round needs the dark, slow state
  // at its start, and the last check of the round before has made sure of it.
  for (const auto power :
       {&PanelIngame::OnActiveSuperBoom, &PanelIngame::OnActiveSuperShield, &PanelIngame::OnActiveSkill}) {
    game.Press({0.5, 0.95});
    (display.*power)();
    game.Release();
    // With the finger up for 1.5 seconds the power still keeps light and speed; one second later
    // the dark must be back.
    game.Wait(1.5);
    EXPECT_FALSE(dark.IsActive());
    EXPECT_EQ(Time::Scale, 1);
    game.Wait(1);
    EXPECT_TRUE(dark.IsActive());
  }
}

// Machines that gained a level have their rows, and scroll before the result leaves the screen.
TEST(ResultTest, ItStaysOnTheScreenWhateverItTells) {
  Harness game;
  ASSERT_TRUE(game.OpenMenu(30, 5));
  // Four main and four sub machines gain experience before Setup, so that the result has many rows
  // to find room for.
  for (int id = 1; id <= 4; ++id) {
    Hub().AddEXPtoMainShipInStage(id, 50);
    Hub().AddEXPtoSubShipInStage(id, 50);
  }
  auto* result = GUIManager::Instance()->Get<PopupResult>(UIID::RESULT);
  result->Setup(true, false);
  GUIManager::Instance()->ShowUIPopup(result, true);
  game.Wait(4);
  game.Picture("result-machines");
  const Rect& box = *result->m_Content->Get<Rect>();
  // The top edge is the content's height on the screen plus the upper end of its box; less the
  // box's height it gives the lower edge. Both must stay within 960 of the middle: a top of 800
  // and a height of 1500 end at -700, which fits.
  const double top = result->m_Content->LocalPosition().y + box.High().y;
  EXPECT_LT(top, 960);
  EXPECT_GT(top - box.Size().y, -960);
  EXPECT_TRUE(Harness::FindControl("ButtonNext"));
}

// Tells whether a press would ask for a rating.
class Probe : public ResultPopup {
 public:
  using ResultPopup::IsShowRate;
  // Fills in the two inherited fields directly, in place of setting up a whole result popup.
  Probe(bool isWin, int level) {
    _IsWin = isWin;
    currentLevel = level;
  }
};

TEST(ResultTest, ARatingIsAskedForSeldom) {
  Harness game({.startsGame = false});
  struct Case {
    int answered, presses;
    bool isWin;
    int level;
    bool isAsked;
    int pressesAfter;
  };
  // The count grows only for a win without an earlier answer, whether or not the question comes:
  // at level 7, 4 presses become 5 unasked, and 9 become 10 with the question. At level 10 it
  // comes with 3 already. A loss or an earlier answer leaves the count alone.
  for (const Case& row : {Case{2, 9, true, 10, false, 9}, Case{0, 3, true, 10, true, 4}, Case{0, 9, false, 7, false, 9},
                          Case{0, 9, true, 7, true, 10}, Case{0, 4, true, 7, false, 5}}) {
    // Both settings are written anew for each row, because IsShowRate itself changes PlayCount.
    Settings::SetInt("Rate_Game", row.answered);
    Settings::SetInt("PlayCount", row.presses);
    EXPECT_EQ(Probe(row.isWin, row.level).IsShowRate(), row.isAsked);
    EXPECT_EQ(Settings::GetInt("PlayCount"), row.pressesAfter);
  }
}

}
