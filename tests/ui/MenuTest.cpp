/*
 * Tests the main menu, the popups that lie over it and the controls shown in battle. MenuTest
 * holds the game in an optional, so that one test can start several games in turn; HudTest builds
 * on it and goes on from the menu into a fight with a finger held down. Tests act through taps and
 * the back key, or call a screen directly where timing matters, and then read the open popups, the
 * scene's objects and the profile. The last test needs no game: it checks the colours of a health
 * bar built from its own template.
 */
#include <gtest/gtest.h>

#include <optional>

#include "Harness.h"
#include "combat/entities/CameraController.h"
#include "combat/player/Fighter.h"
#include "combat/player/Player.h"
#include "core/EventManager.h"
#include "data/ItemPackage.h"
#include "engine/Camera.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/SettingSwitches.h"
#include "ui/base/UIID.h"
#include "ui/menus/LevelActiveManager.h"
#include "ui/menus/PanelMainMenu.h"
#include "ui/menus/PopupMessage.h"
#include "ui/menus/PopupTutorial.h"
#include "ui/menus/UIMainControlButton.h"
#include "ui/play/PanelIngame.h"

namespace {

class MenuTest : public testing::Test {
 protected:
  // Ends any game that is still running, so pointers to objects of the earlier one must not be
  // used afterwards. An ASSERT that fails in here leaves only this method, and the test goes on.
  void Open(int levelsPassed, int selectedLevel = 1) {
    m_Game.emplace();
    ASSERT_TRUE(m_Game->OpenMenu(levelsPassed, selectedLevel));
  }
  bool IsMessageOpen() { return Harness::IsOpen(UIID::MESSAGE); }

  std::optional<Harness> m_Game;
};

TEST_F(MenuTest, TheMapSelectsTheNewestLevelAfterAPass) {
  struct Case {
    int passed, selected, expected;
  };
  // If the selected level is already passed and is the newest of them, the next one is selected: 4
  // of 4 gives 5. An older choice stays, as 2 does with 7 passed. 200 has no successor and stays
  // too, and 999 falls back to the newest open level, 4.
  for (const auto& [passed, selected, expected] :
       {Case{0, 1, 1}, Case{4, 4, 5}, Case{4, 5, 5}, Case{7, 2, 2}, Case{200, 200, 200}, Case{3, 999, 4}}) {
    Open(passed, selected);
    EXPECT_EQ(Profile().GetSelectedLevel(), expected) << passed << " passed, " << selected << " selected";
  }
}

TEST_F(MenuTest, WhatThePlayerChoosesOutlivesACrash) {
  Open(12, 13);
  // Plain function pointers are enough, since the lambdas capture nothing. They look up the scene
  // and the profile at each call, which lets chosen be asked again after the game has been started
  // anew.
  struct Choice {
    void (*choose)();
    int (*chosen)();
  };
  for (const auto& [choose, chosen] :
       {Choice{[] { Scene::Find("Levels")->GetAllInChildren<UILevelInfo>()[4]->OnSelect(); },
               [] { return Profile().GetSelectedLevel(); }},
        {[] { FindScreen(UIID::SETTING)->GetInChildren<SettingSwitches>()->OnChangeMode(); },
         [] { return Profile().GetSelectedControlMode(); }},
        {[] { Profile().EquipDeviceItem(Profile().AddDeviceItem(1), 0); }, [] { return Profile().qMs.front(); }}}) {
    m_Game->Wait(1);
    const int before = chosen();
    choose();
    // Two steps are all that the game gets to store the choice before it is killed.
    m_Game->Steps(2);
    const int after = chosen();
    EXPECT_NE(before, after);
    m_Game->Kill();
    ASSERT_TRUE(m_Game->WaitForScene("StartMenu"));
    // Asked before the menu opens again, so the value can only come from what was stored.
    EXPECT_EQ(chosen(), after);
    // The stored level is passed on, so that the next choice is tried in the same state as a
    // player would find.
    m_Game->OpenMenu(12, Profile().GetSelectedLevel());
  }
}

// Else all that he gets is a picture that no tap leaves.
TEST_F(MenuTest, ADamagedWayIntoTheGameSaysSo) {
  for (const char* part : {"PanelStartMenu", "scenes/StartMenu", "scenes/Boot"}) {
    // A copy, which is put back at the end of each round. That way one part is damaged at a time
    // and later tests find all of them whole.
    const Data whole = Templates::Get(part);
    Templates::Add(part, Data::Table{});
    // The game starts only after the part has been emptied, because the damage has to be met on
    // the way in.
    m_Game.emplace();
    const auto isTold = [] {
      const Object* notice = Scene::Find("Damage");
      return notice && notice->GetInChildren<Text>()->Value == GameText(1942);
    };
    EXPECT_TRUE(m_Game->WaitFor(isTold, 20)) << part;
    // Keeps what follows the last slash: scenes/Boot gives damaged-Boot. Without a slash rfind
    // returns npos, and adding 1 wraps it to 0, so PanelStartMenu is kept in full.
    m_Game->Picture("damaged-" + std::string(part).substr(std::string(part).rfind('/') + 1));
    Templates::Add(part, whole);
  }
}

TEST_F(MenuTest, TheMapFollowsAnotherPlayersRecord) {
  Open(12, 13);
  // A level is open if its number is shown. A label that isn't found counts as closed, which is
  // why 13 is first seen open: only then does the later check mean something.
  const auto isOpen = [](const char* level) {
    for (const Text* label : Scene::Find("Levels")->GetAllInChildren<Text>())
      if (label->Value == level) return label->GetObject()->IsSelfActive();
    return false;
  };
  EXPECT_TRUE(isOpen("13"));
  // The profile is changed behind the menu's back, as when another record is loaded. The event
  // alone has to tell the map; with 9 levels passed, 10 is the newest open one.
  Profile().m_IndexLevelPass = 9;
  Profile().m_SelectedLevel = 10;
  EventManager::TriggerEvent("UpdateLevel");
  EXPECT_TRUE(isOpen("10"));
  EXPECT_FALSE(isOpen("13"));
}

TEST_F(MenuTest, ALockedModeLeavesThePlayButtonAlone) {
  // Nine levels are one too few for this mode, and the tenth opens it, as the second half shows.
  Open(9);
  EXPECT_TRUE(m_Game->Tap("ModeEndless"));
  EXPECT_TRUE(Scene::Find("Hint"));
  EXPECT_TRUE(Harness::FindControl("ButtonPlay"));
  // The hint goes by itself, without another tap.
  m_Game->Wait(3);
  EXPECT_FALSE(Scene::Find("Hint"));
  EXPECT_EQ(ProfileManager::Instance()->GetCurrentPlayMode(), PlayMode::PM_CAMPAIGN);

  Open(10);
  EXPECT_TRUE(m_Game->Tap("ModeEndless"));
  EXPECT_FALSE(IsMessageOpen());
  EXPECT_EQ(ProfileManager::Instance()->GetCurrentPlayMode(), PlayMode::PM_ENDLESS);
}

TEST_F(MenuTest, OnlyWhatCanBeTakenHasANotice) {
  Open(30);
  // One box to open, put straight into the profile; the wait gives the menu time to notice it.
  Profile().m_TotalStorageEpicBox = 1;
  m_Game->Wait(1);
  const Object* menu = GUIManager::Instance()->GetPanelMainMenu()->GetObject();
  EXPECT_TRUE(menu->Find("ButtonBox/Notice")->IsSelfActive());
  EXPECT_FALSE(menu->Find("ButtonAds/Notice")->IsSelfActive()) << "there is no video to watch";
}

TEST_F(MenuTest, AModesMenuChoosesIt) {
  Open(30);
  OpenModeMenu(PlayMode::PM_EVENT_HALLOWEEN, UIID::POPUP_HALLOWEEN_EVENT);
  EXPECT_EQ(Profile().GetCurrentPlayMode(), PlayMode::PM_EVENT_HALLOWEEN);
}

TEST_F(MenuTest, TheBarOpensWithProgress) {
  struct Case {
    int passed;
    std::vector<const char*> open;
  };
  // MainDrones is in none of the lists, so it has to stay closed after each of these numbers of
  // levels.
  for (const auto& [passed, open] :
       {Case{1, {}}, Case{2, {"MainUpgrade"}}, Case{4, {"MainUpgrade", "MainQuests", "MainShop"}},
        Case{6, {"MainCards", "MainUpgrade", "MainQuests", "MainShop"}}}) {
    Open(passed);
    for (const char* name : {"MainCards", "MainDrones", "MainUpgrade", "MainQuests", "MainShop"}) {
      const auto* button = Scene::Find(name)->Get<Button>();
      // The string_view makes find compare the letters. Two const char pointers would be compared
      // by address.
      EXPECT_EQ(button->IsInteractable, std::ranges::find(open, std::string_view(name)) != open.end())
          << name << " after " << passed << " levels";
    }
  }
}

TEST_F(MenuTest, AMessageDoesNothingThatAnEarlierOneWasToDo) {
  Open(3);
  // One popup object serves all messages, so what an earlier one was to do could linger in it.
  // Three messages follow each other here: one answered twice, one closed with its only button,
  // one left with the back key.
  auto* message = GUIManager::Instance()->Get<PopupMessage>(UIID::MESSAGE);
  int lefts = 0, rights = 0, closes = 0;
  message->Setup2ButtonState(
      "Title", "Text", "No", "Yes", [&] { ++lefts; }, [&] { ++rights; });
  GUIManager::Instance()->ShowUIPopup(message, false);
  m_Game->Wait(0.5);
  // Called directly, so that no time passes between the two and the popup can't have closed yet.
  message->OnRight();
  message->OnRight(); // a double tap
  EXPECT_EQ(rights, 1);
  m_Game->Wait(0.5);

  message->SetupOKState("Title", "Text", [&] { ++closes; });
  GUIManager::Instance()->ShowUIPopup(message, false);
  m_Game->Wait(0.5);
  EXPECT_TRUE(m_Game->Tap("LeftButton"));
  m_Game->Wait(0.5);
  message->Setup2ButtonState(
      "Title", "Text", "No", "Yes", [&] { ++lefts; }, [&] { ++rights; });
  GUIManager::Instance()->ShowUIPopup(message, false);
  m_Game->Wait(0.5);
  // The back key answers neither No nor Yes. It must not run the close action of the message
  // before either, so closes stays at 1.
  m_Game->Back();
  m_Game->Wait(0.5);
  EXPECT_FALSE(IsMessageOpen());
  EXPECT_EQ(lefts, 0);
  EXPECT_EQ(rights, 1);
  EXPECT_EQ(closes, 1);
}

TEST_F(MenuTest, TheUpgradeButtonTellsThatTheGoldIsThere) {
  Open(3);
  const Object* notice = Scene::Find("MainUpgrade")->Find("Notice");
  // With the gold held after three levels an upgrade can be paid, so the notice is there before
  // the purse is emptied.
  EXPECT_TRUE(notice->IsActive());
  Profile().ConsumeGold(Profile().GetGold());
  // The notice needn't change at once; it has this long to follow the gold.
  m_Game->Wait(0.6);
  EXPECT_FALSE(notice->IsActive());
}

// Global because the listener is passed as a plain function pointer, which the + makes of the
// lambda, and such a lambda can't capture a counter.
int g_Closes = 0;

TEST_F(MenuTest, TheFirstTapCompletesALessonAndTheSecondEndsItOnce) {
  Open(3);
  auto* lesson = GUIManager::Instance()->Get<PopupTutorial>(UIID::Tutorial);
  // The counter outlives the test, so it starts from 0 each time the test is run.
  g_Closes = 0;
  EventManager::StartListening(
      "IsCloseTut", +[] { ++g_Closes; });
  // The text is long enough that it is still being written at the first tap, which then only
  // completes it. The action that follows the text closes the lesson too, as the second tap does,
  // and yet the event may come only once.
  lesson->SetTutorial(
      std::string(500, 'a'), true, {}, [lesson] { lesson->OnClose(); }, 0.1);
  GUIManager::Instance()->ShowUIPopup(lesson, false);
  m_Game->Wait(0.5);
  m_Game->TapAt({0.5, 0.1});
  m_Game->Steps(2);
  EXPECT_EQ(g_Closes, 0);
  EXPECT_TRUE(Harness::IsOpen(UIID::Tutorial));
  m_Game->TapAt({0.5, 0.1});
  m_Game->Wait(3); // what was to follow the text comes while the box goes
  EXPECT_EQ(g_Closes, 1);
  EXPECT_FALSE(Harness::IsOpen(UIID::Tutorial));
}

TEST_F(MenuTest, TheBackKeyAsksBeforeLeaving) {
  Open(3);
  m_Game->Back();
  m_Game->Wait(0.5);
  EXPECT_TRUE(Harness::IsOpen(UIID::QuitGame));
  EXPECT_TRUE(m_Game->Tap("ButtonCancel"));
  m_Game->Wait(0.6);
  EXPECT_FALSE(Harness::IsOpen(UIID::QuitGame));
  EXPECT_TRUE(Harness::FindControl("ButtonPlay"));
}

TEST_F(MenuTest, TheBackKeyClosesAnAnnouncementFirst) {
  // Open isn't used, as the setting has to be changed after the game is made and before the menu
  // opens. With 0 the announcement counts as not yet seen.
  m_Game.emplace();
  Settings::SetInt("PopupDroneFeature", 0);
  ASSERT_TRUE(m_Game->OpenMenu(30));
  GUIManager::Instance()->HideAllUIPopup();
  m_Game->Wait(0.5);
  // HideAllUIPopup has left the announcement standing, so the back key is what must close it.
  ASSERT_TRUE(Scene::Find("PopupDroneFeature"));
  m_Game->Back();
  m_Game->Wait(0.5);
  EXPECT_FALSE(Scene::Find("PopupDroneFeature"));
  EXPECT_FALSE(Harness::IsOpen(UIID::QuitGame));

  ASSERT_TRUE(m_Game->Tap("GroupGifts"));
  // This object is there as long as the drawer is open, and so it serves as the sign for it.
  ASSERT_TRUE(Scene::Find("Outside"));
  m_Game->Back();
  m_Game->Wait(0.5);
  EXPECT_FALSE(Scene::Find("Outside")) << "a drawer, too";
  EXPECT_FALSE(Harness::IsOpen(UIID::QuitGame));
}

TEST_F(MenuTest, ARefusalNamesWhatIsMissing) {
  Open(3);
  // Without any gold the purchase is refused, whatever its price.
  Profile().ConsumeGold(Profile().GetGold());
  OpenPopup(UIID::ASK_LIFE);
  m_Game->Wait(0.5);
  ASSERT_TRUE(m_Game->Tap("ForGold/Buy"));
  m_Game->Wait(0.5);
  const Object* message = GUIManager::Instance()->Get<PopupMessage>(UIID::MESSAGE)->GetObject();
  EXPECT_EQ(message->Find("TextTitle")->Get<Text>()->Value, "Not enough");
  // Only the beginning is compared, so the message may go on after it.
  EXPECT_TRUE(message->Find("LabelMessage")->Get<Text>()->Value.starts_with("You don't have enough gold"));
}

// The menu's side buttons lie in trays, which close with a tap beside them.
TEST_F(MenuTest, SideButtonsAreTwoTapsAway) {
  m_Game.emplace();
  // Counts the announcement as seen, so that it doesn't lie over the buttons. This has to be done
  // before the menu opens.
  Settings::SetInt("PopupDroneFeature", 1);
  ASSERT_TRUE(m_Game->OpenMenu(30));
  GUIManager::Instance()->HideAllUIPopup();
  m_Game->Wait(0.7);
  EXPECT_FALSE(Harness::FindControl("GroupSeasons")); // there is none
  EXPECT_FALSE(Harness::FindControl("ButtonVip"));
  ASSERT_TRUE(m_Game->Tap("GroupOffers"));
  EXPECT_TRUE(Harness::FindControl("ButtonVip"));
  m_Game->Picture("menu-offers");
  // Beside the tray. The button is looked for at once, without a wait, so the tray has to close
  // with the tap itself.
  m_Game->TapAt({0.5, 0.45});
  EXPECT_FALSE(Harness::FindControl("ButtonVip"));
  ASSERT_TRUE(m_Game->Tap("GroupGifts"));
  m_Game->Picture("menu-gifts");
  EXPECT_TRUE(m_Game->Tap("ButtonOnlineTime"));
}

// Also more rewards than fit beside each other; and it closes by itself.
TEST_F(MenuTest, WhatWasReceivedIsShownForAWhile) {
  Open(3);
  int closes = 0;
  ItemPackage pieces(Item::MAIN_PIECE, 12);
  // For pieces the 12 is the amount, and id2 tells which machine they belong to.
  pieces.id2 = 2;
  ShowReceived({{Item::GOLD, 500}, {Item::GEM, 20}, pieces, {Item::CARD, 1}, {Item::EPIC_BOX, 3}}, [&] { ++closes; });
  m_Game->Wait(0.5);
  m_Game->Picture("received");
  EXPECT_TRUE(Harness::IsOpen(UIID::REWARDS));
  // Nobody taps: 3 in all after the call the popup must have gone, and its action must have run
  // once.
  m_Game->Wait(2.5);
  EXPECT_FALSE(Harness::IsOpen(UIID::REWARDS));
  EXPECT_EQ(closes, 1);
}

TEST_F(MenuTest, ARatingOpensAWebPage) {
  Open(3);
  OpenPopup(UIID::RateGame);
  m_Game->Wait(0.5);
  ASSERT_TRUE(m_Game->Tap("ButtonRate"));
  // The log is where the opening of the page can be seen.
  EXPECT_TRUE(Log::Has("Opens https://"));
}

// The list of languages lies over the whole screen's controls: a tap beside it and the back key close it alone.
TEST_F(MenuTest, AListOfChoicesLetsGoOfTheScreen) {
  Open(3);
  EXPECT_TRUE(m_Game->Tap("ButtonSettings"));
  EXPECT_TRUE(m_Game->Tap("Arrow"));
  EXPECT_TRUE(Harness::FindControl("Choice"));
  m_Game->TapAt({0.5, 0.95});
  EXPECT_FALSE(Harness::FindControl("Choice"));
  EXPECT_TRUE(m_Game->Tap("Arrow"));
  // The first press takes only the list away and leaves the settings open. The next one, below,
  // closes those.
  m_Game->Back();
  m_Game->Wait(0.5);
  EXPECT_FALSE(Harness::FindControl("Choice"));
  EXPECT_TRUE(Harness::IsOpen(UIID::SETTING));
  m_Game->Back();
  // The menu's own buttons must answer again, which they would not if the list still held the
  // controls.
  EXPECT_TRUE(m_Game->Tap("ButtonSettings"));
  EXPECT_TRUE(m_Game->Tap("ButtonSound"));
}

TEST_F(MenuTest, TheSettingsAndThePauseSwitchTheSame) {
  Open(3);
  const int sound = Hub().GetSoundState();
  // The button of the mode in use can't be pressed. If the one for touching can be, dragging is in
  // use.
  const auto isDrag = [] { return Harness::FindControl("ButtonTouchMode")->Get<Button>()->IsInteractable; };
  OpenPopup(UIID::SETTING);
  m_Game->Wait(0.5);
  const bool wasDrag = isDrag();
  ASSERT_TRUE(m_Game->Tap("PopupSettings/ButtonSound"));
  // Taps the button of the other mode, whichever that is, so the test doesn't depend on the mode
  // it starts with.
  ASSERT_TRUE(m_Game->Tap(wasDrag ? "ButtonTouchMode" : "ButtonDragMode"));
  // The two states are each other's negative, so one tap changes the sign. The tap on the pause
  // screen changes it back, which shows that both screens work on the same value.
  EXPECT_EQ(Hub().GetSoundState(), -sound);
  m_Game->Back();
  m_Game->Wait(0.5);

  OpenPopup(UIID::PAUSE);
  m_Game->Wait(0.5);
  // The pause screen has to show the mode that was chosen in the settings.
  EXPECT_EQ(isDrag(), !wasDrag);
  ASSERT_TRUE(m_Game->Tap("PopupPause/ButtonSound"));
  EXPECT_EQ(Hub().GetSoundState(), sound);
}

// The shop takes the place of the screen where the gold was missing, and gives it back once.
TEST_F(MenuTest, TheShopLeadsBackToWhereTheGoldWasMissing) {
  const std::pair<const char*, UIID> screens[] = {{"PopupCard", UIID::CARD}, {"PopupInApp", UIID::InApp}};
  // Kept in the order of screens, since they are put back by index at the end.
  std::vector<Data> originals;
  for (const auto& [name, id] : screens) {
    originals.push_back(Templates::Get(name));
    // Both screens are replaced by a bare base with only their id, so that the test is about the
    // way between them and not about what they show. This must come before the game starts.
    Templates::Add(name, Data::Table{{"base", "MainPopupBase"}, {"MainPopup", Data::Table{{"m_ID", int(id)}}}});
  }
  Open(10);
  const auto wait = [this] { m_Game->Wait(0.8); };
  EXPECT_TRUE(m_Game->Tap("MainCards"));
  wait();
  ASSERT_TRUE(Harness::IsOpen(UIID::CARD));
  auto* message = GUIManager::Instance()->Get<PopupMessage>(UIID::MESSAGE);
  // Tells the message over which screen it lies, and so where the shop has to lead back to.
  message->SetUICanvas(GUIManager::Instance()->GetUICanvasByID(UIID::CARD), nullptr);
  message->SetupStateErrorGold();
  GUIManager::Instance()->ShowUIPopup(message, false);
  wait();
  // The right button leads to the shop, which takes the place of the cards: only one of the two
  // may be open.
  EXPECT_TRUE(m_Game->Tap("RightButton"));
  wait();
  EXPECT_TRUE(Harness::IsOpen(UIID::InApp));
  EXPECT_FALSE(Harness::IsOpen(UIID::CARD));
  m_Game->Back();
  wait();
  EXPECT_FALSE(Harness::IsOpen(UIID::InApp));
  EXPECT_TRUE(Harness::IsOpen(UIID::CARD));
  m_Game->Back();
  wait();
  EXPECT_FALSE(Harness::IsOpen(UIID::CARD));

  // The shop is now opened from the bar. Had the way back been kept from the first visit, the back
  // key would open the cards again.
  EXPECT_TRUE(m_Game->Tap("MainShop"));
  wait();
  EXPECT_TRUE(Harness::IsOpen(UIID::InApp));
  m_Game->Back();
  wait();
  EXPECT_FALSE(Harness::IsOpen(UIID::CARD));
  EXPECT_TRUE(Harness::FindControl("ButtonPlay"));
  for (size_t i = 0; i < std::size(screens); ++i) Templates::Add(screens[i].first, originals[i]);
}

// With its own screens, too, the back key closes one after the other.
TEST_F(MenuTest, TheWayBackFromTheShopEndsInTheMenu) {
  Open(10);
  ASSERT_TRUE(m_Game->Tap("MainUpgrade"));
  m_Game->Wait(1);
  // Stands for the button in the hangar that leads to the shop for gems.
  EventManager::TriggerEvent("SwitchUpgradeToIAPGem");
  m_Game->Wait(1);
  ASSERT_TRUE(Harness::IsOpen(UIID::InApp));
  m_Game->Back();
  m_Game->Wait(1);
  EXPECT_TRUE(Harness::IsOpen(UIID::UPGRADE));
  m_Game->Back();
  m_Game->Wait(1);
  EXPECT_FALSE(Harness::IsOpen(UIID::UPGRADE));
  // Two presses undo two screens, and nothing may be left over the menu that would catch its taps.
  EXPECT_EQ(GUIManager::Instance()->GetCurrentPopup(), nullptr);
}

TEST_F(MenuTest, ANewPlayerStartsInTheFirstLevel) {
  // Neither progress nor settings are written, and the menu isn't opened: the game itself has to
  // lead into the level.
  m_Game.emplace();
  ASSERT_TRUE(m_Game->WaitForScene("Level_Scene"));
  m_Game->Wait(0.5);
  EXPECT_EQ(Hub().GetScenename(), "Level_Scene");
  EXPECT_TRUE(Harness::IsOpen(UIID::PANEL_INGAME));
  m_Game->Back(); // nobody leaves the first level
  m_Game->Wait(0.5);
  EXPECT_FALSE(Harness::IsOpen(UIID::PAUSE));
  EXPECT_TRUE(Scene::Find("SteerHint"));
  Hub().Win();
  m_Game->Wait(0.1);
  EXPECT_FALSE(Scene::Find("SteerHint")) << "the banner comes now";
}

// In a battle, as a player who knows the game.
class HudTest : public MenuTest {
 protected:
  // The mode is set before the scene changes, so that the battle starts in it, and the panel is
  // shown by the function passed along. The finger goes down at the end and stays there: a test
  // that wants slow time has to call Release itself.
  void Fight(PlayMode mode) {
    Open(12);
    ProfileManager::Instance()->SetCurrentPlayMode(mode);
    Hub().ChangeScene("Level_Scene", [] { GUIManager::Instance()->ShowUIPanel(UIID::PANEL_INGAME); });
    ASSERT_TRUE(m_Game->WaitForScene("Level_Scene"));
    m_Game->Wait(2); // the ship flies in
    m_Game->Press({0.5, 0.3});
    m_Game->Wait(0.5);
  }
};

TEST_F(HudTest, OnePressOfTheBackKeyPausesOrGoesOn) {
  Fight(PlayMode::PM_CAMPAIGN);
  m_Game->Back();
  m_Game->Wait(0.5);
  EXPECT_TRUE(Harness::IsOpen(UIID::PAUSE));
  EXPECT_TRUE(Hub().IsPauseGame());
  // The same key that paused now goes on, and time has to return to its full speed, as Press is
  // still in force from Fight.
  m_Game->Back();
  m_Game->Wait(0.5);
  EXPECT_FALSE(Harness::IsOpen(UIID::PAUSE));
  EXPECT_FALSE(Hub().IsPauseGame());
  EXPECT_EQ(Time::Scale, 1) << "the finger is still down";
}

TEST_F(HudTest, TimeSlowsDownWhileNoFingerIsOnTheScreen) {
  Fight(PlayMode::PM_CAMPAIGN);
  // Measured from the camera, so that the place can still be compared after the camera has moved.
  const Vec2 rest = Scene::Find("ButtonSkill")->Position() - Camera::Position();
  m_Game->Release();
  m_Game->Wait(0.2);
  EXPECT_EQ(Time::Scale, 0.1);
  // While time is slow the buttons gather around the ship, and this one lies 2 above it.
  EXPECT_LT((Scene::Find("ButtonSkill")->Position() - Hub().GetPlayer()->Fighter()->Position() - Vec2{0, 2}).Length(),
            0.1);
  m_Game->Press({0.8, 0.1});
  m_Game->Wait(0.3);
  EXPECT_EQ(Time::Scale, 1);
  // With the finger back on the screen the button returns to where it was, even though it was put
  // down at another place than before.
  EXPECT_LT((Scene::Find("ButtonSkill")->Position() - Camera::Position() - rest).Length(), 0.01);
}

TEST_F(HudTest, TheButtonsAroundTheShipKeepApartAtEveryEdge) {
  Fight(PlayMode::PM_CAMPAIGN);
  PanelIngame& panel = *GUIManager::Instance()->GetPanelIngame();
  // Places in the view from 0 to 1: one near the middle, the others close to the edges, where a
  // button can't keep its usual place beside the ship.
  for (const Vec2 corner : {Vec2{0.5, 0.2}, Vec2{0.02, 0.1}, Vec2{0.98, 0.5}, Vec2{0.1, 0.97}, Vec2{0.95, 0.93}}) {
    const Vec2 ship = Camera::FromView(corner);
    panel.ChangeStateSkillButton(true, ship);
    // The ship comes first, so the buttons have the indices 1 to 3 and are compared with it as
    // well.
    std::vector<Vec2> places{ship};
    for (const char* name : {"ButtonSkill", "ButtonSuperBoom", "ButtonSuperShield"})
      places.push_back(panel.GetObject()->Find(name)->Position());
    for (size_t i = 0; i < places.size(); ++i) {
      // Index 0 is left out: the ship may stand right at an edge, but each button must lie well
      // inside the view.
      if (i) EXPECT_TRUE(Camera::Sees(places[i], -0.6)) << i;
      // With j below i each pair is met once: four places make six pairs.
      for (size_t j = 0; j < i; ++j) EXPECT_GT(Vec2::Distance(places[i], places[j]), 1.4) << corner.x << ": " << i << j;
    }
  }
}

TEST_F(HudTest, ASuperShieldIsKeptWhileAShieldStands) {
  Fight(PlayMode::PM_CAMPAIGN);
  PlayerProfile& profile = Profile();
  // Two are added, enough for both uses below, whatever the player had before.
  profile.AddSuperPrebooster(SuperPreBoosterType::SUPER_SHIELD, 2);
  const auto left = [&] { return profile.GetTotalSuperPreBooster().at(size_t(SuperPreBoosterType::SUPER_SHIELD)); };
  const int before = left();
  // The second press comes while the first shield stands, so it must cost nothing.
  for (int press = 0; press < 2; ++press) GUIManager::Instance()->GetPanelIngame()->OnActiveSuperShield();
  EXPECT_EQ(left(), before - 1);
  // The shield has ended by now, so the next press takes another one.
  m_Game->Wait(5.5);
  GUIManager::Instance()->GetPanelIngame()->OnActiveSuperShield();
  EXPECT_EQ(left(), before - 2);
}

TEST_F(HudTest, BordersAndSkyFollowTheWindow) {
  Fight(PlayMode::PM_CAMPAIGN);
  // One window wider and one narrower at the same height, so both directions are tried.
  for (const int width : {720, 450}) {
    App::Resize(width, 960);
    m_Game->Steps(2);
    const Vec2 view = Camera::Size();
    const CameraController& camera = *BattleCamera();
    // The borders lie 1 outside the visible edge. Half of the view is taken because the camera's
    // middle is the origin of their local positions.
    EXPECT_NEAR(camera.RightBorder()->LocalPosition().x, view.x / 2 + 1, 0.01) << width;
    EXPECT_NEAR(camera.TopBorder()->LocalPosition().y, view.y / 2 + 1, 0.01) << width;
    // The plane must be wider than the view, or its edge would show in the wide window.
    EXPECT_GT(Scene::Find("BackgroundPlane")->Scale().x * Camera::kWidth, view.x) << width;
    m_Game->Picture("window-" + std::to_string(width));
  }
}

TEST_F(HudTest, EveryAlarmIsSeen) {
  Fight(PlayMode::PM_CAMPAIGN);
  // The second round shows that a warning can come again after the first has gone.
  for (int i = 0; i < 2; ++i) {
    GUIManager::Instance()->GetPanelIngame()->ShowWarning();
    EXPECT_TRUE(Scene::Find("BossWarning"));
    m_Game->Wait(1.2);
    EXPECT_FALSE(Scene::Find("BossWarning"));
  }
}

TEST_F(HudTest, ADuelNeitherPausesNorSlowsDown) {
  Fight(PlayMode::PM_PVP);
  m_Game->Back();
  // Lifting the finger would slow time in a campaign battle; here the scale has to stay at 1.
  m_Game->Release();
  m_Game->Wait(0.3);
  EXPECT_FALSE(Harness::IsOpen(UIID::PAUSE));
  EXPECT_EQ(Time::Scale, 1);
  // The back key asks whether to quit in place of pausing.
  EXPECT_TRUE(Harness::FindControl("ButtonConfirmQuit"));
}

TEST(HpBarTest, RunsThroughFiveColours) {
  // No Harness here, so the test opens the app without a window and closes it again at the end.
  App::Open({.hasWindow = false});
  // Five colours that are easy to tell apart, from full down to empty. The children's names must
  // stay as they are spelled, since the fill is found by its name below.
  Templates::Add("Bar",
                 Data::Table{{"rect", Data::List{0, 0, 100, 20}},
                             {"UIHpBar", Data::Table{{"m_Color1", Data::List{1, 0, 0}},
                                                     {"m_Color2", Data::List{0, 1, 0}},
                                                     {"m_Color3", Data::List{0, 0, 1}},
                                                     {"m_Color4", Data::List{1, 1, 0}},
                                                     {"m_Color5", Data::List{0, 0, 0}}}},
                             {"children", Data::List{Data::Table{{"name", "Background"}, {"Image", Data::Table{}}},
                                                     Data::Table{{"name", "ProgresBar"}, {"Image", Data::Table{}}}}}});
  Object* canvas = Object::Make("MainCanvas");
  canvas->Add<Canvas>();
  const Object* bar = Template("Bar").Make(canvas);
  const Image* fill = bar->Find("ProgresBar")->Get<Image>();
  struct Case {
    double percentage;
    Color color;
  };
  // The colours lie 25 apart, with a blend between neighbours: 60 is 10 above the blue of 50, and
  // 10 / 25 gives 0.4 green and 0.6 blue. Above 100 the fourth colour is expected, and the fill
  // isn't limited: 120 gives 1.2.
  for (const auto& [percentage, color] : {Case{100, {1, 0, 0, 1}}, Case{75, {0, 1, 0, 1}}, Case{60, {0, 0.4f, 0.6f, 1}},
                                          Case{25, {1, 1, 0, 1}}, Case{0, {0, 0, 0, 1}}, Case{120, {1, 1, 0, 1}}}) {
    bar->Get<UIHpBar>()->SetCurrentHpBar(percentage);
    EXPECT_NEAR(fill->Tint.r, color.r, 1e-5) << percentage;
    EXPECT_NEAR(fill->Tint.g, color.g, 1e-5) << percentage;
    EXPECT_NEAR(fill->Tint.b, color.b, 1e-5) << percentage;
    EXPECT_DOUBLE_EQ(fill->Fill, percentage / 100);
  }
  App::Close();
}

}
