#include "combat/entities/RolledLooks.h"

#include "engine/Vec2.h"
#include "engine/Visuals.h"

namespace {

constexpr int kStep = 24; // degrees between two pictures

double WidthAt(double degrees) { return std::cos(degrees / kDegrees); }

}

void RolledLooks::Take(const std::string& picture) {
  for (int step = -kEachSide; step <= kEachSide; ++step) {
    const std::string name = step == 0 ? picture : picture + ".roll" + std::to_string(step * kStep);
    m_Looks[size_t(step + kEachSide)] = Picture::Exists(name) ? Picture(name) : Picture();
  }
}

bool RolledLooks::Has(Picture picture) const { return std::ranges::find(m_Looks, picture) != m_Looks.end(); }

void RolledLooks::Show(Sprite& sprite, double degrees) const {
  const int nearest = std::clamp(int(std::lround(degrees / kStep)), -kEachSide, kEachSide);
  const Picture look = m_Looks[size_t(nearest + kEachSide)];
  if (look != Picture()) sprite.Image = look;
  sprite.Zoom.x = WidthAt(degrees) / (look != Picture() ? WidthAt(nearest * kStep) : 1);
}
