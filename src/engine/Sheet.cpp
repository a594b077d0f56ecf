/*
 * Paints filled areas and pen lines into a pixel buffer with smooth edges. Start sizes and clears
 * the sheet; each Add breaks its shape into edges, which are summed up in m_Changes as differences
 * between neighbouring pixels. Paint then adds these up along each row, turns the sums into shares
 * of 255 and lays the dye over the pixels. It also empties the sums again, so the next shape
 * starts from nothing. Pen lines become many overlapping pieces, all turned the same way, which
 * are painted together as one shape.
 */
#include "engine/Sheet.h"

#include <bit>

namespace {

// Each channel as a share of 255, rounded down.
uint32_t ScaledColor(uint32_t color, uint32_t share) {
  const auto twoChannels = [share](uint32_t pair) {
    // Two channels are worked on at once, 16 bits apart, and neither sum spills into the other.
    // This gives the division by 255 without dividing: 255 * 255 + 1 = 65026, plus 65026 >> 8 =
    // 254, is 65280, and that >> 8 is 255 again.
    const uint32_t product = pair * share + 0x10001;
    return (product + (product >> 8 & 0xff00ff)) >> 8 & 0xff00ff;
  };
  return twoChannels(color & 0xff00ff) | twoChannels(color >> 8 & 0xff00ff) << 8;
}

uint32_t Covered(uint32_t below, uint32_t paint) {
  // The colours are already multiplied by their alpha, so the paint is added whole and only what
  // lies below is dimmed.
  const uint32_t shining = 255 - (paint >> 24);
  return shining == 0 || below == 0 ? paint : paint + ScaledColor(below, shining);
}

// Fresh memory takes longer than most drawings, so there is always room for some more.
template <class Cell>
void Clean(std::vector<Cell>& cells, size_t count) {
  // Emptied first, so that resizing sets every cell to zero and not just the added ones.
  cells.clear();
  cells.reserve(std::bit_ceil(count));
  cells.resize(count);
}

Vec2 Beside(Vec2 way) { return {-way.y, way.x}; }

// The lines between the gaps.
std::vector<Contour> Dashed(const Contour& line, const std::vector<double>& dashes) {
  std::vector<Contour> lines{{{line.points[0]}}};
  double left = dashes[0];
  size_t dash = 0;
  // A closed line takes one step more, back to its first point.
  for (size_t i = 1; i < line.points.size() + line.isClosed; ++i) {
    const Vec2 to = line.points[i % line.points.size()];
    for (Vec2 from = line.points[i - 1]; from != to;) {
      const Vec2 next = Vec2::MoveTowards(from, to, left);
      left -= Vec2::Distance(from, next);
      from = next;
      if (dash % 2 == 0) lines.back().points.push_back(from);
      if (left > 1e-6) continue;
      left = std::max(dashes[++dash % dashes.size()], 0.5);
      if (dash % 2 == 0) lines.push_back({{from}});
    }
  }
  return lines;
}

}

Affine Affine::Inverse() const {
  // A space without area has no inverse; with a share of 0 each point lands on zero and nothing is
  // divided by zero.
  const double area = x.x * y.y - x.y * y.x, share = area == 0 ? 0 : 1 / area;
  const Affine turned{Vec2{y.y, -x.y} * share, Vec2{-y.x, x.x} * share, {}};
  return {turned.x, turned.y, -turned.Along(origin)};
}

void Sheet::Start(int width, int height) {
  m_Width = width;
  m_Height = height;
  // An empty range of rows: the first edge sets both ends, and painting without any edge does
  // nothing.
  m_Top = height;
  m_Bottom = 0;
  Clean(m_Pixels, size_t(width) * size_t(height));
  // One column more than the sheet is wide, since an edge in the last pixel passes its rest on to
  // the next.
  Clean(m_Changes, size_t(width + 1) * size_t(height));
  Clean(m_Rows, size_t(height));
}

void Sheet::Add(const Contour& area) {
  for (size_t i = 0; i < area.points.size(); ++i) AddEdge(area.points[i], area.points[(i + 1) % area.points.size()]);
}

// Edges going down count as plus and those going up as minus, so a row's sum returns to zero where
// the shape ends.
void Sheet::AddEdge(Vec2 from, Vec2 to) {
  const double way = from.y < to.y ? 1 : -1;
  if (way < 0) std::swap(from, to);
  const double top = std::max(from.y, 0.0), bottom = std::min(to.y, double(m_Height));
  // Drops level edges as well as those above or below the sheet, so the slope never divides by
  // zero.
  if (top >= bottom) return;
  const double slope = (to.x - from.x) / (to.y - from.y);
  double x = from.x + (top - from.y) * slope;
  const int first = int(top), end = int(std::ceil(bottom));
  m_Top = std::min(m_Top, first);
  m_Bottom = std::max(m_Bottom, end);
  for (int y = first; y < end; ++y) {
    // How much of this row the edge passes through: from 0.5 down to 2 it is 0.5 in row 0 and 1 in
    // row 1.
    const double height = std::min(bottom, y + 1.0) - std::max(top, double(y)), next = x + height * slope;
    AddEdgeInRow(y, x, next, height * way);
    x = next;
  }
}

// What lies right of the edge is covered, as far as the edge is high in this row.
void Sheet::AddEdgeInRow(int y, double from, double to, double height) {
  // An edge left of the sheet is moved to column 0, where it still covers the whole row; one
  // wholly to the right changes no pixel.
  const double left = std::clamp(std::min(from, to), 0.0, double(m_Width)),
               right = std::clamp(std::max(from, to), 0.0, double(m_Width));
  const int first = int(left);
  Row& row = m_Rows[size_t(y)];
  row.left = std::min(row.left, first);
  // Room for the pixel in which the edge ends and for the one after it, which takes the rest.
  row.right = std::max(row.right, std::min(int(right) + 2, m_Width));
  if (first == m_Width) return;
  float* changes = &m_Changes[size_t(y) * size_t(m_Width + 1)];
  double covered = 0, before = 0; // so far, and of the last pixel
  int x = first;
  for (; x + 1 < right; ++x) { // the edge goes on in the next pixel
    // `next` is the area right of the edge up to the end of this pixel, `here` this pixel's own
    // part. An edge from 0 to 2 over a full row gives 0.25 in the first pixel and 0.75 in the
    // second; the changes noted are 0.25, 0.5 and 0.25, which add up to 1.
    const double part = x + 1 - left, next = part * part / (2 * (right - left)), here = next - covered;
    changes[x] += float(height * (here - before));
    covered = next;
    before = here;
  }
  const double last = x + 1 - (left + right) / 2 - covered;
  changes[x] += float(height * (last - before));
  changes[x + 1] += float(height * (1 - last));
}

// Pieces of a line go round the same way, so that they add up where they meet.
void Sheet::AddPiece(const std::vector<Vec2>& points) {
  double area = 0;
  // Twice the area, with a sign that tells which way round the points go.
  for (size_t i = 2; i < points.size(); ++i) area += Beside(points[i - 1] - points[0]).Dot(points[i] - points[0]);
  for (size_t i = 0; i < points.size(); ++i) {
    const Vec2 from = points[i], to = points[(i + 1) % points.size()];
    if (area > 0)
      AddEdge(from, to);
    else
      AddEdge(to, from);
  }
}

// The part of a disc that starts there and turns so far, in degrees.
void Sheet::AddFan(Vec2 middle, Vec2 from, double turn) {
  // The number of steps grows with the root of the radius, so big arcs stay round: half a turn at
  // radius 4 takes 8.
  const int steps = std::max(1, int(std::ceil(std::abs(turn) / kDegrees * std::sqrt(from.Length()) * 1.2)));
  std::vector<Vec2> points{middle};
  for (int i = 0; i <= steps; ++i) points.push_back(middle + from.Rotated(turn * i / steps));
  AddPiece(points);
}

// Between two straight stretches with these ways, each as long as half the pen's width.
void Sheet::AddCorner(Vec2 at, Vec2 before, Vec2 after, const Pen& pen) {
  const double half = before.SqrLength(), turn = std::atan2(Beside(before).Dot(after), before.Dot(after)) * kDegrees;
  // Both lie on the outer side of the bend, where the two stretches leave a wedge open.
  const Vec2 from = Beside(before) * (turn > 0 ? -1 : 1), to = Beside(after) * (turn > 0 ? -1 : 1);
  if (pen.corner == Pen::Corner::ROUND) return AddFan(at, from, turn);
  const double opening = 1 + before.Dot(after) / half; // 2 where the line goes straight on
  // The tip lies sqrt(2 / opening) half widths from the corner, 1.41 at a right angle. The test
  // compares this with the longest point in squares, and it also keeps a line that turns straight
  // back, with an opening of 0, from dividing by zero.
  if (pen.corner == Pen::Corner::POINTED && opening * pen.longestPoint * pen.longestPoint >= 2)
    return AddPiece({at, at + from, at + (from + to) / opening, at + to});
  AddPiece({at, at + from, at + to});
}

void Sheet::AddEnd(Vec2 at, Vec2 outwards, const Pen& pen) {
  const Vec2 side = Beside(outwards);
  if (pen.end == Pen::End::ROUND) AddFan(at, -side, 180);
  if (pen.end == Pen::End::SQUARE) AddPiece({at + side, at + side + outwards, at - side + outwards, at - side});
}

void Sheet::Add(const Contour& line, const Pen& pen) {
  if (!pen.dashes.empty() && !line.points.empty()) {
    Pen solid = pen;
    solid.dashes.clear();
    // Each dash is an open line of its own and so gets its own ends.
    for (const Contour& dash : Dashed(line, pen.dashes)) Add(dash, solid);
    return;
  }
  std::vector<Vec2> points;
  // Points that nearly coincide are dropped, because a stretch without length has no direction for
  // its sides.
  for (const Vec2 point : line.points)
    if (points.empty() || Vec2::Distance(points.back(), point) > 1e-3) points.push_back(point);
  // A closed line may repeat its first point at the end, which would make another empty stretch.
  if (line.isClosed && points.size() > 2 && Vec2::Distance(points.back(), points[0]) < 1e-3) points.pop_back();
  if (points.size() < 2) return;
  const bool isClosed = line.isClosed && points.size() > 2;
  const auto at = [&points](size_t i) { return points[i % points.size()]; };
  const auto way = [&](size_t i) { return (at(i + 1) - at(i)).Normalized() * (pen.width / 2); };
  // Four points make four stretches when closed and three when open.
  const size_t stretches = points.size() - !isClosed;
  for (size_t i = 0; i < stretches; ++i) {
    const Vec2 side = Beside(way(i));
    AddPiece({at(i) + side, at(i + 1) + side, at(i + 1) - side, at(i) - side});
    if (isClosed || i + 1 < stretches) AddCorner(at(i + 1), way(i), way(i + 1), pen);
  }
  if (isClosed) return;
  AddEnd(points.front(), -way(0), pen);
  AddEnd(points.back(), way(stretches - 1), pen);
}

// Calls for each stretch of pixels in a row that are covered by the same share of 255.
template <class PaintStretch>
void Sheet::PaintRows(bool isEvenOdd, PaintStretch paintStretch) {
  for (int y = m_Top; y < m_Bottom; ++y) {
    // Reading a row also resets it, here and in the changes below, so the sheet needn't be cleared
    // between shapes.
    const Row row = std::exchange(m_Rows[size_t(y)], {});
    float* changes = &m_Changes[size_t(y) * size_t(m_Width + 1)];
    float sum = 0;
    for (int x = row.left, end; x < row.right; x = end) {
      sum += std::exchange(changes[x], 0.f);
      // A pixel without a change has the same cover as the one before it, so it joins the stretch.
      for (end = x + 1; end < row.right && changes[end] == 0;) ++end;
      // Even-odd folds the sum back to its distance from the nearest even number: 2 becomes 0, and
      // 1.25 becomes 0.75. Otherwise overlaps go beyond 1 and are cut to 1 below.
      const float covered = std::abs(isEvenOdd ? sum - 2 * std::round(sum / 2) : sum);
      const uint32_t share = uint32_t(std::min(covered, 1.f) * 255 + 0.5f);
      if (share > 0) paintStretch(x, y, end, share);
    }
    // The extra column lies outside the loop, so what edges left there must be cleared by hand.
    changes[m_Width] = 0;
  }
  m_Top = m_Height;
  m_Bottom = 0;
}

void Sheet::Paint(const Dye& dye, bool isEvenOdd) {
  const auto rowAt = [this](int y) { return &m_Pixels[size_t(y) * size_t(m_Width)]; };
  if (dye.way == Dye::Way::PLAIN) {
    PaintRows(isEvenOdd, [&](int x, int y, int end, uint32_t share) {
      const uint32_t paint = ScaledColor(dye.colors[0], share);
      for (uint32_t *pixel = rowAt(y) + x, *last = rowAt(y) + end; pixel < last; ++pixel)
        *pixel = Covered(*pixel, paint);
    });
    return;
  }
  const Affine toDye = dye.space.Inverse();
  // One pixel to the right always moves by the same step in the dye's space, so only the start of
  // a stretch needs the full mapping.
  const float stepX = float(toDye.x.x), stepY = float(toDye.x.y);
  const auto paintAlong = [&](auto shareAt) {
    PaintRows(isEvenOdd, [&](int x, int y, int end, uint32_t share) {
      const Vec2 start = toDye.At({double(x), double(y)});
      uint32_t* pixels = rowAt(y) + x;
      for (int i = 0; i < end - x; ++i) {
        const float at = shareAt(float(start.x) + stepX * float(i), float(start.y) + stepY * float(i));
        // Beyond the ends of the gradient its first or last colour goes on.
        const uint32_t color = dye.colors[size_t(std::clamp(at, 0.f, 1.f) * 255)];
        pixels[i] = Covered(pixels[i], share == 255 ? color : ScaledColor(color, share));
      }
    });
  };
  if (dye.way == Dye::Way::ALONG)
    paintAlong([](float x, float) { return x; });
  else
    paintAlong([](float x, float y) { return std::sqrt(x * x + y * y); });
}
