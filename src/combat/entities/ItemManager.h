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

  // Templates, because the pickups' own classes are known only to those who call.
  template <class T>
  void AddActiveItem(T* ii) {
    if (std::ranges::find(m_IngameActiveItems, ii) == m_IngameActiveItems.end()) m_IngameActiveItems.emplace_back(ii);
  }
  template <class T>
  void RemoveActiveItem(T* ii) {
    Remove(m_IngameActiveItems, ii);
  }
  template <class T>
  void AddActiveBooster(T* ii) {
    m_ActiveBoosterItems.emplace_back(ii);
  }
  template <class T>
  void RemoveActiveBooster(T* ii) {
    Remove(m_ActiveBoosterItems, ii);
  }
  template <class T>
  void AddActivePartItem(T* ii) {
    m_ActivePartItems.emplace_back(ii);
  }
  template <class T>
  void RemoveActivePartItem(T* ii) {
    Remove(m_ActivePartItems, ii);
  }
  template <class T>
  void AddActiveDroneItem(T* ii) {
    m_ActiveDroneItems.emplace_back(ii);
  }
  template <class T>
  void RemoveActiveDroneItem(T* ii) {
    Remove(m_ActiveDroneItems, ii);
  }

  const std::vector<Ref<IngameItem>>& GetActiveItems() const { return m_IngameActiveItems; }
  const std::vector<Ref<PartItem>>& GetActivePartItems() const { return m_ActivePartItems; }
  bool HasDroneItem() const { return !m_ActiveDroneItems.empty(); }
  bool IsHasSuperBoosterItem() const;

  Picture GetMainShipSprite(std::string_view name) const { return SpriteManager::GetSpriteByName(name); }
  Picture GetSubShipSprite(std::string_view name) const { return SpriteManager::GetSpriteByName(name); }
  Picture GetPowerCoreSprite(std::string_view name) const { return SpriteManager::GetSpriteByName(name); }

 private:
  template <class List, class T>
  static void Remove(List& list, T* ii) {
    if (const auto found = std::ranges::find(list, ii); found != list.end()) list.erase(found);
  }

  std::vector<Ref<IngameItem>> m_IngameActiveItems, m_ActiveBoosterItems;
  std::vector<Ref<PartItem>> m_ActivePartItems;
  std::vector<Ref<ItemPet>> m_ActiveDroneItems;
};

// A marker of the battle scene.
class IngameSpriteManger : public Component {};
