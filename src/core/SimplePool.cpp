/*
 * Keeps the pools in one map by name and moves objects between use and waiting. Init enters a
 * pool, Spawn takes a waiting object or makes one, and Despawn switches it off and puts it back.
 * Each object shares ownership of its pool through PoolMember, so a released pool lives on,
 * outside the map, until the last of its objects is gone.
 */
#include "core/SimplePool.h"

#include <unordered_map>

#include "engine/Log.h"
#include "engine/Register.h"

REGISTER(PoolMember)

struct SimplePool::Pool {
  Template prefab;
  std::vector<Ref<Object>> inactive; // the last one is used first
  int nextId = 1;
  bool isReleased = false; // what is still in use goes when it comes back
};

namespace {

// Together with equal_to<>, this lets the map be searched by a string_view without building a
// string.
struct NameHash : std::hash<std::string_view> {
  using is_transparent = void;
};

std::unordered_map<std::string, std::shared_ptr<SimplePool::Pool>, NameHash, std::equal_to<>> g_Pools;

SimplePool::Pool* Find(std::string_view name) {
  const auto found = g_Pools.find(name);
  return found == g_Pools.end() ? nullptr : found->second.get();
}

void DestroyDownTo(SimplePool::Pool& pool, size_t amount) {
  while (pool.inactive.size() > amount) {
    const Ref<Object> object = pool.inactive.back();
    pool.inactive.pop_back();
    if (object) object->Destroy();
  }
}

void Retire(SimplePool::Pool& pool) {
  // Set before the waiting ones are destroyed, so that an object returned meanwhile is destroyed
  // too and doesn't refill the list.
  pool.isReleased = true;
  DestroyDownTo(pool, 0);
}

Object* TakeWaiting(SimplePool::Pool& pool) {
  while (!pool.inactive.empty()) {
    const Ref<Object> object = pool.inactive.back();
    pool.inactive.pop_back();
    if (object) return object.Get(); // others went with the scene they lived in
  }
  return nullptr;
}

Object* MakeMember(const std::shared_ptr<SimplePool::Pool>& pool, Vec2 position, double angle) {
  Object* object = pool->prefab.Make(position, angle);
  if (!object) return nullptr;
  // The number only goes up within a pool, so no two of its objects get the same name.
  object->SetName(pool->prefab.Name() + " (" + std::to_string(pool->nextId++) + ")");
  object->Add<PoolMember>()->myPool = pool;
  return object;
}

}

void SimplePool::Init(const Template& prefab, int qty, std::string_view name) {
  if (!prefab || g_Pools.contains(name)) return;
  auto pool = std::make_shared<Pool>(prefab);
  // A negative amount would turn into a huge size here.
  pool->inactive.reserve(std::max(qty, 0));
  g_Pools.emplace(name, std::move(pool));
}

void SimplePool::Preload(const Template& prefab, int qty, std::string_view name) {
  Init(prefab, qty, name);
  if (!Find(name)) return;
  std::vector<Ref<Object>> objects;
  // All are taken out before the first goes back; otherwise the same object would be handed out
  // each time. With 3 waiting and a `qty` of 5, those 3 are taken, 2 are made, and 5 wait
  // afterwards.
  for (int i = 0; i < qty; ++i) objects.emplace_back(Spawn(name));
  for (const Ref<Object>& object : objects)
    if (object) Despawn(object.Get());
}

Object* SimplePool::Spawn(std::string_view name, Vec2 position, double angle) {
  const auto found = g_Pools.find(name);
  if (found == g_Pools.end()) {
    Log::Once("There is no pool \"" + std::string(name) + "\"");
    return nullptr;
  }
  // A copy of the pointer, so that the pool stays alive through this call even if it is released
  // meanwhile.
  const std::shared_ptr<Pool> pool = found->second;
  Object* object = TakeWaiting(*pool);
  if (!object) {
    object = MakeMember(pool, position, angle);
  } else {
    object->Get<PoolMember>()->IsWaiting = false;
    if (object->Parent()) object->SetParent(nullptr, false); // where its last user had put it
    object->SetPosition(position);
    object->SetAngle(angle);
  }
  // Switched on last, when its place and angle are set.
  if (object) object->SetActive(true);
  return object;
}

void SimplePool::Despawn(Object* obj) {
  if (!obj) return;
  PoolMember* member = obj->Get<PoolMember>();
  if (!member || member->myPool->isReleased) return obj->Destroy();
  // An object listed twice would be handed to two users at once.
  if (std::exchange(member->IsWaiting, true)) return;
  obj->SetActive(false);
  obj->StopEverything();
  member->myPool->inactive.emplace_back(obj);
}

int SimplePool::GetPoolingObjectCount(std::string_view name) {
  const Pool* pool = Find(name);
  return pool ? int(pool->inactive.size()) : 0;
}

void SimplePool::ClampPools(std::string_view name, int amount) {
  // Only waiting objects are destroyed, the last returned first: with 10 waiting and an amount of
  // 4, 6 go. Objects in use don't count.
  if (Pool* pool = Find(name)) DestroyDownTo(*pool, std::max(amount, 0));
}

bool SimplePool::IsHasPool(std::string_view name) { return Find(name); }

void SimplePool::Release() {
  // The map is emptied first, so whatever runs while the objects are destroyed no longer finds the
  // old pools.
  for (const auto& [name, pool] : std::exchange(g_Pools, {})) Retire(*pool);
}

void SimplePool::Release(std::string_view name) {
  const auto found = g_Pools.find(name);
  if (found == g_Pools.end()) return;
  Retire(*found->second);
  g_Pools.erase(found);
}
