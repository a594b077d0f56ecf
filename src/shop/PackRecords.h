#pragma once

#include <algorithm>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "data/ItemPackage.h"

// What the shop sells and the game gives away. The catalogue makes these records at start-up and keeps them for the
// whole run; the lists that hold a pack share it.

enum class IAP_TYPE { NORMAL, STARTER_PACK, SALE_OFF, SUBCRIPTION, EVENT };
enum class SALE_TYPE { NONE, SALE, DOUBLE };
enum class DailyGiftType { GOLD, GEM, OTHER, OTHER2 };

// A pack for real money. Its number isn't unique: a sale has the number of the pack that it discounts, and the packs
// of different events share some.
struct IAPPackage {
  int packID = 0;
  std::string productID;      // of the store
  std::string primeProductID; // of the pack that this one discounts
  std::string defaultPrice, currencyCode = "USD", localizedPriceString;
  double localizedPrice = 0;
  int salePercent = 0; // on the badge: "-30%", or "x10" when simbolType isn't 1
  int diamond = 0, gold = 0;
  int nameID = 0, vipPoint = 0, descriptionID = -1;
  int cooldownTime = 3;               // days until a timed sale may show it again
  int subsTime = 0, totalSubEarn = 0; // of a subscription: its days, and the gems that it pays in all
  int limit = -1;                     // purchases allowed; -1 is no limit
  bool isConnectedToStore = false;    // the store has told its price
  bool isDouble = false;              // the next purchase gives twice the gems
  bool isSale = false;                // has no contents of its own, but those of the pack that it discounts
  bool isEffectByK = false;           // its gems grow with the remote purchase multiplier
  std::string spriteName;
  int simbolType = 1;
  IAP_TYPE iapType = IAP_TYPE::NORMAL;
  ItemPackageList m_ItemPackages; // of a subscription: the gift at once, then the daily reward
  SALE_TYPE saleType = SALE_TYPE::NONE;

  IAPPackage() = default;
  IAPPackage(int _packID, std::string_view _productID, int _diamond, int _gold, IAP_TYPE _iapType, int _nameID)
      : packID(_packID), productID(_productID), diamond(_diamond), gold(_gold), nameID(_nameID), iapType(_iapType) {}

  void InitSalePackage(std::string_view prime) { isSale = true, primeProductID = prime; }
  const std::string& GetID() const { return productID; }
  int GetCooldownTime() const { return cooldownTime; }
  void SetCooldownTime(int days) { cooldownTime = days; }
  int GetSalePercent() const { return salePercent; }
  void SetSalePercent(int percent) { salePercent = percent; }
  void SetPrice(std::string_view price, std::string_view local) { defaultPrice = price, localizedPriceString = local; }
  const std::string& GetCurrentPrice() const { return isConnectedToStore ? localizedPriceString : defaultPrice; }
  const std::string& GetSalePrice() const { return isSale ? localizedPriceString : GetCurrentPrice(); }
  int GetGoldEarn() const { return IsDouble() ? gold * 2 : gold; }
  // The gems that a purchase pays; screens show the same number.
  int GetCurrentGemEarn() const { return GetGemEarn() * (IsDouble() ? 2 : 1); }
  int GetGemEarn() const { return Scaled(diamond); } // without the doubling, which has a badge of its own
  int GetTotalEarn() const { return Scaled(totalSubEarn); }
  int GetVipPoint() const { return vipPoint; }
  void AddItemPackages(std::shared_ptr<ItemPackage> content) { m_ItemPackages.push_back(std::move(content)); }
  int GetLimitTime() const { return limit; }
  const ItemPackageList& GetItemPacks() const { return m_ItemPackages; }
  const std::string& GetTitle() const;
  const std::string& GetDescription() const;
  bool IsDouble() const; // not during a super sale: the offer waits for its end
  bool IsSubscription() const { return iapType == IAP_TYPE::SUBCRIPTION; }
  std::shared_ptr<ItemPackage> GetOnetimeSubGift() const {
    return m_ItemPackages.empty() ? nullptr : m_ItemPackages[0];
  }
  std::shared_ptr<ItemPackage> GetDailySubRewards() const {
    return m_ItemPackages.size() < 2 ? nullptr : m_ItemPackages[1];
  }
  IAPPackage* GetPrimeIAPPackage() const;

 private:
  int Scaled(int gems) const;
};

// A step of the first sales that a new player sees.
struct IAPPackageConfig {
  std::string productID;
  int cooldown = 0; // days
  void init(std::string_view id, int days) { productID = id, cooldown = days; }
};

struct BenefitDes {
  int type = 1; // 2 is highlighted
  std::string des;
};

struct VipPackage {
  int id = 0; // the rank
  int requiredVipPoint = 0;
  ItemPackageList items;
  std::vector<BenefitDes> permanentBenefitDescriptions;

  void AddVipItem(Item item, int amount) { items.push_back(std::make_shared<ItemPackage>(item, amount)); }
  void AddVipItem(std::shared_ptr<ItemPackage> item) { items.push_back(std::move(item)); }
  void AddCard(int cardID);
  void AddBenefitDescription(std::string text, int type) {
    permanentBenefitDescriptions.push_back({type, std::move(text)});
  }
  const ItemPackageList& GetPackage() const { return items; }
  const std::vector<BenefitDes>& GetPermanentBenefitDescriptions() const { return permanentBenefitDescriptions; }
};

// What playing for a time pays, once a day.
struct OnlinePackage {
  int id = 0;
  double requiredTime = 0; // seconds
  std::shared_ptr<ItemPackage> item;
  void AddItem(Item kind, int amount) { item = std::make_shared<ItemPackage>(kind, amount); }
};

// A slot of the lucky wheel.
struct SpinPackage {
  int id = 0;
  std::shared_ptr<ItemPackage> item;
  float increaseAmount = 0; // for every level of the wheel
  float chance = 0;
  void Setup(int newID, Item kind, int amount, float increase, float weight);
  int GetAmount(int level) const { return item->amount + int(increaseAmount * float(level - 1)); }
};

// A row of a loot box's table.
struct BoxRewardPackage {
  int id = 0;
  std::shared_ptr<ItemPackage> itemPack;
  int chance = 0;
  void Setup(int newID, Item kind, int amount, int weight);
  void Setup(int newID, Item kind, int amount1, int amount2, int weight); // a random amount, drawn once
};

// A line of the panel that tells a box's odds.
struct RewardChanceInfo {
  std::string name, chance, range;
};

struct DailyGiftPack {
  int id = 0;
  DailyGiftType _DailyGiftType = DailyGiftType::GOLD;
  ItemPackageList items;
  void SetDailyGiftType(DailyGiftType type) { _DailyGiftType = type; }
  void AddDailyGift(Item item, int amount) { items.push_back(std::make_shared<ItemPackage>(item, amount)); }
  void AddDailyGiftDeviceItem(int deviceItemID);
  const ItemPackageList& GetDailyPackage() const { return items; }
};

// Gems for gold. The gold grows with the levels that the player has passed.
struct TradingGoldPack {
  int id = 0, baseGold = 0, gemPrice = 0, nameID = 0;
  std::string spriteName;
  int GetGoldEarn(int level) const;
  int GetGemPrice() const { return gemPrice; }
  const std::string& GetTitle() const;
};

struct EventPricingPackge {
  Item item = Item::GOLD;
  int amount = 0, price = 0;
};

// A booster for the next level, sold for gold. What it costs depends on the levels passed, by the booster's own rule.
struct PreBoosterPackageInfo {
  int id = 0, amount = 0, price = 0;
  float value = 0;
  int titleID = 0, descriptionID = 0;

  virtual ~PreBoosterPackageInfo() = default;
  virtual int GetPrice(int level) const;
  void init(int newID, int units, int basePrice, float strength) {
    id = newID, amount = units, price = basePrice, value = strength;
  }
  void TextID(int title, int description) { titleID = title, descriptionID = description; }
  const std::string& GetTitle() const;
  const std::string& GetDescription() const;
};

struct TripleBoosterPackageInfo : PreBoosterPackageInfo {
  int GetPrice(int level) const override { return level * 500; }
};
struct MagnetBoosterPackageInfo : PreBoosterPackageInfo {
  int GetPrice(int level) const override { return level * 500; }
};
struct DoubleHPBoosterPackageInfo : PreBoosterPackageInfo {
  int GetPrice(int level) const override { return level * 750; }
};
struct DoubleGoldBoosterPackageInfo : PreBoosterPackageInfo {
  int GetPrice(int level) const override;
};
