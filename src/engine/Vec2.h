#pragma once

#include <cmath>

constexpr double kDegrees = 57.29577951308232;

// A point or direction in the world. Angles are degrees, anticlockwise; an object at angle 0 faces up.
struct Vec2 {
  double x = 0, y = 0;

  constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
  constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
  constexpr Vec2 operator-() const { return {-x, -y}; }
  constexpr Vec2 operator*(double f) const { return {x * f, y * f}; }
  constexpr Vec2 operator/(double f) const { return {x / f, y / f}; }
  constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
  constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
  constexpr Vec2& operator*=(double f) { return *this = *this * f; }
  constexpr bool operator==(const Vec2&) const = default;

  constexpr double Dot(Vec2 o) const { return x * o.x + y * o.y; }
  constexpr double SqrLength() const { return Dot(*this); }
  double Length() const { return std::sqrt(SqrLength()); }
  // Length 1, or (0, 0) for a vector too short to have a direction.
  Vec2 Normalized() const {
    const double length = Length();
    return length > 1e-12 ? *this / length : Vec2{};
  }
  Vec2 Rotated(double degrees) const {
    const double c = std::cos(degrees / kDegrees), s = std::sin(degrees / kDegrees);
    return {x * c - y * s, x * s + y * c};
  }
  // The angle of an object that faces this way.
  double Angle() const { return std::atan2(-x, y) * kDegrees; }

  static constexpr Vec2 Up() { return {0, 1}; }
  static constexpr Vec2 Right() { return {1, 0}; }
  static constexpr Vec2 One() { return {1, 1}; }
  static Vec2 FromAngle(double degrees) { return Up().Rotated(degrees); }
  static constexpr Vec2 Lerp(Vec2 from, Vec2 to, double t) { return from + (to - from) * t; }
  static double Distance(Vec2 a, Vec2 b) { return (a - b).Length(); }
  // At most `step` from `from` towards `to`; a step that reaches the target lands exactly on it.
  static Vec2 MoveTowards(Vec2 from, Vec2 to, double step) {
    const Vec2 way = to - from;
    const double length = way.Length();
    return length <= step || length < 1e-12 ? to : from + way * (step / length);
  }
};

constexpr Vec2 operator*(double f, Vec2 v) { return v * f; }

struct Color {
  float r = 1, g = 1, b = 1, a = 1;
  constexpr bool operator==(const Color&) const = default;
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }
  constexpr Color operator*(Color o) const { return {r * o.r, g * o.g, b * o.b, a * o.a}; }
  static constexpr Color Lerp(Color from, Color to, float t) {
    return {from.r + (to.r - from.r) * t, from.g + (to.g - from.g) * t, from.b + (to.b - from.b) * t,
            from.a + (to.a - from.a) * t};
  }
};
