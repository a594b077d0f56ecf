#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "core/SimplePool.h"
#include "engine/Object.h"
#include "engine/Picture.h"

enum class AbilityType;
enum class Item;
enum class PartType;

// The way to pictures and templates by name, id or kind, and to the pools. Nothing is listed by hand: a picture is
// found under the name that its rule gives ("item_3", "satellite_5", "card_7_2"), or the answer is an empty one.
class SpriteManager {
 public:
  // An active object at the origin; the pool is made on first use. Null when no template has the name.
  static Object* SpawnPool(std::string_view name);
  static Object* SpawnEnemyPool(std::string_view name) { return SpawnPool(name); }
  static void DespawnPool(Object* obj) { SimplePool::Despawn(obj); }
  static bool HasPool(std::string_view name) { return SimplePool::IsHasPool(name); }
  static void ClearPools() { SimplePool::Release(); }
  static void ReleasePools(std::string_view name) { SimplePool::Release(name); }
  static void CreatePool(std::string_view name, const Template& prefab, int amount) {
    SimplePool::Preload(prefab, amount, name);
  }
  static Object* GetNormalBullet(Vec2 position, Object* parent = nullptr);

  static Picture GetSpriteByName(std::string_view name);
  static Picture GetBulletSpriteByName(std::string_view name) { return GetSpriteByName(name); }
  static Picture GetDeviceItemSprite(std::string_view name) { return GetSpriteByName(name); }
  static Picture GetItemPackageSprite(std::string_view name) { return GetSpriteByName(name); }
  static Picture GetSkillSprite(std::string_view name) { return GetSpriteByName(name); }
  static Picture GetLaserTextureByName(std::string_view name) { return GetSpriteByName(name); }
  static Picture GetItemSprite(Item item);
  static Picture GetMachineSprite(int id, int rank, int level, PartType partType);
  static Picture GetSatelliteSprite(int id);
  static Picture GetCloudTexture(int world);
  static std::vector<Picture> GetCardSprite(int id); // by level from 1
  static Picture GetCardSprite(int id, int level);
  static Picture GetSkillBorderSprite(int level);
  static Picture GetExpertSpriteByLevel(int level); // one per five levels; the last one for all beyond
  static Picture GetAbilityPowerIcon(AbilityType type);
  static Picture GetAbilityPowerIcon(int id);

  static Template GetPrefabByName(std::string_view name) { return Template(name); }
  static Template GetPrefabFromResource(std::string_view path);
  static Template GetSatellitePrefab(int id);
  static Template GetWingPrefabByName(std::string_view name) { return Template(name); }
  static Template GetMapPrefab(int world);
  // The moving pictures of ships that the hangar shows: "ShipMain_101", "ShipSub_4".
  static Template GetSkeletonDataAssetByMainShipByID(int id);
  static Template GetSkeletonDataAssetBySubshipByID(int id);
  static Template GetSkeletonDataAssetByID(int id, PartType partType);

  static inline const Template m_RainEffectPrefab{"RainEffect"};
  static inline const Template m_SuperBoomPrefab{"SuperBoom"};
  static inline const Template m_MagnetSpinePrefab{"MagnetSpine"};
};
