/*
 * Collects the shapes of one picture and can paint them in software. Start empties the lists,
 * AddShape appends four corners to a batch of equal page and clip, and Rasterise splits the rows
 * into bands, each of which walks the batches in their order. A Filler turns a shape into rows of
 * pixels, samples the atlas page between texels, tints the result and blends it over what is
 * there, two pixels at a time. Corners and pages must stay unchanged while the bands run.
 */
#include "engine/Batches.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <thread>

#include "engine/Atlas.h"

namespace {

// Two pixels side by side, with 16 bits for each of their channels: the processor blends them at once.
using Pair = uint16_t __attribute__((vector_size(16)));
using Channels = float __attribute__((vector_size(16)));

// Copied with memcpy because a pair may start at any pixel, not just at a multiple of eight bytes.
inline Pair Load(const uint32_t* pixels) {
  uint8_t __attribute__((vector_size(8))) bytes;
  std::memcpy(&bytes, pixels, 8);
  return __builtin_convertvector(bytes, Pair);
}

// Keeps the low byte of each channel, so values must already be at most 255.
inline void Store(uint32_t* pixels, Pair pair) {
  const auto bytes = __builtin_convertvector(pair, uint8_t __attribute__((vector_size(8))));
  std::memcpy(pixels, &bytes, 8);
}

// Where two neighbouring pixels look in a page: texels in 16.16 bits, and the parts after the point once more for
// every channel.
struct Spots {
  // The parts are the low 16 bits of u and v. They wrap when a texel is passed, just as those bits
  // do: 1.75 plus 0.5 takes the part from 0xC000 to 0x4000 while u >> 16 goes from 1 to 2.
  int32_t u, v, nextU, nextV;
  Pair partU, partV;

  static Pair Both(int32_t first, int32_t second) {
    const uint16_t a = uint16_t(first), b = uint16_t(second);
    return Pair{a, a, a, a, b, b, b, b};
  }
  Spots(int32_t u, int32_t v, int32_t stepU, int32_t stepV)
      : u(u), v(v), nextU(u + stepU), nextV(v + stepV), partU(Both(u, nextU)), partV(Both(v, nextV)) {}
  void Move(int32_t wayU, int32_t wayV, Pair partWayU, Pair partWayV) {
    u += wayU, v += wayV, nextU += wayU, nextV += wayV;
    partU += partWayU, partV += partWayV;
  }
};

// Where b is below a the difference wraps, but the sum is right again, as the true result fits in
// 16 bits: 200 to 100 with a share of 64 is (51200 - 6400) >> 8 = 175.
inline Pair Mixed(Pair a, Pair b, Pair share) { return ((a << 8) + (b - a) * share) >> 8; }

// False where there is nothing to see, as over most of a drawing with a soft glow.
inline bool Sample(const uint32_t* texels, int rowLength, const Spots& spots, Pair& paint) {
  const uint32_t *first = texels + ptrdiff_t(spots.v >> 16) * rowLength + (spots.u >> 16),
                 *second = texels + ptrdiff_t(spots.nextV >> 16) * rowLength + (spots.nextU >> 16);
  // Reads a texel and its right neighbour together. With the row below, each pixel needs four
  // texels, so a page must have a spare row after its last.
  const auto both = [](const uint32_t* at) {
    uint64_t value;
    std::memcpy(&value, at, 8);
    return value;
  };
  if ((both(first) | both(second) | both(first + rowLength) | both(second + rowLength)) == 0) return false;
  const Pair top1 = Load(first), top2 = Load(second), low1 = Load(first + rowLength), low2 = Load(second + rowLength);
  // These regroup the texels by side: left takes the left texel of both pixels, right the other.
  // Rows are mixed first, then the sides.
  const auto left = [](Pair a, Pair b) { return __builtin_shufflevector(a, b, 0, 1, 2, 3, 8, 9, 10, 11); };
  const auto right = [](Pair a, Pair b) { return __builtin_shufflevector(a, b, 4, 5, 6, 7, 12, 13, 14, 15); };
  const Pair shareU = spots.partU >> 8, shareV = spots.partV >> 8;
  paint = Mixed(Mixed(left(top1, top2), left(low1, low2), shareV), Mixed(right(top1, top2), right(low1, low2), shareV),
                shareU);
  return true;
}

// The paint is already multiplied by its alpha, so only the target is scaled. Adding alpha >> 7
// turns 255 into 256, so opaque paint leaves nothing of the target, and alpha 0 keeps all of it.
// The sum is at most 510, which a signed 16-bit value holds.
inline Pair Blended(Pair target, Pair paint) {
  const Pair alpha = __builtin_shufflevector(paint, paint, 3, 3, 3, 3, 7, 7, 7, 7);
  using Signed = int16_t __attribute__((vector_size(16))); // which has a quick minimum
  const Signed sum = Signed(paint + (target * (256 - alpha - (alpha >> 7)) >> 8)), white = Signed{} + 255;
  return Pair(sum < white ? sum : white); // light adds up to white and no further
}

// How a value changes over the window, from three of a shape's corners.
struct Slope {
  // The value at the window's origin and its change for a pixel right or down. If u runs from 2 to
  // 12 while x runs from 10 to 20, across is 1 and start is -8. The corners must not lie on one
  // line, or area is zero.
  double start, across, down;
  Slope(const Corner& a, const Corner& b, const Corner& c, double va, double vb, double vc) {
    const double bx = b.x - a.x, by = b.y - a.y, cx = c.x - a.x, cy = c.y - a.y, area = bx * cy - by * cx;
    across = ((vb - va) * cy - (vc - va) * by) / area;
    down = ((vc - va) * bx - (vb - va) * cx) / area;
    start = va - across * a.x - down * a.y;
  }
  double At(double x, double y) const { return start + across * x + down * y; }
};

// A colour as factors of 0 to 256, for both pixels of a pair.
Pair TintOf(Channels color) {
  const auto whole = __builtin_convertvector(color, int32_t __attribute__((vector_size(16))));
  // The top bit is added so that 255 becomes 256 and full white leaves the paint unchanged after
  // the shift by 8. The clamp catches shaded colours slightly out of range.
  const auto one = [&whole](int i) { return uint16_t(std::clamp(whole[i], 0, 255) + (whole[i] >> 7 & 1)); };
  return Pair{one(0), one(1), one(2), one(3), one(0), one(1), one(2), one(3)};
}

// Blue first, to match the bytes of 0xAARRGGBB in memory on a little-endian machine.
Channels ColorOf(const Corner& corner) {
  return Channels{float(corner.b), float(corner.g), float(corner.r), float(corner.a)};
}

class Filler {
 public:
  Filler(const Atlas::Page& page, const Clip& clip, uint32_t* pixels, int rowLength)
      : m_Page(page), m_Clip(clip), m_Pixels(pixels), m_RowLength(rowLength) {}

  void Fill(const Corner* corners) {
    const Corner &a = corners[0], &b = corners[1], &c = corners[2], &d = corners[3];
    const auto isNear = [](float x, float y) { return std::abs(x - y) < 0.01f; };
    const auto hasSameColor = [&a](const Corner& o) { return a.r == o.r && a.g == o.g && a.b == o.b && a.a == o.a; };
    const bool isEven = hasSameColor(b) && hasSameColor(c) && hasSameColor(d);
    // When opposite corners have equal sums the shape is a parallelogram, and one slope fits all
    // of it. Otherwise it is cut along the line from a to c, and each triangle gets slopes of its
    // own.
    if (isEven && isNear(a.x + c.x, b.x + d.x) && isNear(a.y + c.y, b.y + d.y) && isNear(a.u + c.u, b.u + d.u) &&
        isNear(a.v + c.v, b.v + d.v)) {
      Fill(corners, 4, true);
      return;
    }
    const Corner second[] = {a, c, d};
    Fill(corners, 3, isEven);
    Fill(second, 3, isEven);
  }

 private:
  void Fill(const Corner* corners, int count, bool isEven) {
    const Corner &a = corners[0], &b = corners[1], &c = corners[count - 1];
    // A shape without area covers nothing and would make the slopes divide by zero.
    if (std::abs((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x)) < 1e-4f) return;
    float top = a.y, bottom = a.y;
    for (int i = 1; i < count; ++i) top = std::min(top, corners[i].y), bottom = std::max(bottom, corners[i].y);
    // A row counts when its middle lies from top up to, but not including, bottom. From 10.5 to
    // 12.5 these are rows 10 and 11, and a neighbour that starts at 12.5 begins with row 12, so no
    // row is painted twice or left out.
    const int first = std::max(m_Clip.top, int(std::ceil(std::max(top, -1e6f) - 0.5f)));
    const int end = std::min(m_Clip.bottom, int(std::ceil(std::min(bottom, 1e6f) - 0.5f)));
    if (first >= end) return;
    const Slope u(a, b, c, a.u, b.u, c.u), v(a, b, c, a.v, b.v, c.v);
    const Pair tint = TintOf(ColorOf(a));
    for (int y = first; y < end; ++y) {
      float left = 1e6f, right = -1e6f;
      const float middle = float(y) + 0.5f;
      for (int i = 0; i < count; ++i) {
        const Corner &from = corners[i], &to = corners[i + 1 == count ? 0 : i + 1];
        // Only edges that cross the middle count, which also skips level ones, where the division
        // would be by zero. The outermost crossings bound the row, so shapes must be convex.
        if ((from.y <= middle) == (to.y <= middle)) continue;
        const float x = from.x + (middle - from.y) * (to.x - from.x) / (to.y - from.y);
        left = std::min(left, x);
        right = std::max(right, x);
      }
      const int start = std::max(m_Clip.left, int(std::ceil(left - 0.5f)));
      const int stop = std::min(m_Clip.right, int(std::ceil(right - 0.5f)));
      if (start >= stop) continue;
      uint32_t* row = m_Pixels + ptrdiff_t(y) * m_RowLength;
      if (isEven) {
        FillRow(row, start, stop, u, v, middle, [&tint](int) { return tint; });
      } else {
        // The colour is worked out at the first pixel of a pair and used for both.
        FillRow(row, start, stop, u, v, middle, [&](int x) { return TintOf(Shade(a, b, c, float(x) + 0.5f, middle)); });
      }
    }
  }

  // Texel middles lie at halves: 2.5 becomes exactly 2.0, so texel 2 is taken without any of its
  // neighbour.
  static int32_t Fixed(double texels) { return int32_t(std::lround((texels - 0.5) * 65536)); }

  // The colour at a place, from those of three corners.
  static Channels Shade(const Corner& a, const Corner& b, const Corner& c, float x, float y) {
    const float bx = b.x - a.x, by = b.y - a.y, cx = c.x - a.x, cy = c.y - a.y, area = bx * cy - by * cx;
    const float shareB = ((x - a.x) * cy - (y - a.y) * cx) / area, shareC = ((y - a.y) * bx - (x - a.x) * by) / area;
    return ColorOf(a) * (1 - shareB - shareC) + ColorOf(b) * shareB + ColorOf(c) * shareC;
  }

  template <class TintAt>
  void FillRow(uint32_t* row, int start, int stop, const Slope& u, const Slope& v, float middle, TintAt tintAt) {
    const int32_t stepU = int32_t(std::lround(u.across * 65536)), stepV = int32_t(std::lround(v.across * 65536));
    const Pair partWayU = Pair{} + uint16_t(2 * stepU), partWayV = Pair{} + uint16_t(2 * stepV);
    const uint32_t* texels = m_Page.pixels.data();
    const int length = m_Page.width;
    // Each row starts from the exact slopes, so the rounding of the steps can't add up from row to
    // row.
    Spots spots(Fixed(u.At(start + 0.5, middle)), Fixed(v.At(start + 0.5, middle)), stepU, stepV);
    Pair paint{};
    int x = start;
    for (; x + 1 < stop; x += 2, spots.Move(2 * stepU, 2 * stepV, partWayU, partWayV))
      if (Sample(texels, length, spots, paint)) Store(row + x, Blended(Load(row + x), paint * tintAt(x) >> 8));
    if (x == stop) return;
    // The second place is set to the first, as its own would lie past the shape and perhaps
    // outside the page.
    spots.nextU = spots.u, spots.nextV = spots.v; // the last one alone
    if (!Sample(texels, length, spots, paint)) return;
    // Blended in a copy, because the pixel after it may belong to the next row, which another
    // thread could be painting.
    uint32_t last[2] = {row[x], 0};
    Store(last, Blended(Load(last), paint * tintAt(x) >> 8));
    row[x] = last[0];
  }

  const Atlas::Page& m_Page;
  Clip m_Clip;
  uint32_t* m_Pixels;
  int m_RowLength;
};

}

// Clips that don't meet give left beyond right or top beyond bottom, which IsEmpty recognises.
Clip Clip::operator&(const Clip& o) const {
  return {std::max(left, o.left), std::max(top, o.top), std::min(right, o.right), std::min(bottom, o.bottom)};
}

void Batches::Start(int width, int height) {
  m_Width = width;
  m_Height = height;
  m_Clip = {0, 0, width, height};
  m_Batches.clear();
  m_Corners.clear();
}

// Only the last batch is extended, since joining an earlier one would change what covers what. The
// pointer holds until the next call, which may move the corners.
Corner* Batches::AddShape(int page) {
  if (m_Batches.empty() || m_Batches.back().page != page || m_Batches.back().clip != m_Clip)
    m_Batches.push_back({page, m_Clip, m_Corners.size(), 0});
  m_Batches.back().count += 4;
  m_Corners.resize(m_Corners.size() + 4);
  return &m_Corners[m_Corners.size() - 4];
}

// Several threads share the rows, as nothing else of a step needs them while it is drawn.
void Batches::Rasterise(uint32_t* pixels, int rowLength) const {
  static const int cores = int(std::thread::hardware_concurrency()); // each call asks the system
  // The number of cores may be reported as 0, hence at least one band. Below 2000 corners, or 500
  // shapes, one thread does it all.
  const int bands = std::clamp(cores, 1, m_Corners.size() < 2000 ? 1 : 8);
  std::vector<std::jthread> others;
  // Neighbouring bands use the same formula for their common border, so no row is lost: 10 rows in
  // 4 bands split at 2, 5 and 7. The threads are joined when the vector goes, so the picture is
  // complete on return.
  for (int band = 1; band < bands; ++band)
    others.emplace_back(
        [=, this] { RasteriseRows(pixels, rowLength, m_Height * band / bands, m_Height * (band + 1) / bands); });
  RasteriseRows(pixels, rowLength, 0, m_Height / bands);
}

void Batches::RasteriseRows(uint32_t* pixels, int rowLength, int top, int bottom) const {
  for (int y = top; y < bottom; ++y) std::fill_n(pixels + ptrdiff_t(y) * rowLength, m_Width, 0xff000000u);
  const auto& pages = Atlas::Pages();
  for (const Batch& batch : m_Batches) {
    const Clip clip = batch.clip & Clip{0, top, m_Width, bottom};
    // A page below 0 becomes a huge number here and is skipped too.
    if (size_t(batch.page) >= pages.size() || clip.IsEmpty()) continue;
    Filler filler(pages[size_t(batch.page)], clip, pixels, rowLength);
    for (size_t i = 0; i < batch.count; i += 4) filler.Fill(&m_Corners[batch.first + i]);
  }
}
