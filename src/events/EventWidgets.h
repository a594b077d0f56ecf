#pragma once

#include <string>
#include <vector>

#include "data/Item.h"
#include "ui/base/Widgets.h"

struct EventBossReward;

// The small parts of the events' screens.

// How much of something the player has: an event's currency, or tickets. Its template is "Held".
class UIHeldItem : public Component {
 public:
  FIELDS(Component, m_Item, m_Icon, m_Amount)
  void Created() override;

 private:
  Item m_Item{};
  Ref<Image> m_Icon;
  Ref<Text> m_Amount;
};

// "Ends in 12:34:56", of the running season.
class UIEventCountdown : public Component {
 public:
  FIELDS(Component)
  void Created() override;
};

// What a boss may leave behind: how much of it, and how likely. Its template is "DropTile".
struct BossDrop {
  Item item;
  std::string amount;
  int percent;
};

class UIBossDrop : public Component {
 public:
  FIELDS(Component, m_Tile, m_Chance)
  void Setup(const BossDrop& drop);

 private:
  Ref<UIItemPack> m_Tile;
  Ref<Text> m_Chance;
};

std::vector<BossDrop> DropsOf(const EventBossReward* boss);

// The drops of the chosen Dark Rise level.
class UIDarkRiseBossRewards : public Component {
 public:
  FIELDS(Component, m_UIRewardPrefab)
  void Enabled() override { Show(); }
  void Show();

 private:
  Ref<UIBossDrop> m_UIRewardPrefab;
  std::vector<Ref<UIBossDrop>> m_Drops;
};
