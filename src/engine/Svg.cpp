/*
 * Paints SVG text onto a Sheet in one pass, without building a tree. SvgDrawer cuts one element
 * after another off the text, keeps a stack of styles for the open groups and collects gradients
 * as they come, so a gradient has to stand before the shape that uses it. AddOutline turns a shape
 * into contours of straight lines in sheet space, while the path keeps its bounds in the drawing's
 * own units for the gradients. The sheet then gets the contours with a Dye, fill first and stroke
 * on top. Names and values are views into the text, which has to outlive the drawing.
 */
#include "engine/Svg.h"

#include <charconv>

#include "engine/Log.h"
#include "engine/Sheet.h"

namespace {

// Reads numbers and letters, which may stand close together: "M10-5.5.5z".
class SvgValues {
 public:
  // Separators go at once here and after each value read, so IsDone is true as soon as nothing but
  // separators is left.
  explicit SvgValues(std::string_view text) : m_Text(text) { Skip(); }
  bool IsDone() const { return m_Text.empty(); }

  char Letter() { // 0 when a number comes next
    if (IsDone() || !std::isalpha(static_cast<unsigned char>(m_Text[0]))) return 0;
    return Take();
  }
  // Takes a single character, because the flags of an arc may touch what follows: "0110" is the
  // flags 0 and 1 and then the number 10.
  bool Flag() { return !IsDone() && Take() == '1'; }
  // Reads up to where the number can't go on: "10-5.5.5" gives 10, -5.5 and 0.5. Text that is no
  // number uses up all the rest and gives 0, as does an empty text.
  double Number() {
    constexpr double kMost = 1e5;
    double number = 0;
    // from_chars takes a minus but no plus.
    if (m_Text.starts_with('+')) m_Text.remove_prefix(1);
    const auto [end, error] = std::from_chars(m_Text.data(), m_Text.data() + m_Text.size(), number);
    m_Text.remove_prefix(error == std::errc() ? size_t(end - m_Text.data()) : m_Text.size()); // the rest is no use
    Skip();
    // from_chars also accepts "inf" and "nan", which become 0 here.
    return std::isfinite(number) ? std::clamp(number, -kMost, kMost) : 0;
  }
  Vec2 Point() {
    const double x = Number();
    return {x, Number()};
  }

 private:
  // Needs a character to be there; both callers ask IsDone first.
  char Take() {
    const char first = m_Text[0];
    m_Text.remove_prefix(1);
    Skip();
    return first;
  }
  // When only separators are left the search gives npos, which the min turns into the whole
  // length.
  void Skip() { m_Text.remove_prefix(std::min(m_Text.find_first_not_of(" ,\t\r\n"), m_Text.size())); }

  std::string_view m_Text;
};

struct SvgElement {
  std::string_view name; // "/g" where a "g" ends
  std::vector<std::pair<std::string_view, std::string_view>> attributes;
  bool isEmpty = false; // it ends at once

  // A missing attribute and an empty one look the same to callers, so their defaults apply to
  // both. Of a repeated one the first counts.
  std::string_view operator[](std::string_view wanted) const {
    for (const auto& [name, value] : attributes)
      if (name == wanted) return value;
    return "";
  }
  std::string_view Text(std::string_view wanted, std::string_view otherwise) const {
    const std::string_view value = (*this)[wanted];
    return value.empty() ? otherwise : value;
  }
  double Number(std::string_view wanted, double otherwise = 0) const {
    const std::string_view value = (*this)[wanted];
    return value.empty() ? otherwise : SvgValues(value).Number();
  }
  Vec2 Pair(std::string_view x, std::string_view y) const { return {Number(x), Number(y)}; }

  // Cuts the next one off the text; false at its end.
  bool TakeFrom(std::string_view& text) {
    constexpr std::string_view kBlanks = " \t\r\n";
    // A search that finds nothing gives npos, and then all that is left is cut. So a tag that
    // breaks off empties the text instead of being read past its end.
    const auto cut = [&text](size_t length) {
      const std::string_view part = text.substr(0, length);
      text.remove_prefix(std::min(length, text.size()));
      return part;
    };
    cut(text.find('<'));
    // A comment is passed over up to its "-->", because it may hold a '>' of its own.
    while (text.starts_with("<!") || text.starts_with("<?")) {
      cut(text.starts_with("<!--") ? text.find("-->") : text.find('>'));
      cut(text.find('<'));
    }
    if (text.empty()) return false;
    cut(1);
    // The search begins at 1 so that the slash of "/g" stays part of the name.
    name = cut(text.find_first_of(" \t\r\n/>", 1));
    attributes.clear();
    while (true) {
      cut(text.find_first_not_of(kBlanks));
      // The "/>" or ">" itself stays in the text; the next call drops it on its way to the next
      // '<'.
      isEmpty = text.starts_with('/');
      if (text.empty() || isEmpty || text[0] == '>') return true;
      const std::string_view attribute = cut(text.find('='));
      cut(text.find_first_of("\"'"));
      if (text.empty()) return true;
      // The value ends at the same kind of quote that opened it, so the other kind may stand
      // inside.
      const char quote = cut(1)[0];
      attributes.emplace_back(attribute, cut(text.find(quote)));
      cut(1);
    }
  }
};

// The outlines of one element.
class SvgPath {
 public:
  explicit SvgPath(const Affine& space) : m_Space(space) {}

  void MoveTo(Vec2 to) {
    contours.emplace_back();
    Add(m_Start = to);
  }
  // With nothing before it a line acts as a move, which is how polylines and Around begin. After a
  // closed contour a new one begins at the pen, which Close has put back to the start.
  void LineTo(Vec2 to) {
    if (contours.empty()) return MoveTo(to);
    if (contours.back().isClosed) MoveTo(pen);
    Add(to);
  }
  // Cuts the curve into straight lines, more of them the more it bends on the sheet. `bend` is 0
  // for evenly spaced points on a line, which gives one step. From (0, 0) over (0, 40) and (40,
  // 40) to (40, 0) at scale 1 it is 56.6, and the root of 56.6 * 8 is 21.3, so 22 steps.
  void CurveTo(Vec2 a, Vec2 b, Vec2 to) {
    const Vec2 from = pen;
    const double bend = std::max((from - a * 2 + b).Length(), (a - b * 2 + to).Length()) * m_Space.Scale();
    const int steps = std::clamp(int(std::ceil(std::sqrt(bend * 8))), 1, 200);
    for (int i = 1; i <= steps; ++i) {
      const double t = double(i) / steps, u = 1 - t;
      LineTo(from * (u * u * u) + a * (3 * u * u * t) + b * (3 * u * t * t) + to * (t * t * t));
    }
  }
  // Along an ellipse that is turned by some degrees; `start` and `sweep` are degrees, too.
  void Around(Vec2 middle, Vec2 radii, double start, double sweep, double turn = 0) {
    const double reach = std::max(radii.x, radii.y) * m_Space.Scale();
    // The count grows with the root of the radius, which keeps the lines about equally close to
    // the true arc, within a tenth of a pixel until the limit of 400. A full circle of radius 25
    // takes 6.283 * 5 * 1.2 = 37.7, so 38 lines.
    const int steps = std::clamp(int(std::ceil(std::abs(sweep) / kDegrees * std::sqrt(reach) * 1.2)), 1, 400);
    // Begins at 0 so that the start of the arc is a point, too; the line that leads to it draws
    // the straight sides of a "rect".
    for (int i = 0; i <= steps; ++i) {
      const double at = (start + sweep * i / steps) / kDegrees;
      LineTo(middle + Vec2{radii.x * std::cos(at), radii.y * std::sin(at)}.Rotated(turn));
    }
  }
  // Finds the middle of the ellipse from its two ends. The work is done in a space where the
  // ellipse is a circle of radius 1; the middle then goes back to the drawing's units and Around
  // draws the arc.
  void ArcTo(Vec2 radii, double turn, bool isLong, bool isClockwise, Vec2 to) {
    radii = {std::abs(radii.x), std::abs(radii.y)};
    // A flat ellipse would divide by 0 in `toCircle`, and ends that are the same would do so at
    // `half`.
    if (radii.x * radii.y == 0 || pen == to) return LineTo(to);
    // Holds `radii` by reference, so that calls after the radii have grown use the new ones.
    const auto toCircle = [&radii, turn](Vec2 point) { // of radius 1
      const Vec2 straight = point.Rotated(-turn);
      return Vec2{straight.x / radii.x, straight.y / radii.y};
    };
    const double least = Vec2::Distance(toCircle(pen), toCircle(to)) / 2;
    // Radii too short to reach both ends grow until they just do: with ends 30 apart and radii of
    // 10, `least` is 1.5 and the radii become 15.
    if (least > 1) radii *= least;
    const Vec2 from = toCircle(pen), end = toCircle(to), half = (end - from) / 2;
    // How far the middle lies beside the chord, as a multiple of half the chord. For a half of 0.6
    // it is 1.333, and 1.333 * 0.6 = 0.8, which fits 0.6² + 0.8² = 1. The max keeps rounding from
    // putting a negative number under the root; the sign picks one of the two circles through both
    // ends.
    const double aside = std::sqrt(std::max(0.0, 1 / half.SqrLength() - 1)) * (isLong == isClockwise ? -1 : 1);
    const Vec2 middle = from + half + Vec2{-half.y, half.x} * aside;
    const auto angle = [&middle](Vec2 at) { return std::atan2(at.y - middle.y, at.x - middle.x) * kDegrees; };
    double sweep = angle(end) - angle(from);
    // Angles lie between -180 and 180, so the difference may run the wrong way round: from 170 to
    // -170 it is -340, which becomes 20.
    if (isClockwise && sweep < 0) sweep += 360;
    if (!isClockwise && sweep > 0) sweep -= 360;
    Around(Vec2{middle.x * radii.x, middle.y * radii.y}.Rotated(turn), radii, angle(from), sweep, turn);
    // Ends exactly on the given point, whatever rounding has done to the arc.
    LineTo(to);
  }
  // The pen goes back to where the contour began, so relative commands after it count from there.
  void Close() {
    if (contours.empty()) return;
    contours.back().isClosed = true;
    pen = m_Start;
  }

  std::vector<Contour> contours; // on the sheet
  // These stay in the drawing's own units, unlike the contours. The bounds begin inside out, so
  // that the first point sets both.
  Vec2 pen, low{1e9, 1e9}, high{-1e9, -1e9};

 private:
  // Needs a contour to add to; MoveTo and LineTo see to that.
  void Add(Vec2 point) {
    pen = point;
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
    contours.back().points.push_back(m_Space.At(point));
  }
  Affine m_Space;
  Vec2 m_Start;
};

// Runs the commands of a "d" attribute. A letter holds for the numbers after it until the next
// letter comes. An unknown letter, or numbers before the first one, end the path, and what came
// before is kept.
void ReadPath(std::string_view text, SvgPath& path) {
  SvgValues values(text);
  char command = 0;
  Vec2 handle; // of the curve before; the next one may go on smoothly
  while (!values.IsDone()) {
    if (const char letter = values.Letter()) command = letter;
    const bool isRelative = std::islower(static_cast<unsigned char>(command));
    // `smooth` is the last handle mirrored at the pen: pen (10, 0) and handle (8, 3) give (12,
    // -3).
    const Vec2 from = isRelative ? path.pen : Vec2{}, smooth = path.pen * 2 - handle;
    const auto curve = [&path, &handle](Vec2 a, Vec2 b, Vec2 to) {
      path.CurveTo(a, b, to);
      handle = b;
    };
    // One handle becomes two, each two thirds of the way from an end to it, which gives the same
    // curve.
    const auto flatCurve = [&path, &handle](Vec2 middle, Vec2 to) {
      path.CurveTo(Vec2::Lerp(path.pen, middle, 2 / 3.0), Vec2::Lerp(to, middle, 2 / 3.0), to);
      handle = middle;
    };
    // `from` is a copy, so all points of one command count from where the pen was when it began.
    const auto point = [&values, from] { return from + values.Point(); };
    const char kind = char(std::toupper(static_cast<unsigned char>(command)));
    switch (kind) {
      case 'M':
        path.MoveTo(point());
        // Further pairs after a move are lines: "m1 1 2 2" moves to (1, 1) and draws to (3, 3).
        command = isRelative ? 'l' : 'L';
        break;
      case 'L': path.LineTo(point()); break;
      case 'H': path.LineTo({from.x + values.Number(), path.pen.y}); break;
      case 'V': path.LineTo({path.pen.x, from.y + values.Number()}); break;
      case 'C': {
        // Read in statements of their own, since the order in which arguments are worked out is
        // not fixed and the numbers have to come in the order of the text.
        const Vec2 a = point(), b = point();
        curve(a, b, point());
        break;
      }
      case 'S': {
        const Vec2 b = point();
        curve(smooth, b, point());
        break;
      }
      case 'Q': {
        const Vec2 middle = point();
        flatCurve(middle, point());
        break;
      }
      case 'T': flatCurve(smooth, point()); break;
      case 'A': {
        const Vec2 radii = values.Point();
        const double turn = values.Number();
        const bool isLong = values.Flag(), isClockwise = values.Flag();
        path.ArcTo(radii, turn, isLong, isClockwise, point());
        break;
      }
      case 'Z': path.Close(); break;
      default: return;
    }
    // After other commands the handle is the pen itself, so a following "S" or "T" has nothing to
    // mirror and starts from the pen.
    if (std::string_view("CSQT").find(kind) == std::string_view::npos) handle = path.pen;
  }
}

// A name that is not known adds no contour, and then nothing is painted for it.
void AddOutline(const SvgElement& element, SvgPath& path) {
  const std::string_view name = element.name;
  if (name == "path") return ReadPath(element["d"], path);
  if (name == "line") {
    path.MoveTo(element.Pair("x1", "y1"));
    path.LineTo(element.Pair("x2", "y2"));
  } else if (name == "polyline" || name == "polygon") {
    for (SvgValues values(element["points"]); !values.IsDone();) path.LineTo(values.Point());
    if (name == "polygon") path.Close();
  } else if (name == "circle" || name == "ellipse") {
    const double r = element.Number("r");
    path.Around(element.Pair("cx", "cy"), {element.Number("rx", r), element.Number("ry", r)}, 0, 360);
    path.Close();
  } else if (name == "rect") {
    const Vec2 low = element.Pair("x", "y"), size = element.Pair("width", "height"), high = low + size;
    // Either radius stands in for the other when one is missing. Both stop at half a side: "rx" 8
    // in a width of 10 becomes 5.
    const double round = element.Number("rx", element.Number("ry"));
    const Vec2 radii{std::min(round, size.x / 2), std::min(element.Number("ry", round), size.y / 2)};
    // With square corners each Around gives just its corner. The four go clockwise from the top
    // left, joined by lines.
    const double sweep = round > 0 ? 90 : 0;
    path.Around(low + radii, radii, 180, sweep);
    path.Around({high.x - radii.x, low.y + radii.y}, radii, 270, sweep);
    path.Around(high - radii, radii, 0, sweep);
    path.Around({low.x + radii.x, high.y - radii.y}, radii, 90, sweep);
    path.Close();
  }
}

// Gives alpha in the top byte and the colour below, not yet multiplied. For "#f80" each digit is
// doubled: 0xf00 * 0x1100 = 0xff0000 and 0x80 * 0x110 = 0x8800 make 0xff8800. A name such as "red"
// is logged and comes out black.
uint32_t ReadColor(std::string_view text, double alpha) {
  uint32_t color = 0;
  const char* end = text.data() + text.size();
  const bool isKnown = text.starts_with('#') && (text.size() == 4 || text.size() == 7) &&
                       std::from_chars(text.data() + 1, end, color, 16).ptr == end;
  if (!isKnown) Log::Once("A drawing has \"" + std::string(text) + "\" for a colour, which has to be like #ff8800");
  if (text.size() == 4) color = (color & 0xf00) * 0x1100 | (color & 0xf0) * 0x110 | (color & 0xf) * 0x11;
  return color | uint32_t(std::clamp(alpha, 0.0, 1.0) * 255) << 24;
}

uint32_t Faded(uint32_t color, double opacity) {
  return (color & 0xffffff) | uint32_t((color >> 24) * std::clamp(opacity, 0.0, 1.0)) << 24;
}

// The second one has so many parts of 256.
uint32_t Mixed(uint32_t a, uint32_t b, uint32_t part) {
  // Works on two channels at once, 16 bits apart, which leaves each one the room for its product
  // with up to 256.
  const auto two = [part](uint32_t x, uint32_t y) { return (x * (256 - part) + y * part) >> 8 & 0xff00ff; };
  return two(a & 0xff00ff, b & 0xff00ff) | two(a >> 8 & 0xff00ff, b >> 8 & 0xff00ff) << 8;
}

// Half covering red, 0x80ff0000, becomes 0x80800000.
uint32_t MultipliedByAlpha(uint32_t color) {
  const uint32_t alpha = color >> 24;
  const auto channel = [=](int shift) { return (color >> shift & 255) * alpha / 255 << shift; };
  return alpha << 24 | channel(16) | channel(8) | channel(0);
}

// Each transform goes to the right of those before it, so the last one acts on a point first:
// "translate(10 5) scale(2)" takes (1, 1) to (2, 2) and then to (12, 7).
Affine ReadTransform(std::string_view text) {
  Affine whole;
  while (text.find('(') != text.npos) {
    // The last character stands in for a missing bracket, so `close + 1` stays within the text.
    const size_t open = text.find('('), close = std::min(text.find(')'), text.size() - 1);
    std::string_view name = text.substr(0, open);
    name.remove_prefix(std::min(name.find_first_not_of(" ,\t\r\n"), name.size()));
    SvgValues values(text.substr(open + 1, close - open - 1));
    text.remove_prefix(close + 1);
    // A lone number of "scale" holds for both directions; for the others the second is 0.
    const double a = values.Number(), b = values.IsDone() ? name == "scale" ? a : 0 : values.Number();
    const auto turned = [a] { return Affine{Vec2{1, 0}.Rotated(a), Vec2{0, 1}.Rotated(a), {}}; };
    if (name == "translate") whole = whole * Affine{.origin = {a, b}};
    if (name == "scale") whole = whole * Affine{{a, 0}, {0, b}, {}};
    if (name == "rotate") {
      const Vec2 middle{b, values.Number()};
      // Takes the middle to the origin, turns there and takes it back. Without a middle both its
      // parts are 0.
      whole = whole * Affine{.origin = middle} * turned() * Affine{.origin = -middle};
    }
    if (name == "skewX") whole = whole * Affine{{1, 0}, {std::tan(a / kDegrees), 1}, {}};
    if (name == "skewY") whole = whole * Affine{{1, std::tan(a / kDegrees)}, {0, 1}, {}};
    if (name == "matrix") {
      const Vec2 y = values.Point();
      whole = whole * Affine{{a, b}, y, values.Point()};
    }
  }
  return whole;
}

// What an element has from those around it, unless it says otherwise.
struct SvgStyle {
  Affine space;
  std::string_view fill = "#000", stroke = "none";
  double opacity = 1, fillOpacity = 1, strokeOpacity = 1;
  bool isEvenOdd = false;
  Pen pen;

  // Runs on a copy of the surrounding style, or on a fresh one for the root. `space` and `opacity`
  // build up on the way down, while the other values are replaced when the element has its own.
  void Take(const SvgElement& element) {
    space = space * ReadTransform(element["transform"]);
    fill = element.Text("fill", fill);
    stroke = element.Text("stroke", stroke);
    opacity *= element.Number("opacity", 1);
    fillOpacity = element.Number("fill-opacity", fillOpacity);
    strokeOpacity = element.Number("stroke-opacity", strokeOpacity);
    isEvenOdd = element.Text("fill-rule", isEvenOdd ? "evenodd" : "") == "evenodd";
    pen.width = element.Number("stroke-width", pen.width);
    pen.longestPoint = element.Number("stroke-miterlimit", pen.longestPoint);
    if (const std::string_view corner = element["stroke-linejoin"]; !corner.empty())
      pen.corner = corner == "round" ? Pen::Corner::ROUND : corner == "bevel" ? Pen::Corner::CUT : Pen::Corner::POINTED;
    if (const std::string_view end = element["stroke-linecap"]; !end.empty())
      pen.end = end == "round" ? Pen::End::ROUND : end == "square" ? Pen::End::SQUARE : Pen::End::FLAT;
    if (const std::string_view dashes = element["stroke-dasharray"]; !dashes.empty()) {
      pen.dashes.clear();
      // "none" leaves the list empty; read as a number it would become a dash of 0.
      for (SvgValues values(dashes == "none" ? "" : dashes); !values.IsDone();) pen.dashes.push_back(values.Number());
    }
  }
};

// Keeps the element and works out its places only when a shape is filled, since shares depend on
// that shape's bounds.
class SvgGradient {
 public:
  explicit SvgGradient(const SvgElement& element) : m_Element(element) {}

  std::string_view Id() const { return m_Element["id"]; }
  // Whether its places are shares of the shape that it fills, not of the whole drawing.
  bool IsOverShape() const { return m_Element["gradientUnits"] != "userSpaceOnUse"; }

  // A stop can't lie before the last one: 0.4 after 0.6 counts as 0.6. Colors relies on this
  // order.
  void AddStop(const SvgElement& stop) {
    const double before = m_Stops.empty() ? 0 : m_Stops.back().at;
    m_Stops.push_back({std::clamp(Length(stop["offset"], 0, 1, true), before, 1.0),
                       ReadColor(stop.Text("stop-color", "#000"), stop.Number("stop-opacity", 1))});
  }

  // Over what lies between two corners.
  Dye OfBox(Vec2 low, Vec2 high, const SvgStyle& style, double opacity) const {
    const Vec2 size = high - low;
    const auto place = [&](std::string_view x, std::string_view y, std::string_view otherX, std::string_view otherY) {
      return Vec2{Length(m_Element.Text(x, otherX), low.x, size.x, IsOverShape()),
                  Length(m_Element.Text(y, otherY), low.y, size.y, IsOverShape())};
    };
    Dye dye{.colors = Colors(opacity)};
    Affine own;
    if (m_Element.name == "linearGradient") {
      dye.way = Dye::Way::ALONG;
      own.origin = place("x1", "y1", "0%", "0%");
      // The x axis runs from the start of the gradient to its end, and y stands at a right angle
      // to it, equally long.
      own.x = place("x2", "y2", "100%", "0%") - own.origin;
      own.y = {-own.x.y, own.x.x};
    } else {
      dye.way = Dye::Way::AROUND;
      own.origin = place("cx", "cy", "50%", "50%");
      // A share of the radius refers to the diagonal over the root of 2: a box of 30 by 40 gives
      // 35.4, so "50%" is 17.7.
      const double r = Length(m_Element.Text("r", "50%"), 0, size.Length() / std::sqrt(2), IsOverShape());
      own.x = {r, 0};
      own.y = {0, r};
    }
    // Read from the right: the gradient's axes, its own transform, then the space of the shape.
    dye.space = style.space * ReadTransform(m_Element["gradientTransform"]) * own;
    return dye;
  }

 private:
  struct Stop {
    double at;
    uint32_t color;
  };

  // "25%" is a share of the whole; so is "0.25" where lengths are shares.
  static double Length(std::string_view text, double start, double whole, bool isShare) {
    const double number = SvgValues(text).Number();
    if (text.ends_with('%')) return start + number / 100 * whole;
    return isShare ? start + number * whole : number;
  }

  // Before the first stop its colour holds, and after the last one that colour. A stop at 0.5 has
  // `end` 127, so entries up to 126 lead to it and 127 has its full colour. Two stops at one place
  // make a sharp edge: the loop between them doesn't run, and nothing is divided by 0.
  std::array<uint32_t, 256> Colors(double opacity) const {
    std::array<uint32_t, 256> colors{};
    if (m_Stops.empty()) return colors;
    size_t i = 0;
    uint32_t from = Faded(m_Stops[0].color, opacity);
    for (const Stop& stop : m_Stops) {
      const uint32_t to = Faded(stop.color, opacity);
      const size_t first = i, end = size_t(stop.at * 255);
      for (; i < end; ++i) colors[i] = MultipliedByAlpha(Mixed(from, to, uint32_t((i - first) * 256 / (end - first))));
      from = to;
    }
    while (i < colors.size()) colors[i++] = MultipliedByAlpha(from);
    return colors;
  }

  SvgElement m_Element;
  std::vector<Stop> m_Stops;
};

class SvgDrawer {
 public:
  explicit SvgDrawer(Sheet& sheet) : m_Sheet(sheet) {}

  bool Draw(std::string_view text, int width, int height) {
    SvgElement element;
    while (element.TakeFrom(text)) {
      if (element.name == "svg") {
        if (!Begin(element, width, height)) return false;
      } else if (m_Styles.empty()) {
        return false;
      } else if (element.name.ends_with("Gradient")) {
        // The closing tag ends with the same word, so its slash has to be looked for.
        if (element.name[0] != '/') m_Gradients.emplace_back(element);
      } else if (element.name == "stop") {
        if (!m_Gradients.empty()) m_Gradients.back().AddStop(element);
      } else if (element.name == "/g") {
        // The root's style stays, even when there are more "/g" than groups.
        if (m_Styles.size() > 1) m_Styles.pop_back();
      } else if (element.name[0] != '/') {
        SvgStyle style = m_Styles.back();
        style.Take(element);
        // An empty "<g/>" must not be pushed, since no "/g" follows to take it off again.
        if (element.name != "g")
          Draw(element, style);
        else if (!element.isEmpty)
          m_Styles.push_back(std::move(style));
      }
    }
    return !m_Styles.empty();
  }

 private:
  // Chooses the size of the sheet and the space of the root. A "viewBox" of 0 0 24 24 without
  // "width" and "height", drawn into 100 by 50, gets the scale 50 / 24 and a sheet of 50 by 50.
  bool Begin(const SvgElement& element, int width, int height) {
    SvgValues view(element["viewBox"]);
    const Vec2 corner = view.Point(), inside = view.Point();
    const Vec2 size{element.Number("width", inside.x), element.Number("height", inside.y)};
    if (!(size.x > 0 && size.y > 0)) return false;
    const double scale = std::min(width / size.x, height / size.y);
    const Vec2 whole = size * scale;
    // The small extra keeps a side like 49.9999999 from losing a pixel to rounding.
    m_Sheet.Start(std::max(1, int(whole.x + 1e-3)), std::max(1, int(whole.y + 1e-3)));
    m_Low = corner;
    m_High = corner + (inside.x > 0 && inside.y > 0 ? inside : size);
    const Vec2 shown = m_High - m_Low;
    const double fits = std::min(whole.x / shown.x, whole.y / shown.y);
    SvgStyle& style = m_Styles.emplace_back();
    // Centres what is shown where the "viewBox" has other proportions than the size, and brings
    // its corner to the edge of that.
    style.space = {{fits, 0}, {0, fits}, (whole - shown * fits) / 2 - corner * fits};
    style.Take(element);
    return true;
  }

  void Draw(const SvgElement& element, const SvgStyle& style) {
    SvgPath path(style.space);
    AddOutline(element, path);
    if (path.contours.empty()) return;
    if (style.fill != "none") {
      for (const Contour& contour : path.contours) m_Sheet.Add(contour);
      m_Sheet.Paint(DyeOf(style.fill, style.fillOpacity, style, path), style.isEvenOdd);
    }
    // The contours are in sheet units already, so the pen's width and dashes have to be scaled to
    // match.
    const double scale = style.space.Scale();
    if (style.stroke == "none" || style.pen.width * scale < 0.01) return;
    Pen pen = style.pen;
    pen.width *= scale;
    for (double& dash : pen.dashes) dash *= scale;
    for (const Contour& contour : path.contours) m_Sheet.Add(contour, pen);
    m_Sheet.Paint(DyeOf(style.stroke, style.strokeOpacity, style, path));
  }

  Dye DyeOf(std::string_view text, double alpha, const SvgStyle& style, const SvgPath& path) const {
    const double opacity = alpha * style.opacity;
    if (!text.starts_with("url(#")) return {.colors = {MultipliedByAlpha(ReadColor(text, opacity))}};
    // 5 is the length of "url(#". In "url(#sky)" the bracket is at 8, which leaves 3 characters.
    const std::string_view id = text.substr(5, text.find(')') - 5);
    for (auto gradient = m_Gradients.rbegin(); gradient != m_Gradients.rend(); ++gradient) { // most stand just before
      if (gradient->Id() != id) continue;
      const bool isOverShape = gradient->IsOverShape();
      return gradient->OfBox(isOverShape ? path.low : m_Low, isOverShape ? path.high : m_High, style, opacity);
    }
    Log::Once("A drawing has no gradient \"" + std::string(id) + "\" before the shape that it fills");
    return {};
  }

  Sheet& m_Sheet;
  Vec2 m_Low, m_High; // corners of what the drawing shows
  // The root's at the bottom, the innermost open group's on top; empty until Begin has run.
  std::vector<SvgStyle> m_Styles;
  std::vector<SvgGradient> m_Gradients;
};

}

bool DrawSvg(std::string_view text, int width, int height, Sheet& sheet) {
  return SvgDrawer(sheet).Draw(text, width, height);
}
