#pragma once

#include <string_view>
#include <vector>

#include "core/SpriteManager.h"
#include "engine/Component.h"

class IngameItem;
class ItemPet;
class PartItem;

// The pickups on screen, so that drops, drones and ship parts know of each other. A pickup is in the list of all,
// and may be in one of the others too; it leaves them itself.
class ItemManager : public Component {
 public:
  static ItemManager* Instance(); // made on first use

  void Created() override;

  void AddActiveItem(IngameItem* ii);
  void RemoveActiveItem(IngameItem* ii);
  void AddActiveBooster(IngameItem* ii);
  void RemoveActiveBooster(IngameItem* ii);
  void AddActivePartItem(PartItem* ii);
  void RemoveActivePartItem(PartItem* ii);
  void AddActiveDroneItem(ItemPet* ii);
  void RemoveActiveDroneItem(ItemPet* ii);

  const std::vector<Ref<IngameItem>>& GetActiveItems() const { return m_IngameActiveItems; }
  const std::vector<Ref<PartItem>>& GetActivePartItems() const { return m_ActivePartItems; }
  bool HasDroneItem() const { return !m_ActiveDroneItems.empty(); }
  bool IsHasSuperBoosterItem() const;

  Picture GetMainShipSprite(std::string_view name) const { return SpriteManager::GetSpriteByName(name); }
  Picture GetSubShipSprite(std::string_view name) const { return SpriteManager::GetSpriteByName(name); }
  Picture GetPowerCoreSprite(std::string_view name) const { return SpriteManager::GetSpriteByName(name); }

 private:
  std::vector<Ref<IngameItem>> m_IngameActiveItems, m_ActiveBoosterItems;
  std::vector<Ref<PartItem>> m_ActivePartItems;
  std::vector<Ref<ItemPet>> m_ActiveDroneItems;
};

// A marker of the battle scene.
class IngameSpriteManger : public Component {};
