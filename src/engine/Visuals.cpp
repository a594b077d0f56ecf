/*
 * Draws pictures, bands through points, fading trails and flying specks. A Visual joins the
 * Painter in Enabled and leaves it in Disabled; in between, EachFrame moves the state of lines,
 * trails and particles on, and Draw turns it into shapes without changing it. Line and Trail turn
 * their points into BandPoints in pixels and share DrawBand, which asks Reach for the corners at
 * each joint. An override of Enabled or Disabled must call that of Visual, or the Painter isn't
 * told.
 */
#include "engine/Visuals.h"

#include "engine/Camera.h"
#include "engine/Controls.h"
#include "engine/Painter.h"
#include "engine/Register.h"
#include "engine/Time.h"
#include "engine/World.h"

REGISTER(Visual)
REGISTER(Sprite)
REGISTER(Line)
REGISTER(Trail)
REGISTER(Particles)

namespace {

// The few drawings that the engine brings along: light to be tinted, and a band with soft edges.
std::string EngineDrawing(std::string_view name) {
  if (name == "LightSpot")
    return R"svg(<svg width="128" height="128"><radialGradient id="g" cx="50%" cy="50%" r="50%"><stop offset="0%" stop-color="#fff"/>
      <stop offset="18%" stop-color="#fff" stop-opacity=".85"/><stop offset="45%" stop-color="#fff" stop-opacity=".3"/>
      <stop offset="75%" stop-color="#fff" stop-opacity=".06"/><stop offset="100%" stop-color="#fff" stop-opacity="0"/></radialGradient>
      <circle cx="64" cy="64" r="64" fill="url(#g)"/></svg>)svg";
  if (name == "LightBand")
    return R"svg(<svg width="64" height="64"><linearGradient id="g" x1="0" y1="0" x2="0" y2="64" gradientUnits="userSpaceOnUse">
      <stop offset="0%" stop-color="#fff" stop-opacity="0"/><stop offset="25%" stop-color="#fff" stop-opacity=".25"/>
      <stop offset="42%" stop-color="#fff"/><stop offset="58%" stop-color="#fff"/>
      <stop offset="75%" stop-color="#fff" stop-opacity=".25"/><stop offset="100%" stop-color="#fff" stop-opacity="0"/></linearGradient>
      <rect width="64" height="64" fill="url(#g)"/></svg>)svg";
  // The two empty rows at the top and at the bottom keep the long edges inside the drawing, so the
  // band looks 60/64 as wide as asked.
  if (name == "PlainBand")
    return R"svg(<svg width="64" height="64"><rect y="2" width="64" height="60" fill="#fff"/></svg>)svg";
  return "";
}

// The value means nothing; initialising it adds the source before main begins.
[[maybe_unused]] const bool g_HasDrawings = (Picture::AddSource({EngineDrawing}), true);

// Chance for what is only looked at: it must not move the dice of the game.
double Around(double middle, double spread) {
  // Gives middle - spread up to just below middle + spread. The product wraps at 64 bits by
  // intent, and only the upper 31 bits are used, as the low ones of such a generator repeat soon.
  // It starts from the same state in each run of the program.
  static uint64_t state = 1;
  state = state * 6364136223846793005u + 1442695040888963407u;
  return middle + spread * (double(state >> 33) / double(1u << 30) - 1);
}

struct BandPoint {
  Vec2 at; // in pixels
  double width;
  Color color;
};

// The sideways reach of a band at one of its points; wide enough at a bend to keep the band's width.
Vec2 Reach(const std::vector<BandPoint>& points, size_t i) {
  // At the first point `in` is (0, 0) and at the last one `out` is, so the one direction there is
  // decides.
  const Vec2 in = (points[i].at - points[i > 0 ? i - 1 : i].at).Normalized(),
             out = (points[i + 1 < points.size() ? i + 1 : i].at - points[i].at).Normalized();
  const Vec2 way = (in + out).Normalized(), side{way.y, -way.x};
  const Vec2 straight = in.SqrLength() > 0 ? in : out;
  // A slanted joint must be longer than the band is wide: at a right angle by 1 / cos 45°, about
  // 1.41. The limit of 2 keeps sharp bends from growing long spikes, and 0.1 keeps the divisor
  // above 0.
  const double stretch = std::min(2.0, 1 / std::max(0.1, way.Dot(straight)));
  return side * (points[i].width / 2 * stretch);
}

// `tile` is the length of one drawing along the band in pixels; 0 stretches its middle over all of it.
void DrawBand(Painter& painter, const std::vector<BandPoint>& points, Picture picture, double tile, double start,
              bool isGlowing) {
  double widest = 0;
  for (const BandPoint& point : points) widest = std::max(widest, point.width);
  // One piece serves the whole band, chosen for its widest point, so that narrower parts shrink it
  // and none enlarges it.
  const Piece piece = Drawings::Find(picture.Index(), widest / (picture.Size().y * 100));
  const double rim = 0.5 / (picture.Size().x * 100 * piece.scale); // half a texel, or each joint would show
  const auto along = [rim](double share) { return rim + share * (1 - 2 * rim); };
  // The way covered so far, carried over the joints so that the drawing runs on through them.
  double at = start;
  for (size_t i = 0; i + 1 < points.size(); ++i) {
    const BandPoint &from = points[i], &to = points[i + 1];
    const double length = Vec2::Distance(from.at, to.at);
    // Too short to have a direction, and the length is a divisor below.
    if (length < 0.01) continue;
    const Vec2 fromSide = Reach(points, i), toSide = Reach(points, i + 1);
    // Draws the part of this stretch between the shares a and b, with the drawing's columns ua to
    // ub along it. Centre, reach and colour are blended alike, so neighbouring parts meet without
    // a gap.
    const auto quad = [&](double a, double b, double ua, double ub) {
      const Vec2 low = Vec2::Lerp(from.at, to.at, a), high = Vec2::Lerp(from.at, to.at, b);
      const Vec2 lowSide = Vec2::Lerp(fromSide, toSide, a), highSide = Vec2::Lerp(fromSide, toSide, b);
      const Color lowColor = Color::Lerp(from.color, to.color, float(a)),
                  highColor = Color::Lerp(from.color, to.color, float(b));
      painter.DrawShape(piece,
                        {{low - lowSide, lowColor, ua, 0},
                         {high - highSide, highColor, ub, 0},
                         {high + highSide, highColor, ub, 1},
                         {low + lowSide, lowColor, ua, 1}},
                        isGlowing);
    };
    if (tile <= 0) {
      quad(0, 1, 0.5, 0.5);
      continue;
    }
    // Cuts the stretch where the drawing repeats, so that each quad stays within one copy. With a
    // tile of 100, a stretch of 250 gives 100, 100 and 50, and the next begins in the middle of
    // the drawing.
    for (double done = 0; done < length - 0.01;) {
      // Rounding down, not towards 0, keeps the share right for a scrolled band that starts below
      // 0: -30 of 100 gives 0.7.
      const double share = (at + done) / tile - std::floor((at + done) / tile);
      // At least half a pixel, or a tiny rest of a tile could hold up the loop. This may pass the
      // tile's end, hence the limit of 1 in the next line.
      const double part = std::min(length - done, std::max(0.5, (1 - share) * tile));
      quad(done / length, (done + part) / length, along(share), along(std::min(1.0, share + part / tile)));
      done += part;
    }
    at += length;
  }
}

// Light has no edge where it begins: it rises out of what sends it.
void FadeIn(std::vector<BandPoint>& points) {
  // Needs two points. The new one lies 0.4 of the width before the first and is fully clear, so a
  // band 10 pixels wide fades in over 4.
  BandPoint first = points[0];
  first.at -= (points[1].at - first.at).Normalized() * (first.width * 0.4);
  first.color.a = 0;
  points.insert(points.begin(), first);
}

uint32_t g_NextPlace = 0;

}

// Given once for life, so switching a visual off and on keeps its place among its equals.
Visual::Visual() : m_Place(g_NextPlace++) {}

void Visual::Enabled() {
  // The index is looked up here and in SetSorting only. Whoever writes SortingLayer directly on an
  // enabled visual sees no change of layer until it is enabled again.
  m_LayerIndex = Painter::LayerIndex(SortingLayer);
  Painter::Get().Add(this);
}

void Visual::Disabled() { Painter::Get().Remove(this); }

void Visual::SetSorting(std::string_view layer, int order) {
  SortingLayer = layer;
  Order = order;
  m_LayerIndex = Painter::LayerIndex(layer);
}

Vec2 Sprite::DrawnSize() const { return Size == Vec2{} ? Image.Size() : Size; }

void Sprite::Draw(Painter& painter) {
  if (Image.Index() == 0 || Tint.a <= 0 || Fill <= 0) return;
  const Vec2 size = DrawnSize();
  const Painter::Space space = painter.Of(*GetObject()).Turned(Turn, Zoom);
  // Half of width plus height is never less than half the diagonal, so the circle holds the
  // drawing at any angle: 3.5 against 2.5 for 3 by 4.
  if (!painter.Sees(space.origin, space.Scale() * (std::abs(size.x) + std::abs(size.y)) / 2)) return;
  const Painter::Brush brush{Tint, IsGlowing, Flash};
  const Vec2 low = size * -0.5;
  if (IsTiled) {
    const Vec2 tile = Image.Size();
    // The last column and row are cut, not squeezed: a width of 2.5 with tiles of 1 draws 1, 1 and
    // the left half of one. The small tolerance avoids a sliver when the size is a multiple of the
    // tile.
    for (double y = 0; y < size.y - 1e-6; y += tile.y)
      for (double x = 0; x < size.x - 1e-6; x += tile.x) {
        const Vec2 part{std::min(tile.x, size.x - x), std::min(tile.y, size.y - y)};
        painter.Draw(space, low + Vec2{x, y}, low + Vec2{x, y} + part, Image, brush, {},
                     {part.x / tile.x, part.y / tile.y});
      }
    return;
  }
  const double share = std::min(Fill, 1.0);
  // A flip swaps the ends of the drawing, not of the place. With Fill 0.25 the left quarter is
  // covered either way; flipped, it shows the drawing from 1 back to 0.75.
  const Vec2 from{IsFlippedX ? 1.0 : 0, IsFlippedY ? 1.0 : 0}, to{IsFlippedX ? 1 - share : share, IsFlippedY ? 0.0 : 1};
  painter.Draw(space, low, low + Vec2{size.x * share, size.y}, Image, brush, from, to);
}

void Line::EachFrame() { m_Scrolled += ScrollSpeed * Time::Delta; }

void Line::Draw(Painter& painter) {
  // One point has no direction, and `last` would be 0 and is a divisor.
  if (Points.size() < 2) return;
  const Painter::Space space = IsInWorldSpace ? painter.World() : painter.Of(*GetObject());
  const double end = EndWidth < 0 ? Width : EndWidth, last = double(Points.size() - 1);
  std::vector<BandPoint> points;
  // The width changes by the number of the point, not by the distance: from 0.4 to 0 over three
  // points, the middle one has 0.2 wherever it lies.
  for (size_t i = 0; i < Points.size(); ++i)
    points.push_back({space.At(Points[i]), (Width + (end - Width) * (double(i) / last)) * space.Scale(), Tint});
  if (Image.Index() == 0) {
    static const Picture light("LightBand"), plain("PlainBand");
    DrawBand(painter, points, IsGlowing ? light : plain, 0, 0, IsGlowing);
    return;
  }
  if (IsGlowing) FadeIn(points);
  const Vec2 size = Image.Size();
  // Keeps the drawing's proportions at the starting width: one of 2 by 1 units on a band 0.5 wide
  // repeats after 1 unit. The negative start below moves it towards the last point when
  // ScrollSpeed is positive.
  const double tile = size.x * Width / size.y * space.Scale();
  DrawBand(painter, points, Image, tile, -m_Scrolled * space.Scale(), IsGlowing);
}

void Trail::Clear() { m_Points.clear(); }

// Forgets the old way, or a reused object would drag a band from where it was last seen.
void Trail::Enabled() {
  Visual::Enabled();
  Clear();
}

void Trail::EachFrame() {
  for (Point& point : m_Points) point.age += Time::Delta;
  std::erase_if(m_Points, [this](const Point& point) { return point.age > Seconds; });
  // Small moves add no point, which bounds their number. At rest the old points die of age, and a
  // new one is set when none is left.
  if (m_Points.empty() || Vec2::Distance(m_Points.back().position, Position()) > 0.02)
    m_Points.push_back({Position(), 0});
}

void Trail::Draw(Painter& painter) {
  if (m_Points.empty()) return;
  static const Picture light("LightBand");
  const Painter::Space& space = painter.World();
  // The points are in world space, which knows nothing of the object's scale, so it is applied
  // here.
  const double width = Width * GetObject()->Scale().x * space.Scale();
  std::vector<BandPoint> points;
  // At half of its time a point has half the alpha but still 0.65 of the width, so the tail fades
  // faster than it narrows.
  const auto add = [&](Vec2 position, double age) {
    const double left = std::clamp(1 - age / Seconds, 0.0, 1.0);
    points.push_back({space.At(position), width * (0.3 + 0.7 * left), Tint.WithAlpha(Tint.a * float(left))});
  };
  for (const Point& point : m_Points) add(point.position, point.age);
  // Ties the band to the object, which may have moved on a little since the last stored point.
  add(Position(), 0);
  DrawBand(painter, points, light, 0, 0, true);
}

// Starts the source anew without touching specks in flight. The burst is only owed here; the next
// EachFrame makes it.
void Particles::Play() {
  m_Elapsed = 0;
  m_Owed = Burst;
}

void Particles::Stop() { m_Elapsed = -1; }

void Particles::Clear() {
  m_Specks.clear();
  m_Elapsed = -1;
}

bool Particles::IsPlaying() const { return m_Elapsed >= 0 || !m_Specks.empty(); }

void Particles::Enabled() {
  Visual::Enabled();
  m_RunsInRealTime = GetInParents<Canvas>();
  m_Specks.clear();
  if (IsPlayingAtOnce) Play();
}

void Particles::Disabled() {
  Visual::Disabled();
  Clear();
}

void Particles::EachFrame() {
  const double delta = m_RunsInRealTime ? Time::RealDelta : Time::Delta;
  // Never below 0, or strong drag in a long frame would turn the specks around.
  const double scale = GetObject()->Scale().x, drag = std::max(0.0, 1 - Drag * delta);
  for (Speck& speck : m_Specks) {
    speck.age += delta;
    speck.velocity = speck.velocity * drag + Gravity * (scale * delta);
    speck.position += speck.velocity * delta;
    speck.angle += speck.spin * delta;
  }
  std::erase_if(m_Specks, [](const Speck& speck) { return speck.age >= speck.life; });
  // Below 0 the source is off. The specks have been moved already, so those in flight finish their
  // lives.
  if (m_Elapsed < 0) return;
  m_Elapsed += delta;
  // Fractions are carried on: a Rate of 30 at 60 frames a second owes half a speck a frame and
  // makes one in every second.
  m_Owed += Rate * delta;
  for (; m_Owed >= 1; m_Owed -= 1) {
    // The root spreads the starting points evenly over the disc; without it they would crowd at
    // its centre.
    const Vec2 way = Vec2::FromAngle(Around(Angle, Spread)),
               from = Vec2::FromAngle(Around(0, 180)) * (Radius * std::sqrt(std::abs(Around(0, 1))));
    const double speed = std::max(0.0, Around(Speed, SpeedSpread));
    const bool isFree = IsInWorldSpace;
    // Free specks take the object's place, angle and scale once, at birth, and then go their own
    // way. The others stay in its space and follow it. The least life of 0.02 keeps the division
    // by it in Draw sound.
    m_Specks.push_back({isFree ? GetObject()->ToWorld(from) : from,
                        (isFree ? way.Rotated(GetObject()->Angle()) * scale : way) * speed, 0,
                        std::max(0.02, Around(Life, LifeSpread)), Around(0, 180), Around(0, Spin)});
  }
  // Without a Rate the source is done after its burst, in the first frame.
  if (Rate <= 0 || (Duration > 0 && m_Elapsed >= Duration)) m_Elapsed = -1;
}

void Particles::Draw(Painter& painter) {
  static const Picture light("LightSpot");
  const Picture picture = Image.Index() ? Image : light;
  const Painter::Space space = IsInWorldSpace ? painter.World() : painter.Of(*GetObject());
  const double scale = IsInWorldSpace ? GetObject()->Scale().x : 1;
  // The longer side becomes 1, so StartSize and EndSize measure that side whatever the picture's
  // proportions.
  const Vec2 shape = picture.Size() / std::max(picture.Size().x, picture.Size().y);
  for (const Speck& speck : m_Specks) {
    const double age = speck.age / speck.life;
    Vec2 size = shape * ((StartSize + (EndSize - StartSize) * age) * scale);
    // Only lengthens: at 10 units a second a Streak of 0.05 gives at least 0.5. The height is the
    // side along the flight, since the angle below turns the picture's top that way.
    if (Streak > 0) size.y = std::max(size.y, speck.velocity.Length() * Streak);
    if (size.x <= 0) continue;
    Color color = Tint;
    // Without Colors a speck fades evenly to nothing; with them, their own alpha decides.
    if (Colors.empty()) {
      color.a *= float(1 - age);
    } else {
      // With three colours, age 0.75 gives place 1.5, halfway from the second to the third. A
      // single colour is blended with itself.
      const double place = age * double(Colors.size() - 1);
      const size_t i = std::min(size_t(place), Colors.size() - 1), next = std::min(i + 1, Colors.size() - 1);
      color = color * Color::Lerp(Colors[i], Colors[next], float(place - double(i)));
    }
    const double angle = Streak > 0 ? speck.velocity.Angle() : speck.angle;
    painter.Draw(space.Moved(speck.position).Turned(angle, {1, 1}), size * -0.5, size * 0.5, picture,
                 {color, IsGlowing});
  }
}
