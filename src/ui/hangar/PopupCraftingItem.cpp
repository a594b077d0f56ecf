/*
 * Turns three or more spare devices into one new device. Taps on the owned tiles fill and clear
 * the slots, and the slots are the record of the choice: price, odds, craft button and type hint
 * are worked out from them again after a change. Craft checks energy, number and gold and starts
 * the machine, but takes nothing yet. FinishCraft reads the same slots, draws the result, swaps
 * the devices in the profile and charges for it. m_IsCrafting joins the two, so a started craft is
 * finished once, by the end of the animation or by leaving the screen.
 */
#include "ui/hangar/PopupCraftingItem.h"

#include "core/EventManager.h"
#include "core/Format.h"
#include "data/GameData.h"
#include "engine/Animator.h"
#include "engine/Register.h"
#include "game/GameManager.h"
#include "game/Shortcuts.h"
#include "online/AnalyticsManager.h"
#include "profile/PlayerProfile.h"
#include "profile/ProfileManager.h"
#include "shop/AdsManager.h"
#include "shop/PackRecords.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/Widgets.h"
#include "ui/hangar/UIDeviceInfo.h"

REGISTER(UICraftingSlot)
REGISTER(UIPanelCrafting)
REGISTER(PopupCraftingItem)

namespace {

constexpr size_t kLeast = 3; // devices in a craft
// A device with six stars can't go into a craft, and the search for a result covers 0 to 5 stars.
// Full energy is also the amount that one video adds.
constexpr int kTopStar = 6, kFullEnergy = 5;
constexpr const char* kSlotProduct = "crafting_slot";
// From lowest to highest: the chance lines follow this order, and GetNextRarity steps along it.
constexpr Rarity kRarities[] = {Rarity::Common, Rarity::Rare, Rarity::Epic, Rarity::Legendary};

std::vector<const DeviceItemData*> DataOf(const std::vector<UIDeviceItem::Device>& devices) {
  std::vector<const DeviceItemData*> data;
  for (const auto& device : devices) data.push_back(device->deviceItemData);
  return data;
}

std::string Hundredths(double percentage) {
  char text[16];
  std::snprintf(text, sizeof text, "%.2f%%", percentage);
  return text;
}

}

void UICraftingSlot::SetCraftingDeviceItem(const UIDeviceItem::Device& device) {
  // The tile's own active state is what IsFilled reads, so showing it is what marks the slot as
  // taken.
  m_UIDeviceItem->SetActive(true);
  m_UIDeviceItem->Setup(device);
}

void PopupCraftingItem::Created() {
  Init(false);
  EventManager::StartListening("UpdateCraftingSlot", this, &PopupCraftingItem::UpdateSlots);
  EventManager::StartListening("BuyIAPSuccess", this, &PopupCraftingItem::OnBought);
  EventManager::StartListening("UpdateCraft", this, &PopupCraftingItem::UpdateEnergy);
}

void PopupCraftingItem::Setup() {
  OnClosePanelCraftingMachine();
  OnOpenAddMoreSlot(false);
  OnCloseOutOfEnergy();
  // The slot limit is read before the owned list is built, because UpdateOwned ends in
  // UpdateSelection, which compares the inputs with that limit.
  UpdateSlots();
  UpdateOwned();
  UpdateEnergy();
  if (const IAPPackage* pack = Catalogue().GetIAPPackageByProductID(kSlotProduct))
    m_ButtonBuySlot->Show(pack->GetCurrentPrice());
}

void PopupCraftingItem::UpdateSlots() {
  m_MaxCraftingSlot = size_t(Profile().GetMaxCraftingSlot());
  m_ButtonOpenBuySlot->SetActive(!Profile().IsUnlockCraftingSlot());
  m_PanelEnergy->SetActive(!Profile().IsUnlockCraftingSlot());
  for (size_t i = 0; i < m_OnCraftingItemsSlots.size(); ++i) {
    // Inputs walks over hidden slots as well, so a device left in a closed slot would still count
    // towards the craft.
    if (i >= m_MaxCraftingSlot) m_OnCraftingItemsSlots[i]->ClearSlot();
    m_OnCraftingItemsSlots[i]->SetActive(i < m_MaxCraftingSlot);
  }
}

void PopupCraftingItem::UpdateOwned() {
  DeviceItemList devices = Profile().GetUnUsedDeviceItems();
  std::erase_if(devices, [](const Device& device) { return device->GetStar() >= kTopStar; });
  UIDeviceItem::Sort(devices);
  m_TextNothing->SetActive(devices.empty());
  // After a craft the slots still hold devices that have left the profile. Unless they are emptied
  // here, the next craft would use them again.
  for (const auto& slot : m_OnCraftingItemsSlots) slot->ClearSlot();
  FillList(m_OwnedUIDeviceItems, m_OwnedSample, devices.size(), [&](UIDeviceItem& tile, int i) {
    const Device& device = devices[size_t(i)];
    tile.Setup(
        device, [this](UIDeviceItem& tapped) { OnSelect(tapped); },
        [this](UIDeviceItem& tapped) { OnDeselect(tapped); }, [this] { return IsFullSlot(); });
    // Dropped after the tile's Setup, which thus still gets the device with its old flag.
    device->SetNew(false);
  });
  UpdateSelection();
}

// Choosing.

bool PopupCraftingItem::IsFullSlot() const { return Inputs().size() >= m_MaxCraftingSlot; }

// Goes in slot order and skips gaps: with the first and third slot filled it returns two devices.
std::vector<PopupCraftingItem::Device> PopupCraftingItem::Inputs() const {
  std::vector<Device> inputs;
  for (const auto& slot : m_OnCraftingItemsSlots)
    if (slot->IsFilled()) inputs.push_back(slot->GetDevice());
  return inputs;
}

void PopupCraftingItem::OnSelect(UIDeviceItem& tile) {
  // The first empty slot is used, so a gap left by a deselected device is filled before the places
  // after it.
  const auto slot = std::ranges::find_if(m_OnCraftingItemsSlots, [](const auto& each) { return !each->IsFilled(); });
  if (slot == m_OnCraftingItemsSlots.end()) return;
  (*slot)->SetCraftingDeviceItem(tile.GetDevice());
  UpdateSelection();
}

void PopupCraftingItem::OnDeselect(UIDeviceItem& tile) {
  for (const auto& slot : m_OnCraftingItemsSlots)
    if (slot->IsFilled() && slot->GetDevice() == tile.GetDevice()) slot->ClearSlot();
  UpdateSelection();
}

void PopupCraftingItem::UpdateSelection() {
  const std::vector<Device> inputs = Inputs();
  const GameData& data = Catalogue();
  // Taking the first three requires the screen to have at least that many slots in its list.
  const auto slots = std::span(m_OnCraftingItemsSlots).first(kLeast);
  m_ButtonCraft->IsInteractable = std::ranges::all_of(slots, [](const auto& slot) { return slot->IsFilled(); });

  // The sum stays in a member because Craft checks the gold against it and FinishCraft charges it.
  m_CraftingPrice = 0;
  for (const Device& device : inputs)
    m_CraftingPrice = m_CraftingPrice + data.GetCraftingPrice(device->GetRarity(), device->GetStar());
  m_PanelPrice->SetActive(!inputs.empty());
  m_TextPrice->Set(m_CraftingPrice.ToString2());

  size_t row = 0;
  if (inputs.size() >= kLeast) {
    // This table only feeds the lines on the screen. FinishCraft draws from
    // GetRealCraftingChanceTable, which also depends on whether the fourth slot is unlocked.
    const ChanceTable<Rarity> chances = data.GetCraftingChanceTable(DataOf(inputs));
    for (const Rarity rarity : kRarities) {
      if (chances.GetValue(rarity) == 0) continue;
      Text& line = *At(m_UITextChanceList, row++);
      line.Set(Hundredths(chances.GetPercentage(rarity)));
      line.Tint = LetterColor(rarity);
    }
  }
  for (size_t i = 0; i < m_UITextChanceList.size(); ++i) m_UITextChanceList[i]->SetActive(i < row);
  m_TextChoose->SetActive(inputs.size() < kLeast);

  const PartType type = GameData::GetPredictPartType(inputs);
  // The hint waits until every open slot is filled: with a limit of four, three inputs show no
  // type yet, although they can be crafted.
  for (size_t i = 0; i < m_PredictDeviceType.size(); ++i)
    m_PredictDeviceType[i]->SetActive(inputs.size() == m_MaxCraftingSlot && i == size_t(type));
}

// The craft.

void PopupCraftingItem::Craft() {
  if (m_IsCrafting || IsClosing) return;
  if (!Profile().IsGoodToCraft()) return m_PanelOutOfEnergy->SetActive(true);
  if (Inputs().size() < kLeast) return;
  if (ShortageOf({Item::GOLD, m_CraftingPrice}) != Shortage::NONE) return RefusePayment(Shortage::GOLD);
  // Set before the animation starts, since FinishCraft does nothing without it. Devices, gold and
  // energy are untouched until then.
  m_IsCrafting = true;
  m_PanelCraftingMachine->SetActive(true);
  m_Machine->Play("open", false, [this] { FinishCraft(); });
}

// Who leaves while the machine works finds the new device in the list.
void PopupCraftingItem::Disabled() {
  if (m_IsCrafting) FinishCraft();
}

// A device of the rarity for these inputs. Where the catalogue has none of that star and type, the nearest star has.
const DeviceItemData* PopupCraftingItem::Find(const std::vector<Device>& inputs, Rarity rarity) const {
  // Gathers the highest rarity of all inputs and the best star among those of the wanted rarity.
  // For a Rare result from Rare 2, Rare 4 and Epic 1 these are Epic and 4; with no input of that
  // rarity the star is 0.
  Rarity highest = Rarity::Common;
  int star = 0;
  for (const Device& device : inputs) {
    highest = std::max(highest, device->GetRarity());
    if (device->GetRarity() == rarity) star = std::max(star, device->GetStar());
  }
  star = Catalogue().GetCraftingDeviceStar(rarity, highest, star);
  const DeviceItemData* found = Hub().GetRandomDeviceItem(rarity, star, GameData::GetPredictPartType(inputs));
  // The type is given up here and the search moves outwards, lower star first. From star 4 it
  // tries 4, then 3 and 5, then 2, 1 and 0, while 6 and above are passed over.
  for (int away = 0; !found && away < kTopStar; ++away)
    for (const int near : {star - away, star + away})
      if (!found && near >= 0 && near < kTopStar) found = Hub().GetRandomDeviceItem(rarity, near);
  return found;
}

void PopupCraftingItem::FinishCraft() {
  // Clears the flag and tests its old value in one step, so a second call, such as the animation
  // ending after Disabled has finished the craft, does nothing.
  if (!std::exchange(m_IsCrafting, false)) return;
  PlayerProfile& profile = Profile();
  const std::vector<Device> inputs = Inputs();
  const ChanceTable<Rarity> chances =
      Catalogue().GetRealCraftingChanceTable(DataOf(inputs), profile.IsUnlockCraftingSlot());
  const DeviceItemData* made = Find(inputs, chances.GetRandomItem());
  // Both candidates are looked up before anything is taken. If there is no regular result, the
  // panel closes and the player keeps devices, gold and energy.
  const DeviceItemData* legend = chances.GetValue(Rarity::Legendary) > 0 ? Find(inputs, Rarity::Legendary) : nullptr;
  if (!made) return OnClosePanelCraftingMachine();

  for (const Device& device : inputs) profile.RemoveDeviceItem(device);
  if (legend && profile.IsGoodToForceLegend()) made = legend;
  ++profile.totalCT;
  AnalyticsManager::LogCraftItem(made->rarity);
  const Device device = profile.AddDeviceItem(made->id);
  // Has to come before UpdateOwned, which empties the slots and so sets m_CraftingPrice back to 0.
  ProfileManager::Instance()->ConsumeGold(m_CraftingPrice, CONSUME_CHANNEL::CRAFT, true);
  profile.ConsumeCraftTime();
  // Saved after the inputs, the new device, the gold and the energy have all changed, so that the
  // stored profile holds the whole swap.
  profile.SaveDataToLocal(false);
  m_PanelNewItem->SetActive(true);
  m_PanelNewItem->SetDeviceItem(device);
  UpdateOwned();
  UpdateEnergy();
}

void PopupCraftingItem::OnClosePanelCraftingMachine() {
  m_PanelCraftingMachine->SetActive(false);
  m_PanelNewItem->SetActive(false);
}

Rarity PopupCraftingItem::GetNextRarity(Rarity rarity) {
  // Rare gives Epic, Legendary stays as it is, and a rarity outside the list gives Common.
  // Legendary is the last entry, so the check for it also keeps the step to the next one inside
  // the array.
  const auto known = std::ranges::find(kRarities, rarity);
  if (known == std::end(kRarities)) return Rarity::Common;
  return rarity == Rarity::Legendary ? rarity : *(known + 1);
}

// Energy and the fourth place.

void PopupCraftingItem::UpdateEnergy() {
  const int energy = Profile().GetCraftingTime();
  // The bar takes a fraction: 3 units of 5 give 0.6.
  m_EnergyBar->SetProgress(double(energy) / kFullEnergy);
  m_EnergyBar->SetTextProgress(std::to_string(energy));
}

void PopupCraftingItem::EachFrame() {
  m_TextEnergyRefill->SetActive(Profile().GetCraftingTime() < kFullEnergy);
  m_TextEnergyRefill->Set(Profile().GetCraftingTimeRefill());
}

void PopupCraftingItem::OnWatchVideoToFillEnergy() {
  // The screen may be gone when the video ends. The energy is credited all the same; only closing
  // the panel depends on the screen.
  AdsManager::Instance()->ShowRewardVideo([screen = Ref<PopupCraftingItem>(this)] {
    AnalyticsManager::LogEvent("WatchToCraft", {{"bank", 1}});
    Profile().AddCraftTime(kFullEnergy);
    if (screen) screen->OnCloseOutOfEnergy();
  });
}

// The buy panel stays open here and closes when "BuyIAPSuccess" arrives.
void PopupCraftingItem::OnBuyAddMoreSlot() { ProfileManager::Instance()->BuyIAPItem(kSlotProduct); }
