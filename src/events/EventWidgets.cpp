/*
 * Fills the small parts of the event screens. Held amounts and the season's countdown are supplied
 * through Tick, while boss drops pass through DropsOf, which turns catalogue data into text and
 * percentages, and are then shown as one tile each.
 */
#include "events/EventWidgets.h"

#include "core/SpriteManager.h"
#include "data/GameData.h"
#include "engine/Register.h"
#include "events/GameEventManager.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "ui/base/Price.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(UIHeldItem)
REGISTER(UIEventCountdown)
REGISTER(UIBossDrop)
REGISTER(UIDarkRiseBossRewards)

void UIHeldItem::Created() {
  m_Icon->SetPicture(SpriteManager::GetItemSprite(m_Item));
  // The item is copied into the callback, which therefore doesn't depend on this component.
  Tick(m_Amount, [item = m_Item] { return HeldOf(item).ToString2(); });
}

void UIEventCountdown::Created() {
  Tick(Get<Text>(), [] { return GameEventManager::Instance()->GetCountdown(); });
}

void UIBossDrop::Setup(const BossDrop& drop) {
  m_Tile->Setup(SpriteManager::GetItemSprite(drop.item), drop.amount);
  m_Chance->Set(std::to_string(drop.percent) + "%");
}

std::vector<BossDrop> DropsOf(const EventBossReward* boss) {
  std::vector<BossDrop> drops;
  // A level without a reward entry gives an empty list, and so no tiles.
  if (!boss) return drops;
  for (const EventBossDroppedReward& drop : boss->droppedRewards) {
    const ItemPackage& item = *drop.itemPackage;
    // The upper amount is exclusive: 5 and 11 are shown as "5-10", 5 and 6 simply as "5".
    const int most = item.amount2 - 1;
    const std::string least = std::to_string(item.amount1);
    drops.push_back({item.item, most > item.amount1 ? least + "-" + std::to_string(most) : least, drop.chance});
  }
  return drops;
}

void UIDarkRiseBossRewards::Show() {
  if (!GameManager::Instance()) return; // a gallery of screens has no game
  const auto drops = DropsOf(Catalogue().GetEventDarkRiseBossReward(Hub().WEEKLY_EVENT_LEVEL_SELECTED));
  FillList(m_Drops, m_UIRewardPrefab, drops.size(),
           [&drops](UIBossDrop& tile, int i) { tile.Setup(drops[size_t(i)]); });
}
