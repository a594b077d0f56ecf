/*
 * Runs the page where devices of one kind are put into their slots or taken out. Setup comes
 * first: it stores the kind, which WornOf turns into the profile's list for that kind, and lays
 * out the owned tiles and the slots. A tap on either sort of tile leads to OnSelectDeviceItem, and
 * the info panel calls back into Equip or UnEquip. Both redraw the slots and raise
 * UpdateEquipStatus, which renews the marks.
 */
#include "ui/hangar/PopupEquipItemDetails.h"

#include "core/EventManager.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerDevices.h"
#include "ui/base/ScreenHelpers.h"

REGISTER(UISlotEquippedItem)
REGISTER(PopupEquipItemDetails)

namespace {

const DeviceItemList& WornOf(PartType type) {
  const PlayerDevices& profile = MyDevices();
  return type == PartType::COREPOWER ? profile.GetEquippedCoreDeviceItems()
         : type == PartType::SUB     ? profile.GetEquippedSubShipDeviceItems()
                                     : profile.GetEquippedMainShipDeviceItems();
}

}

void UISlotEquippedItem::Setup(const Device& worn, UIDeviceItem::Tapped selectedCallback) {
  // For a null device the tile is hidden and its Setup is skipped.
  m_UIDeviceItem->SetActive(worn != nullptr);
  if (worn) m_UIDeviceItem->Setup(worn, std::move(selectedCallback));
  m_UIDeviceItem->IsCustomClick = true;
}

void PopupEquipItemDetails::Created() {
  Init(false);
  EventManager::StartListening("UpdateEquipStatus", this, &PopupEquipItemDetails::UpdateMarks);
}

void PopupEquipItemDetails::Setup(PartType pt) {
  m_PartType = pt;
  m_TextTitle->Set(GameText(770 + int(pt)));
  // Dropped before the tiles are refilled, or EachFrame would go on following a tile picked for
  // the former kind.
  m_SelectedUIDeviceItem = nullptr;
  m_SelectedEffect->SetActive(false);
  m_UIDeviceItemInfo->Init([this](const Device& device) { Equip(device); },
                           [this](const Device& device) { UnEquip(device); }, [this] { return IsFullSlot(); });
  DeviceItemList owned = MyDevices().GetOwnedDeviceItemsByType(pt);
  UIDeviceItem::Sort(owned);
  m_TextNothing->SetActive(owned.empty());
  FillList(m_OwnedUIDeviceItems, m_OwnedSample, owned.size(), [&](UIDeviceItem& tile, int i) {
    tile.Setup(owned[size_t(i)], [this](UIDeviceItem& tapped) { OnSelectDeviceItem(tapped); });
    tile.IsCustomClick = true;
  });
  // Needs the tiles filled, since it asks them for their devices.
  UpdateMarks();
  UpdateSlots();
}

void PopupEquipItemDetails::EachFrame() {
  if (m_SelectedUIDeviceItem) m_SelectedEffect->SetPosition(m_SelectedUIDeviceItem->Position());
}

void PopupEquipItemDetails::UpdateSlots() {
  const DeviceItemList& worn = WornOf(m_PartType);
  for (size_t i = 0; i < m_UISlotEquipDetails.size(); ++i) {
    // With three worn entries and four slot views, views 0 to 2 are on and view 3 is off with a
    // null device.
    m_UISlotEquipDetails[i]->SetActive(i < worn.size());
    m_UISlotEquipDetails[i]->Setup(i < worn.size() ? worn[i] : nullptr,
                                   [this](UIDeviceItem& tapped) { OnSelectDeviceItem(tapped); });
  }
}

void PopupEquipItemDetails::UpdateMarks() {
  for (const auto& tile : m_OwnedUIDeviceItems)
    if (tile->GetObject()->IsSelfActive()) tile->Tick(MyDevices().IsEquipDeviceItem(tile->GetDevice()));
}

void PopupEquipItemDetails::OnSelectDeviceItem(UIDeviceItem& tile) {
  m_SelectedUIDeviceItem = &tile;
  m_SelectedEffect->SetActive(true);
  m_UIDeviceItemInfo->Setup(tile.GetDevice(), MyDevices().IsEquipDeviceItem(tile.GetDevice()));
}

int PopupEquipItemDetails::SlotOf(const Device& device) const {
  const DeviceItemList& worn = WornOf(m_PartType);
  const auto slot = std::ranges::find(worn, device);
  return slot == worn.end() ? -1 : int(slot - worn.begin());
}

void PopupEquipItemDetails::Equip(const Device& device) {
  // Null finds the first free slot: with [a, null, null] that is 1. When no slot is free, or the
  // device is worn already, the profile stays as it is.
  const int slot = SlotOf(nullptr);
  if (slot >= 0 && SlotOf(device) < 0) MyDevices().EquipDeviceItem(device, slot);
  UpdateSlots();
  EventManager::TriggerEvent("UpdateEquipStatus");
}

void PopupEquipItemDetails::UnEquip(const Device& device) {
  MyDevices().UnEquipDeviceItem(SlotOf(device), m_PartType);
  UpdateSlots();
  EventManager::TriggerEvent("UpdateEquipStatus");
}
