#pragma once

#include <vector>

#include "shop/TradingRows.h"

enum class GAME_EVENT_TYPE;

// The shop of a seasonal event, or of a mode with a currency of its own. What it sells is a table in its source.
class EventShop {
 public:
  explicit EventShop(GAME_EVENT_TYPE type, PACK_SOURCE source = PACK_SOURCE::EVENT) : eventID(type), m_Source(source) {}
  virtual ~EventShop() = default;
  virtual void Setup();
  virtual void ResetShopItem() {} // draws new offers
  const std::vector<EventShopPackage>& GetPackages() const { return packages; }
  virtual Item GetCurrency() const;
  virtual bool IsBoughtOnetimePackage(const EventShopPackage& offer) const;

  // Takes the price and gives the item. False, and nothing happens, when the player can't pay or has it already.
  bool BuyItemPackage(const EventShopPackage& offer, const ItemPackage& item);

 protected:
  virtual void WriteDown(const EventShopPackage& offer); // what was bought, for the player's record and the makers

  const GAME_EVENT_TYPE eventID;
  const PACK_SOURCE m_Source; // of what it sells
  std::vector<EventShopPackage> packages;

 private:
  void CheckEdition() const;
};

// The aliens' shop: twelve offers that are drawn anew every few hours, each for one purchase.
class EventAlienModeShop : public EventShop {
 public:
  EventAlienModeShop();
  void Setup() override; // as the record has kept them
  void ResetShopItem() override;
  Item GetCurrency() const override { return Item::ALIEN_COIN; }
  bool IsBoughtOnetimePackage(const EventShopPackage& offer) const override;

 protected:
  void WriteDown(const EventShopPackage& offer) override;

 private:
  void Add(const ItemPackage& item, int price);
};

// Shows all that a shop sells.
void ShowOffers(std::vector<Ref<UITradingPackage>>& rows, const Ref<UITradingPackage>& sample,
                const std::shared_ptr<EventShop>& shop);
