#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "data/ItemPackage.h"
#include "ui/base/Price.h"

class PlayerProfile;

enum class BoxType { NORMAL = 1, EPIC, LEGEND, DEVICE };

// What sets the kinds of loot boxes apart, besides their contents.
struct BoxKind {
  Item item;
  int name = 0, about = 0; // texts
  std::string_view packID; // sold by the store
  int (*price)() = nullptr;
  Item currency = Item::GEM;
  int (*held)(const PlayerProfile&);
  void (*take)(PlayerProfile&);
  void (*add)(PlayerProfile&) = nullptr;

  Price GetPrice() const { return {currency, price()}; }
  static const BoxKind& Of(BoxType type);
};

// What this player can draw now, with its weight, and what every such box holds, with none.
std::vector<std::pair<ItemPackage, int>> ChancesOf(BoxType type);

// Opens a box: takes one that the player holds, if he does, draws what is in it and gives it to him. All of it is one
// save, so that nothing gets lost on the way. A stand-alone box has tables of its own and no devices beside them.
ItemPackageList OpenLootBox(BoxType type, bool isStandAlone = false);
