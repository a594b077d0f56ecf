/*
 * Carries objects and components from Created to Destroyed. Begin sets the active flags of new
 * trees, calls Created and then has Sync compare each component's state with the flags; SetLive
 * answers a difference with Enabled or Disabled and keeps the lists that RunFrames works through.
 * Refresh does this again when a flag changes. Destroy takes a tree out at once, but its memory
 * lives until FreeDestroyed, so that calls still running can use their pointers.
 */
#include "engine/World.h"

#include "engine/Time.h"

namespace {

std::vector<Component*> g_Ticking; // in the order in which they became active; null where one has left
std::vector<Component*> g_Fresh;   // wait for their first frame
std::vector<Object*> g_Doomed;
std::vector<Object*> g_Walk; // the children that the running walks have still to visit
size_t g_Holes = 0;

struct Farewell {
  Ref<Object> object;
  double time;
};
std::vector<Farewell> g_Farewells;

// A null instead of an erasure keeps the other indexes right and the loop in RunFrames unharmed,
// until RunFrames closes the holes.
void Leave(Component& component, int32_t& index) {
  if (index < 0) return;
  g_Ticking[index] = nullptr;
  index = -1;
  ++g_Holes;
}

// Calls back for each child that is there now, whatever the calls do to the list.
template <class Call>
void ForEachChild(const std::vector<Object*>& children, Call call) {
  // g_Walk serves as a stack: with 3 entries from an outer walk, a nested one starts at 3 and cuts
  // back to 3. Indexes are used because a nested walk may move the memory.
  const size_t start = g_Walk.size(), end = start + children.size();
  g_Walk.insert(g_Walk.end(), children.begin(), children.end());
  for (size_t i = start; i < end; ++i) call(*g_Walk[i]);
  g_Walk.resize(start);
}

}

Object* World::NewObject(std::string_view name, Object* parent) {
  Object* object = new Object(name);
  if (parent && parent->m_IsDestroyed) parent = nullptr;
  object->m_Parent = parent;
  Siblings(parent).push_back(object);
  return object;
}

Component* World::NewComponent(Object& object, const ClassInfo& info) {
  Component* component = object.m_Components.emplace_back(info.create()).get();
  component->m_Object = &object;
  component->m_Class = &info;
  component->m_ClassIndex = info.index;
  return component;
}

void World::EachObject(Object& object, std::vector<Object*>& found) {
  found.push_back(&object);
  for (Object* child : object.m_Children) EachObject(*child, found);
}

void World::Begin(std::span<Object* const> roots) {
  std::vector<Object*> all, waking;
  for (Object* root : roots) EachObject(*root, all);
  for (Object* object : all) {
    // While this mark is set SetLive enables nothing, so that every Created here runs before the
    // first Enabled. Who is to wake is listed now, because Created may add objects.
    object->m_IsBeingMade = true;
    if (object->m_IsSelfActive) waking.push_back(object);
  }
  for (Object* root : roots)
    if (root->m_IsSelfActive && (!root->m_Parent || root->m_Parent->m_IsActive)) SpreadActive(*root, true);
  for (Object* object : waking) Wake(*object);
  // The marks stay set; the outer Begin's FinishMaking and Sync reach this tree through
  // m_Children.
  if (roots.size() == 1 && roots[0]->m_Parent && roots[0]->m_Parent->m_IsBeingMade) return; // goes on with its parent
  for (Object* object : all) object->m_IsBeingMade = false;
  for (Object* root : roots) FinishMaking(*root);
  for (Object* root : roots) Sync(*root);
  for (Object* object : all) // those that were moved elsewhere meanwhile
    if (object->m_IsActive && all.size() > 1) SyncParts(*object);
}

void World::FinishMaking(Object& object) {
  object.m_IsBeingMade = false;
  for (Object* child : object.m_Children) FinishMaking(*child);
}

void World::Wake(Object& object) {
  if (object.m_IsAwake || object.m_IsDestroyed) return;
  // Set before the calls, so that a Created that leads back here changes nothing. The loop goes by
  // index and asks for the size anew, since Created may add components.
  object.m_IsAwake = true;
  for (size_t i = 0; i < object.m_Components.size(); ++i) Create(*object.m_Components[i]);
}

void World::Create(Component& component) {
  if (component.m_IsCreated || component.m_Object->m_IsDestroyed) return;
  component.m_IsCreated = true;
  Guarded(component.Name(), [&] { component.Created(); });
}

void World::Refresh(Object& object) {
  const bool isActive =
      object.m_IsSelfActive && !object.m_IsDestroyed && (!object.m_Parent || object.m_Parent->m_IsActive);
  if (isActive != object.m_IsActive) SpreadActive(object, isActive);
  if (object.m_IsSelfActive) Wake(object);
  Sync(object);
}

// Changes flags and stops routines; Sync makes the calls. A child switched off by its own flag
// stays inactive when its parent becomes active, and nothing below it is visited.
void World::SpreadActive(Object& object, bool isActive) {
  object.m_IsActive = isActive;
  if (!isActive)
    for (const auto& component : object.m_Components)
      if (component->m_HasRoutines) component->StopRoutines();
  for (Object* child : object.m_Children) {
    const bool isChildActive = isActive && child->m_IsSelfActive;
    if (isChildActive != child->m_IsActive) SpreadActive(*child, isChildActive);
  }
}

void World::SyncParts(Object& object) {
  for (size_t i = 0; i < object.m_Components.size(); ++i) SetLive(*object.m_Components[i]);
}

void World::Sync(Object& object) {
  SyncParts(object);
  if (!object.m_Children.empty()) ForEachChild(object.m_Children, Sync);
}

void World::SetLive(Component& component) {
  const Object& object = *component.m_Object;
  const bool isLive = component.m_IsCreated && component.m_IsEnabled && object.m_IsActive && !object.m_IsBeingMade;
  if (isLive == component.m_IsLive) return;
  // Set before the calls, so that a component which switches itself off within Enabled is seen as
  // live and leaves g_Ticking again.
  component.m_IsLive = isLive;
  if (!isLive) {
    Leave(component, component.m_TickIndex);
    Guarded(component.Name(), [&] { component.Disabled(); });
    return;
  }
  if (component.m_Class->hasFirstFrame && !component.m_HasHadFirstFrame) g_Fresh.push_back(&component);
  if (component.m_Class->hasEachFrame) {
    component.m_TickIndex = int32_t(g_Ticking.size());
    g_Ticking.push_back(&component);
  }
  Guarded(component.Name(), [&] { component.Enabled(); });
}

void World::Destroy(Object& object) {
  if (object.m_IsDestroyed) return;
  std::erase(Siblings(object.m_Parent), &object);
  g_Doomed.push_back(&object);
  std::vector<Object*> tree;
  EachObject(object, tree);
  // The whole tree is marked before the first farewell, so that no Disabled or Destroyed can wake
  // a part of it.
  for (Object* each : tree) each->m_IsDestroyed = true;
  object.StopEverything();
  if (object.m_IsActive) {
    SpreadActive(object, false);
    Sync(object);
  }
  for (Object* each : tree)
    for (const auto& component : each->m_Components)
      if (component->m_IsCreated) Guarded(each->m_Name, [&] { component->Destroyed(); });
  object.StopEverything(); // what the farewells started
  for (Object* each : tree) {
    for (const auto& component : each->m_Components) component->Forget();
    each->Forget();
  }
}

void World::DestroyLater(Object& object, double seconds) { g_Farewells.push_back({&object, Time::Now + seconds}); }

void World::RunFrames() {
  for (size_t i = 0; i < g_Farewells.size(); ++i) {
    auto& [object, time] = g_Farewells[i];
    // While frozen the deadline moves along: three steps of 0.02 s turn 12.5 into 12.56, and the
    // wait that is left stays the same.
    if (object && IsFrozen(*object))
      time += Time::Delta;
    else if (object && time <= Time::Now)
      object->Destroy();
  }
  std::erase_if(g_Farewells, [](const Farewell& farewell) { return !farewell.object; });

  // What becomes live in this loop joins its end and gets its first frame in the same step. A
  // component switched off and on may stand here twice; the flag lets it through once.
  for (size_t i = 0; i < g_Fresh.size(); ++i) {
    Component& component = *g_Fresh[i];
    if (!component.m_IsLive || component.m_HasHadFirstFrame) continue;
    component.m_HasHadFirstFrame = true;
    Guarded(component.Name(), [&] { component.FirstFrame(); });
  }
  g_Fresh.clear();

  const size_t count = g_Ticking.size(); // what becomes active from here on waits for the next step
  Component* running = nullptr;
  // One try surrounds a run of many components. As i has already moved on when EachFrame throws,
  // the loop resumes with the next one.
  for (size_t i = 0; i < count;) {
    try {
      while (i < count)
        if ((running = g_Ticking[i++]) && !IsFrozen(*running->m_Object)) running->EachFrame();
    } catch (const std::exception& error) {
      ReportFailure(running->Name(), error.what());
    } catch (...) {
      ReportFailure(running->Name(), "an unknown failure");
    }
  }
  if (!g_Holes) return;
  g_Holes = 0;
  // Only after the loop, as this moves entries: with the second of three gone, the third's index
  // falls from 2 to 1.
  std::erase(g_Ticking, nullptr);
  for (size_t i = 0; i < g_Ticking.size(); ++i) g_Ticking[i]->m_TickIndex = int32_t(i);
}

void World::FreeDestroyed() {
  if (g_Doomed.empty()) return;
  // Before the deletion, since it reads each component's object.
  std::erase_if(g_Fresh, [](const Component* component) { return component->m_Object->m_IsDestroyed; });
  while (!g_Doomed.empty()) {
    const std::vector<Object*> doomed = std::exchange(g_Doomed, {});
    for (Object* object : doomed) delete object;
  }
}

void World::EndScene(bool includesKept) {
  Freeze::Set(false);
  for (int i = 0; i < 10; ++i) { // again for what the farewells made
    // A copy, because Destroy takes roots out of s_Roots. The limit of ten rounds stops farewells
    // that keep making new objects.
    std::vector<Object*> leaving = s_Roots;
    std::erase_if(leaving, [&](const Object* root) { return root->m_IsKept && !includesKept; });
    for (Object* root : leaving) Destroy(*root);
    if (leaving.empty()) break;
  }
  FreeDestroyed();
}

bool World::IsKept(const Object& object) {
  const Object* root = &object;
  while (root->m_Parent) root = root->m_Parent;
  return root->m_IsKept;
}

bool World::IsOnScreen(const Object& object) {
  // A Rect on the object or on one above it makes it part of the screen, and IsFrozen then lets it
  // run through a freeze.
  static const ClassInfo* rect = ClassInfo::Find("Rect");
  if (object.m_IsPlaceholder) return true;
  for (const Object* each = &object; each; each = each->m_Parent)
    for (const auto& component : each->m_Components)
      if (component->m_Class == rect) return true;
  return false;
}

Object* World::PlaceholderObject() {
  // Made without NewObject, so it isn't in s_Roots, and neither Tell nor EndScene reaches it.
  static Object* shared = [] {
    Object* object = new Object("Placeholder");
    object->m_IsPlaceholder = true;
    object->MakePlaceholder();
    return object;
  }();
  return shared;
}

Component* World::Placeholder(const ClassInfo& info) {
  static std::unordered_map<const ClassInfo*, Component*> made;
  if (Component* known = made[&info]) return known;
  Object* object = new Object("Placeholder");
  object->m_IsPlaceholder = true;
  object->MakePlaceholder();
  // Entered before MakePlaceholder and Bind, so that a call for the same class from within them
  // finds it.
  Component* component = made[&info] = NewComponent(*object, info);
  component->MakePlaceholder();
  Bind(*component, {}, {});
  return component;
}
