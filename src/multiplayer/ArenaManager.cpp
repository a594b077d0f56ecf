/*
 * Turns the wins of an arena run into packages and grants them through the profile. The win count
 * selects a config, which sets the gems and the number of packages, and a list of weighted drops
 * that fills the rest. CurrentMatch reads the record from the profile at each call, so nothing is
 * kept here.
 */
#include "multiplayer/ArenaManager.h"

#include "core/ChanceTable.h"
#include "data/GameData.h"
#include "engine/Random.h"
#include "engine/Ref.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "profile/PlayerDuels.h"
#include "profile/ProfileManager.h"

namespace {

// Gems and gold grow with the run's own gems, the others are in the table.
ItemPackage Draw(const RewardChance& drop, int gemsOfRun) {
  // A run worth 100 gems has a share of 20, which gives 12 to 28 gems or 15000 to 25000 gold.
  const int share = gemsOfRun / 5;
  switch (drop.item) {
    case Item::GEM: return {Item::GEM, RandomInt(share - 8, share + 8)};
    case Item::GOLD: return {Item::GOLD, 1000 * RandomInt(share - 5, share + 5)};
    case Item::RANDOM_PIECE: {
      ItemPackage pieces(Hub().GetRandomDevicePieceItem(), drop.GetFixedAmount());
      // The kind of piece must be drawn first, since the id is chosen for that kind.
      pieces.id2 = Hub().GetRandomPieceIDByPart(pieces.item, false);
      return pieces;
    }
    default: return {drop.item, drop.GetFixedAmount()};
  }
}

}

ArenaMatch& ArenaManager::CurrentMatch() { return *MyDuels().m_ArenaMatch; }

std::vector<ItemPackage> ArenaManager::GetRewardByPoint(int win) const {
  const ArenaWinRewardConfig* config = Catalogue().GetArenaWinRewardConfig(win);
  if (!config) return {};
  const std::vector<RewardChance>& drops = Catalogue().GetRewardChanceByWin(win);
  // Holds places in the list of drops rather than the drops themselves.
  ChanceTable<size_t> table;
  for (size_t i = 0; i < drops.size(); ++i) table.AddItem(i, drops[i].chance);
  // The run's own gems always come first and count as one of the boxes: with 4 boxes, three more
  // are drawn.
  std::vector<ItemPackage> packs{{Item::GEM, config->point}};
  while (int(packs.size()) < config->box) packs.push_back(Draw(At(drops, table.GetRandomItem()), config->point));
  return packs;
}

// The draw is random, so the list returned is the one that was granted. Calling GetRewardByPoint
// again for a screen would show other rewards.
std::vector<ItemPackage> ArenaManager::CalculateReward() const {
  const std::vector<ItemPackage> packs = GetRewardByPoint(CurrentMatch().win);
  for (const ItemPackage& pack : packs) ProfileManager::Instance()->ProcessItemPack(pack, PACK_SOURCE::ARENA, true);
  return packs;
}
