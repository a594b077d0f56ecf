/*
 * Shows the worn devices of the three kinds and leads to the pages for crafting, for one kind and
 * for the statistics. UpdateSlots draws the slots from the profile's lists on Setup, on
 * UpdateEquipStatus and after OnEquipBest, so a change made on another page arrives here through
 * the event.
 */
#include "ui/hangar/PopupEquipment.h"

#include "core/EventManager.h"
#include "engine/Files.h"
#include "engine/Register.h"
#include "game/Shortcuts.h"
#include "profile/PlayerProfile.h"
#include "ui/base/GUIManager.h"
#include "ui/base/ScreenHelpers.h"
#include "ui/base/UIID.h"

REGISTER(UIEquipSlot)
REGISTER(PopupEquipment)

void UIEquipSlot::SetEquipSlot(const Device& deviceItem) {
  // ClearSlot switches the tile off, so filling a slot has to switch it back on.
  m_UIDeviceItem->SetActive(true);
  m_UIDeviceItem->Setup(deviceItem);
}

void UIEquipSlot::SetProfileSlot(const Device& deviceItem, UIDeviceItem::Tapped selectCallback) {
  m_UIDeviceItem->SetActive(true);
  m_UIDeviceItem->Setup(deviceItem, std::move(selectCallback));
  m_UIDeviceItem->IsCustomClick = true;
}

void PopupEquipment::Created() {
  Init(false);
  EventManager::StartListening("UpdateEquipStatus", this, &PopupEquipment::UpdateSlots);
}

void PopupEquipment::Setup() {
  constexpr const char* kIsExplained = "showed_tutorial_device";
  // Read before the next line writes 1, so the introduction opens by itself on the first visit
  // alone.
  m_PanelIntroduce->SetActive(Settings::GetInt(kIsExplained) == 0);
  Settings::SetInt(kIsExplained, 1);
  UpdateSlots();
}

void PopupEquipment::UpdateSlots() {
  const PlayerProfile& profile = Profile();
  for (const auto& [slots, worn] : {std::pair(&m_MainShipSlot, &profile.GetEquippedMainShipDeviceItems()),
                                    {&m_SubShipSlot, &profile.GetEquippedSubShipDeviceItems()},
                                    {&m_PowerCoreSlot, &profile.GetEquippedCoreDeviceItems()}})
    for (size_t i = 0; i < worn->size(); ++i)
      (*worn)[i] ? At(*slots, i)->SetEquipSlot((*worn)[i]) : At(*slots, i)->ClearSlot();
}

void PopupEquipment::OnCraft() { OpenPopup(UIID::POPUP_CRAFTING_ITEM); }
void PopupEquipment::OnOpenSlots(PartType type) { OpenPopup(UIID::POPUP_EQUIP_ITEM_DETAILS, int(type)); }

void PopupEquipment::OnStatistic() { OpenPopup(UIID::POPUP_DEVICE_ITEM_STATISTIC, {}, false); }

void PopupEquipment::OnEquipBest() {
  PlayerProfile& profile = Profile();
  for (const auto& [type, count] : {std::pair(PartType::MAIN, 3), {PartType::SUB, 2}, {PartType::COREPOWER, 2}}) {
    DeviceItemList owned = profile.GetOwnedDeviceItemsByType(type);
    UIDeviceItem::Sort(owned);
    // Pads a short list with nulls: with one main device owned, slot 0 gets it and slots 1 and 2
    // get null. The kind is passed along because a null entry cannot tell it.
    owned.resize(size_t(count));
    for (int slot = 0; slot < count; ++slot) profile.EquipDeviceItem(owned[size_t(slot)], slot, type);
  }
  UpdateSlots();
}
