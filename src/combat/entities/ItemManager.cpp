/*
 * Holds the one ItemManager and searches its active boosters for power id 2.
 */
#include "combat/entities/ItemManager.h"

#include "combat/player/IngameItem.h"
#include "engine/Register.h"

REGISTER(ItemManager)
REGISTER(IngameSpriteManger)

namespace {

Ref<ItemManager> g_Instance;

}

ItemManager* ItemManager::Instance() {
  // The result isn't stored here: Created sets g_Instance, and the return below counts on that
  // having happened.
  if (!g_Instance) Object::Make("ItemManager")->Add<ItemManager>();
  return g_Instance.Get();
}

void ItemManager::Created() { g_Instance = this; }

bool ItemManager::IsHasSuperBoosterItem() const {
  return std::ranges::any_of(m_ActiveBoosterItems,
                             [](const Ref<IngameItem>& item) { return item && item->GetPowerID() == 2; });
}
