/*
 * Keeps the tree of objects and converts places between an object's own space and the world. Only
 * local position, angle and scale are stored; world values are worked out through the parents on
 * each call, so moving a parent needs no update below it. Making, destroying and waking go through
 * World, which also gives the sibling lists, those of roots included.
 */
#include "engine/Object.h"

#include "engine/Log.h"
#include "engine/Steps.h"
#include "engine/World.h"

namespace {

// A scale of 0 can't be undone, so that axis gives 0 instead of dividing by it.
Vec2 Over(Vec2 a, Vec2 b) { return {b.x ? a.x / b.x : 0, b.y ? a.y / b.y : 0}; }

// The angle inside a parent for one in the world. A mirrored parent mirrors it.
double LocalAngleFor(const Object* parent, double angle) {
  // Undoes WorldAngle step by step, from the root down. In a parent turned by 30 with x scale -1,
  // a world angle of 50 becomes 20, then -20.
  if (!parent) return angle;
  angle = LocalAngleFor(parent->Parent(), angle) - parent->LocalAngle();
  if (parent->LocalScale().y < 0) angle = 180 - angle;
  return parent->LocalScale().x < 0 ? -angle : angle;
}

// Looks only at descendants exactly `depth` levels below the children. Sets `goesDeeper` when one
// of those has children, which tells Find that another round is worthwhile.
Object* FindAt(const Object& object, std::string_view name, int depth, bool& goesDeeper) {
  for (Object* child : object.Children()) {
    if (depth > 0) {
      if (Object* found = FindAt(*child, name, depth - 1, goesDeeper)) return found;
      continue;
    }
    if (child->Name() == name) return child;
    goesDeeper |= !child->Children().empty();
  }
  return nullptr;
}

}

Object* Object::Make(std::string_view name, Object* parent) {
  Object* object = World::NewObject(name, parent);
  World::Begin({&object, 1});
  return object;
}

Object::~Object() {
  for (Object* child : m_Children) delete child;
}

void Object::Destroy() { World::Destroy(*this); }
void Object::DestroyAfter(double seconds) { World::DestroyLater(*this, seconds); }

void Object::SetLayer(int layer) {
  m_Layer = layer;
  Contacts::MoveLayer(*this);
}

Object* Object::Root() {
  Object* root = this;
  while (root->m_Parent) root = root->m_Parent;
  return root;
}

void Object::SetParent(Object* parent, bool keepsWorldPlace) {
  if (parent == m_Parent || m_IsDestroyed) return;
  // Walking up from the new parent finds both a loop in the tree and a parent that is being
  // destroyed.
  for (const Object* above = parent; above; above = above->m_Parent)
    if (above == this || above->m_IsDestroyed) {
      Log::Error(m_Name + " can't be put below " + parent->m_Name);
      return;
    }
  // Read before the move, because these values depend on the old parent.
  const Vec2 position = Position(), scale = Scale();
  const double angle = Angle();
  std::erase(World::Siblings(m_Parent), this);
  World::Siblings(parent).push_back(this);
  m_Parent = parent;
  if (keepsWorldPlace) {
    // Needs the new m_Parent, through which the world values are turned into local ones. A world
    // scale of 2 under a parent of scale 4 becomes 0.5.
    SetPosition(position);
    SetAngle(angle);
    m_Scale = parent ? Over(scale, parent->Scale()) : scale;
  }
  World::Refresh(*this);
}

int Object::SiblingIndex() const {
  const std::vector<Object*>& siblings = World::Siblings(m_Parent);
  return int(std::ranges::find(siblings, this) - siblings.begin());
}

void Object::SetSiblingIndex(int index) {
  std::vector<Object*>& siblings = World::Siblings(m_Parent);
  // The index counts the siblings without this one. Of four, an index of 9 is clamped to 3, the
  // last place.
  if (std::erase(siblings, this)) siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), this);
}

Object* Object::Find(std::string_view name) const {
  if (m_IsPlaceholder) return const_cast<Object*>(this);
  const size_t slash = name.find('/');
  const std::string_view first = name.substr(0, slash);
  Object* found = nullptr;
  bool goesDeeper = true;
  // Goes one level deeper each round, so the nearest match wins over a deeper one, and sibling
  // order decides within a level.
  for (int depth = 0; !found && goesDeeper; ++depth) {
    goesDeeper = false;
    found = FindAt(*this, first, depth, goesDeeper);
  }
  // The rest of a path is searched at any depth below the first match. Other objects with the
  // first name aren't tried if that fails.
  return found && slash != name.npos ? found->Find(name.substr(slash + 1)) : found;
}

void Object::SetActive(bool isActive) {
  if (m_IsSelfActive == isActive || m_IsDestroyed || m_IsPlaceholder) return;
  m_IsSelfActive = isActive;
  World::Refresh(*this);
}

void Object::KeepAcrossScenes() {
  if (m_Parent) return Log::Warn(m_Name + " isn't a root and can't outlive its scene");
  m_IsKept = true;
}

void Object::SetPosition(Vec2 position) { SetLocalPosition(m_Parent ? m_Parent->ToLocal(position) : position); }

double Object::WorldAngle() const {
  double angle = m_Angle;
  // Each parent mirrors first and turns afterwards, in the order ToWorld uses. LocalAngleFor must
  // stay its exact reverse.
  for (const Object* above = m_Parent; above; above = above->m_Parent) {
    if (above->m_Scale.x < 0) angle = -angle;
    if (above->m_Scale.y < 0) angle = 180 - angle;
    angle += above->m_Angle;
  }
  return angle;
}

void Object::SetAngle(double degrees) { SetLocalAngle(LocalAngleFor(m_Parent, degrees)); }

Vec2 Object::Scale() const {
  Vec2 scale = m_Scale;
  for (const Object* above = m_Parent; above; above = above->m_Parent)
    scale = {scale.x * above->m_Scale.x, scale.y * above->m_Scale.y};
  return scale;
}

Vec2 Object::ToWorld(Vec2 point) const {
  for (const Object* object = this; object; object = object->m_Parent) {
    // Scale, turn, move: ToLocal undoes these in reverse order, starting from the root. At
    // position 10 with scale 2, a local x of 3 is 16 in the parent.
    point = {point.x * object->m_Scale.x, point.y * object->m_Scale.y};
    if (object->m_Angle != 0) point = point.Rotated(object->m_Angle);
    point += object->m_Position;
  }
  return point;
}

Vec2 Object::ToLocal(Vec2 world) const {
  Vec2 point = (m_Parent ? m_Parent->ToLocal(world) : world) - m_Position;
  if (m_Angle != 0) point = point.Rotated(-m_Angle);
  return Over(point, m_Scale);
}

Component* Object::Add(const ClassInfo& info) {
  Component* component = World::NewComponent(*this, info);
  World::Bind(*component, {}, {});
  // On an object that isn't awake yet, the component is only made and bound here.
  if (!m_IsAwake) return component;
  World::Create(*component);
  World::SetLive(*component);
  return component;
}

Component* Object::PlaceholderPart(const std::type_info& type) const {
  const ClassInfo* info = ClassInfo::Find(type);
  return info ? World::Placeholder(*info) : nullptr;
}

bool Object::Call(std::string_view method, const Data& value) {
  bool isHeard = false;
  // Goes by index and reads the size anew because a handler may add components, which can move the
  // vector's contents. Every component is called, even after one has answered.
  for (size_t i = 0; i < m_Components.size(); ++i) isHeard |= m_Components[i]->Call(method, value);
  return isHeard;
}

void Object::StopEverything() {
  Tween::Stop(this);
  Clips::StopAll(*this);
  for (const auto& component : m_Components) {
    component->StopRoutines();
    component->StopTimers();
  }
  for (Object* child : m_Children) child->StopEverything();
}
