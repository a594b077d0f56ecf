#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "engine/Vec2.h"

// A flat space that lies in another one: the way of its x and of its y there, and its origin.
struct Affine {
  Vec2 x{1, 0}, y{0, 1}, origin;

  Vec2 Along(Vec2 way) const { return x * way.x + y * way.y; }
  Vec2 At(Vec2 point) const { return origin + Along(point); }
  Affine operator*(const Affine& inner) const { return {Along(inner.x), Along(inner.y), At(inner.origin)}; }
  Affine Inverse() const;
  double Scale() const { return (x.Length() + y.Length()) / 2; }
};

struct Contour {
  std::vector<Vec2> points; // in pixels from the upper left corner of the sheet
  bool isClosed = false;
};

struct Pen {
  enum class Corner { POINTED, ROUND, CUT };
  enum class End { FLAT, ROUND, SQUARE };
  double width = 1;
  Corner corner = Corner::POINTED;
  End end = End::FLAT;
  double longestPoint = 4;    // of a corner, in widths; what would be longer is cut
  std::vector<double> dashes; // lengths of lines and gaps in turn
};

// What a shape is painted with: the colours from the start of a gradient to its end, as 0xAARRGGBB and multiplied by
// their alpha.
struct Dye {
  enum class Way { PLAIN, ALONG, AROUND }; // the first colour only; along x; from the origin outwards
  Way way = Way::PLAIN;
  std::array<uint32_t, 256> colors;
  Affine space; // in which the gradient runs from 0 to 1
};

// Shapes are painted here one over the other, with smooth edges. Each edge notes how much more of its row is covered
// from there on, so that a shape costs its own area and no more, however many there are.
class Sheet {
 public:
  void Start(int width, int height); // clear
  void Add(const Contour& area);
  void Add(const Contour& line, const Pen& pen);
  void Paint(const Dye& dye, bool isEvenOdd = false); // all that was added since the last time

  int Width() const { return m_Width; }
  int Height() const { return m_Height; }
  std::vector<uint32_t>& Pixels() { return m_Pixels; } // 0xAARRGGBB, the colours multiplied by their alpha

 private:
  struct Row {
    int left = 1 << 30, right = 0; // of what was added
  };
  void AddEdge(Vec2 from, Vec2 to);
  void AddEdgeInRow(int y, double from, double to, double height);
  void AddPiece(const std::vector<Vec2>& points);
  void AddFan(Vec2 middle, Vec2 from, double turn);
  void AddCorner(Vec2 at, Vec2 before, Vec2 after, const Pen& pen);
  void AddEnd(Vec2 at, Vec2 outwards, const Pen& pen);
  template <class PaintStretch>
  void PaintRows(bool isEvenOdd, PaintStretch paintStretch);

  int m_Width = 0, m_Height = 0, m_Top = 0, m_Bottom = 0;
  std::vector<uint32_t> m_Pixels;
  std::vector<float> m_Changes; // of what is covered, from one pixel of a row to the next
  std::vector<Row> m_Rows;
};
