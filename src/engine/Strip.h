#pragma once

#include <cstdint>
#include <string>
#include <vector>

// Moments of a running game side by side, to be looked at as one picture.
class Strip {
 public:
  void Add(); // what the last step drew; all of one size
  // As a PNG or JPEG file, with so many pixels between them.
  bool Save(const std::string& path, int gap = 0) const;

 private:
  int m_Width = 0, m_Height = 0;
  std::vector<std::vector<uint32_t>> m_Moments;
};
