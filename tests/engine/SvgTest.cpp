/*
 * Draws small SVG pieces into a Sheet and compares single pixels with colours worked out by hand.
 * DrawnAt puts a piece inside a drawing of ten by ten units, so at scale 1 a pixel is one unit and
 * at scale 10 a tenth. Colours are 0xAARRGGBB with red, green and blue already multiplied by the
 * alpha. The tests go from shapes and path commands over strokes, edges and gradients to damaged
 * input.
 */
#include "engine/Svg.h"

#include <gtest/gtest.h>

#include "engine/Log.h"
#include "engine/Sheet.h"

namespace {

// One pixel of a drawing that is ten pixels wide and high, drawn at `scale`.
uint32_t DrawnAt(const std::string& inside, int x, int y, int scale = 1) {
  Sheet sheet;
  // Also demands that the drawing succeeds, which holds for the damaged pieces further down as
  // well.
  EXPECT_TRUE(DrawSvg("<svg width='10' height='10'>" + inside + "</svg>", 10 * scale, 10 * scale, sheet));
  return sheet.Pixels()[size_t(y * sheet.Width() + x)];
}

TEST(Svg, EachShapeCoversItsPlace) {
  constexpr uint32_t kRed = 0xffff0000, kNone = 0;
  struct Case {
    const char* shape;
    int x, y;
    uint32_t color;
  };
  // The points lie where a wrong reading shows. In 8.5.5 the second number starts at the second
  // point: v8.5 ends at y 7.5 and only v.5 reaches 8, so row 7 is full. In 0010 the two flags are
  // one digit each and leave 10 as the x. The turned rect lands on x 3 to 5 and y 5 to 10. The
  // group that closes itself must not pass its blue on to the rect after it.
  const Case cases[] = {
      {"<rect x='2' y='2' width='4' height='4' fill='#f00'/>", 5, 5, kRed},
      {"<rect x='2' y='2' width='4' height='4' fill='#f00'/>", 6, 5, kNone},
      {"<rect width='10' height='10' rx='5' fill='#ff0000'/>", 0, 0, kNone},
      {"<circle cx='5' cy='5' r='4' fill='#f00'/>", 7, 5, kRed},
      {"<circle cx='5' cy='5' r='4' fill='#f00'/>", 1, 1, kNone},
      {"<ellipse cx='5' cy='5' rx='5' ry='2' fill='#f00'/>", 1, 5, kRed},
      {"<polygon points='0,0 10,0 0,10' fill='#f00'/>", 2, 6, kRed},
      {"<polygon points='0,0 10,0 0,10' fill='#f00'/>", 6, 6, kNone},
      {"<line x1='0' y1='5' x2='10' y2='5' stroke='#f00' stroke-width='2'/>", 3, 4, kRed},
      // Numbers without blanks, and lines that go on without a letter.
      {"<path d='M1-1h8v8.5.5H1z' fill='#f00'/>", 8, 7, kRed},
      {"<path d='m2 2 6 0 0 6-6 0z' fill='#f00'/>", 7, 7, kRed},
      // Half a disc, above and below its line.
      {"<path d='M0 5A5 5 0 0 1 10 5z' fill='#f00'/>", 5, 2, kRed},
      {"<path d='M0 5A5 5 0 0 1 10 5z' fill='#f00'/>", 5, 7, kNone},
      {"<path d='M0 5a5 5 0 0010 0z' fill='#f00'/>", 5, 7, kRed},
      {"<path d='M0 0Q10 0 10 10L0 10z' fill='#f00'/>", 8, 5, kRed},
      {"<path d='M0 5C0 0 5 0 5 5S10 10 10 5V10H0z' fill='#f00'/>", 2, 3, kRed},
      // A hole, by its way round or by the rule.
      {"<path d='M0 0H10V10H0zM3 3V7H7V3z' fill='#f00'/>", 5, 5, kNone},
      {"<path d='M0 0H10V10H0zM3 3H7V7H3z' fill='#f00'/>", 5, 5, kRed},
      {"<path d='M0 0H10V10H0zM3 3H7V7H3z' fill='#f00' fill-rule='evenodd'/>", 5, 5, kNone},
      {"<g transform='translate(5 5) rotate(90)'><rect width='5' height='2' fill='#f00'/></g>", 3, 8, kRed},
      {"<g fill='#f00'><g fill='#00f'/><rect width='5' height='5'/></g>", 1, 1, kRed},
      {"<!-- <rect/> --><g fill='#00f'></g><rect width='5' height='5' fill='#f00'/>", 1, 1, kRed}};
  for (const Case& each : cases) EXPECT_EQ(DrawnAt(each.shape, each.x, each.y), each.color) << each.shape;
}

TEST(Svg, ALineHasItsCornersEndsAndDashes) {
  // The line is two units wide and turns at (2, 3), so its outer corner is (1, 2). At scale 10 a
  // pixel such as (11, 21) has its centre at (1.15, 2.15).
  const auto isInked = [](const std::string& how, int x, int y) {
    const std::string corner = "<path d='M2 8V3H6' fill='none' stroke='#fff' stroke-width='2' " + how + "/>";
    return DrawnAt(corner, x, y, 10) >> 24 > 128;
  };
  EXPECT_TRUE(isInked("", 11, 21));
  // The point is 1.2 units from the turn, outside the round corner's radius of 1. The next one, at
  // 0.85, is inside it but beyond the straight cut of a bevel.
  EXPECT_FALSE(isInked("stroke-linejoin='round'", 11, 21));
  EXPECT_TRUE(isInked("stroke-linejoin='round'", 13, 24));
  EXPECT_FALSE(isInked("stroke-linejoin='bevel'", 13, 24));
  // The line ends at x = 6. A cap adds one unit, so 6.55 is inked with either, and 6.95 near the
  // edge with the square one alone.
  EXPECT_FALSE(isInked("", 65, 30));
  EXPECT_TRUE(isInked("stroke-linecap='round'", 65, 30));
  EXPECT_FALSE(isInked("stroke-linecap='round'", 69, 21));
  EXPECT_TRUE(isInked("stroke-linecap='square'", 69, 21));
  // Dashes are counted from the start at y = 8 upwards: ink down to 6, then a gap to 5.
  EXPECT_TRUE(isInked("stroke-dasharray='2 1'", 20, 65));
  EXPECT_FALSE(isInked("stroke-dasharray='2 1'", 20, 55));
}

TEST(Svg, EdgesAreSmoothAndColoursMix) {
  // The edge runs through the middle of the pixel, which is half covered. In the corner it is a
  // quarter, and white shrinks with its alpha in all four channels.
  EXPECT_EQ(DrawnAt("<rect x='2.5' y='2.5' width='5' height='5' fill='#fff'/>", 2, 5), 0x80808080);
  EXPECT_EQ(DrawnAt("<rect x='2.5' y='2.5' width='5' height='5' fill='#fff'/>", 2, 2), 0x40404040);
  const std::string ground = "<rect width='10' height='10' fill='#f00'/>", half = "<rect width='10' height='10' ";
  EXPECT_EQ(DrawnAt(ground + half + "fill='#00f' opacity='.5'/>", 5, 5), 0xff80007f);
  const std::string fading =
      "<linearGradient id='a'><stop offset='0' stop-color='#f00'/>"
      "<stop offset='100%' stop-color='#00f' stop-opacity='0'/></linearGradient>";
  EXPECT_EQ(DrawnAt(fading + half + "fill='url(#a)'/>", 0, 5), 0xffff0000);
  const uint32_t late = DrawnAt(fading + half + "fill='url(#a)'/>", 9, 5);
  EXPECT_LT(late >> 24, 40u);
  // Even where the gradient is almost clear, its colour has moved on from red to blue.
  EXPECT_GT(late & 255, late >> 16 & 255);
}

TEST(Svg, ADamagedDrawingEndsSomewhere) {
  // Nothing is asked about the colour. Drawing has to come to an end, also with dashes of no
  // length, numbers out of range and text that breaks off.
  for (const char* shape :
       {"<path d='M1e999 nan 1 1L'/>", "<path d='x'/><path d='M1 1A'/><path d='ZL5 5'/>", "<circle r='1e30'/>",
        "<circle r='3' stroke='#fff' stroke-dasharray='0 0'/>", "</g></g><rect width='-5'",
        "<rect transform='rotate(' width='9' height='9'/>", "<stop/><path d", "<path d='M0 0"})
    DrawnAt(shape, 0, 0);
  Sheet sheet;
  // Without a size or without any svg there is nothing to draw, and the caller is told so.
  EXPECT_FALSE(DrawSvg("<svg/>", 10, 10, sheet));
  EXPECT_FALSE(DrawSvg("", 10, 10, sheet));
  DrawnAt("<rect width='9' height='9' fill='crimson'/>", 0, 0);
  EXPECT_TRUE(Log::Has("\"crimson\" for a colour"));
}

}
