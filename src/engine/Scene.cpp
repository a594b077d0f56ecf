/*
 * Changes scenes in two stages, driven by repeated calls of Step. Load only notes the wish in
 * g_Next; the next Step compiles the scene's template and sets the progress to 0.9, and a later
 * one replaces the old scene once the start is allowed. Listeners hear the new name after the
 * roots are made and the loader's own call has run.
 */
#include <optional>

#include "engine/App.h"
#include "engine/Log.h"
#include "engine/Steps.h"
#include "engine/World.h"

namespace {

struct Next {
  std::string name;
  std::function<void()> onActive;
  double progress = 0;
  bool mayStart = false;
};

std::optional<Next> g_Next;
std::string g_Name;
std::vector<std::function<void(const std::string&)>> g_Listeners;

std::string PathOf(std::string_view name) { return "scenes/" + std::string(name); }

// Searches depth first, and an inactive object hides everything below it.
Object* FindActive(Object& object, std::string_view name) {
  if (!object.IsActive()) return nullptr;
  if (object.Name() == name) return &object;
  for (Object* child : object.Children())
    if (Object* found = FindActive(*child, name)) return found;
  return nullptr;
}

}

void Scene::Load(std::string_view name, bool startsAtOnce, std::function<void()> onActive) {
  // A scene that was still on its way is replaced, and its call is dropped with it.
  g_Next = Next{std::string(name), std::move(onActive), 0, startsAtOnce};
}

double Scene::Progress() { return g_Next ? g_Next->progress : 1; }

void Scene::Allow() {
  if (g_Next) g_Next->mayStart = true;
}

const std::string& Scene::Name() { return g_Name; }
bool Scene::Exists(std::string_view name) { return Templates::Exists(PathOf(name)); }

void Scene::OnActive(std::function<void(const std::string& name)> call) { g_Listeners.push_back(std::move(call)); }

Object* Scene::Find(std::string_view name) {
  for (Object* root : Roots())
    if (Object* found = FindActive(*root, name)) return found;
  return nullptr;
}

const std::vector<Object*>& Scene::Roots() { return World::Siblings(nullptr); }

void Scenes::Reset() {
  g_Next.reset();
  g_Name.clear();
  g_Listeners.clear();
}

void Scenes::Step() {
  if (!g_Next) return;
  if (g_Next->progress < 0.9) {
    if (!Scene::Exists(g_Next->name)) Log::Error("There is no scene \"" + g_Next->name + "\"; an empty one starts");
    Templates::Compiled(PathOf(g_Next->name));
    g_Next->progress = 0.9;
    return;
  }
  if (!g_Next->mayStart) return;
  const Next next = std::move(*g_Next);
  // Emptied before any call runs, so that a call which loads yet another scene isn't undone here.
  g_Next.reset();
  World::EndScene(false);
  g_Name = next.name;
  Templates::MakeRoots(PathOf(next.name));
  if (next.onActive) Guarded(next.name, next.onActive);
  // A copy, because a listener may add another one and so move the vector's memory during the
  // loop.
  const auto listeners = g_Listeners;
  for (const auto& listener : listeners) Guarded(next.name, [&] { listener(next.name); });
}
