/*
 * Visits the menus and the screens around a fight by tapping the buttons that can be reached, and
 * records those that do nothing, lead to something unfinished or leave no way back. Walk searches
 * breadth first: it returns to the start, follows a known way, taps one button and queues the way
 * if new buttons appear. HastyWalk taps at random while screens still move. FightWalk replaces the
 * start by a fight that has just stopped and notes where each button leads. The findings gather in
 * Walk's lists, which the tests judge.
 */
#include <gtest/gtest.h>

#include <deque>
#include <map>
#include <random>
#include <set>

#include "Harness.h"
#include "core/EnumName.h"
#include "engine/Camera.h"
#include "engine/Controls.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Painter.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "game/modes/Mode.h"
#include "profile/PlayMode.h"
#include "profile/PlayerProfile.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"
#include "ui/play/PanelIngame.h"

namespace {

using Steps = std::vector<std::string>; // the buttons on the way from the main menu, each by its place in the tree

// Climbs to the root and puts each name in front: a Close within a Popup within a Canvas gives
// "Canvas/Popup/Close".
std::string PathOf(const Object* object) {
  std::string path;
  for (; object; object = object->Parent()) path = object->Name() + (path.empty() ? "" : "/") + path;
  return path;
}

// A visitor who goes from one place through every screen that can be reached there, and taps each button once.
class Walk {
 public:
  Walk() {
    // Marked as seen before the menu opens, so these one-time notices don't lie over the buttons.
    for (const char* seen : {"PopupDroneFeature", "showed_tutorial_device", "Rate_Game", "IsShowTutorialUpgradeShip"})
      Settings::SetInt(seen, 1);
    EXPECT_TRUE(m_Game.OpenMenu(60, 17));
    PlayerProfile& profile = Profile();
    // Plenty of everything, so a button isn't found idle merely because the player can't pay.
    profile.AddGold(500'000'000);
    profile.m_Diamond = 1'000'000;
    profile.AddDuelTicket(1000);
    profile.SavePvpName("Walker");
    Settings::SetInt("CreatePvPName", 1);
    profile.AddSuggestSkipTime(3); // the reminder to upgrade first
    // Every ninth device: 1, 10, 19 and so on up to 145.
    for (int device = 1; device <= 150; device += 9) profile.AddDeviceItem(device);
  }
  virtual ~Walk() = default;

  void Go() {
    // All buttons seen so far, tapped or not; m_Tapped holds only those that were really tapped.
    std::set<std::string> known;
    // Starts with one empty way, the beginning itself. As new ways go to the back, shorter ones
    // are walked first.
    for (std::deque<Steps> ways{{}}; !ways.empty(); ways.pop_front()) {
      const Steps way = ways.front();
      if (!Follow(way)) continue;
      for (const std::string& button : Buttons()) {
        known.insert(button);
        // Each tap may have changed the screen, so the way is walked again before every button,
        // and only for buttons still to be tapped.
        if (m_Tapped.contains(button) || !Follow(way)) continue;
        const auto before = Look();
        // Lines logged on the way here must not count as an effect of the button.
        Log::Clear();
        if (!Tap(button)) continue; // it is there only once, or for others
        m_Tapped.insert(button);
        const auto after = Look();
        // Dead means that neither the view nor the log shows an effect; a button that only logs
        // something passes.
        if (after == before && Log::Lines().empty()) m_Dead.push_back(button);
        if (after.contains(GameText(922))) m_Unfinished.push_back(button);
        // Runs before the new buttons are listed, so an override may still move the game on.
        Arrived(way, button);
        bool isNew = false;
        // Every name has to be inserted, so the loop doesn't stop at the first new one.
        for (const std::string& next : Buttons()) isNew |= known.insert(next).second;
        // A way is walked further only if it showed a button never seen before, which keeps the
        // search finite. With m_Farthest at 1 only the buttons at the beginning are tapped; with
        // 4, the fourth tap is the last.
        if (!isNew || way.size() + 1 >= m_Farthest) continue;
        ways.push_back(way);
        ways.back().push_back(button);
      }
    }
  }

  std::vector<std::string> m_Dead, m_Unfinished; // change nothing; say that something is still being built
  std::vector<std::string> m_Trapped;            // no back key leads out of what they open
  std::set<std::string> m_Screens;               // that were reached

 protected:
  virtual bool Return() { return GoHome(); } // to where all ways begin
  virtual void Arrived(const Steps& way, const std::string& button) {}

  // As a player would, with the back key; out of another scene at once.
  bool GoHome() {
    const auto isHome = [this] {
      if (!IsInMenu()) return false;
      m_Game.Tap("Outside", 0);      // of an open drawer
      m_Game.Tap("ModeCampaign", 0); // another may have been chosen
      m_Game.Wait(0.5);
      return true;
    };
    // The check comes before each press, so the back key isn't pressed in a menu that is already
    // free. Twenty presses are the most it gets.
    for (int i = 0; i < 20 && Scene::Name() == "MainMenu" && !isHome(); ++i) {
      m_Game.Back();
      m_Game.Wait(0.5);
    }
    if (isHome()) return true;
    // Still in the menu's scene but not free of screens: the last button tapped is held
    // responsible, and the walk goes home by force.
    if (Scene::Name() == "MainMenu") m_Trapped.push_back(m_Last);
    Hub().OnHome({}, false);
    m_Game.WaitFor([] { return Scene::Name() == "MainMenu" && !Hub().IsChangingScene(); });
    m_Game.Wait(1);
    GUIManager::Instance()->HideAllUIPopup(); // what the menu had to announce
    m_Game.Wait(0.5);
    return isHome();
  }

  static Steps Buttons() {
    Steps names;
    for (const auto& [path, button] : Reachable()) names.push_back(path);
    return names;
  }

  // Finds the button anew by its path, since the controls of an earlier visit may no longer exist.
  // False means that it can't be reached now.
  bool Tap(const std::string& path) {
    const auto buttons = Reachable();
    const auto button = buttons.find(path);
    if (button == buttons.end()) return false;
    m_Last = path;
    m_Game.TapAt(Camera::ToView(MiddleOf(*button->second)));
    m_Game.Wait(1);
    return true;
  }

  // A button counts only if the topmost control at its middle is the button itself, so those under
  // a popup are left out. Of several with the same path the first found is kept. The map sorts by
  // path, which gives the same order each time.
  static std::map<std::string, Control*> Reachable() {
    std::map<std::string, Control*> found;
    for (Canvas* canvas : std::vector<Canvas*>(Canvas::Active()))
      for (Button* button : canvas->GetObject()->GetAllInChildren<Button>(false))
        if (button->Call != "OnTapBeside" && button->CanBePressed() &&
            Painter::Get().ControlAt(MiddleOf(*button)) == button)
          found.emplace(PathOf(button->GetObject()), button);
    return found;
  }
  // Takes the middle of the rectangle, not the object's origin: one that reaches from 0 to 100 is
  // tapped at 50, even if its origin is at the edge.
  static Vec2 MiddleOf(const Control& control) {
    const Rect& rect = *control.GetRect();
    return control.GetObject()->ToWorld((rect.Low() + rect.High()) / 2);
  }

  Harness m_Game;
  std::set<std::string> m_Tapped;
  std::string m_Last;
  size_t m_Farthest = 100; // steps from the beginning

 private:
  bool Follow(const Steps& way) {
    if (!Return()) return false;
    // A missing button is passed over, so true says only that the beginning was reached, not that
    // every step was taken.
    for (const std::string& button : way) Tap(button); // some are there only once, such as those of a lesson
    return true;
  }

  // Whether nothing lies over the main menu.
  bool IsInMenu() {
    // The menu itself is one screen, and anything over it makes two. The count of buttons also
    // rules out a menu that is there but covered. Every screen met on the way is noted in
    // m_Screens.
    size_t open = 0;
    for (const Object* root : Scene::Roots())
      for (const UICanvas* screen : root->GetAllInChildren<UICanvas>(false)) {
        m_Screens.insert(screen->Name());
        ++open;
      }
    return Scene::Name() == "MainMenu" && open == 1 && Buttons().size() > 10;
  }

  // All words and pictures in view, but for clocks and what a fight behind them shows.
  static std::multiset<std::string> Look() {
    // A multiset, so that a second copy of the same text or picture is seen as a change.
    std::multiset<std::string> look;
    for (Canvas* canvas : Canvas::Active())
      for (const Control* control : canvas->GetObject()->GetAllInChildren<Control>(false)) {
        if (!control->IsActive() || !Camera::Sees(control->GetObject()->Position())) continue;
        if (control->GetInParents<PanelIngame>()) continue;
        const auto* text = dynamic_cast<const Text*>(control);
        const auto* image = dynamic_cast<const Image*>(control);
        // A text with a colon is taken for a clock, such as 12:30, which would change without any
        // tap.
        if (text && text->Value.find(':') == std::string::npos) look.insert(text->Value);
        if (image) look.insert(control->Name() + " " + image->Source.Name());
      }
    return look;
  }
};

// A visitor who never waits: taps, some of them double, and the back key, while the screens still move.
class HastyWalk : public Walk {
 public:
  void Go(unsigned seed) {
    std::mt19937 dice(seed);
    // Takes the remainder of the raw numbers. The standard fixes what mt19937 yields for a seed,
    // so the same seed rolls the same dice with any library.
    const auto oneOf = [&dice](size_t count) { return dice() % count; };
    for (int visit = 0; visit < 40; ++visit) {
      Log::Clear();
      for (int i = 0; i < 40; ++i) {
        const auto buttons = Reachable();
        // One turn in eight goes to the back key, as does a screen without buttons.
        if (buttons.empty() || oneOf(8) == 0) {
          m_Game.Back();
        } else {
          const auto& [path, button] = *std::next(buttons.begin(), long(oneOf(buttons.size())));
          m_Last = path;
          const Vec2 place = Camera::ToView(MiddleOf(*button));
          m_Game.TapAt(place);
          if (oneOf(4) == 0) m_Game.TapAt(place);
        }
        // From 0 to 0.35 seconds, mostly too short for a screen to come to rest.
        m_Game.Wait(0.05 * double(oneOf(8)));
      }
      // The log covers the whole visit, so the name noted is that of its last tap, not surely the
      // cause.
      if (Log::Has("starts no routine")) m_Dead.push_back(m_Last); // a hidden screen was asked to move
      // A change of scene has to finish before the way home is looked for.
      m_Game.WaitFor([] { return !Hub().IsChangingScene(); }, 30);
      Return();
    }
  }
};

// PAUSED is stopped by the pause button, DOWN stays at the question of a revival, LOST declines it
// and goes on to the result, and WON is a victory.
enum class End { PAUSED, DOWN, LOST, WON };

// The same from where a fight has stopped.
class FightWalk : public Walk {
 public:
  // Where each button led from there: "Result/ButtonHome", and the scene with the screen on top.
  std::map<std::string, std::string> TakeAll(PlayMode mode, End end, size_t farthest = 1) {
    m_Mode = mode;
    m_End = end;
    m_Farthest = farthest;
    // Taps and places are forgotten, so the next fight tries its buttons anew. The lists of dead,
    // unfinished and trapping buttons stay and grow over all calls.
    m_Tapped.clear();
    m_Led.clear();
    Go();
    return m_Led;
  }

 protected:
  // The beginning of these ways is a new fight each time, since the button before may have ended
  // the last one. It succeeds only if a popup is open at the stop.
  bool Return() override {
    if (Scene::Name() != "MainMenu") Hub().OnHome({}, false);
    m_Game.WaitFor([] { return Scene::Name() == "MainMenu" && !Hub().IsChangingScene(); });
    m_Game.Wait(1);
    GUIManager::Instance()->HideAllUIPopup();
    m_Game.Wait(0.5);
    // Chosen for every mode alike; the details that open below need the choice to be made.
    Hub().SetBossMatchInfo({3, GameMode::HARD, false});
    Hub().SPECIAL_EVENT_SELECTED_BOSS_ID = 1;
    Hub().WEEKLY_EVENT_LEVEL_SELECTED = 2;
    // Filled up before every fight, so a long walk doesn't run out of lives.
    Profile().m_LifeRefill.m_CurrentValue = 20;
    Profile().SetPlayMode(m_Mode);
    OpenPopup(UIID::MAP_DETAILS);
    m_Game.Wait(1);
    if (!m_Game.Tap("PopupMapDetails/ButtonPlay") || !m_Game.WaitForScene(Mode().scene)) return false;
    // A fight that has barely begun can't be paused, so it waits until it may.
    m_Game.WaitFor([] { return Hub().GetInStageTime() > 1 && Hub().IsGoodToPause(); }, 20);
    Stop();
    // Only until the first button has been tapped, to get one picture for each mode and end.
    if (m_Tapped.empty()) {
      m_Game.Wait(5);
      m_Game.Picture("out-" + EnumName(m_Mode) + "-" + std::to_string(int(m_End)));
    }
    return GUIManager::Instance()->GetCurrentPopup();
  }

  void Stop() {
    if (m_End == End::PAUSED) {
      m_Game.Tap("ButtonPause");
    } else if (m_End == End::WON) {
      Hub().Win();
    } else {
      Hub().Judge();
    }
    m_Game.WaitFor([] { return GUIManager::Instance()->GetCurrentPopup() != nullptr; }, 20);
    m_Game.Wait(1);
    // The other ends are judged at the popup that is open now; a lost fight still has to go on to
    // its result.
    if (m_End != End::LOST) return;
    m_Game.Tap("PopupAskRevive/ButtonCancel");
    m_Game.WaitFor([] { return Harness::IsOpen(Mode().result); }, 20);
    m_Game.Wait(1);
  }

  void Arrived(const Steps& way, const std::string& button) override {
    // Only the first step from the stop is noted; what lies deeper is left to the lists.
    if (!way.empty()) return;
    m_Game.Wait(1);
    if (Harness::IsOpen(UIID::IAPStarterPack)) m_Game.Back(); // an offer, now and then
    m_Game.WaitFor([] { return !Hub().IsChangingScene(); });
    m_Game.Wait(3);
    // The key is the last part of the path. Without a slash rfind gives npos, and adding 1 makes
    // that 0, so the whole name is kept.
    m_Led[button.substr(button.rfind('/') + 1)] = Place();
    if (!Harness::IsOpen(UIID::UPGRADE)) return;
    // From the hangar the back key is tried as well and noted under a name of its own.
    m_Game.Back();
    m_Game.Wait(1);
    m_Led["BackFromHangar"] = Place();
  }

 private:
  static std::string Place() {
    const UICanvas* top = GUIManager::Instance()->GetCurrentPopup();
    return Scene::Name() + (top ? " " + top->Name() : "");
  }

  PlayMode m_Mode{};
  End m_End{};
  std::map<std::string, std::string> m_Led;
};

// They are chosen already, wait for a word to be typed or for a server, or close a message that comes again.
void ExpectAllToLeadSomewhere(const Walk& walk) {
  constexpr const char* kIdle[] = {"First/Plate", "MiniCard/Card", "Drone1",   "MachineThumb",
                                   "MainUpgrade", "ReplacePart",   "SelfRank", "ButtonSave",
                                   "ButtonSend",  "TabNation",     "TabWorld", "LeftButton"};
  // Compared by the end of the path, so a name is excused wherever it stands in the tree.
  for (const std::string& button : walk.m_Dead)
    EXPECT_TRUE(std::ranges::any_of(kIdle, [&](const char* name) { return button.ends_with(name); })) << button;
  for (const std::string& button : walk.m_Unfinished) ADD_FAILURE() << button << " leads to what isn't there yet";
  for (const std::string& button : walk.m_Trapped) ADD_FAILURE() << "no way back after " << button;
}

TEST(PlaythroughOfTheMenus, EveryButtonLeadsSomewhere) {
  Walk walk;
  walk.Go();
  // A walk that got stuck early would find nothing wrong, so it also has to have seen enough.
  EXPECT_GT(walk.m_Screens.size(), 40u);
  ExpectAllToLeadSomewhere(walk);
}

TEST(PlaythroughOfTheMenus, AHastyVisitorFindsBack) {
  for (const unsigned seed : {7, 13, 36, 37}) {
    // Every seed gets a game of its own, so a failure can be repeated with that seed alone.
    HastyWalk walk;
    walk.Go(seed);
    EXPECT_EQ(walk.m_Trapped, Steps()) << seed;
    EXPECT_EQ(walk.m_Dead, Steps()) << seed;
  }
}

TEST(PlaythroughOfTheMenus, EveryWayOutOfAFightIsTheRightOne) {
  using enum PlayMode;
  const std::map<PlayMode, std::string> homes = {{PM_CAMPAIGN, "MainMenu"},
                                                 {PM_ENDLESS, "MainMenu"},
                                                 {PM_BOSS_MODE, "MainMenu PopupBoss"},
                                                 {PM_BOSS_EVENT_CHRISTMAS, "MainMenu PopupChrismasEvent"},
                                                 {PM_EVENT_HALLOWEEN, "MainMenu"},
                                                 {PM_EVENT_LOST_RING, "MainMenu PopupLostRingEventShop"},
                                                 {PM_EVENT_DARK_RISE, "MainMenu PopupWeeklyEvent"},
                                                 {PM_ALIEN, "AlienMenu"}};
  FightWalk walk;
  for (const auto& [mode, home] : homes)
    for (const End end : {End::PAUSED, End::DOWN, End::LOST, End::WON}) {
      // An endless fight can't be won.
      if (ModeOf(mode).isEndless && end == End::WON) continue;
      SCOPED_TRACE(EnumName(mode) + " " + std::to_string(int(end)));
      const auto ways = walk.TakeAll(mode, end);
      // The scene is the part before the space: "MainMenu PopupBoss" gives "MainMenu", and a home
      // without a popup stays whole.
      const std::string fight = ModeOf(mode).scene, menu = home.substr(0, home.find(' '));
      const auto result = GUIManager::GetPrefab(ModeOf(mode).result).Name();
      // Leaving a paused fight leads to the bare menu, except in the boss mode; after the other
      // ends the mode's own popup is open again.
      const std::map<std::string, std::string> places = {
          {"ButtonHome", end == End::PAUSED && mode != PM_BOSS_MODE ? menu : home},
          {"ButtonNext", home},
          {"ButtonResume", fight},
          {"ButtonGemRevive2", fight},
          {"ButtonCancel", fight + " " + result},
          {"ButtonReplay", fight + " PopupMapDetails"},
          {"ButtonShop", fight + " PopupUpgrade2"},
          {"BackFromHangar", fight + " " + result}};
      // Buttons that aren't in the table are passed over, so enough known ones must be met, or the
      // comparison could pass without comparing anything.
      int known = 0;
      for (const auto& [button, place] : ways)
        if (const auto expected = places.find(button); expected != places.end()) {
          EXPECT_EQ(place, expected->second) << button;
          ++known;
        }
      EXPECT_GE(known, end == End::LOST || end == End::WON ? 1 : 2);
    }
  walk.TakeAll(PM_CAMPAIGN, End::LOST, 4); // and on through all that a result leads to
  ExpectAllToLeadSomewhere(walk);
}

}
