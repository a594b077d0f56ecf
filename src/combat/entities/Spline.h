#pragma once

#include <vector>

#include "engine/Component.h"

// A smooth path through points, placed in a level. It is run at an even pace by the share of its length.
class Spline : public Component {
 public:
  std::vector<Vec2> m_Points; // in the object's own space
  bool IsClosed = false;
  FIELDS(Component, m_Points, IsClosed)

  double Length() const;             // in the world
  Vec2 GetPoint(double share) const; // 0 at the start, 1 at the end; in the world
  // The curve as a list of points, so many for each stretch, from the object's local place and without its turn.
  std::vector<Vec2> DrawnPoints(int perStretch) const;

 private:
  std::vector<Vec2> Sampled(int perStretch) const;
  void Measure() const;
  mutable std::vector<Vec2> m_Samples;   // evenly many for each stretch
  mutable std::vector<double> m_Reached; // the length up to each sample
};

// Cubic curves end to end: curve k has the points 3k to 3k + 3, and each curve its share of the whole length.
class BezierSpline : public Component {
 public:
  std::vector<Vec2> points;
  std::vector<double> distances; // measured when the template leaves them out
  double length = 0;
  FIELDS(Component, points, distances, length)

  void Created() override;
  Vec2 GetPointRuntime(double t) const;
};
