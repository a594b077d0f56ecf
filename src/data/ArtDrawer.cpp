/*
 * Turns lists of shapes into the text of an SVG picture. Add places each shape and hands it to the
 * painter for its finish, which appends to m_Body, so the order of calls is the order of painting.
 * Solid shapes also go into m_Silhouette, which Finish lays under the body as an outline, and
 * plates into m_Plates, whose heights tell later shapes what they lie on. AddCoat and AddScars
 * work on those plates and so come after Add; AddCoat also needs the reach that Measure has
 * gathered. Finish only puts the collected text together and changes nothing.
 */
#include "data/ArtDrawer.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <map>
#include <optional>

#include "engine/Data.h"

namespace {

// Drawings have y downwards. The light comes from the upper left.
constexpr Vec2 kLight{-0.5, -0.866};
constexpr Color kInk{0.05f, 0.04f, 0.12f, 1};
constexpr double kSoot = 1.7; // around a hole, in its size

Color ColorFromHex(std::string_view hex) {
  const auto channel = [&](size_t at) {
    // A channel that the text is too short for counts as full, so "#rrggbb" is opaque.
    return at + 1 < hex.size() ? std::strtol(std::string(hex.substr(at, 2)).c_str(), nullptr, 16) / 255.f : 1.f;
  };
  return {channel(1), channel(3), channel(5), channel(7)};
}

Color ColorOf(const ArtShape& shape, const Data& paint) {
  // The fill is first a name in the paint. If the paint doesn't have it, it may be a colour
  // itself; anything else becomes a glaring magenta that is easy to spot.
  const std::string& named = paint[shape.fill].Text();
  return ColorFromHex(named.empty() ? (shape.fill.starts_with("#") ? shape.fill : "#ff00ff") : named);
}

// Draws the same numbers each time, so that a picture that is drawn anew stays what it was.
class Chance {
 public:
  explicit Chance(uint32_t seed) : m_Seed(seed) {}
  double operator()(double low, double high) {
    // The product wraps at 32 bits. The lowest 8 bits repeat soonest and are dropped; the other 24
    // make a share from 0 up to, but not including, 1. Each call moves the seed on, so one draw
    // more or less changes all that follow.
    m_Seed = m_Seed * 1664525u + 1013904223u;
    return low + (high - low) * (m_Seed >> 8) / double(1 << 24);
  }

 private:
  uint32_t m_Seed;
};

// Lighter towards its own bright hue, and the brighter it is, towards white; darker towards a cool night.
Color Shade(Color color, double k) {
  if (k >= 0) {
    // The floor of 0.04 keeps black from dividing by zero. For (0.5, 0.25, 0) the brightest
    // channel is 0.5, the bright hue (1, 0.5, 0), and the target lies 0.25 of the way from there
    // to white.
    const float most = std::max({color.r, color.g, color.b, 0.04f});
    const Color bright{color.r / most, color.g / most, color.b / most, color.a};
    return Color::Lerp(color, Color::Lerp(bright, Color{1, 0.98f, 0.94f, color.a}, most * most),
                       float(std::min(k, 1.0)));
  }
  // Blue keeps the largest share and gets the largest addition, which makes the shadow cool; even
  // black turns slightly blue.
  const Color night{color.r * 0.3f + 0.02f, color.g * 0.22f + 0.01f, color.b * 0.36f + 0.08f, color.a};
  return Color::Lerp(color, night, float(std::min(-k, 1.0)));
}

// With at most one digit behind the point. Most of a drawing's text is such numbers.
std::string Short(double value) {
  // Rounds before the sign is looked at, so -0.04 becomes "0" and not "-0".
  const long tenths = std::lround(value * 10);
  char text[24] = "-";
  // The minus sign is already in the buffer: a negative number is written behind it, any other
  // over it. -3.14 gives -31 tenths and the text "-3.1"; a whole number gets no point.
  char* end = std::to_chars(text + (tenths < 0), std::end(text), std::abs(tenths) / 10).ptr;
  if (tenths % 10) *end++ = '.', *end++ = char('0' + std::abs(tenths % 10));
  return {text, end};
}
std::string Hex(Color color) {
  // Adding 0.5 rounds to the nearest step, and the clamp keeps every channel at two digits. Alpha
  // isn't written, so callers add an opacity of their own.
  const auto byte = [](float v) { return int(std::clamp(v, 0.f, 1.f) * 255 + 0.5f); };
  char text[8];
  std::snprintf(text, sizeof text, "#%02x%02x%02x", byte(color.r), byte(color.g), byte(color.b));
  return text;
}
std::string Way(const ArtPoints& points) {
  // In SVG the pairs that follow the first after an M are lines, so one letter serves the whole
  // path.
  std::string way = "M";
  for (const Vec2& p : points) {
    way += Short(p.x);
    way += ' ';
    way += Short(p.y);
    way += ' ';
  }
  return way;
}
std::string Outline(const ArtPoints& points, bool isClosed = true) {
  // The tag stays open: the caller appends the paint attributes and the closing "/>".
  return "<path d=\"" + Way(points) + (isClosed ? "Z\"" : "\"");
}
std::string Stop(double at, Color color, double alpha) {
  char text[96];
  std::snprintf(text, sizeof text, "<stop offset=\"%.2f\" stop-color=\"%s\" stop-opacity=\"%.2f\"/>", at,
                Hex(color).c_str(), alpha);
  return text;
}

std::pair<Vec2, Vec2> Bounds(const ArtPoints& points) {
  // Reads the first point unasked, so the list must not be empty.
  Vec2 low = points[0], high = points[0];
  for (const Vec2& p : points) {
    low = {std::min(low.x, p.x), std::min(low.y, p.y)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y)};
  }
  return {low, high};
}

// How far the points lie from the middle, when that is farther than before.
Vec2 Farthest(Vec2 reach, const ArtPoints& points, Vec2 middle) {
  for (const Vec2& p : points)
    reach = {std::max(reach.x, std::abs(p.x - middle.x)), std::max(reach.y, std::abs(p.y - middle.y))};
  return reach;
}

double Area(const ArtPoints& points) { // above 0 when they go round clockwise
  double area = 0;
  for (size_t i = 0; i < points.size(); ++i) {
    const Vec2 a = points[i], b = points[(i + 1) % points.size()];
    // The sum is twice the area, 2 for a unit square. That does no harm, as callers read only its
    // sign.
    area += a.x * b.y - b.x * a.y;
  }
  return area;
}

Vec2 Middle(const ArtPoints& points) {
  // The middle of the bounding box, which for a lopsided shape isn't its centre of mass.
  const auto [low, high] = Bounds(points);
  return (low + high) / 2;
}

bool Contains(const ArtPoints& points, Vec2 place) {
  bool isInside = false;
  for (size_t i = 0, j = points.size() - 1; i < points.size(); j = i++) {
    const Vec2 a = points[i], b = points[j];
    // Counts the edges that a ray to the right crosses; an odd number means inside. The first test
    // lets through only edges with ends on different sides of the ray's height, so the division
    // can't be by zero.
    if ((a.y > place.y) != (b.y > place.y) && place.x < a.x + (b.x - a.x) * (place.y - a.y) / (b.y - a.y))
      isInside = !isInside;
  }
  return isInside;
}

// A body is thick, and what lies on it is flat.
double Thickness(const ArtPoints& points, bool isOnOther) {
  const auto [low, high] = Bounds(points);
  // Goes by the narrower side: a plate of 40 by 100 is 13.6 thick as a body and 3.6 on top of
  // another.
  return std::min(high.x - low.x, high.y - low.y) * (isOnOther ? 0.09 : 0.34);
}

// Points outwards only if the outline goes round clockwise with y downwards: the top edge from (0,
// 0) to (1, 0) gives (0, -1). AddShape sees to that order.
Vec2 Normal(Vec2 a, Vec2 b) { return Vec2{b.y - a.y, a.x - b.x}.Normalized(); } // outwards

// What of the points lies in a convex area.
ArtPoints Within(const ArtPoints& area, ArtPoints points) {
  // No area means that nothing is covered. Without this line the loop would cut nothing away and
  // return all the points.
  if (area.empty()) return {};
  // Cuts the points along one edge of the area after another and keeps what lies on the inner
  // side. The area must go round clockwise, for its normals tell which side is out.
  for (size_t i = 0; i < area.size(); ++i) {
    const Vec2 normal = Normal(area[i], area[(i + 1) % area.size()]);
    ArtPoints left;
    for (size_t j = 0; j < points.size(); ++j) {
      const Vec2 a = points[j], b = points[(j + 1) % points.size()];
      const double outA = (a - area[i]).Dot(normal), outB = (b - area[i]).Dot(normal);
      if (outA <= 0) left.push_back(a);
      // The edge crosses the cut, so the crossing point is added. With distances of -2 and 6 it
      // lies at -2 / -8, a quarter of the way from a to b.
      if ((outA < 0) != (outB < 0)) left.push_back(a + (b - a) * (outA / (outA - outB)));
    }
    points = std::move(left);
  }
  return points;
}

ArtPoints Inset(const ArtPoints& points, double by) {
  const size_t n = points.size();
  ArtPoints inner(n);
  for (size_t i = 0; i < n; ++i) {
    const Vec2 before = Normal(points[(i + n - 1) % n], points[i]), after = Normal(points[i], points[(i + 1) % n]);
    // Moves a corner so that both its edges shift by the same distance: a right angle gives a
    // vector of length 1.41 along its diagonal. At a sharp tip the divisor nears 0, so it has a
    // floor, and the next line limits the length to 2.
    Vec2 corner = (before + after) / std::max(1 + before.Dot(after), 0.3);
    if (corner.Length() > 2) corner = corner.Normalized() * 2;
    inner[i] = points[i] - corner * by;
  }
  for (size_t i = 0; i < n; ++i) { // an edge that has turned over has shrunk to a point
    Vec2 &a = inner[i], &b = inner[(i + 1) % n];
    if ((b - a).Dot(points[(i + 1) % n] - points[i]) < 0) a = b = (a + b) / 2;
  }
  return inner;
}

}

// A turned drawing is kept as a negative zoom, which turns every placed point half round the
// middle. Lengths must therefore use the absolute value.
ArtDrawer::ArtDrawer(Vec2 size, double zoom, bool isTurned, double roll)
    : m_Size(size), m_Zoom(isTurned ? -zoom : zoom), m_Roll(roll) {}

void ArtDrawer::Add(const ArtPart& part, const ArtPlacing& placing, const Data& paint, Sides sides) {
  // A part away from the middle line is drawn again on the other side. One that sits on the line
  // would only be painted over itself.
  const bool hasTwin = !placing.isAlone && std::abs(placing.position.x) > 0.01;
  for (int side = 0; side < (hasTwin ? 2 : 1); ++side) {
    if (sides != BOTH && side != sides) continue;
    for (const ArtShape& shape : part) {
      AddShape(shape, placing, paint, side == 1, false);
      // This twin mirrors the shape within its own part, apart from the mirroring of the whole
      // part that the outer loop does. A shape can thus appear four times.
      if (shape.isTwin) AddShape(shape, placing, paint, side == 1, true);
    }
  }
}

// Deep space of three colours that goes on where it ends, above and below: wide clouds, veins of light with dark dust
// beside them, and stars.
void ArtDrawer::AddSky(const Data& colors, uint32_t chance) {
  Chance next(chance);
  const Color deep = ColorFromHex(colors[0].Text()), cloud = ColorFromHex(colors[1].Text()),
              light = ColorFromHex(colors[2].Text());
  const double height = m_Size.y;
  // A little larger than the frame: its edge would be half clear, a dark line where the sky repeats.
  const Vec2 end = m_Size + Vec2{4, 4};
  m_Body += Outline({{-4, -4}, {end.x, -4}, end, {-4, end.y}}) + " fill=\"" + Hex(deep) + "\"/>";
  const auto addCloud = [&](Vec2 at, Vec2 reach, double turn, Color color, double alpha) {
    // A turned ellipse can reach as far up as its longer half, so that decides whether it touches
    // the picture.
    const double most = std::max(reach.x, reach.y);
    // Brings the height into the picture, then draws the copies one picture above and below that
    // still touch it. At a height of 1000, a cloud at 1100 with a reach of 300 moves to 100 and is
    // drawn there and at 1100, so its cut top comes in at the lower edge.
    at.y -= height * std::floor(at.y / height);
    for (const double y : {at.y - height, at.y, at.y + height})
      if (y + most > 0 && y - most < height)
        AddRadial({at.x, y}, reach, turn,
                  Stop(0, color, alpha) + Stop(0.3, color, alpha * 0.78) + Stop(0.6, color, alpha * 0.33) +
                      Stop(0.85, color, alpha * 0.06) + Stop(1, color, 0));
  };
  for (int i = 0; i < 6; ++i)
    addCloud({next(0, m_Size.x), next(0, height)}, {next(420, 760), next(320, 560)}, next(-40, 40), cloud, 0.4);
  for (int vein = 0; vein < 3; ++vein) {
    Vec2 at{next(0, m_Size.x), next(0, height)};
    const float shine = float(next(0.5, 1));
    double way = next(-60, 60);
    for (int step = 0; step < 16; ++step) {
      // The direction wanders by up to 30 degrees a step but loses a tenth of itself each time, so
      // a vein bends and still keeps running down the picture.
      way += next(-30, 30) - way * 0.1;
      at += Vec2{0, next(70, 120)}.Rotated(way);
      addCloud(at, {next(120, 220), next(200, 340)}, way, Color::Lerp(cloud, light, shine * 0.5f), 0.12);
      for (int wisp = 0; wisp < 5; ++wisp) {
        const Vec2 place = at + Vec2{next(-150, 150), next(-90, 90)}.Rotated(way);
        const Vec2 reach{next(24, 80), next(90, 230)};
        // Three wisps brighten the vein, and two in the colour of deep space are the dust that
        // darkens it.
        if (wisp < 3)
          addCloud(place, reach, way + next(-35, 35), Color::Lerp(cloud, light, shine), 0.13);
        else
          addCloud(place, reach, way + next(-35, 35), deep, 0.24);
      }
    }
  }
  constexpr Color kStar{0.87f, 0.91f, 1, 1};
  for (int i = 0; i < 240; ++i) {
    // Stars aren't repeated above and below as clouds are. With a radius of at most 2.4, a disc
    // that stays 4 from those edges isn't cut.
    const Vec2 at{next(0, m_Size.x), next(4, height - 4)};
    // The fourth power pushes most draws towards 0: a draw of 0.5 gives 0.06, and only draws above
    // about 0.946 pass 0.8 and get a halo.
    const double shine = std::pow(next(0, 1), 4); // few are bright
    if (shine > 0.8)
      AddRadial(at, Vec2::One() * (20 * shine), 0,
                Stop(0, kStar, 0.7) + Stop(0.2, kStar, 0.12) + Stop(0.5, kStar, 0.03) + Stop(1, kStar, 0));
    char star[120];
    std::snprintf(star, sizeof star,
                  "<circle cx=\"%.0f\" cy=\"%.0f\" r=\"%.1f\" fill=\"#dfe8ff\" fill-opacity=\"%.2f\"/>", at.x, at.y,
                  0.8 + 1.6 * shine, 0.15 + 0.7 * shine);
    m_Body += star;
  }
}

void ArtDrawer::AddToSilhouette(const ArtPoints& points) {
  const auto isCovered = [this](Vec2 place) {
    return std::ranges::any_of(m_Outlines, [place](const ArtPoints& outline) { return Contains(outline, place); });
  };
  // A shape whose corners all lie in earlier outlines is left out, which keeps the path short.
  // Each corner may lie in a different outline.
  if (std::ranges::all_of(points, isCovered)) return;
  m_Outlines.push_back(points);
  m_Silhouette += Way(points) + "Z";
  Reach(points);
}

void ArtDrawer::Reach(const ArtPoints& points) { m_Reach = Farthest(m_Reach, points, m_Size / 2); }

std::string ArtDrawer::Finish(double outline, double detail, const std::string& rim) const {
  // The coloured rim of a foe reaches 1.5 beyond the ink, or the ink painted over it would hide
  // it.
  const double edge = outline + 1.5;
  // How many times the picture's size is needed to show the drawing with its edge, at least 1. A
  // reach of 55 and an edge of 4.5 in a size of 100 give 1.19.
  const auto share = [&](double reach, double size) {
    return outline > 0 ? std::max(1.0, (reach + edge) * 2 / size) : 1;
  };
  const Vec2 shares{share(m_Reach.x, m_Size.x), share(m_Reach.y, m_Size.y)};
  const bool isFoe = !rim.empty();
  // With a rim the picture itself grows, each way on its own and to whole pixels, so the drawing
  // keeps its scale. Otherwise the picture keeps its size and the view widens evenly, so the
  // drawing shrinks to fit.
  const Vec2 seen = isFoe ? Vec2{std::ceil(m_Size.x * shares.x), std::ceil(m_Size.y * shares.y)}
                          : m_Size * std::max(shares.x, shares.y);
  // The corner goes negative by half of what was added, which keeps the drawing in the middle.
  const Vec2 frame = isFoe ? seen : m_Size, corner = (m_Size - seen) / 2;
  char head[200];
  std::snprintf(head, sizeof head,
                "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"%g\" height=\"%g\" viewBox=\"%g %g %g %g\" "
                "detail=\"%g\">",
                frame.x, frame.y, corner.x, corner.y, seen.x, seen.y, detail);
  std::string svg = head;
  const auto addSilhouette = [&](const std::string& color, double width, const char* alpha) {
    // A stroke lies half inside its path, so it is twice as wide as the edge that should show.
    svg += "<path d=\"" + m_Silhouette + "\" fill=\"" + color + "\" stroke=\"" + color +
           "\" stroke-linejoin=\"round\" stroke-width=\"" + Short(width * 2) + "\" opacity=\"" + alpha + "\"/>";
  };
  // What comes later covers what came before: the rim lies lowest, then the ink, then the body.
  if (isFoe) addSilhouette(rim, edge, "0.5");
  if (outline > 0) addSilhouette(Hex(kInk), outline, "1");
  svg.reserve(svg.size() + m_Body.size() + 8);
  return svg.append(m_Body).append("</svg>");
}

std::string ArtDrawer::Linear(Vec2 from, Vec2 to, Color a, Color b) {
  // The shared counter keeps ids unique in one picture. The gradient is written to m_Body at once,
  // so call this between two elements and not while one is half written there.
  const std::string id = "g" + std::to_string(m_Gradients++);
  m_Body += "<linearGradient id=\"" + id + "\" gradientUnits=\"userSpaceOnUse\" x1=\"" + Short(from.x) + "\" y1=\"" +
            Short(from.y) + "\" x2=\"" + Short(to.x) + "\" y2=\"" + Short(to.y) + "\">" + Stop(0, a, 1) +
            Stop(1, b, 1) + "</linearGradient>";
  return "url(#" + id + ")";
}

void ArtDrawer::AddShape(const ArtShape& shape, const ArtPlacing& placing, const Data& paint, bool isMirrored,
                         bool isTwin) {
  // The twin is flipped before the placing, about the part's own middle line; the mirrored side
  // after it, about the picture's. The order matters as soon as the part is turned or moved.
  const auto place = [&](Vec2 p) {
    if (isTwin) p.x = -p.x;
    p = Placed(p, placing);
    return isMirrored ? Vec2{m_Size.x - p.x, p.y} : p;
  };
  ArtPoints points = shape.points;
  for (Vec2& p : points) p = place(p);
  // Line widths and bevels have one size for both directions, so they take the mean of the two
  // scales.
  const double scale = std::abs(m_Zoom) * (std::abs(placing.scale.x) + std::abs(placing.scale.y)) / 2;
  const Color color = ColorOf(shape, paint);
  const std::string finish = !shape.finish.empty()   ? shape.finish
                             : shape.fill == "glow"  ? "glow"
                             : shape.fill == "glass" ? "glass"
                                                     : "plate";

  // The height of the topmost plate under the shape's middle. It must be read before the shape's
  // own plate is added below, or the shape would lie on itself.
  const double bottom = points.empty() ? 0 : TopAt(Middle(points));
  // Comes before the count of points, as a line needs only two.
  if (finish == "line") return AddLine(Seen(points, bottom), shape, color, scale);
  if (points.size() < 3) return;
  // Mirroring reverses the way round, which would turn the normals inwards and make Inset grow the
  // shape.
  if (Area(points) < 0) std::reverse(points.begin(), points.end());
  if (finish == "glow") {
    const ArtPoints seen = Seen(points, bottom);
    // Light widens the view only once a solid shape is there. Light that comes first, or stands
    // alone, may run past the frame.
    if (!m_Silhouette.empty()) Reach(seen);
    return AddGlow(seen, color, scale, shape.alpha);
  }
  if (finish == "soft") {
    // Measured before the placing: the box of turned points would be too large, and the ellipse
    // gets its angle separately. Mirroring turns that angle the other way.
    const auto [low, high] = Bounds(shape.points);
    const Vec2 reach{(high.x - low.x) * placing.scale.x / 2, (high.y - low.y) * placing.scale.y / 2};
    return AddSoft(Seen(place((low + high) / 2), bottom), reach * std::abs(m_Zoom),
                   isMirrored ? -placing.angle : placing.angle, color, shape.alpha);
  }
  if (finish == "ball" || finish == "dusk") return AddBall(points, color, finish == "ball");
  if (finish == "across") return AddBand(points, color, shape.alpha);
  if (finish == "face") return AddFace(points, color);
  if (finish == "flat") {
    const ArtPoints seen = Seen(points, bottom);
    m_Body += Outline(seen) + " fill=\"" + Hex(color) + "\" fill-opacity=\"" + Short(shape.alpha) + "\"/>";
    // Only an opaque flat shape gets the outline. It adds no plate, so later shapes don't lie any
    // higher for it.
    if (shape.alpha == 1) AddToSilhouette(seen);
    return;
  }
  const double top = bottom + Thickness(points, bottom > 0);
  m_Plates.push_back({points, top});
  const ArtPoints seen = Seen(points, top);
  // The walls go first, so that the face drawn next covers their upper edge.
  if (m_Roll != 0) AddFlank(points, bottom, top, color);
  AddToSilhouette(seen);
  if (finish == "glass") return AddGlass(seen, color, scale);
  const ArtPoints face = AddPlate(seen, color, shape.bevel * scale, scale);
  // Only hull and armor keep their face. AddCoat passes over plates whose face is empty.
  if (shape.fill == "hull" || shape.fill == "armor") m_Plates.back().face = face;
  // Marks where this plate's text ends. The coat goes in here, above the plate and below whatever
  // was painted later.
  m_Plates.back().bodyEnd = m_Body.size();
}

double ArtDrawer::TopAt(Vec2 place) const {
  double top = 0;
  // Plates keep their points as they lie before the roll, so the place must be given that way too.
  // 0 means that no plate is there.
  for (const Plate& plate : m_Plates)
    if (plate.top > top && Contains(plate.points, place)) top = plate.top;
  return top;
}

Vec2 ArtDrawer::Seen(Vec2 place, double height) const {
  const double turn = m_Roll / kDegrees, middle = m_Size.x / 2;
  // Rolls about the upright middle line and looks straight down. In a width of 200, a place at x
  // 150 and height 10 moves at a roll of 30 degrees to 100 + 43.3 + 5 = 148.3.
  return {middle + (place.x - middle) * std::cos(turn) + height * std::sin(turn), place.y};
}

ArtPoints ArtDrawer::Seen(ArtPoints points, double height) const {
  if (m_Roll != 0)
    for (Vec2& p : points) p = Seen(p, height);
  return points;
}

// The side of a rolled plate: walls below the edges that look this way, with the dark of the belly at their foot.
void ArtDrawer::AddFlank(const ArtPoints& points, double bottom, double top, Color color) {
  constexpr double kShades = 6; // walls that are nearly as bright become one
  const double c = std::cos(m_Roll / kDegrees), s = std::sin(m_Roll / kDegrees);
  // Only a body on the ground that is thicker than 10 gets the dark foot, over the lower 40
  // percent: one of 20 has it up to 8.
  const double belly = bottom + (bottom == 0 && top > 10 ? (top - bottom) * 0.4 : 0);
  const size_t count = points.size();
  const auto lightAt = [&](size_t i) -> std::optional<double> {
    const Vec2 normal = Normal(points[i % count], points[(i + 1) % count]);
    // A wall that faces away from the viewer has no light value, which later marks it as not to be
    // drawn.
    if (normal.x * s >= 0) return {};
    // Rounding to sixths makes neighbours with nearly the same light equal, so that they can be
    // joined.
    return std::round((0.8 * (normal.x * c * kLight.x + normal.y * kLight.y) - 0.7 * normal.x * s) * kShades) / kShades;
  };
  const auto wall = [&](size_t first, size_t last, double from, double to) {
    ArtPoints wall;
    // Along the upper edge and back along the lower one. The last point is included, as it ends
    // the last wall and starts the next run.
    for (size_t i = first; i <= last; ++i) wall.push_back(Seen(points[i % count], to));
    for (size_t i = last + 1; i-- > first;) wall.push_back(Seen(points[i % count], from));
    if (Area(wall) < 0) std::reverse(wall.begin(), wall.end());
    return wall;
  };
  const auto paint = [this](const ArtPoints& wall, Color shade) {
    const std::string fill = Hex(shade);
    // The thin stroke in the wall's own colour covers the seams between neighbours.
    m_Body += Outline(wall) + " fill=\"" + fill + "\" stroke=\"" + fill + "\" stroke-width=\"0.6\"/>";
  };
  // Starts at a wall that isn't seen, so that a run of equal walls across index 0 isn't split. A
  // closed outline has at least one such wall.
  size_t start = 0;
  while (start < count && lightAt(start)) ++start;
  for (size_t first = start, last; first < start + count; first = last) {
    const std::optional<double> light = lightAt(first);
    for (last = first + 1; last < start + count && lightAt(last) == light;) ++last;
    if (!light) continue;
    paint(wall(first, last, belly, top), Shade(color, *light * 0.7 - 0.45));
    if (belly > bottom) paint(wall(first, last, bottom, belly), Shade(color, *light * 0.4 - 0.9));
    // The whole height joins the outline, or a rolled ship would get its ink edge only around the
    // top faces.
    AddToSilhouette(wall(first, last, bottom, top));
  }
}

Vec2 ArtDrawer::Placed(Vec2 p, const ArtPlacing& placing) const {
  // The order counts: scale, turn and move in the drawing's own units, then zoom, then shift so
  // that the origin lies in the middle of the picture.
  p = Vec2{p.x * placing.scale.x, p.y * placing.scale.y}.Rotated(placing.angle) + placing.position;
  return p * m_Zoom + m_Size / 2;
}

void ArtDrawer::Measure(const ArtPart& part, const ArtPlacing& placing) {
  for (const ArtShape& shape : part) {
    ArtPoints points = shape.points;
    for (Vec2& p : points) p = Placed(p, placing);
    // The reach only grows, so several parts can be measured one after another.
    m_Ship = Farthest(m_Ship, points, m_Size / 2);
  }
}

void ArtDrawer::AddCoat(const ArtPart& coat, const Data& paint) {
  // The coat is drawn from -100 to 100, with 100 at the ship's farthest point: with a reach of 60,
  // a coat point at 50 lands 30 from the middle. For a turned ship the sign turns the coat too.
  const Vec2 scale = m_Ship / (m_Zoom < 0 ? -100 : 100);
  std::string body;
  size_t done = 0;
  for (const Plate& plate : m_Plates) {
    if (plate.face.empty()) continue;
    // Copies the text up to the end of this plate and then adds the paint. This relies on the
    // plates standing in the order in which they were painted.
    body.append(m_Body, done, plate.bodyEnd - done);
    done = plate.bodyEnd;
    for (const ArtShape& shape : coat) body += Painted(plate, shape, scale, ColorOf(shape, paint));
  }
  // From here on the stored ends no longer fit the text, so a drawing takes its coat in a single
  // call.
  m_Body = body + m_Body.substr(done);
}

// The face of a plate and its bevelled edges, as far as the shape covers them. What is nearly as bright is one path.
std::string ArtDrawer::Painted(const Plate& plate, const ArtShape& shape, Vec2 scale, Color color) const {
  constexpr double kShades = 3;
  ArtPoints areas[2];
  for (const int side : {0, 1}) {
    // The second area stays empty, and Within then returns nothing for it.
    if (side == 1 && !shape.isTwin) continue;
    for (const Vec2& p : shape.points)
      areas[side].push_back(Seen(m_Size / 2 + Vec2{(side ? -p.x : p.x) * scale.x, p.y * scale.y}, plate.top));
    // Within needs its area clockwise, and the twin's mirroring or a turned scale may have changed
    // that.
    if (Area(areas[side]) < 0) std::ranges::reverse(areas[side]);
  }
  // Pieces with the same rounded light share one path, so their borders show no seam and a
  // half-clear paint isn't laid on twice by separate elements.
  std::map<double, std::string> ways; // by their light
  const auto add = [&](const ArtPoints& points, double light) {
    for (const ArtPoints& area : areas)
      if (const ArtPoints part = Within(area, points); part.size() > 2) ways[light] += Way(part) + "Z";
  };
  const ArtPoints outline = Seen(plate.points, plate.top);
  for (size_t i = 0; i < outline.size(); ++i) {
    const size_t next = (i + 1) % outline.size();
    // The bevel must be lit much as AddPlate lights it, or the paint would look flat. An edge that
    // faces the light fully gives 0.65, which rounds in thirds to 0.67.
    const double light = Normal(outline[i], outline[next]).Dot(kLight) * 0.65;
    add({outline[i], outline[next], plate.face[next], plate.face[i]}, std::round(light * kShades) / kShades);
  }
  // An "edge" coat paints the bevels only and leaves the face bare.
  if (shape.finish != "edge") add(plate.face, 0);
  std::string body;
  for (const auto& [light, way] : ways)
    body += "<path d=\"" + way + "\" fill=\"" + Hex(Shade(color, light)) + "\" fill-opacity=\"" + Short(shape.alpha) +
            "\"/>";
  return body;
}

void ArtDrawer::AddScars(uint32_t chance) {
  if (m_Plates.empty()) return;
  constexpr int kScars = 6, kTries = 90;
  Chance next(chance);
  // Follows the size of the picture: 4.2 in one of 100 by 100.
  const double radius = std::sqrt(m_Size.x * m_Size.y) * 0.042;
  ArtPoints places;
  // The tries are limited because a narrow ship may not have room for six; it then gets fewer.
  for (int i = 0; i < kTries && places.size() < kScars; ++i) {
    const Vec2 place{next(0, m_Size.x), next(0, m_Size.y)};
    const double size = radius * next(0.7, 1.25), turn = next(0, 360);
    const auto isFree = [&](Vec2 other) { return Vec2::Distance(place, other) > radius * 3.2; };
    // Tests four points at the rim of the soot, so that the scar doesn't hang over the edge of the
    // ship.
    const auto isSolid = [&](double way) { return TopAt(place + Vec2::FromAngle(way) * (size * kSoot)) > 0; };
    if (!std::ranges::all_of(places, isFree)) continue;
    if (!isSolid(0) || !isSolid(90) || !isSolid(180) || !isSolid(270)) continue;
    places.push_back(place);
    AddScar(place, size, turn);
  }
}

// Soot, and a jagged hole that still glows at its edge.
void ArtDrawer::AddScar(Vec2 place, double radius, double turn) {
  const double height = TopAt(place);
  const auto ring = [&](double size) {
    ArtPoints points;
    // Nine points, 40 degrees apart. Odd ones lie close in at 0.62, even ones at 1.05, and numbers
    // 0 and 6 stick out to 1.45, which makes the hole jagged.
    for (int i = 0; i < 9; ++i)
      points.push_back(place + Vec2::FromAngle(turn + i * 40) * (size * (i % 2 ? 0.62 : i % 3 ? 1.05 : 1.45)));
    return Outline(Seen(points, height));
  };
  // A roll makes the ship look narrower, so the soot narrows by the same cosine.
  AddRadial(Seen(place, height), Vec2{std::cos(m_Roll / kDegrees), 1} * (radius * kSoot), 0,
            Stop(0, kInk, 0.9) + Stop(0.6, kInk, 0.6) + Stop(1, kInk, 0));
  // The same jagged shape three times, each smaller than the last: red, then yellow, then the dark
  // hole. What sticks out of each makes the glowing rim.
  m_Body += ring(radius * 1.1) + " fill=\"#d2451e\"/>" + ring(radius * 0.92) + " fill=\"#ffb45a\"/>" +
            ring(radius * 0.74) + " fill=\"" + Hex(kInk) + "\"/>";
}

// A plate with bevelled edges: each edge is as bright as it faces the light.
ArtPoints ArtDrawer::AddPlate(const ArtPoints& points, Color color, double bevel, double scale) {
  const auto [low, high] = Bounds(points);
  // Bevels on opposite sides take at most 60 percent of the narrower side, so some face is left
  // between them.
  bevel = std::min(bevel, std::min(high.x - low.x, high.y - low.y) * 0.3);
  // A darker base under the whole plate, so that any gap between bevels and face looks like
  // shadow.
  m_Body += Outline(points) + " fill=\"" + Hex(Shade(color, -0.3)) + "\" stroke=\"" + Hex(kInk) + "\" stroke-width=\"" +
            Short(std::max(1.2, 1.6 * scale)) + "\" stroke-linejoin=\"round\"/>";
  const ArtPoints inner = Inset(points, bevel);
  // Below 0.4 a bevel would be too thin to see, so its edges aren't drawn.
  for (size_t i = 0; bevel > 0.4 && i < points.size(); ++i) {
    const size_t next = (i + 1) % points.size();
    const Vec2 normal = Normal(points[i], points[next]);
    // 1 when the edge faces the light, -1 when it faces away, since both vectors have a length of
    // 1.
    const double k = normal.Dot(kLight);
    // A quarter of a pixel larger on all sides, so that no seam shows between two of them.
    const Vec2 out = normal * 0.25, on{-out.y, out.x};
    m_Body += Outline({points[i] + out - on, points[next] + out + on, inner[next] - out + on, inner[i] - out - on}) +
              " fill=\"" + Hex(Shade(color, k > 0 ? k * 0.62 : k * 0.72)) + "\"/>";
  }
  // The gradient runs through the middle along the light, over the length of the box's diagonal,
  // so the side towards the light is the brighter one.
  const Vec2 middle = (low + high) / 2, reach = kLight * ((high - low).Length() / 2);
  const std::string face = Linear(middle + reach, middle - reach, Shade(color, 0.14), Shade(color, -0.18));
  m_Body += Outline(inner) + " fill=\"" + face + "\"/>";
  return inner;
}

// Lit from straight above, for what is stretched on a screen.
void ArtDrawer::AddFace(const ArtPoints& points, Color color) {
  const auto [low, high] = Bounds(points);
  const std::string fill = Linear(low, {low.x, high.y}, Shade(color, 0.28), Shade(color, -0.14));
  // Joins the silhouette without Reach or m_Outlines, so a face doesn't widen the view and doesn't
  // hide later shapes from the outline.
  m_Silhouette += Way(points) + "Z";
  m_Body += Outline(points) + " fill=\"" + fill + "\"/>";
}

void ArtDrawer::AddGlass(const ArtPoints& points, Color color, double scale) {
  const auto [low, high] = Bounds(points);
  const std::string fill = Linear({low.x, low.y}, {low.x, high.y}, Shade(color, 0.35), Shade(color, -0.75));
  m_Body += Outline(points) + " fill=\"" + fill + "\" stroke=\"" + Hex(kInk) + "\" stroke-width=\"" +
            Short(std::max(1.2, 2 * scale)) + "\"/>";
  ArtPoints shine = Inset(points, std::min(high.x - low.x, high.y - low.y) * 0.16);
  // Both values are taken before the loop moves the points they come from.
  const Vec2 top = Bounds(shine).first, size = Bounds(shine).second - top;
  // Squeezes the shrunken outline to about half towards its upper left corner and then moves it in
  // a little, as a reflection of the light.
  for (Vec2& p : shine) p = top + Vec2{(p.x - top.x) * 0.55, (p.y - top.y) * 0.5} + Vec2{size.x * 0.06, size.y * 0.04};
  m_Body += Outline(shine) + " fill=\"#ffffff\" fill-opacity=\"0.55\"/>";
}

// Bright in the middle, with a halo around that reaches over what lies below.
void ArtDrawer::AddGlow(const ArtPoints& points, Color color, double scale, double alpha) {
  // From wide and faint to narrow and strong. The strokes overlap, so the light adds up towards
  // the outline.
  for (const auto& [width, share] : {std::pair{14.0, 0.10}, {9.0, 0.16}, {5.0, 0.28}}) {
    char text[160];
    std::snprintf(
        text, sizeof text,
        " fill=\"none\" stroke=\"%s\" stroke-width=\"%.1f\" stroke-opacity=\"%.2f\" stroke-linejoin=\"round\"/>",
        Hex(color).c_str(), width * scale, share * alpha);
    m_Body += Outline(points) + text;
  }
  const auto [low, high] = Bounds(points);
  const double thickness = std::min(high.x - low.x, high.y - low.y);
  m_Body += Outline(points) + " fill=\"" + Hex(color) + "\"/>";
  // Two smaller and brighter copies make the hot core. The inner one leaves out a quarter on each
  // side, so half the thickness stays nearly white.
  m_Body += Outline(Inset(points, thickness * 0.13)) + " fill=\"" + Hex(Shade(color, 0.5)) + "\"/>";
  m_Body += Outline(Inset(points, thickness * 0.25)) + " fill=\"" + Hex(Shade(color, 0.9)) + "\"/>";
}

// Light that fades to nothing at the outline of its ellipse.
void ArtDrawer::AddSoft(Vec2 middle, Vec2 reach, double turn, Color color, double alpha) {
  AddRadial(middle, reach, turn,
            Stop(0, Shade(color, 0.35), alpha) + Stop(0.35, color, alpha * 0.55) + Stop(0.7, color, alpha * 0.14) +
                Stop(1, color, 0));
}

void ArtDrawer::AddRadial(Vec2 middle, Vec2 reach, double turn, const std::string& stops) {
  const std::string id = "g" + std::to_string(m_Gradients++);
  char head[120], body[200];
  std::snprintf(head, sizeof head,
                "<radialGradient id=\"%s\" gradientUnits=\"userSpaceOnUse\" cx=\"0\" cy=\"0\" r=\"%.1f\">", id.c_str(),
                reach.x);
  // A circle with a radius of reach.x, flattened to an ellipse: a reach of 100 by 50 gives a scale
  // of 0.5. The gradient is flattened with it, and scaling comes before turning and moving.
  // reach.x must not be 0.
  std::snprintf(body, sizeof body,
                "<g transform=\"translate(%.1f %.1f) rotate(%.1f) scale(1 %.3f)\"><circle r=\"%.1f\" "
                "fill=\"url(#%s)\"/></g>",
                middle.x, middle.y, turn, reach.y / reach.x, reach.x, id.c_str());
  m_Body += head + stops + "</radialGradient>" + body;
}

// Strongest along its middle, for beams.
void ArtDrawer::AddBand(const ArtPoints& points, Color color, double alpha) {
  const auto [low, high] = Bounds(points);
  const std::string id = "g" + std::to_string(m_Gradients++);
  // The strength changes from top to bottom only, so the beam has to lie along x; one that is
  // turned would fade across its box instead.
  m_Body += "<linearGradient id=\"" + id + "\" gradientUnits=\"userSpaceOnUse\" x1=\"0\" y1=\"" + Short(low.y) +
            "\" x2=\"0\" y2=\"" + Short(high.y) + "\">" + Stop(0, color, 0) + Stop(0.3, color, alpha * 0.35) +
            Stop(0.5, color, alpha) + Stop(0.7, color, alpha * 0.35) + Stop(1, color, 0) + "</linearGradient>" +
            Outline(points) + " fill=\"url(#" + id + ")\"/>";
}

// A globe, or the night side that lies over one.
void ArtDrawer::AddBall(const ArtPoints& points, Color color, bool isLit) {
  const auto [low, high] = Bounds(points);
  // The radius comes from the width alone, so the points should form a circle.
  const double r = (high.x - low.x) / 2;
  // The bright spot sits 0.6 of the radius towards the light. The far edge is then 1.6 radii away,
  // just inside the gradient's 1.65, so the last colour is almost reached there.
  const Vec2 middle = (low + high) / 2, bright = middle + kLight * (r * 0.6);
  const std::string id = "g" + std::to_string(m_Gradients++);
  char head[200];
  std::snprintf(head, sizeof head,
                "<radialGradient id=\"%s\" gradientUnits=\"userSpaceOnUse\" cx=\"%.1f\" cy=\"%.1f\" r=\"%.1f\">",
                id.c_str(), bright.x, bright.y, r * 1.65);
  m_Body += head;
  // The night side is clear at the bright spot and 0.85 opaque at the far end, so the globe
  // beneath shows through on its lit side.
  if (isLit)
    m_Body += Stop(0, Shade(color, 0.3), 1) + Stop(0.6, color, 1) + Stop(1, Shade(color, -0.6), 1);
  else
    m_Body += Stop(0, color, 0) + Stop(0.45, color, 0.1) + Stop(1, color, 0.85);
  m_Body += "</radialGradient>" + Outline(points) + " fill=\"url(#" + id + ")\"/>";
}

void ArtDrawer::AddLine(const ArtPoints& points, const ArtShape& shape, Color color, double scale) {
  char text[200];
  std::snprintf(text, sizeof text,
                " fill=\"none\" stroke=\"%s\" stroke-width=\"%.1f\" stroke-opacity=\"%.2f\" stroke-linecap=\"round\" "
                "stroke-linejoin=\"round\"/>",
                Hex(color).c_str(), shape.width * scale, shape.alpha);
  // Joins neither silhouette nor plates: a line gets no ink edge and nothing can lie on it.
  m_Body += Outline(points, shape.isClosed) + text;
}
