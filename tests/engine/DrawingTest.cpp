/*
 * Renders small scenes without a window and checks single pixels, then the atlas, scrolling lists
 * and the checker of drawings. Each test opens the App afresh with a root canvas. Objects go under
 * that canvas or straight into the world, and PixelAt runs one frame, paints it and reads a colour
 * back as 0xAARRGGBB. So each reading also moves the engine on by a frame.
 */
#include <gtest/gtest.h>

#include "engine/App.h"
#include "engine/Controls.h"
#include "engine/Log.h"
#include "engine/Painter.h"

namespace {

class DrawingTest : public testing::Test {
 protected:
  void SetUp() override {
    // The canvas is 1080 units wide, so with 54 pixels one pixel spans 20 units, and the 540 units
    // of AddBox fill columns 0 to 26.
    App::Open({.hasWindow = false, .width = 54, .height = 96});
    m_Canvas = Object::Make("Canvas");
    m_Canvas->Add<Rect>();
    m_Canvas->Add<Canvas>();
  }
  void TearDown() override { App::Close(); }

  // A plain box over the left half of the view, in canvas units.
  Image& AddBox(Color color) {
    Object* object = Object::Make("Box", m_Canvas);
    Rect* rect = object->Add<Rect>();
    rect->SetSize({540, 1920});
    rect->SetAnchoredPosition({-270, 0});
    Image& image = *object->Add<Image>();
    image.IsPlain = true;
    image.Tint = color;
    return image;
  }

  uint32_t PixelAt(int x, int y) {
    App::Step();
    Painter::Get().Paint();
    const Batches& picture = Painter::Get().Picture();
    std::vector<uint32_t> pixels(size_t(picture.Width()) * size_t(picture.Height()));
    picture.Rasterise(pixels.data(), picture.Width());
    return pixels[size_t(y * picture.Width() + x)];
  }

  Object* m_Canvas = nullptr;
};

TEST_F(DrawingTest, PaintCoversAndMixes) {
  AddBox({1, 0, 0, 1});
  EXPECT_EQ(PixelAt(10, 50), 0xffff0000u);
  EXPECT_EQ(PixelAt(40, 50), 0xff000000u);
  // Half blue over full red leaves about 127 of each. The later box has to be painted over the
  // earlier one.
  AddBox({0, 0, 1, 0.5f});
  const uint32_t mixed = PixelAt(10, 50);
  EXPECT_NEAR(int(mixed >> 16 & 255), 127, 2);
  EXPECT_NEAR(int(mixed & 255), 127, 2);
  // Columns 26 and 27 lie on either side of the box's edge, which shows an error of a single
  // pixel.
  EXPECT_EQ(PixelAt(26, 50), mixed);
  EXPECT_EQ(PixelAt(27, 50), 0xff000000u);
}

TEST_F(DrawingTest, LightAddsUpToWhiteAndNoFurther) {
  Object* object = Object::Make("Light");
  Sprite* light = object->Add<Sprite>();
  light->Image = ::Picture("LightSpot");
  light->IsGlowing = true;
  light->Size = {10, 10};
  light->Tint = {0.75f, 0.5f, 0.25f, 1};
  const uint32_t once = PixelAt(27, 48);
  EXPECT_NEAR(int(once >> 16 & 255), 191, 6);
  // Four lights now lie on one spot. Red would reach 4 * 0.75 = 3 and has to stop at 255 instead
  // of wrapping round, while blue just gets to 4 * 0.25 = 1.
  for (int i = 0; i < 3; ++i) Object::Copy(*object);
  const uint32_t often = PixelAt(27, 48);
  EXPECT_EQ(often >> 16 & 255, 255u);
  EXPECT_NEAR(int(often & 255), 255, 8);
}

TEST_F(DrawingTest, AFullAtlasIsEmptiedAndThePictureStaysTheSame) {
  Atlas::Clear();
  Sprite* sprite = Object::Make("Light")->Add<Sprite>();
  sprite->Image = ::Picture("LightSpot");
  sprite->Size = {10, 10};
  const uint32_t before = PixelAt(27, 48);
  const std::vector<uint32_t> large(2000 * 2000);
  // Enough large pictures to overflow the atlas. The sprite's picture is lost with the rest and
  // has to be added again while painting, or the pixel would change.
  for (int i = 0; i < 11; ++i) Atlas::Add(large.data(), 2000, 2000);
  EXPECT_EQ(PixelAt(27, 48), before);
  EXPECT_EQ(Atlas::Pages().size(), 1u);
}

TEST_F(DrawingTest, AHalfFullAtlasIsEmptiedForANewScene) {
  Atlas::Clear();
  const std::vector<uint32_t> large(2000 * 2000);
  for (int i = 0; i < 6; ++i) Atlas::Add(large.data(), 2000, 2000);
  // Painting alone must not empty an atlas that still has room. The change of scene below does
  // that.
  PixelAt(27, 48);
  EXPECT_GE(Atlas::Pages().size(), 6u);
  Templates::Add("scenes/Empty", Data::Table{});
  Scene::Load("Empty");
  for (int i = 0; i < 5; ++i) App::Step();
  EXPECT_LE(Atlas::Pages().size(), 1u);
}

TEST_F(DrawingTest, AListThatIsClosedWhileHeldSettlesWhenItIsBack) {
  Object* object = Object::Make("List", m_Canvas);
  object->Add<Rect>()->SetSize({500, 500});
  Object* content = Object::Make("Content", object);
  content->Add<Rect>()->SetSize({500, 900});
  ScrollList& list = *object->Add<ScrollList>();
  list.m_Content = content;
  App::Step();
  const Vec2 atRest = content->LocalPosition();
  list.TouchBegan({0, 0});
  list.TouchMoved({0, -3});
  App::Step();
  EXPECT_LT(content->LocalPosition().y, atRest.y - 50);
  // No end of the touch is sent, so switching the object off has to let go of the content.
  // Otherwise it would stay pulled down after the 120 steps.
  object->SetActive(false);
  object->SetActive(true);
  for (int i = 0; i < 120; ++i) App::Step();
  EXPECT_NEAR(content->LocalPosition().y, atRest.y, 0.01);
}

TEST_F(DrawingTest, AListThatGrowsStaysAtItsTop) {
  Object* object = Object::Make("List", m_Canvas);
  object->Add<Rect>()->SetSize({500, 500});
  Object* content = Object::Make("Content", object);
  Rect& rows = *content->Add<Rect>();
  // Anchors and pivot at the top edge keep the rows' upper end in place when the list grows from
  // 500 to 900.
  rows.AnchorMin = {0, 1}, rows.AnchorMax = {1, 1}, rows.Pivot = {0.5, 1};
  rows.SetSize({500, 2000});
  ScrollList& list = *object->Add<ScrollList>();
  list.m_Content = content;
  App::Step();
  object->Get<Rect>()->SetSize({500, 900});
  App::Step();
  EXPECT_NEAR(list.Share(), 0, 0.001);
}

TEST_F(DrawingTest, ADamagedDrawingIsToldWithItsLine) {
  // Pairs of a drawing and its expected mistake, empty for a sound one. The first has a > inside a
  // comment and inside quotes, and neither may end an element.
  const std::pair<const char*, const char*> cases[] = {
      {"<svg width='9'>\n<!-- > --><path d=\"a>b\"/>\n<g id='x'></g></svg>", ""},
      {"<svg>\n<!-- <g/></svg>", "line 2: a comment without an end"},
      {"<svg>\n<path d=\"M0 0/></svg>", "line 2: an element without an end"},
      {"<svg><g></svg>", "line 1: </svg> closes <g>"},
      {"<svg><g></g>", "<svg> isn't closed"},
      {"", "it has no <svg>"}};
  for (const auto& [svg, mistake] : cases) EXPECT_EQ(::Picture::MistakeIn(svg), mistake) << svg;
}

TEST_F(DrawingTest, AMissingPictureIsLoggedOnceAndShownAsAPlaceholder) {
  Sprite* sprite = Object::Make("Ship")->Add<Sprite>();
  sprite->Image = ::Picture("no-such-ship");
  sprite->Size = {5, 5};
  EXPECT_FALSE(sprite->Image);
  EXPECT_NE(PixelAt(27, 48), 0xff000000u);
  // A second painted frame, which must not log the missing picture again.
  PixelAt(27, 48);
  EXPECT_EQ(std::ranges::count_if(Log::Lines(),
                                  [](const std::string& line) { return line.find("no-such-ship") != line.npos; }),
            1);
}

}
