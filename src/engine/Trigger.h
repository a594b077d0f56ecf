#pragma once

#include <vector>

#include "engine/Component.h"

// An area that tells the components of its object when another one touches it. Nothing is solid.
// It hears only the layers it names; an area that is heard but hears nothing costs next to nothing.
class Trigger : public Component {
 public:
  FIELDS(Component, m_Hears)

  // Layers as bits: 1 << layer.
  uint32_t Hears() const { return m_Hears; }
  void SetHears(uint32_t layers);
  bool IsTouching(const Trigger& other) const; // at this moment, whatever the last step found
  bool Contains(Vec2 point) const;
  bool IsOlderThan(const Trigger& other) const { return m_Session < other.m_Session; } // switched on earlier

  void Enabled() override;
  void Disabled() override;

 protected:
  friend class Contacts;
  enum class Kind : uint8_t { CIRCLE, BOX, EDGE, POLYGON };
  explicit Trigger(Kind kind) : m_Kind(kind) {}

  uint32_t m_Hears = 0;

 private:
  uint32_t m_Session = 0; // moves on each time it is switched on; 0 while it is off
  int32_t m_Slot = -1, m_Proxy = -1;
  uint8_t m_Layer = 0;
  Kind m_Kind;
};

class CircleTrigger : public Trigger {
 public:
  CircleTrigger() : Trigger(Kind::CIRCLE) {}

  double Radius = 0.5; // grows with the larger scale of the object
  Vec2 Offset;
  FIELDS(Trigger, Radius, Offset)
};

class BoxTrigger : public Trigger {
 public:
  BoxTrigger() : Trigger(Kind::BOX) {}

  Vec2 Size{1, 1}, Offset;
  FIELDS(Trigger, Size, Offset)
};

// An open line of points, for walls.
class EdgeTrigger : public Trigger {
 public:
  EdgeTrigger() : Trigger(Kind::EDGE) {}

  std::vector<Vec2> Points;
  FIELDS(Trigger, Points)
};

// A convex outline of 3 to 8 points.
class PolygonTrigger : public Trigger {
 public:
  PolygonTrigger() : Trigger(Kind::POLYGON) {}

  std::vector<Vec2> Points;
  FIELDS(Trigger, Points)
};

struct RayHit {
  Trigger* trigger = nullptr;
  Vec2 point;
  double distance = 0;
  explicit operator bool() const { return trigger; }
};

// The first trigger of the given layers that a ray meets; at distance 0 when it starts inside one.
RayHit CastRay(Vec2 from, Vec2 direction, double length, uint32_t layers);
// All of them, nearest first. The list is filled anew and keeps its memory.
void CastRayAll(Vec2 from, Vec2 direction, double length, uint32_t layers, std::vector<RayHit>& hits);
