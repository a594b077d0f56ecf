#pragma once

#include <memory>
#include <string>
#include <vector>

#include "data/Item.h"
#include "data/PartType.h"
#include "engine/Fields.h"

// One reward or one content of a pack. Tables, packs and screens share it; a random amount is drawn once and
// then kept, so a fresh draw needs a fresh package.
struct ItemPackage {
  std::string itemCode; // the gift code it belongs to
  Item item = Item::GOLD;
  mutable int amount = 0; // what a random package has drawn, too
  int amount1 = 0;        // bounds of a random amount, the upper one excluded
  int amount2 = 0;
  int kAmount = 1;         // 2 marks a doubled reward
  float modifiedRatio = 1; // of starter packs, by the player's level
  int id2 = 0;             // machine, card or device rarity
  int id3 = 0;             // card level or device star
  int id4 = 0;             // device of the catalogue
  mutable bool isDice = false;
  bool isRandomAmount = false;
  bool isEffectByK = false; // scaled by the remote purchase multiplier
  std::string spriteName;
  RECORD(itemCode, item, amount, amount1, amount2, kAmount, modifiedRatio, id2, id3, id4, isDice, isRandomAmount,
         isEffectByK, spriteName)

  ItemPackage() = default;
  ItemPackage(Item kind, int count) : item(kind), amount(count) {}
  void init(Item kind, int count) { item = kind, amount = count; }
  void initPartPackage(Item kind, int partID) { item = kind, id2 = partID, amount = 1; }
  void initPiece(Item kind, int count) { init(kind, count); }
  void initRandomAmount(int min, int max) { amount1 = min, amount2 = max, isDice = false, isRandomAmount = true; }
  void SetAmount(int count) { amount = count; }
  float ModifiedRatio() const { return modifiedRatio; }
  void SetModifiedRatio(float value) { modifiedRatio = value; }
  int GetAmount() const; // as granted and shown
};

using ItemPackageList = std::vector<std::shared_ptr<ItemPackage>>;

// One weighted drop of an arena run.
struct RewardChance {
  Item item = Item::GOLD;
  int chance = 0;
  int min = -1, max = -1; // -1: the amount is decided elsewhere
  int GetFixedAmount() const;
};

// The offer at the end of a level: gold first, then a drawn item.
struct RewardVideoPackage {
  ItemPackageList rewards;
  void AddReward(std::shared_ptr<ItemPackage> package) { rewards.push_back(std::move(package)); }
};

// Pieces of one machine, on offer in the piece shop.
struct DevicePiecePackage {
  int id = 0;
  PartType partType = PartType::MAIN;
  CURRENCY_UNIT currency = CURRENCY_UNIT::GOLD;
  int amount = 0;
  int price = 0;
  bool isBought = false;
  RECORD(id, partType, currency, amount, price, isBought)

  void init(int machine, int count, int cost, PartType type, CURRENCY_UNIT unit);
  std::string ToJsonString() const;
  static std::shared_ptr<DevicePiecePackage> FromJsonString(const std::string& text); // null when it is no such text
};
