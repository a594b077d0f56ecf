/*
 * Plays the other modes from the menu to the result screen and back, taking pictures on the way.
 * OpenMenu prepares a strong player, then Start goes through the mode's button, or Launch sets the
 * mode directly and opens its details. Fly leaves the steering to the pilot, Clear fells the
 * enemies until the stage is won, and EndWith checks the result screen and the way home. The steps
 * share one game, so each needs the screen that the one before has left.
 */
#include <gtest/gtest.h>

#include "Harness.h"
#include "Pilot.h"
#include "combat/entities/Character.h"
#include "combat/entities/IngameEntityManager.h"
#include "core/EnumName.h"
#include "data/PartType.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/MachinePart.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

// Every other way to play, once: from its button to its result, and back.
class PlaythroughModes : public testing::Test {
 protected:
  void OpenMenu(int passed) {
    ASSERT_TRUE(game.OpenMenu(passed, 5));
    game.TapAt({0.5, 0.5}); // the menu announces something new
    game.Wait(1);
    Profile().m_Diamond = 100'000;
    Profile().m_MaxReviveTime = 1000;
    // Parts grow with the progress: 60 passed levels give level 120. The gems and revives above
    // keep Clear from running out of lives.
    for (const PartType type : {PartType::MAIN, PartType::SUB, PartType::COREPOWER})
      for (const auto& part : *Profile().GetAllMachinePart(type)) part->level = 2 * passed;
  }
  void Start(const char* scene) {
    ASSERT_TRUE(game.Tap("ButtonPlay"));
    game.Wait(1);
    ASSERT_TRUE(game.Tap("PopupMapDetails/ButtonPlay"));
    ASSERT_TRUE(game.WaitForScene(scene));
    // The scene alone isn't enough: flying starts only when the stage's time runs and nothing
    // pauses it.
    ASSERT_TRUE(game.WaitFor([] { return Hub().GetInStageTime() > 0 && !Hub().IsPauseGame(); }, 20));
  }
  void Fly(int seconds, const std::string& name) {
    Pilot pilot(game);
    // Whole steps of 5, each with a picture: 20 seconds give four, named from 5 to 20.
    for (int flown = 0; flown < seconds; flown += 5) {
      pilot.Fly(5);
      game.Picture(name + "-" + std::to_string(flown + 5));
    }
  }
  void EndWith(UIID result, const std::string& name) {
    ASSERT_TRUE(game.WaitFor([result] { return Harness::IsOpen(result); }, 20));
    game.Wait(5);
    game.Picture(name + "-result");
    // Result screens differ in their button, so home is tried without waiting and next is taken
    // otherwise.
    ASSERT_TRUE(game.Tap("ButtonHome", 0) || game.Tap("ButtonNext"));
    ASSERT_TRUE(game.WaitForScene(Mode().hasOwnMenu ? "AlienMenu" : "MainMenu"));
  }
  // Through the details, as the menu of the mode does.
  void Launch(PlayMode mode) {
    // Set first, as the scene to wait for is read from Mode() further down.
    Profile().SetPlayMode(mode);
    OpenPopup(UIID::MAP_DETAILS);
    game.Wait(1);
    game.Picture("details-" + EnumName(mode));
    ASSERT_TRUE(game.Tap("PopupMapDetails/ButtonPlay"));
    ASSERT_TRUE(game.WaitForScene(Mode().scene));
    ASSERT_TRUE(game.WaitFor([] { return Hub().GetInStageTime() > 0 && !Hub().IsPauseGame(); }, 20));
  }
  // Whoever comes falls at once, but may take the ship along.
  void Clear(const std::string& name) {
    // One round is about a second. The limit of 200 ends a stage that is never won, and the check
    // at the end then fails.
    for (int second = 0; second < 200 && !Hub().IsWon(); ++second) {
      if (Harness::IsOpen(UIID::ASK_REVIVE))
        ASSERT_TRUE(game.Tap("ButtonGemRevive", 1) || game.Tap("ButtonGemRevive2", 1));
      game.Press({0.5, 0.2}); // or time runs slowly
      game.Wait(1);
      game.Release();
      for (IngameObject* enemy : IngameEntityManager::Instance()->GetAllEnemyByType(IngameType::ENEMY))
        if (auto* character = dynamic_cast<Character*>(enemy); character && !character->IsDead()) character->Dead();
      if (second % 10 == 5) game.Picture(name + "-" + std::to_string(second));
    }
    EXPECT_TRUE(Hub().IsWon());
  }
  Harness game;
};

TEST_F(PlaythroughModes, EndlessFlight) {
  OpenMenu(20);
  ASSERT_TRUE(game.Tap("ModeEndless"));
  game.Wait(1);
  game.Picture("endless-menu");
  Start("EndlessMode");
  Fly(60, "endless");
  EXPECT_GT(Profile().GetLastDestroyedEnemyEndlessMode(), 10);
  // The test ends the flight itself instead of waiting for the ship to fall.
  Hub().Lose(0);
  EndWith(UIID::RESULT_ENDLESS, "endless");
}

TEST_F(PlaythroughModes, BossesAndSeasons) {
  struct Case {
    PlayMode mode;
    UIID result;
  };
  OpenMenu(60);
  // Launch passes by the menus in which a player would choose these, so boss, event and level are
  // set by hand.
  Hub().SetBossMatchInfo({3, GameMode::HARD, false});
  Hub().SPECIAL_EVENT_SELECTED_BOSS_ID = 1;
  Hub().WEEKLY_EVENT_LEVEL_SELECTED = 2;
  Profile().AddDuelTicket(100);
  Profile().m_SelectedLevelAlien = 2; // the first with a boss
  using enum PlayMode;
  for (const auto& [mode, result] :
       {Case{PM_BOSS_MODE, UIID::BOSS_MODE_RESULT}, Case{PM_BOSS_EVENT_CHRISTMAS, UIID::BOSS_MODE_RESULT},
        Case{PM_EVENT_HALLOWEEN, UIID::HALLOWEEN_MODE_RESULT}, Case{PM_EVENT_LOST_RING, UIID::POPUP_LOST_RING_RESULT},
        Case{PM_EVENT_DARK_RISE, UIID::POPUP_WEEKLY_EVENT_RESULT}, Case{PM_ALIEN, UIID::POPUP_RESULT_ALIEN}}) {
    const std::string name = EnumName(mode);
    SCOPED_TRACE(name);
    Launch(mode);
    if (HasFatalFailure()) return;
    Fly(20, name);
    Clear(name);
    EndWith(result, name);
    // A failed ASSERT in a helper leaves only the helper. Without this the next mode would start
    // from the wrong screen.
    if (HasFatalFailure()) return;
    game.Wait(1);
    game.TapAt({0.5, 0.5});
    game.Wait(1);
  }
}
