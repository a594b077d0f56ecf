#include "engine/Batches.h"

#include <algorithm>
#include <cmath>

#include "engine/Atlas.h"

namespace {

// The four channels of a pixel in 16 bits each, so that one multiplication does them all.
using Lanes = uint64_t;
constexpr Lanes kBytes = 0x00ff00ff00ff00ff;

inline Lanes Spread(uint32_t pixel) { return (pixel & 0x00ff00ffu) | Lanes(pixel & 0xff00ff00u) << 24; }
inline uint32_t Join(Lanes lanes) { return uint32_t(lanes & 0x00ff00ffu) | uint32_t(lanes >> 24 & 0xff00ff00u); }

struct Tint {
  Lanes b, r, g, a; // 0 to 256, each in its lane's place
  uint32_t even;    // the factor when all four are the same, else 0
};

inline Lanes Tinted(Lanes lanes, const Tint& tint) {
  if (tint.even) return tint.even == 256 ? lanes : lanes * tint.even >> 8 & kBytes;
  return ((lanes & 0xff) * tint.b >> 8) | ((lanes >> 16 & 0xff) * tint.r >> 8) << 16 |
         ((lanes >> 32 & 0xff) * tint.g >> 8) << 32 | ((lanes >> 48) * tint.a >> 8) << 48;
}

inline void Blend(uint32_t& target, Lanes paint) {
  const uint32_t alpha = uint32_t(paint >> 48);
  if (alpha == 255) {
    target = Join(paint);
    return;
  }
  Lanes sum = paint + (Spread(target) * (256 - alpha - (alpha >> 7)) >> 8 & kBytes);
  sum |= (sum >> 8 & 0x0001000100010001) * 255; // light adds up to white and no further
  target = Join(sum & kBytes);
}

inline Lanes Sample(const uint32_t* texels, int rowLength, int32_t u, int32_t v) {
  const uint32_t* at = texels + ptrdiff_t(v >> 16) * rowLength + (u >> 16);
  if ((at[0] | at[1] | at[rowLength] | at[rowLength + 1]) == 0) return 0;
  const uint32_t fu = uint32_t(u) >> 8 & 255, fv = uint32_t(v) >> 8 & 255;
  const uint32_t both = fu * fv >> 8;
  return (Spread(at[0]) * (256 - fu - fv + both) + Spread(at[1]) * (fu - both) + Spread(at[rowLength]) * (fv - both) +
          Spread(at[rowLength + 1]) * both) >>
             8 &
         kBytes;
}

// How a value changes over the window, from three of a shape's corners.
struct Slope {
  double start, across, down;
  Slope(const Corner& a, const Corner& b, const Corner& c, double va, double vb, double vc) {
    const double bx = b.x - a.x, by = b.y - a.y, cx = c.x - a.x, cy = c.y - a.y, area = bx * cy - by * cx;
    across = ((vb - va) * cy - (vc - va) * by) / area;
    down = ((vc - va) * bx - (vb - va) * cx) / area;
    start = va - across * a.x - down * a.y;
  }
  double At(double x, double y) const { return start + across * x + down * y; }
};

uint32_t Factor(uint8_t channel) { return channel + (channel >> 7); }

class Filler {
 public:
  Filler(const Atlas::Page& page, const Clip& clip, uint32_t* pixels, int rowLength)
      : m_Page(page), m_Clip(clip), m_Pixels(pixels), m_RowLength(rowLength) {}

  void Fill(const Corner* corners) {
    const Corner &a = corners[0], &b = corners[1], &c = corners[2], &d = corners[3];
    const auto isNear = [](float x, float y) { return std::abs(x - y) < 0.01f; };
    const auto hasSameColor = [&a](const Corner& o) { return a.r == o.r && a.g == o.g && a.b == o.b && a.a == o.a; };
    const bool isEven = hasSameColor(b) && hasSameColor(c) && hasSameColor(d);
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
    if (std::abs((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x)) < 1e-4f) return;
    float top = a.y, bottom = a.y;
    for (int i = 1; i < count; ++i) top = std::min(top, corners[i].y), bottom = std::max(bottom, corners[i].y);
    const int first = std::max(m_Clip.top, int(std::ceil(std::max(top, -1e6f) - 0.5f)));
    const int end = std::min(m_Clip.bottom, int(std::ceil(std::min(bottom, 1e6f) - 0.5f)));
    if (first >= end) return;
    const Slope u(a, b, c, a.u, b.u, c.u), v(a, b, c, a.v, b.v, c.v);
    const Tint tint{Factor(a.b), Factor(a.r), Factor(a.g), Factor(a.a),
                    a.r == a.a && a.g == a.a && a.b == a.a ? Factor(a.a) : 0};
    for (int y = first; y < end; ++y) {
      float left = 1e6f, right = -1e6f;
      const float middle = float(y) + 0.5f;
      for (int i = 0; i < count; ++i) {
        const Corner &from = corners[i], &to = corners[i + 1 == count ? 0 : i + 1];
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
        FillRow(row, start, stop, u, v, middle, tint);
      } else {
        FillShadedRow(row, start, stop, u, v, middle, a, b, c);
      }
    }
  }

  static int32_t Fixed(double texels) { return int32_t(std::lround((texels - 0.5) * 65536)); }

  void FillRow(uint32_t* row, int start, int stop, const Slope& u, const Slope& v, float middle, const Tint& tint) {
    const int32_t stepU = int32_t(std::lround(u.across * 65536)), stepV = int32_t(std::lround(v.across * 65536));
    int32_t atU = Fixed(u.At(start + 0.5, middle)), atV = Fixed(v.At(start + 0.5, middle));
    const uint32_t* texels = m_Page.pixels.data();
    const int length = m_Page.width;
    for (int x = start; x < stop; ++x, atU += stepU, atV += stepV)
      if (const Lanes lanes = Sample(texels, length, atU, atV)) Blend(row[x], Tinted(lanes, tint));
  }

  void FillShadedRow(uint32_t* row, int start, int stop, const Slope& u, const Slope& v, float middle, const Corner& a,
                     const Corner& b, const Corner& c) {
    const Slope red(a, b, c, a.r, b.r, c.r), green(a, b, c, a.g, b.g, c.g), blue(a, b, c, a.b, b.b, c.b),
        alpha(a, b, c, a.a, b.a, c.a);
    for (int x = start; x < stop; ++x) {
      const double at = x + 0.5;
      const auto factor = [at, middle](const Slope& slope) {
        return Factor(uint8_t(std::clamp(slope.At(at, middle), 0.0, 255.0)));
      };
      const Lanes lanes = Sample(m_Page.pixels.data(), m_Page.width, Fixed(u.At(at, middle)), Fixed(v.At(at, middle)));
      if (lanes) Blend(row[x], Tinted(lanes, {factor(blue), factor(red), factor(green), factor(alpha), 0}));
    }
  }

  const Atlas::Page& m_Page;
  Clip m_Clip;
  uint32_t* m_Pixels;
  int m_RowLength;
};

}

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

Corner* Batches::AddShape(int page) {
  if (m_Batches.empty() || m_Batches.back().page != page || m_Batches.back().clip != m_Clip)
    m_Batches.push_back({page, m_Clip, m_Corners.size(), 0});
  m_Batches.back().count += 4;
  m_Corners.resize(m_Corners.size() + 4);
  return &m_Corners[m_Corners.size() - 4];
}

void Batches::Rasterise(uint32_t* pixels, int rowLength) const {
  for (int y = 0; y < m_Height; ++y) std::fill_n(pixels + ptrdiff_t(y) * rowLength, m_Width, 0xff000000u);
  const auto& pages = Atlas::Pages();
  for (const Batch& batch : m_Batches) {
    if (size_t(batch.page) >= pages.size() || batch.clip.IsEmpty()) continue;
    Filler filler(pages[size_t(batch.page)], batch.clip & Clip{0, 0, m_Width, m_Height}, pixels, rowLength);
    for (size_t i = 0; i < batch.count; i += 4) filler.Fill(&m_Corners[batch.first + i]);
  }
}
