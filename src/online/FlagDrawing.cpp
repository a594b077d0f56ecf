/*
 * Turns a line of words into SVG text. The first word says which way the stripes run, and the
 * others are sorted by length into stripes and figures. Stripes are written first and figures
 * after them in the order of the line, because SVG paints later elements over earlier ones. The
 * helpers return complete elements on one canvas, so they can be joined and nested, as Union does
 * with its crosses.
 */
#include "online/FlagDrawing.h"

#include <cmath>
#include <sstream>
#include <vector>

#include "core/Format.h"

namespace {

constexpr double kWidth = 96, kHeight = 64;

struct Figure {
  std::string kind, color;
  std::vector<double> numbers;

  explicit Figure(const std::string& text) {
    std::istringstream parts(text);
    std::getline(parts, kind, ':');
    std::getline(parts, color, ':');
    for (std::string number; std::getline(parts, number, ':');) numbers.push_back(std::atof(number.c_str()));
    // DrawFigure may read up to n[3], so there are always four numbers: "disc:d00:48:32:18" gives
    // 48, 32, 18 and 0.
    numbers.resize(4);
  }
};

std::string Box(const std::string& color, double x, double y, double width, double height) {
  return Format("<rect x=\"{0}\" y=\"{1}\" width=\"{2}\" height=\"{3}\" fill=\"#{4}\"/>", x, y, width, height, color);
}

std::string Outline(const std::string& color, std::initializer_list<std::pair<double, double>> points) {
  std::string list;
  for (const auto& [x, y] : points) list += Format("{0},{1} ", x, y);
  return Format("<polygon points=\"{0}\" fill=\"#{1}\"/>", list, color);
}

// x and y are the middle of the bars: with 48, 32 and a width of 20, the upright runs from 38 to
// 58 and the level one from 22 to 42.
std::string Cross(const std::string& color, double x, double y, double width) {
  return Box(color, x - width / 2, 0, width, kHeight) + Box(color, 0, y - width / 2, kWidth, width);
}

std::string Band(const std::string& color, double width) {
  // The width is measured along the upper and lower edges; y is scaled so that the band's sides
  // run parallel to the diagonal. A width of 12 gives a y of 8.
  const double x = width, y = width * kHeight / kWidth;
  return Outline(color, {{0, kHeight}, {0, kHeight - y}, {kWidth - x, 0}, {kWidth, 0}, {kWidth, y}, {x, kHeight}});
}

std::string Saltire(const std::string& color, double width) {
  const double x = width, y = width * kHeight / kWidth;
  return Band(color, width) +
         Outline(color, {{0, 0}, {x, 0}, {kWidth, kHeight - y}, {kWidth, kHeight}, {kWidth - x, kHeight}, {0, y}});
}

std::string Star(const std::string& color, double x, double y, double radius) {
  std::string list;
  for (int i = 0; i < 10; ++i) {
    // Ten corners 36 degrees apart alternate between the tips and the notches: a radius of 10 has
    // its notches at 4. Subtracting the cosine puts the first tip on top, as y runs downwards.
    const double angle = i * M_PI / 5, reach = i % 2 ? radius * 0.4 : radius;
    list += Format("{0},{1} ", x + reach * std::sin(angle), y - reach * std::cos(angle));
  }
  return Format("<polygon points=\"{0}\" fill=\"#{1}\"/>", list, color);
}

std::string Moon(const std::string& color, double x, double y, double radius) {
  // Two arcs share these tips, the second with 0.8 of the radius, which leaves a crescent open to
  // the right. For a radius of 10 the tips lie 7 to the right and 7.2 above and below, just about
  // on the circle.
  const double right = x + radius * 0.7, high = radius * 0.72;
  return Format("<path d=\"M{0} {1}A{2} {2} 0 1 0 {0} {3}A{4} {4} 0 1 1 {0} {1}z\" fill=\"#{5}\"/>", right, y - high,
                radius, y + high, radius * 0.8, color);
}

std::string Union() {
  // Drawn at full size and halved by the group. Each white shape lies beneath a narrower red one
  // and so shows as its rim.
  return "<g transform=\"scale(0.5)\">" + Box("026", 0, 0, kWidth, kHeight) + Saltire("fff", 11) + Saltire("c12", 4) +
         Cross("fff", 48, 32, 20) + Cross("c12", 48, 32, 12) + "</g>";
}

std::string DrawFigure(const Figure& figure) {
  const auto& [kind, color, n] = figure;
  if (kind == "box") return Box(color, n[0], n[1], n[2], n[3]);
  if (kind == "disc") return Format("<circle cx=\"{0}\" cy=\"{1}\" r=\"{2}\" fill=\"#{3}\"/>", n[0], n[1], n[2], color);
  if (kind == "star") return Star(color, n[0], n[1], n[2]);
  if (kind == "moon") return Moon(color, n[0], n[1], n[2]);
  if (kind == "cross") return Cross(color, n[0], n[1], n[2]);
  if (kind == "saltire") return Saltire(color, n[0]);
  if (kind == "band") return Band(color, n[0]);
  if (kind == "hoist") return Outline(color, {{0, 0}, {n[0], kHeight / 2}, {0, kHeight}});
  return kind == "union" ? Union() : "";
}

}

std::string DrawFlag(std::string_view line) {
  std::istringstream words{std::string(line)};
  std::string way, word, figures;
  std::vector<std::string> stripes;
  words >> way;
  // Three characters make a word a stripe, so a six-digit colour works only inside a figure.
  while (words >> word)
    if (word.size() == 3)
      stripes.push_back(word);
    else
      figures += DrawFigure(Figure(word));
  std::string svg = "<svg width=\"96\" height=\"64\">";
  const double count = double(stripes.size());
  for (size_t i = 0; i < stripes.size(); ++i) {
    // Three stripes start at 0, 1/3 and 2/3 and reach to the far edge, each painted over the last.
    // Without stripes the loop doesn't run, so nothing is divided by a count of 0.
    const double from = double(i) / count, to = 1 - from; // each covers the rest: no seams between them
    svg += way == "h" ? Box(stripes[i], 0, from * kHeight, kWidth, to * kHeight)
                      : Box(stripes[i], from * kWidth, 0, to * kWidth, kHeight);
  }
  return svg + figures + "</svg>";
}
