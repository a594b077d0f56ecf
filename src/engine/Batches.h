#pragma once

#include <cstdint>
#include <vector>

// A corner of a shape on the window: where it lies, its colour (multiplied by its alpha; red first in memory)
// and its place in an atlas page, in texels until the picture is finished.
struct Corner {
  float x, y;
  uint8_t r, g, b, a;
  float u, v;
};

struct Clip {
  int left = 0, top = 0, right = 0, bottom = 0;
  bool operator==(const Clip&) const = default;
  Clip operator&(const Clip& o) const;
  bool IsEmpty() const { return left >= right || top >= bottom; }
};

// One picture of the window as shapes of four corners, in the order in which they cover each other.
class Batches {
 public:
  struct Batch {
    int page;
    Clip clip;
    size_t first, count; // corners
  };

  void Start(int width, int height); // in pixels
  void SetClip(const Clip& clip) { m_Clip = clip; }
  const Clip& GetClip() const { return m_Clip; }
  Corner* AddShape(int page); // the four corners to fill in, going round

  int Width() const { return m_Width; }
  int Height() const { return m_Height; }
  const std::vector<Batch>& All() const { return m_Batches; }
  const std::vector<Corner>& Corners() const { return m_Corners; }
  // Draws everything into pixels (0xAARRGGBB) on black, without a graphics card.
  void Rasterise(uint32_t* pixels, int rowLength) const;

 private:
  void RasteriseRows(uint32_t* pixels, int rowLength, int top, int bottom) const;

  int m_Width = 0, m_Height = 0;
  Clip m_Clip;
  std::vector<Batch> m_Batches;
  std::vector<Corner> m_Corners;
};
