/*
 * Turns control points into curves that are followed by a share from 0 to 1. Spline samples its
 * curve on the first call of Length or GetPoint and keeps the samples with the length up to each.
 * BezierSpline settles each curve's share in Created and later evaluates the curve itself.
 */
#include "combat/entities/Spline.h"

#include "engine/Object.h"
#include "engine/Register.h"

REGISTER(Spline)
REGISTER(BezierSpline)

namespace {

constexpr int kSteps = 24; // samples for each stretch

// The smooth curve from b to c, with its neighbours a and d.
Vec2 Smooth(Vec2 a, Vec2 b, Vec2 c, Vec2 d, double t) {
  // Gives b at t = 0 and c at t = 1, so stretches meet in the points themselves. The direction at
  // b follows c - a, which keeps the joints smooth.
  return (b * 2 + (c - a) * t + (a * 2 - b * 5 + c * 4 - d) * (t * t) + (b * 3 - a - c * 3 + d) * (t * t * t)) * 0.5;
}

Vec2 Bezier(const Vec2* p, double t) {
  const double s = 1 - t;
  return p[0] * (s * s * s) + p[1] * (3 * s * s * t) + p[2] * (3 * s * t * t) + p[3] * (t * t * t);
}

}

std::vector<Vec2> Spline::Sampled(int perStretch) const {
  if (m_Points.empty()) return {};
  const int count = int(m_Points.size());
  // A closed curve wraps round to find its neighbours, an open one repeats its end points.
  const auto point = [&](int i) { return m_Points[IsClosed ? (i + count) % count : std::clamp(i, 0, count - 1)]; };
  std::vector<Vec2> samples{m_Points.front()};
  // Steps begin at 1 because a stretch starts where the last one ended: 3 points at 24 steps give
  // 49 samples, or 73 when closed.
  for (int i = 0; i < (IsClosed ? count : count - 1); ++i)
    for (int step = 1; step <= perStretch; ++step)
      samples.push_back(Smooth(point(i - 1), point(i), point(i + 1), point(i + 2), double(step) / perStretch));
  return samples;
}

std::vector<Vec2> Spline::DrawnPoints(int perStretch) const {
  std::vector<Vec2> points = Sampled(perStretch);
  for (Vec2& point : points) point += GetObject()->LocalPosition();
  return points;
}

void Spline::Measure() const {
  // Measured once, so m_Points must be final before the first call.
  if (!m_Samples.empty() || m_Points.empty()) return;
  m_Samples = Sampled(kSteps);
  m_Reached.assign(1, 0);
  for (size_t i = 1; i < m_Samples.size(); ++i)
    m_Reached.push_back(m_Reached.back() + Vec2::Distance(m_Samples[i - 1], m_Samples[i]));
}

double Spline::Length() const {
  Measure();
  return m_Reached.empty() ? 0 : m_Reached.back() * std::abs(GetObject()->Scale().x);
}

Vec2 Spline::GetPoint(double share) const {
  Measure();
  if (m_Samples.empty()) return Position();
  const double way = std::clamp(share, 0.0, 1.0) * m_Reached.back();
  // With lengths 0, 2 and 6, a share of 0.5 is a way of 3: next is 2 and t is (3 - 2) / 4 = 0.25.
  const size_t next = std::ranges::lower_bound(m_Reached, way) - m_Reached.begin();
  if (next == 0) return GetObject()->ToWorld(m_Samples.front());
  const double from = m_Reached[next - 1], stretch = m_Reached[next] - from;
  const double t = stretch > 0 ? (way - from) / stretch : 0;
  return GetObject()->ToWorld(Vec2::Lerp(m_Samples[next - 1], m_Samples[next], t));
}

void BezierSpline::Created() {
  if (!distances.empty() || points.size() < 4) return;
  length = 0;
  for (size_t start = 0; start + 3 < points.size(); start += 3) {
    double curve = 0;
    for (int step = 0; step < kSteps; ++step)
      curve += Vec2::Distance(Bezier(&points[start], double(step) / kSteps),
                              Bezier(&points[start], double(step + 1) / kSteps));
    distances.push_back(curve);
    length += curve;
  }
  // Curves 6 and 2 long get the shares 0.75 and 0.25.
  for (double& distance : distances) distance = length > 0 ? distance / length : 1.0 / distances.size();
}

Vec2 BezierSpline::GetPointRuntime(double t) const {
  if (points.size() < 4 || distances.size() < points.size() / 3) throw std::logic_error("a spline without curves");
  const size_t last = points.size() / 3 - 1;
  size_t curve = 0;
  // With those shares, t = 0.8 leaves 0.05 for the second curve, so local is 0.2.
  for (; curve < last && t > distances[curve]; ++curve) t -= distances[curve];
  const double local = distances[curve] > 0 ? std::clamp(t / distances[curve], 0.0, 1.0) : 1;
  return GetObject()->ToWorld(Bezier(&points[curve * 3], local));
}
