#pragma once

#include <array>
#include <string>
#include <vector>

#include "core/BigNumber.h"
#include "data/AbilityPower.h"
#include "data/Item.h"
#include "data/PartType.h"
#include "engine/Fields.h"

// A device of the catalogue: equipment for one slot type.
struct DeviceItemData {
  int id = 0;
  PartType deviceSlotType = PartType::MAIN;
  int inTypeID = 0; // selects the icon
  Rarity rarity = Rarity::Common;
  int star = 0;
  std::string name;
  int nameText = 0; // the same in the player's language, or 0
  std::vector<int> abilityPowers;
  void SetAbilityPowerID(std::vector<int> ids) { abilityPowers = std::move(ids); }
  std::string GetSpriteName() const;
};

// How often a device of a device box is Common, Rare, Epic or Legendary.
inline constexpr std::array<int, 4> kDeviceBoxWeights{470, 505, 25, 0};

// A device that is owned, or shown as a reward.
struct DeviceItem {
  int ownedID = 0; // the owner's own number
  bool isNew = false;
  const DeviceItemData* deviceItemData = nullptr;
  std::vector<AbilityPower> abilityPowers;

  void Init(int id, const DeviceItemData* data);
  int id() const { return ownedID; }
  int GetDeviceItemDataID() const { return deviceItemData ? deviceItemData->id : -1; }
  int GetStar() const { return deviceItemData ? deviceItemData->star : 0; }
  Rarity GetRarity() const { return deviceItemData ? deviceItemData->rarity : Rarity::Common; }
  const std::vector<AbilityPower>& GetAbilityPowers() const { return abilityPowers; }
  void SetNew(bool isNewNow) { isNew = isNewNow; }
};

// The saved form of an owned device.
struct DeviceUserData {
  int id = 0;  // own number
  int id2 = 0; // of the catalogue
  RECORD(id, id2)
};

// Orders device lists: the rarest first, then the most stars.
struct DeviceItemComparer {
  static int Compare(const DeviceItem& x, const DeviceItem& y);
  bool operator()(const DeviceItem& x, const DeviceItem& y) const { return Compare(x, y) < 0; }
};

// All devices of one rarity, for draws.
class DeviceItemRarityGroup {
 public:
  explicit DeviceItemRarityGroup(Rarity newRarity = Rarity::Common) : rarity(newRarity) {}
  void AddDeviceItem(const DeviceItemData* data);
  const DeviceItemData* GetRandomDeviceItemData() const; // of 0 to 5 stars
  const DeviceItemData* GetRandomDeviceItemData(int star) const;
  const DeviceItemData* GetRandomDeviceItemData(int minStar, int maxStar) const;
  const DeviceItemData* GetRandomDeviceItemData(int star, PartType type) const;

  Rarity rarity;

 private:
  using Devices = std::vector<const DeviceItemData*>;
  std::array<Devices, 7> m_ByStar;
  std::array<std::array<Devices, 7>, 3> m_ByTypeAndStar;
};

// Gold price of putting a device of one rarity into a craft, by star.
struct DeviceCraftingPrice {
  Rarity rarity = Rarity::Common;
  std::array<BigNumber, 6> prices;
};

// Weights of the crafted rarities Common to Legendary that one input device of a rarity adds.
struct DeviceCraftingRarityRateConfig {
  Rarity rarity = Rarity::Common;
  std::array<int, 4> rates{};
};

// The same for each of its stars.
struct CraftingBonusRateConfig {
  Rarity rarity = Rarity::Common;
  std::array<int, 4> bonusRarity{};
};

// Weights of the crafted stars 0 to 5, for one input star.
struct CraftingStarRateConfig {
  int star = 0;
  std::array<int, 6> rates{};
};

// A line of the rates that the crafting screen shows.
struct DeviceCraftingRarityRate {
  Rarity rarity = Rarity::Common;
  int star = 0;
  float percentage = 0;
};
