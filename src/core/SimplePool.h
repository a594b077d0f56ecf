#pragma once

#include <string_view>

#include "engine/Component.h"
#include "engine/Template.h"

// Object pools by name, so that bullets, sparks and enemies are made once and used again. An object that comes back
// keeps its fields, and loses its routines, timers, clips and tweens; the last one returned is the first to be used.
class SimplePool {
 public:
  // Does nothing when there is a pool of that name already.
  static void Init(const Template& prefab, int qty, std::string_view name);
  // Leaves at least `qty` objects waiting in the pool.
  static void Preload(const Template& prefab, int qty, std::string_view name);
  // Null, and one log line, without a pool of that name.
  static Object* Spawn(std::string_view name, Vec2 position = {}, double angle = 0);
  // Destroys an object that came from no pool, and ignores one that is back already.
  static void Despawn(Object* obj);
  static int GetPoolingObjectCount(std::string_view name);
  static void ClampPools(std::string_view name, int amount);
  static bool IsHasPool(std::string_view name);
  // Objects that are in use stay until they are returned.
  static void Release();
  static void Release(std::string_view name);

  struct Pool;
};

// Marks an object that belongs to a pool.
class PoolMember : public Component {
 public:
  std::shared_ptr<SimplePool::Pool> myPool;
  bool IsWaiting = false; // in the pool
};
