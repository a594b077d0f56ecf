#include "data/ArtKit.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstdio>
#include <map>
#include <optional>

#include "engine/Data.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Mistakes.h"
#include "engine/Vec2.h"

namespace {
// Drawings have y downwards. The light comes from the upper left.
constexpr Vec2 kLight{-0.5, -0.866};
constexpr Color kInk{0.05f, 0.04f, 0.12f, 1};

using Points = std::vector<Vec2>;

struct Shape {
  std::string fill, finish;
  Points points;
  bool isClosed = true, isTwin = false; // a twin is drawn again on the other side
  double bevel = 4, width = 2, alpha = 1;
};
using Part = std::vector<Shape>;

Color ColorFromHex(std::string_view hex) {
  const auto channel = [&](size_t at) {
    return at + 1 < hex.size() ? std::strtol(std::string(hex.substr(at, 2)).c_str(), nullptr, 16) / 255.f : 1.f;
  };
  return {channel(1), channel(3), channel(5), channel(7)};
}

// Lighter towards its own bright hue, and the brighter it is, towards white; darker towards a cool night.
Color Shade(Color color, double k) {
  if (k >= 0) {
    const float most = std::max({color.r, color.g, color.b, 0.04f});
    const Color bright{color.r / most, color.g / most, color.b / most, color.a};
    return Color::Lerp(color, Color::Lerp(bright, Color{1, 0.98f, 0.94f, color.a}, most * most),
                       float(std::min(k, 1.0)));
  }
  const Color night{color.r * 0.3f + 0.02f, color.g * 0.22f + 0.01f, color.b * 0.36f + 0.08f, color.a};
  return Color::Lerp(color, night, float(std::min(-k, 1.0)));
}

class PathReader {
 public:
  explicit PathReader(const std::string& text) : m_At(text.c_str()) {}

  void Read(Shape& shape) {
    char command = 0;
    while (Skip(), *m_At) {
      if (std::isalpha(static_cast<unsigned char>(*m_At))) command = *m_At++;
      const bool isRelative = std::islower(static_cast<unsigned char>(command));
      const Vec2 from = isRelative ? m_Pen : Vec2{};
      switch (std::toupper(command)) {
        case 'M':
        case 'L': Add(shape, from + Pair()); break;
        case 'H': Add(shape, {from.x + Number(), m_Pen.y}); break;
        case 'V': Add(shape, {m_Pen.x, from.y + Number()}); break;
        case 'Q': {
          const Vec2 a = from + Pair(), b = from + Pair();
          Curve(shape, m_Pen + (a - m_Pen) * (2 / 3.0), b + (a - b) * (2 / 3.0), b);
          break;
        }
        case 'C': {
          const Vec2 a = from + Pair(), b = from + Pair(), c = from + Pair();
          Curve(shape, a, b, c);
          break;
        }
        case 'Z': shape.isClosed = true; return;
        default: return;
      }
    }
  }

 private:
  const char* m_At;
  Vec2 m_Pen;

  void Skip() {
    while (*m_At == ' ' || *m_At == ',' || *m_At == '\n') ++m_At;
  }
  double Number() {
    Skip();
    char* end = nullptr;
    const double value = std::strtod(m_At, &end);
    m_At = end == m_At ? m_At + (*m_At != 0) : end;
    return value;
  }
  Vec2 Pair() {
    const double x = Number();
    return {x, Number()};
  }
  void Add(Shape& shape, Vec2 point) { shape.points.push_back(m_Pen = point); }
  void Curve(Shape& shape, Vec2 a, Vec2 b, Vec2 c) {
    const Vec2 from = m_Pen;
    const int steps =
        std::clamp(int((Vec2::Distance(from, a) + Vec2::Distance(a, b) + Vec2::Distance(b, c)) / 7), 4, 14);
    for (int i = 1; i <= steps; ++i) {
      const double t = double(i) / steps, u = 1 - t;
      Add(shape, from * (u * u * u) + a * (3 * u * u * t) + b * (3 * u * t * t) + c * (t * t * t));
    }
  }
};

// Reads the few elements that parts are made of: path, circle, ellipse, rect and g with an id.
class PartReader {
 public:
  static void ReadFile(const std::string& path, std::map<std::string, Part, std::less<>>& parts) {
    std::string text;
    Files::Read(path, text);
    if (const std::string mistake = Picture::MistakeIn(text); !mistake.empty()) Log::Error(path + ": " + mistake);
    Part* part = nullptr;
    for (size_t at = text.find('<'); at != text.npos; at = text.find('<', at + 1)) {
      if (text.compare(at, 4, "<!--") == 0) {
        at = text.find("-->", at);
        if (at == text.npos) return;
        continue;
      }
      const size_t end = text.find('>', at);
      const std::string tag = text.substr(at + 1, end - at - 1);
      if (tag.starts_with("g ")) {
        const std::string name = Attribute(tag, "id");
        part = &parts[name];
        if (!part->empty()) Log::Error(path + ": another file has the part " + name + " already");
      } else if (part && !tag.starts_with("/") && !tag.starts_with("svg")) {
        part->push_back(ReadShape(tag));
      }
    }
  }

 private:
  static std::string Attribute(const std::string& tag, const std::string& name) {
    const size_t at = tag.find(" " + name + "=\"");
    if (at == tag.npos) return "";
    const size_t from = at + name.size() + 3;
    return tag.substr(from, tag.find('"', from) - from);
  }
  static double Value(const std::string& tag, const std::string& name, double otherwise = 0) {
    const std::string text = Attribute(tag, name);
    return text.empty() ? otherwise : std::atof(text.c_str());
  }

  static Shape ReadShape(const std::string& tag) {
    Shape shape;
    shape.fill = Attribute(tag, "fill");
    shape.finish = Attribute(tag, "class");
    shape.isTwin = !Attribute(tag, "twin").empty();
    shape.bevel = Value(tag, "bevel", 4);
    shape.width = Value(tag, "stroke-width", 2);
    shape.alpha = Value(tag, "opacity", 1);
    if (tag.starts_with("path")) {
      shape.isClosed = false;
      const std::string path = Attribute(tag, "d");
      PathReader(path).Read(shape);
      if (!shape.isClosed && shape.finish != "line") CompleteHalf(shape);
    } else if (tag.starts_with("rect")) {
      AddRect(shape, Value(tag, "x"), Value(tag, "y"), Value(tag, "width"), Value(tag, "height"), Value(tag, "rx"));
    } else {
      const double r = Value(tag, "r"), rx = Value(tag, "rx", r), ry = Value(tag, "ry", r);
      const int count = std::clamp(int((rx + ry) * 0.7), 10, 48);
      for (int i = 0; i < count; ++i) {
        const double turn = i * 2 * M_PI / count;
        shape.points.push_back({Value(tag, "cx") + rx * std::cos(turn), Value(tag, "cy") + ry * std::sin(turn)});
      }
    }
    return shape;
  }

  // An open outline from axis to axis is one half of a symmetrical plate.
  static void CompleteHalf(Shape& shape) {
    shape.isClosed = true;
    const Points half = shape.points;
    if (half.size() < 2 || std::abs(half.front().x) > 0.01 || std::abs(half.back().x) > 0.01) return;
    for (size_t i = half.size() - 1; i-- > 1;) shape.points.push_back({-half[i].x, half[i].y});
  }

  static void AddRect(Shape& shape, double x, double y, double width, double height, double rx) {
    const Vec2 centers[] = {
        {x + rx, y + rx}, {x + width - rx, y + rx}, {x + width - rx, y + height - rx}, {x + rx, y + height - rx}};
    const int steps = rx > 0 ? std::clamp(int(rx / 3), 3, 10) : 0;
    for (int corner = 0; corner < 4; ++corner) {
      for (int i = 0; i <= steps; ++i) {
        const double turn = M_PI + (corner + (steps ? double(i) / steps : 0)) * M_PI / 2;
        shape.points.push_back(centers[corner] + Vec2{std::cos(turn), std::sin(turn)} * rx);
      }
    }
  }
};

// Where a row puts a part: "wing-swept -30 12 s1.2 r15 a2 gold one".
struct Placing {
  std::string part, paint;
  std::string_view motion; // what the game moves: a "wing" on each side, or a "rotor"
  Vec2 position, scale{1, 1};
  double angle = 0;
  int stages[2] = {0, 0}; // shown from this rank and level on
  int lastStages[2] = {999, 999};
  bool isAlone = false;

  explicit Placing(const std::string& text) {
    size_t at = 0;
    int numbers = 0;
    while (at < text.size()) {
      const size_t end = std::min(text.find(' ', at), text.size());
      const std::string word = text.substr(at, end - at);
      at = end + 1;
      if (word.empty()) continue;
      const double value = std::atof(word.c_str() + 1);
      const bool hasValue = word.size() > 1 && (std::isdigit(word[1]) || word[1] == '-' || word[1] == '.');
      if (part.empty())
        part = word;
      else if (std::isdigit(word[0]) || word[0] == '-' || word[0] == '.')
        (numbers++ ? position.y : position.x) = std::atof(word.c_str());
      else if (word == "one")
        isAlone = true;
      else if (word == "wing" || word == "rotor")
        motion = word == "wing" ? "wing" : "rotor";
      else if (hasValue && word[0] == 's')
        scale = {value, value};
      else if (hasValue && word[0] == 'w')
        scale.x = value;
      else if (hasValue && word[0] == 'h')
        scale.y = value;
      else if (hasValue && word[0] == 'r')
        angle = value;
      else if (hasValue && word[0] == 'a')
        stages[0] = int(value);
      else if (hasValue && word[0] == 'b')
        stages[1] = int(value);
      else if (hasValue && word[0] == 'A')
        lastStages[0] = int(value);
      else if (hasValue && word[0] == 'B')
        lastStages[1] = int(value);
      else
        paint = word;
    }
  }
  bool IsShown(const int (&now)[2]) const {
    return now[0] >= stages[0] && now[1] >= stages[1] && now[0] <= lastStages[0] && now[1] <= lastStages[1];
  }
};

struct Kit {
  Data table;
  std::map<std::string, Part, std::less<>> parts;

  static const Kit& Get() {
    static const Kit kit;
    return kit;
  }

 private:
  Kit() {
    const std::string folder = Files::Assets() + "/art/";
    std::string error;
    if (!ReadContent(folder + "kit.json", table, error)) Log::Error(error);
    for (const std::string& file : Files::List(folder + "parts")) PartReader::ReadFile(folder + "parts/" + file, parts);
    for (const char* list : {"rows", "families"})
      for (const auto& [name, row] : table[list].Rows()) {
        Check(name, row["parts"]);
        for (const Data& build : row["builds"].Items()) Check(name, build["parts"]);
        Check(name, row["paint"], true);
        Check(name, row["paints"], true);
      }
  }

  // Each text in the list, or in lists of it, must name a part or a paint.
  void Check(const std::string& row, const Data& named, bool isPaint = false) const {
    for (const Data& each : named.Items()) Check(row, each, isPaint);
    if (!named.IsText() || named.Text().empty()) return;
    const Placing placing(isPaint ? "" : named.Text());
    if (!isPaint && !parts.contains(placing.part)) Tell(row, "part", placing.part, parts);
    const std::string& paint = isPaint ? named.Text() : placing.paint;
    if (!paint.empty() && !table["paints"].Has(paint)) Tell(row, "paint", paint, table["paints"].Rows());
  }

  template <class Known>
  static void Tell(const std::string& row, const char* kind, const std::string& name, const Known& known) {
    std::vector<std::string> names;
    for (const auto& each : known) names.push_back(each.first);
    Log::Error("art/kit.json: " + row + " has the unknown " + kind + " " + Hint(name, names));
  }
};

class Drawer {
 public:
  Drawer(Vec2 size, double zoom, bool isTurned) : m_Size(size), m_Zoom(isTurned ? -zoom : zoom) {}

  enum Sides { BOTH = -1, FIRST, SECOND }; // as placed, and mirrored
  void Add(const Part& part, const Placing& placing, const Data& paint, Sides sides) {
    const bool hasTwin = !placing.isAlone && std::abs(placing.position.x) > 0.01;
    for (int side = 0; side < (hasTwin ? 2 : 1); ++side) {
      if (sides != BOTH && side != sides) continue;
      for (const Shape& shape : part) {
        AddShape(shape, placing, paint, side == 1);
        if (shape.isTwin) AddShape(shape, placing, paint, side == 1, true);
      }
    }
  }

  // Deep space of three colours that goes on where it ends, above and below: wide clouds, veins of light with dark dust
  // beside them, and stars.
  void AddSky(const Data& colors, uint32_t chance) {
    const auto next = [&](double low, double high) {
      chance = chance * 1664525u + 1013904223u;
      return low + (high - low) * (chance >> 8) / double(1 << 24);
    };
    const Color deep = ColorFromHex(colors[0].Text()), cloud = ColorFromHex(colors[1].Text()),
                light = ColorFromHex(colors[2].Text());
    const double height = m_Size.y;
    // A little larger than the frame: its edge would be half clear, a dark line where the sky repeats.
    const Vec2 end = m_Size + Vec2{4, 4};
    m_Body += Outline({{-4, -4}, {end.x, -4}, end, {-4, end.y}}) + " fill=\"" + Hex(deep) + "\"/>";
    const auto addCloud = [&](Vec2 at, Vec2 reach, double turn, Color color, double alpha) {
      const double most = std::max(reach.x, reach.y);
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
        way += next(-30, 30) - way * 0.1;
        at += Vec2{0, next(70, 120)}.Rotated(way);
        addCloud(at, {next(120, 220), next(200, 340)}, way, Color::Lerp(cloud, light, shine * 0.5f), 0.12);
        for (int wisp = 0; wisp < 5; ++wisp) {
          const Vec2 place = at + Vec2{next(-150, 150), next(-90, 90)}.Rotated(way);
          const Vec2 reach{next(24, 80), next(90, 230)};
          if (wisp < 3)
            addCloud(place, reach, way + next(-35, 35), Color::Lerp(cloud, light, shine), 0.13);
          else
            addCloud(place, reach, way + next(-35, 35), deep, 0.24);
        }
      }
    }
    for (int i = 0; i < 150; ++i) {
      char star[120];
      std::snprintf(star, sizeof star,
                    "<circle cx=\"%.0f\" cy=\"%.0f\" r=\"%.1f\" fill=\"#dfe8ff\" fill-opacity=\"%.2f\"/>",
                    next(0, m_Size.x), next(4, height - 4), next(0.8, 2), next(0.1, 0.45));
      m_Body += star;
    }
  }

  // The silhouette in ink lies below everything, so that the whole stands out from any ground; in front of a dark one,
  // a thin rim of light around it does.
  std::string Finish(double outline, double detail, const std::string& rim) const {
    std::string svg;
    char head[160];
    std::snprintf(head, sizeof head,
                  "<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"%g\" height=\"%g\" detail=\"%g\">", m_Size.x,
                  m_Size.y, detail);
    svg = head;
    const auto addSilhouette = [&](const std::string& color, double width, const char* alpha) {
      svg += "<path d=\"" + m_Silhouette + "\" fill=\"" + color + "\" stroke=\"" + color +
             "\" stroke-linejoin=\"round\" stroke-width=\"" + Short(width * 2) + "\" opacity=\"" + alpha + "\"/>";
    };
    if (!rim.empty()) addSilhouette(rim, outline + 1.5, "0.5");
    if (outline > 0) addSilhouette(Hex(kInk), outline, "1");
    return svg + m_Body + "</svg>";
  }

 private:
  Vec2 m_Size;
  double m_Zoom;
  std::string m_Silhouette, m_Body;
  int m_Gradients = 0;

  static std::string Short(double value) {
    char text[24];
    return {text, std::to_chars(text, text + sizeof text, value, std::chars_format::fixed, 1).ptr};
  }
  static std::string Hex(Color color) {
    const auto byte = [](float v) { return int(std::clamp(v, 0.f, 1.f) * 255 + 0.5f); };
    char text[8];
    std::snprintf(text, sizeof text, "#%02x%02x%02x", byte(color.r), byte(color.g), byte(color.b));
    return text;
  }
  static std::string Way(const Points& points) {
    std::string way = "M";
    for (const Vec2& p : points) way += Short(p.x) + " " + Short(p.y) + " ";
    return way;
  }
  static std::string Outline(const Points& points, bool isClosed = true) {
    return "<path d=\"" + Way(points) + (isClosed ? "Z\"" : "\"");
  }

  std::string Linear(Vec2 from, Vec2 to, Color a, Color b, float alphaA = 1, float alphaB = 1) {
    const std::string id = "g" + std::to_string(m_Gradients++);
    m_Body += "<linearGradient id=\"" + id + "\" gradientUnits=\"userSpaceOnUse\" x1=\"" + Short(from.x) + "\" y1=\"" +
              Short(from.y) + "\" x2=\"" + Short(to.x) + "\" y2=\"" + Short(to.y) + "\">" + Stop(0, a, alphaA) +
              Stop(1, b, alphaB) + "</linearGradient>";
    return "url(#" + id + ")";
  }
  static std::string Stop(double at, Color color, double alpha) {
    char text[96];
    std::snprintf(text, sizeof text, "<stop offset=\"%.2f\" stop-color=\"%s\" stop-opacity=\"%.2f\"/>", at,
                  Hex(color).c_str(), alpha);
    return text;
  }

  void AddShape(const Shape& shape, const Placing& placing, const Data& paint, bool isMirrored, bool isTwin = false) {
    const auto place = [&](Vec2 p) {
      if (isTwin) p.x = -p.x;
      p = Vec2{p.x * placing.scale.x, p.y * placing.scale.y}.Rotated(placing.angle) + placing.position;
      if (isMirrored) p.x = -p.x;
      return p * m_Zoom + m_Size / 2;
    };
    Points points = shape.points;
    for (Vec2& p : points) p = place(p);
    const double scale = std::abs(m_Zoom) * (std::abs(placing.scale.x) + std::abs(placing.scale.y)) / 2;
    const std::string& named = paint[shape.fill].Text();
    const Color color = ColorFromHex(named.empty() ? (shape.fill.starts_with("#") ? shape.fill : "#ff00ff") : named);
    const std::string finish = !shape.finish.empty()   ? shape.finish
                               : shape.fill == "glow"  ? "glow"
                               : shape.fill == "glass" ? "glass"
                                                       : "plate";

    if (finish == "line") return AddLine(points, shape, color, scale);
    if (points.size() < 3) return;
    double area = 0;
    for (size_t i = 0; i < points.size(); ++i) {
      const Vec2 a = points[i], b = points[(i + 1) % points.size()];
      area += a.x * b.y - b.x * a.y;
    }
    if (area < 0) std::reverse(points.begin(), points.end());
    if (finish == "glow") return AddGlow(points, color, scale, shape.alpha);
    if (finish == "soft") {
      const auto [low, high] = Bounds(shape.points);
      const Vec2 reach{(high.x - low.x) * placing.scale.x / 2, (high.y - low.y) * placing.scale.y / 2};
      return AddSoft(place((low + high) / 2), reach * std::abs(m_Zoom), isMirrored ? -placing.angle : placing.angle,
                     color, shape.alpha);
    }
    if (finish == "ball" || finish == "dusk") return AddBall(points, color, finish == "ball");
    if (finish == "across") return AddBand(points, color, shape.alpha);
    if (finish == "face") return AddFace(points, color);
    if (finish == "flat") {
      m_Body += Outline(points) + " fill=\"" + Hex(color) + "\" fill-opacity=\"" + Short(shape.alpha) + "\"/>";
      if (shape.alpha == 1) m_Silhouette += Way(points) + "Z";
      return;
    }
    m_Silhouette += Way(points) + "Z";
    if (finish == "glass") return AddGlass(points, color, scale);
    AddPlate(points, color, shape.bevel * scale, scale);
  }

  static std::pair<Vec2, Vec2> Bounds(const Points& points) {
    Vec2 low = points[0], high = points[0];
    for (const Vec2& p : points) {
      low = {std::min(low.x, p.x), std::min(low.y, p.y)};
      high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    return {low, high};
  }

  static Vec2 Normal(Vec2 a, Vec2 b) { return Vec2{b.y - a.y, a.x - b.x}.Normalized(); } // outwards

  static Points Inset(const Points& points, double by) {
    const size_t n = points.size();
    Points inner(n);
    for (size_t i = 0; i < n; ++i) {
      const Vec2 before = Normal(points[(i + n - 1) % n], points[i]), after = Normal(points[i], points[(i + 1) % n]);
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

  // A plate with bevelled edges: each edge is as bright as it faces the light.
  void AddPlate(const Points& points, Color color, double bevel, double scale) {
    const auto [low, high] = Bounds(points);
    bevel = std::min(bevel, std::min(high.x - low.x, high.y - low.y) * 0.3);
    m_Body += Outline(points) + " fill=\"" + Hex(Shade(color, -0.3)) + "\" stroke=\"" + Hex(kInk) +
              "\" stroke-width=\"" + Short(std::max(1.2, 1.6 * scale)) + "\" stroke-linejoin=\"round\"/>";
    const Points inner = Inset(points, bevel);
    for (size_t i = 0; bevel > 0.4 && i < points.size(); ++i) {
      const size_t next = (i + 1) % points.size();
      const Vec2 normal = Normal(points[i], points[next]);
      const double k = normal.Dot(kLight);
      // A quarter of a pixel larger on all sides, so that no seam shows between two of them.
      const Vec2 out = normal * 0.25, on{-out.y, out.x};
      m_Body += Outline({points[i] + out - on, points[next] + out + on, inner[next] - out + on, inner[i] - out - on}) +
                " fill=\"" + Hex(Shade(color, k > 0 ? k * 0.62 : k * 0.72)) + "\"/>";
    }
    const Vec2 middle = (low + high) / 2, reach = kLight * ((high - low).Length() / 2);
    const std::string face = Linear(middle + reach, middle - reach, Shade(color, 0.14), Shade(color, -0.18));
    m_Body += Outline(inner) + " fill=\"" + face + "\"/>";
  }

  // Lit from straight above, for what is stretched on a screen.
  void AddFace(const Points& points, Color color) {
    const auto [low, high] = Bounds(points);
    const std::string fill = Linear(low, {low.x, high.y}, Shade(color, 0.28), Shade(color, -0.14));
    m_Silhouette += Way(points) + "Z";
    m_Body += Outline(points) + " fill=\"" + fill + "\"/>";
  }

  void AddGlass(const Points& points, Color color, double scale) {
    const auto [low, high] = Bounds(points);
    const std::string fill = Linear({low.x, low.y}, {low.x, high.y}, Shade(color, 0.35), Shade(color, -0.75));
    m_Body += Outline(points) + " fill=\"" + fill + "\" stroke=\"" + Hex(kInk) + "\" stroke-width=\"" +
              Short(std::max(1.2, 2 * scale)) + "\"/>";
    Points shine = Inset(points, std::min(high.x - low.x, high.y - low.y) * 0.16);
    const Vec2 top = Bounds(shine).first, size = Bounds(shine).second - top;
    for (Vec2& p : shine)
      p = top + Vec2{(p.x - top.x) * 0.55, (p.y - top.y) * 0.5} + Vec2{size.x * 0.06, size.y * 0.04};
    m_Body += Outline(shine) + " fill=\"#ffffff\" fill-opacity=\"0.55\"/>";
  }

  // Bright in the middle, with a halo around that reaches over what lies below.
  void AddGlow(const Points& points, Color color, double scale, double alpha) {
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
    m_Body += Outline(Inset(points, thickness * 0.13)) + " fill=\"" + Hex(Shade(color, 0.5)) + "\"/>";
    m_Body += Outline(Inset(points, thickness * 0.25)) + " fill=\"" + Hex(Shade(color, 0.9)) + "\"/>";
  }

  // Light that fades to nothing at the outline of its ellipse.
  void AddSoft(Vec2 middle, Vec2 reach, double turn, Color color, double alpha) {
    AddRadial(middle, reach, turn,
              Stop(0, Shade(color, 0.35), alpha) + Stop(0.35, color, alpha * 0.55) + Stop(0.7, color, alpha * 0.14) +
                  Stop(1, color, 0));
  }

  void AddRadial(Vec2 middle, Vec2 reach, double turn, const std::string& stops) {
    const std::string id = "g" + std::to_string(m_Gradients++);
    char head[120], body[200];
    std::snprintf(head, sizeof head,
                  "<radialGradient id=\"%s\" gradientUnits=\"userSpaceOnUse\" cx=\"0\" cy=\"0\" r=\"%.1f\">",
                  id.c_str(), reach.x);
    std::snprintf(body, sizeof body,
                  "<g transform=\"translate(%.1f %.1f) rotate(%.1f) scale(1 %.3f)\"><circle r=\"%.1f\" "
                  "fill=\"url(#%s)\"/></g>",
                  middle.x, middle.y, turn, reach.y / reach.x, reach.x, id.c_str());
    m_Body += head + stops + "</radialGradient>" + body;
  }

  // Strongest along its middle, for beams.
  void AddBand(const Points& points, Color color, double alpha) {
    const auto [low, high] = Bounds(points);
    const std::string id = "g" + std::to_string(m_Gradients++);
    m_Body += "<linearGradient id=\"" + id + "\" gradientUnits=\"userSpaceOnUse\" x1=\"0\" y1=\"" + Short(low.y) +
              "\" x2=\"0\" y2=\"" + Short(high.y) + "\">" + Stop(0, color, 0) + Stop(0.3, color, alpha * 0.35) +
              Stop(0.5, color, alpha) + Stop(0.7, color, alpha * 0.35) + Stop(1, color, 0) + "</linearGradient>" +
              Outline(points) + " fill=\"url(#" + id + ")\"/>";
  }

  // A globe, or the night side that lies over one.
  void AddBall(const Points& points, Color color, bool isLit) {
    const auto [low, high] = Bounds(points);
    const double r = (high.x - low.x) / 2;
    const Vec2 middle = (low + high) / 2, bright = middle + kLight * (r * 0.6);
    const std::string id = "g" + std::to_string(m_Gradients++);
    char head[200];
    std::snprintf(head, sizeof head,
                  "<radialGradient id=\"%s\" gradientUnits=\"userSpaceOnUse\" cx=\"%.1f\" cy=\"%.1f\" r=\"%.1f\">",
                  id.c_str(), bright.x, bright.y, r * 1.65);
    m_Body += head;
    if (isLit)
      m_Body += Stop(0, Shade(color, 0.3), 1) + Stop(0.6, color, 1) + Stop(1, Shade(color, -0.6), 1);
    else
      m_Body += Stop(0, color, 0) + Stop(0.45, color, 0.1) + Stop(1, color, 0.85);
    m_Body += "</radialGradient>" + Outline(points) + " fill=\"url(#" + id + ")\"/>";
  }

  void AddLine(const Points& points, const Shape& shape, Color color, double scale) {
    char text[200];
    std::snprintf(text, sizeof text,
                  " fill=\"none\" stroke=\"%s\" stroke-width=\"%.1f\" stroke-opacity=\"%.2f\" stroke-linecap=\"round\" "
                  "stroke-linejoin=\"round\"/>",
                  Hex(color).c_str(), shape.width * scale, shape.alpha);
    m_Body += Outline(points, shape.isClosed) + text;
  }
};

struct Row {
  const Data* data = nullptr;
  int stages[2] = {1, 1};
};

// The row of that name, or of its beginning when the rest are stages.
std::optional<Row> FindRow(const Data& rows, std::string_view name) {
  Row row;
  std::vector<int> numbers;
  while (true) {
    if (const Data& found = rows[name]; !found.IsNone()) {
      row.data = &found;
      for (size_t i = 0; i < numbers.size() && i < 2; ++i) row.stages[i] = numbers[numbers.size() - 1 - i];
      return row;
    }
    const size_t cut = name.find_last_of("_.");
    if (cut == name.npos || cut + 1 >= name.size() || !std::all_of(name.begin() + cut + 1, name.end(), ::isdigit))
      return {};
    numbers.push_back(std::atoi(std::string(name.substr(cut + 1)).c_str()));
    name = name.substr(0, cut);
  }
}

// What moves is drawn apart: "medium_107.wing", its twin ".wing2" and ".rotor"; ".hull" is the rest of the ship.
struct Layer {
  std::string_view name, motion;
  Drawer::Sides sides = Drawer::BOTH;

  static Layer CutFrom(std::string_view& picture) {
    constexpr Layer kLayers[] = {
        {".hull", ""}, {".rotor", "rotor"}, {".wing", "wing", Drawer::FIRST}, {".wing2", "wing", Drawer::SECOND}};
    for (const Layer& layer : kLayers) {
      if (!picture.ends_with(layer.name)) continue;
      picture.remove_suffix(layer.name.size());
      return layer;
    }
    return {};
  }
  bool Shows(const Placing& placing) const { return name.empty() || placing.motion == motion; }
  bool IsIn(const Data& parts) const { // a ship without motion has no hull of its own
    return name.empty() || std::ranges::any_of(parts.Items(), [this](const Data& part) {
             const Placing placing(part.Text());
             return motion.empty() ? !placing.motion.empty() : placing.motion == motion;
           });
  }
};

// A row for a number that has none, such as "small_131". The number chooses one of the family's builds, so that
// neighbours never look alike, and from each of its lists.
Data Relative(const Data& families, std::string_view name) {
  const size_t cut = name.find('_');
  if (cut == name.npos) return {};
  const Data& family = families[name.substr(0, cut)];
  uint32_t number = uint32_t(std::atoi(std::string(name.substr(cut + 1)).c_str()));
  if (family.IsNone() || number == 0) return {};
  const auto choose = [&](const Data& list) -> const Data& {
    number = (number ^ number >> 15) * 0x2c1b3c6du + 0x9e3779b9u;
    number = (number ^ number >> 13) * 0x297a2d39u;
    return list[(number >> 8) % list.Count()];
  };
  Data row = family;
  if (const Data& builds = family["builds"]; builds.Count() > 0)
    for (const auto& [field, value] : builds[number % builds.Count()].Rows()) row.Set(field, value);
  Data::List parts;
  for (const Data& choices : row["parts"].Items()) {
    const std::string& part = choose(choices).Text();
    if (!part.empty()) parts.push_back(part);
  }
  row.Set("parts", parts);
  row.Set("paint", choose(family["paints"]));
  return row;
}
}

std::string ArtKit::Draw(std::string_view name) {
  const Kit& kit = Kit::Get();
  const Data& rows = kit.table["rows"];
  const Layer layer = Layer::CutFrom(name);
  const std::optional<Row> row = FindRow(rows, name);
  const Data relative = row ? Data() : Relative(kit.table["families"], name);
  if (!row && relative.IsNone()) return "";
  const Data& data = row ? *row->data : relative;
  const Data& model = data.Has("like") ? rows[data["like"].Text()] : data; // the same drawing in another paint
  const int stages[] = {row ? row->stages[0] : 1, row ? row->stages[1] : 1};

  const Data& size = model["size"];
  Drawer drawer(size.IsList() ? Vec2{size[0].Decimal(), size[1].Decimal()} : Vec2{size.Decimal(200), size.Decimal(200)},
                model["zoom"].Decimal(1), model["down"].Flag());
  const Data& paints = kit.table["paints"];
  const Data& coats = data["paint"]; // one, or one for each rank
  const Data& own = coats.IsList() ? coats[std::clamp<size_t>(stages[0], 1, coats.Count()) - 1] : coats;
  if (model.Has("sky")) drawer.AddSky(model["sky"], uint32_t(std::hash<std::string_view>()(name)));
  for (const Data& item : model["parts"].Items()) {
    const Placing placing(item.Text());
    if (!placing.IsShown(stages) || !layer.Shows(placing)) continue;
    const auto part = kit.parts.find(placing.part);
    if (part != kit.parts.end())
      drawer.Add(part->second, placing, paints[placing.paint.empty() ? own.Text() : placing.paint], layer.sides);
  }
  return drawer.Finish(model["outline"].Decimal(2.5), model["detail"].Decimal(), paints[own.Text()]["rim"].Text());
}

bool ArtKit::Has(std::string_view name) {
  const Data& table = Kit::Get().table;
  const Layer layer = Layer::CutFrom(name);
  if (const std::optional<Row> row = FindRow(table["rows"], name)) return layer.IsIn((*row->data)["parts"]);
  const Data relative = Relative(table["families"], name);
  return !relative.IsNone() && layer.IsIn(relative["parts"]);
}

const std::vector<std::string>& ArtKit::Names() {
  static const std::vector<std::string> names = [] {
    std::vector<std::string> all;
    for (const auto& row : Kit::Get().table["rows"].Rows()) all.push_back(row.first);
    for (const auto& family : Kit::Get().table["families"].Rows()) all.push_back(family.first + "_1");
    return all;
  }();
  return names;
}
