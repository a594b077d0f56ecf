/*
 * Turns the SVG elements of a part file into lists of points, and the words of a row into the
 * numbers of a placing. ReadArtParts goes through the text tag by tag: a g tag chooses the part,
 * and the shape tags after it are appended to that part. Paths pass through PathReader, which
 * flattens their curves, while rects and ellipses are worked out directly. ArtPlacing shares no
 * state with this and reads one line of words.
 */
#include "data/ArtParts.h"

#include <algorithm>
#include <cmath>

#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Picture.h"

namespace {

// Walks through path data with a pointer into the caller's string, so that string has to outlive
// the reader.
class PathReader {
 public:
  explicit PathReader(const std::string& text) : m_At(text.c_str()) {}

  // A number without a letter before it repeats the last command: "M0 0 10 0" adds two points.
  // Data that starts with a number has no command yet and ends the reading.
  void Read(ArtShape& shape) {
    char command = 0;
    // Blanks are skipped before the test, so that trailing ones count as the end.
    while (Skip(), *m_At) {
      if (std::isalpha(static_cast<unsigned char>(*m_At))) command = *m_At++;
      const bool isRelative = std::islower(static_cast<unsigned char>(command));
      // Taken once for each command, so all the points of a relative curve are measured from where
      // it starts.
      const Vec2 from = isRelative ? m_Pen : Vec2{};
      switch (std::toupper(command)) {
        case 'M':
        case 'L': Add(shape, from + Pair()); break;
        case 'H': Add(shape, {from.x + Number(), m_Pen.y}); break;
        case 'V': Add(shape, {m_Pen.x, from.y + Number()}); break;
        case 'Q': {
          const Vec2 a = from + Pair(), b = from + Pair();
          // A quadratic curve is drawn as a cubic one, with both control points two thirds of the
          // way to a. With x at 0, 30 and 60 they land at 20 and 40.
          Curve(shape, m_Pen + (a - m_Pen) * (2 / 3.0), b + (a - b) * (2 / 3.0), b);
          break;
        }
        case 'C': {
          const Vec2 a = from + Pair(), b = from + Pair(), c = from + Pair();
          Curve(shape, a, b, c);
          break;
        }
        // Reading ends with the first closed outline; whatever follows it is ignored.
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
    // Without a number here, one character is stepped over so that Read can't loop forever, but
    // not the final zero.
    m_At = end == m_At ? m_At + (*m_At != 0) : end;
    return value;
  }
  Vec2 Pair() {
    const double x = Number();
    return {x, Number()};
  }
  void Add(ArtShape& shape, Vec2 point) { shape.points.push_back(m_Pen = point); }
  void Curve(ArtShape& shape, Vec2 a, Vec2 b, Vec2 c) {
    const Vec2 from = m_Pen;
    // The steps follow the length of the control lines: three of 20 make 60 / 7, so 8 steps.
    const int steps =
        std::clamp(int((Vec2::Distance(from, a) + Vec2::Distance(a, b) + Vec2::Distance(b, c)) / 7), 4, 14);
    // Starts at 1 because the curve's first point is already in the list.
    for (int i = 1; i <= steps; ++i) {
      const double t = double(i) / steps, u = 1 - t;
      Add(shape, from * (u * u * u) + a * (3 * u * u * t) + b * (3 * u * t * t) + c * (t * t * t));
    }
  }
};

// Reads the few elements that parts are made of: path, circle, ellipse, rect and g with an id.
class PartReader {
 public:
  static void ReadFile(const std::string& path, ArtParts& parts) {
    std::string text;
    Files::Read(path, text);
    if (const std::string mistake = Picture::MistakeIn(text); !mistake.empty()) Log::Error(path + ": " + mistake);
    ArtPart* part = nullptr;
    for (size_t at = text.find('<'); at != text.npos; at = text.find('<', at + 1)) {
      if (text.compare(at, 4, "<!--") == 0) {
        // Jumps to the end of the comment, so that tags inside it aren't read as shapes.
        at = text.find("-->", at);
        if (at == text.npos) return;
        continue;
      }
      const size_t end = text.find('>', at);
      const std::string tag = text.substr(at + 1, end - at - 1);
      if (tag.starts_with("g ")) {
        const std::string id = Attribute(tag, "id");
        part = &parts[id];
        // The repeated id is reported, yet its shapes are still added to the existing part.
        if (!part->empty()) Log::Error(path + " has a part \"" + id + "\", as another file does");
      } else if (part && !tag.starts_with("/") && !tag.starts_with("svg")) {
        part->push_back(ReadShape(tag));
      }
    }
  }

 private:
  static std::string Attribute(const std::string& tag, const std::string& name) {
    // The leading space keeps "x" from matching in "cx", and "width" in "stroke-width".
    const size_t at = tag.find(" " + name + "=\"");
    if (at == tag.npos) return "";
    const size_t from = at + name.size() + 3;
    return tag.substr(from, tag.find('"', from) - from);
  }
  static double Value(const std::string& tag, const std::string& name, double otherwise = 0) {
    const std::string text = Attribute(tag, name);
    return text.empty() ? otherwise : std::atof(text.c_str());
  }

  static ArtShape ReadShape(const std::string& tag) {
    ArtShape shape;
    shape.fill = Attribute(tag, "fill");
    shape.finish = Attribute(tag, "class");
    shape.isTwin = !Attribute(tag, "twin").empty();
    shape.bevel = Value(tag, "bevel", 4);
    shape.width = Value(tag, "stroke-width", 2);
    shape.alpha = Value(tag, "opacity", 1);
    if (tag.starts_with("path")) {
      // Only a Z sets this again, so a path that is still open afterwards can be told apart as a
      // half.
      shape.isClosed = false;
      const std::string path = Attribute(tag, "d");
      PathReader(path).Read(shape);
      if (!shape.isClosed && shape.finish != "line") CompleteHalf(shape);
    } else if (tag.starts_with("rect")) {
      AddRect(shape, Value(tag, "x"), Value(tag, "y"), Value(tag, "width"), Value(tag, "height"), Value(tag, "rx"));
    } else {
      // With r standing in for both radii, circles and ellipses share this code.
      const double r = Value(tag, "r"), rx = Value(tag, "rx", r), ry = Value(tag, "ry", r);
      // A circle of radius 16 gets 32 * 0.7, so 22 points.
      const int count = std::clamp(int((rx + ry) * 0.7), 10, 48);
      for (int i = 0; i < count; ++i) {
        const double turn = i * 2 * M_PI / count;
        shape.points.push_back({Value(tag, "cx") + rx * std::cos(turn), Value(tag, "cy") + ry * std::sin(turn)});
      }
    }
    return shape;
  }

  // An open outline from axis to axis is one half of a symmetrical plate.
  static void CompleteHalf(ArtShape& shape) {
    shape.isClosed = true;
    const ArtPoints half = shape.points;
    if (half.size() < 2 || std::abs(half.front().x) > 0.01 || std::abs(half.back().x) > 0.01) return;
    // Goes back without the two ends, which lie on the axis and would be doubled: (0,-10), (8,0),
    // (0,10) gains just (-8,0).
    for (size_t i = half.size() - 1; i-- > 1;) shape.points.push_back({-half[i].x, half[i].y});
  }

  static void AddRect(ArtShape& shape, double x, double y, double width, double height, double rx) {
    const Vec2 centers[] = {
        {x + rx, y + rx}, {x + width - rx, y + rx}, {x + width - rx, y + height - rx}, {x + rx, y + height - rx}};
    // Square corners have no steps and give one point each; an rx of 12 gives 4 steps, so 5
    // points.
    const int steps = rx > 0 ? std::clamp(int(rx / 3), 3, 10) : 0;
    for (int corner = 0; corner < 4; ++corner) {
      for (int i = 0; i <= steps; ++i) {
        // Each corner covers a quarter turn, the upper left one from pointing left to pointing up.
        const double turn = M_PI + (corner + (steps ? double(i) / steps : 0)) * M_PI / 2;
        shape.points.push_back(centers[corner] + Vec2{std::cos(turn), std::sin(turn)} * rx);
      }
    }
  }
};

}

void ReadArtParts(const std::string& path, ArtParts& parts) { PartReader::ReadFile(path, parts); }

// The first word is the part, and the others are known by their first character. Later words win,
// so "s2 w3" is 3 wide and 2 high, while "w3 s2" is 2 both ways.
ArtPlacing::ArtPlacing(const std::string& text) {
  size_t at = 0;
  int numbers = 0;
  while (at < text.size()) {
    const size_t end = std::min(text.find(' ', at), text.size());
    const std::string word = text.substr(at, end - at);
    at = end + 1;
    if (word.empty()) continue;
    const double value = std::atof(word.c_str() + 1);
    // Without a number behind the letter a word falls through to the paint, so "gold" or "sand"
    // isn't taken for a setting.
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
    else if (hasValue && word[0] >= 'a' && word[0] <= 'c')
      stages[size_t(word[0] - 'a')] = int(value);
    else if (hasValue && word[0] >= 'A' && word[0] <= 'C')
      lastStages[size_t(word[0] - 'A')] = int(value);
    else
      paint = word;
  }
}
