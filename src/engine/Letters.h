#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/Atlas.h"
#include "engine/Painter.h"

// A text set in a box: which letter stands where. It is set anew only when something about it changes.
class TextLayout {
 public:
  struct Wish {
    std::string text;
    double size = 40;
    Vec2 box;                        // (0, 0) when the text may take the room it needs
    double side = 0.5, height = 0.5; // where it stands in the box: 0 left and bottom, 1 right and top
    bool isBold = false, isWrapped = false, isShrunkToFit = false;
    bool operator==(const Wish&) const = default;
  };

  const TextLayout& Set(Wish wish);
  Vec2 Size() const { return m_Size; }
  bool IsCut() const { return m_IsCut; }
  Vec2 End() const; // of the last line, for a caret
  double LetterSize() const { return m_LetterSize; }
  // The box's middle is the origin of the space.
  void Draw(Painter& painter, const Painter::Space& space, Color tint, Color outline, int visibleLetters = -1) const;

 private:
  struct Letter {
    uint32_t index; // in the cache of letters
    Vec2 at;        // on the base line
  };
  struct Line {
    size_t first, end;
    double width;
  };
  bool Try(const std::vector<uint32_t>& letters, double size);

  Wish m_Wish;
  bool m_IsSet = false, m_IsCut = false;
  double m_LetterSize = 0;
  Vec2 m_Size;
  std::vector<Letter> m_Letters;
  std::vector<Line> m_Lines;
};
