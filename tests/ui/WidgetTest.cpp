#include <gtest/gtest.h>

#include "engine/App.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/Widgets.h"

namespace {

class WidgetTest : public testing::Test {
 protected:
  void SetUp() override {
    App::Open({.hasWindow = false});
    m_Canvas = Object::Make("Canvas");
    m_Canvas->Add<Canvas>();
  }
  void TearDown() override { App::Close(); }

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
  for (const auto& [progress, width] : {std::pair(0.25, 100.0), std::pair(1.5, 400.0)}) {
    bar->SetProgress(progress);
    App::Step(false);
    EXPECT_DOUBLE_EQ(bar->m_ProgressBar->Size().x, width);
    EXPECT_DOUBLE_EQ(bar->m_ProgressBar->Size().y, 30);
  }
}

TEST_F(WidgetTest, ScrollContentStandsRowBelowRow) {
  Object* list = Make(R"({"rect": [0, 0, 400, 40], "UIScrollContent": {"m_ContentHeight": 100},
                          "children": [{"name": "A"}, {"name": "Fixed", "position": [7, 7]}, {"name": "B"}, {"name": "C"}]})");
  auto* content = list->Get<UIScrollContent>();
  content->AddIgnoreList(list->Find("Fixed"));
  list->Find("Fixed")->SetSiblingIndex(3);
  const auto check = [&](std::vector<double> rows, double height) {
    App::Step(false);
    for (size_t i = 0; i < rows.size(); ++i) EXPECT_DOUBLE_EQ(list->Children()[i]->LocalPosition().y, rows[i]);
    EXPECT_DOUBLE_EQ(list->Get<Rect>()->Size().y, height);
    EXPECT_EQ(list->Find("Fixed")->LocalPosition(), Vec2(7, 7));
  };
  check({-50, -150, -250}, 375);
  content->m_SkipHeight = {30, 40};
  check({-50, -80, -120}, 245);
  content->IsReverse = true;
  check({-250, -150, -50}, 375);

  list->Children()[0]->SetParent(m_Canvas);
  m_Canvas->Find("A")->Destroy();
  check({-150, -50}, 275);
}

TEST_F(WidgetTest, ListsGrowAndHideTheRest) {
  Object* list = Make(R"({"rect": [0, 0, 400, 40], "children": [{"name": "Row", "rect": [0, 0, 9, 9], "Text": {}}]})");
  std::vector<Ref<Text>> rows;
  const Ref<Text> sample = list->Find("Row")->Get<Text>();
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
  EXPECT_EQ(list->Children().size(), 5);
}

}
