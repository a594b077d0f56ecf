/*
 * Opens loot boxes and lists their odds. OpenLootBox draws the contents first, then takes a held
 * box, grants each item, reports them all to analytics and saves the profile. Rows come from the
 * catalogue's weighted tables; a device row is a placeholder that DrawDevice turns into a concrete
 * device. ChancesOf applies the same device filter and player adjustments as DrawBox, so the two
 * have to change together.
 */
#include "shop/LootBoxes.h"

#include "core/ChanceTable.h"
#include "core/ToInt.h"
#include "core/Utilss.h"
#include "data/GameData.h"
#include "data/PartItems.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "shop/PackRecords.h"
#include "shop/ProductIDs.h"
#include "shop/TradingRows.h"
#include "ui/base/TutorialManager.h"

namespace {

// Free boxes go before stored ones. With neither in hand nothing is consumed.
void TakeNormalBox(PlayerProfile& profile) {
  if (profile.GetFreeNormalBox() > 0)
    profile.ConsumeFreeNormalBox();
  else if (profile.GetTotalStorageNormalBox() > 0)
    profile.ConsumeStorageNormalBox(1);
}

// Entries stand in the order of BoxType, because BoxKind::Of finds them by position. Fields left
// out keep the defaults of BoxKind, so the price is in gems unless a row says otherwise, and the
// legend box has no price, pack or add function.
const BoxKind kKinds[] = {
    {.item = Item::NORMAL_BOX,
     .name = 212,
     .about = 230,
     .packID = kProductIDNormalBoxPack,
     .price = &GameData::GetNormalBoxPrice,
     .currency = Item::GOLD,
     .held = [](const PlayerProfile& p) { return p.GetFreeNormalBox() + p.GetTotalStorageNormalBox(); },
     .take = TakeNormalBox,
     .add = [](PlayerProfile& p) { p.AddStorageNormalBox(1); }},
    {.item = Item::EPIC_BOX,
     .name = 220,
     .about = 1275,
     .packID = "com.quillor.iap.epicbox1",
     .price = &GameData::GetEpicBoxPrice,
     .held = [](const PlayerProfile& p) { return p.GetTotalStorageEpicBox(); },
     .take = [](PlayerProfile& p) { p.ConsumeStorageEpicBox(1); },
     .add = [](PlayerProfile& p) { p.AddStorageEpicBox(1); }},
    {.item = Item::LEGEND_BOX,
     .name = 447,
     .held = [](const PlayerProfile& p) { return p.GetTotalLegendBox(); },
     .take = [](PlayerProfile& p) { p.ConsumeLegendBox(1); }},
    {.item = Item::DEVICE_BOX,
     .name = 578,
     .about = 579,
     .packID = "devicebox_1",
     .price = &GameData::GetDeviceBoxPrice,
     .held = [](const PlayerProfile& p) { return p.GetTotalDeviceBox(); },
     .take = [](PlayerProfile& p) { p.ConsumeDeviceBox(1); },
     .add = [](PlayerProfile& p) { p.AddStorageDeviceBox(1); }}};

using Rows = GameData::Shared<BoxRewardPackage>;

// The result borrows its pointers from the rows, so it must not outlive the catalogue's table.
std::vector<const BoxRewardPackage*> Draw(const Rows& rows, int count, bool hasDevices) {
  ChanceTable<const BoxRewardPackage*> table;
  // Device rows are left out before the weights are summed, so their share falls to the other rows
  // instead of producing empty draws.
  for (const auto& row : rows)
    if (hasDevices || row->itemPack->item != Item::DEVICE_ITEM) table.AddItem(row.get(), row->chance);
  // The check of the total ends the loop for an empty table, and the result then holds fewer rows
  // than asked for.
  std::vector<const BoxRewardPackage*> drawn;
  while (table.total > 0 && int(drawn.size()) < count) drawn.push_back(table.GetRandomItem());
  return drawn;
}

ItemPackage DrawDevice(BoxType type) {
  const GameData& data = Catalogue();
  const DeviceItemData* device = type == BoxType::NORMAL   ? data.GetRandomDeviceItemFromNormalBox()
                                 : type == BoxType::EPIC   ? data.GetRandomDeviceItemFromEpicBox()
                                 : type == BoxType::LEGEND ? data.GetRandomDeviceItemFromLegendBox()
                                                           : data.GetRandomDeviceItemFromDeviceBox();
  // OpenLootBox draws before it takes the box, so this exception leaves the player's box and
  // profile as they were.
  if (!device) throw std::out_of_range("No device for the box");
  // The device's ID travels in id4, which is where Report looks it up again.
  ItemPackage package(Item::DEVICE_ITEM, 1);
  package.id4 = device->id;
  return package;
}

// The further the player has come, the more gold.
int GoldFor(int amount) {
  const float k = float(ProfileManager::Instance()->m_NormalBoxGold_K);
  // With a level of 50, a K of 100 and an amount of 200, the bonus is 50 / 100 * 200 = 100, which
  // makes 300. The bonus loses its fraction before it is added, and a K of zero or less leaves the
  // amount alone.
  return k > 0 ? ToInt(double(amount) + std::trunc(float(Profile().GetLevelPass()) / k * float(amount))) : amount;
}

// A table's row as this player gets it.
ItemPackage ForPlayer(BoxType type, ItemPackage item) {
  // The item is a copy, so the catalogue's row keeps its base amount for the next draw.
  if (type == BoxType::NORMAL && item.item == Item::GOLD) item.amount = GoldFor(item.amount);
  const bool isPiece = IsPiece(item.item) || item.item == Item::RANDOM_PIECE;
  if (type == BoxType::EPIC && isPiece) item.initRandomAmount(2, 5);
  return item;
}

// The stand-alone boxes know fewer machines.
ItemPackage OldPieces(ItemPackage package) {
  // The random kind is settled first, because the kind decides which list of weights applies
  // below.
  if (package.item == Item::RANDOM_PIECE) package.item = Hub().GetRandomDevicePieceItem();
  if (!IsPiece(package.item)) return package;
  const bool isCore = package.item == Item::CORE_PIECE;
  ChanceTable<int> table;
  int id = 0;
  // Machine numbers start at 1 and follow the position of the weight: a core piece is machine 1 to
  // 4, any other piece 1 to 6. Machine 4 of the cores thus has 15 parts in 100.
  for (const int weight : isCore ? std::vector{30, 30, 25, 15} : std::vector{25, 20, 15, 15, 12, 12})
    table.AddItem(++id, weight);
  package.id2 = table.GetRandomItem();
  return package;
}

// Anything but NORMAL and EPIC ends at the legend table, so DrawBox and ChancesOf deal with DEVICE
// before they come here.
const Rows& TableOf(BoxType type) {
  return type == BoxType::NORMAL ? Catalogue().GetNormalBoxRewardPackages()
         : type == BoxType::EPIC ? Catalogue().GetEpicBoxRewardPackages()
                                 : Catalogue().GetLegendBoxRewardPackages();
}

std::vector<ItemPackage> DrawOldBox(BoxType type) {
  auto rows = Draw(TableOf(type), type == BoxType::NORMAL ? 3 : type == BoxType::EPIC ? 4 : 5, true);
  // Four drawn rows and this one make five. It has to be added before the shuffle, or it would
  // always come last.
  if (type == BoxType::EPIC) rows.push_back(Catalogue().GetEpicRewardByID(RandomInt(16, 20))); // a better thing
  if (type != BoxType::NORMAL) Utilss::Shuffle(rows);
  std::vector<ItemPackage> items;
  for (const BoxRewardPackage* row : rows) {
    const ItemPackage& item = *row->itemPack;
    items.push_back(item.item == Item::DEVICE_ITEM ? DrawDevice(type) : OldPieces(item));
  }
  return items;
}

// DrawBox and ChancesOf both ask this, which keeps the listed odds in line with what can be drawn.
bool HasDevices(BoxType type) { return type == BoxType::LEGEND || Tutorials().IsGoodToUnlockCraftingMode(); }

std::vector<ItemPackage> DrawBox(BoxType type) {
  // Report reads exactly three rarities for this type, so the number of devices here and there
  // must agree.
  if (type == BoxType::DEVICE) return {DrawDevice(type), DrawDevice(type), DrawDevice(type)};
  const bool isNormal = type == BoxType::NORMAL, isLegend = type == BoxType::LEGEND;
  auto rows = Draw(TableOf(type), isNormal ? 3 : 5, HasDevices(type));
  if (!isNormal) Utilss::Shuffle(rows);
  std::vector<ItemPackage> items;
  for (const BoxRewardPackage* row : rows) {
    const ItemPackage item = WithMachine(ForPlayer(type, *row->itemPack), isLegend);
    items.push_back(item.item == Item::DEVICE_ITEM ? DrawDevice(type) : item);
  }
  // Comes on top of the drawn rows and after the shuffle, so the certain device is the last item.
  if (isLegend) items.push_back(DrawDevice(type));
  return items;
}

void Report(BoxType type, const std::vector<ItemPackage>& items) {
  std::vector<Item> kinds;
  std::vector<int> amounts;
  std::vector<Rarity> devices;
  for (const ItemPackage& item : items) {
    if (const DeviceItemData* device = Catalogue().GetDeviceItemDataByID(item.id4)) devices.push_back(device->rarity);
    kinds.push_back(item.item);
    amounts.push_back(item.GetAmount());
  }
  if (type == BoxType::DEVICE)
    return AnalyticsManager::LogOpenDeviceBoxCraftItem(devices.at(0), devices.at(1), devices.at(2));
  // Sends one event for each device, then one for the box as a whole.
  const auto log = [&](auto logBox, auto logDevice) {
    for (const Rarity rarity : devices) logDevice(rarity);
    logBox(kinds, amounts);
  };
  if (type == BoxType::NORMAL)
    log(&AnalyticsManager::LogOpenNormalBox, &AnalyticsManager::LogOpenNormalBoxCraftItem);
  else if (type == BoxType::EPIC)
    log(&AnalyticsManager::LogOpenEpicBox, &AnalyticsManager::LogOpenEpicBoxCraftItem);
  else
    log(&AnalyticsManager::LogOpenLegendBox, &AnalyticsManager::LogOpenLegendBoxCraftItem);
}

}

// BoxType starts at 1 and the array at 0. Values out of range are clamped: 0 gives the normal box
// and 9 the device box.
const BoxKind& BoxKind::Of(BoxType type) { return kKinds[std::clamp(int(type), 1, int(std::size(kKinds))) - 1]; }

std::vector<std::pair<ItemPackage, int>> ChancesOf(BoxType type) {
  std::vector<std::pair<ItemPackage, int>> chances;
  if (type == BoxType::DEVICE) {
    for (int rarity = 1; const int weight : kDeviceBoxWeights) {
      ItemPackage device(Item::DEVICE_ITEM, 1);
      // Here id2 carries a rarity, as no particular device is meant. It advances for a weight of
      // zero too, so later weights keep their rarity.
      device.id2 = rarity++;
      if (weight > 0) chances.emplace_back(device, weight);
    }
    return chances;
  }
  for (const auto& row : TableOf(type))
    if (HasDevices(type) || row->itemPack->item != Item::DEVICE_ITEM)
      chances.emplace_back(ForPlayer(type, *row->itemPack), row->chance);
  if (type == BoxType::LEGEND) {
    ItemPackage device(Item::DEVICE_ITEM, 1);
    device.id2 = int(Rarity::Legendary);
    // A weight of zero marks the certain item, which is why the device loop above skips rarities
    // that weigh nothing.
    chances.emplace_back(device, 0);
  }
  return chances;
}

ItemPackageList OpenLootBox(BoxType type, bool isStandAlone) {
  const std::vector<ItemPackage> items = isStandAlone ? DrawOldBox(type) : DrawBox(type);
  const BoxKind& kind = BoxKind::Of(type);
  // An opening doesn't depend on this: without a held box the items are granted all the same, so
  // payment is the caller's concern.
  if (kind.held(Profile()) > 0) kind.take(Profile());
  ItemPackageList rewards;
  for (const ItemPackage& item : items) {
    ProfileManager::Instance()->ProcessItemPack(item, PACK_SOURCE::BOX, true);
    rewards.push_back(std::make_shared<ItemPackage>(item));
  }
  Report(type, items);
  Profile().SaveDataToLocal(false);
  return rewards;
}
