/*
 * Turns text into rows of columns, last line first, and works out the angle at which the first
 * column fires.
 */
#include "combat/weapons/PaintFigure.h"

#include <algorithm>

PaintFigure::PaintFigure(std::string_view text) {
  while (!text.empty()) {
    const size_t end = std::min(text.find_first_of("\r\n"), text.size());
    std::string row(text.substr(0, end));
    // A line ending of two characters leaves an empty row between them, which is dropped below.
    text.remove_prefix(std::min(end + 1, text.size()));
    if (row.empty() || row.front() == '#') continue;
    std::erase_if(row, [](char c) { return (c & 0xC0) == 0x80; }); // a letter of several bytes is one column
    m_Rows.push_back(std::move(row));
  }
  std::ranges::reverse(m_Rows);
}

double PaintFigure::StartAngle(double centre, double step) const {
  if (m_Rows.empty()) return centre;
  const size_t width = m_Rows.front().size();
  // Five columns with a step of 10 around 90 start at 70.
  return centre - step * double(width / 2) - (width % 2 == 0 ? step / 2 : 0);
}
