/*
 * Checks how GUIManager stacks, swaps and closes screens, and in which order it tells others about
 * it. Most tests use a bare stage with an event manager, a canvas and the GUI manager, without a
 * window or the game itself. Small pages and two listeners write into one shared text, which a
 * test reads and empties between steps. Since opening and closing take time, the tests play a
 * stretch of it and compare the text before and after.
 */
#include <gtest/gtest.h>

#include "Harness.h"
#include "Play.h"
#include "core/EventManager.h"
#include "engine/App.h"
#include "engine/Controls.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

namespace {

// Words with a space after each, in the order in which they happened, so one comparison covers
// both what came and when.
std::string g_Events;

void HearOpen() { g_Events += "open "; }
void HearClose() { g_Events += "close "; }

// Tells what happens to it.
class Page : public UICanvas {
 public:
  void OnOpened() override { g_Events += Name() + "-opened "; }
  // The base class does its closing first, so the word appears once that is through.
  void OnClosed() override {
    UICanvas::OnClosed();
    g_Events += Name() + "-closed ";
  }
};
// Lets the template data in MakePage name this class as a component.
REGISTER(Page)

class ScreenTest : public testing::Test {
 protected:
  // The order matters: the event manager has to exist before anything listens to it, and the
  // canvas is made before the manager that puts pages on it. The text is global and outlives a
  // test, so it is emptied here.
  void SetUp() override {
    App::Open({.hasWindow = false});
    Object::Make("EventManager")->Add<EventManager>();
    Object::Make("MainCanvas")->Add<Canvas>();
    m_Root = Object::Make("GUIManager")->Add<GUIManager>();
    m_Root->m_FirstScene = "";
    g_Events.clear();
    EventManager::StartListening("PopupOpen", HearOpen);
    EventManager::StartListening("PopupClose", HearClose);
  }
  void TearDown() override { App::Close(); }

  // Builds a page on PopupBase from data, with its id filled in. The name becomes both the
  // template's name and the prefix in the event text, so the pages of a test need different ones.
  UICanvas* MakePage(const char* name, UIID id) {
    Templates::Add(name, Data::Table{{"base", "PopupBase"}, {"Page", Data::Table{{"m_ID", int(id)}}}});
    return Template(name).Make(m_Root->GetMainCanvas())->Get<UICanvas>();
  }
  // Hands over the text and empties it, so a check sees what happened since the one before.
  static std::string Events() { return std::exchange(g_Events, ""); }

  GUIManager* m_Root = nullptr;
};

TEST(BesideTest, ATapBesideABoxClosesItWhereThatIsHarmless) {
  Harness game;
  ASSERT_TRUE(game.OpenMenu(8));
  struct Case {
    UIID screen;
    Vec2 tap;
    bool closes;
  };
  // Covers a tap on the box, which must not close it, and taps beside it, which close the settings
  // and the map's details but not the revive offer.
  for (const auto& [screen, tap, closes] : {Case{UIID::SETTING, {0.5, 0.5}, false},
                                            {UIID::SETTING, {0.5, 0.03}, true},
                                            {UIID::MAP_DETAILS, {0.5, 0.02}, true},
                                            {UIID::ASK_REVIVE, {0.5, 0.03}, false}}) {
    OpenPopup(screen);
    game.Wait(0.6);
    ASSERT_TRUE(Harness::IsOpen(screen));
    game.TapAt(tap);
    game.Wait(0.4);
    // Being open and having to close must be opposites, so one check serves both kinds of row.
    EXPECT_NE(Harness::IsOpen(screen), closes) << int(screen);
    GUIManager::Instance()->HideAllUIPopup();
    game.Wait(0.4);
  }
}

TEST_F(ScreenTest, ClosingATopPopupOpensTheOneBeneath) {
  UICanvas* below = MakePage("Below", UIID::PAUSE);
  UICanvas* top = MakePage("Top", UIID::SETTING);
  EXPECT_FALSE(below->IsActive());
  m_Root->ShowUIPopup(below, true);
  Play(0.5);
  EXPECT_EQ(Events(), "open Below-opened ");

  m_Root->ShowUIPopup(top, true);
  Play(0.5);
  // The two events come with the call, while the pages report only when their movement has ended:
  // first the lower one closed, then the upper one opened.
  EXPECT_EQ(Events(), "close open Below-closed Top-opened ");
  EXPECT_FALSE(below->IsActive());
  EXPECT_EQ(m_Root->GetCurrentPopup(), top);

  int closes = 0;
  top->m_CloseCallback = [&] { ++closes; };
  top->OnClose();
  top->OnClose(); // a double tap
  EXPECT_EQ(closes, 1);
  // Read before any time is played, so no page has reported yet; those words follow in the next
  // check.
  EXPECT_EQ(Events(), "close open close ");
  Play(0.5);
  EXPECT_EQ(Events(), "Top-closed Below-opened ");
  EXPECT_TRUE(below->IsActive());
  EXPECT_FALSE(top->IsActive());
  EXPECT_EQ(m_Root->m_CurrentOpenedPopup.size(), 1);
}

TEST_F(ScreenTest, OpeningAgainCancelsTheClosing) {
  UICanvas* page = MakePage("Page", UIID::PAUSE);
  m_Root->ShowUIPopup(page, false);
  Play(0.5);
  page->OnClose();
  // Stops in the middle of the closing, the moment at which the page is opened again.
  Play(0.05);
  m_Root->ShowUIPopup(page, false);
  // Drops what the closing and reopening have sent so far. After this a "Page-closed" would mean
  // that the old closing ran on to its end.
  Events();
  Play(0.5);
  EXPECT_EQ(Events(), "Page-opened ");
  EXPECT_TRUE(page->IsActive());
  page->OnClose();
  Play(0.5);
  EXPECT_FALSE(page->IsActive());
}

// The screen that leaves takes itself off the stack, without an event; the back key is held meanwhile.
TEST_F(ScreenTest, SlidesHoldTheBackKey) {
  UICanvas* out = MakePage("Out", UIID::PAUSE);
  UICanvas* in = MakePage("In", UIID::SETTING);
  m_Root->ShowUIPopup(out, false);
  Play(0.5);
  Events();
  m_Root->SwitchPopup(in, out, true);
  // The switch removes the leaving page but doesn't add the arriving one, so the caller does.
  // Without this line the stack would end up empty, as it does after the second switch below.
  m_Root->AddOpenedCanvas(in);
  EXPECT_TRUE(m_Root->IsHoldBackkey);
  Play(0.7);
  EXPECT_FALSE(m_Root->IsHoldBackkey);
  EXPECT_EQ(Events(), "Out-closed ");
  EXPECT_EQ(m_Root->m_CurrentOpenedPopup, std::vector<Ref<UICanvas>>{in});
  EXPECT_EQ(in->RectTransform()->OffsetMin.x, 0);

  in->Hide(); // below another screen: it leaves all the same
  m_Root->SwitchPopup(out, in, true);
  EXPECT_EQ(m_Root->m_CurrentOpenedPopup, std::vector<Ref<UICanvas>>{});
  Play(0.7);

  in->ShowPopupToSwitch();
  in->MoveCenterToLeft();
  // A page destroyed in mid-slide can't finish it, yet the back key must come free.
  in->GetObject()->Destroy();
  Play(0.1);
  EXPECT_FALSE(m_Root->IsHoldBackkey);
}

TEST_F(ScreenTest, EveryTemplateOpensAndCloses) {
  int count = 0;
  for (int id = 0; id < int(UIID::END); ++id) {
    // Ids without a prefab are passed over; the count at the end keeps the test from passing with
    // too few screens.
    if (!GUIManager::GetPrefab(static_cast<UIID>(id))) continue;
    UICanvas* screen = m_Root->GetUICanvasByID(id);
    ASSERT_TRUE(screen) << id;
    // Asking twice must give the same screen, not a second copy.
    EXPECT_EQ(m_Root->GetUICanvasByID(id), screen) << id;
    m_Root->ShowUIPopup(screen, false);
    Play(0.3);
    EXPECT_TRUE(screen->IsActive()) << screen->Name();
    // Closes without a movement, so the next screen doesn't open into the end of this one.
    m_Root->HideUIPopupImmediate(screen);
    ++count;
  }
  EXPECT_GE(count, 88);
}

TEST(Screens, ResolutionIsLimitedByRows) {
  // More than 1080 rows are cut to 1080, and the width follows in proportion and is rounded: 1440
  // * 1080 / 3040 is 511.6, which gives 512. A size already at the limit stays as it is.
  EXPECT_EQ(GUIManager::LimitResolution(1440, 3040), std::pair(512, 1080));
  EXPECT_EQ(GUIManager::LimitResolution(1080, 1920), std::pair(608, 1080));
  EXPECT_EQ(GUIManager::LimitResolution(608, 1080), std::pair(608, 1080));
}

}
