/*
 * Drives the hangar through real taps: upgrades, unlocks, the choice of a fleet, a test flight and
 * the first lesson. The fixture's constructor brings a player with four levels passed into the
 * menu; a test that needs another player calls EnterMenu again, which replaces the whole game.
 * After that a test sets the purse with Own, shows a machine with ShowMachine, taps, waits and
 * compares the profile with what it held before.
 */
#include <gtest/gtest.h>

#include <optional>

#include "Harness.h"
#include "data/GameData.h"
#include "engine/Camera.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Input.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/hangar/PopupReSelect.h"
#include "ui/hangar/PopupUpgrade.h"

namespace {

class HangarTest : public testing::Test {
 protected:
  HangarTest() { EnterMenu(4, true); }
  // Can be called more than once: emplace ends the game that ran before and starts a new one. The
  // settings and the progress are written before the menu opens, so that it is built from them.
  // For a player who doesn't know the way only the first of the two lessons counts as seen.
  void EnterMenu(int levelsPassed, bool knowsTheWay) {
    game.emplace();
    for (const char* seen : {"key_tutorial_demo", "IsShowTutButtonUpgrade"})
      Settings::SetInt(seen, knowsTheWay || std::string_view(seen) == "key_tutorial_demo");
    game->WaitForScene("StartMenu");
    Profile().m_IndexLevelPass = levelsPassed;
    Profile().OnClaimDailyGift(Clock::Local());
    game->WaitFor([this] {
      game->TapAt({0.5, 0.5});
      return Scene::Name() == "MainMenu";
    });
    game->Wait(0.5);
    // Popups stay open for such a player, because the lesson to be tested is one of them.
    if (!knowsTheWay) return;
    GUIManager::Instance()->HideAllUIPopup();
    game->Wait(0.5);
  }
  void Own(int gold, int gems) {
    // Gold can only be added or consumed here, so the old sum goes first to make the new one
    // exact.
    Profile().ConsumeGold(Profile().GetGold());
    Profile().AddGold(gold);
    Profile().m_Diamond = gems;
  }
  void ShowMachine(int id, PartType type) {
    auto* hangar = GUIManager::Instance()->Get<PopupUpgrade>(UIID::UPGRADE);
    // The hangar may still be open from an earlier call. It is shown only if it isn't, but set up
    // again each time, so that it takes in changes made directly in the profile.
    if (!hangar->IsActive()) GUIManager::Instance()->ShowUIPopup(hangar, false);
    hangar->Setup();
    hangar->OnSelectMachine(id, type);
    game->Wait(0.5);
  }

  std::optional<Harness> game;
};

TEST_F(HangarTest, LevelsArePaidInFullOrNotAtAll) {
  const BigNumber price = Hub().GetUpgradePrice(1, 10, PartType::MAIN);
  const int gemPrice = GameData::ConvertGoldToDiamond(price).ToInt(), enough = price.ToInt();
  // Each refusal lacks one thing: the stars, one gold or one gem. Gems need no stars, so the
  // fourth row succeeds with 0 of them, and the 999 in the fifth can't make up for the missing
  // gem.
  struct {
    const char* button;
    int gold, gems, stars, level;
  } const cases[] = {{"ButtonUseGold", enough, 0, 999, 11},
                     {"ButtonUseGold", enough, 0, 0, 10}, // the tenth level takes stars
                     {"ButtonUseGold", enough - 1, 0, 999, 10},
                     {"ButtonUseGem", 0, gemPrice, 0, 11},
                     {"ButtonUseGem", 0, gemPrice - 1, 999, 10}};
  for (const auto& row : cases) {
    // A paid row has raised the level to 11, where another price would hold.
    Profile().GetMachinePartById(1, PartType::MAIN)->level = 10;
    Profile().m_OffsetStar = row.stars;
    Own(row.gold, row.gems);
    ShowMachine(1, PartType::MAIN);
    ASSERT_TRUE(game->Tap(row.button));
    game->Wait(0.5);
    const bool isPaid = row.level == 11;
    EXPECT_EQ(Profile().GetPartLevelByID(1, PartType::MAIN), row.level) << row.button << " " << row.gold;
    EXPECT_EQ(Harness::IsOpen(UIID::MESSAGE), !isPaid);
    // Picks the second row alone, the one refused for its stars, and checks that the label counts
    // them: none of those needed.
    if (row.stars == 0 && row.gold == enough) {
      const int needed = Catalogue().GetUnlockCondition(1, PartType::MAIN)->GetUpgradeConditionStar(1);
      EXPECT_EQ(Scene::Find("LabelCount")->Get<Text>()->Value, "0/" + std::to_string(needed));
    }
    EXPECT_EQ(Profile().GetGold().ToInt(), isPaid ? 0 : row.gold);
    EXPECT_EQ(Profile().GetGem(), isPaid ? 0 : row.gems);
    // A refusal leaves its message open, and it has to go before the next row looks for one.
    if (!isPaid) game->Tap("LeftButton");
    game->Wait(0.5);
  }
}

TEST_F(HangarTest, ADoubleTapOnUnlockPaysOnce) {
  const int price = Catalogue().GetUnlockCondition(2, PartType::MAIN)->goldValue;
  Profile().m_OffsetStar = 999;
  // What is left over makes a second payment visible, whether it would go into the unlock again or
  // into an upgrade.
  Own(price + 100'000, 0);
  ShowMachine(2, PartType::MAIN);
  const Control* button = Harness::FindControl("ButtonUseGold");
  ASSERT_TRUE(button);
  // The place is kept before the first tap, since the button may have changed or gone by the
  // second. Tapping a bare place also reaches whatever lies there by then.
  const Vec2 place = Camera::ToView(button->Position());
  game->TapAt(place);
  game->TapAt(place);
  game->Wait(0.5);
  EXPECT_EQ(Profile().GetPartLevelByID(2, PartType::MAIN), 1);
  EXPECT_EQ(Profile().GetGold().ToInt(), 100'000);
}

// What celebrates the unlock covers the screen before it can be seen.
TEST_F(HangarTest, ADoubleTapOnADronePaysForTheUnlockAlone) {
  Profile().m_GoldenTicket = 1000;
  OpenPopup(UIID::DRONE_PANEL);
  game->Wait(1);
  ASSERT_TRUE(game->Tap("UnlockDevice"));
  // Read right after the tap, this is where the unlock button was touched. The five taps that
  // follow land on the same spot, while the celebration comes up.
  const Vec2 place = Camera::ToView(Input::TouchPosition());
  for (int tap = 0; tap < 5; ++tap) {
    game->Wait(0.1);
    game->TapAt(place);
  }
  EXPECT_EQ(Profile().GetPartLevelByID(1, PartType::DRONE), 1);
}

TEST_F(HangarTest, PiecesUnlockAMachineAndAreSpent) {
  const auto& ids = *GameManager::GameData().GetActiveMachine(PartType::MAIN);
  const auto found = std::ranges::find_if(ids, [](int id) {
    const UnlockCondition* condition = Catalogue().GetUnlockCondition(id, PartType::MAIN);
    // A machine may have no condition at all, so null is asked for first.
    return condition && condition->IsRequirePiece();
  });
  ASSERT_NE(found, ids.end());
  const int needed = Catalogue().GetUnlockCondition(*found, PartType::MAIN)->unlockPiece;
  // One piece short at first. The 3 added later make needed + 2, and the unlock takes needed, so 2
  // remain.
  Profile().AddMainShipPiece(*found, needed - 1);
  ShowMachine(*found, PartType::MAIN);
  // The result doesn't matter here: with a piece missing, the machine must stay locked whether
  // there is a button or not.
  game->Tap("ButtonUnlockByPiece", 0.5);
  EXPECT_FALSE(Profile().IsUnlockMainShip(*found));
  Profile().AddMainShipPiece(*found, 3);
  ShowMachine(*found, PartType::MAIN);
  EXPECT_TRUE(game->Tap("ButtonUnlockByPiece"));
  game->Wait(0.5);
  EXPECT_TRUE(Profile().IsUnlockMainShip(*found));
  EXPECT_EQ(Profile().GetMachinePartById(*found, PartType::MAIN)->piece, 2);
}

TEST_F(HangarTest, EachNewMachineHasAPageOfItsOwnOnce) {
  ItemPackage ship(Item::MAIN_PART, 1), wingmen(Item::SUB_PART, 1);
  // Both packages mean number 2 of their type, as id2 names the machine while the 1 is the amount.
  ship.id2 = wingmen.id2 = 2;
  for (const ItemPackage& machine : {ship, wingmen})
    ProfileManager::Instance()->ProcessItemPack(machine, PACK_SOURCE::ROOKIE_MISSION, true);
  // Only the ship is passed, yet both machines must get their page: the pages follow from what was
  // unlocked, not from this list. The same call later on shows the plain rewards.
  ShowReceived({ship});
  for (const char* name : {"Lancer", "Dart"}) {
    game->Wait(1.5);
    ASSERT_TRUE(Harness::IsOpen(UIID::UnlockSkill_ShipSucess)) << name;
    game->Picture(std::string("unlocked-") + name);
    EXPECT_EQ(Scene::Find("TxtDesUnlock")->Get<Text>()->Value, name);
    EXPECT_TRUE(game->Tap("PopupUnlockShip_SkillSuccess/ButtonOK"));
  }
  game->Wait(0.5);
  EXPECT_FALSE(Harness::IsOpen(UIID::UnlockSkill_ShipSucess));
  ShowReceived({ship});
  game->Wait(0.5);
  EXPECT_TRUE(Harness::IsOpen(UIID::REWARDS)) << "it is his already";
}

TEST_F(HangarTest, TheChosenFleetFliesAndStays) {
  Profile().UnlockSubShip(2);
  auto* popup = GUIManager::Instance()->Get<PopupReSelect>(UIID::RESELECT);
  // Returns the part in use after the popup has closed. Closing without confirming is tried first,
  // while 1 is still in use; after a confirmed choice of 2 it would prove nothing.
  const auto choose = [&](bool isConfirmed) {
    popup->Setup();
    GUIManager::Instance()->ShowUIPopup(popup, false);
    game->Wait(1);
    popup->OnSelectDevice(2, PartType::SUB);
    EXPECT_TRUE(game->Tap(isConfirmed ? "ButtonOK" : "PopupReSelect/ButtonClose"));
    game->Wait(0.5);
    return Profile().GetUsingPartID(PartType::SUB);
  };
  EXPECT_EQ(choose(false), 1);
  EXPECT_EQ(choose(true), 2);
  EXPECT_TRUE(Profile().IsDefaultPart(2, PartType::SUB));
}

TEST_F(HangarTest, ATestFlightEndsWhereItBegan) {
  Own(0, 100'000);
  ShowMachine(2, PartType::MAIN);
  ASSERT_TRUE(game->Tap("ButtonTrial"));
  ASSERT_TRUE(game->WaitForScene("Level_Scene"));
  game->Wait(2);
  ASSERT_TRUE(game->Tap("ButtonPause"));
  game->Wait(0.5);
  ASSERT_TRUE(game->Tap("PopupPauseEndless/ButtonHome"));
  ASSERT_TRUE(game->WaitForScene("MainMenu"));
  game->Wait(0.5);
  EXPECT_TRUE(Harness::IsOpen(UIID::UPGRADE));
  // The flight must not leave its own mode behind, or the next start from the menu would use it.
  EXPECT_EQ(Profile().GetCurrentPlayMode(), PlayMode::PM_CAMPAIGN);
  ASSERT_TRUE(Harness::IsOpen(UIID::ASK_RESELECT));
  game->Picture("keep-machine");
  ASSERT_TRUE(game->Tap("PopupAskReselect/ButtonSetDefault"));
  game->Wait(0.5);
  // The part in use is read only after the level's screen has opened, so the choice has to last
  // beyond the question itself.
  OpenPopup(UIID::MAP_DETAILS);
  EXPECT_EQ(Profile().GetUsingPartID(PartType::MAIN), 2);
}

TEST_F(HangarTest, TheFirstUpgradeIsShownTheWay) {
  // Ends the game that the constructor started and begins one where the lesson is still to come.
  EnterMenu(2, false);
  ASSERT_TRUE(game->WaitFor([] { return Harness::IsOpen(UIID::Tutorial); }));
  ASSERT_TRUE(game->WaitFor([this] {
    game->TapAt({0.5, 0.5});
    return !Harness::IsOpen(UIID::Tutorial);
  }));
  game->Tap("MainQuests"); // waits for its turn
  EXPECT_FALSE(Harness::IsOpen(UIID::MESSAGE) || Harness::IsOpen(UIID::DAILY_QUEST));
  ASSERT_TRUE(game->Tap("MainUpgrade"));
  game->Wait(0.5);
  // No gold was given by the test, so what the player holds at this point has to be enough.
  ASSERT_TRUE(game->Tap("ButtonUseGold"));
  EXPECT_EQ(Profile().GetPartLevelByID(1, PartType::MAIN), 2);
  EXPECT_TRUE(game->Tap("PopupUpgrade2/ButtonClose"));
  game->Wait(0.5);
  EXPECT_FALSE(Harness::IsOpen(UIID::UPGRADE));
  EXPECT_TRUE(Harness::FindControl("ButtonPlay"));
  EXPECT_TRUE(game->Tap("MainUpgrade")); // and back again
  game->Wait(0.5);
  EXPECT_TRUE(Harness::IsOpen(UIID::UPGRADE));
}

}
