#pragma once

#include <optional>
#include <vector>

#include "data/ItemPackage.h"

enum class GAME_EVENT_TYPE;

// One thing that an event's currency buys.
struct EventShopPackage {
  int id = 0, price = 0;
  ItemPackage item;     // pieces of machine 0 or -1 are of any that the draw brings
  bool oneTime = false; // once for each player; these are numbered on their own
  const char* report = "";
};

// The shop of a seasonal event. What it sells is a table in its source.
class EventShop {
 public:
  explicit EventShop(GAME_EVENT_TYPE type) : eventID(type) {}
  virtual ~EventShop() = default;
  virtual void Setup();
  virtual void ResetShopItem() {} // draws new offers
  const std::vector<EventShopPackage>& GetPackages() const { return packages; }
  virtual Item GetCurrency() const;
  virtual bool IsBought(const EventShopPackage& offer) const;

  // Takes the price and gives the goods, which are the answer. Gives nothing to who can't pay or has it already.
  std::optional<ItemPackage> Trade(const EventShopPackage& offer);

 protected:
  virtual void WriteDown(const EventShopPackage& offer); // what was bought, for the player's record and the makers

  const GAME_EVENT_TYPE eventID;
  std::vector<EventShopPackage> packages;
};

// The aliens' shop: twelve offers that are drawn anew every few hours, each for one purchase.
class EventAlienModeShop : public EventShop {
 public:
  EventAlienModeShop();
  void Setup() override; // as the record has kept them
  void ResetShopItem() override;
  Item GetCurrency() const override { return Item::ALIEN_COIN; }
  bool IsBought(const EventShopPackage& offer) const override;

 protected:
  void WriteDown(const EventShopPackage& offer) override;

 private:
  void Add(const ItemPackage& item, int price);
};
