/*
 * Finds which triggers touch and tells the components of their objects when a contact begins,
 * lasts and ends. Triggers that are switched on stand in one list for each layer. Every period
 * Find places them, asks trees of boxes for candidates and lets Meet collect the pairs that touch,
 * which Step then compares with those of the period before. Rays and the tests of single triggers
 * use no tree and place what they need at once. All share g_Points for their outlines, so an item
 * that has one is good only until the points are next cleared.
 */
#include "engine/Trigger.h"

#include <box2d/b2_distance.h>
#include <box2d/b2_dynamic_tree.h>

#include <bit>

#include "engine/Steps.h"
#include "engine/Time.h"
#include "engine/World.h"

REGISTER(Trigger)
REGISTER(CircleTrigger)
REGISTER(BoxTrigger)
REGISTER(EdgeTrigger)
REGISTER(PolygonTrigger)

// Where a trigger is now: a circle, or an outline in g_Points. Points are kept from the centre, as a float is too
// coarse far up in a level.
struct Contacts::Item {
  Vec2 center;
  double radius = 0;
  Vec2 half; // of the box around it
  // The outline's range in g_Points, by index, so it holds when the vector moves as it grows. A
  // count of 0 is read as a circle.
  uint32_t first = 0, count = 0;
  bool isOpen = false;

  b2AABB Box() const {
    return {{float(center.x - half.x), float(center.y - half.y)}, {float(center.x + half.x), float(center.y + half.y)}};
  }
};

// Two triggers that touch, the one that was switched on earlier first.
struct Contacts::Pair {
  uint32_t sessions[2];
  Ref<Trigger> triggers[2];

  // With the earlier session in the high half, a pair has one key whichever of the two found it,
  // and sorting goes by the earlier trigger first.
  uint64_t Key() const { return uint64_t(sessions[0]) << 32 | sessions[1]; }
  bool operator<(const Pair& other) const { return Key() < other.Key(); }
  // Fails once either trigger was switched off, even if it is on again, as it then has a new
  // session. Such a pair is told nothing more, not even that it was left.
  bool IsThere() const {
    return triggers[0] && triggers[1] && triggers[0]->m_Session == sessions[0] && triggers[1]->m_Session == sessions[1];
  }
};

namespace {

struct Layer {
  std::vector<Trigger*> triggers;
  std::vector<Contacts::Item> items; // of the triggers, when the tree was last brought up to date
  std::unique_ptr<b2DynamicTree> tree;
  // Bits are only added until the layer is empty. One that is left over costs a search but makes
  // no contact, as Meet asks the triggers themselves.
  uint32_t hears = 0; // all that any of them has asked for
};

std::array<Layer, 32> g_Layers;
std::vector<b2Vec2> g_Points;
uint32_t g_LastSession = 0;
double g_Owed = 0;

constexpr uint32_t Bit(size_t layer) { return 1u << layer; }

// b2Distance takes convex shapes only, so an open line is tested segment by segment: 4 points are
// 3 pieces, while a closed outline is one.
int Pieces(const Contacts::Item& item) { return item.isOpen ? int(item.count) - 1 : 1; }

b2DistanceProxy ShapeOf(const Contacts::Item& item, int index) {
  // Static, because the proxy keeps a pointer to its points. For the same reason g_Points must not
  // grow while a proxy is in use.
  static const b2Vec2 middle(0, 0);
  b2DistanceProxy proxy;
  if (item.count == 0)
    proxy.Set(&middle, 1, 0);
  else if (item.isOpen)
    proxy.Set(&g_Points[item.first + index], 2, 0);
  else
    proxy.Set(&g_Points[item.first], int(item.count), 0);
  return proxy;
}

void Outline(Contacts::Item& item, const Object& object, std::span<const Vec2> points) {
  if (points.empty()) return;
  item.first = uint32_t(g_Points.size());
  item.count = uint32_t(points.size());
  // The centre is known only after all points were seen, hence two passes. Points at heights 5000
  // and 5001 are kept as -0.5 and 0.5, where floats are far finer.
  Vec2 low = object.ToWorld(points[0]), high = low;
  for (const Vec2 point : points) {
    const Vec2 place = object.ToWorld(point);
    low = {std::min(low.x, place.x), std::min(low.y, place.y)};
    high = {std::max(high.x, place.x), std::max(high.y, place.y)};
  }
  item.center = (low + high) / 2;
  item.half = (high - low) / 2;
  for (const Vec2 point : points) {
    const Vec2 place = object.ToWorld(point) - item.center;
    g_Points.emplace_back(float(place.x), float(place.y));
  }
}

constexpr double kMiss = -1;

double HitSegment(Vec2 from, Vec2 direction, double length, Vec2 a, Vec2 b) {
  // Solves from + direction * distance = a + side * share by cross products. From (0, 0) along (1,
  // 0), with a (3, -1) and b (3, 3), across is 4, distance 3 and share 0.25. A parallel ray
  // misses, even one that runs along the segment.
  const Vec2 side = b - a, way = a - from;
  const double across = direction.x * side.y - direction.y * side.x;
  if (std::abs(across) < 1e-12) return kMiss;
  const double distance = (way.x * side.y - way.y * side.x) / across;
  const double share = (way.x * direction.y - way.y * direction.x) / across;
  return share >= 0 && share <= 1 && distance >= 0 && distance <= length ? distance : kMiss;
}

double HitCircle(Vec2 from, Vec2 direction, double length, double radius) {
  // The circle lies around the origin and direction has length 1. From (-5, 0) along (1, 0) with
  // radius 3, outside is 16, along 5 and root 9, which gives 5 - 3 = 2. A negative along means
  // that the circle is behind.
  const double outside = from.SqrLength() - radius * radius;
  if (outside <= 0) return 0;
  const double along = -from.Dot(direction), root = along * along - outside;
  if (along < 0 || root < 0) return kMiss;
  const double distance = along - std::sqrt(root);
  return distance <= length ? distance : kMiss;
}

// How far along the ray an item is met; 0 when it starts inside, below 0 when it misses.
double Hit(const Contacts::Item& item, Vec2 from, Vec2 direction, double length) {
  from = from - item.center;
  if (item.count == 0) return HitCircle(from, direction, length, item.radius);
  const auto corner = [&item](uint32_t i) {
    const b2Vec2& point = g_Points[item.first + i % item.count];
    return Vec2{point.x, point.y};
  };
  double nearest = kMiss;
  bool isLeft = false, isRight = false;
  // An open line stops one point earlier; otherwise the last corner is joined to the first by the
  // remainder in corner.
  for (uint32_t i = 0; i + item.isOpen < item.count; ++i) {
    const Vec2 a = corner(i), b = corner(i + 1), side = b - a, way = from - a;
    (side.x * way.y - side.y * way.x > 0 ? isLeft : isRight) = true;
    const double distance = HitSegment(from, direction, length, a, b);
    if (distance >= 0 && (nearest < 0 || distance < nearest)) nearest = distance;
  }
  // A start on the same side of all edges is inside a convex outline, whichever way round its
  // points go. The answer is then 0 and not the edge where the ray leaves.
  return item.isOpen || (isLeft && isRight) ? nearest : 0;
}

}

void Trigger::SetHears(uint32_t layers) {
  m_Hears = layers;
  Contacts::Hear(*this);
}

void Trigger::Enabled() { Contacts::Add(*this); }
void Trigger::Disabled() { Contacts::Remove(*this); }

bool Trigger::IsTouching(const Trigger& other) const {
  g_Points.clear();
  const Contacts::Item own = Contacts::Place(*this);
  return Contacts::Touches(own, Contacts::Place(other));
}

bool Trigger::Contains(Vec2 point) const {
  g_Points.clear();
  return Contacts::Touches(Contacts::Place(*this), {.center = point});
}

void Contacts::Add(Trigger& trigger) {
  // Kept in the trigger, so that Remove finds the right list after the object's layer has changed.
  trigger.m_Layer = uint8_t(trigger.GetObject()->Layer() & 31);
  if (!trigger.m_Session) trigger.m_Session = ++g_LastSession;
  Layer& layer = g_Layers[trigger.m_Layer];
  trigger.m_Slot = int32_t(layer.triggers.size());
  layer.triggers.push_back(&trigger);
  layer.hears |= trigger.m_Hears;
}

void Contacts::Remove(Trigger& trigger) {
  if (trigger.m_Slot < 0) return;
  Layer& layer = g_Layers[trigger.m_Layer];
  // The last trigger fills the gap: taking B from A B C D leaves A D C, with D in slot 1. Own
  // fields are reset only afterwards, since the slot is needed here and the last one may be the
  // trigger itself.
  layer.triggers.back()->m_Slot = trigger.m_Slot;
  layer.triggers[trigger.m_Slot] = layer.triggers.back();
  layer.triggers.pop_back();
  if (layer.triggers.empty()) layer.hears = 0;
  if (trigger.m_Proxy >= 0) layer.tree->DestroyProxy(trigger.m_Proxy);
  trigger.m_Slot = trigger.m_Proxy = -1;
  trigger.m_Session = 0;
}

void Contacts::Hear(const Trigger& trigger) {
  if (trigger.m_Slot >= 0) g_Layers[trigger.m_Layer].hears |= trigger.m_Hears;
}

void Contacts::MoveLayer(Object& object) {
  for (const auto& component : object.Components()) {
    Trigger* trigger = component->As<Trigger>();
    if (!trigger || trigger->m_Slot < 0) continue;
    const uint32_t session = trigger->m_Session;
    Remove(*trigger);
    // Remove has set it to 0, and Add would give a new one. With the old session the pair keeps
    // its key, so a contact that goes on is told as stayed.
    trigger->m_Session = session; // still the same contacts
    Add(*trigger);
  }
}

Contacts::Item Contacts::Place(const Trigger& trigger) {
  const Object& object = *trigger.GetObject();
  Item item;
  switch (trigger.m_Kind) {
    case Trigger::Kind::CIRCLE: {
      const auto& circle = static_cast<const CircleTrigger&>(trigger);
      const Vec2 scale = object.Scale();
      item.center = circle.Offset == Vec2{} ? object.Position() : object.ToWorld(circle.Offset);
      item.radius = circle.Radius * std::max(std::abs(scale.x), std::abs(scale.y));
      item.half = {item.radius, item.radius};
      break;
    }
    case Trigger::Kind::BOX: {
      const auto& box = static_cast<const BoxTrigger&>(trigger);
      const Vec2 a = box.Size / 2, b{a.x, -a.y};
      // Round the box in order, since neighbours become edges in Hit. A size of 2 by 1 gives (-1,
      // -0.5), (1, -0.5), (1, 0.5), (-1, 0.5) about the offset.
      Outline(item, object, std::array{box.Offset - a, box.Offset + b, box.Offset + a, box.Offset - b});
      break;
    }
    case Trigger::Kind::EDGE:
      item.isOpen = true;
      Outline(item, object, static_cast<const EdgeTrigger&>(trigger).Points);
      break;
    case Trigger::Kind::POLYGON: Outline(item, object, static_cast<const PolygonTrigger&>(trigger).Points); break;
  }
  return item;
}

bool Contacts::Touches(const Item& a, const Item& b) {
  const double reach = a.radius + b.radius;
  const Vec2 way = b.center - a.center;
  if (!a.count && !b.count) return way.SqrLength() <= reach * reach;
  b2DistanceInput input;
  input.transformA.SetIdentity();
  input.transformB.SetIdentity();
  // Only the way between the centres becomes a float, so the result is as fine far from the origin
  // as near it.
  input.transformB.p.Set(float(way.x), float(way.y));
  input.useRadii = false;
  for (int i = 0; i < Pieces(a); ++i)
    for (int j = 0; j < Pieces(b); ++j) {
      input.proxyA = ShapeOf(a, i);
      input.proxyB = ShapeOf(b, j);
      b2SimplexCache cache;
      cache.count = 0;
      b2DistanceOutput output;
      b2Distance(&output, &cache, &input);
      // Outlines have radius 0, so reach is that of a circle, if there is one. Overlapping shapes
      // have distance 0 and touch as well.
      if (output.distance <= reach + 1e-6) return true;
    }
  return false;
}

template <class Call>
void Contacts::ForEach(uint32_t layers, Call call) {
  for (size_t i = 0; i < g_Layers.size(); ++i) {
    if (!(layers & Bit(i))) continue;
    for (Trigger* trigger : g_Layers[i].triggers) {
      // Each item is good only during its own call. The call must not switch triggers on or off
      // either, as the list is being walked.
      g_Points.clear();
      call(*trigger, Place(*trigger));
    }
  }
}

namespace {

std::vector<Contacts::Pair> g_Touching, g_Before; // sorted

void UpdateTree(Layer& layer) {
  if (!layer.tree) layer.tree = std::make_unique<b2DynamicTree>();
  layer.items.clear();
  // In the order of the triggers, so that m_Slot finds a trigger's item too.
  for (Trigger* trigger : layer.triggers) layer.items.push_back(Contacts::Place(*trigger));
}

// Asks a tree for what may touch one trigger.
struct Asker {
  Trigger& trigger;
  const Contacts::Item& item;
  Layer& layer;
  bool QueryCallback(int32_t proxy) {
    Contacts::Meet(trigger, item, *static_cast<Trigger*>(layer.tree->GetUserData(proxy)), layer.items);
    return true;
  }
};

}

void Contacts::Meet(Trigger& a, const Item& itemA, Trigger& b, const std::vector<Item>& items) {
  const bool isHeard = (a.m_Hears & Bit(b.m_Layer)) || (b.m_Hears & Bit(a.m_Layer));
  // A layer that asks its own tree meets each pair from both sides, and only the trigger with the
  // lower session reports it.
  if (!isHeard || &a == &b || (a.m_Layer == b.m_Layer && a.m_Session > b.m_Session)) return; // that one finds a itself
  if (!Touches(itemA, items[b.m_Slot])) return;
  if (a.m_Session < b.m_Session)
    g_Touching.push_back({{a.m_Session, b.m_Session}, {&a, &b}});
  else
    g_Touching.push_back({{b.m_Session, a.m_Session}, {&b, &a}});
}

// Of two layers that have to do with each other, the one with fewer triggers goes into a tree and the other asks.
void Contacts::Find() {
  std::array<uint32_t, 32> asked{};
  uint32_t trees = 0;
  for (size_t a = 0; a < g_Layers.size(); ++a)
    for (size_t b = a; b < g_Layers.size(); ++b) {
      if (!(g_Layers[a].hears & Bit(b)) && !(g_Layers[b].hears & Bit(a))) continue;
      if (g_Layers[a].triggers.empty() || g_Layers[b].triggers.empty()) continue;
      const bool isFirstLarger = g_Layers[a].triggers.size() > g_Layers[b].triggers.size();
      // If layer 4 has 200 triggers and layer 7 has 3, layer 7 becomes a tree and asked[4] gets
      // bit 7. A layer that hears itself is both tree and asker.
      asked[isFirstLarger ? a : b] |= Bit(isFirstLarger ? b : a);
      trees |= Bit(isFirstLarger ? b : a);
    }
  g_Points.clear();
  for (size_t i = 0; i < g_Layers.size(); ++i) {
    if (!(trees & Bit(i))) continue;
    Layer& layer = g_Layers[i];
    UpdateTree(layer);
    for (Trigger* trigger : layer.triggers) {
      const b2AABB box = layer.items[trigger->m_Slot].Box();
      if (trigger->m_Proxy < 0)
        trigger->m_Proxy = layer.tree->CreateProxy(box, trigger);
      else
        layer.tree->MoveProxy(trigger->m_Proxy, box, b2Vec2_zero);
    }
  }
  const size_t points = g_Points.size();
  for (size_t i = 0; i < g_Layers.size(); ++i) {
    if (!asked[i]) continue;
    for (Trigger* trigger : g_Layers[i].triggers) {
      // The outlines of the trees stay in front, as all queries read them; only that of the last
      // asker is dropped.
      g_Points.resize(points);
      const Item item = Place(*trigger);
      // Takes the set bits from the lowest up: 0b1010 asks layer 1, then layer 3.
      for (uint32_t rest = asked[i]; rest; rest &= rest - 1) {
        Layer& layer = g_Layers[std::countr_zero(rest)];
        Asker asker{*trigger, item, layer};
        layer.tree->Query(&asker, item.Box());
      }
    }
  }
}

void Contacts::Tell(const Pair& pair, void (Component::*hook)(Trigger&), bool ClassInfo::*hears) {
  for (int side = 0; side < 2 && pair.IsThere(); ++side) {
    Trigger &own = *pair.triggers[side], &other = *pair.triggers[1 - side];
    if (!(own.m_Hears & Bit(other.m_Layer))) continue;
    const auto& components = own.GetObject()->Components();
    // A hook may switch off or destroy either trigger and change the list of components, so the
    // pair and the size are looked at anew before each one.
    for (size_t i = 0; i < components.size() && pair.IsThere(); ++i) {
      Component& component = *components[i];
      if (component.Class()->*hears && component.IsActive())
        Guarded(component.Name(), [&] { (component.*hook)(other); });
    }
  }
}

void Contacts::Reset() { g_Owed = 0; }

void Contacts::Step() {
  constexpr double kPeriod = 0.02;
  // Runs at a period of its own: with steps of 1/60, six of them make five rounds, the first step
  // none. The 1e-9 keeps rounding in the sum from putting off a round that is due.
  for (g_Owed += Time::Delta; g_Owed >= kPeriod - 1e-9; g_Owed -= kPeriod) {
    g_Before.swap(g_Touching);
    g_Touching.clear();
    Find();
    std::sort(g_Touching.begin(), g_Touching.end());
    static std::vector<Pair> entered, stayed, left;
    entered.clear(), stayed.clear(), left.clear();
    auto before = g_Before.begin();
    for (const Pair& pair : g_Touching) {
      while (before != g_Before.end() && *before < pair) left.push_back(*before++);
      // Both lists are sorted, so one walk sorts out the changes. With 1-2 and 1-5 before and 1-5
      // and 2-3 now, 1-2 is left, 1-5 stayed and 2-3 entered.
      const bool isKnown = before != g_Before.end() && before->Key() == pair.Key();
      (isKnown ? stayed : entered).push_back(pair);
      before += isKnown;
    }
    left.insert(left.end(), before, g_Before.end());
    // Hooks run only when all three lists are complete, so what they switch on or off can't
    // disturb the search or the comparison.
    for (const Pair& pair : entered) Tell(pair, &Component::TriggerEntered, &ClassInfo::hearsTriggers);
    for (const Pair& pair : stayed) Tell(pair, &Component::TriggerStayed, &ClassInfo::hearsStays);
    for (const Pair& pair : left) Tell(pair, &Component::TriggerExited, &ClassInfo::hearsTriggers);
  }
}

RayHit CastRay(Vec2 from, Vec2 direction, double length, uint32_t layers) {
  static std::vector<RayHit> hits;
  CastRayAll(from, direction, length, layers, hits);
  return hits.empty() ? RayHit{} : hits.front();
}

void CastRayAll(Vec2 from, Vec2 direction, double length, uint32_t layers, std::vector<RayHit>& hits) {
  hits.clear();
  // With length 1, the distances of the hits are true lengths and can be compared with length.
  direction = direction.Normalized();
  Contacts::ForEach(layers, [&](Trigger& trigger, const Contacts::Item& item) {
    const double distance = Hit(item, from, direction, length);
    if (distance >= 0) hits.push_back({&trigger, from + direction * distance, distance});
  });
  std::ranges::sort(hits, [](const RayHit& a, const RayHit& b) {
    // Equal distances are common, as each trigger around the start gives 0. The session then
    // decides, because the order in a layer changes when Remove fills a gap.
    return a.distance != b.distance ? a.distance < b.distance : a.trigger->IsOlderThan(*b.trigger);
  });
}
