/*
 * Builds names such as "item_3" from ids, ranks and levels, and looks pictures and templates up
 * under them. A picture without a file comes back empty, and callers, the loops here among them,
 * test for that to learn where a series ends. Pooled objects come through SpawnPool, which makes a
 * missing pool from the template of the same name before it takes an object out.
 */
#include "core/SpriteManager.h"

#include "data/AbilityPower.h"
#include "data/Item.h"
#include "data/PartType.h"

namespace {

Picture Numbered(const char* prefix, int number) {
  return SpriteManager::GetSpriteByName(prefix + std::to_string(number));
}

Template NumberedTemplate(const char* prefix, int number) { return Template(prefix + std::to_string(number)); }

}

Object* SpriteManager::SpawnPool(std::string_view name) {
  if (!SimplePool::IsHasPool(name)) {
    // An unknown name ends here with null, so no pool is made for it.
    const Template prefab = GetPrefabByName(name);
    if (!prefab) return nullptr;
    SimplePool::Preload(prefab, 1, name);
  }
  return SimplePool::Spawn(name);
}

Object* SpriteManager::GetNormalBullet(Vec2 position, Object* parent) {
  Object* bullet = SpawnPool("Bullet_1");
  if (!bullet) return nullptr;
  if (parent) bullet->SetParent(parent);
  bullet->SetPosition(position);
  // A bullet from the pool may still carry the turn and size of its last use, so both are set
  // anew.
  bullet->SetLocalAngle(0);
  bullet->SetLocalScale(1);
  return bullet;
}

Picture SpriteManager::GetSpriteByName(std::string_view name) {
  return Picture::Exists(name) ? Picture(name) : Picture();
}

Picture SpriteManager::GetItemSprite(Item item) { return Numbered("item_", int(item)); }
Picture SpriteManager::GetSatelliteSprite(int id) { return Numbered("satellite_", id); }
Picture SpriteManager::GetCloudTexture(int world) { return Numbered("cloud_", world); }
Picture SpriteManager::GetSkillBorderSprite(int level) { return Numbered("skill-border_", level); }
Picture SpriteManager::GetAbilityPowerIcon(AbilityType type) { return Numbered("ability-type_", int(type)); }
Picture SpriteManager::GetAbilityPowerIcon(int id) { return Numbered("ability_", id); }

Picture SpriteManager::GetMachineSprite(int id, int rank, int level, PartType partType) {
  // Higher ranks share the picture of rank 2, and main ships above level 5 that of level 5: id
  // 101, rank 4, level 7 gives "main_101_2_5".
  const std::string tail = std::to_string(id) + "_" + std::to_string(std::min(rank, 2));
  switch (partType) {
    case PartType::MAIN: return GetSpriteByName("main_" + tail + "_" + std::to_string(std::min(level, 5)));
    case PartType::SUB: return GetSpriteByName("sub_" + tail);
    case PartType::COREPOWER: return GetSpriteByName("core_" + tail);
    default: return {};
  }
}

std::vector<Picture> SpriteManager::GetCardSprite(int id) {
  // Counts up from level 1 and stops at the first missing picture, so a gap in the numbers hides
  // all levels after it.
  std::vector<Picture> levels;
  while (const Picture picture = GetCardSprite(id, int(levels.size()) + 1)) levels.push_back(picture);
  return levels;
}

Picture SpriteManager::GetCardSprite(int id, int level) {
  return GetSpriteByName("card_" + std::to_string(id) + "_" + std::to_string(level));
}

Picture SpriteManager::GetExpertSpriteByLevel(int level) {
  // Levels 1 to 5 give 1 and level 12 gives 11 / 5 + 1 = 3. The loop then steps down to the
  // nearest emblem that has a picture, but not below 1.
  int emblem = std::min(std::max(level - 1, 0) / 5 + 1, 99);
  while (emblem > 1 && !Numbered("rank-", emblem)) --emblem;
  return Numbered("rank-", emblem);
}

Template SpriteManager::GetPrefabFromResource(std::string_view path) {
  // Without a slash rfind gives npos, and npos + 1 wraps to 0, so the whole path is the name.
  return Template(path.substr(path.rfind('/') + 1));
}

Template SpriteManager::GetSatellitePrefab(int id) { return NumberedTemplate("Satellite_", id); }
Template SpriteManager::GetMapPrefab(int world) { return NumberedTemplate("Background_", world); }
Template SpriteManager::GetSkeletonDataAssetByMainShipByID(int id) { return NumberedTemplate("ShipMain_", id); }
Template SpriteManager::GetSkeletonDataAssetBySubshipByID(int id) { return NumberedTemplate("ShipSub_", id); }

Template SpriteManager::GetSkeletonDataAssetByID(int id, PartType partType) {
  if (partType == PartType::SUB) return GetSkeletonDataAssetBySubshipByID(id);
  return partType == PartType::MAIN ? GetSkeletonDataAssetByMainShipByID(id) : Template();
}
