/*
 * Shows a ship's roll with five pictures, 24 degrees apart, and covers the angles between them by
 * squeezing the nearest one. Take must come first, as it fills the pictures that the other methods
 * read. Show folds the angle onto the upper side, picks a picture that may be drawn now, and sets
 * the sprite's image and width.
 */
#include "combat/entities/RolledLooks.h"

#include "engine/Time.h"
#include "engine/Vec2.h"
#include "engine/Visuals.h"

namespace {

constexpr int kStep = 24; // degrees between two pictures

double WidthAt(double degrees) { return std::cos(degrees / kDegrees); }

// Drawing a picture takes milliseconds. When many ships turn at once, each new one waits for its frame.
bool IsReady(Picture picture) {
  constexpr int kApart = 4; // steps
  static std::vector<bool> shown;
  static int64_t next = 0;
  if (picture == Picture()) return false;
  shown.resize(std::max(shown.size(), size_t(picture.Index()) + 1));
  if (shown[picture.Index()]) return true;
  // After a new picture at step 100 the next new one waits until step 104. A step below next -
  // kApart means that the count has gone back, so the old wait no longer holds.
  if (Time::Step < next && Time::Step >= next - kApart) return false;
  next = Time::Step + kApart;
  return shown[picture.Index()] = true;
}

}

void RolledLooks::Take(const std::string& picture) {
  for (int step = -kEachSide; step <= kEachSide; ++step) {
    const std::string name = step == 0 ? picture : picture + ".roll" + std::to_string(step * kStep);
    m_Looks[size_t(step + kEachSide)] = Picture::Exists(name) ? Picture(name) : Picture();
  }
}

bool RolledLooks::Has(Picture picture) const { return std::ranges::find(m_Looks, picture) != m_Looks.end(); }

std::vector<Picture> RolledLooks::Within(double degrees) const {
  std::vector<Picture> looks;
  for (int step = -kEachSide; step <= kEachSide; ++step)
    if (step != 0 && std::abs(step * kStep) <= degrees) looks.push_back(m_Looks[size_t(step + kEachSide)]);
  return looks;
}

void RolledLooks::Show(Sprite& sprite, double degrees) const {
  const bool isOnItsBack = WidthAt(degrees) < 0; // which looks like a mirrored top
  // 150 becomes 30, which takes the picture for 24 at cos 30 / cos 24 = 0.95 of its width,
  // mirrored.
  if (isOnItsBack) degrees = 180 - degrees;
  degrees = std::remainder(degrees, 360.0);
  int nearest = std::clamp(int(std::lround(degrees / kStep)), -kEachSide, kEachSide);
  while (nearest != 0 && !IsReady(m_Looks[size_t(nearest + kEachSide)])) nearest -= nearest > 0 ? 1 : -1;
  const Picture look = m_Looks[size_t(nearest + kEachSide)];
  if (look != Picture()) sprite.Image = look;
  sprite.Zoom.x = WidthAt(degrees) / WidthAt(nearest * kStep) * (isOnItsBack ? -1 : 1);
}
