#pragma once

#include <functional>
#include <string>

#include "data/ItemPackage.h"
#include "ui/base/Widgets.h"

// What a shop of a season or an event offers for its own currency.
struct EventShopPackage {
  int id = 0, price = 0;
  ItemPackage item;
  bool isOneTime = false;
  std::string description = {};
};

using IsEnoughEventItemDelegate = std::function<bool(int price)>;
using IsBoughtEventItemDelegate = std::function<bool(int id)>;

// The shop behind the rows: it pays and grants.
struct TradingShop {
  Picture currency;
  IsEnoughEventItemDelegate IsEnoughEventItem;
  IsBoughtEventItemDelegate IsBoughtEventItem; // a one-time offer
  // False when nothing was sold.
  std::function<bool(int id, int price, const ItemPackage& item)> m_TradingCallback;
};

// A row of it. It follows the event "UpdateStatus". Its template is "TradingRow".
class UITradingPackage : public Component {
 public:
  FIELDS(Component, m_ImageItemPackage, m_Description, m_ImageCurrency, m_TextPrice, m_BoughtPanel, m_ButtonTrade)
  HANDLERS(Component, OnTrading)

  void Created() override;
  void Setup(const EventShopPackage& offer, const TradingShop& shop);
  void UpdateStatus();
  void OnTrading();

 private:
  EventShopPackage m_Offer;
  TradingShop m_Shop;
  Ref<UIItemPack> m_ImageItemPackage;
  Ref<Text> m_Description, m_TextPrice;
  Ref<Image> m_ImageCurrency;
  Ref<Object> m_BoughtPanel;
  Ref<Button> m_ButtonTrade;
};

// Gives pieces their machine, when none is named: a random one, of a random kind for random pieces. Other things stay
// as they are. `isAll` draws from machines that the player can't have otherwise, too.
ItemPackage WithMachine(ItemPackage package, bool isAll = false);

// What players call it, or "".
const std::string& GetItemName(Item item);
