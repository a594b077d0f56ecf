// Device items, the draws among them, and crafting.
#include <stdexcept>

#include "data/GameData.h"
#include "data/Lookup.h"
#include "data/Row.h"
#include "engine/Log.h"
#include "engine/Random.h"
#include "game/Shortcuts.h"
#include "profile/PlayerWallet.h"

namespace {

using Devices = std::vector<const DeviceItemData*>;

// The upper bound of RandomInt is excluded, so the size itself is never an index.
const DeviceItemData* OneOf(const Devices& devices) {
  return devices.empty() ? nullptr : devices[RandomInt(0, int(devices.size()))];
}

// These types index tables of three, so their numbers have to stay 0 to 2.
bool IsSlotType(PartType type) {
  return type == PartType::MAIN || type == PartType::SUB || type == PartType::COREPOWER;
}
// Matches the seven places of the star arrays; the sixth star belongs to event devices.
bool IsStar(int star) { return star >= 0 && star <= 6; }

// The weights by which a source draws a device: first its rarity, then its stars.
struct DeviceDraw {
  // Only the proportions within one list count, so the lists needn't share a sum. In kEpicBox the
  // rarities add up to 1000, and 25 makes Epic 2.5 percent; in kLegendBox only Legendary has a
  // weight, so it is certain.
  std::array<int, 4> rarities; // Common to Legendary
  std::array<int, 4> stars;
};
constexpr DeviceDraw kNormalBox{{90, 10, 0, 0}, {90, 10, 0, 0}};
constexpr DeviceDraw kEpicBox{{350, 625, 25, 0}, {60, 40, 0, 0}};
constexpr DeviceDraw kLegendBox{{0, 0, 0, 20}, {60, 25, 10, 5}};
constexpr DeviceDraw kDeviceBox{kDeviceBoxWeights, {90, 10, 0, 0}};
constexpr DeviceDraw kRewardVideo{{0, 995, 5, 0}, {90, 10, 0, 0}};

// Returns the index of the drawn weight, not the weight.
template <size_t N>
int Draw(const std::array<int, N>& weights) {
  ChanceTable<int> table;
  for (size_t i = 0; i < N; ++i) table.AddItem(int(i), weights[i]);
  return table.GetRandomItem();
}

const DeviceItemData* Draw(const GameData& data, const DeviceDraw& draw, bool isLogged = false) {
  static constexpr const char* kNames[] = {"Common", "Rare", "Epic", "Legendary"};
  const int rarity = Draw(draw.rarities), star = Draw(draw.stars);
  if (isLogged) Log::Debug(std::string("Rarity ") + kNames[rarity] + " Star " + std::to_string(star));
  // The drawn index counts from 0, but Rarity starts with Common at 1. The result is null if no
  // device has this rarity and star.
  return data.GetRandomDeviceItem(static_cast<Rarity>(rarity + 1), star);
}

}

void DeviceItemRarityGroup::AddDeviceItem(const DeviceItemData* data) {
  if (!IsStar(data->star)) return;
  m_ByStar[data->star].push_back(data);
  // A device of another type stays in the list by star, so it can be drawn by star but not by
  // type.
  if (IsSlotType(data->deviceSlotType)) m_ByTypeAndStar[int(data->deviceSlotType)][data->star].push_back(data);
}

const DeviceItemData* DeviceItemRarityGroup::GetRandomDeviceItemData() const { return GetRandomDeviceItemData(0, 5); }
const DeviceItemData* DeviceItemRarityGroup::GetRandomDeviceItemData(int star) const {
  return IsStar(star) ? OneOf(m_ByStar[star]) : nullptr;
}
const DeviceItemData* DeviceItemRarityGroup::GetRandomDeviceItemData(int minStar, int maxStar) const {
  // The star is drawn before the device, so a star without devices gives null even if others in
  // the range have some.
  return GetRandomDeviceItemData(RandomInt(minStar, maxStar + 1));
}
const DeviceItemData* DeviceItemRarityGroup::GetRandomDeviceItemData(int star, PartType type) const {
  return IsStar(star) && IsSlotType(type) ? OneOf(m_ByTypeAndStar[int(type)][star]) : nullptr;
}

std::string DeviceItemData::GetSpriteName() const {
  static constexpr const char* kTypes[] = {"main_", "sub_", "core_"};
  static constexpr const char* kRarities[] = {"_A_", "_B_", "_C_", "_D_"};
  // Seven stars share five icons: 0 and 1 use the first, 3 and 4 the third. A MAIN device with
  // inTypeID 3 and 4 stars gives "item_main_3", the letter of its rarity, and then 3.
  static constexpr int kStars[] = {1, 1, 2, 3, 3, 4, 5};
  return std::string("item_") + (IsSlotType(deviceSlotType) ? kTypes[int(deviceSlotType)] : "") +
         std::to_string(inTypeID) + kRarities[int(GameData::GetRarity(int(rarity))) - 1] +
         std::to_string(IsStar(star) ? kStars[star] : star);
}

void DeviceItem::Init(int id, const DeviceItemData* data) {
  ownedID = id;
  deviceItemData = data;
  // Emptied first, so that a second Init doesn't pile up powers. Without data the device keeps
  // none, and its getters fall back to their defaults.
  abilityPowers.clear();
  if (!data) return;
  for (const int power : data->abilityPowers)
    abilityPowers.push_back(Catalogue().GetAbilityPower(power, data->star, data->rarity));
}

// Negative when x comes first. Equal devices give 0, so neither is before the other, as sorting
// requires.
int DeviceItemComparer::Compare(const DeviceItem& x, const DeviceItem& y) {
  if (x.GetRarity() != y.GetRarity()) return x.GetRarity() > y.GetRarity() ? -1 : 1;
  return x.GetStar() == y.GetStar() ? 0 : x.GetStar() > y.GetStar() ? -1 : 1;
}

void GameData::LoadDeviceItemConfig() {
  m_DeviceItemDic.clear();
  ForEachRow("DeviceItem", [this](const Row& row) {
    const DeviceItemData data{.id = row.Int("ID"),
                              .deviceSlotType = static_cast<PartType>(row.Int("DeviceType")),
                              .inTypeID = row.Int("InTypeID"),
                              .rarity = static_cast<Rarity>(row.Int("Rarity")),
                              .star = row.Int("Star"),
                              .name = row.Text("Name"),
                              .nameText = row.Int("NameText", 0),
                              .abilityPowers = row.StrictIDs("AbilityPower")};
    // The groups below keep the address of the map's entry, because data itself is gone after this
    // row.
    const auto [place, isNew] = m_DeviceItemDic.emplace(data.id, data);
    // The first device with an id stays; a second one is refused before it reaches a group.
    if (!isNew) throw std::runtime_error("the id is there twice");
    if (data.rarity >= Rarity::Common && data.rarity <= Rarity::Legendary)
      m_DeviceItemGroups[int(data.rarity) - 1].AddDeviceItem(&place->second);
    // Checked after storing, so the device can still be found by its id although no draw will
    // return it.
    if (!IsStar(data.star))
      throw std::runtime_error("no device has " + std::to_string(data.star) + " stars; it can't be drawn");
  });
}

void GameData::LoadCraftingPrice() {
  m_DeviceRarityPrices.clear();
  ForEachRow("CraftingPrice", [this](const Row& row) {
    DeviceCraftingPrice price{.rarity = GetRarity(row.Int("RarityID"))};
    // The columns are named S0 to S5, one for each star.
    for (int star = 0; star < 6; ++star) price.prices[star] = row.Big("S" + std::to_string(star));
    m_DeviceRarityPrices[price.rarity] = price;
  });
}

void GameData::LoadCraftingRate() {
  // The table of rates is passed in, because crafts of four devices have a set of their own.
  const auto loadRarities = [this](const char* table, auto& rates) {
    rates.clear();
    ForEachRow(table, [&rates](const Row& row) {
      const Rarity rarity = GetRarity(row.Int("ID", 0));
      rates[rarity] = {rarity, row.OptionalInts<4>("")};
    });
  };
  // Filed first by the rarity that is crafted, then by the input star.
  const auto loadStars = [this](const char* table, Rarity crafted) {
    auto& rates = m_CraftingStarRates[crafted];
    rates.clear();
    ForEachRow(table, [&rates](const Row& row) {
      const int star = row.Int("ID", 0);
      rates[star] = {star, row.OptionalInts<6>("", 0)};
    });
  };
  loadRarities("CraftingRarity", craftingRarityRates);
  loadStars("CommonStarRate", Rarity::Common);
  loadStars("RareStarRate", Rarity::Rare);
  loadStars("EpicStarRate", Rarity::Epic);
  loadStars("LegendStarRate", Rarity::Legendary);
  craftingBonusRates.clear();
  ForEachRow("CraftingBonusRate", [this](const Row& row) {
    const Rarity rarity = GetRarity(row.Int("ID", 0));
    craftingBonusRates[rarity] = {rarity, {row.Int("Common"), row.Int("Rare"), row.Int("Epic"), row.Int("Legend")}};
  });
  loadRarities("CraftingRarity4", craftingRarityRate4Slot);
}

const DeviceItemData* GameData::GetDeviceItemDataByID(int id) const { return Entry(m_DeviceItemDic, id); }

std::shared_ptr<DeviceItem> GameData::GetDeviceItemByID(int id) const {
  const DeviceItemData* data = GetDeviceItemDataByID(id);
  if (!data) return nullptr;
  auto device = std::make_shared<DeviceItem>();
  // This device isn't from anyone's inventory, so it gets 1 as its own number.
  device->Init(1, data);
  return device;
}

GameData::Shared<DeviceItem> GameData::GetDeviceItemByIDs(const IDs& ids) const {
  Shared<DeviceItem> devices;
  // An unknown id leaves a null in its place, so the result lines up with the ids. Callers have to
  // check each entry.
  for (const int id : ids) devices.push_back(GetDeviceItemByID(id));
  return devices;
}

const DeviceItemData* GameData::GetRandomDeviceItem(Rarity rarity) const {
  // Gives 0 to 5; devices with a sixth star don't come from this draw.
  return GetRandomDeviceItem(rarity, RandomInt(0, 6));
}
const DeviceItemData* GameData::GetRandomDeviceItem(Rarity rarity, int star) const {
  // Keeps the index into the groups within Common to Legendary.
  if (rarity < Rarity::Common || rarity > Rarity::Legendary) return nullptr;
  return m_DeviceItemGroups[int(rarity) - 1].GetRandomDeviceItemData(star);
}
const DeviceItemData* GameData::GetRandomDeviceItem(Rarity rarity, int star, PartType type) const {
  if (rarity < Rarity::Common || rarity > Rarity::Legendary) return nullptr;
  return m_DeviceItemGroups[int(rarity) - 1].GetRandomDeviceItemData(star, type);
}

const DeviceItemData* GameData::GetRandomDeviceItemFromNormalBox() const { return Draw(*this, kNormalBox); }
const DeviceItemData* GameData::GetRandomDeviceItemFromEpicBox() const { return Draw(*this, kEpicBox); }
const DeviceItemData* GameData::GetRandomDeviceItemFromLegendBox() const { return Draw(*this, kLegendBox); }
const DeviceItemData* GameData::GetRandomDeviceItemFromDeviceBox() const { return Draw(*this, kDeviceBox, true); }
const DeviceItemData* GameData::GetRandomDeviceItemFromRewardVideo() const { return Draw(*this, kRewardVideo); }

// A device of the event, with its sixth star, costs as much as one of five.
BigNumber GameData::GetCraftingPrice(Rarity rarity, int star) const {
  const DeviceCraftingPrice* price = Entry(m_DeviceRarityPrices, rarity);
  // Without a price row for the rarity this is a default BigNumber, not an error.
  return price ? price->prices[std::clamp(star, 0, 5)] : BigNumber();
}

const DeviceCraftingRarityRateConfig* GameData::GetCraftingRarityRate(int slot, Rarity rarity) const {
  // Four slots have their own table; every other number uses the ordinary one.
  return Entry(slot == 4 ? craftingRarityRate4Slot : craftingRarityRates, rarity);
}

int GameData::GetBonusRateFromRarity(Rarity input, Rarity crafted, int star) const {
  const CraftingBonusRateConfig* rates = Entry(craftingBonusRates, input);
  if (!rates || crafted < Rarity::Common || crafted > Rarity::Legendary) return 0;
  // The bonus grows with the stars: a rate of 20 adds 60 at 3 stars and nothing at 0.
  return star * rates->bonusRarity[int(crafted) - 1];
}

// What one device adds to a craft of `size` devices.
static void AddRates(const GameData& data, int size, const DeviceItemData& device, ChanceTable<Rarity>& table) {
  const DeviceCraftingRarityRateConfig* rates = data.GetCraftingRarityRate(size, device.rarity);
  // A rarity without a row adds no base weights, but its star bonus below is still asked for.
  for (int i = 0; rates && i < 4; ++i) table.AddItem(static_cast<Rarity>(i + 1), rates->rates[i]);
  for (const Rarity rarity : {Rarity::Common, Rarity::Rare, Rarity::Epic, Rarity::Legendary})
    table.AddItem(rarity, data.GetBonusRateFromRarity(device.rarity, rarity, device.star));
}

// The weights of all devices add up in one table, so each device shifts the odds of the whole
// craft. The number of devices also chooses the rate table. The entries must not be null.
ChanceTable<Rarity> GameData::GetCraftingChanceTable(const Devices& devices) const {
  ChanceTable<Rarity> table;
  for (const DeviceItemData* device : devices) AddRates(*this, int(devices.size()), *device, table);
  return table;
}

// Unlike GetCraftingChanceTable, this depends on the player's wallet and uses fixed weights for
// Epic and Rare devices, so the two can give different odds for the same devices.
ChanceTable<Rarity> GameData::GetRealCraftingChanceTable(const Devices& devices, bool hasExtraSlot) const {
  const int packs = MyWallet().GetTotalBoughtDevicePack3();
  // Each pack adds 10, up to 65 from the seventh on. With 3 packs and no extra slot it is 30 + 25
  // = 55, and the highest value is 100.
  const int legend = std::clamp(10 * packs, 0, 65) + (hasExtraSlot ? 35 : 25);
  ChanceTable<Rarity> table;
  for (const DeviceItemData* device : devices) {
    if (device->rarity == Rarity::Epic) {
      table.AddItem(Rarity::Legendary, legend);
      // The two weights of an Epic device add up to 1000, so 55 for Legendary leaves 945 for Epic.
      // The rate tables are skipped for it.
      table.AddItem(Rarity::Epic, 1000 - legend);
      continue;
    }
    // There is no continue here: a Rare device adds these weights and then its ordinary rates on
    // top.
    if (device->rarity == Rarity::Rare) {
      table.AddItem(Rarity::Rare, devices.size() == 3 ? 900 : 800);
      table.AddItem(Rarity::Epic, devices.size() == 3 ? 150 : 250);
    }
    AddRates(*this, int(devices.size()), *device, table);
  }
  return table;
}

int GameData::GetCraftingDeviceStar(Rarity rarity, Rarity highestRarity, int star) const {
  // A result rarer than the rarest input starts without stars; otherwise the input star chooses
  // the weights.
  if (highestRarity < rarity) return 0;
  const CraftingStarRateConfig* rates = GetCraftingStarRate(star, rarity);
  return rates ? Draw(rates->rates) : 0;
}

const CraftingStarRateConfig* GameData::GetCraftingStarRate(int star, Rarity rarity) const {
  return Entry(GetCraftingStarRateConfig(rarity), star);
}

const std::map<int, CraftingStarRateConfig>& GameData::GetCraftingStarRateConfig(Rarity rarity) const {
  const auto* rates = Entry(m_CraftingStarRates, rarity);
  // A rarity without star rates borrows those of Rare. LoadCraftingRate has to run first, or at()
  // throws.
  return rates ? *rates : m_CraftingStarRates.at(Rarity::Rare);
}

// The slot type that all devices share, or NONE if they differ, the list is empty, or an entry has
// no data.
PartType GameData::GetPredictPartType(const Shared<DeviceItem>& devices) {
  if (devices.empty() || !devices[0] || !devices[0]->deviceItemData) return PartType::NONE;
  const PartType type = devices[0]->deviceItemData->deviceSlotType;
  const bool isShared = std::ranges::all_of(devices, [type](const std::shared_ptr<DeviceItem>& device) {
    return device && device->deviceItemData && device->deviceItemData->deviceSlotType == type;
  });
  return isShared ? type : PartType::NONE;
}

// The tables write "Legend", not "Legendary". An unknown name counts as Common.
Rarity GameData::GetRarity(std::string_view name) {
  return name == "Rare"     ? Rarity::Rare
         : name == "Epic"   ? Rarity::Epic
         : name == "Legend" ? Rarity::Legendary
                            : Rarity::Common;
}

const std::string& GameData::GetRarityName(Rarity rarity) const {
  switch (rarity) {
    case Rarity::Rare: return GetGameTextByID(292);
    case Rarity::Epic: return GetGameTextByID(293);
    case Rarity::Legendary: return GetGameTextByID(584);
    // Common and any value outside the enum share this text.
    default: return GetGameTextByID(291);
  }
}
