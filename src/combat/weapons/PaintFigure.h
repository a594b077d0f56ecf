#pragma once

#include <string>
#include <string_view>
#include <vector>

// A picture made of bullets: a text in which each asterisk is one. Its lowest line flies ahead. Lines that begin with #
// are comments, and empty ones don't count.
class PaintFigure {
 public:
  explicit PaintFigure(std::string_view text);
  const std::vector<std::string>& Rows() const { return m_Rows; } // in the order in which they fire
  double StartAngle(double centre, double step) const;            // of the first column

 private:
  std::vector<std::string> m_Rows;
};
