#pragma once

#include <array>
#include <vector>

#include "engine/Picture.h"

class Sprite;

// A body from above and from its sides: the art's kit draws each ship rolled, by rule.
class RolledLooks {
 public:
  void Take(const std::string& picture); // none when there is no such picture
  bool Has(Picture picture) const;
  bool CanRoll() const { return m_Looks.front() != Picture(); }
  std::vector<Picture> Within(double degrees) const; // those rolled by no more than that
  // The picture of the nearest angle, as wide as it would be at this one. Above 0 its top leans to the right.
  void Show(Sprite& sprite, double degrees) const;

 private:
  static constexpr int kEachSide = 2;
  std::array<Picture, 2 * kEachSide + 1> m_Looks; // from rolled to its left to rolled to its right
};
