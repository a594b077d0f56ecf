#pragma once

#include <cstdint>
#include <cstdlib>
#include <memory>
#include <string_view>
#include <vector>

// A drawing or letter in an atlas page, in texels.
struct Piece {
  int page = -1; // below 0: nothing to see
  float left = 0, top = 0, right = 0, bottom = 0;
  float scale = 1;      // texels for a pixel of the drawing
  bool isSolid = false; // opaque up to its edge: it joins its neighbours without a seam
};

// Memory that is zero, and costs nothing before it is written: a new page must not hold a frame up.
template <class T>
struct Untouched : std::allocator<T> {
  template <class U>
  struct rebind {
    using other = Untouched<U>;
  };
  T* allocate(size_t count) {
    if (void* memory = std::calloc(count, sizeof(T))) return static_cast<T*>(memory);
    throw std::bad_alloc();
  }
  void deallocate(T* memory, size_t) { std::free(memory); }
  template <class U>
  void construct(U*) {}
};

// The pages that hold whatever was drawn so far. Pixels are 0xAARRGGBB, the colours multiplied by their alpha,
// so that light (alpha 0) and paint go through the same blending. Around each piece runs a clear margin.
class Atlas {
 public:
  struct Page {
    int width = 0, height = 0;
    std::vector<uint32_t, Untouched<uint32_t>> pixels;
    int shelfTop = 0, shelfHeight = 0, shelfEnd = 0;
    int changedTop = 0, changedBottom = 0; // rows that the graphics card doesn't have yet
  };
  static constexpr float kPlainSpot = 2; // the middle of a white spot in every page, for plain shapes
  static constexpr int kMargin = 2;

  static Piece Add(const uint32_t* pixels, int width, int height);
  static std::vector<Page>& Pages();
  // Forgets all pieces. Whoever keeps some looks at the version before using them.
  static void Clear();
  // Called between two pictures: does so when the pages have grown too large.
  static void MakeRoom();
  static uint32_t Version();
};

// The drawings behind Picture.
class Drawings {
 public:
  // At least `scale` texels for a pixel of the drawing, where that is sensible. White ones keep only the shape.
  static Piece Find(uint32_t picture, double scale, bool isWhite = false);
};
