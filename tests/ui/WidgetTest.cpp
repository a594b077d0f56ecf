/*
 * Builds small widget trees from JSON and measures what the widgets make of them. The fixture
 * opens the engine without a window and puts one canvas there; Make registers the JSON as a
 * template and creates it below that canvas. Sizes and positions are mostly worked out in a frame,
 * so the layout tests change something, call App::Step and only then compare. Tabs and filled
 * lists are checked without a step, as they have to answer at once.
 */
#include <gtest/gtest.h>

#include "engine/App.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/Widgets.h"

namespace {

class WidgetTest : public testing::Test {
 protected:
  // The engine has to be open before an object is made, and each test gets a new canvas.
  void SetUp() override {
    App::Open({.hasWindow = false});
    m_Canvas = Object::Make("Canvas");
    m_Canvas->Add<Canvas>();
  }
  void TearDown() override { App::Close(); }

  // The root is known as "Widget", which is why the JSON of a progress bar can name its own root
  // as the full bar. A parse error is only an EXPECT, because gtest's ASSERT can't be used in a
  // function that returns a value.
  Object* Make(const char* json) {
    Data node;
    EXPECT_TRUE(Data::Parse(json, node));
    Templates::Add("Widget", node);
    return Template("Widget").Make(m_Canvas);
  }

  Object* m_Canvas = nullptr;
};

TEST_F(WidgetTest, ProgressFollowsWithinAFrame) {
  auto* bar =
      Make(R"({"rect": [0, 0, 400, 40], "UIProgressBar": {"m_FullProgressBar": "Widget", "m_ProgressBar": "Fill"},
                       "children": [{"name": "Fill", "rect": [0, 0, 10, 30]}]})")
          ->Get<UIProgressBar>();
  // A quarter of the full bar's 400 is 100; 1.5 is held at the full 400. The height of 30 has to
  // stay as it was.
  for (const auto& [progress, width] : {std::pair(0.25, 100.0), std::pair(1.5, 400.0)}) {
    bar->SetProgress(progress);
    App::Step(false);
    EXPECT_DOUBLE_EQ(bar->m_ProgressBar->Size().x, width);
    EXPECT_DOUBLE_EQ(bar->m_ProgressBar->Size().y, 30);
  }
}

// "Gone" names no child, and there is nothing to measure: the test passes if making the bar and
// one frame come through.
TEST_F(WidgetTest, ARenamedPartIsSkipped) {
  Make(R"({"rect": [0, 0, 400, 40], "UIProgressBar": {"m_FullProgressBar": "Widget", "m_ProgressBar": "Gone"}})");
  App::Step(false);
}

TEST_F(WidgetTest, GridsTakeAnySizeAndHoldOthers) {
  // Two cells of 300.7 don't fit into a width of 400, so the three children stand in one column.
  // Child A is a grid itself, with zero columns, and must not upset the outer one.
  Object* grid = Make(R"({"rect": [0.1, 0.3, 400, 10], "Grid": {"Cell": [300.7, 96.2], "Gap": [0, 0.7]}, "children": [
    {"name": "A", "rect": [0, 0, 100, 50], "Grid": {"Cell": [10, 50], "Columns": 0}, "children": [{"name": "Only"}]},
    {"name": "B", "rect": [0, 0, 100, 50]}, {"name": "C", "rect": [0, 0, 100, 50]}]})");
  App::Step(false);
  // 3 * 96.2 + 2 * 0.7 = 290, in place of the 10 from the JSON. From row to row it is 96.2 + 0.7 =
  // 96.9, downwards, so y falls.
  EXPECT_NEAR(grid->Get<Rect>()->Size().y, 3 * 96.2 + 2 * 0.7, 1e-6);
  const auto& rows = grid->Children();
  for (int i = 1; i < 3; ++i)
    EXPECT_NEAR(rows[size_t(i)]->LocalPosition().y, rows[size_t(i) - 1]->LocalPosition().y - 96.9, 1e-6);
}

TEST_F(WidgetTest, AColumnIsAsHighAsItsRowsUntilItsListScrolls) {
  Object* column =
      Make(R"({"rect": [0, 0, 500, 10], "Column": {"Gap": 10, "Top": 30, "Bottom": 20, "Highest": 700}, "children": [
    {"name": "Title", "rect": [0, 0, 90, 90], "anchor": "top"},
    {"name": "Message", "rect": [0, 0, 300, 10], "Text": {"Size": 40, "IsShrunkToFit": false, "Value": "a"}},
    {"name": "List", "rect": [0, 0, 400, 10], "ScrollList": {"m_Content": "Rows"}, "children": [
      {"name": "Rows", "rect": [0, 0, 400, 10], "anchor": "top", "Column": {"Gap": 0}, "children": [
        {"name": "Low", "rect": [0, 0, 400, 50]}, {"name": "High", "rect": [0, 0, 400, 250]}]}]},
    {"name": "Button", "rect": [0, 0, 300, 100]}]})");
  const auto heightOf = [column](const char* name) { return column->Find(name)->Get<Rect>()->Size().y; };
  const auto topOf = [column](const char* name) {
    const Object* row = column->Find(name);
    // Distance from the column's upper edge down to the row's upper edge; y grows upwards, so a
    // row that sticks out above gives a negative number.
    return column->Get<Rect>()->High().y - row->LocalPosition().y - row->Get<Rect>()->High().y;
  };
  App::Step(false);
  // The height of one line depends on the font, so it is measured here and the other numbers build
  // on it.
  const double line = heightOf("Message");
  EXPECT_GT(line, 30);
  // Top, message, gap, list, gap, button, bottom. The list counts with the 50 + 250 of its rows,
  // not with its own 10.
  EXPECT_NEAR(column->Get<Rect>()->Size().y, 30 + line + 10 + 300 + 10 + 100 + 20, 1e-6);
  EXPECT_NEAR(topOf("Message"), 30, 1e-6);
  EXPECT_NEAR(topOf("List"), 30 + line + 10, 1e-6);
  // The title has an anchor, so it is no row and adds no height: its middle sits on the column's
  // upper edge, with half of its 90 above.
  EXPECT_NEAR(topOf("Title"), -45, 1e-6);

  column->Find("Message")->Get<Text>()->Set("one word and another and many more of them");
  column->Find("High")->Get<Rect>()->SetSize({400, 950});
  App::Step(false);
  EXPECT_GT(heightOf("Message"), 2 * line);
  // The rows now need 50 + 950 = 1000, but "Highest" stops the column at 700. The content keeps
  // its 1000, and the button still ends 20 above the bottom, so it is the list that has to give
  // way.
  EXPECT_NEAR(column->Get<Rect>()->Size().y, 700, 1e-6);
  EXPECT_NEAR(heightOf("Rows"), 1000, 1e-6);
  EXPECT_NEAR(topOf("Button"), 700 - 20 - 100, 1e-6);

  column->Find("List")->SetActive(false);
  App::Step(false);
  // A hidden row takes its gap along: only the one gap after the message is left above the button.
  EXPECT_NEAR(topOf("Button"), 30 + heightOf("Message") + 10, 1e-6);
}

TEST_F(WidgetTest, OneTabIsChosenWithItsPage) {
  Object* screen = Make(R"({"rect": [0, 0, 400, 400], "children": [
    {"name": "Row", "rect": [0, 0, 400, 100], "Tabs": {"m_Pages": ["First", "Second"]}, "children": [
      {"name": "A", "base": "Tab"}, {"name": "B", "base": "Tab"}]},
    {"name": "First", "rect": [0, 0, 9, 9]}, {"name": "Second", "rect": [0, 0, 9, 9]}]})");
  const auto pages = [screen] {
    return std::pair(screen->Find("First")->IsActive(), screen->Find("Second")->IsActive());
  };
  auto* tabs = screen->Find("Row")->Get<Tabs>();
  // The first tab is chosen from the start, before any press or frame.
  EXPECT_EQ(pages(), std::pair(true, false));
  tabs->GetObject()->Children()[1]->Get<Button>()->Press();
  EXPECT_EQ(pages(), std::pair(false, true));
  EXPECT_EQ(tabs->Chosen, 1);
  EXPECT_TRUE(screen->Find("B")->Find("Chosen")->IsActive());
  EXPECT_FALSE(screen->Find("A")->Find("Chosen")->IsActive());
}

TEST_F(WidgetTest, ScrollContentStandsRowBelowRow) {
  Object* list = Make(R"({"rect": [0, 0, 400, 40], "UIScrollContent": {"m_ContentHeight": 100},
                          "children": [{"name": "A"}, {"name": "Fixed", "position": [7, 7]}, {"name": "B"}, {"name": "C"}]})");
  auto* content = list->Get<UIScrollContent>();
  content->AddIgnoreList(list->Find("Fixed"));
  // Moves the ignored child behind the others, so that indexes 0 to 2 are A, B and C in the checks
  // below.
  list->Find("Fixed")->SetSiblingIndex(3);
  const auto check = [&](std::vector<double> rows, double height) {
    App::Step(false);
    for (size_t i = 0; i < rows.size(); ++i) EXPECT_DOUBLE_EQ(list->Children()[i]->LocalPosition().y, rows[i]);
    EXPECT_DOUBLE_EQ(list->Get<Rect>()->Size().y, height);
    EXPECT_EQ(list->Find("Fixed")->LocalPosition(), Vec2(7, 7));
  };
  // Middles of rows that are 100 high. The height is 3 * 100 + 75; the same 75 comes on top in the
  // other checks.
  check({-50, -150, -250}, 375);
  content->m_SkipHeight = {30, 40};
  // The skip heights replace the 100 from a row to the next: -50 - 30 = -80, then -80 - 40 = -120.
  // The last row keeps its 100, so 30 + 40 + 100 + 75 = 245.
  check({-50, -80, -120}, 245);
  content->IsReverse = true;
  // In reverse the last child stands on top, and the skip heights, although still set, don't
  // count.
  check({-250, -150, -50}, 375);

  // A leaves the list by a change of parent and is destroyed as a child of the canvas; the content
  // has to follow with two rows, 200 + 75.
  list->Children()[0]->SetParent(m_Canvas);
  m_Canvas->Find("A")->Destroy();
  check({-150, -50}, 275);
}

TEST_F(WidgetTest, ListsGrowAndHideTheRest) {
  Object* list = Make(R"({"rect": [0, 0, 400, 40], "children": [{"name": "Row", "rect": [0, 0, 9, 9], "Text": {}}]})");
  std::vector<Ref<Text>> rows;
  const Ref<Text> sample = list->Find("Row")->Get<Text>();
  // Joins the texts of the active rows in child order, so a row that is left over or out of place
  // shows in the string.
  const auto shown = [&](size_t count) {
    FillList(rows, sample, count, [](Text& row, int i) { row.Set(std::to_string(i)); });
    std::string all;
    for (const Object* row : list->Children())
      if (row->IsActive()) all += row->Get<Text>()->Value;
    return all;
  };
  EXPECT_EQ(shown(3), "012");
  EXPECT_EQ(shown(1), "0");
  EXPECT_EQ(shown(4), "0123");
  // The sample and four rows: those hidden by the call for one row were used again by the call for
  // four.
  EXPECT_EQ(list->Children().size(), 5);
}

}
